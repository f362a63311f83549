/** The director's reactions to words and buttons. */
import { beforeEach, expect, it } from 'vitest'
import { type Conversation, converse, type Heard } from './conversing'

/**
 * Talks to the director as a user would, by words, buttons and direct requests, and checks the
 * cards and the project that result. Each test starts with a fresh conversation in `talk`; tests
 * that need one without a song replace it. `say` and `press` return what the director answered,
 * while `waitFor` waits for work that goes on after the answer. The steps within a test build on
 * each other, as each one changes the same project and its revision.
 */
const shortClip = { audio_scope: 'custom', audio_start_ms: 10_000, audio_end_ms: 18_000 }

let talk: Conversation
// `void` keeps the arrow function from returning the conversation, since Vitest gives meaning to
// what a hook returns: a function would be run as a cleanup.
beforeEach(async () => void (talk = await converse()))

it('finishes a failed film on retry, and keeps it when the next version is made', async () => {
  await talk.change(shortClip)
  const idea = 'my mother’s kitchen, before anyone is up'
  const directions = await talk.say(idea)
  expect(directions.data.directions[0].title).toBe('The kitchen, at first light')
  const shots = await talk.toShots(directions)
  expect(shots.tpl).toBe('video_production_plan')

  const confirmation = await talk.press(shots)
  // Fails the second video job once, so the same job can succeed when it is tried again.
  await talk.rule({ match: 'JOB */video/2', http: 500, times: 1 })
  const start = confirmation.data.actions[0]
  const filming = await talk.say(start.payload.user_message, start.video_action, 'start')
  // Sending the same turn id again must give the same answer instead of starting a second film.
  // Further down, the user's message must also be stored once.
  expect(await talk.say(start.payload.user_message, start.video_action, 'start')).toEqual(filming)
  await talk.waitFor({ status: 'failed', stage: 'generation_confirmation' })
  const statuses = () =>
    talk.project.generation_jobs.map((job: any) => `${job.job_type} ${job.status}`)
  expect(statuses().filter((status: string) => status === 'video failed')).toHaveLength(1)
  const jobs = talk.project.generation_jobs.map((job: any) => job.job_id)
  // `start_generation` is accepted at the present revision alone, so the revision is read from the
  // project just before the retry.
  await talk.say('Retry segment 2', {
    intent: 'start_generation',
    project_revision: talk.project.current_revision,
  })
  // The ids must not change: a retry runs the failed job again within the same set and makes no
  // new jobs.
  expect(talk.project.generation_jobs.map((job: any) => job.job_id)).toEqual(jobs)
  await talk.waitFor({ status: 'completed', stage: 'completed' })
  const asked = (await talk.messages()).filter(
    ({ turn_id, role }) => turn_id === 'start' && role === 'user',
  )
  expect(asked).toHaveLength(1)

  const first = talk.project.final_video.url
  const earlier = async () =>
    (await talk.user.get(`${talk.path}/workspace`)).data.previous_films.map(
      ({ output }: { output: { url: string } }) => output.url,
    )
  // The first rule was used up by its single failure, so the next version needs a rule of its own.
  await talk.rule({ match: 'JOB */video/2', http: 500, times: 1 })
  await talk.press(await talk.say('at night, please'))
  await talk.waitFor({ status: 'failed' })
  // While the next version has failed, the first film is both the project's final video and the
  // one entry in the list of earlier films.
  expect([talk.project.final_video.url, await earlier()]).toEqual([first, [first]])
  await talk.say('Retry segment 2', {
    intent: 'start_generation',
    project_revision: talk.project.current_revision,
  })
  await talk.waitFor({ status: 'completed' })
  expect(talk.project.final_video.url).not.toBe(first)
  // The failed attempt must leave no entry behind: the list still holds just the first film.
  expect(await earlier()).toEqual([first])
}, 120_000)

it('changes only what the user asks for', async () => {
  const before = await talk.toShots(await talk.say('Two sisters on a ferry, in daylight'))
  const facts = ({ data }: Heard) =>
    data.shots.map((shot: any) => [shot.start_sec, shot.end_sec, shot.summary])
  const dark = await talk.say('At night, and no people')
  // The expected shots are worked out from the earlier ones: the same times, with the light
  // replaced and the phrase about the person in front cut out. Any other difference fails the
  // test.
  expect(facts(dark)).toEqual(
    facts(before).map(([start, end, summary]: [number, number, string]) => [
      start,
      end,
      summary
        .replace('in daylight', 'at night')
        .replace(/, your [^:]+ in front|, [^:]+ in front/, ''),
    ]),
  )
  // The card from before the change carries an old revision, so its button no longer approves
  // anything.
  expect((await talk.press(before)).text).toContain('earlier plan')
  const shorter = await talk.say('without the last shot')
  expect(shorter.data.shots).toHaveLength(before.data.shots.length - 1)
  // The music keeps its length, so with one shot fewer the last one must still end where the film
  // ended before.
  expect(shorter.data.shots.at(-1).end_sec).toBe(before.data.shots.at(-1).end_sec)
}, 60_000)

