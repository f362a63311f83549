/** Connects the director to the chat's socket and HTTP stream. */
import { type OwnRefusal, Refusal } from '../answers'
import type { Fields } from '../fields'
import type { Local } from '../local'
import type { User } from '../world/types'
import { type DirectorTurn, ended, findDirectorTurn, takeDirectorTurn } from './turns'
import { texts } from '../texts'

const FAILED: OwnRefusal = [
  'REQUEST_FAILED',
  texts(
    'The director lost the thread. Please try again',
    '导演没有跟上，请重试',
    'Die Regie hat den Faden verloren. Versuch es noch einmal',
    'فقد المخرج الخيط. حاول مجددًا',
  ),
]

export const isForDirector = (frame: Fields): boolean => frame.text('session_domain') === 'video'

type Say = (type: string, facts?: object) => void

/** Starts a turn, or joins it again after the connection was lost. Returns a function that stops listening. */
export function talkWithDirector(
  local: Local,
  user: User,
  { frame, say }: { frame: Fields; say: Say },
): () => void {
  const isNew = frame.text('type') === 'chat'
  const turn = (isNew ? takeDirectorTurn : findDirectorTurn)(local, user, frame)
  if (!turn) {
    say('error', { data: FAILED[1], error_code: 'RESUME_NOT_FOUND', retryable: true })
    return () => {}
  }
  say('start')
  const finish = () => {
    if (turn.hasFailed) say('error', { data: FAILED[1], error_code: FAILED[0], retryable: true })
    else say('final', { data: turn.said })
    if (!turn.hasFailed) say('done')
  }
  const listener = {
    onProgress: (text: string, stage: string) =>
      say('progress', { data: text, payload: { stage } }),
    onEnd: finish,
  }
  if (turn.isOver) finish()
  else turn.listeners.add(listener)
  return () => void turn.listeners.delete(listener)
}

/** Waits for the whole answer, for callers that can't show progress. */
export async function askDirector(local: Local, user: User, request: Fields): Promise<string> {
  const turn: DirectorTurn = takeDirectorTurn(local, user, request)
  await ended(turn)
  if (turn.hasFailed) throw new Refusal(FAILED, { http: 422 })
  return turn.said
}
