/** Tests the app's chat against this server, from an idea to songs, also over a connection that breaks. */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { createApp, effectScope } from 'vue'
import { WebSocket } from 'ws'
import { completeHistory, historyCheckpoint } from '@/composables/chat/pendingTurns'
import { cancelCurrentRequest } from '@/composables/chat/runTurn'
import { referencedSong, setReferencedSong } from '@/composables/chat/quotedSong'
import { useChat } from '@/composables/chat/useChat'
import { useChatHandlers } from '@/composables/chat/useChatHandlers'
import { useChatSession } from '@/composables/chat/useChatSession'
import { referenceControlsKey } from '@/composables/chatCards/referenceControls'
import { useDraftCard } from '@/composables/chatCards/useDraftCard'
import { useGenerationTask } from '@/composables/chatCards/useGenerationTask'
import { useMelodyPreparation } from '@/composables/chatCards/useMelodyPreparation'
import { useMelodyReference } from '@/composables/chatCards/useMelodyReference'
import { useMusicContinuation } from '@/composables/creationSource/useMusicContinuation'
import { useAuth } from '@/composables/useAuth'
import { setOriginMap } from '@/runtime/http'
import { storage } from '@/runtime/storage'
import { authService } from '@/services/authService'
import { unwrap } from '@/services/base/unwrap'
import { getSessionContinuation } from '@/services/continuationService'
import { openPage } from '@/services/openPage'
import { sessionsApi } from '@/services/sessionsService'
import { mapSong } from '@/services/songMapper'
import { songService } from '@/services/songService'
import type { UserVoice } from '@/services/userVoicesApi'
import { draftConfirmedBefore } from '@/utils/chat/confirmedLyrics'
import type {
  ChatMessage,
  CreationPlan,
  LyricsDraft,
  PlanReply,
  TitleReply,
} from '@/utils/chat/types'
import type { Rule } from './rules'
import { demoAccount } from './seed/people'
import { openPort, type OpenPort } from './testing'

vi.mock('@/services/openPage', () => ({ openPage: vi.fn<typeof openPage>() }))
vi.mock('@/runtime/network', async (load) => ({
  ...(await load<typeof import('@/runtime/network')>()),
  nextConnection: async () => true,
}))

/** How often the app sends an order that gets no answer. */
const ATTEMPTS = 3

const IDEA = 'My sister moves to Lisbon on Friday. Warm, a little guitar, not sad.'

const OTHERS_SONG = 20481101

let server: OpenPort
const chat = useChat()
const handlers = useChatHandlers()
const { sessionId, createNewSession } = useChatSession()

/** Signs in on a new server. */
async function start(pace = 0): Promise<void> {
  storage.clear()
  server = await openPort({ pace })
  vi.stubGlobal('WebSocket', WebSocket)
  setOriginMap({ 'https://api.qova.example': server.address })
  const { email: account, password } = demoAccount
  unwrap(await authService.login({ account, password }))
  await useAuth().loadUser(true)
  await useMusicContinuation().initialize(useAuth().currentUser.value!.id)
  createNewSession()
}

beforeEach(async () => {
  await start()
  cards = effectScope()
})

afterEach(async () => {
  cards.stop()
  useAuth().logout()
  await server.close()
})

const rule = (one: Rule) => server.control('rules', one)

const last = <T extends ChatMessage['type']>(type: T) =>
  chat.messages.value.findLast((message) => message.type === type) as ChatMessage<T> | undefined
const draft = () => last('draft_editor')!.data as LyricsDraft
const credit = async () => (await useAuth().loadUser(true))!.credit
const stored = async () =>
  unwrap(await sessionsApi.getMessages(sessionId.value!, 100)).messages as {
    role: string
    content: string
    request_id: string
  }[]

