/** Two takes of a confirmed draft, each with its own tune, tempo and cover. */
import type { LyricsDraft } from '@/utils/chat/types'
import { languageOf } from '../agent/language'
import { themeOf } from '../agent/listen'
import { stanzasOfSheet } from '../agent/sheet'
import { styleOf, tempoOf, usualTempo } from '../agent/sounds'
import { tierLevelOf } from '../world/membership'
import type { Local } from '../local'
import { arrange, type Stanza } from '../media/arrangement'
import { scenesOfTheme } from '../media/coverIdeas'
import { coverColorOf } from '../media/covers'
import { privacyOf } from '../privacy'
import { pick, randomFrom } from '../random'
import { timelineOf } from '../world/timeline'
import type { Song } from '../world/types'
import { newId } from '../world/world'

/** The second take is played at another tempo, as if by another band. */
const TEMPO_STEP = 8

export interface SongOrder {
  sessionId: string
  userId: number
  draft: LyricsDraft
  /** The user's request for the song. */
  prompt: string
  /**
   * An instrumental gets no stanzas even if its draft has lyrics, which also leaves its words,
   * language and mood empty.
   */
  isInstrumental: boolean
  /** The number of the first take within its conversation. */
  firstVersion: number
}

export function makeSongs(local: Local, order: SongOrder): [Song, Song] {
  const ids = [newId(local.world), newId(local.world)] as const
  return [makeSong(local, order, ids[0], 0), makeSong(local, order, ids[1], 1)]
}

/** A line that describes the song: the one with its title, or the first of its chorus. */
function bestLineOf(stanzas: Stanza[], title = ''): string {
  // Without a chorus the first stanza stands in, and without stanzas the result is an empty
  // string.
  const chorus = stanzas.find(({ kind }) => kind === 'chorus') ?? stanzas[0]
  // A line that is exactly the title is passed over, as it would add nothing to it. Upper and
  // lower case don't matter, and an empty title matches no line.
  const named = stanzas
    .flatMap(({ lines }) => lines)
    .find((line) => title && line !== title && line.toLowerCase().includes(title.toLowerCase()))
  // One trailing comma or semicolon is cut, so "Rain on the road," becomes "Rain on the road".
  return (named ?? chorus?.lines[0] ?? '').replace(/[,，;；]$/u, '')
}

function makeSong(local: Local, order: SongOrder, id: number, take: 0 | 1): Song {
  const { draft, prompt, isInstrumental } = order
  const { styles = '', tags = [], lyrics = '' } = draft
  const stanzas = isInstrumental ? [] : stanzasOfSheet(lyrics)
  const words = stanzas.map(({ lines }) => lines.join('\n')).join('\n\n')
  const style = styleOf(styles, tags)
  // A tempo named in the styles comes before the usual one of the style. At 96, the first take is
  // played at 96 and the second at 104.
  const tempo = tempoOf(styles) ?? usualTempo(style)
  const arrangement = arrange(String(id), style, stanzas, tempo + take * TEMPO_STEP)
  const language = stanzas.length > 0 ? languageOf(words) : ''

  // The request, title and lyrics are searched together for a theme. If none is found, "road"
  // makes sure that there are scenes to pick from.
  const theme = themeOf(`${prompt} ${draft.title} ${words}`) ?? 'road'
  // The text has no take number in it, so both takes arrive at the same first scene. The second
  // take then picks among the others, which keeps the two covers apart. Adding the id here would
  // break that.
  const random = randomFrom(`cover ${order.sessionId} ${order.firstVersion} ${draft.title}`)
  const first = pick(random, scenesOfTheme[theme])
  const others = scenesOfTheme[theme].filter((name) => name !== first)
  const cover = { scene: take === 0 ? first : pick(random, others), variant: id % 3 }

  // A song whose owner can't be found stays private; otherwise the owner's privacy setting
  // decides.
  const owner = local.world.users.get(order.userId)
  // Tags given as one text are split at Western and Chinese commas, and empty parts are dropped:
  // "pop, folk，" gives two tags. Versions count on by take, so a first version of 3 gives 3 and 4.
  return {
    id,
    sessionId: order.sessionId,
    userId: order.userId,
    title: draft.title || draft.planName || '',
    language,
    style,
    styleText: styles,
    tags: Array.isArray(tags) ? tags : tags.split(/[,，、]\s*/).filter(Boolean),
    mood: bestLineOf(stanzas, draft.title),
    prompt,
    cover,
    coverUrl: `https://media.qova.example/covers/${id}.svg`,
    coverColor: coverColorOf(cover),
    lyrics: words,
    arrangement,
    createdAt: local.now(),
    generationVersion: order.firstVersion + take,
    likedBy: new Set(),
    otherLikes: 0,
    plays: 0,
    fullPlays: 0,
    shares: 0,
    countedPlays: new Set(),
    isPublic: owner !== undefined && privacyOf(owner).new_songs_public,
    allowRemix: true,
    allowDownload: true,
    madeAsMember: tierLevelOf(local, order.userId) > 0,
    timeline: { revisions: [timelineOf(arrangement, language, true)], current: 1 },
  }
}
