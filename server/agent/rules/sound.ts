/** Finds wishes for the sound. */
import type { Change } from '../changes'
import { type Genre, genresIn } from '../genres'
import { wordsOf } from '../hearing/clauses'
import { Said } from '../hearing/said'
import { bareSign, folded, type Found, listOf, type Sign } from '../hearing/signs'
import type { Rule } from './rule'

/** Instruments, styles, voices and tempo. */
export const sound: Rule = (said) => {
  const changes: Change[] = []
  const nameOf = (one: Found) => bareSign(one, wordsOf[said.scene.language])
  if (said.isStatement) return undefined
  const bpm = /(\d{2,3})\s*bpm|bpm\D{0,8}(\d{2,3})/i.exec(folded(said.text))
  const isTempo = said.has('tempo', 'fast', 'slow')
  const beats = Number(bpm?.[1] ?? bpm?.[2] ?? (isTempo ? said.all('number').at(-1)?.value : 0))
  if (beats >= 40 && beats <= 220) changes.push({ kind: 'tempo', tempo: beats })
  const instruments = said.all('instrument')
  const lead = said.all('to').at(-1)
  const isReplaced =
    said.has('swap', 'change') && lead && instruments.some(({ at }) => at < lead.at)
  const gone = instruments.filter((one) => (isReplaced ? one.at < lead.at : isGone(one, said)))
  const played = instruments.filter((one) => !gone.includes(one))
  if (said.has('only') && played.length > 0)
    changes.push({ kind: 'only', names: played.map(nameOf) })
  else changes.push(...played.map((one): Change => ({ kind: 'instrument', name: nameOf(one) })))
  changes.push(...gone.map((one): Change => ({ kind: 'silent', name: nameOf(one) })))
  const others = instruments.reduce(
    (text, { at, end }) => text.slice(0, at) + ' '.repeat(end - at) + text.slice(end),
    said.text,
  )
  for (const { at, ...genre } of genresIn(said.full(others))) {
    if (isRefused({ at, ...genre }, said))
      changes.push({ kind: 'notStyle', style: genre.style, said: genre.said })
    else changes.push({ kind: 'style', ...genre })
  }
  const bare = said.find('bare')
  if (bare) changes.push({ kind: 'only', names: [bare.text] })
  const singers = said
    .all('man', 'woman', 'child', 'choir', 'duet', 'whisper')
    .filter((one) => !isListener(one, said))
  const singer = singers.findLast((one) => !isGone(one, said))
  if (said.has('wordless')) changes.push({ kind: 'voice', voice: 'nobody' })
  else if (singer) {
    const voice = {
      ...{
        man: 'man',
        woman: 'woman',
        child: 'children',
        choir: 'choir',
        duet: 'duet',
        whisper: 'hummed',
      },
    }[singer.sign as 'man'] as 'man'
    changes.push({ kind: 'voice', voice })
  } else if (singers.length > 0) {
    // "no female voice"
    const others = { woman: 'man', man: 'woman' } as const
    const { sign } = singers[0]!
    changes.push({ kind: 'voice', voice: sign in others ? others[sign as 'man'] : 'alone' })
  }
  return changes.length > 0 ? changes : undefined
}

/** "A song for a little girl", "about an old man". */
function isListener({ at, text }: Found, said: Said): boolean {
  const isAsked = said.all('ask', 'newSong', 'about').some((one) => one.at < at)
  const voices = listOf(wordsOf[said.scene.language].voice)
  return isAsked && !said.has('voice') && !voices.some((one) => folded(text).includes(folded(one)))
}

/** Signs that take an instrument away, and signs that let it play. */
const takes: ReadonlySet<Found['sign']> = new Set<Sign>([
  ...(['drop', 'not', 'less', 'instead', 'bad', 'except', 'too'] as const),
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
  const isTaken =
    !!next && takes.has(next.sign) && next.sign !== 'instead' && next.sign !== 'except'
  return isTaken && (!nearest || nearest.sign === 'want')
}
