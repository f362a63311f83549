/*
 * Runs a complete server inside the test process and follows songs from the conversation through
 * draft and order to the finished result, including repeated requests, failures and forks. Before
 * each test, a new server is created and a caller signed in, so no state passes from one test to
 * the next. Messages and orders go through the agent endpoints, and their effects are read back
 * through the caller. The usual order is to talk until there is a draft, fetch it from the
 * continuation, order it, and then move the clock.
 */
import { beforeEach, expect, it } from 'vitest'
import type { SourceSelectorCard } from '@/utils/chat/types'
import { createLocalServer, type LocalServer } from '../app'
import { type Caller, control, signIn } from '../testing'

let server: LocalServer
let caller: Caller
let now: number

const text = (value: unknown) => JSON.stringify(value)

beforeEach(async () => {
  now = Date.UTC(2026, 2, 5)
  // The server gets a function that reads the variable on each call, so adding to now in a test
  // moves the server's clock at once.
  server = createLocalServer({ log: () => {}, now: () => now, pace: 0, checkSignatures: false })
  caller = await signIn(server)
})

/**
 * Returns the raw response, because its two users read it differently: say takes the stream as
 * text, and generate parses JSON.
 */
async function agent(path: string, body: object): Promise<Response> {
  const headers = {
    'Content-Type': 'application/json',
    'Accept-Language': 'en',
    Authorization: `Bearer ${caller.token}`,
  }
  return server.fetch(
    new Request(`http://localhost/agent/api/v1${path}`, {
      method: 'POST',
      headers,
      body: text(body),
    }),
  )
}

/**
 * The default for say. A test that passes its own ext replaces it entirely, and therefore has to
 * spread it into the new payload.
 */
const hint = { continuation: { expected_flow_version: 1 } }

/**
 * Sends a message and returns the whole reply as plain text, once the stream has ended. The chat
 * id doubles as the request id under which the message is stored, so using it again means
 * repeating the same message.
 */
async function say(
  message: string,
  chatId: string,
  ext: object = { payload: hint },
  files: object = {},
) {
  const question = { session_id: 's', chat_id: chatId, message, ext, ...files }
  const answer = await agent('/chat/stream', question)
  const lines = (await answer.text()).split('\n').filter((line) => line.startsWith('data: '))
  // The prefix "data: " is six characters long. The lines "data: Hel", "data: lo\nyou" and "data:
  // [DONE]" become "Hello", a line break and "you". Line breaks within a reply arrive escaped, so
  // they may be restored only after the stream has been split into lines.
  return lines
    .map((line) => line.slice(6))
    .filter((line) => line !== '[DONE]')
    .join('')
    .replaceAll('\\n', '\n')
}

const generate = async (body: object): Promise<any> =>
  (await agent('/music/generate', { session_id: 's', ...body })).json()

const messages = async (session = 's', query = 'limit=100') =>
  (await caller.get(`/v1/sessions/${session}/messages?${query}`)).data
const credit = async () => (await caller.get('/v1/auth/me')).data.credit
const context = async (session = 's') =>
  (await caller.get(`/v1/sessions/${session}/continuation`)).data

