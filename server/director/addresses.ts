/** Where the films and pictures of the director lie. Nobody can guess their keys. */
const ROOT = 'https://media.qova.example/director'

export const filmUrl = (key: string): string => `${ROOT}/films/${key}.mp4`
/** The first picture of a film. */
export const posterUrl = (key: string): string => `${ROOT}/films/${key}.png`
export const pictureUrl = (key: string): string => `${ROOT}/pictures/${key}.png`
