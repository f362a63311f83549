/** What the director makes of words and buttons, over the streamed answer. */
import { beforeEach, expect, it } from 'vitest'
import type { VideoAction } from '@/pages/video-agent/records'
import { createLocalServer, type LocalServer } from '../app'
import { type Caller, control, signIn } from '../testing'

const DESK = '/v1/video-agent'
const TIN_ROOF = 20481106
const shortClip = { audio_scope: 'custom', audio_start_ms: 10_000, audio_end_ms: 18_000 }

let server: LocalServer
let noor: Caller
let project: any
let turns = 0

const post = (path: string, body: object = {}) =>
  server.fetch(
    new Request(`http://localhost${path}`, {
      method: 'POST',
      headers: { 'Content-Type': 'application/json', Authorization: `Bearer ${noor.token}` },
      body: JSON.stringify(body),
    }),
  )
const reload = async () =>
  (project = (await noor.get(`${DESK}/projects/${project.project_id}`)).data)
const messages = async (): Promise<any[]> =>
  (await noor.get(`${DESK}/sessions/${project.session_id}/messages`)).data.messages

interface Heard {
  text: string
  tpl?: string
  data: any
}

async function say(message: string, command?: object, chat_id = `turn-${turns++}`): Promise<Heard> {
  const answer = await post('/agent/api/v1/chat/stream', {
    session_id: project.session_id,
    chat_id,
    message,
    session_domain: 'video',
    video_project_id: project.project_id,
    ext: { payload: { video_action: command } },
  })
  const [line = ''] = (await answer.text()).split('\n\n')
  const reply = line.replace('data: ', '').replaceAll('\\n', '\n')
  const card = /```json\n(.*)\n```/s.exec(reply)?.[1]
  await reload()
  return { text: reply.split('```')[0]!.trim(), data: {}, ...(card && JSON.parse(card)) }
}

const press = ({ data }: Heard, at = 0) => {
  const { payload, video_action } = data.actions[at] as VideoAction
  return say(payload!.user_message!, video_action)
}
const waitFor = (facts: object) =>
  expect.poll(reload, { timeout: 60_000, interval: 200 }).toMatchObject(facts)
const newest = async (): Promise<Heard> => {
  const { content, payload } = (await messages()).at(-1)
  return { text: content, ...payload }
}

async function open(facts: object = {}) {
  project = (await noor.post(`${DESK}/projects`, { session_id: `video-${turns++}`, ...facts })).data
}

beforeEach(async () => {
  server = createLocalServer({ log: () => {}, pace: 0, checkSignatures: false })
  noor = await signIn(server)
})

/** From what was chosen to the shots on the table. */
async function toShots(directions: Heard): Promise<Heard> {
  const request = await press(directions)
  expect(request.tpl).toBe('video_input_request')
  await press(await press(request))
  await waitFor({ stage: 'asset_review' })
  return press(await newest())
}

it('films only once what has been filmed, and leaves a film standing when the next one is made', async () => {
  await open({ source_song_id: TIN_ROOF })
  await noor.send('PATCH', `${DESK}/projects/${project.project_id}`, {
    expected_revision: project.current_revision,
    ...shortClip,
  })
  const idea = 'my mother’s kitchen, before anyone is up'
  const directions = await say(idea)
  expect(directions.data.directions[0].title).toBe('The kitchen, at first light')
  const shots = await toShots(directions)
  expect(shots.tpl).toBe('video_production_plan')

  const confirmation = await press(shots)
  await control(server, 'rules', { match: 'JOB */video/2', http: 500, times: 1 })
  const start = confirmation.data.actions[0]
  const filming = await say(start.payload.user_message, start.video_action, 'start')
  expect(await say(start.payload.user_message, start.video_action, 'start')).toEqual(filming)
  await waitFor({ status: 'failed', stage: 'generation_confirmation' })
  const statuses = () => project.generation_jobs.map((job: any) => `${job.job_type} ${job.status}`)
  expect(statuses().filter((status: string) => status === 'video failed')).toHaveLength(1)
  const jobs = project.generation_jobs.map((job: any) => job.job_id)
  await say('Retry segment 2', {
    intent: 'start_generation',
    project_revision: project.current_revision,
  })
  expect(project.generation_jobs.map((job: any) => job.job_id)).toEqual(jobs)
  await waitFor({ status: 'completed', stage: 'completed' })
  const asked = (await messages()).filter(
    ({ turn_id, role }) => turn_id === 'start' && role === 'user',
  )
  expect(asked).toHaveLength(1)

  const first = project.final_video.url
  await press(await say('at night, please'))
  await waitFor({ status: 'completed' })
  expect(project.final_video.url).not.toBe(first)
  const { previous_films } = (await noor.get(`${DESK}/projects/${project.project_id}/workspace`))
    .data
  expect(previous_films).toMatchObject([{ output: { url: first } }])
}, 120_000)

