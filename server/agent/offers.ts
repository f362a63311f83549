/** Plans and titles that the agent offers, or has offered already. */
import type { TitleOption } from '@/utils/chat/types'
import type { StyleName } from '../media/styles'
import { randomFrom, type Random } from '../random'
import { isAway } from './listen'
import { forbidden, mentions } from './lyrics/forbidden'
import { isHeavy, textsIn } from './lyrics'
import type { Mood } from './lyrics/texts'
import { type Feel, type Instrument, sounds, styleOf } from './sounds'
import { talkIn } from './talk/talk'
import type { VoiceName } from './changes'
import type { AgentMemory, Idea, Offer, Theme } from './types'

/**
 * The order matters to `styleAfter`, which walks through each list in a circle. `rankStyles` only
 * asks whether a style is in the list.
 */
const fitting: Record<Theme, StyleName[]> = {
  love: ['bossa', 'waltz', 'folk', 'city'],
  home: ['waltz', 'folk', 'ballad', 'bossa'],
  friends: ['indie', 'city', 'folk', 'house'],
  little: ['ambient', 'waltz', 'folk', 'lofi'],
  pet: ['city', 'indie', 'bossa', 'waltz'],
  leaving: ['folk', 'indie', 'ballad', 'waltz'],
  road: ['indie', 'synthwave', 'bossa', 'rock'],
  apart: ['lofi', 'ballad', 'synthwave', 'indie'],
  missing: ['ballad', 'folk', 'ambient', 'waltz'],
  party: ['house', 'city', 'indie', 'bossa'],
  work: ['city', 'rock', 'lofi', 'indie'],
  night: ['lofi', 'synthwave', 'ambient', 'ballad'],
  brave: ['rock', 'indie', 'synthwave', 'folk'],
  birthday: ['city', 'indie', 'bossa', 'folk'],
  wedding: ['waltz', 'bossa', 'folk', 'indie'],
  anniversary: ['waltz', 'bossa', 'folk', 'ballad'],
  lullaby: ['ambient', 'waltz', 'folk', 'ballad'],
  graduation: ['indie', 'rock', 'city', 'folk'],
  retirement: ['folk', 'bossa', 'city', 'waltz'],
  petGone: ['folk', 'ballad', 'waltz', 'ambient'],
  sorry: ['ballad', 'folk', 'lofi', 'waltz'],
  thanks: ['folk', 'waltz', 'indie', 'bossa'],
  comfort: ['folk', 'ballad', 'lofi', 'ambient'],
  team: ['rock', 'indie', 'city', 'house'],
  hometown: ['folk', 'indie', 'waltz', 'ballad'],
  feast: ['folk', 'city', 'indie', 'waltz'],
}

/** The next style that fits a theme. */
export function styleAfter(style: StyleName, theme: Theme): StyleName {
  // For `love`, "bossa" leads to "waltz", and "city", the last, leads back to "bossa". A style
  // outside the list has index -1, so it leads to the first one.
  const all = fitting[theme]
  return all[(all.indexOf(style) + 1) % all.length]!
}

/** Feelings that suit a mood. */
const feelsOf: Partial<Record<Mood, Feel>> = {
  ...{ sad: 'sad', happy: 'bright', warm: 'warm', funny: 'bright', calm: 'calm', wild: 'loud' },
  ...{ tender: 'warm', hopeful: 'bright' },
}

/**
 * The first match wins, so a wish that names two instruments counts for the one higher up. The
 * word boundaries around "oud" keep "loud" from matching.
 */
const instrumentNames: readonly (readonly [Instrument, RegExp])[] = [
  ['guitar', /guitar|ukulele|吉他|gitarre|غيتار|جيتار/i],
  ['piano', /piano|钢琴|klavier|بيانو/i],
  ['drums', /drum|鼓|schlagzeug|trommel|طبل|طبول/i],
  ['synth', /synth|合成器/i],
  ['strings', /string|violin|cello|弦乐|提琴|streicher|geige|كمان/i],
  ['organ', /organ|风琴|orgel/i],
  ['oud', /\boud\b|乌德|عود/i],
]

/**
 * Gives undefined for an unknown instrument, which `rankStyles` counts as not played, so such a
 * wish changes no score.
 */
const instrumentOf = (name: string) => instrumentNames.find(([, sign]) => sign.test(name))?.[0]