it('asks for a song if there is none, and then uses the idea that came before it', async () => {
  // Without options for a song, the conversation starts with none, and the idea has to wait.
  talk = await converse({})
  const idea = 'Rain on the market, and my father sells umbrellas'
  const request = await talk.say(idea)
  expect(request.data.request).toMatchObject({ asset_kind: 'music', status: 'waiting' })
  const { request_id } = request.data.request
  const { data } = await talk.change({ source_song_id: 20481106, request_id })
  expect(data.input_request.status).toBe('fulfilled')
  // The sentence sent here is the app's own and holds no idea, so the title can only come from
  // what the user said before the request.
  const directions = await talk.say('Continue with my previous request.', {
    intent: 'complete_input',
    request_id,
  })
  expect(directions.data.directions[0].title).toContain('The market')
})

it('understands typed answers at each step, and leads back to the film after small talk', async () => {
  for (const words of ['hi', 'What is the capital of France?']) {
    const { text, tpl } = await talk.say(words)
    // Small talk gets a question back and no card.
    expect([text.endsWith('?'), tpl]).toEqual([true, undefined])
  }
  const ideas = await talk.say('A bakery in Porto before sunrise')
  expect((await talk.say('I love it')).text).toMatch(/\?$/)
  const others = await talk.say('none of these')
  const titles = ({ data }: Heard) => data.directions.map(({ title }: { title: string }) => title)
  // The new proposals must share no title with the first three.
  expect(titles(others).filter((title: string) => titles(ideas).includes(title))).toEqual([])
  const taken = await talk.say('I’d take the second one, but faster')
  // “The second one” counts within the newest proposals, so it is the second of `others` and not
  // of `ideas`.
  expect(taken.text).toContain(titles(others)[1])
  // The pace may have been fast from the start, in which case the answer says so.
  expect(taken.text).toMatch(/the cuts come faster|already/)
  const designs = await talk.say('he should have a beard and a red coat')
  expect(designs.data.assets[0].assetProfile.summaryZh).toMatch(/a red coat.* a beard/)
  const { summaryZh, nameZh } = designs.data.assets[0].assetProfile
  expect((await talk.say('a beard and a red coat')).text).toContain('like that already')
  const moved = await talk.say(`About “${nameZh}”: by the sea instead`)
  // The message is labelled with the person's design but speaks of the place. The person must stay
  // as it was, and the place, second in the list, must change.
  expect(moved.data.assets[0].assetProfile.summaryZh).toBe(summaryZh)
  expect(moved.data.assets[1].assetProfile.nameZh).toBe('The sea')
  // A plain “ok” does what the card's main button would do, here the drawing.
  expect((await talk.say('ok')).tpl).toBe('video_asset_generation_jobs')
})

it('notes the changes that it can film, and names those that it can’t', async () => {
  await talk.change(shortClip)
  // The presses approve the shots and then start filming, so the next wish arrives while the film
  // is being made.
  await talk.press(await talk.press(await talk.toShots(await talk.say('A ferry in daylight'))))
  expect((await talk.say('and by the sea instead')).text).toContain('still filming')
  await talk.waitFor({ stage: 'completed', pending_feedback_count: 1 })
  // Each number is the total after that remark, so the order of the rows matters. A wish already
  // noted adds nothing, and the last remark adds one for its first half while the second half is
  // refused: 2 becomes 3.
  const remarks: [words: string, answer: RegExp, count: number][] = [
    ['What a lovely film', /What would you change/, 1],
    ['Add a dragon', /“Add a dragon” is more than I can do/, 1],
    ['by the sea, please', /like that already/, 1],
    ['The ferry is great, but it’s too bright', /^Noted.* at dusk/, 2],
    ['slower, and make her fly', /stays longer.*“Make her fly” is more/, 3],
  ]
  for (const [words, answer, count] of remarks) {
    expect((await talk.say(words)).text).toMatch(answer)
    expect(talk.project.pending_feedback_count).toBe(count)
  }
}, 60_000)

