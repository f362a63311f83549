/** Marks of direction, with which texts on the screen set a name apart from the words around it. */
const directionMarks = /[\u2066-\u2069]/g

/** What a request carries. A server gets the words alone. */
export const jsonBody = (data: unknown): string =>
  JSON.stringify(data ?? {}).replace(directionMarks, '')
