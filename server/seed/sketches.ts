/** The demo account's sketches: short tunes without words. */
import type { SceneName } from '../media/scenes'
import type { StyleName } from '../media/styles'

/**
 * Forty distinct titles, with no style, scene or tag of their own. Two of them, the 8th and the
 * 36th, are far longer than the rest, so a layout that shows this list meets both one-word and
 * sentence-long titles. 'Orange peel' differs from the song 'Orange Peel' only in its capital
 * letter, so a lookup that ignores case would match both.
 */
export const sketchTitles = [
  'Hum for the stairwell',
  'Kettle in G',
  'Two chords and a cat',
  'Bus window, third row',
  'Tuesday, almost',
  'What the fridge sings',
  'Rain check',
  'Left glove, still waiting on the fence where the tram turned',
  'Sketch with a door in it',
  'Balcony, no wind',
  'Half a lullaby',
  'The neighbour’s piano',
  'Elevator up',
  'Elevator down',
  'Lemon tree, take one',
  'Before the coffee',
  'After the coffee',
  'Ferry timetable',
  'A tune for folding shirts',
  'Seven steps to the sea',
  'Static between stations',
  'Long way to the bakery',
  'Paper boat',
  'Olive pits',
  'Streetlight, flickering',
  'The quiet half of the orchestra',
  'Umbrella left behind',
  'Sunday with the windows open',
  'Postcard without a stamp',
  'Low battery',
  'Goat on the hill',
  'Slow dance for two chairs',
  'Night bus 12',
  'Knocking on wood',
  'Swallows, maybe',
  'The last page of the notebook, kept for a long rainy evening',
  'Moth',
  'Orange peel',
  'Small hours',
  'Marbles',
]

/** Songs in the recycle bin, the last deleted one first. */
export const discarded = [
  { title: 'Too many violins', hoursLeft: 6 * 24 - 1 },
  { title: 'Ringtone, forgive me', hoursLeft: 4.8 },
  { title: 'Draft of a draft', hoursLeft: 1 / 3 },
]

/**
 * Seven looks stand against forty titles, so looks have to repeat if each title is to get one:
 * counting with index % 7, the title at index 7 would be back at 'lofi'. The tag is written out
 * because it does not always equal the style: 'ballad' is tagged 'piano', 'folk' 'guitar' and
 * 'city' 'groove'. The annotation makes the compiler check style and scene against their name
 * types, while a tag may be any string.
 */
export const sketchLooks: { style: StyleName; scene: SceneName; tag: string }[] = [
  { style: 'lofi', scene: 'cup', tag: 'lofi' },
  { style: 'oud', scene: 'dune', tag: 'oud' },
  { style: 'ambient', scene: 'hills', tag: 'ambient' },
  { style: 'ballad', scene: 'keys', tag: 'piano' },
  { style: 'folk', scene: 'cactus', tag: 'guitar' },
  { style: 'waltz', scene: 'stairs', tag: 'waltz' },
  { style: 'city', scene: 'record', tag: 'groove' },
]
