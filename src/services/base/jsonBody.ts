/** Invisible characters that set a name's writing direction apart from the text around it on the screen. */
const directionMarks = /[\u2066-\u2069]/g

/** The JSON of a request, without direction marks, which are for display only. */
export const jsonBody = (data: unknown): string =>
  JSON.stringify(data ?? {}).replace(directionMarks, '')
