/** The creation agent's endpoints: its socket, its streamed answer, and songs from a confirmed draft. */
import { Hono } from 'hono'
import { Refusal } from '../answers'
import { area } from '../area'
import { generate } from '../chat/generate'
import { findSession } from '../chat/sessions'
import { cancelTurn, findTurn, takeTurn, type Turn } from '../chat/turns'
import { askDirector, isForDirector, talkWithDirector } from '../director/line'
import { bodyOf, fieldsIn } from '../fields'
import { refusalFor } from '../guard'
import { requireUser, userBehind } from '../local'
import type { SocketCall } from '../sockets'

/**
 * Compared with the reason of the socket's close frame, so it has to match the app's text exactly.
 */
const CANCELLED = '用户取消'
const failed = new Refusal('REQUEST_FAILED')

/** A refusal in the middle of a streamed answer. */
const failure = {
  __qova_control: true,
  type: 'business_action',
  error_key: failed.key,
  message: failed.text.in('en'),
}

/**
 * The user is looked up once, when the socket opens, but a missing user is only refused when the
 * first message arrives. The variables below are shared by the handlers, so that onClose can undo
 * what a message has set up.
 */
function talk({ local, line, query }: SocketCall): void {
  const user = userBehind(local, query.get('authorization') ?? '')
  let turn: Turn | undefined
  let listener: { onPiece(text: string): void; onEnd(): void } | undefined
  let leaveDirector: (() => void) | undefined
  let frames = 0
  // The counter keeps event ids apart when several frames go out in the same millisecond. Before a
  // turn is followed, the id part reads "undefined".
  const say = (type: string, facts: object = {}) =>
    line.send(
      JSON.stringify({
        type,
        event_id: `${turn?.id}-${query.get('chat_id')}-${Date.now()}-${frames++}`,
        ...facts,
      }),
    )
  const refuse = (code: string, data: string, retryable = false) => {
    say('error', { data, error_code: code, retryable })
    line.close(1000)
  }
  // A failed turn closes the socket through refuse() and is marked as retryable. A finished one
  // sends 'done' and leaves the socket open.
  const finish = ({ hasFailed }: Turn) =>
    hasFailed ? refuse(failed.key, failed.text.in('en'), true) : say('done')

  // Sends what has been said so far, then subscribes to the rest. Nothing is awaited in between,
  // so no piece can be lost or sent twice. Joining a running turn at "Hel" gives start, resume
  // "Hel", then a chunk for each new piece and done; a finished turn gives start, final and done.
  function follow(found: Turn): void {
    turn = found
    say('start')
    if (found.said) say(found.isOver ? 'final' : 'resume', { data: found.said })
    if (found.isOver) return finish(found)
    listener = {
      onPiece: (data) => say('chunk', { data }),
      onEnd: () => finish(found),
    }
    found.listeners.add(listener)
  }

  line.onMessage((text) => {
    if (!user) return refuse('NOT_SIGNED_IN', 'Please log in to continue')
    const frame = fieldsIn(text)
    try {
      if (isForDirector(frame)) {
        // The director answers through say() itself, so no turn is set here. The returned function
        // is kept for onClose.
        leaveDirector = talkWithDirector(local, user, { frame, say })
        return
      }
      if (frame.text('type') === 'chat') return follow(takeTurn(local, user, frame))
      // Frames of other types are ignored without an answer.
      if (frame.text('type') !== 'resume') return
      const session = findSession(local, user, frame.text('session_id'))
      const known = session && findTurn(local, session, frame.text('chat_id'))
      if (known) follow(known)
      else refuse('RESUME_NOT_FOUND', 'This reply can no longer be continued')
    } catch (error) {
      // Whatever is thrown while a message is handled becomes an error frame, and the socket is
      // closed after it.
      const { key, text } = refusalFor(local, 'The agent’s socket', error)
      refuse(key, text.in('en'))
    }
  })
  // Losing the connection only removes the listener, so the turn goes on and a later 'resume' can
  // pick it up. Only a close with the CANCELLED reason cancels the turn.
  line.onClose((_code, reason) => {
    leaveDirector?.()
    if (turn && listener) turn.listeners.delete(listener)
    if (turn && reason === CANCELLED) cancelTurn(local, turn)
  })
}

export default area(
  '/agent/api/v1',
  (local) => {
    const routes = new Hono()

    // Each piece is sent as one line, with "\n" written out for line breaks.
    routes.post('/chat/stream', async (context) => {
      const user = requireUser(local, context)
      const request = await bodyOf(context)
      if (isForDirector(request)) {
        // The director's answer is awaited as a whole and sent as a single piece, followed by the
        // same [DONE] mark that ends a streamed turn.
        const said = await askDirector(local, user, request)
        const pieces = [said.replaceAll('\n', '\\n'), '[DONE]'].map((text) => `data: ${text}\n\n`)
        return context.body(pieces.join(''), 200, { 'Content-Type': 'text/event-stream' })
      }
      // Taken before the stream is built, so an error thrown here comes before the answer has
      // started with status 200.
      const turn = takeTurn(local, user, request)
      const encoder = new TextEncoder()
      let listener: Parameters<Turn['listeners']['add']>[0] | undefined
      const stream = new ReadableStream<Uint8Array>({
        start(controller) {
          const send = (text: string) =>
            controller.enqueue(encoder.encode(`data: ${text.replaceAll('\n', '\\n')}\n\n`))
          // The status has already gone out by now, so a failure has to travel as a piece of data
          // in place of [DONE].
          const finish = () => {
            send(turn.hasFailed ? JSON.stringify(failure) : '[DONE]')
            controller.close()
          }
          // The same order as in follow(): first the text so far, then the end or the
          // subscription, without an await in between.
          if (turn.said) send(turn.said)
          if (turn.isOver) return finish()
          listener = { onPiece: send, onEnd: finish }
          turn.listeners.add(listener)
        },
        // Runs when the reader goes away. The listener has to go, since enqueueing on a cancelled
        // stream throws. The turn itself is not cancelled here.
        cancel: () => void (listener && turn.listeners.delete(listener)),
      })
      return context.body(stream, 200, { 'Content-Type': 'text/event-stream' })
    })

    // The agent's answers don't have the API's envelope.
    routes.post('/music/generate', async (context) => {
      const user = requireUser(local, context)
      return context.json(generate(local, user, await bodyOf(context)))
    })
    return routes
  },
  { '/chat/ws': talk },
)
