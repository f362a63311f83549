/** Marks of direction, with which texts on the screen set a name apart from the words around it. */
const directionMarks = /[\u2066-\u2069]/g

/** The JSON of a request, without direction marks, which are for display only. */
export const jsonBody = (data: unknown): string =>
  JSON.stringify(data ?? {}).replace(directionMarks, '')
