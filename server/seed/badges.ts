/** The badges that can be earned. */
import type { MedalMotif } from '../media/medals'

export interface SeriesText {
  code: string
  name: string
  category: string
  description: string
  acquisition: 'milestone' | 'task' | 'event'
  motif: MedalMotif
  /** What is counted, and how much of it each level needs. */
  metric?: string
  thresholds?: number[]
  levels: { title: string; description: string }[]
  isSolid?: boolean
  startsOn?: string
  celebration?: { theme: string; kicker?: string; heading?: string; body?: string }
}

export const FESTIVAL = 'festival_mid_autumn_2026'
export const FIRST_WORDS = 'first_words'

export const seriesTexts: SeriesText[] = [
  {
    code: 'milestone_plays',
    name: 'Heard',
    category: 'plays',
    description: 'For songs that others keep coming back to',
    acquisition: 'milestone',
    motif: 'plays',
    metric: 'song_plays',
    thresholds: [1_000, 50_000, 1_000_000],
    isSolid: true,
    levels: [
      { title: 'First echo', description: 'Your songs have left the room' },
      { title: 'In the air', description: 'Somebody hums them on the way home' },
      { title: 'Everywhere', description: 'No street without one of them' },
    ],
  },
  {
    code: 'milestone_evidence',
    name: 'On record',
    category: 'evidence',
    description: 'For songs that are proved yours',
    acquisition: 'milestone',
    motif: 'proofs',
    metric: 'evidence_count',
    thresholds: [1, 10, 50],
    isSolid: true,
    levels: [
      { title: 'Signed', description: 'The first song that nobody can take away' },
      { title: 'Sealed', description: 'An album in safe hands' },
      { title: 'For good', description: 'A life’s work, written down' },
    ],
  },
  {
    code: 'first_songs',
    name: 'Songwriter',
    category: 'creation',
    description: 'For every song that got an ending',
    acquisition: 'milestone',
    motif: 'songs',
    metric: 'song_count',
    thresholds: [1, 5, 50],
    levels: [
      { title: 'First line', description: 'It began with a line' },
      { title: 'A handful', description: 'Enough for one evening' },
      { title: 'Songbook', description: 'Nobody calls it a phase any more' },
    ],
  },
  {
    code: 'days',
    name: 'Regular',
    category: 'active',
    description: 'For staying',
    acquisition: 'milestone',
    motif: 'days',
    metric: 'active_days',
    thresholds: [30, 100, 365],
    levels: [
      { title: 'A month', description: 'You know where the kettle is' },
      { title: 'A season', description: 'The chair by the window is yours' },
      { title: 'A year', description: 'Part of the house' },
    ],
  },
  {
    code: 'genres',
    name: 'Explorer',
    category: 'genre',
    description: 'For songs that sound like none before',
    acquisition: 'milestone',
    motif: 'genres',
    metric: 'style_count',
    thresholds: [3, 8, 12],
    levels: [
      { title: 'Curious', description: 'More than one shelf' },
      { title: 'Travelled', description: 'At home in eight styles' },
      { title: 'Borderless', description: 'The shop needs a new shelf' },
    ],
  },
  {
    code: FESTIVAL,
    name: 'Full moon',
    category: 'festival',
    description: 'For everybody who listened under the same moon',
    acquisition: 'event',
    motif: 'moon',
    isSolid: true,
    startsOn: '2026-09-25',
    levels: [{ title: 'Full moon 2026', description: 'One moon, many songs' }],
    celebration: {
      theme: 'mid_autumn',
      heading: 'The moon is yours',
      body: 'Whoever sang tonight, sang under the same moon as you.',
    },
  },
  {
    code: FIRST_WORDS,
    name: 'First words',
    category: 'festival',
    description: 'For the first comment below a song',
    acquisition: 'event',
    motif: 'words',
    levels: [{ title: 'First words', description: 'Somebody’s day is better now' }],
    celebration: {
      theme: 'festival',
      kicker: 'New badge',
      heading: 'Your first words',
    },
  },
  {
    code: 'task_company',
    name: 'Good company',
    category: 'task',
    description: 'For fifty hearts, words and new friends',
    acquisition: 'task',
    motif: 'company',
    levels: [{ title: 'Good company', description: 'It is warmer since you are here' }],
  },
]
