/** Finds wishes for the sound. */
import type { Change, VoiceName } from '../changes'
import { type Genre, genresIn } from '../genres'
import { wordsOf } from '../hearing/clauses'
import { isSung, Said } from '../hearing/said'
import { listOf } from '../hearing/lists'
import { bareSign, folded, framesIn, type Found, type Sign } from '../hearing/signs'
import { talkIn } from '../talk/talk'
import type { Rule } from './rule'

/** The most words that only name a style: "a slow country waltz". */
const LONGEST_GENRE = 4

/** Instruments, styles, voices and tempo. */
export const sound: Rule = (said, _, next) => {
  const changes: Change[] = []
  const nameOf = (one: Found) => bareSign(one, wordsOf[said.scene.language])
  if (said.isStatement) return undefined
  const bpm = /(\d{2,3})\s*bpm|bpm\D{0,8}(\d{2,3})/i.exec(folded(said.text))
  const isTempo = said.has('tempo', 'fast', 'slow')
  const beats = Number(bpm?.[1] ?? bpm?.[2] ?? (isTempo ? said.all('number').at(-1)?.value : 0))
  if (beats >= 40 && beats <= 220) changes.push({ kind: 'tempo', tempo: beats })
  const instruments = said.all('instrument')
  const lead = said.all('to').at(-1)
  const isBetween = !!lead && instruments.some(({ at }) => at > lead.at) // 把钢琴换成吉他
  const isReplaced =
    (said.has('swap', 'change') || isBetween) && lead && instruments.some(({ at }) => at < lead.at)
  const gone = instruments.filter((one) => (isReplaced ? one.at < lead.at : isGone(one, said)))
  const played = instruments.filter((one) => !gone.includes(one))
  if (said.has('only') && played.length > 0)
    changes.push({ kind: 'only', names: played.map(nameOf) })
  else changes.push(...played.map((one): Change => ({ kind: 'instrument', name: nameOf(one) })))
  changes.push(...gone.map((one): Change => ({ kind: 'silent', name: nameOf(one) })))
  // "no more guitar, I can’t stand the word"
  const sung = gone.map(nameOf).filter((name) => isSung(name, said.scene))
  if (sung.length > 0 && next?.has('word')) changes.push({ kind: 'without', words: sung })
  const others = instruments.reduce(
    (text, { at, end }) => text.slice(0, at) + ' '.repeat(end - at) + text.slice(end),
    said.text,
  )
  const plain = framesIn(others, wordsOf[said.scene.language], 'thing').reduce(
    (text, { at, end }) => text.slice(0, at) + ' '.repeat(end - at) + text.slice(end),
    others,
  )
  // "it sounds like a bad waltz" asks for no other style
  const compared = said.has('not', 'drop', 'less') ? undefined : said.find('bad')
  // "add the night in Mike's garage"
  const isOfStory =
    said.has('add', 'belongs', 'forgot') && said.content.split(' ').length > LONGEST_GENRE
  const genres = (isOfStory ? [] : genresIn(said.full(plain))).filter(
    ({ at }) => !compared || compared.at > at,
  )
  const bare = said.find('bare')
  // "no electronic music", which Arabic says as "no music electronic"
  const isOfStyle = genres.some(({ at }) => bare && at >= bare.end && at - bare.end < 4)
  for (const { at, ...genre } of genres) {
    if (isOfStyle || isRefused({ at, ...genre }, said))
      changes.push({ kind: 'notStyle', style: genre.style, said: genre.said })
    else changes.push({ kind: 'style', ...genre })
  }
  // "begin a cappella, and let the band come in later"
  const start = said.find('opening')
  if (bare && start) changes.push({ kind: 'instrument', name: said.between(start.at, bare.end) })
  else if (bare && !isOfStyle) changes.push({ kind: 'only', names: [bare.text] })
  const voice = voiceIn(said)
  if (voice) changes.push({ kind: 'voice', voice })
  for (const timbre of said.all('timbre').filter((one) => !isGone(one, said))) {
    const name = talkIn(said.scene.language).voiceLike(nameOf(timbre).toLowerCase())
    changes.push({ kind: 'instrument', name })
  }
  // "only the backing track is boring"
  const isOther = said.has('change', 'other', 'others', 'bad', 'boring', 'startOver')
  if (changes.length === 0 && said.has('style') && isOther && said.places.length === 0)
    changes.push({ kind: 'otherStyle' })
  return changes.length > 0 ? changes : undefined
}