/** The cards of the conversation that are on the screen. */
let cards = effectScope()
const isActive = () => true
function show<T>(card: () => T): T {
  const controls = { sessionId: sessionId.value!, presets: new Map() }
  const app = createApp({}).provide(referenceControlsKey, controls)
  return app.runWithContext(() => cards.run(card)!)
}
const showDraft = (voices: UserVoice[] | null = null) =>
  show(() => {
    let shown = draft()
    return useDraftCard({
      // Keeps the last draft if its message is gone, as a card does until it leaves the screen.
      data: () => (shown = (last('draft_editor')?.data as LyricsDraft | undefined) ?? shown),
      requestId: () => last('draft_editor')?.requestId ?? '',
      isStreaming: () => false,
      isActive,
      voices: () => voices,
    })
  })

/** A loaded history as it appears to the user. */
const shownOf = (loaded: ChatMessage[], checkpoint = 0) =>
  completeHistory(1001, sessionId.value!, loaded, checkpoint)

/** Gets a draft for an idea, by choosing the first plan and the first title. */
async function writeDraft(idea = IDEA): Promise<LyricsDraft> {
  await handlers.handleUserReply(idea)
  await handlers.handleSelectPlan((last('analysis_result')!.data as PlanReply).plans![0]!)
  await handlers.handleSelectTitle((last('title_selector')!.data as TitleReply).titles![0]!)
  return draft()
}

async function ownSongs(): Promise<number> {
  const query = { user_id: useAuth().currentUser.value!.id, page_size: 1 }
  const { pagination } = unwrap(await songService.getList(query)) as {
    pagination?: { total: number }
  }
  return pagination!.total
}

const taskId = () => Number((last('music_queue')!.data as { task_id: number }).task_id)

/**
 * Turns off continuation, which builds new songs on earlier ones. The server then stores no drafts by which it could
 * recognise a repeated order.
 */
async function stopContinuation(): Promise<void> {
  await rule({ match: '*/music-continuation/access', data: { flow_version: 0 } })
  await useMusicContinuation().initialize(useAuth().currentUser.value!.id)
}

describe.each([{ flow: 1 }, { flow: 0 }])('with continuation $flow (0: off)', ({ flow }) => {
  beforeEach(() => (flow === 1 ? undefined : stopContinuation()))

  it('writes a draft from one sentence, and makes two songs with its lyrics', async () => {
    const before = await ownSongs()
    const { lyrics } = await writeDraft()
    expect(lyrics).toMatch(/sister[^]*Lisbon|Lisbon[^]*sister/)
    expect(lyrics).toContain('Friday')
    expect(await credit()).toBe(240)
    await handlers.handleConfirmDraft(draft())
    expect(await credit()).toBe(220)
    const { songs } = unwrap(await songService.getQueueStatus(taskId())) as any
    expect(songs).toHaveLength(2)
    expect(await ownSongs()).toBe(before + 2)
    const sung = String(lyrics)
      .split('\n')
      .filter((line) => line && !line.startsWith('['))
    const { lrc_lyrics: lrc } = unwrap(await songService.getLrcLyrics(songs[0].id)) as any
    const heard = String(lrc)
      .split('\n')
      .map((line) => line.replaceAll(/\[[^\]]*\]|<[^>]*>/g, '').trim())
    expect(heard).toEqual(sung)
  })
})

it.each<{ what: string; rules: Rule[] }>([
  {
    what: 'if the socket breaks',
    rules: [{ match: 'WS */chat/ws', after: 5, cut: true, times: 1 }],
  },
  { what: 'if no socket opens', rules: [{ match: 'WS */chat/ws', http: 503 }] },
])('shows a reply without gaps or repetitions $what', async ({ rules }) => {
  for (const one of rules) await rule(one)
  const seen: string[] = []
  const look = setInterval(() => seen.push(chat.messages.value.at(-1)?.content ?? ''), 1)
  await handlers.handleUserReply(IDEA)
  clearInterval(look)
  const { content } = last('analysis_result')!
  for (const text of seen) expect(content.startsWith(text)).toBe(true)
  expect((await stored()).map(({ role }) => role)).toEqual(['user', 'assistant'])
})