/**
 * Sorts all styles by points, best first. Wishes, theme and language add or take a few points,
 * while earlier offers weigh far more, so that a new round brings other styles.
 */
function rankStyles(idea: Idea, offers: readonly Offer[], random: Random): StyleName[] {
  const wishes = idea.wishes ?? []
  const wanted = wishes.findLast((wish) => wish.kind === 'style')
  // A round has three offers, so these are the styles of the last round. A wished style among them
  // loses its bonus and makes room for others.
  const latest = new Set(offers.slice(-3).map((offer) => offer.style))
  const score = (name: StyleName) => {
    const { instruments, feel } = sounds[name]
    const plays = (one?: Instrument) => !!one && instruments.includes(one)
    const fits = wishes.map((wish): number => {
      if (wish.kind === 'instrument') return plays(instrumentOf(wish.name)) ? 3 : 0
      if (wish.kind === 'silent') return plays(instrumentOf(wish.name)) ? -9 : 0
      if (wish.kind !== 'mood') return 0
      const needed = feelsOf[wish.mood]
      return needed && feel.includes(needed) ? 4 : 0
    })
    const used = offers.filter((offer) => offer.style === name).length
    // A style that fits the theme and one mood has 3 + 4 = 7 points, but -33 once it has been
    // offered, which puts it behind an unused style with 0. A wished style that was used once
    // before the last round still has 200 - 40 = 160. `random()` sets apart styles with equal
    // points.
    return (
      (wanted?.style === name && !latest.has(name) ? 200 : 0) +
      fits.reduce((sum, one) => sum + one, 0) +
      (fitting[idea.theme].includes(name) ? 3 : 0) +
      (name === 'oud' ? (idea.language === 'ar' ? 3 : -2) : 0) -
      40 * used +
      random()
    )
  }
  // Each score is computed once, before sorting. Calling `score` in the comparison would draw new
  // random numbers each time and make the order inconsistent.
  const scores = new Map((Object.keys(sounds) as StyleName[]).map((name) => [name, score(name)]))
  return [...scores.keys()].toSorted((a, b) => scores.get(b)! - scores.get(a)!)
}

const voices: readonly VoiceName[] = ['alone', 'duet', 'choir', 'letter', 'hummed', 'child']
/** Voices that a loud band would drown out. */
const closeVoices: ReadonlySet<VoiceName> = new Set(['letter', 'hummed'])
/** Songs in which a child may begin. */
const withChildren: ReadonlySet<Theme> = new Set<Theme>([
  ...(['home', 'little', 'lullaby', 'birthday', 'feast', 'pet', 'hometown', 'friends'] as const),
  ...(['thanks', 'team', 'party', 'graduation'] as const),
])

/** Three new plans that differ in sound and voice. */
export function newOffers(memory: AgentMemory, idea: Idea): Offer[] {
  // The number of offers is part of the seed, so the next round for the same idea draws from a
  // different one.
  const random = randomFrom(`${memory.seed} ${idea.told} ${memory.offers.length}`)
  const styles = rankStyles(idea, memory.offers, random).slice(0, 3)
  const wanted = idea.wishes?.findLast((wish) => wish.kind === 'voice')?.voice
  const { fields, title: original } = memory.reference ?? {}
  const keepsTitle = fields?.lyrics_edit_mode === 'preserve' && !!original
  // A reference whose lyrics are to be preserved keeps its title in all three plans.
  const titles = keepsTitle ? styles.map(() => original) : freshTitles(memory, idea, random)
  const who = isAway(idea.theme) ? '' : (idea.named.who[0] ?? '')
  const fine = voices.filter((voice) => voice !== 'child' || withChildren.has(idea.theme))
  // Starts the list of voices further along in each round: after three offers, with all six voices
  // allowed, it begins with "letter".
  const turned = fine.map((_, at) => fine[(memory.offers.length + at) % fine.length]!)
  // A wished voice goes first even if `fine` leaves it out, such as "child" for a heavy theme.
  const waiting = wanted ? [wanted, ...turned.filter((one) => one !== wanted)] : turned
  return styles.map((style, index) => {
    const isLoud = sounds[style].feel.some((feel) => feel === 'loud' || feel === 'dance')
    // A voice is found each time: at least five are waiting at the start, at most two are taken
    // before the last plan, and only two of them are close voices. One that is passed over for a
    // loud style stays in front for the next plan.
    const voice = waiting.find((one) => !isLoud || !closeVoices.has(one))!
    waiting.splice(waiting.indexOf(voice), 1)
    const [name, sound, ...tags] = sounds[style].words[idea.language]
    // A repeated style gets a number, "Name 2" the second time, because `offerOf` tells offers
    // apart by name and title.
    const isAgain = memory.offers.some(({ plan }) => plan.name === name)
    // The fields of the reference come last in the plan, so they replace those of the same name.
    // With fewer than three titles, the first ones are used again.
    return {
      style,
      voice,
      plan: {
        name: isAgain
          ? `${name} ${memory.offers.filter((offer) => offer.style === style).length + 1}`
          : name,
        visualColor: sounds[style].colour,
        title: titles[index % titles.length]!,
        tags,
        content: `**${sound}**\n\n${talkIn(idea.language).speaker(voice, who)}`,
        ...memory.reference?.fields,
      },
    }
  })
}

