/** Looks at pictures and listens to recordings of a turn, before it is answered. */
import type { ChatAttachment } from '@/utils/chatAttachment'
import type { Senses } from '../agent/types'
import { mediaBytes } from '../director/mediaBytes'
import { logFailure } from '../guard'
import { type Local, pause } from '../local'
import { lookAt, takenAt } from '../media/pictureLook'
import { hearTune } from '../media/tune'
import { mediaItemsOf } from '../mediaItems'

/** The longest time that a reply waits for a file to be examined. */
const LONGEST_MS = 6000

async function perceive(
  local: Local,
  userId: number,
  { url, name, type }: ChatAttachment,
): Promise<Senses> {
  const bytes = await mediaBytes(local, url)
  if (!bytes) return {}
  if (type === 'audio') return { tune: await hearTune(bytes) }
  const given = mediaItemsOf(local, userId).find((item) => item.url === url)?.name ?? name
  return { picture: { ...(await lookAt(bytes)), name: given, taken: takenAt(bytes) } }
}

/** Examines the first picture or recording. Returns an empty record if it can't be read, so that the turn goes on. */
export async function sensesOf(
  local: Local,
  userId: number,
  attachments: readonly ChatAttachment[] = [],
): Promise<Senses> {
  const first = attachments.find(({ type }) => type === 'image' || type === 'audio')
  if (!first) return {}
  const nothing: Senses = {}
  const senses = perceive(local, userId, first).catch((error: unknown) => {
    logFailure(local, 'Looking at a file', error)
    return nothing
  })
  return local.pace > 0
    ? Promise.race([senses, pause(local, LONGEST_MS).then(() => nothing)])
    : senses
}
