/** Pickers, pictures, videos and the album. Only the pages that use them load this. */
export * from './album'
export { compressImage, convertToJpeg, getImageInfo } from './images'
export * from './pickers'
export * from './videos'
