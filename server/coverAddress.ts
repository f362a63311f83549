/** Refuses covers that were neither uploaded by the app nor drawn by this server. */
import { Refusal } from './answers'
import { texts } from './texts'

const COVER_INVALID = [
  'SONG_COVER_INVALID',
  texts(
    'Choose the cover again',
    '请重新选择封面',
    'Wähle das Cover noch einmal',
    'اختر الغلاف مجددًا',
  ),
] as const
const COVER_ADDRESS = /^https:\/\/(media|([\w.-]+\.)?store)\.qova\.example\/[\w./%-]+$/

export function refuseCover(): never {
  throw new Refusal(COVER_INVALID)
}

export function checkCoverAddress(url: string): void {
  if (!COVER_ADDRESS.test(url)) refuseCover()
}
