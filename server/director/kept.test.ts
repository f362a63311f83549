/** The user's photos and ideas stay in the film until the user removes them. */
import { beforeEach, describe, expect, it } from 'vitest'
import { type Conversation, converse, type Heard } from './conversing'
import { shareOfColour } from './filmFacts'

/**
 * Each photo is a distinct strong colour, so its presence in a finished picture can be measured
 * without recognising what it shows.
 */
const PINK = [230, 40, 200]
const GREEN = [30, 220, 60]
/**
 * Twelve seconds from the middle of the song, 20,000 to 32,000 milliseconds, used wherever a test
 * has to change the chosen part.
 */
const otherPart = { audio_scope: 'custom', audio_start_ms: 20_000, audio_end_ms: 32_000 }
/**
 * Sent after the part has changed, so that the director picks up the earlier wish without hearing
 * any detail of it again.
 */
const GO_ON = 'Continue with my previous request.'

let talk: Conversation
// A new conversation for each test keeps photos and ideas from leaking into the next one. `void`
// drops the assigned value, because Vitest would treat a returned function as a cleanup step.
beforeEach(async () => void (talk = await converse()))

/** Tells whether the colour appears in the picture of any shot. */
async function isSeen(colour: number[]): Promise<boolean> {
  // Reads the workspace anew at every call, so the answer reflects the film as it stands after the
  // latest step.
  const { items } = (await talk.user.get(`${talk.path}/workspace`)).data
  const shots = items.filter(({ type }: { type: string }) => type === 'shot')
  // Without this check, a film that has no shots yet would pass every case that expects a colour
  // to be gone.
  expect(shots.length).toBeGreaterThan(0)
  for (const { images } of shots) {
    // Only the first picture of a shot counts, and the colour's share must exceed 0.05, so a few
    // similar pixels aren't enough. One such shot settles the answer.
    if ((await shareOfColour(await talk.fileAt(images[0]), colour)) > 0.05) return true
  }
  return false
}

/**
 * Sends no `request_id`, unlike the first photo of the person: nobody has asked for this one.
 */
const giveThing = () => talk.give(GREEN, { kind: 'object', role: 'prop' })

interface Case {
  what: string
  /** Leads to the next step: the shots, or pictures to approve. */
  next(review: Heard): Promise<Heard>
  /**
   * Whether the person's photo must be visible at the end; `green` says the same of the thing's
   * photo and counts as false if left out.
   */
  pink: boolean
  green?: boolean
}

describe('a photo of the film’s main person', () => {
  it.each<Case>([
    { what: 'appears in the shots', next: async (review) => review, pink: true },
    {
      what: 'stays when the user asks for other pictures',
      next: async () => {
        expect((await talk.say('other ones')).text).toContain('stays as it is')
        return talk.newest()
      },
      pink: true,
    },
    {
      what: 'stays when another part of the song is chosen',
      // Approves the pictures first, so the part changes in a film that has already moved past its
      // review.
      next: async (review) => {
        await talk.press(review)
        await talk.change(otherPart)
        return talk.say(GO_ON)
      },
      pink: true,
    },
    {
      what: 'stays when the film moves to another place and hour',
      next: async (review) => {
        await talk.press(review)
        return talk.say('Make it slower, at night, and move it to the sea')
      },
      pink: true,
    },
    {
      what: 'stays when a photo of a thing is added',
      next: async (review) => {
        await talk.press(review)
        return giveThing()
      },
      pink: true,
      green: true,
    },
    {
      what: 'stays when the photo of a thing is taken out',
      next: async () => {
        await giveThing()
        return talk.say('Take the photo of something that matters out')
      },
      pink: true,
      green: false,
    },
    {
      what: 'is taken out when the user asks for it',
      next: async () => talk.say('please take the photo out'),
      pink: false,
    },
    {
      what: 'is replaced by a drawing after "Design it for me"',
      // The wish for somebody else comes with an explicit command for the person, and the drawing
      // is then chosen by pressing a button on the answer.
      next: async () => {
        const command = { intent: 'request_input', asset_kind: 'character', need_id: 'person' }
        return talk.press(await talk.say('Somebody else', command), 'Design it for me')
      },
      pink: false,
    },
    {
      what: 'returns when the user wants people in the film again',
      // Removes the people and brings them back without giving the photo again, so pink can only
      // come from a photo that was kept.
      next: async () => {
        await talk.say('no people')
        return talk.say('with people')
      },
      pink: true,
    },
  ])(
    '$what',
    async ({ next, pink, green = false }) => {
      const request = await talk.press(await talk.say('my mother’s kitchen, before anyone is up'))
      const { request_id } = request.data.request
      // The `request_id` ties the photo to the director's open question about the main person.
      const seen = await talk.give(PINK, { kind: 'character', role: 'lead', request_id })
      let card = await next(await talk.toReview(seen))
      // The steps end at different cards. A production plan needs no approval here; any other card
      // is first brought to the review, unless it is one already, and then pressed.
      if (card.tpl !== 'video_production_plan') {
        if (card.tpl !== 'video_asset_review') card = await talk.toReview(card)
        await talk.press(card)
      }
      expect(await isSeen(PINK)).toBe(pink)
      // Runs in every case, so green must also be absent where no photo of a thing was given.
      expect(await isSeen(GREEN)).toBe(green)
    },
    60_000,
  )
})

