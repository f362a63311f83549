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

/** The most files of a turn that are examined. */
const MOST_FILES = 4

async function perceive(
  local: Local,
  userId: number,
  { url, name, type }: ChatAttachment,
): Promise<Senses> {
  const bytes = await mediaBytes(local, url)
  if (!bytes) return {}
  if (type === 'audio') return { tune: await hearTune(bytes) }
  const given = mediaItemsOf(local, userId).find((item) => item.url === url)?.name ?? name
  return { pictures: [{ ...(await lookAt(bytes)), name: given, taken: takenAt(bytes) }] }
}

/** Examines the pictures and recordings. Leaves out those that can't be read in time, so that the turn goes on. */
export async function sensesOf(
  local: Local,
  userId: number,
  attachments: readonly ChatAttachment[] = [],
): Promise<Senses> {
  const files = attachments.filter(({ type }) => type === 'image' || type === 'audio')
  const nothing: Senses = {}
  const seen = files.slice(0, MOST_FILES).map((file) => {
    const senses = perceive(local, userId, file).catch((error: unknown) => {
      logFailure(local, 'Looking at a file', error)
      return nothing
    })
    return local.pace > 0
      ? Promise.race([senses, pause(local, LONGEST_MS).then(() => nothing)])
      : senses
  })
  const all = await Promise.all(seen)
  return {
    pictures: all.flatMap(({ pictures = [] }) => pictures),
    tune: all.find(({ tune }) => tune)?.tune,
  }
}
