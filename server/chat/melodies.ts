/** Melodies for songs with sheet music. The notes aren't read: the user chooses between two generated tunes. */
import type { MelodyReference } from '@/utils/chat/types'
import { areaState } from '../areaState'
import type { Local } from '../local'
import { arrange, type Arrangement } from '../media/arrangement'
import type { StyleName } from '../media/styles'
import { clockText } from '../world/views'
import type { Session } from './sessions'

const PREPARING_MS = 4000

interface Melody {
  id: string
  userId: number
  sessionId: string
  title: string
  startedAt: number
  /**
   * Unset until the user chooses a tune. Its presence alone makes the melody ready.
   */
  choiceId?: string
}

const melodies = areaState(() => new Map<string, Melody>())

/** The two tunes to choose from, with the styles of their previews. */
const readings: Record<string, { label: string; style: StyleName }> = {
  upper: { label: 'Upper voice', style: 'folk' },
  lower: { label: 'Lower voice', style: 'lofi' },
}

/**
 * The text given to arrange contains both the melody's id and the choice, so the two readings of a
 * melody differ in more than style. An unknown choice gives undefined.
 */
export function melodyTune(id: string, choiceId: string): Arrangement | undefined {
  const reading = readings[choiceId]
  return reading && arrange(`${id} ${choiceId}`, reading.style, [])
}

/**
 * The id is encoded so that a slash or space in it can't break the path.
 */
const audioOf = (id: string, choiceId: string) =>
  `https://media.qova.example/melodies/${encodeURIComponent(id)}/${choiceId}.wav`

export function startMelody(
  local: Local,
  session: Session,
  { id, title }: { id: string; title: string },
): void {
  // The first start wins. A repeat would otherwise reset the waiting time and discard a choice
  // already made.
  if (melodies(local).has(id)) return
  const { id: sessionId, userId } = session
  melodies(local).set(id, { id, title, sessionId, userId, startedAt: local.now() })
}

/**
 * Callers can't tell another user's melody from a missing one.
 */
export function findMelody(local: Local, userId: number, id: string): Melody | undefined {
  const melody = melodies(local).get(id)
  return melody?.userId === userId ? melody : undefined
}

/**
 * The status is worked out on each call from the start time and the choice, so no timer is needed.
 * It goes from processing to needs_input, and to ready once a choice is stored.
 */
export function melodyRecord(local: Local, melody: Melody): MelodyReference {
  const { id, title, choiceId, startedAt } = melody
  const shared = { id, title, source_key: `score-${id}` }
  if (choiceId) {
    return {
      ...shared,
      status: 'ready',
      audio_url: audioOf(id, choiceId),
      duration: clockText(melodyTune(id, choiceId)!.duration),
      melody_line: { label: readings[choiceId]!.label },
    }
  }
  // The wait scales with the pace: at 0.5, the 4000 ms become 2000.
  if (local.now() - startedAt < PREPARING_MS * local.pace)
    return { ...shared, status: 'processing' }
  return {
    ...shared,
    status: 'needs_input',
    resolution: {
      version: 1,
      message: '',
      candidates: Object.entries(readings).map(([choice, { label }]) => ({
        id: choice,
        label,
        audio_url: audioOf(id, choice),
      })),
    },
  }
}

export function chooseMelody(melody: Melody, choiceId: string): boolean {
  // An unknown choice leaves the melody unchanged. A valid one replaces an earlier choice.
  if (!readings[choiceId]) return false
  melody.choiceId = choiceId
  return true
}

/**
 * A map keeps the order of insertion, so the melodies come in the order in which they were
 * started.
 */
export function melodiesOf(local: Local, { id }: Session): MelodyReference[] {
  return [...melodies(local).values()]
    .filter(({ sessionId }) => sessionId === id)
    .map((melody) => melodyRecord(local, melody))
}
