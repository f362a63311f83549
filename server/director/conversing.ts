/** Lets tests talk with the director, over the chat's HTTP stream. */
import client from 'cos-js-sdk-v5'
import { vi } from 'vitest'
import type { VideoAction } from '@/pages/video-agent/records'
import { createLocalServer, type LocalServer } from '../app'
import { pngOf } from '../media/png'
import { type Caller, control, signIn } from '../testing'

const DESK = '/v1/video-agent'
const SESSION = 'video-1'
const TIN_ROOF = 20481106

/**
 * The text is the director's words outside the card, and the card's own fields, such as `tpl` and
 * `data`, lie beside it.
 */
export interface Heard {
  text: string
  tpl?: string
  data: any
}

/** Starts a film for a song. `converse({})` starts one without a song. */
export async function converse(facts: object = { source_song_id: TIN_ROOF }) {
  const server = createLocalServer({ log: () => {}, pace: 0, checkSignatures: false })
  const user = await signIn(server)
  // The facts are spread last, so they could replace the session. `say()` and `messages()` would
  // still use `SESSION`, so tests leave `session_id` out.
  const { data } = await user.post(`${DESK}/projects`, { session_id: SESSION, ...facts })
  return new Conversation(server, user, data)
}

export class Conversation {
  readonly path: string
  /**
   * Advances only when `say()` has to make up a turn id. A test that passes its own `chat_id`, for
   * instance to repeat a turn, leaves the count as it is.
   */
  private turns = 0

  constructor(
    private readonly server: LocalServer,
    readonly user: Caller,
    /** The project as it was last loaded. */
    public project: any,
  ) {
    this.path = `${DESK}/projects/${project.project_id}`
  }

  /**
   * Requests go straight to the server's `fetch`, without a network. The host is there only
   * because `Request` needs an absolute address.
   */
  private call(path: string, init?: RequestInit): Response | Promise<Response> {
    return this.server.fetch(new Request(`http://localhost${path}`, init))
  }

  /**
   * Puts a new object in `project`, so one that a test kept from before still shows the old state
   * and the old revision.
   */
  async reload(): Promise<any> {
    this.project = (await this.user.get(this.path)).data
    return this.project
  }

  rule(rule: object): Promise<unknown> {
    return control(this.server, 'rules', rule)
  }

  /**
   * Only the path of the address counts. It is looked up under `/media`, whatever the host was.
   */
  async fileAt(address: string): Promise<Uint8Array> {
    const answer = await this.call(`/media${new URL(address).pathname}`)
    return new Uint8Array(await answer.arrayBuffer())
  }

  async messages(): Promise<any[]> {
    return (await this.user.get(`${DESK}/sessions/${SESSION}/messages`)).data.messages
  }

  /**
   * Needs at least one message, because there is nothing to take apart in an empty list. Unlike
   * the result of `say()`, this also finds messages that the director added without being asked.
   */
  async newest(): Promise<Heard> {
    const { content, payload } = (await this.messages()).at(-1)
    return { text: content, ...payload }
  }

  /**
   * Sends one turn and reads the director's answer from the stream. The answer is prose, followed
   * by a card as fenced JSON if there is one.
   */
  async say(message: string, command?: object, chat_id = `turn-${this.turns++}`): Promise<Heard> {
    const answer = await this.call('/agent/api/v1/chat/stream', {
      method: 'POST',
      headers: { 'Content-Type': 'application/json', Authorization: `Bearer ${this.user.token}` },
      body: JSON.stringify({
        session_id: SESSION,
        chat_id,
        message,
        session_domain: 'video',
        video_project_id: this.project.project_id,
        ext: { payload: { video_action: command } },
      }),
    })
    // A blank line ends an event in the stream. The whole answer is expected in the first event,
    // and later ones are ignored.
    const [line = ''] = (await answer.text()).split('\n\n')
    // Line breaks arrive as a backslash and an "n", since a real one would end the data line. They
    // must be restored before the pattern below can find the fences.
    const reply = line.replace('data: ', '').replaceAll('\\n', '\n')
    const card = /```json\n(.*)\n```/s.exec(reply)?.[1]
    // The turn may have changed the project, so it is loaded again before a test looks at
    // `project` or sends a further command.
    await this.reload()
    // Without a card, `data` stays an empty object. With one, the card's fields are spread last
    // and replace it.
    return { text: reply.split('```')[0]!.trim(), data: {}, ...(card && JSON.parse(card)) }
  }

