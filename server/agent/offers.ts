/** Plans and titles that the agent offers, or has offered already. */
import type { TitleOption } from '@/utils/chat/types'
import type { StyleName } from '../media/styles'
import { randomFrom, type Random } from '../random'
import { isAway } from './listen'
import { forbidden, mentions } from './lyrics/forbidden'
import { plainTitles, titlesWithWords } from './lyrics/titles'
import { sounds, styleOf, namedStyle, type Feel, type Instrument } from './sounds'
import { talkIn } from './talk/talk'
import type { AgentMemory, Idea, Offer, Theme, VoiceName } from './types'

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

const instrumentSigns: readonly (readonly [Instrument, RegExp])[] = [
  ['guitar', /guitar|ukulele|吉他|gitarre|غيتار/i],
  ['piano', /piano|钢琴|klavier|بيانو/i],
  ['drums', /drum|鼓|schlagzeug|trommel|طبل/i],
  ['synth', /synth|合成器/i],
  ['strings', /string|violin|cello|弦乐|提琴|streicher|كمان/i],
  ['organ', /organ|风琴|orgel/i],
  ['oud', /\boud\b|عود/i],
]

const feelSigns: readonly (readonly [Feel, RegExp])[] = [
  ['warm', /warm|co[sz]y|tender|温暖|温柔|治愈|دافئ/i],
  ['calm', /soft|quiet|calm|gentle|slow|dreamy|安静|慢|leise|ruhig|sanft|langsam|هادئ|بطي/i],
  [
    'bright',
    /bright|happy|happier|upbeat|cheerful|fun|playful|明亮|开心|欢快|轻快|搞笑|fröhlich|hell|سعيد/i,
  ],
  ['loud', /loud|wild|fast|热烈|快|laut|schnell|سريع/i],
  ['dance', /danc|disco|舞/i],
  ['sad', /sad|melanchol|悲|伤|traurig|حز/i],
]

const found = <T>(signs: readonly (readonly [T, RegExp])[], text: string) =>
  signs.filter(([, sign]) => sign.test(text)).map(([name]) => name)

export const instrumentsIn = (text: string): Instrument[] => found(instrumentSigns, text)

function rankStyles(idea: Idea, offers: readonly Offer[], random: Random): StyleName[] {
  const wishes = idea.sound.join(' ')
  const refusals = idea.not.join(' ')
  const style = idea.sound.map(namedStyle).find(Boolean)
  const isSoft = found(feelSigns, wishes).some((feel) => feel === 'warm' || feel === 'calm')
  const score = (name: StyleName) => {
    const { instruments, feel } = sounds[name]
    const shared = <T>(these: readonly T[], those: readonly T[]) =>
      these.filter((one) => those.includes(one)).length
    const used = offers.filter((offer) => offer.style === name).length
    return (
      (name === style && used === 0 ? 20 : 0) +
      2 * shared(instruments, found(instrumentSigns, wishes)) +
      3 * shared(feel, found(feelSigns, wishes)) -
      (isSoft && feel.includes('loud') ? 5 : 0) -
      8 * shared(instruments, found(instrumentSigns, refusals)) -
      4 * shared(feel, found(feelSigns, refusals)) +
      (fitting[idea.theme].includes(name) ? 2 : 0) +
      (name === 'oud' && idea.language === 'ar' ? 3 : 0) -
      (name === 'oud' && idea.language !== 'ar' ? 2 : 0) -
      40 * used +
      random()
    )
  }
  const scores = new Map((Object.keys(sounds) as StyleName[]).map((name) => [name, score(name)]))
  return [...scores.keys()].toSorted((a, b) => scores.get(b)! - scores.get(a)!)
}

