/*
 * Runs the simulated native plugins the way the app reaches them, through `getPlugin`, under phone
 * profiles that the tests choose. A test patches the profile, calls a plugin and compares its
 * answer or the files it leaves. The profile, the plugin registry, the simulated files and the
 * stubbed `fetch` are shared by all tests, so the hook after each test puts them back. The FFmpeg
 * test calls `collectInputs` directly, without a plugin.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import * as consent from '@/runtime/consent'
import { setDeviceProfile, type DeviceProfile } from '@/runtime/device'
import { utf8Bytes } from '@/runtime/digest'
import { fileExists, resetFiles, toAbsolutePath, writeFile } from '@/runtime/files'
import * as simulation from '@/runtime/simulation'
import * as simulationServer from '@/runtime/simulationServer'
import { storage } from '@/runtime/storage'
import { getPlugin, replacePlugin, resetPlugins, type Plugins } from '.'
import { collectInputs } from './ffmpeg/inputs'

/**
 * Does nothing at first, so the hook below can call it after a test that never set a phone.
 */
let restorePhone = () => {}
const setPhone = (patch: Partial<DeviceProfile>) => {
  restorePhone = setDeviceProfile(patch)
}

// Consent counts as given unless a test says otherwise, since Android plugins are withheld without
// it. `void` matters: Vitest would take a returned function, which a spy is, for a cleanup and
// call it.
beforeEach(() => void vi.spyOn(consent, 'getPrivacyConsent').mockReturnValue(true))

afterEach(() => {
  restorePhone()
  resetPlugins()
  resetFiles()
  vi.unstubAllGlobals()
})

describe('a plugin', () => {
  it.each<{ phone: Partial<DeviceProfile>; name: keyof Plugins; there: boolean }>([
    { phone: { os: 'android' }, name: 'qovaFileExport', there: true },
    { phone: { os: 'ios' }, name: 'qovaFileExport', there: false },
    { phone: { without: ['qovaLiteFfmpeg'] }, name: 'qovaLiteFfmpeg', there: false },
    { phone: { channel: 'standard' }, name: 'QovaPlayPrices', there: false },
    { phone: { channel: 'overseas_play' }, name: 'QovaPlayPrices', there: true },
  ])('with $phone, $name is available: $there', ({ phone, name, there }) => {
    setPhone(phone)
    expect(getPlugin(name) !== undefined).toBe(there)
  })

  it('is absent on Android until the privacy terms are accepted', () => {
    vi.spyOn(consent, 'getPrivacyConsent').mockReturnValue(false)
    setPhone({ os: 'android' })
    expect(getPlugin('qovaDeviceId')).toBeUndefined()
    setPhone({ os: 'ios' })
    expect(getPlugin('qovaDeviceId')).toBeDefined()
  })

  // The two replacements are undone in reverse order. Each restore function brings back what was
  // there just before its own call: first the fake, then the real plugin. The fake is a copy, so
  // `toBe` can tell the two apart.
  it('can be replaced by a fake or removed, and restored afterwards', () => {
    const real = getPlugin('srFileChoose')!
    const fake = { ...real }
    const restore = replacePlugin('srFileChoose', fake)
    const restoreFake = replacePlugin('srFileChoose', undefined)
    expect(getPlugin('srFileChoose')).toBeUndefined()
    restoreFake()
    expect(getPlugin('srFileChoose')).toBe(fake)
    restore()
    expect(getPlugin('srFileChoose')).toBe(real)
  })
})

describe('a downloaded package', () => {
  const path = '_doc/update.apk'

  // The second head has the mark, but its JSON breaks off at the line end, so parsing throws and
  // the plugin answers undefined. The third lacks the mark and is never parsed.
  it.each([
    { head: 'QOVA-APK {"packageName":"a.b","certificateSha256":"0f"}\n', packageName: 'a.b' },
    { head: 'QOVA-APK {"packageName":\n', packageName: undefined },
    { head: 'PK\u0003\u0004', packageName: undefined },
  ])('has the package name $packageName', async ({ head, packageName }) => {
    // The text after the line break stands for the rest of the package. It would spoil the JSON if
    // more than the first line were parsed.
    await writeFile(path, utf8Bytes(`${head}more`))
    const identity = getPlugin('qovaApkInstaller')!.inspectAndroidApk(toAbsolutePath(path))
    expect(identity?.packageName).toBe(packageName)
  })
})

