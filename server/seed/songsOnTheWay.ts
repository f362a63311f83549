/*
 * Holds eleven English songs in the same shape as the European ones, ready to be joined with them
 * or read on their own. One constant supplies the language for the whole list, so an entry here
 * differs from its neighbours only in its own content. The lyrics carry their structure inside the
 * text: a line with just a section name opens a section, and the lines after it belong to that
 * section until the next name. Nothing is computed or checked while the module loads, so a mistake
 * in the words or in a writer's key shows up only where the list is used.
 */
import type { SongText } from './songText'

/**
 * Each entry picks this up through the shorthand `language,`, so a song in another language would
 * need its own `language: '...'` or a place in another list; changing the value here relabels all
 * eleven songs at once. `const` matters as well: it keeps the narrow type 'en', where `let` would
 * widen it to string.
 */
const language = 'en'

/**
 * Sections do not follow one fixed pattern: each song has verse, chorus, verse, and three of them,
 * 'Low Tide Radio', 'Paper Boats' and 'Night Shift Angels', close with a bridge of two lines
 * instead of four. Section names can be told from sung words only by comparing the whole trimmed
 * line: 'The Last Tram Home' has the line "The driver hums the chorus", which a search for the
 * word "chorus" would wrongly take for a heading. Writers repeat and are not tied to a language,
 * as clara has German songs elsewhere and English ones here, so `by` alone identifies no song.
 */