/** "A song for a little girl", "about an old man". */
function isListener({ at, text }: Found, said: Said): boolean {
  const isAsked = said
    .all('ask', 'newSong', 'about', 'cheesy', 'bad', 'boring', 'too') // "too hard for a child"
    .some((one) => one.at < at)
  const voices = listOf(wordsOf[said.scene.language].voice)
  return isAsked && !said.has('voice') && !voices.some((one) => folded(text).includes(folded(one)))
}

const voices: Partial<Record<Found['sign'], VoiceName>> = {
  ...{ man: 'man', woman: 'woman', child: 'children' },
  ...{ choir: 'choir', duet: 'duet', whisper: 'hummed' },
}

/** The singers that a clause asks for. */
function voiceIn(said: Said): VoiceName | undefined {
  // "she isn't a boy"
  if (said.signs[0]?.sign === 'person' && said.has('not') && !said.has('voice')) return undefined
  if (said.has('wordless')) return 'nobody'
  // "could you name the kids?"
  if (said.has('name') && !said.has('voice')) return undefined
  const singers = said.signs.filter((one) => voices[one.sign] && !isListener(one, said))
  const wanted = singers.filter((one) => !isGone(one, said)).map(({ sign }) => voices[sign]!)
  if (wanted.includes('man') && wanted.includes('woman')) return 'duet'
  const [refused] = singers
  if (wanted.length > 0 || !refused) return wanted.at(-1)
  // "no female voice"
  return refused.sign === 'woman' ? 'man' : refused.sign === 'man' ? 'woman' : 'alone'
}

/** "The chorus as a duet", "the second verse should be sung by a woman". */
export const singer: Rule = (said) => {
  const [place, other] = said.places
  const isOfWords = said.has(
    'add',
    'drop',
    'other',
    'rhyme',
    'word',
    'title',
    'name',
    'repeat',
    'view',
  )
  const isOpen = !said.has('bad', 'good') && said.places.every(({ quote }) => !quote)
  if (!place || isOfWords || !isOpen || said.fresh.length > 0) return undefined
  const voice = voiceIn(said)
  if (!voice) return undefined
  // "the last line should say good night old girl"
  if (place.line !== undefined && said.has('to') && !said.has('voice')) return undefined
  const isPart = place.part && place.line === undefined && !other
  return [{ kind: 'voice', voice, ...(isPart ? { place } : {}) }]
}

/** Signs that take an instrument away, and signs that let it play. */
const takes: ReadonlySet<Found['sign']> = new Set<Sign>([
  ...([
    'drop',
    'not',
    'less',
    'instead',
    'bad',
    'except',
    'too',
    'boring',
    'cheesy',
    'cold',
  ] as const),
])
const gives: ReadonlySet<Found['sign']> = new Set<Sign>([
  ...(['add', 'want', 'more', 'only', 'belongs', 'to', 'rather', 'other'] as const),
])

/** "No rap", "rap is awful", but not "rap, without swearing". */
const isRefused = (genre: Genre, said: Said): boolean =>
  said.all('not', 'less', 'drop', 'bad').some(({ at, end }) => {
    const behind = said.between(end)
    const isTakenBack = said.signs.some(
      (one) => gives.has(one.sign) && one.at > at && one.at < genre.at,
    )
    return (
      (at < genre.at && !isTakenBack) ||
      (at > genre.at && (!behind || said.find('it')?.text === behind))
    )
  })

/** Tells whether the nearest order in front of an instrument, or else behind it, takes it away. */
function isGone(instrument: Found, said: Said): boolean {
  const orders = said.signs.filter(({ sign }) => takes.has(sign) || gives.has(sign))
  const nearest = orders.findLast(({ at }) => at < instrument.at)
  const next = orders.find(({ at }) => at > instrument.at)
  if (nearest && takes.has(nearest.sign)) return true
  // in "with bells and without drums", only the drums go
  const isOfOther =
    !!next &&
    said
      .all('instrument')
      .some(({ at }) => at >= next.end && /^ (?:\p{L}+ )?$/u.test(said.text.slice(next.end, at)))
  const isTaken =
    !!next &&
    !isOfOther &&
    takes.has(next.sign) &&
    next.sign !== 'instead' &&
    next.sign !== 'except'
  return isTaken && (!nearest || nearest.sign === 'want')
}