const voices: readonly VoiceName[] = ['alone', 'duet', 'choir', 'letter', 'hummed', 'child']
/** Voices that a loud band would drown out. */
const closeVoices: ReadonlySet<VoiceName> = new Set(['letter', 'hummed'])
const wantsCompany =
  /\bduet|two (people|voices)|sing (a part|along|the|it together)|answer|对唱|一起唱|也唱|合唱|zwei (leute|stimmen)|zusammen singen|شخصان/i

/** Three new plans that differ in sound and voice. */
export function newOffers(memory: AgentMemory, idea: Idea, request = ''): Offer[] {
  const random = randomFrom(`${memory.seed} ${idea.told} ${memory.offers.length}`)
  const styles = rankStyles(idea, memory.offers, random).slice(0, 3)
  const first = wantsCompany.test(`${idea.told} ${request}`) ? 1 : 0
  const { fields, title: original } = memory.reference ?? {}
  const keepsTitle = fields?.lyrics_edit_mode === 'preserve' && !!original
  const titles = keepsTitle ? styles.map(() => original) : freshTitles(memory, idea, random)
  const who = isAway(idea.theme) ? '' : (idea.named.who[0] ?? '')
  const waiting = voices.map(
    (_, at) => voices[(first + memory.offers.length + at) % voices.length]!,
  )
  return styles.map((style, index) => {
    const isLoud = sounds[style].feel.some((feel) => feel === 'loud' || feel === 'dance')
    const voice = waiting.find((one) => !isLoud || !closeVoices.has(one))!
    waiting.splice(waiting.indexOf(voice), 1)
    const [name, sound, ...tags] = sounds[style].words[idea.language]
    const isAgain = memory.offers.some(({ plan }) => plan.name === name)
    return {
      style,
      voice,
      plan: {
        name: isAgain ? `${name} ${Math.floor(memory.offers.length / 12) + 1}` : name,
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
  const known = memory.offers.findLast(
    (offer) => offer.plan.name === plan.name && offer.plan.title === plan.title,
  )
  return known ?? { plan, style: styleOf(plan.content ?? '', plan.tags), voice: 'alone' }
}

/** Titles for an idea. New ones come first, and after them those that were offered before. */
export function freshTitles(memory: AgentMemory, idea: Idea, random: Random): string[] {
  const out = forbidden(idea.not)
  const shuffled = (titles: readonly string[]) =>
    titles
      .map((title) => ({ title, at: random() }))
      .toSorted((a, b) => a.at - b.at)
      .map(({ title }) => title)
  const kinds = ['who', 'place', 'time', 'thing'] as const
  const told = shuffled(
    titlesWithWords[idea.language].flatMap((pattern) => {
      const kind = kinds.find((name) => pattern.includes(`{${name}}`))!
      if (kind === 'who' && idea.theme === 'apart') return []
      return idea.named[kind].slice(0, 2).map((word) => pattern.replace(`{${kind}}`, () => word))
    }),
  )
  const plain = shuffled(plainTitles(idea.language, idea.theme))
  const mixed = Array.from({ length: Math.max(told.length, plain.length) }, (_, index) => [
    told[index],
    plain[index],
  ]).flat()
  const others = shuffled(
    (Object.keys(fitting) as Theme[]).flatMap((theme) => plainTitles(idea.language, theme)),
  )
  const all = [...new Set([...mixed, ...others])].filter((title): title is string => !!title)
  const fine = all.filter((title) => !mentions(title, out))
  const fresh = fine.filter((title) => !memory.titles.includes(title))
  return [...new Set([...fresh, ...fine])]
}

export function titleOptions(memory: AgentMemory, idea: Idea, own: string): TitleOption[] {
  const talk = talkIn(idea.language)
  const random = randomFrom(`${memory.seed} titles ${memory.titles.length}`)
  const others = freshTitles(memory, idea, random).filter((title) => title !== own)
  return [own, ...others.slice(0, 3)].map((title, index) => ({
    title,
    description: talk.titleNotes[index],
    isOriginal: index === 0,
    reply_text: talk.chose(title),
  }))
}