  /** Presses the card's main button, or the one with this label. */
  press({ data }: Heard, words?: string): Promise<Heard> {
    const actions: VideoAction[] = data.actions
    // Without `words` the first action matches at once, which makes it the main button.
    const action = actions.find(({ label }) => !words || label === words)
    if (!action) throw new Error(`There is no button "${words}".`)
    return this.say(action.payload!.user_message!, action.video_action)
  }

  /**
   * Loads the project first, so that the change carries the present revision. Because `changes`
   * comes last, a test can still pass an outdated `expected_revision` on purpose.
   */
  async change(changes: object) {
    const { current_revision: expected_revision } = await this.reload()
    return this.user.send('PATCH', this.path, { expected_revision, ...changes })
  }

  /** Gives the director a picture in one colour. */
  async give(
    colour: number[],
    { kind, role, request_id }: { kind: string; role: string; request_id?: string },
  ): Promise<Heard> {
    const { credentials, base_dir } = (await this.user.get('/v1/cos/credentials')).data
    const { tmpSecretId, tmpSecretKey, sessionToken } = credentials
    // The colour is also the name: [255, 0, 0] is stored as "255-0-0.png", so giving the same
    // colour again uses the same key.
    const file = `${base_dir}images/${colour.join('-')}.png`
    // The signature covers this method and this key, so the upload below must use exactly the same
    // ones.
    const signature = client.getAuthorization({
      SecretId: tmpSecretId,
      SecretKey: tmpSecretKey,
      Method: 'PUT',
      Key: file,
    })
    const query = `${signature}&x-cos-security-token=${sessionToken}`
    // An array in a template is joined with commas, which gives "rgb(255,0,0)". The path fills the
    // whole view box, so no other colour shows.
    const drawn = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 2 3"><path fill="rgb(${colour})" d="M0 0h2v3H0z"/></svg>`
    const body = new Uint8Array(await pngOf(drawn, 400))
    const stored = await this.call(`/store/${file}?${query}`, { method: 'PUT', body })
    if (!stored.ok) throw new Error(await stored.text())
    const { data: asset } = await this.user.post(`${DESK}/assets`, {
      asset_kind: kind,
      source_type: 'upload',
      name: 'image_1798103399656.png',
      file: { url: `https://store.qova.example/${file}`, media_type: 'image' },
    })
    const { asset_id } = asset
    // The picture is attached to the project before the message mentions it. With a `request_id`,
    // both calls name the request that the picture answers.
    await this.user.post(`${this.path}/assets`, { asset_id, usage_role: role, request_id })
    const intent = request_id ? 'complete_input' : 'analyze_asset'
    return this.say('Use this picture.', { intent, asset_id, request_id })
  }

  /**
   * Loads the project every 200 ms, for up to a minute. Values are compared with `===`, so only
   * plain ones such as strings and numbers can match.
   */
  async waitFor(state: Record<string, unknown>): Promise<void> {
    const isReached = async () => {
      const project = await this.reload()
      return Object.entries(state).every(([name, value]) => project[name] === value)
    }
    await vi.waitUntil(isReached, { timeout: 60_000, interval: 200 })
  }

  /** Presses the main buttons until the designs are drawn. */
  async toReview(heard: Heard): Promise<Heard> {
    let card = heard
    // Each press returns the next card, whose first button is pressed in turn. A card with an
    // empty list of actions ends the loop with an error from `press()`.
    while (card.tpl !== 'video_asset_generation_jobs') card = await this.press(card)
    await this.waitFor({ stage: 'asset_review' })
    // The review card comes once the drawing is done and isn't the reply to a press, so it is read
    // from the messages.
    return this.newest()
  }

  async toShots(heard: Heard): Promise<Heard> {
    return this.press(await this.toReview(heard))
  }
}
