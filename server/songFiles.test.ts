/** Tests files made from a song: each is paid for once, and has the format that its name promises. */
import { strFromU8, unzipSync } from 'fflate'
import { beforeEach, expect, it } from 'vitest'
import { createLocalServer, type LocalServer } from './app'
import { type Caller, lastCode, signIn } from './testing'

/**
 * Ids of songs in the seed data. The tests rely on their titles and owners staying as they are.
 */
const TIN_ROOF = 20481106
const LOW_TIDE = 20481103
const SHORT_SONG = 20482034
const SECOND = 1000

/**
 * The server's clock. The server reads this variable at every call, so a test finishes a job by
 * moving it forward instead of waiting.
 */
let now: number
let server: LocalServer
let caller: Caller

beforeEach(async () => {
  now = Date.now()
  server = createLocalServer({ log: () => {}, now: () => now, checkSignatures: false })
  caller = await signIn(server)
})

/** Signs in as Teo, whose plan includes all kinds of files. */
async function becomeLegend(): Promise<void> {
  const phone = { phone: '13800001113', country_code: '86' }
  // The code has to be requested first, because lastCode() reads it from the server. After the
  // login, the new token replaces the earlier one, so all later calls of this caller are Teo's.
  await caller.post('/v1/auth/send-code', phone)
  const code = await lastCode(server)
  caller.token = (await caller.post('/v1/auth/login-code', { ...phone, code })).data.token
}

const credit = async () => (await caller.get('/v1/auth/me')).data.credit
async function fetched(url: string): Promise<Uint8Array> {
  // Media addresses are served below "/media" on this server. For any other address only the
  // origin is removed. The second replacement leaves a media path alone, as it no longer starts
  // with "https:".
  const path = url.replace('https://media.qova.example', '/media').replace(/^https:\/\/[^/]+/, '')
  const answer = await server.fetch(new Request(`http://localhost${path}`))
  expect(answer.status).toBe(200)
  return new Uint8Array(await answer.arrayBuffer())
}
/**
 * Reads each byte as one character, since the beginning of a binary file is often not valid UTF-8.
 */
const startOf = (file: Uint8Array) => strFromU8(file.subarray(0, 5), true)

// Status 1 means that the work is running, 2 that it is finished. The request is sent twice during
// the work and once after it, and the credit may still fall by only 50.
it('separates the voice from a song once, and charges once if the request is repeated', async () => {
  const path = `/v1/songs/${TIN_ROOF}/stem`
  const before = await credit()
  expect((await caller.post(path, { stem_mode: 'two' })).data.two_status).toBe(1)
  expect((await caller.post(path, { stem_mode: 'two' })).data.two_status).toBe(1)
  now += 15 * SECOND
  const { data } = await caller.get(path)
  expect(data).toMatchObject({ two_status: 2, vocal_url: expect.stringMatching(/\.mp3$/) })
  await caller.post(path, { stem_mode: 'two' })
  expect(await credit()).toBe(before - 50)
})

// The account from signIn() has a plan below level 3, so both requests must fail and name the
// level that is needed.
it.each([
  { path: 'stem', key: 'NEED_TIER_UPGRADE', data: { required_tier_level: 3 } },
  { path: 'transcription', key: 'NEED_TIER_UPGRADE', data: { required_tier_level: 3 } },
])('refuses to make a $path if the membership doesn’t include it', async ({ path, key, data }) => {
  const body = { stem_mode: 'twelve' }
  const refusal = await caller.post(`/v1/songs/${TIN_ROOF}/${path}`, body)
  expect(refusal).toMatchObject({ http: 403, errorKey: key, data })
})

it('downloads songs as MP3 and covers as PNG', async () => {
  const link = async (kind: string, type: string) => {
    const path = `/v1/songs/${SHORT_SONG}/download-token`
    const { token, url_path } = (await caller.post(path, { kind, type })).data
    // Used if the answer contains no url_path: the address is then put together from the type and
    // the token.
    const file = `/serv/api/v1/songs/${SHORT_SONG}/download?type=${type}&token=${token}`
    return fetched(`https://api.qova.example${url_path ?? file}`)
  }
  // A PNG file starts with a byte outside ASCII, followed by these three letters, so the test
  // looks for them inside the first five characters.
  expect(startOf(await link('cover', 'original'))).toContain('PNG')
  expect(startOf(await link('audio', 'mp3'))).toMatch(/^ID3/)
}, 60_000)

it('writes sheet music with the words, and a MIDI file for each instrument', async () => {
  // Sheet music needs the higher plan, as the refusals above show.
  await becomeLegend()
  await caller.post(`/v1/songs/${LOW_TIDE}/transcription`)
  await caller.post(`/v1/songs/${LOW_TIDE}/midi`)
  // Both jobs were started before this step, so moving the clock once finishes both.
  now += 15 * SECOND
  const score = (await caller.get(`/v1/songs/${LOW_TIDE}/transcription`)).data
  expect(startOf(await fetched(score.pdf_url))).toBe('%PDF-')
  expect(startOf(await fetched(score.staff_pdf_url))).toBe('%PDF-')
  const xml = strFromU8(await fetched(score.musicxml_url))
  expect(xml).toContain('<work-title>Low Tide Radio</work-title>')
  // Finds a word that is split into syllables, as only the first part of such a word is marked
  // "begin". The "u" flag is needed for \p{L}, which matches letters of any script.
  expect(xml).toMatch(/<syllabic>begin<\/syllabic><text>\p{L}+<\/text>/u)
  expect(Object.keys(unzipSync(await fetched(score.archive_url)))).toHaveLength(3)

  const { state, midi_zip_url } = (await caller.get(`/v1/songs/${LOW_TIDE}/midi`)).data
  expect(state).toBe('complete')
  const files = Object.values(unzipSync(await fetched(midi_zip_url)))
  expect(files.length).toBeGreaterThan(3)
  // Every MIDI file begins with "MThd" and a four-byte length, whose first byte is zero. Comparing
  // whole lists shows which file is wrong.
  expect(files.map(startOf)).toEqual(files.map(() => 'MThd\0'))
})