/** Finds the offer that a chosen plan belongs to. If the agent doesn't remember it, makes one from the plan. */
export function offerOf(memory: AgentMemory, plan: Offer['plan']): Offer {
  // Both name and title must match. If several offers do, the latest one counts.
  const known = memory.offers.findLast(
    (offer) => offer.plan.name === plan.name && offer.plan.title === plan.title,
  )
  return known ?? { plan, style: styleOf(plan.content ?? '', plan.tags), voice: 'alone' }
}

/** Themes whose titles also suit songs about something else. */
const everyday: readonly Theme[] = ['love', 'home', 'friends', 'road', 'night', 'brave']
const quiet: readonly Theme[] = ['night', 'comfort']

/** Titles for an idea. New ones come first, and after them those that were offered before. */
export function freshTitles(memory: AgentMemory, idea: Idea, random: Random): string[] {
  const out = forbidden(idea.not)
  // Gives each title one random number and sorts a new list by it, so the lists of the texts keep
  // their order. Each call draws from the same `random`, so changing the order of the calls
  // changes the results.
  const shuffled = (titles: readonly string[]) =>
    titles
      .map((title) => ({ title, at: random() }))
      .toSorted((a, b) => a.at - b.at)
      .map(({ title }) => title)
  const kinds = ['who', 'place', 'time'] as const
  const texts = textsIn(idea.language)
  const told = shuffled(
    texts.titles.flatMap((pattern) => {
      // Relies on each pattern having one of the three placeholders, as the tests demand.
      const kind = kinds.find((name) => pattern.includes(`{${name}}`))!
      if (kind === 'who' && idea.theme === 'apart') return []
      // At most two words of each kind are used, so a long list of names can't crowd out the rest.
      // The function keeps a "$" in a word literal.
      return idea.named[kind].slice(0, 2).map((word) => pattern.replace(`{${kind}}`, () => word))
    }),
  )
  const plain = shuffled(texts.themes[idea.theme].titles)
  // Alternates titles with the user's words and plain ones. One told title A and plain x, y give
  // A, x, undefined, y. The gaps are removed below.
  const mixed = Array.from({ length: Math.max(told.length, plain.length) }, (_, index) => [
    told[index],
    plain[index],
  ]).flat()
  const others = shuffled(
    (isHeavy(idea.theme) ? quiet : everyday).flatMap((theme) => texts.themes[theme].titles),
  )
  const all = [...new Set([...mixed, ...others])].filter((title): title is string => !!title)
  const fine = all.filter((title) => !mentions(title, out))
  const fresh = fine.filter((title) => !memory.titles.includes(title))
  // A set keeps the first place of each title, so adding `fine` only appends those offered before:
  // fresh c and fine a, b, c give c, a, b.
  return [...new Set([...fresh, ...fine])]
}

/**
 * Offers the current title and up to three others. The first is marked as the original even when
 * it is a replacement, and `shift` takes that one out of the others so that it isn't listed twice.
 */
export function titleOptions(memory: AgentMemory, idea: Idea, own: string): TitleOption[] {
  const talk = talkIn(idea.language)
  const random = randomFrom(`${memory.seed} titles ${memory.titles.length}`)
  const others = freshTitles(memory, idea, random).filter((title) => title !== own)
  // a title with a name that shall not be in the song any more
  const first = mentions(own, forbidden(idea.not)) ? others.shift()! : own
  return [first, ...others.slice(0, 3)].map((title, index) => ({
    title,
    description: talk.titleNotes[index],
    isOriginal: index === 0,
    reply_text: talk.chose(title),
  }))
}