it('shows three photos of the main person as one person, and each of them in the film', async () => {
  const BLUE = [30, 60, 240]
  const request = await talk.press(await talk.say('my mother’s kitchen, before anyone is up'))
  const { request_id } = request.data.request
  const lead = { kind: 'character', role: 'lead' }
  await talk.give(PINK, { ...lead, request_id })
  await talk.give(GREEN, lead)
  // Only the first photo answers the request; the second and third arrive unasked with the same
  // kind and role, and must join the same person.
  const review = await talk.toReview(await talk.give(BLUE, lead))
  const { items } = (await talk.user.get(`${talk.path}/workspace`)).data
  // Three photos with an asset apiece would make at least three, so two assets show that the
  // photos were merged.
  expect(items.filter(({ type }: { type: string }) => type === 'asset')).toHaveLength(2)
  await talk.press(review)
  for (const colour of [PINK, GREEN, BLUE]) expect(await isSeen(colour)).toBe(true)
  // One sentence about "the photo" has to remove all three, not just the newest.
  await talk.press(await talk.toReview(await talk.say('please take the photo out')))
  for (const colour of [PINK, GREEN, BLUE]) expect(await isSeen(colour)).toBe(false)
}, 60_000)

describe('an idea', () => {
  // The user says "my mother" and the director answers "your mother", so this matches the
  // director's wording and not an echo of the message.
  const KITCHEN = /kitchen.*your mother/i
  // Joins all proposed ideas into one string, so a pattern may find its words in different titles
  // and promises.
  const titlesOf = ({ data }: Heard) =>
    data.directions.map(({ title, corePromise }: any) => `${title} ${corePromise}`).join(' ')

  // `next` happens between the first ideas and the change of part. The first case has none and
  // tests that change alone.
  it.each<{ what: string; next?(ideas: Heard): Promise<unknown>; told: RegExp }>([
    { what: 'is kept when another part of the song is chosen', told: KITCHEN },
    {
      what: 'keeps the hour that the user asked for',
      next: async () => talk.say('at night'),
      told: /the kitchen, at night.*your mother/i,
    },
    {
      what: 'is kept after the user has looked at other ideas',
      next: async (ideas) => talk.press(ideas, 'Other ideas'),
      told: KITCHEN,
    },
    {
      what: 'includes details that the user adds later',
      next: async () => talk.say('and it snows on the bakery next door'),
      told: /snow.*bakery.*kitchen|bakery.*kitchen/i,
    },
    {
      what: 'is replaced by a new one',
      // The lookahead at the start rejects the string if a kitchen is left in any of the ideas.
      next: async () => talk.say('A different idea: an old lighthouse'),
      told: /^(?!.*kitchen).*lighthouse/i,
    },
  ])('$what', async ({ next, told }) => {
    const ideas = await talk.say('Make me a video about my mother’s kitchen, before anyone is up')
    // Makes sure that the kitchen was there to begin with; otherwise a later match would prove
    // little about keeping it.
    expect(titlesOf(ideas)).toMatch(KITCHEN)
    await next?.(ideas)
    await talk.change(otherPart)
    expect(titlesOf(await talk.say(GO_ON))).toMatch(told)
  })

  it('is filmed with the changes that the user made before choosing it', async () => {
    const ideas = await talk.say('my mother’s kitchen, before anyone is up')
    const { directionId: target_id } = ideas.data.directions[0]
    // Edits the idea through HTTP, as a change to the card and not as a message. The current
    // revision goes along as the one the edit is based on.
    await talk.user.post(`${talk.path}/edits`, {
      expected_revision: talk.project.current_revision,
      target_type: 'direction',
      target_id,
      changes: { title: 'My brother on the roof, at night' },
    })
    // Fetches the newest card, because `ideas` was received before the edit and still holds the
    // old title.
    const shots = await talk.toShots(await talk.newest())
    expect(shots.data.shots[0].summary).toMatch(/the roof at night/)
    expect(JSON.stringify(shots.data)).toContain('your brother in front')
  })
})
