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

beforeEach(async () => {
  storage.clear()
  server = await openPort()
  vi.stubGlobal('WebSocket', WebSocket)
  setOriginMap({ 'https://api.qova.example': server.address })
  const { email: account, password } = demoAccount
  unwrap(await authService.login({ account, password }))
  await useAuth().loadUser(true)
  await useMusicContinuation().initialize(useAuth().currentUser.value!.id)
  createNewSession()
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

/** Leads from an idea to a draft, without the pauses in which a user would read. */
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
 * Turns the continuation flow off. Without it, the server stores no drafts, and can't tell by them what was paid for.
 */
async function stopContinuation(): Promise<void> {
  await rule({ match: '*/music-continuation/access', data: { flow_version: 0 } })
  await useMusicContinuation().initialize(useAuth().currentUser.value!.id)
}

describe.each([{ flow: 1 }, { flow: 0 }])('with the continuation flow at $flow', ({ flow }) => {
  beforeEach(() => (flow === 1 ? undefined : stopContinuation()))

  it('leads from one sentence to two songs', async () => {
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
    what: 'whose socket breaks off',
    rules: [{ match: 'WS */chat/ws', after: 5, cut: true, times: 1 }],
  },
  { what: 'to which no socket opens', rules: [{ match: 'WS */chat/ws', http: 503 }] },
])('keeps a reply whole on a line $what', async ({ rules }) => {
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
  { how: 'on its way', effect: { cut: true } },
  { how: 'by a gateway', effect: { http: 504 } },
  { how: 'to a page', effect: { html: true } },
  { how: 'to a page that says 404', effect: { html: true, http: 404 } },
  { how: 'with too many requests', effect: { http: 429 } },
])('pays once when the answer to a confirmation was lost $how', async ({ effect }) => {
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

it('keeps one refused confirmation, from which the songs can be ordered again', async () => {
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

it('makes songs of the same draft after its recording has failed', async () => {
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

it('keeps the chosen voice for the next draft, and tells the agent of it', async () => {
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

it('shows the songs of a draft in no other conversation', async () => {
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

it('lets a quoted song give way to what a plan goes on from', async () => {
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

it('forgets a plan whose source is refused before it goes out', async () => {
  await writeDraft()
  const context = { flow_version: 1, session_id: 'another', intent: 'new', state_revision: 1 }
  const plan = { name: 'A', continuation_context: context } as CreationPlan
  expect(await handlers.handleSelectPlan(plan)).toBe('refused')
  expect(shownOf([], historyCheckpoint())).toEqual([])
})

it('takes a plan once, however often it is tapped', async () => {
  await handlers.handleUserReply(IDEA)
  await rule({ match: '*/sessions/pre-check', delayMs: 50, times: 1 })
  const plan = (last('analysis_result')!.data as PlanReply).plans![0]!
  await Promise.all([handlers.handleSelectPlan(plan), handlers.handleSelectPlan(plan)])
  expect(await stored()).toHaveLength(4)
})

it('gives the words back when a turn is stopped, and never takes it up again', async () => {
  await rule({ match: '*/sessions/pre-check', delayMs: 200, times: 1 })
  const turn = handlers.captureUserReply(undefined, { recoverOnReentry: true })(IDEA)
  await vi.waitFor(() => expect(chat.messages.value).toHaveLength(2))
  const [question] = chat.messages.value
  cancelCurrentRequest()
  await turn
  expect(chat.messages.value).toEqual([])
  expect(shownOf([question!])).toEqual([]) // although the server has received it
})

it('leaves nothing behind when it is stopped while the credits are counted', async () => {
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
    first: 'the user is asked for',
    rules: [
      { match: 'GET */auth/me', http: 401 },
      { match: 'POST */sessions/pre-check', delayMs: 100 },
    ],
  },
  { first: 'the turn is announced', rules: [{ match: 'POST */sessions/pre-check', http: 401 }] },
  { first: 'the agent is asked', rules: [overHttp, { match: 'POST */chat/stream', http: 401 }] },
])('asks who is signed out when $first to sign in, and gives the words back', async ({ rules }) => {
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
})

it('keeps a conversation while its user is away, and none of it for the next one', async () => {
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

it('makes songs of a hum, and of what is changed about them before', async () => {
  const url = 'https://store.qova.example/u/1/hum.m4a'
  await handlers.handleUserReply('Just write it', [{ url, name: 'hum.m4a', type: 'audio' }])
  await handlers.handleUserReply('Make it shorter')
  expect(draft().audio_url).toBe(url)
  await handlers.handleConfirmDraft(draft())
  expect(last('music_queue')).toBeDefined()
})

it('sings to a new melody once that was chosen in place of the hum', async () => {
  const url = 'https://store.qova.example/u/1/hum.m4a'
  await handlers.handleUserReply('Just write it', [{ url, name: 'hum.m4a', type: 'audio' }])
  await useMusicContinuation().select(sessionId.value!, { intent: 'new' })
  await handlers.handleUserReply('Make it shorter')
  expect(draft().audio_url).toBeUndefined()
  await handlers.handleConfirmDraft(draft())
  expect(last('music_queue')).toBeDefined()
})

describe.each(['inspiration', 'style', 'lyrics'])('a song that is remade (%s)', (way) => {
  it('is sung, also after a change, and gives way to one of its own songs', async () => {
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

it('follows a melody from sheet music: heard on its card, chosen there, and sung', async () => {
  await handlers.handleUserReply('I have sheet music for a song about my harbour. Just write it')
  const melody = show(() => useMelodyReference(() => draft().melody_reference_id!, isActive))
  await vi.waitFor(() => expect(melody.candidates.value).toHaveLength(2))
  const draftCard = showDraft()
  expect(draftCard.confirmed()).toBeUndefined() // the melody's state isn't known yet
  draftCard.followMelody(melody.state.value)
  await handlers.handleConfirmDraft(draftCard.confirmed()!)

  const { preparation_id } = last('melody_preparation')!.data!
  const preparation = show(() => useMelodyPreparation(() => preparation_id, isActive))
  await vi.waitFor(() => expect(preparation.reference.value).toBe(draft().melody_reference_id))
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