// The first two answers have a good status but not the audio type that was asked for; the third
// has the right type but a bad status. Either is enough to refuse the file.
it.each([
  { answer: "a gateway's own page", type: 'text/html; charset=utf-8', status: 200 },
  { answer: 'JSON with status 200', type: 'application/json', status: 200 },
  { answer: 'an error status', type: 'audio/mpeg', status: 500 },
])('the file export saves no song if it gets $answer', async ({ type, status }) => {
  setPhone({ os: 'android' })
  const fetched = vi.fn(
    async () => new Response('…', { status, headers: { 'content-type': type } }),
  )
  vi.stubGlobal('fetch', fetched)
  const saving = getPlugin('qovaFileExport')!.saveQovaPublicFile({
    ...{ task_id: '1', url: 'https://media.example/song', fallback_url: '' },
    ...{ display_name: 'Song.mp3', mime_type: 'audio/mpeg', collection: 'audio' },
  })
  // The code is passed on from the download's own error. An error without a code in text form
  // would arrive as NO_SPACE or UNKNOWN.
  await expect(saving).rejects.toMatchObject({ error_code: 'NETWORK_ERROR' })
  expect(fetched).toHaveBeenCalledOnce()
  // The export writes to this folder only after the whole source has been fetched, so a failed
  // download leaves nothing there.
  expect(await fileExists('_downloads/audio')).toBe(false)
})

it('FFmpeg gets the files of a concat list and of a numbered pattern', async () => {
  // The order counts: the first four names are the expected inputs in their expected order. The
  // last one has no number and must not match the pattern.
  const files = ['list.ffconcat', "it's.jpg", 'frame_00001.jpg', 'frame_00002.jpg', 'frame_x.jpg']
  for (const name of files) await writeFile(`_doc/work/${name}`, '')
  // Inside single quotes a concat list knows no escapes, so the name closes the quotes, adds an
  // escaped quote and opens them again. `String.raw` keeps the backslash.
  const quoted = String.raw`file '/app/_doc/work/it'\''s.jpg'`
  await writeFile('_doc/work/list.ffconcat', `ffconcat version 1.0\n${quoted}\nduration 1.000\n`)

  const { args, inputs } = await collectInputs([
    ...['-f', 'concat', '-i', 'file:///app/_doc/work/list.ffconcat'],
    ...['-i', '_doc/work/frame_%05d.jpg', '/app/_doc/work/out.mp4'],
  ])
  // Index 3 is the list's argument, after `-f`, `concat` and `-i`. Its file URL has become a plain
  // path.
  expect(args[3]).toBe('/app/_doc/work/list.ffconcat')
  expect(inputs.map(({ path }) => path.split('/').at(-1))).toEqual(files.slice(0, 4))
})

describe('a purchase in the Play store', () => {
  const order = {
    state: '',
    product_id: 'plus',
    product_type: 'subs',
    trade_no: '',
    account_id: '',
  }

  // `sold` counts the purchases in the answer to the purchase itself, `held` those that a later
  // restore finds. They differ for an owned product: nothing is sold, yet one purchase can be
  // restored.
  it.each([
    { outcome: 'paid', code: 'OK', sold: 1, held: 1 },
    { outcome: 'cancelled', code: 'CANCELLED', sold: 0, held: 0 },
    { outcome: 'owned', code: 'OWNED', sold: 0, held: 1 },
  ])('returns $code if $outcome; purchases to restore afterwards: $held', async (expected) => {
    // The shared hook doesn't clear the storage, so each row does it before it starts.
    storage.clear()
    setPhone({ channel: 'overseas_play' })
    vi.spyOn(simulation, 'askOutcome').mockResolvedValue(expected.outcome)
    vi.spyOn(simulationServer, 'reportSimulatedPayment').mockResolvedValue()
    const store = getPlugin('QovaPlayPrices')!
    const { code, purchases } = await new Promise<
      Parameters<Parameters<typeof store.purchase>[1]>[0]
    >((resolve) => store.purchase(order, resolve))
    expect([code, purchases.length]).toEqual([expected.code, expected.sold])

    const restored = await new Promise((resolve) => store.restore(resolve))
    // After a payment, restoring must give the very token that was sold. An owned product has no
    // sale to compare with, so there any text will do.
    const held = Array.from({ length: expected.held }, () => ({
      token: purchases[0]?.token ?? expect.any(String),
      type: 'subs',
    }))
    expect(restored).toEqual({ code: 'OK', purchases: held })
  })
})
