/** Tests the app's `useVideoDirector` against this server, with failures on the way. */
import { type EffectScope, effectScope } from 'vue'
import { afterAll, beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { WebSocket } from 'ws'
import { pickFiles } from '@/composables/media/pickFiles'
import { useVideoDirector } from '@/pages/video-agent/composables/useVideoDirector'
import { setDeviceProfile } from '@/runtime/device'
import { appEvents } from '@/runtime/events'
import { setOriginMap } from '@/runtime/http'
import { usePage } from '@/runtime/lifecycle'
import { storage } from '@/runtime/storage'
import { authService } from '@/services/authService'
import { apiClient } from '@/services/base/apiClient'
import { unwrap } from '@/services/base/unwrap'
import { deleteVideoAgentSession, registerVideoAsset } from '@/services/videoAgent'
import type { Rule } from './rules'
import { demoAccount } from './seed/people'
import { openPort, type OpenPort } from './testing'

vi.mock('@/composables/media/pickFiles', () => ({ pickFiles: vi.fn() }))
vi.mock('@/runtime/lifecycle', async (load) => {
  const lifecycle = await load<typeof import('@/runtime/lifecycle')>()
  return { ...lifecycle, usePage: vi.fn(lifecycle.usePage) }
})

let server: OpenPort
/** How far the server's clock is ahead, in ms. */
let later = 0
const rule = (facts: Rule) => server.control('rules', facts)

beforeAll(async () => void (server = await openPort({ now: () => Date.now() + later })))
afterAll(() => server.close())

let visit: EffectScope | undefined

/** Opens the director's page, and closes the one that was open before. */
async function open(query: Record<string, string> = {}) {
  visit?.stop()
  visit = effectScope()
  vi.mocked(usePage).mockReturnValue({ ...usePage(), options: query })
  const director = visit.run(() => useVideoDirector())!
  await director.retryInitialization()
  return director
}

beforeEach(async () => {
  vi.stubGlobal('WebSocket', WebSocket)
  vi.spyOn(console, 'warn').mockReturnValue()
  vi.spyOn(console, 'error').mockReturnValue()
  setOriginMap({
    'https://api.qova.example': server.address,
    'https://store.qova.example': `${server.address}/store`,
  })
  setDeviceProfile({ os: 'android' })
  storage.clear()
  later = 0
  await server.control('reset')
  unwrap(await authService.login({ account: demoAccount.email, password: demoAccount.password }))
  return () => visit?.stop()
})

const assets = async () => {
  const path = '/serv/api/v1/video-agent/assets'
  return unwrap(await apiClient.get<{ list: { name: string }[] }>(path)).list
}

it('uploads a photo only once, even if the user has to retry twice', async () => {
  const director = await open()
  const photo = new File(['her face'], 'mother.png', { type: 'image/png' })
  vi.mocked(pickFiles).mockResolvedValue([
    { id: 'photo', type: 'image', name: photo.name, file: photo, preview: 'file:///tmp/1.png' },
  ])
  await rule({ match: 'PUT /store/*', http: 503, times: 1 })
  await director.uploadForKind('scene')
  expect(director.inputUpload.value).toMatchObject({ phase: 'failed', error: expect.any(String) })
  expect(director.selectedFiles.value).toMatchObject([{ id: 'photo', error: expect.any(String) }])
  expect(director.uploadBusy.value).toBe(false)

  await rule({ match: 'POST */projects/*/assets', after: 0, cut: true, times: 2 })
  await director.retryUpload()
  expect(director.inputUpload.value?.phase).toBe('failed')
  const [first] = await assets()
  await director.retryUpload()
  expect(director.inputUpload.value?.phase).toBe('completed')
  expect(director.selectedFiles.value).toEqual([])
  expect(await assets()).toEqual([first])
  expect(JSON.stringify(first)).not.toContain('file:')
  expect(director.thinking.value).toBe(true) // the director is looking at the upload
})

it('uploads several photos at once, and tells the director of all together', async () => {
  const director = await open()
  const photos = ['one', 'two', 'three'].map((id) => {
    const file = new File([id], `${id}.png`, { type: 'image/png' })
    return { id, type: 'image', name: file.name, file, preview: 'file:///tmp/1.png' } as const
  })
  vi.mocked(pickFiles).mockResolvedValue([...photos])
  await director.uploadForKind('scene')
  expect(vi.mocked(pickFiles).mock.lastCall?.[1]?.count).toBeGreaterThan(2)
  expect(await assets()).toHaveLength(3)
  expect(director.selectedFiles.value).toEqual([])
  const asked = director.messages.value.filter(({ role }) => role === 'user')
  expect(asked.map(({ media }) => media.length)).toEqual([3])
})

it('sends an item of the library once if the user taps it twice', async () => {
  const director = await open()
  const url = 'https://media.qova.example/songs/20481106.jpg'
  const file = { url, media_type: 'image', name: 'Door' } as const
  const source = { asset_kind: 'scene', source_type: 'upload', name: 'Door', file } as const
  const asset = unwrap(await registerVideoAsset(source))
  director.assetPickerVisible.value = true
  await Promise.all([director.selectAsset(asset), director.selectAsset(asset)])
  expect(director.messages.value.filter(({ role }) => role === 'user')).toHaveLength(1)
})

it('imports the video behind a link, even if the user leaves the page and comes back', async () => {
  const director = await open({ create: '1', sessionId: 'video-1' })
  director.shareText.value = 'https://v.douyin.com/one/'
  await director.transferVideo()
  expect(director.transferring.value).toBe(true)

  later = 13_000
  const { selectionError, transferring, project, editingSource } = await open({
    sessionId: 'video-1',
  })
  await vi.waitUntil(() => project.value?.reference_asset, 90_000)
  await vi.waitUntil(() => !transferring.value)
  expect(editingSource.value).toBe('reference')
  expect(selectionError.value).toBe('')
  expect(storage.keys().filter((key) => key.startsWith('video-reference'))).toEqual([])
  expect(await assets()).toHaveLength(1)
}, 120_000)

it('says that a choice was refused because the project has changed, and loads the change', async () => {
  const director = await open()
  const path = `/serv/api/v1/video-agent/projects/${director.project.value!.project_id}`
  unwrap(await apiClient.patch(path, { expected_revision: 1, brief: 'by the sea' }))
  await director.chooseMode('original')
  expect(director.selectionError.value).toContain('changed')
  await vi.waitUntil(() => director.project.value?.brief === 'by the sea')
  await director.chooseMode('original')
  expect(director.selectionError.value).toBe('')
  expect(director.project.value).toMatchObject({ creative_mode: 'original', current_revision: 3 })
})

type Director = Awaited<ReturnType<typeof open>>
const talk = ({ messages }: Director) =>
  messages.value.map(({ role, message_type: type }) => `${role} ${type}`)
const ANSWERED = ['user text', 'assistant decision']

async function openWithSong(): Promise<Director> {
  const director = await open({ create: '1', sessionId: 'video-1', sourceSongId: '20481106' })
  director.input.value = 'By the sea, at dusk'
  return director
}

it('keeps a message that didn’t arrive, and resends it without duplicating it', async () => {
  const director = await openWithSong()
  await rule({ match: 'WS */chat/ws', http: 503 })
  await rule({ match: 'POST */chat/stream', http: 400, refuse: {}, times: 1 })
  await director.sendText()
  expect(talk(director)).toEqual(['user text', 'assistant error'])
  const failure = director.messages.value.at(-1)!
  expect(director.isMessageActive(failure)).toBe(true)
  await Promise.all([
    director.sendAction(failure.actions[0]!),
    director.sendAction(failure.actions[0]!),
  ])
  expect(talk(director)).toEqual(ANSWERED)
  expect(talk(await open({ sessionId: 'video-1' }))).toEqual(ANSWERED)
})

it('shows within 3 seconds that a reply has failed if the user left the page and comes back', async () => {
  const director = await openWithSong()
  await rule({ match: 'JOB */turn/1', http: 500, times: 1 })
  void director.sendText()
  await vi.waitUntil(async () => {
    const path = '/serv/api/v1/video-agent/sessions/video-1/messages'
    return unwrap(await apiClient.get<{ messages: object[] }>(path)).messages.length > 0
  })
  const again = await open({ sessionId: 'video-1' })
  await vi.waitUntil(() => talk(again).at(-1) === 'assistant error', 3000)
  await again.sendAction(again.messages.value.at(-1)!.actions[0]!)
  expect(talk(again)).toEqual(ANSWERED)
})

it.each([
  {
    where: 'on this phone',
    act: (sessionId: string) => appEvents.emit('video:sessionDeleted', { sessionId }),
  },
  { where: 'on another phone', act: (_: string, director: Director) => director.sendText() },
])(
  'starts a new film and keeps the typed text when the open film is deleted $where',
  async ({ act }) => {
    const director = await openWithSong()
    const { session_id } = director.project.value!
    unwrap(await deleteVideoAgentSession(session_id))
    await act(session_id, director)
    await vi.waitUntil(() => (director.project.value?.session_id ?? session_id) !== session_id)
    expect(director.input.value).toBe('By the sea, at dusk')
    await director.sendText()
    expect(talk(director)).toEqual(ANSWERED)
  },
)

it('still shows a reply that got lost on its way', async () => {
  const director = await openWithSong()
  await rule({ match: 'WS */chat/ws', http: 503 })
  await rule({ match: 'POST */chat/stream', after: 0, http: 400, times: 1 })
  await director.sendText()
  expect(talk(director)).toEqual(ANSWERED)
})

it('keeps text that the user tries to send before the film has loaded', async () => {
  const opening = open()
  const director = visit!.run(() => useVideoDirector())!
  director.input.value = 'Snow'
  await director.sendText()
  expect(director.input.value).toBe('Snow')
  await opening
})

it('opens a film even if the list of songs fails to load', async () => {
  await rule({ match: 'GET */v1/songs', http: 503 })
  const director = await open()
  expect(director.project.value).toBeTruthy()
  expect(director.initializationError.value).toBe('')
})
