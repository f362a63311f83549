/** The three kinds of files made from songs, and texts about their progress. */
import { type PlainMessageKey, translate } from '@/locales/translate'
import type { MusicWorkshopRecord, WorkshopKind } from '@/services/musicWorkshopService'

/**
 * Ties the singular `key` of a tab to the plural `kind` that workshopStatusLine expects. The texts
 * are message keys, so they still have to be translated where they are shown.
 */
interface WorkshopTab {
  /** The section of the download page that makes these files. */
  key: 'score' | 'midi' | 'stem'
  kind: WorkshopKind
  label: PlainMessageKey
  /** The texts for an empty tab. */
  title: PlainMessageKey
  description: PlainMessageKey
  guide: PlainMessageKey
}

export const musicWorkshopTabs: readonly WorkshopTab[] = [
  {
    key: 'score',
    kind: 'scores',
    label: 'profile.music_workshop.score_label',
    title: 'profile.music_workshop.score_title',
    description: 'profile.music_workshop.score_description',
    guide: 'profile.music_workshop.score_guide',
  },
  {
    key: 'midi',
    kind: 'midis',
    label: 'profile.music_workshop.midi_label',
    title: 'profile.music_workshop.midi_title',
    description: 'profile.music_workshop.midi_description',
    guide: 'profile.music_workshop.midi_guide',
  },
  {
    key: 'stem',
    kind: 'stems',
    label: 'profile.music_workshop.stem_label',
    title: 'profile.music_workshop.stem_title',
    description: 'profile.music_workshop.stem_description',
    guide: 'profile.music_workshop.stem_guide',
  },
]

/**
 * Numbers and words for the same state share a text. Object keys are strings, so both 2 and '2'
 * find the completed text.
 */
const statusTexts: Record<string, PlainMessageKey> = {
  1: 'chat.generating',
  running: 'chat.generating',
  transcoding: 'chat.generating',
  2: 'chat.message.completed',
  complete: 'chat.message.completed',
  3: 'chat.queue.generation_failed',
  failed: 'chat.queue.generation_failed',
}

/**
 * A missing status becomes the string 'undefined', which isn't in the table, so it reads as not
 * generated as well.
 */
const workshopStatusText = (status: unknown): string =>
  translate(statusTexts[String(status)] ?? 'profile.music_workshop.not_generated')

/**
 * Zero counts as there, so it would be shown as not generated rather than left out.
 */
const isThere = (status: unknown) => status !== undefined && status !== null && status !== ''

/** For stems, names only the requested kinds. */
export function workshopStatusLine(kind: WorkshopKind, record: MusicWorkshopRecord): string {
  // Scores and midis have one status and get a text even when it is missing.
  if (kind !== 'stems') return workshopStatusText(record.status)
  const { two_status, full_status } = record
  const two = { status: workshopStatusText(two_status) }
  const full = { status: workshopStatusText(full_status) }
  // A missing status leaves false in the list, and the filter removes it. So { two_status: 2 }
  // gives one part without a separator, and two statuses are joined by one.
  return [
    isThere(two_status) && translate('profile.music_workshop.stem_vocal_status', two),
    isThere(full_status) && translate('profile.music_workshop.stem_full_status', full),
  ]
    .filter(Boolean)
    .join(' · ')
}