it('shows the present state of jobs and requests when the conversation is read', async () => {
  const review = await talk.toReview(await talk.say('A ferry in daylight'))
  await talk.press(review, 'Draw others')
  await talk.waitFor({ stage: 'asset_review' })
  // The cards were sent while their request was open and their jobs unfinished, so the final
  // states show that reading the conversation looks them up anew. A card without jobs or a request
  // adds nothing to the list.
  await expect
    .poll(async () => {
      const cards = (await talk.messages()).map(({ payload }) => payload.data ?? {})
      return cards.flatMap(({ jobs, request }) => jobs ?? request ?? [])
    })
    .toEqual([
      expect.objectContaining({ status: 'consumed' }),
      ...Array.from({ length: 3 }, () => expect.objectContaining({ status: 'completed' })),
    ])
})

it('makes the part of the song as long as the remade video', async () => {
  const source = { asset_kind: 'reference_video', source_type: 'operator', source_id: 1 }
  const { asset_id } = (await talk.user.post('/v1/video-agent/assets', source)).data
  await talk.user.post(`${talk.path}/assets`, { asset_id, usage_role: 'visual_reference' })
  const lengthOf = ({ data }: any) => data.audio_end_ms - data.audio_start_ms
  const before = lengthOf(await talk.change({ creative_mode: 'reference' }))
  const remake = await talk.change({ creative_mode: 'faithful' })
  // A faithful remake takes its length from the video, and going back to an original film must
  // bring back the length from before.
  expect(lengthOf(remake)).toBe(remake.data.reference_timing.duration_ms)
  expect(lengthOf(await talk.change({ creative_mode: 'original' }))).toBe(before)
})

it('carries out orders, and keeps their wording out of titles and descriptions', async () => {
  talk = await converse({})
  await talk.say('Please make me a video about my mother’s kitchen')
  const { list } = (await talk.user.get('/v1/video-agent/sessions')).data
  // The title drops the order and keeps its subject, starting with a capital.
  expect(list[0].title).toBe('My mother’s kitchen')

  await talk.change({ source_song_id: 20481106 })
  const review = await talk.toReview(await talk.say('Continue with my previous request.'))
  // Reads the revision at each call, because an earlier edit may have changed it.
  const edit = (target_type: string, target_id: string, changes: object) =>
    talk.user.post(`${talk.path}/edits`, {
      expected_revision: talk.project.current_revision,
      ...{ target_type, target_id, changes },
    })
  await edit('asset', 'person', { summaryZh: 'Make her hair red' })
  // The edit made the review card outdated, so the pictures are approved in words instead.
  expect((await talk.press(review)).text).toContain('earlier plan')
  const shots = await talk.say('They’re right')
  await edit('shot', shots.data.shots[0].shot_id, { summary: 'Move it to the sea' })
  const { items } = (await talk.user.get(`${talk.path}/workspace`)).data
  const texts = items.map(({ summary }: any) => summary).join('\n')
  expect(texts).toContain('red hair')
  expect(texts).toContain('the sea')
  // Both edits were worded as orders. Their content must reach the descriptions, but not their
  // verbs.
  expect(texts).not.toMatch(/make|move it/i)
})

it('proposes a remake without people first if the user wants nobody in it', async () => {
  const source = { asset_kind: 'reference_video', source_type: 'operator', source_id: 1 }
  const { asset_id } = (await talk.user.post('/v1/video-agent/assets', source)).data
  await talk.user.post(`${talk.path}/assets`, { asset_id, usage_role: 'visual_reference' })
  await talk.change({ creative_mode: 'faithful' })
  const titles = ({ data }: Heard) => data.directions.map(({ title }: { title: string }) => title)
  const ideas = await talk.say('My brother dances')
  expect(titles(ideas)).toEqual(['Your brother in front', 'Somebody new', 'Nobody at all'])
  const empty = await talk.say('no people')
  // The same three ideas come back in reverse order, which puts “Nobody at all” first. The first
  // idea is the main button, so the press below takes it and leaves nothing to design.
  expect(titles(empty)).toEqual(titles(ideas).toReversed())
  expect((await talk.press(empty)).data.assets).toEqual([])
})

it('says what it can change if the user wants other pictures for a film without people', async () => {
  await talk.toReview(await talk.say('A ferry in daylight, no people'))
  expect((await talk.say('other ones')).text).toMatch(/^I can change/)
})

it.each([
  ['Design it for me', 'video_asset_plan'],
  ['no photo', 'video_asset_plan'],
  ['skip', 'video_asset_plan'],
  ['other ideas', 'video_creative_directions'],
])('understands “%s” when it asks for a picture', async (words, tpl) => {
  // Taking the first direction leads to a request for a picture, as the idea has people in it. The
  // first three answers pass over the picture and go on to the designs; the last leaves the
  // request and goes back to the ideas.
  const request = await talk.press(await talk.say('Two sisters on a ferry, in daylight'))
  expect(request.tpl).toBe('video_input_request')
  expect((await talk.say(words)).tpl).toBe(tpl)
})