it.each<{ how: string; effect: Partial<Rule> }>([
  { how: 'a broken connection', effect: { cut: true } },
  { how: 'status 504', effect: { http: 504 } },
  { how: 'a web page instead of the answer', effect: { html: true } },
  { how: 'a web page with status 404', effect: { html: true, http: 404 } },
  { how: 'status 429', effect: { http: 429 } },
])('charges once if the user repeats an order after $how', async ({ effect }) => {
  await stopContinuation()
  await writeDraft()
  await rule({ match: 'POST */music/generate', after: 0, times: ATTEMPTS, ...effect })
  expect(await handlers.handleConfirmDraft(draft())).toBe('refused')
  expect(last('text')!.content).toMatch(/^😅 [A-Z]/)
  expect(await handlers.handleConfirmDraft(draft())).toBe('answered')
  expect(await credit()).toBe(220)
  expect(
    chat.messages.value.filter(({ extensions }) => extensions?.source === 'draft_confirm'),
  ).toHaveLength(1)
})

it('shows a repeatedly refused order only once, and the user can order the songs again from there', async () => {
  await writeDraft()
  const before = chat.messages.value.length
  await rule({ match: 'POST */music/generate', http: 503, times: 2 * ATTEMPTS })
  await handlers.handleConfirmDraft(draft())
  await handlers.handleConfirmDraft(draft())
  expect(chat.messages.value).toHaveLength(before + 2)
  await handlers.handleConfirmDraft(last('text')!.data!.refusedDraft!)
  expect(chat.messages.value.slice(before).map(({ type }) => type)).toEqual(['text', 'music_queue'])
  expect(await credit()).toBe(220)
})

it('makes songs from the same draft again after the first attempt has failed', async () => {
  await writeDraft()
  await rule({ match: 'JOB /music/*', http: 500, times: 1 })
  await handlers.handleConfirmDraft(draft())
  const card = last('music_queue')!
  expect(await credit()).toBe(240)
  const draftCard = showDraft()
  expect(draftCard.state.value).toBe('made')
  const facts = { status: () => 'pending', isActive, isHeldBack: () => false }
  show(() => useGenerationTask({ taskId: () => String(card.data!.task_id), ...facts }))
  await vi.waitFor(() => expect(draftCard.state.value).toBe('ready'))
  await handlers.handleConfirmDraft(draftConfirmedBefore(chat.messages.value, card.id)!)
  expect(taskId()).not.toBe(card.data!.task_id)
  expect(await credit()).toBe(220)
})

it('keeps the chosen voice for the next drafts until the user removes it', async () => {
  await writeDraft()
  const open = () => showDraft([{ id: 12, name: 'Kitchen, late', status: 'succeeded' }])
  open().chooseVoice(12)
  await handlers.handleUserReply('Faster, please')
  expect(open().confirmed()).toMatchObject({ voice_id: 12, voice_name: 'Kitchen, late' })
  await handlers.handleUserReply('Slower, please')
  expect(draft().voice_id).toBe(12) // the agent's draft keeps the choice
  open().chooseVoice(0)
  await handlers.handleUserReply('Faster, please')
  expect(open().confirmed()).not.toHaveProperty('voice_id')
})

it('shows nothing of an order in a conversation that the user has opened meanwhile', async () => {
  await writeDraft()
  await handlers.handleConfirmDraft(draft())
  const made = { ...draft() }
  await rule({ match: 'GET */continuation/drafts/*', delayMs: 50, times: 1 })
  const confirmation = handlers.handleConfirmDraft(made)
  chat.resetChat()
  createNewSession()
  expect(await confirmation).toBe('refused')
  expect(chat.messages.value).toEqual([])
})

it('drops the quoted song if the chosen plan builds on songs of its conversation', async () => {
  await writeDraft()
  const song = mapSong({ id: 41, title: 'Tin Roof', lyrics_revision: 2 })
  setReferencedSong(song, null, 'lyrics')
  const continuation_context = { flow_version: 1, session_id: sessionId.value!, intent: 'new' }
  await handlers.handleSelectPlan({ name: 'A', continuation_context } as CreationPlan)
  const question = last('text')!
  expect(question.referenced_song).toBeUndefined()
  expect(question.extensions!.payload).toMatchObject({ qova_song_id: '' })
  expect(question.extensions!.payload).not.toHaveProperty('cover_type')
  expect((await stored()).at(-2)).not.toHaveProperty('referenced_song')
  expect(referencedSong.value).toBeNull()
})

