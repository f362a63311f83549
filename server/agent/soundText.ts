/** Writes and changes the description of a song's sound: style, instruments, voice and tempo, in this order. */
import type { LyricsDraft } from '@/utils/chat/types'
import type { SoundChange, VoiceName } from './changes'
import { genreIn } from './genres'
import { folded } from './hearing/signs'
import type { Mood } from './lyrics/texts'
import { type Feel, sounds, styleOf, tempoOf, usualTempo } from './sounds'
import { talkIn } from './talk/talk'
import type { Language } from './types'
import type { StyleName } from '../media/styles'

/**
 * The part of a draft that tells how a song sounds. `styles` is plain text, and changes work on
 * that text: `withSound` finds the style in it, splits it at its commas, drops or adds pieces, and
 * joins them again with the tempo last. A change never alters the given object, and one without
 * effect returns that same object.
 */
export type Sound = Pick<LyricsDraft, 'styles' | 'tags' | 'style_negative' | 'make_instrumental'>

/**
 * `piecesOf` must split at each of these commas, or a joined text could not be taken apart again.
 */
const commas: Record<Language, string> = { en: ', ', zh: '，', de: ', ', ar: '، ' }

const piecesOf = (styles = '') =>
  styles
    .split(/\s*[,，、،;；]\s*/u)
    .map((piece) => piece.trim())
    .filter(Boolean)

export function newSound(style: StyleName, voice: VoiceName, language: Language): Sound {
  const [, sound, ...tags] = sounds[style].words[language]
  const pieces = [sound, talkIn(language).marks[voice].sound, `${usualTempo(style)} bpm`]
  return { styles: pieces.filter(Boolean).join(commas[language]), tags }
}

/** Names of the same instrument in all languages. */
const families = [
  /guitar|gitarre|ukulele|吉他|尤克里里|غيتار|جيتار|قيتار/,
  /piano|klavier|keys\b|keyboard|tasten|钢琴|电钢|琴键|بيانو|مفاتيح/,
  /drum|percussion|brushes|beat|schlagzeug|trommel|besen|鼓|打击|节拍|طبل|طبول|درامز|ايقاع|دف/,
  /synth|pads|arpeggi|flächen|合成器|铺底|琶音|سينث|اربيجيو/,
  /string|violin|fiddle|cello|viola|streicher|geige|violine|bratsche|提琴|弦乐|كمان|كمنج|وتريات|تشيلو/,
  /organ\b|orgel|风琴|اورغن/,
  /\boud\b|乌德|عود/,
  /bass\b|贝斯|باص/,
  /clap|klatsch|拍手|تصفيق/,
  /accordion|akkordeon|手风琴|اكورديون/,
  /flute|flöte|笛|ناي|فلوت/,
  /trumpet|brass|horn|trompete|blas|bläser|posaune|号|铜管|بوق|ترومبيت/,
]

/** Tells whether a piece of a description is about an instrument or a style. */
function isAbout(piece: string, name: string): boolean {
  const [text, wanted] = [folded(piece), folded(name)]
  // Lets "ukulele" meet "fingerpicked guitar", as both belong to one family. Only the first family
  // that fits the name counts.
  const family = families.find((one) => one.test(wanted))
  return text.includes(wanted) || (!!family && family.test(text))
}

/**
 * A piece such as "300 bpm" is outside the range of `tempoOf`, so it is treated like any other
 * words.
 */
const isTempo = (piece: string) => tempoOf(piece) !== undefined

/** A style of its own for each instrument that plays alone. */
const alone: readonly (readonly [RegExp, StyleName])[] = [
  [families[0]!, 'folk'],
  [families[1]!, 'ballad'],
  [families[6]!, 'oud'],
]

