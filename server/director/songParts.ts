/** Parts of a song that a film can show. */
import type { Local } from '../local'
import type { Arrangement } from '../media/arrangement'
import type { Song } from '../world/types'

/** Time until the director knows the verses and choruses. */
const LISTENING_MS = 3000

const secondsOf = ({ barSeconds }: Arrangement, section: { firstBar: number; bars: number }) => ({
  start: section.firstBar * barSeconds,
  end: (section.firstBar + section.bars) * barSeconds,
})

/** The climax is known at once, the other parts after a while. */
export function structureOf(local: Local, { arrangement }: Song, since: number) {
  const isHeard = local.now() - since >= LISTENING_MS * local.pace
  const climax = arrangement.sections.findLast(({ kind }) => kind === 'chorus')
  return {
    music_structure_status: isHeard ? 'completed' : 'processing',
    music_structure: {
      ranges: climax ? { highlight: secondsOf(arrangement, climax) } : {},
      segments: isHeard
        ? arrangement.sections.map((section) => ({
            label: section.kind,
            ...secondsOf(arrangement, section),
          }))
        : [],
    },
  }
}