export const songsOnTheWay: SongText[] = [
  {
    by: 'teo',
    title: 'Low Tide Radio',
    language,
    style: 'indie',
    sound: 'Indie pop, jangly guitars, sunburnt chorus',
    tags: ['indie', 'summer'],
    mood: 'Salt, static and nowhere to be',
    scene: 'tide',
    lyrics: `verse
      We left the van doors open,
      the antenna made of wire,
      some station out of Tangier
      was singing through the fryer.
      chorus
      Low tide radio, turn it up,
      the sea has gone to bed,
      half the words are only static,
      I’ll sing the other half instead.
      verse
      You danced in rubber sandals
      on the ribs of an old boat,
      the signal came and left us
      in the middle of a note.
      bridge
      Nobody knows this song but us,
      and one man in Tangier.`,
  },
  {
    by: 'ravi',
    title: 'Monsoon Kid',
    language,
    style: 'lofi',
    sound: 'Lo-fi, dusty keys, rain on the window',
    tags: ['lofi', 'rain'],
    mood: 'Homework weather',
    scene: 'umbrella',
    lyrics: `verse
      School shoes on the gas stove,
      steam on every pane,
      my mother reads the paper
      out loud against the rain.
      chorus
      Monsoon kid, don’t dry off yet,
      the street is still a river,
      we’ve got one yellow umbrella
      and nothing to deliver.
      verse
      The power went at seven,
      the whole block learned to hum,
      we counted out the seconds
      between the flash and drum.`,
  },
  {
    by: 'studio',
    title: 'Write one for the moon',
    language,
    style: 'waltz',
    sound: 'Lantern waltz, small choir',
    tags: ['midautumn', 'family'],
    mood: 'A table with one more chair',
    scene: 'lanterns',
    lyrics: `verse
      Set out the chairs in a circle,
      one for the friend who’s away,
      cut the cake into quarters,
      there’s always a bit that will stay.
      chorus
      So write one for the moon tonight,
      she’s heard all the others before,
      sing her the names of the people you miss
      and leave her a crack of the door.
      verse
      Grandfather hums and forgets it,
      the little ones finish the line,
      it’s older than all of the houses
      and still it is yours and is mine.`,
  },
  {
    by: 'clara',
    title: 'The Last Tram Home',
    language,
    style: 'lofi',
    sound: 'Late-night lo-fi, soft kick, vinyl',
    tags: ['lofi', 'night'],
    mood: 'Two seats, one window',
    scene: 'train',
    lyrics: `verse
      The driver hums the chorus
      to nobody at all,
      the city folds its umbrellas
      and leans against the wall.
      chorus
      Last tram home, don’t hurry now,
      there’s no one at the end,
      I’ll share my window with the girl
      the window likes to lend.
      verse
      We pass the closed-up bakery,
      we pass the open sky,
      a man gets off with flowers
      and doesn’t tell us why.`,
  },
  {
    by: 'luz',
    title: 'Thank You, Mr. Okafor',
    language,
    style: 'folk',
    sound: 'Acoustic, classroom choir at the end',
    tags: ['folk', 'thanks'],
    mood: 'For the teacher who waited',
    scene: 'plane',
    lyrics: `verse
      I couldn’t read the blackboard,
      I read your face instead,
      you moved me to the front row
      and nothing more was said.
      chorus
      Thank you, Mr. Okafor,
      for the minute that you gave,
      thirty kids were shouting
      and you waited while I wrote my name.
      verse
      I’ve got a class in Cebu now,
      the same old squeaky floor,
      there’s one who won’t look up yet.
      I know what minutes are for.`,
  },
  {
    by: 'chidi',
    title: 'Paper Boats',
    language,
    style: 'folk',
    sound: 'Folk with thumb piano and warm bass',
    tags: ['folk', 'childhood'],
    mood: 'Small ships, big gutters',
    scene: 'boat',
    lyrics: `verse
      We folded up the letters
      the landlord used to send,
      a navy made of warnings
      went sailing round the bend.
      chorus
      Paper boats, paper boats,
      who said we couldn’t float?
      We had a river every time
      it rained on what they wrote.
      verse
      My brother was the captain,
      the drain was Singapore,
      he still sends me a postcard
      each time he goes ashore.
      bridge
      Fold it once for leaving,
      fold it twice for home.`,
  },
  {
    by: 'teo',
    title: 'Lighthouse Day Off',
    language,
    style: 'indie',
    sound: 'Jangle pop, whistled hook',
    tags: ['indie', 'sea'],
    mood: 'Someone else can shine',
    scene: 'lighthouse',
    lyrics: `verse
      I put a note up on the door,
      the gulls can sign for mail,
      I’ve turned this light for thirty years
      and never seen a whale.
      chorus
      It’s my day off, my day off,
      let the moon take the shift,
      I’m lying on my back out here
      and letting something drift.
      verse
      The ships all sent a message,
      they said, we’ll take it slow,
      you’ve been the one who stood there,
      now you be one who goes.`,
  },
  {
    by: 'clara',
    title: 'Borrowed Bicycle',
    language,
    style: 'city',
    sound: 'Breezy pop, bells, summer drums',
    tags: ['pop', 'summer'],
    mood: 'Downhill, no hands',
    scene: 'road',
    lyrics: `verse
      The saddle’s set for someone tall,
      the bell says someone’s name,
      I only meant to take it
      to the corner and back again.
      chorus
      On a borrowed bicycle
      all the lights turn green,
      I’ll bring it back with flowers on
      and tell you what I’ve seen.
      verse
      I’ve passed the baker’s daughter,
      I’ve passed the end of town,
      I’d love to bring it back to you
      but the road keeps going down.`,
  },
  {
    by: 'chidi',
    title: 'Night Shift Angels',
    language,
    style: 'city',
    sound: 'Soulful, warm keys, steady groove',
    tags: ['soul', 'night'],
    mood: 'For ward seven, 4 a.m.',
    scene: 'city',
    lyrics: `verse
      Rubber soles on linoleum,
      a whisper down the hall,
      she tucks the charts in one by one
      and listens to them all.
      chorus
      Night shift angels, wings pinned up,
      coffee in a paper cup,
      while the rest of us are dreaming
      someone’s keeping morning warm.
      verse
      She hums for Mr. Adeyemi,
      he used to lead a band,
      he’s got no words on Tuesdays
      but he’s drumming on her hand.
      bridge
      Six o’clock, the blinds go gold.
      Nobody got lost tonight.`,
  },
  {
    by: 'teo',
    title: 'Highway Nine',
    language,
    style: 'rock',
    sound: 'Driving rock, big guitars',
    tags: ['rock', 'road'],
    mood: 'Windows down, map in the river',
    scene: 'dune',
    lyrics: `verse
      You threw the map at the water,
      I threw the phone at the sky,
      the engine knew four chords by heart
      and we gave them all a try.
      chorus
      Highway Nine, don’t you run out on me,
      I’ve got half a tank and a melody,
      every town is a light that we leave behind,
      I’m not lost, I’m on Highway Nine.
      verse
      The diner girl said, where you from?
      You pointed at the door,
      she poured us both a second cup
      and didn’t ask for more.`,
  },
  {
    by: 'luz',
    title: 'Constellation Practice',
    language,
    style: 'ambient',
    sound: 'Dreamy, bells, slow pads',
    tags: ['ambient', 'sleep'],
    mood: 'Join the dots, then sleep',
    scene: 'tent',
    lyrics: `verse
      That one is a ladle,
      that one is a shoe,
      that one has no story yet,
      we’ll leave that one for you.
      chorus
      Close one eye, then the other,
      keep the line between,
      everything you’ve lost today
      is only small and green.
      verse
      The fire’s down to whispers,
      the tent is breathing slow,
      whoever named the brightest one
      had somewhere else to go.`,
  },
]
