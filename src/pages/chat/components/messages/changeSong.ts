/** Changes a song on the screen at once, and undoes it if the server refuses. */
import { songNumber } from '@/composables/player/playQueue'
import { tellFailure } from '@/composables/useAction'
import { onLogout } from '@/composables/useAuth'
import { type PlainMessageKey, translate } from '@/locales/translate'
import { showToast } from '@/runtime/feedback'
import { unwrap } from '@/services/base/unwrap'
import type { AuthorFeedbackExt, ClientSong } from '@/services/songMapper'
import { patchSong } from '@/services/songRecords'
import { songService } from '@/services/songService'
import { socialService } from '@/services/socialService'
import { positiveWhole } from '@/utils/serverFields'

/** Running changes by song and fields, so that a double tap doesn't send the same change twice. */
const running = new Set<string>()

/** Returns false, and tells the user, if the server doesn't know the song yet. */
export function isSongReady(song: ClientSong): boolean {
  const isReady = songNumber(song) > 0
  if (!isReady) showToast(translate('profile.home.work_information_not_ready'))
  return isReady
}

/** `send` may return the fields as the server has stored them. */
async function change(
  song: ClientSong,
  facts: Partial<ClientSong>,
  send: (id: number) => Promise<Partial<ClientSong> | void>,
  failure: PlainMessageKey,
): Promise<boolean> {
  const id = songNumber(song)
  const changed = [id, ...Object.keys(facts)].join(' ')
  if (!isSongReady(song) || running.has(changed)) return false
  running.add(changed)
  const before = Object.fromEntries(
    Object.keys(facts).map((name) => [name, song[name as keyof ClientSong]]),
  )
  patchSong(song.id, facts)
  try {
    const kept = await send(id)
    patchSong(song.id, kept ?? facts) // again, as a list with the old values may have arrived meanwhile
    return true
  } catch (error) {
    patchSong(song.id, before)
    tellFailure(error, failure)
    return false
  } finally {
    running.delete(changed)
  }
}

export const setSongPublic = (song: ClientSong, isPublic: boolean): Promise<boolean> =>
  change(
    song,
    { isPublic },
    async (id) => void unwrap(await songService.setVisibility(id, isPublic)),
    isPublic ? 'chat.result.setting_public_failed' : 'chat.result.setting_failed',
  )

/** The author's rating: these fields always change together. */
const verdict = (state: 0 | 1 | 2, ext: AuthorFeedbackExt | null = null): Partial<ClientSong> => ({
  authorFeedbackState: state,
  authorFeedbackId: ext?.feedbackId ?? null,
  authorFeedbackExt: ext,
  isLiked: state === 1,
})

export const isSongPraised = ({ authorFeedbackState: state, isLiked }: ClientSong): boolean =>
  state === undefined ? isLiked : state === 1

/** Returns true when the song is liked now. */
export async function toggleSongPraise(song: ClientSong): Promise<boolean> {
  const isPraise = !isSongPraised(song)
  const isDone = await change(
    song,
    verdict(isPraise ? 1 : 0),
    async (id) => {
      const action = isPraise ? 'set' : 'cancel'
      unwrap(await socialService.submitFeedback(id, true, [], '', action))
    },
    'chat.result.status_update_failed_try_again',
  )
  return isDone && isPraise
}

interface Criticism {
  reasons: string[]
  comment: string
}

/** Criticism that the server refused, by song, kept for the next try. */
const refused = new Map<string, Criticism>()
onLogout(() => refused.clear())

/** Returns a copy of the author's criticism of a song so far. */
export function criticismOf({ id, authorFeedbackExt }: ClientSong): Criticism {
  const { reasons = [], comment = '' } = refused.get(id) ?? authorFeedbackExt ?? {}
  return { reasons: [...reasons], comment }
}

export async function criticiseSong(
  song: ClientSong,
  { reasons, comment }: Criticism,
): Promise<void> {
  const ext: AuthorFeedbackExt = {
    feedbackId: song.authorFeedbackId,
    isLike: 0,
    reasons: [...reasons],
    comment,
    feedbackAt: song.authorFeedbackExt?.feedbackAt,
  }
  const isDone = await change(
    song,
    verdict(2, ext),
    async (id) => {
      const answer = unwrap(await socialService.submitFeedback(id, false, reasons, comment))
      const feedbackId = positiveWhole(answer?.feedback_id)
      if (!feedbackId) throw new Error('the feedback has no id')
      return verdict(2, { ...ext, feedbackId })
    },
    'chat.result.feedback_submission_failed_try_again',
  )
  if (!isDone) return void refused.set(song.id, { reasons, comment })
  refused.delete(song.id)
  showToast(translate('chat.result.thanks_feedback'))
}