it('forgets a chosen plan if its source is refused before the choice is sent', async () => {
  await writeDraft()
  const context = { flow_version: 1, session_id: 'another', intent: 'new', state_revision: 1 }
  const plan = { name: 'A', continuation_context: context } as CreationPlan
  expect(await handlers.handleSelectPlan(plan)).toBe('refused')
  expect(shownOf([], historyCheckpoint())).toEqual([])
})

it('sends the choice of a plan once if the user taps it twice', async () => {
  await handlers.handleUserReply(IDEA)
  await rule({ match: '*/sessions/pre-check', delayMs: 50, times: 1 })
  const plan = (last('analysis_result')!.data as PlanReply).plans![0]!
  await Promise.all([handlers.handleSelectPlan(plan), handlers.handleSelectPlan(plan)])
  expect(await stored()).toHaveLength(4)
})

it('removes a message that the user stops, even if the server has received it', async () => {
  await rule({ match: '*/sessions/pre-check', delayMs: 200, times: 1 })
  const turn = handlers.captureUserReply(undefined, { recoverOnReentry: true })(IDEA)
  await vi.waitFor(() => expect(chat.messages.value).toHaveLength(2))
  const [question] = chat.messages.value
  cancelCurrentRequest()
  await turn
  expect(chat.messages.value).toEqual([])
  expect(shownOf([question!])).toEqual([]) // not even if the server has stored it
})

it('continues with the earlier draft after the user cancels a change', async () => {
  await server.close()
  await start(0.1)
  await writeDraft()
  const context = () => getSessionContinuation(sessionId.value!)
  const before = await context()
  const turn = handlers.handleUserReply('Faster, please')
  await vi.waitFor(() => expect(chat.messages.value.at(-1)!.content).not.toBe(''))
  expect((await context()).draft).not.toEqual(before.draft)
  cancelCurrentRequest()
  await turn
  await vi.waitFor(async () => expect((await context()).draft).toEqual(before.draft))
})

it('sends nothing if the user stops a message while the credits are being checked', async () => {
  await server.control('credits', { balance: 0 })
  await useAuth().loadUser(true)
  await server.control('credits', { balance: 240 })
  await rule({ match: 'GET */auth/me', delayMs: 200, times: 1 })
  const turn = handlers.handleUserReply(IDEA)
  await vi.waitFor(() => expect(chat.messages.value).toHaveLength(2))
  cancelCurrentRequest()
  expect(await turn).toBe('dropped')
  expect([chat.messages.value, await stored()]).toEqual([[], []])
})

const overHttp: Rule = { match: 'POST */sessions/pre-check', data: { protocol: 'http' } }

it.each<{ first: string; rules: Rule[] }>([
  {
    first: 'the user’s data is loaded',
    rules: [
      { match: 'GET */auth/me', http: 401 },
      { match: 'POST */sessions/pre-check', delayMs: 100 },
    ],
  },
  { first: 'the pre-check runs', rules: [{ match: 'POST */sessions/pre-check', http: 401 }] },
  { first: 'the message is sent', rules: [overHttp, { match: 'POST */chat/stream', http: 401 }] },
])(
  'opens the login page and removes the message if the session has expired when $first',
  async ({ rules }) => {
    await handlers.handleUserReply(IDEA)
    const before = chat.messages.value.length
    vi.mocked(openPage).mockClear()
    for (const one of rules) await rule(one)
    const [outcome] = await Promise.all([
      handlers.handleUserReply('Longer'),
      useAuth().loadUser(true),
    ])
    expect(outcome).toBe('refused')
    expect(chat.messages.value).toHaveLength(before)
    expect(openPage).toHaveBeenCalledWith('/pages/auth/login')
    expect(authService.isAuthenticated()).toBe(false)
  },
)