export function withSound(sound: Sound, change: SoundChange, language: Language): Sound {
  const style = styleOf(sound.styles ?? '', sound.tags)
  const pieces = piecesOf(sound.styles)
  // Moves the first tempo to the end and drops further ones: "folk, 96 bpm, guitar" becomes "folk,
  // guitar, 96 bpm". `styles` comes last in the object, so `more` can't override it.
  const written = (next: readonly string[], more: Partial<Sound> = {}): Sound => {
    const tempo = next.find(isTempo)
    const others = next.filter((piece) => !isTempo(piece))
    return {
      ...sound,
      ...more,
      styles: [...others, ...(tempo ? [tempo] : [])].join(commas[language]),
    }
  }
  const tempo = tempoOf(sound.styles ?? '') ?? usualTempo(style)
  const atTempo = (bpm: number) =>
    written([...pieces.filter((piece) => !isTempo(piece)), `${bpm} bpm`])
  switch (change.kind) {
    case 'faster':
      // 100 becomes 112, and 170 would become 190 but stops at 180.
      return atTempo(Math.min(180, Math.round(tempo * 1.12)))
    case 'slower':
      // 100 becomes 89, and 58 would become 52 but stops at 54.
      return atTempo(Math.max(54, Math.round(tempo / 1.12)))
    case 'tempo':
      return atTempo(change.tempo)
    case 'style': {
      const { styles, tags } = newSound(change.style, 'alone', language)
      // Pieces of the old style's own sentence go, and others stay. From folk to waltz, "soft
      // brushes" disappears but an added "whispered" survives. The comparison is exact, so a
      // reworded piece stays too. The old tempo goes because the new style brings its own.
      const own = piecesOf(sounds[style].words[language][1])
      const kept = pieces.filter((piece) => !own.includes(piece) && !isTempo(piece))
      const fresh = [...(change.isNear ? [change.said] : []), ...piecesOf(styles)]
      return written([...fresh, ...kept], { tags })
    }
    case 'notStyle': {
      // Folk is the substitute, so refusing folk itself needs another one.
      const other = change.style === 'folk' ? 'indie' : 'folk'
      const isPlayed = style === change.style || pieces.some((piece) => isAbout(piece, change.said))
      if (!isPlayed) return sound
      const own = piecesOf(sounds[style].words[language][1])
      const isOfStyle = (piece: string) => genreIn(piece)?.style === change.style
      const left = pieces.filter(
        (piece) => !own.includes(piece) && !isAbout(piece, change.said) && !isOfStyle(piece),
      )
      const { styles, tags } = newSound(other, 'alone', language)
      return written([...piecesOf(styles), ...left.filter((piece) => !isTempo(piece))], { tags })
    }
    case 'instrument': {
      const name = language === 'ar' ? change.name.replace(/^(?:و|ب)?ال/, '') : change.name
      // Compares the name itself, not its family: "guitar" is found in "nylon guitar", but a
      // ukulele is still added beside it.
      const isThere = pieces.some((piece) => folded(piece).includes(folded(name)))
      return isThere
        ? sound
        : written([...pieces.filter((piece) => !isRefusal(piece, name, language)), name])
    }
    case 'silent': {
      const left = pieces.filter((piece) => !isAbout(piece, change.name))
      // Tags may be one string or a list, and `flat` makes a list of both.
      const tags = [sound.tags ?? []].flat().filter((tag) => !isAbout(tag, change.name))
      const isStyle = sounds[style].words[language].some((word) =>
        folded(word).includes(folded(change.name)),
      )
      // If only the tempo is left, the remaining tags describe the song: "piano, 80 bpm" with the
      // tag "slow" becomes "slow, 80 bpm" without the piano.
      const rest = left.some((piece) => !isTempo(piece)) ? left : [...tags, ...left]
      const refused = talkIn(language).without(change.name)
      return written(isStyle ? rest : [...rest, refused], {
        tags,
        style_negative: [...new Set([...piecesOf(sound.style_negative), change.name])].join(', '),
      })
    }
    case 'only': {
      // The rows of `alone` take their patterns from `families` by position, so reordering
      // `families` changes the styles found here. With guitar and piano together, the guitar's row
      // comes first and gives folk.
      const next = alone.find(([name]) => change.names.some((one) => name.test(folded(one))))?.[1]
      // Index 2 is the first tag, the style's own name. The set keeps "oud" from standing twice,
      // as style and as instrument.
      const tag = sounds[next ?? 'folk'].words[language][2]!
      const tags = [...new Set([tag, ...change.names])]
      return written([...tags, ...pieces.filter(isTempo)], { tags })
    }
    case 'otherStyle':
      return sound
    case 'voice': {
      const voices = new Set(Object.values(talkIn(language).marks).map((mark) => mark.sound))
      const mark = talkIn(language).marks[change.voice].sound
      // With a place, the mark joins the voices already named. Without one, it replaces them all.
      if (change.place) return pieces.includes(mark) ? sound : written([...pieces, mark])
      // The explicit undefined overwrites an earlier true when `written` spreads it, so a song
      // without a voice can get one again.
      const make_instrumental = change.voice === 'nobody' || undefined
      return written([...pieces.filter((piece) => !voices.has(piece)), mark], { make_instrumental })
    }
  }
}

const isRefusal = (piece: string, name: string, language: Language) =>
  folded(piece) === folded(talkIn(language).without(name))

/** The feeling that a mood needs, and those that spoil it. */
const feels: Partial<Record<Mood, { needs: Feel; spoils: readonly Feel[]; style: StyleName }>> = {
  happy: { needs: 'bright', spoils: ['sad'], style: 'indie' },
  funny: { needs: 'bright', spoils: ['sad'], style: 'city' },
  wild: { needs: 'loud', spoils: ['calm'], style: 'rock' },
  calm: { needs: 'calm', spoils: ['loud', 'dance'], style: 'folk' },
  sad: { needs: 'sad', spoils: ['dance'], style: 'ballad' },
}

/** Another style, if the present one speaks against a mood. */
export function styleFor(mood: Mood, { styles = '', tags }: Sound): StyleName | undefined {
  const feel = feels[mood]
  const { feel: present } = sounds[styleOf(styles, tags)]
  // Both conditions must hold. A sad mood moves city, which is danceable and not sad, to ballad,
  // but leaves synthwave, which is sad already. A wild mood leaves indie alone, as it is neither
  // loud nor calm.
  return feel && !present.includes(feel.needs) && present.some((one) => feel.spoils.includes(one))
    ? feel.style
    : undefined
}
