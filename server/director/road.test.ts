/** Makes films on the app's own director page, from the first choice to the finished film, with its main buttons. */
import { afterAll, afterEach, beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { type EffectScope, effectScope } from 'vue'
import { WebSocket } from 'ws'
import { pickFiles } from '@/composables/media/pickFiles'
import { useVideoDirector } from '@/pages/video-agent/composables/useVideoDirector'
import { setDeviceProfile } from '@/runtime/device'
import { setOriginMap } from '@/runtime/http'
import { storage } from '@/runtime/storage'
import { authService } from '@/services/authService'
import { unwrap } from '@/services/base/unwrap'
import type { VideoAsset } from '@/services/videoAgentRecords'
import { pngOf } from '../media/png'
import { demoAccount } from '../seed/people'
import { openPort, type OpenPort } from '../testing'
import { factsOfFilm, shareOfColour } from './filmFacts'

// Drives the director composable against a running server as a user would, then measures the film
// that comes out. One server serves the whole run, while each test gets cleared storage, a new
// login and a new composable. A test makes its choices, starts the creation, and lets goToFilm
// press buttons until the project is completed. checkFilm then compares the film's length and cuts
// with the project and its plan.
vi.mock('@/composables/media/pickFiles', () => ({ pickFiles: vi.fn() }))

let server: OpenPort
let page: EffectScope
let director: ReturnType<typeof useVideoDirector>

beforeAll(async () => void (server = await openPort()))
afterAll(() => server.close())

const { setTimeout: wait } = globalThis
const POLL_MS = 5000

beforeEach(async () => {
  setDeviceProfile({ os: 'android' })
  vi.stubGlobal('WebSocket', WebSocket)
  // Shortens only the five-second wait to 200 ms, so that polling doesn't slow the tests; other
  // delays pass unchanged. The stub uses the timer saved in wait, since calling setTimeout here
  // would call the stub itself.
  vi.stubGlobal('setTimeout', (work: () => void, ms?: number, ...facts: []) =>
    wait(work, ms === POLL_MS ? 200 : ms, ...facts),
  )
  setOriginMap({
    'https://api.qova.example': server.address,
    'https://store.qova.example': `${server.address}/store`,
  })
  storage.clear()
  await server.control('reset')
  unwrap(await authService.login({ account: demoAccount.email, password: demoAccount.password }))
  // The composable runs outside a component, so this scope collects its effects, and afterEach can
  // stop them before the next test.
  page = effectScope()
  director = page.run(useVideoDirector)!
  await director.retryInitialization()
}, 60_000)
afterEach(() => page.stop())

const liveButtons = () =>
  director.messages.value
    .filter((message) => director.isMessageActive(message))
    .flatMap(({ actions }) => actions)
const mainButton = () => liveButtons().findLast(({ intent }) => intent === 'confirm_current')
const uploadButton = () =>
  liveButtons().find(({ video_action }) => video_action?.intent === 'upload_input')

async function goToFilm(nextButton: typeof mainButton): Promise<string[]> {
  const pressed: string[] = []
  await expect
    .poll(
      async () => {
        const button = director.thinking.value ? undefined : nextButton()
        // A label equal to the last one pressed is passed over, so a button still on show at the
        // next poll isn't sent twice. The same label can be pressed again once another has come
        // between.
        if (button && pressed.at(-1) !== button.label) {
          pressed.push(button.label)
          await director.sendAction(button)
        }
        return director.project.value?.stage
      },
      { timeout: 200_000, interval: 300 },
    )
    .toBe('completed')
  return pressed
}

/**
 * Only the path of the address is used, so the file comes from the test server whatever host the
 * address names.
 */
const fileAt = async (url: string) => {
  const answer = await fetch(`${server.address}/media${new URL(url).pathname}`)
  return new Uint8Array(await answer.arrayBuffer())
}
const cardOf = (name: string) =>
  director.messages.value.findLast(({ template }) => template === name)!

/** Checks the film's length, and a cut at the start of each shot. */
async function checkFilm(): Promise<Uint8Array> {
  const { target_duration_ms = 0 } = director.project.value!
  const { templateData } = cardOf('video_production_plan')
  // The first start is left out, as the beginning of a film is no cut: shots at 0, 4 and 8 seconds
  // need cuts at 4 and 8.
  const [, ...starts] = (templateData.shots as { start_sec: number }[]).map(
    (shot) => shot.start_sec,
  )
  const film = await fileAt(director.finalVideoUrl.value)
  const { seen, heard, cuts } = await factsOfFilm(film)
  expect(Math.abs(seen - target_duration_ms / 1000)).toBeLessThan(0.1)
  expect(Math.abs(heard - target_duration_ms / 1000)).toBeLessThan(0.1)
  // Checked before the loop, which alone would pass a film with missing cuts.
  expect(cuts).toHaveLength(starts.length)
  for (const [index, cut] of cuts.entries())
    expect(Math.abs(cut - starts[index]!)).toBeLessThan(0.1)
  return film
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
    what: 'films a song in the style of a video',
    async choose() {
      await director.selectPreset(director.presets.value[4]!)
      await director.chooseMode('reference')
      await chooseTinRoof()
      await director.setAudioScope('custom', { start: 20_000, end: 29_000 })
    },
  },
  {
    what: 'remakes a video with somebody else in it',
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
    const pressed = await goToFilm(mainButton)
    // One label for each question on the way: direction, lead, designs, drawn pictures, shots and
    // the final confirmation. The first is matched only in part, since the rest of it depends on
    // the proposal.
    expect(pressed).toEqual([
      expect.stringContaining('Take “'),
      'Design it for me',
      'Draw them',
      'They’re right',
      'Film it like this',
      'Make the film',
    ])
    await checkFilm()
    expect(director.recoveryVisible.value).toBe(false)
    const said = director.messages.value.filter(({ role }) => role === 'user')
    // One message for each button, and one more for beginCreation.
    expect(said).toHaveLength(pressed.length + 1)
  },
  240_000,
)

it('shows the user’s photo of a person in the designs and in the film', async () => {
  const pink = [230, 40, 200]
  // The array turns into text with commas, so the fill reads rgb(230,40,200).
  const drawn = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 2 3"><path fill="rgb(${pink})" d="M0 0h2v3H0z"/></svg>`
  const photo = new File([new Uint8Array(await pngOf(drawn, 400))], 'her.png', {
    type: 'image/png',
  })
  vi.mocked(pickFiles).mockResolvedValue([
    { id: 'photo', type: 'image', name: photo.name, file: photo, preview: 'file:///tmp/1.png' },
  ])
  await chooseTinRoof()
  await director.chooseMode('original')
  await director.setAudioScope('custom', { start: 20_000, end: 29_000 })
  await director.beginCreation('', true)
  // The upload is pressed first wherever it's offered, so the photo is given instead of having the
  // lead designed.
  await goToFilm(() => uploadButton() ?? mainButton())
  expect(await shareOfColour(await checkFilm(), pink)).toBeGreaterThan(0.05)
  const [person] = cardOf('video_asset_review').templateData.assets as VideoAsset[]
  const [picture] = person!.file_manifest!.files!
  expect(await shareOfColour(await fileAt(picture!.url!), pink)).toBeGreaterThan(0.05)
}, 240_000)
