/*
 * Supplies twenty-two English songs as plain data, among them the eleven that `songsAtHome` also
 * holds as separate entries. Nothing is computed here: the array is built once when the module
 * loads, and its lyrics are still single strings. `stanzasOf` turns such a string into stanzas,
 * and `inSingingOrder` then takes those stanzas, so the two steps only work in that order. The
 * lists do not line up by position, so a song has to be matched by title and author: 'Birthday,
 * but Honest' is the 21st entry here and the 11th there.
 */
import type { SongText } from './songText'

/**
 * All twenty-two entries share this value through the shorthand property. It is a string, which
 * cannot be changed in place, so giving one song another language later leaves the rest as they
 * are. Renaming the constant would break each entry, since the shorthand takes the field name from
 * it. Like its counterpart in `songsAtHome.ts`, it must be declared before the array that reads
 * it.
 */
const language = 'en'

/**
 * A header counts only when it fills the whole trimmed line: in 'The Last Tram Home', "The driver
 * hums the chorus" stays a sung line, while a line holding just "chorus" opens a stanza. Five
 * songs have a bridge, the others are verse, chorus, verse. A second, different chorus would not
 * replace the first: `inSingingOrder` treats it as another stanza and puts the first chorus after
 * it. Titles use the curly ’, which needs no escape in single quotes, so a search for
 * 'Grandmother’s Radio' must use it too. Only 'Cold Hands' carries a flag, `isPrivate`; 'Birthday,
 * but Honest' has `isUntimed` just in `songsAtHome`.
 */
export const songsEnglish: SongText[] = [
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