it('keeps the conversation when the session expires, and clears it on logout', async () => {
  await handlers.handleUserReply(IDEA)
  expect(shownOf([])).toHaveLength(2)
  authService.clearToken()
  await useAuth().loadUser(true)
  expect(chat.messages.value).toHaveLength(2)
  useAuth().logout()
  expect(chat.messages.value).toEqual([])
  expect(shownOf([])).toEqual([])
  expect(useMusicContinuation().contexts.value).toEqual({})
})

it('keeps the hummed melody when the draft changes, and makes songs with it', async () => {
  const url = 'https://store.qova.example/u/1/hum.m4a'
  await handlers.handleUserReply('Just write it', [{ url, name: 'hum.m4a', type: 'audio' }])
  await handlers.handleUserReply('Make it shorter')
  expect(draft().audio_url).toBe(url)
  await handlers.handleConfirmDraft(draft())
  expect(last('music_queue')).toBeDefined()
})

it('drops the hummed melody if the user chooses to have a new one', async () => {
  const url = 'https://store.qova.example/u/1/hum.m4a'
  await handlers.handleUserReply('Just write it', [{ url, name: 'hum.m4a', type: 'audio' }])
  await useMusicContinuation().select(sessionId.value!, { intent: 'new' })
  await handlers.handleUserReply('Make it shorter')
  expect(draft().audio_url).toBeUndefined()
  await handlers.handleConfirmDraft(draft())
  expect(last('music_queue')).toBeDefined()
})

describe.each(['inspiration', 'style', 'lyrics'])('a song based on another song (%s)', (way) => {
  it('keeps its source when the draft changes, and can be revised itself', async () => {
    const song = mapSong(unwrap(await songService.getDetail(OTHERS_SONG)))
    setReferencedSong({ ...song, sourceLyricsRevision: 1 }, null, way)
    await writeDraft('Make something of this song')
    await handlers.handleUserReply('Slower, please')
    expect(draft().qova_song_id).toBe(OTHERS_SONG)
    await handlers.handleConfirmDraft(draft())
    const first = taskId()
    await handlers.handleUserReply('Faster, please')
    const { candidates } = last('creation_source_selector')!.data!
    const sourceSongId = candidates![0]!.song_id
    await useMusicContinuation().select(sessionId.value!, { intent: 'revise', sourceSongId })
    await handlers.handleUserReply('Faster, please')
    await handlers.handleConfirmDraft(draft())
    expect(taskId()).toBeGreaterThan(first)
    expect(await credit()).toBe(200)
  })
})

it('makes songs with the melody that the user chooses from sheet music', async () => {
  const url = 'https://store.qova.example/u/1/harbour.musicxml'
  const file = { url, name: 'harbour.musicxml', type: 'file' as const }
  await handlers.handleUserReply('A song about my harbour. Just write it', [file])
  const melody = show(() => useMelodyReference(() => draft().melody_reference_id!, isActive))
  await vi.waitFor(() => expect(melody.candidates.value).toHaveLength(2))
  const draftCard = showDraft()
  expect(draftCard.confirmed()).toBeUndefined() // the melody's state isn't known yet
  draftCard.followMelody(melody.state.value)
  await handlers.handleConfirmDraft(draftCard.confirmed()!)

  const { preparation_id } = last('melody_preparation')!.data!
  const preparation = show(() => useMelodyPreparation(() => preparation_id, isActive))
  await vi.waitFor(() => expect(preparation.reference.value).toBe(draft().melody_reference_id))
  await rule({ match: 'POST */resolve', after: 0, cut: true, times: 1 })
  expect(await melody.choose(melody.candidates.value[1]!.id)).toBe(true)
  preparation.followReference(melody.state.value)
  await vi.waitFor(() => expect(preparation.taskId.value).toBeTruthy())

  const taskId = () => String(preparation.taskId.value)
  const task = show(() =>
    useGenerationTask({ taskId, status: () => 'queue', isActive, isHeldBack: () => false }),
  )
  await vi.waitFor(() => expect(task.status.value).toBe('completed'))
  expect(task.songs.value.map(({ generationVersion }) => generationVersion)).toEqual([2, 1])
})
