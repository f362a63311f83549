/*
 * Supplies eleven English songs as plain data, a smaller selection whose titles and authors all
 * occur in `songsEnglish` too, in the same relative order. The entries are written out again, not
 * taken from that list, so a change to the words of a song in one place does not reach the other.
 * Joining both lists would give each of these songs twice. As in the other song lists, the lyrics
 * stay raw text with header lines until `stanzasOf` splits them into stanzas for `inSingingOrder`.
 */
import type { SongText } from './songText'

/**
 * Each entry picks this up through the shorthand `language,`, so the constant must keep the name
 * of the `SongText` field. Its value labels all eleven songs at once; a song in another language
 * needs its own `language: '…'` instead of a change here. It has to stand above the array, because
 * the array is built while the module loads, and reading a `const` before its declaration throws a
 * ReferenceError. It is not exported, so the constant of the same name in `songsEnglish.ts` is
 * independent.
 */
const language = 'en'

/**
 * Two entries carry a flag: 'Cold Hands' is private and 'Birthday, but Honest' is untimed. The
 * flags have the type `true`, so an ordinary song leaves them out; `false` would not compile.
 * 'Porch Light' and 'Tin Roof, July' end in a two-line bridge, the other nine are verse, chorus,
 * verse. For a song with a bridge, `inSingingOrder` gives verse, chorus, verse, chorus, bridge,
 * chorus, chorus: 4 stanzas become 7, and 14 lines become 26. The repeated chorus is one and the
 * same object each time, so changing it in one position changes it in all four.
 */