it('changes what is asked for and nothing else', async () => {
  await open({ source_song_id: TIN_ROOF })
  const before = await toShots(await say('Two sisters on a ferry, in daylight'))
  const facts = ({ data }: Heard) =>
    data.shots.map((shot: any) => [shot.start_sec, shot.end_sec, shot.summary])
  const dark = await say('At night, and no people')
  expect(facts(dark)).toEqual(
    facts(before).map(([start, end, summary]: [number, number, string]) => [
      start,
      end,
      summary
        .replace('in daylight', 'at night')
        .replace(/, your [^:]+ in front|, [^:]+ in front/, ''),
    ]),
  )
  expect((await press(before)).text).toContain('earlier plan')
  const shorter = await say('without the last shot')
  expect(shorter.data.shots).toHaveLength(before.data.shots.length - 1)
  expect(shorter.data.shots.at(-1).end_sec).toBe(before.data.shots.at(-1).end_sec)
}, 60_000)

it('keeps an idea until there is a song for it', async () => {
  await open()
  const idea = 'Rain on the market, and my father sells umbrellas'
  const request = await say(idea)
  expect(request.data.request).toMatchObject({ asset_kind: 'music', status: 'waiting' })
  const { request_id } = request.data.request
  const song = { source_song_id: TIN_ROOF, request_id }
  const { data } = await noor.send('PATCH', `${DESK}/projects/${project.project_id}`, {
    expected_revision: project.current_revision,
    ...song,
  })
  expect(data.input_request.status).toBe('fulfilled')
  const directions = await say('Continue with my previous request.', {
    intent: 'complete_input',
    request_id,
  })
  expect(directions.data.directions[0].title).toContain('The market')
})

it('answers whatever is said, and leads back to the film', async () => {
  await open({ source_song_id: TIN_ROOF })
  for (const words of ['hi', 'What is the capital of France?']) {
    const { text, tpl } = await say(words)
    expect([text.endsWith('?'), tpl]).toEqual([true, undefined])
  }
  const ideas = await say('A bakery in Porto before sunrise')
  expect((await say('I love it')).text).toMatch(/\?$/)
  const others = await say('none of these')
  const titles = ({ data }: Heard) => data.directions.map(({ title }: { title: string }) => title)
  expect(titles(others).filter((title: string) => titles(ideas).includes(title))).toEqual([])
  expect((await say('the second one')).text).toContain(titles(others)[1])
  const designs = await say('he should have a beard and a red coat')
  expect(designs.data.assets[0].assetProfile.summaryZh).toMatch(/a red coat.* a beard/)
  const { summaryZh, nameZh } = designs.data.assets[0].assetProfile
  const again = await say('a beard and a red coat') // as it is already
  expect(again.data.assets[0].assetProfile.summaryZh).toBe(summaryZh)
  const moved = await say(`About “${nameZh}”: by the sea instead`)
  expect(moved.data.assets[0].assetProfile.summaryZh).toBe(summaryZh)
  expect(moved.data.assets[1].assetProfile.nameZh).toBe('The sea')
  expect((await say('ok')).tpl).toBe('video_asset_generation_jobs')
})
