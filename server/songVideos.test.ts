/** Tests videos of a song: one is made at a time, and the same options return the same video. */
import { beforeEach, expect, it } from 'vitest'
import { createLocalServer, type LocalServer } from './app'
import { type Caller, signIn } from './testing'

const TIN_ROOF = 20481106
const VIDEOS = `/v1/songs/${TIN_ROOF}/videos`
const SECOND = 1000

/**
 * A valid request for a clip of ten seconds, from 20 to 30. The tests below change one option at a
 * time.
 */
const request = {
  template: 'cover_audio_vertical',
  scene: 'share',
  target: 'share',
  aspect_ratio: '9:16',
  duration_mode: 'clip',
  clip_start_ms: 20_000,
  clip_end_ms: 30_000,
}

let now: number
let server: LocalServer
let caller: Caller

beforeEach(async () => {
  // The clock stands still unless a test moves it, so the progress of a video can be predicted
  // exactly.
  now = Date.now()
  server = createLocalServer({ log: () => {}, now: () => now, checkSignatures: false })
  caller = await signIn(server)
})

it('makes a video, returns it again for the same options, and refuses to make another one meanwhile', async () => {
  const { data: video } = await caller.post(VIDEOS, request)
  expect(video).toMatchObject({ status: 'pending', effective_start_ms: 20_000, video_url: '' })
  expect((await caller.post(VIDEOS, request)).data.id).toBe(video.id)
  // Another start makes this a different video. It is refused while the first is unfinished, and
  // the answer names the active one so that the client can show it.
  const other = await caller.post(VIDEOS, { ...request, clip_start_ms: 0 })
  expect(other).toMatchObject({
    errorKey: 'VIDEO_TASK_IN_PROGRESS',
    data: { active_video: { id: video.id } },
  })

  now += 8 * SECOND
  const path = `/v1/song-videos/${video.id}`
  // After 8 seconds the video is half done. The 6 seconds added below bring the total to 14, which
  // is enough to complete it.
  expect((await caller.get(path)).data).toMatchObject({ status: 'processing', progress: 50 })
  expect((await caller.get(path, { token: '' })).http).toBe(401)
  now += 6 * SECOND
  const { data: done } = await caller.get(path)
  expect(done.status).toBe('completed')
  const film = new URL(done.video_url).pathname
  const answer = await server.fetch(new Request(`http://localhost/media${film}`))
  expect(answer.headers.get('content-type')).toBe('video/mp4')
  // In an MP4 file, the first four bytes hold the size of the first box and the next four its
  // type, "ftyp".
  expect(new TextDecoder().decode((await answer.arrayBuffer()).slice(4, 8))).toBe('ftyp')

  expect((await caller.post(VIDEOS, request)).data.id).toBe(video.id)
  // Without "force", the finished video is returned again. With it, the same options produce a new
  // one.
  expect((await caller.post(VIDEOS, { ...request, force: true })).data.id).not.toBe(video.id)
}, 60_000)

// With the start at 20 seconds, the first case asks for 70 seconds and the second for only one.
// The third names a cover image from a foreign address.
it.each([
  { asked: { clip_end_ms: 90_000 }, errorKey: 'VIDEO_CLIP_TOO_LONG' },
  { asked: { clip_end_ms: 21_000 }, errorKey: 'VIDEO_RANGE_INVALID' },
  {
    asked: { cover_url_override: 'https://elsewhere.example/a.png' },
    errorKey: 'SONG_COVER_INVALID',
  },
])('refuses a video with $asked', async ({ asked, errorKey }) => {
  expect(await caller.post(VIDEOS, { ...request, ...asked })).toMatchObject({ errorKey })
})
