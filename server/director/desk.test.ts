/** The director's endpoints: projects and their revisions, material, and access. */
import { beforeEach, expect, it } from 'vitest'
import { createLocalServer, type LocalServer } from '../app'
import { CLIP_SECONDS } from '../media/clips'
import { type Caller, signIn } from '../testing'

const DESK = '/v1/video-agent'
const TIN_ROOF = 20481106
const SESSION = 'video-1'

/**
 * Made anew before each test, so projects and uploads from one test don't show up in another.
 */
let server: LocalServer
let noor: Caller
let ravi: Caller

/**
 * Opening a session again returns its project, so tests use this both to create a project and to
 * read its present state.
 */
const open = async (facts: object = {}) =>
  (await noor.post(`${DESK}/projects`, { session_id: SESSION, ...facts })).data
/**
 * Sends the revision of the project object it is given. Passing an object from before a change is
 * how a test makes an outdated request.
 */
const change = (project: any, changes: object, caller = noor) =>
  caller.send('PATCH', `${DESK}/projects/${project.project_id}`, {
    expected_revision: project.current_revision,
    ...changes,
  })

beforeEach(async () => {
  server = createLocalServer({ log: () => {}, pace: 0, checkSignatures: false })
  ;[noor, ravi] = await Promise.all([signIn(server), signIn(server, 'ravi')])
})

it('keeps one project per conversation, and refuses other users', async () => {
  const project = await open({ source_song_id: TIN_ROOF })
  expect(project.project_id).toMatch(/^[\da-f]{32}$/)
  expect(project).toMatchObject({
    source_song_id: TIN_ROOF,
    audio_scope: 'highlight',
    audio_asset: { profile: { music_structure_status: 'completed' } },
  })
  // Opening without a song neither removes the song nor raises the revision.
  expect(await open()).toEqual(project)
  expect(await change(project, { brief: 'mine' }, ravi)).toMatchObject({ http: 403 })
  expect(await ravi.get(`${DESK}/sessions/${SESSION}/messages`)).toMatchObject({ http: 403 })
  // Conversations without messages aren't listed, but the demo account's finished film is.
  const { list } = (await noor.get(`${DESK}/sessions?keyword=tin&view=works`)).data
  // The array must have the same length to match, so the project opened above would fail this if
  // it were listed.
  expect(list).toMatchObject([
    { status: 'completed', final_video: { cover_url: expect.stringMatching(/png$/) } },
  ])
})

it('opens the film again that was begun in the same chat', async () => {
  const chat = { source_session_id: 'chat-1' }
  const film = await open(chat)
  const again = { ...chat, session_id: 'video-2' }
  // The new session leads to the film of the same chat, and the next line shows that the session
  // alone is enough from then on.
  expect(await open(again)).toEqual(film)
  expect(await open({ session_id: 'video-2' })).toEqual(film)
  const isOther = async (facts: object) => (await open(facts)).project_id !== film.project_id
  expect(await isOther({ session_id: 'video-3', source_session_id: 'chat-2' })).toBe(true)
  // Two sessions without a source chat have nothing in common, so this one gets a film of its own.
  expect(await isOther({ session_id: 'video-4' })).toBe(true)
  // The link to a chat holds per user: the same chat id from somebody else begins another film.
  const { data } = await ravi.post(`${DESK}/projects`, { ...chat, session_id: 'video-5' })
  expect(data.project_id).not.toBe(film.project_id)
  // Once the first session is deleted, the chat no longer leads to its film, and a new one is
  // begun.
  await noor.send('DELETE', `${DESK}/sessions/${SESSION}`)
  expect(await isOther({ ...chat, session_id: 'video-6' })).toBe(true)
})

it('stores a clip to the millisecond, and refuses outdated changes and clips outside the song', async () => {
  const project = await open({ source_song_id: TIN_ROOF })
  // Neither end falls on a full second, so rounding to seconds or tenths would show in the
  // comparison below.
  const clip = { audio_scope: 'custom', audio_start_ms: 12_345, audio_end_ms: 40_001 }
  const { data: changed } = await change(project, clip)
  expect(changed).toMatchObject({ ...clip, current_revision: project.current_revision + 1 })
  // `project` still has the revision from before the clip was stored, so this is refused as a
  // conflict even though the brief itself would be fine.
  expect(await change(project, { brief: 'late' })).toMatchObject({
    http: 409,
    msg: expect.stringContaining('changed'),
  })
  // Sent with the present revision, so the refusal is about the clip: 9,000,000 ms is two and a
  // half hours, far beyond the song.
  expect(await change(changed, { ...clip, audio_end_ms: 9_000_000 })).toMatchObject({ http: 400 })
  // Neither of the refused requests left a trace.
  expect((await noor.get(`${DESK}/projects/${project.project_id}`)).data).toEqual(changed)
})

it('finds the length of an uploaded sound, and uses the sound for the film', async () => {
  const project = await open()
  const sound = {
    url: `https://media.qova.example/clips/${TIN_ROOF}.mp4`,
    thumb_url: '/tmp/picked.png',
    media_type: 'audio',
  }
  const facts = { asset_kind: 'music', source_type: 'upload', name: 'Take 3', file: sound }
  const { data: asset } = await noor.post(`${DESK}/assets`, facts)
  // `toEqual` allows no further fields, so this also checks that the local `thumb_url` was
  // dropped. The length may be off by less than half a second.
  expect(asset.file_manifest.files[0]).toEqual({
    url: sound.url,
    media_type: 'audio',
    duration_sec: expect.closeTo(CLIP_SECONDS, 0),
  })
  const binding = { asset_id: asset.asset_id, usage_role: 'content_audio' }
  await noor.post(`${DESK}/projects/${project.project_id}/assets`, binding)
  // Attaching the sound counts as one change of the project, and makes it the film's audio without
  // a separate request.
  expect(await open()).toMatchObject({
    audio_selection: { asset_id: asset.asset_id },
    current_revision: project.current_revision + 1,
  })
  // Uploads are listed for their owner only.
  expect((await ravi.get(`${DESK}/assets?asset_kind=music`)).data.list).toEqual([])
  await noor.send('DELETE', `${DESK}/assets/${asset.asset_id}`)
  expect((await noor.get(`${DESK}/assets?asset_kind=music`)).data.list).toEqual([])
})