it('carries out a repeated message or order only once, and makes two songs from a draft', async () => {
  const idea = 'My sister moves to Lisbon on Friday. Just write it'
  const reply = await say(idea, 'turn-1')
  expect(reply).toContain('"lyrics_viewer"')
  expect(await say(idea, 'turn-1')).toBe(reply)
  const stored = (await messages()).messages
  // toMatchObject also compares the length of arrays, so these two entries prove that the repeated
  // message was not stored again.
  expect(stored).toMatchObject([
    { role: 'user', content: idea, request_id: 'turn-1' },
    { role: 'assistant', request_id: 'turn-1' },
  ])
  // The stored reply still has escaped line breaks, which say has already turned into real ones.
  expect(stored[1].content.replaceAll('\\n', '\n')).toBe(reply)

  const { draft } = await context()
  const order = {
    ...draft.document,
    continuation_draft_id: draft.id,
    ext: { payload: { message_presentation_id: 'confirm-1' } },
  }
  const first = await generate(order)
  expect(await generate(order)).toEqual(first)
  // The account starts with 240, and an order costs 20. If the repeated order were charged too,
  // 200 would be left.
  expect(await credit()).toBe(220)
  const batches = (await caller.get('/v1/user/credit-batches')).data
  expect(batches.map((batch: any) => batch.balance)).toEqual([0, 60, 160]) // credits that expire first are spent first
  const history = (await caller.get('/v1/user/credit-history')).data
  expect(history.items[0]).toMatchObject({ action: 'music_generation', credit: -20 })
  // Moves the clock by 12 seconds instead of waiting, after which the queue reports the task as
  // completed.
  now += 12_000
  const { data: task } = await caller.get(`/v1/queue/${first.task_id}`)
  expect(task).toMatchObject({ status: 'completed', songs: [{}, {}] })
  expect(task.songs.map((song: any) => song.generation_version)).toEqual([1, 2])
  expect(new Set(task.songs.map((song: any) => song.cover_url)).size).toBe(2)
  // With a limit of 1, the page has room only for the message that belongs to the song, so its id
  // must be that of the anchor.
  const anchor = await messages('s', `limit=1&anchor_song_id=${task.songs[1].id}`)
  expect(anchor.anchor.message_id).toBe(anchor.messages[0].id)
})

it.each([1, 0])(
  'makes songs with is_public %i, and never shows the user’s request to others',
  async (is_public) => {
    // Has to precede the order, because the setting applies to new songs.
    await caller.post('/v1/user/privacy-settings', { new_songs_public: is_public === 1 })
    const request = 'Please write a song for Mia, who drove three hours to bring me soup'
    const { task_id: id } = await generate({
      creation_entry: 'quick_create',
      gpt_description_prompt: request,
    })
    now += 12_000
    const [song] = (await caller.get(`/v1/queue/${id}`)).data.songs
    expect(song).toMatchObject({ is_public, inspiration_prompt: request })
    expect(song.lyrics).toContain(song.mood_summary)
    // The empty token makes this the request of a visitor who isn't signed in. The answer is then
    // searched as a whole, so the request can't hide in any field.
    const seen = await caller.get(`/v1/songs/${song.id}`, { token: '' })
    expect(seen.data?.id).toBe(is_public ? song.id : undefined)
    expect(JSON.stringify(seen)).not.toContain(request)
  },
)

it('refunds the credits if the songs can’t be made', async () => {
  // Makes one music job fail, so the rule must be in place before the order. Without a refund, the
  // balance would end at 220 instead of 240.
  await control(server, 'rules', { match: 'JOB /music/*', http: 500, times: 1 })
  const { task_id: id } = await generate({ title: 'Rain', lyrics: '[Verse]\nRain on the roof' })
  now += 12_000
  expect((await caller.get(`/v1/queue/${id}`)).data).toMatchObject({ status: 'failed', songs: [] })
  expect(await credit()).toBe(240)
})

it('stores the request for a song that was ordered without a conversation', async () => {
  const idea = 'A lullaby for my neighbour’s dog'
  const order = { creation_entry: 'quick_create', creation_request_id: 'quick-1' }
  expect(await generate({ ...order, gpt_description_prompt: idea })).toHaveProperty('task_id')
  expect((await messages()).messages[0]).toMatchObject({ role: 'user', content: idea })
})

