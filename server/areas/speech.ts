/**
 * The speech service: returns a prepared sentence word by word for as long as it hears something. The address of its
 * socket works for one connection.
 */
import { randomUUID } from 'node:crypto'
import { Hono } from 'hono'
import { answer, type OwnRefusal, Refusal } from '../answers'
import { API, area } from '../area'
import { areaState } from '../areaState'
import { type Local, requireUser } from '../local'
import type { SocketCall } from '../sockets'
import { texts } from '../texts'

/**
 * 40 ms of sound: 640 samples of two bytes, which makes 16,000 samples a second.
 */
const FRAME_BYTES = 1280
const LONGEST = 58_000
/** Duration of a word, in frames of 40 ms. */
const FRAMES_PER_WORD = 7
/** The loudness, out of 32,768, below which a frame counts as silence. */
const AUDIBLE = 300
const LIMIT = { sessions: 20, withinMs: 60_000 }

const RATE_LIMITED: OwnRefusal = [
  'ASR_RATE_LIMITED',
  texts(
    'Too many voice inputs. Wait a minute, then try again',
    '语音输入过于频繁，请稍后再试',
    'Zu viele Spracheingaben. Warte eine Minute und versuch es noch einmal',
    'إدخالات صوتية كثيرة. انتظر دقيقة ثم حاول مجددًا',
  ),
]

const sentences = [
  'my sister moves to Lisbon on Friday',
  'write it warm with a little guitar',
  'and please do not make it sad',
  'the chorus should feel like an open window',
]

interface Speech {
  /** Tickets of addresses that nobody has connected to yet. */
  tickets: Set<string>
  /** Times of each user's latest requests for an address. */
  asked: Map<number, number[]>
  /**
   * Count of sentences handed out, shared by all connections, so a new one goes on with the next
   * sentence.
   */
  spoken: number
}
const speech = areaState((): Speech => ({ tickets: new Set(), asked: new Map(), spoken: 0 }))

/**
 * One sample above AUDIBLE is enough. The loop ends where a whole two-byte sample no longer fits.
 */
function isAudible(frame: Buffer): boolean {
  for (let at = 0; at + 1 < frame.length; at += 2) {
    if (Math.abs(frame.readInt16LE(at)) > AUDIBLE) return true
  }
  return false
}

function listen({ local, line, query }: SocketCall): void {
  const state = speech(local)
  const say = (facts: object) =>
    line.send(JSON.stringify({ code: 0, message: 'success', ...facts }))
  // Deleting checks the ticket and uses it up in one step, so a second connection with the same
  // ticket gets 4002.
  if (!state.tickets.delete(query.get('ticket') ?? '')) {
    say({ code: 4002, message: 'the address is not valid any more' })
    return line.close()
  }

  let audible = 0
  let sentenceId = 0
  let said: string[] = []
  let words = nextSentence(local)
  // Reads the variables above at the time of the call, so it has to run before said and sentenceId
  // move on to the next sentence.
  const update = (sentence_type: number) => ({
    result: { sentence_id: sentenceId, sentence_type, voice_text_str: said.join(' ') },
  })

  line.onBytes((frame) => {
    if (frame.length !== FRAME_BYTES) return say({ code: 4001, message: 'not a frame of 40 ms' })
    // Silent frames aren't counted. The remainder is 0 at the 7th, 14th and 21st audible frame, so
    // a word takes 280 ms of sound.
    if (!isAudible(frame) || ++audible % FRAMES_PER_WORD) return
    said.push(words.shift()!)
    // 1 marks the sentence as finished, 0 as still growing.
    say(update(words.length > 0 ? 0 : 1))
    if (words.length > 0) return
    words = nextSentence(local)
    said = []
    sentenceId++
  })
  line.onMessage((text) => {
    if (text !== '{"type":"end"}') return
    // Finishes a sentence that was cut short. After a whole one said is empty, so that one isn't
    // sent as finished twice.
    if (said.length > 0) say(update(1))
    say({ final: 1 })
    line.close(1000)
  })
}

/**
 * Goes round the four sentences: counts 0 to 3 take them in order, and 4 takes the first again.
 */
const nextSentence = (local: Local): string[] =>
  sentences[speech(local).spoken++ % sentences.length]!.split(' ')

export default area(
  API,
  (local) => {
    const routes = new Hono()
    routes.post('/asr/realtime/sessions', (context) => {
      const user = requireUser(local, context)
      const { asked, tickets } = speech(local)
      const since = local.now() - LIMIT.withinMs
      // Keeps the requests of the last minute. With 20 of them the next is refused, and as a
      // refusal isn't recorded, trying again doesn't prolong the wait.
      const recent = (asked.get(user.id) ?? []).filter((time) => time > since)
      if (recent.length >= LIMIT.sessions) throw new Refusal(RATE_LIMITED, { http: 429 })
      asked.set(user.id, [...recent, local.now()])
      const ticket = randomUUID()
      tickets.add(ticket)
      return answer(context, {
        socket_url: `wss://api.qova.example${API}/asr/realtime/stream?ticket=${ticket}`,
        max_duration_ms: LONGEST,
      })
    })
    return routes
  },
  { '/asr/realtime/stream': listen },
)
