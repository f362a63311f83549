/*
 * Follows AI cover jobs from the order to the finished picture, and checks that credits are taken
 * once for a job and not at all for a refused order. Every test gets a new server, a signed-in
 * caller and the address of one of the user's songs. The server reads its clock from a variable,
 * so a test moves a job forward by adding to it, without waiting. The last test calls the idea
 * generator directly and needs no job.
 */
import { beforeEach, expect, it } from 'vitest'
import { createLocalServer, type LocalServer } from './app'
import { coverIdeas } from './media/coverIdeas'
import { coverColorOf } from './media/covers'
import { type SceneName, scenes } from './media/scenes'
import { type Caller, signIn } from './testing'

let server: LocalServer
let caller: Caller
let time: number
let root: string

/**
 * Builds an order that the server accepts. The given facts are spread last, so they replace the
 * defaults.
 */
const order = (facts: object = {}) => ({
  ...{ request_id: 'one', expected_credit_cost: 10, expected_output_count: 4 },
  ...{ prompt: 'A cat on a roof, cold blue', smart_polish: true, reference_song: true, ...facts },
})
const credits = async () => (await caller.get('/v1/auth/me')).data.credit

beforeEach(async () => {
  time = Date.now()
  server = createLocalServer({ now: () => time, log: () => {}, checkSignatures: false })
  caller = await signIn(server)
  const songs = await caller.get('/v1/songs?user_id=1001')
  root = `/v1/songs/${songs.data.list[0].id}`
})

it('draws four covers one after another, and charges once if the request is repeated', async () => {
  const before = await credits()
  // The second call starts after the first has been answered. Both carry the request id 'one',
  // which marks them as the same order.
  const [first, again] = [
    await caller.post(`${root}/ai-cover/jobs`, order()),
    await caller.post(`${root}/ai-cover/jobs`, order()),
  ]
  expect(again.data.id).toBe(first.data.id)
  expect(await credits()).toBe(before - 10)
  expect(first.data.status).toBe('queued')

  const path = `${root}/ai-cover/jobs/${first.data.id}`
  const steps: string[] = []
  // The steps add up: the job is looked at 2, 7 and 19 seconds after the order.
  for (const at of [2, 5, 12]) {
    time += at * 1000
    const { data } = await caller.get(path)
    const ready = data.candidates.filter(({ image_url }: { image_url: string }) => image_url)
    steps.push(`${data.status} ${new Set(ready.map((one: { id: number }) => one.id)).size}`)
  }
  expect(steps).toEqual(['prompting 0', 'generating 2', 'completed 4'])

  const { data } = await caller.get(path)
  const [cover] = data.candidates
  const { pathname } = new URL(cover.image_url)
  const picture = await server.fetch(new Request(`http://localhost/media${pathname}`))
  // Bytes 1 to 3 of a PNG file spell "PNG".
  expect([...new Uint8Array(await picture.arrayBuffer()).slice(1, 4)]).toEqual([80, 78, 71])

  // The song takes over the cover before the job is deleted, and must keep it afterwards.
  await caller.send('PUT', root, { cover_generation_candidate_id: cover.id })
  await caller.send('DELETE', path)
  expect((await caller.get(root)).data.cover_url).toBe(cover.image_url)
  expect((await caller.get(path)).http).toBe(404)
})

it.each([
  { facts: { expected_credit_cost: 5 }, key: 'AIGC_COVER_OFFER_CHANGED' },
  { facts: { prompt: '', smart_polish: false }, key: 'INVALID_REQUEST' },
  { facts: { request_id: '' }, key: 'INVALID_REQUEST' },
  { facts: { reference_image_url: 'https://evil.example/a.png' }, key: 'SONG_COVER_INVALID' },
])('refuses a request with $facts without charging for it', async ({ facts, key }) => {
  const before = await credits()
  expect((await caller.post(`${root}/ai-cover/jobs`, order(facts))).errorKey).toBe(key)
  expect(await credits()).toBe(before)
})

it('suggests other colours for the motif of the current cover', () => {
  for (const scene of Object.keys(scenes) as SceneName[]) {
    for (const variant of [20, 21, 22]) {
      const worn = { scene, variant }
      // An infinite count asks for all the ideas, so that the worn scene is sure to be among them.
      const ideas = coverIdeas('', { count: Infinity, seed: 'a song', worn })
      const same = ideas.find((idea) => idea.scene === scene)!
      expect(coverColorOf(same)).not.toBe(coverColorOf(worn))
    }
  }
})