it('asks which song to change once there are songs, and continues a song in a new conversation', async () => {
  await say('A song about the night bus home. Just write it', 'turn-1')
  const { draft } = await context()
  const { task_id: taskId } = await generate({
    ...draft.document,
    continuation_draft_id: draft.id,
  })

  const question = await say('faster', 'turn-2')
  // The s flag lets the dot match line breaks, and the lazy group stops at the first closing
  // fence, so only the card's JSON is captured.
  const card: SourceSelectorCard = JSON.parse(/```json\n(.*?)\n```/s.exec(question)![1]!)
  const choice = {
    card_revision: card.state_revision,
    original_message: card.pending_message,
    request_id: 'turn-3',
    choice_id: card.choice_id,
  }
  const selection = {
    revision: card.state_revision,
    intent: 'revise',
    source_song_id: card.candidates![0]!.song_id,
    choice,
  }
  const select = () => caller.post('/v1/sessions/s/continuation/select', selection)
  const { data: state } = await select()
  // Repeating the same selection returns the same state, whereas a different one with an outdated
  // revision is refused with 409.
  expect((await select()).data).toEqual(state)
  expect(state.selection_receipt).toMatchObject({ request_id: 'turn-3', status: 'selected' })
  const stale = await caller.post('/v1/sessions/s/continuation/select', { revision: 1 })
  expect(stale).toMatchObject({ http: 409, errorKey: 'CONTINUATION_STATE_CHANGED' })

  const payload = { ...hint, continuation_selection: choice }
  const revised = await say('faster', 'turn-3', { intent: 'continuation_select', payload })
  expect(revised).toContain('"lyrics_viewer"')
  expect((await context()).state.selection_receipt.status).toBe('completed')

  // A function, so that the identical request can be sent twice. The second must lead to the same
  // conversation instead of another copy.
  const fork = () =>
    caller.post('/v1/sessions/s/continuation/fork', { task_id: taskId, request_id: 'fork-1' })
  const { session_id: forked } = (await fork()).data
  expect((await fork()).data.session_id).toBe(forked)
  expect((await messages(forked)).messages.at(-1)).toMatchObject({ inherited: true })
})

it('offers two melodies for sheet music, and starts the songs once one is chosen', async () => {
  const score = { doc_url: ['https://files/harbour.musicxml'] }
  // Passing undefined selects the default ext, so only the files differ from an ordinary message.
  await say('A song about my harbour town. Just write it', 'turn-1', undefined, score)
  const { draft, melody_references: melodies } = await context()
  const order = {
    ...draft.document,
    continuation_draft_id: draft.id,
    melody_reference_id: melodies[0].id,
  }
  // The order yields a preparation instead of a task, because a melody has to be chosen first.
  // Once it is, reading the preparation again and repeating the order both lead to the same task.
  const { preparation_id: id } = await generate(order)
  const preparation = async () => (await caller.get(`/v1/melody-generations/${id}`)).data
  const { resolution } = await preparation()
  expect(resolution.candidates).toHaveLength(2)
  await caller.post(`/v1/melody-references/${melodies[0].id}/resolve`, {
    choice_id: resolution.candidates[1].id,
    analysis_version: resolution.version,
  })
  const { task_id: taskId } = await preparation()
  expect((await preparation()).task_id).toBe(taskId)
  expect((await generate(order)).task_id).toBe(taskId)
  expect((await messages()).messages.at(-1).content).toContain(`"task_id":${taskId}`)
})

it('returns a long conversation page by page, and refuses it once it is deleted', async () => {
  const { data } = await caller.get('/v1/sessions?limit=20&page=1')
  expect(data.list).toHaveLength(3)
  const ids = data.list.map((session: any) => session.session_id)
  const sizes = await Promise.all(
    ids.map(async (id: string) => (await messages(id)).messages.length),
  )
  // Promise.all keeps the order of the ids, so the index of a size is also that of its session. A
  // size of 100 means a full page, which marks the long conversation.
  const long = ids[sizes.indexOf(100)]
  for (const id of ids) expect(text(await messages(id))).toContain('music_queue')
  let count = 0
  // Starts above the message ids and follows next_cursor until it is null. At 100 messages a page,
  // 260 take at least three rounds.
  for (let cursor: number | null = 1e9; cursor !== null;) {
    const page: any = await messages(long, `limit=100&before_id=${cursor}`)
    count += page.messages.length
    cursor = page.next_cursor
  }
  expect(count).toBeGreaterThanOrEqual(260)

  await caller.send('DELETE', `/v1/sessions/${long}`)
  expect(await caller.get(`/v1/sessions/${long}/messages`)).toMatchObject({ http: 404 })
  expect(await messages('never-seen')).toMatchObject({ messages: [], has_more: false })
})
