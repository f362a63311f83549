/** Addresses of the director's films and pictures. Their keys can't be guessed. */
const ROOT = 'https://media.qova.example/director'

export const filmUrl = (key: string): string => `${ROOT}/films/${key}.mp4`
/** The still picture of a film. */
export const posterUrl = (key: string): string => `${ROOT}/films/${key}.png`
export const pictureUrl = (key: string): string => `${ROOT}/pictures/${key}.png`