export const songsAtHome: SongText[] = [
  {
    by: 'ines',
    title: 'Porch Light',
    language,
    style: 'folk',
    sound: 'Warm folk, fingerpicked guitar',
    tags: ['folk', 'guitar', 'warm'],
    mood: 'A goodbye that leaves the light on',
    scene: 'house',
    lyrics: `verse
      The boxes took the hallway,
      the hallway took the day,
      you wrote our street on cardboard
      as if it moved away.
      chorus
      Leave the porch light on for me,
      I’ll be the one who’s late,
      with salt still drying in my hair
      and your key beneath the gate.
      verse
      There’s a hill there like a staircase,
      a tram that learns to climb,
      you’ll hang your coat by windows
      an hour ahead of mine.
      bridge
      And if the bulb burns out one night,
      I know the path by heart.`,
  },
  {
    by: 'noor',
    title: 'Tin Roof, July',
    language,
    style: 'indie',
    sound: 'Bright indie, handclaps, tin percussion',
    tags: ['indie', 'heat'],
    mood: 'Too hot to lie',
    scene: 'roof',
    lyrics: `verse
      The roof is keeping time again,
      it ticks when clouds go by,
      we hung the sheets like sails up here
      and sailed out of July.
      chorus
      Tin roof, tin roof, hold the heat,
      hold the two of us,
      the whole town’s sleeping at its feet
      behind a veil of dust.
      verse
      You said that you were leaving
      the way you’d say it’s noon,
      I laughed and passed the water
      and then I heard it, too.
      bridge
      One drop, then two, then all of it.
      Nobody ran inside.`,
  },
  {
    by: 'noor',
    title: 'Cold Hands',
    language,
    style: 'ballad',
    sound: 'Quiet piano, close voice',
    tags: ['piano', 'winter'],
    mood: 'Not finished, not for everyone',
    scene: 'snow',
    isPrivate: true,
    lyrics: `verse
      You always had the cold hands,
      I always had the coat,
      we met there in the pocket
      and neither of us spoke.
      chorus
      Now winter has an inside
      that only I can find,
      one glove for every season
      and yours are not with mine.
      verse
      I kept the tram receipt there,
      a mint, a piece of string,
      the small museum of a year
      that didn’t change a thing.`,
  },
  {
    by: 'noor',
    title: 'Garden at Five',
    language,
    style: 'bossa',
    sound: 'Soft bossa, nylon guitar, birds',
    tags: ['bossa', 'morning'],
    mood: 'Dew, and nobody awake',
    scene: 'leaves',
    lyrics: `verse
      The mint has crossed the pathway,
      the beans have found the wall,
      my father’s in his slippers
      conducting them all.
      chorus
      Garden at five, before the street,
      before the kettle’s song,
      the day is still a folded sheet
      and nothing has gone wrong.
      verse
      He talks to the tomatoes
      about the price of bread,
      they lean a little closer
      to hear what he has said.`,
  },
  {
    by: 'ines',
    title: 'Orange Peel',
    language,
    style: 'bossa',
    sound: 'Bossa nova, whispered, brushed drums',
    tags: ['bossa'],
    mood: 'One long ribbon, no breaks',
    scene: 'fruit',
    lyrics: `verse
      You peel it in one ribbon,
      you never let it tear,
      and all the way down Tuesday
      there’s orange in the air.
      chorus
      Take your time, take your time,
      the knife knows where to go,
      the sweetest part of anything
      is when you do it slow.
      verse
      I’ve eaten in a hurry,
      I’ve loved that way as well,
      with juice on all my papers
      and nothing left to smell.`,
  },
  {
    by: 'ravi',
    title: 'A Cat Who Hates Mondays',
    language,
    style: 'city',
    sound: 'Playful city pop, slap bass',
    tags: ['funny', 'citypop'],
    mood: 'Unimpressed, but dancing',
    scene: 'cat',
    lyrics: `verse
      Alarm goes off at seven,
      he knocks it off the shelf,
      he’s read my whole agenda
      and kept it to himself.
      chorus
      He’s a cat who hates Mondays,
      he’s sitting on my tie,
      he’s never had a meeting
      and he’s never wondered why.
      verse
      I told him of the deadline,
      I showed him on the chart,
      he put one paw on send, and now
      my boss has said I’m smart.`,
  },
  {
    by: 'clara',
    title: 'First Snow',
    language,
    style: 'ballad',
    sound: 'Felt piano and strings, very slow',
    tags: ['piano', 'snow'],
    mood: 'The street holds its breath',
    scene: 'peaks',
    lyrics: `verse
      It came without a signal,
      it came without a sound,
      the bins wore little bishops’ hats,
      the cars could not be found.
      chorus
      First snow, and no one’s late today,
      the clocks have lost their place,
      you’re standing in the doorway
      with the morning on your face.
      verse
      We drew a line with footprints
      from your house up to mine,
      by noon the sun had read it
      and rubbed out every sign.`,
  },
  {
    by: 'ines',
    title: 'Two Spoons',
    language,
    style: 'waltz',
    sound: 'Kitchen waltz, piano and accordion',
    tags: ['waltz', 'love'],
    mood: 'The smallest household',
    scene: 'cup',
    lyrics: `verse
      Two spoons in the drawer, one pan on the wall,
      a chair with a limp from the street,
      we painted the kitchen the colour of toast
      and wore half of it home on our feet.
      chorus
      One, two, three, mind the cat,
      one, two, three, mind the door,
      there’s just enough room to go round the table
      and nobody needs any more.
      verse
      The neighbours have silver, the neighbours have guests,
      we’ve sugar in yesterday’s jar,
      I stir yours to the left and you stir mine to the right,
      and that’s how I know where we are.`,
  },
  {
    by: 'ravi',
    title: 'Satellite Mother',
    language,
    style: 'synthwave',
    sound: 'Synthwave, slow arpeggios, wide pads',
    tags: ['synthwave', 'family'],
    mood: 'A call that takes three seconds to arrive',
    scene: 'planet',
    lyrics: `verse
      Your face comes in by pieces,
      the smile before the eyes,
      you ask me have I eaten
      from the far side of the skies.
      chorus
      Satellite mother, circle me slow,
      three seconds late is still hello,
      I’ll leave the line open, you leave it too,
      the whole night is only the distance to you.
      verse
      You show me the new curtains,
      you show me how it rained,
      we talk about the neighbours
      so nothing is explained.`,
  },
  {
    by: 'chidi',
    title: 'Grandmother’s Radio',
    language,
    style: 'house',
    sound: 'Warm house, highlife guitar sample',
    tags: ['house', 'highlife'],
    mood: 'Sunday rice, volume nine',
    scene: 'radio',
    lyrics: `verse
      It only has one station,
      it’s held with kitchen tape,
      she says that it was dancing
      before I had a shape.
      chorus
      Turn it up, grandmother’s radio,
      the whole street wants to know,
      move the chairs, move the table,
      let the Sunday overflow.
      verse
      She’s ninety in the doorway,
      she’s twenty on the floor,
      she’s showing me the footwork
      they wore out in sixty-four.`,
  },
  {
    by: 'noor',
    title: 'Birthday, but Honest',
    language,
    style: 'city',
    sound: 'Dry-witted pop, handclaps',
    tags: ['birthday', 'pop'],
    mood: 'Cake first, feelings later',
    scene: 'candle',
    isUntimed: true,
    lyrics: `verse
      I’d like to thank the people
      who remembered with a nudge,
      I’d like to thank the cake as well,
      the cake has never judged.
      chorus
      Happy birthday, but honest:
      I don’t feel any wise,
      I still can’t fold a fitted sheet
      or look you in the eyes.
      verse
      I wished for what I wished for
      the year I turned nineteen,
      it’s sitting right across from me
      and eating my ice cream.`,
  },
]
