/** The app's own director, led from the first choice to the film by nothing but its main buttons. */
import { createServer, type Server } from 'node:http'
import type { AddressInfo } from 'node:net'
import { getRequestListener } from '@hono/node-server'
import { afterAll, afterEach, beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { type EffectScope, effectScope } from 'vue'
import { WebSocket } from 'ws'
import { useVideoDirector } from '@/pages/video-agent/composables/useVideoDirector'
import { setDeviceProfile } from '@/runtime/device'
import { setOriginMap } from '@/runtime/http'
import { storage } from '@/runtime/storage'
import { authService } from '@/services/authService'
import { unwrap } from '@/services/base/unwrap'
import { createLocalServer } from '../app'
import { demoAccount } from '../seed/people'
import { factsOfFilm } from './filmFacts'

let server: Server
let address: string
let page: EffectScope
let director: ReturnType<typeof useVideoDirector>

beforeAll(async () => {
  const local = createLocalServer({ log() {}, pace: 0 })
  server = createServer(getRequestListener((request) => local.fetch(request)))
  local.attachSockets(server)
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve))
  address = `http://127.0.0.1:${(server.address() as AddressInfo).port}`
})
afterAll(() => {
  server.closeAllConnections()
  server.close()
})

const { setTimeout: wait } = globalThis
const POLL_MS = 5000

beforeEach(async () => {
  setDeviceProfile({ os: 'android' })
  vi.stubGlobal('WebSocket', WebSocket)
  vi.stubGlobal('setTimeout', (work: () => void, ms?: number, ...facts: []) =>
    wait(work, ms === POLL_MS ? 200 : ms, ...facts),
  )
  setOriginMap({ 'https://api.qova.example': address })
  storage.clear()
  await fetch(`${address}/control/reset`, { method: 'POST' })
  unwrap(await authService.login({ account: demoAccount.email, password: demoAccount.password }))
  page = effectScope()
  director = page.run(useVideoDirector)!
  await director.retryInitialization()
})
afterEach(() => page.stop())

const mainButton = () =>
  director.messages.value
    .filter((message) => director.isMessageActive(message))
    .flatMap(({ actions }) => actions)
    .findLast(({ intent }) => intent === 'confirm_current')

async function goToFilm(): Promise<string[]> {
  const pressed: string[] = []
  await expect
    .poll(
      async () => {
        const button = director.thinking.value ? undefined : mainButton()
        if (button && pressed.at(-1) !== button.label) {
          pressed.push(button.label)
          await director.sendAction(button)
        }
        return director.project.value?.stage
      },
      { timeout: 90_000, interval: 300 },
    )
    .toBe('completed')
  return pressed
}

/** As long as it was meant to be, with a cut at the start of each shot. */
async function checkFilm(): Promise<void> {
  const { final_video, target_duration_ms = 0 } = director.project.value!
  const { templateData } = director.messages.value.findLast(
    ({ template }) => template === 'video_production_plan',
  )!
  const [, ...starts] = (templateData.shots as { start_sec: number }[]).map(
    (shot) => shot.start_sec,
  )
  const { pathname } = new URL(final_video!.url!)
  const film = await (await fetch(`${address}/media${pathname}`)).arrayBuffer()
  const { seen, heard, cuts } = await factsOfFilm(new Uint8Array(film))
  expect(Math.abs(seen - target_duration_ms / 1000)).toBeLessThan(0.1)
  expect(Math.abs(heard - target_duration_ms / 1000)).toBeLessThan(0.1)
  expect(cuts).toHaveLength(starts.length)
  for (const [index, cut] of cuts.entries())
    expect(Math.abs(cut - starts[index]!)).toBeLessThan(0.1)
}

const chooseTinRoof = () =>
  director.selectSong(director.songs.value.find(({ title }) => title === 'Tin Roof, July')!)

it.each([
  {
    what: 'films the climax of a song',
    async choose() {
      await chooseTinRoof()
      await director.chooseMode('original')
    },
  },
  {
    what: 'borrows the mood of a video',
    async choose() {
      await director.selectPreset(director.presets.value[4]!)
      await director.chooseMode('reference')
      await chooseTinRoof()
      await director.setAudioScope('custom', { start: 20_000, end: 29_000 })
    },
  },
  {
    what: 'makes a video again with somebody else in it',
    async choose() {
      await director.selectPreset(director.presets.value[0]!)
      await director.chooseOriginalAudio()
    },
  },
])(
  '$what',
  async ({ choose }) => {
    await choose()
    await director.beginCreation('', true)
    expect(await goToFilm()).toEqual([
      expect.stringContaining('Take “'),
      'Design it for me',
      'Draw them',
      'They’re right',
      'Film it like this',
      'Make the film',
    ])
    await checkFilm()
  },
  120_000,
)
