/*
 * Gives the director its English voice as a single object of type DirectorTalk. Much of the work
 * lies in articles, capitals and plurals: yours, sung and plain adapt a name to its sentence,
 * capital raises a phrase that opens one, and lines with counts choose between singular and
 * plural. Scene words carry their article and hour phrases their preposition, so templates can set
 * them side by side. Calls share no state. The method change uses yours and scenes through this,
 * so it must be called on the object.
 */
import { listed } from '../../agent/talk/english'
import { capital } from '../../agent/capital'
import type { DirectorTalk } from './talk'

/**
 * These phrases follow a place or a verb directly, as in "Past the sea at night" or "it’s set at
 * dusk now".
 */
const hours = {
  dawn: 'at first light',
  day: 'in daylight',
  dusk: 'at dusk',
  night: 'at night',
} as const

export const english: DirectorTalk = {
  scenes: {
    hills: 'the hills',
    dune: 'the desert',
    peaks: 'the mountains',
    tide: 'the shore',
    wave: 'the sea',
    lighthouse: 'the lighthouse',
    boat: 'the boat',
    road: 'the road',
    sunrays: 'the sun',
    planet: 'the stars',
    eclipse: 'the moon',
    house: 'the house',
    roof: 'the roof',
    window: 'the window',
    lanterns: 'the lanterns',
    umbrella: 'the rain',
    city: 'the city',
    train: 'the train',
    candle: 'the candle',
    cup: 'the kitchen table',
    tent: 'the forest',
    snow: 'the snow',
    stairs: 'the stairs',
    arches: 'the archway',
    leaves: 'the garden',
    leaf: 'the autumn leaves',
    fruit: 'the orchard',
    thread: 'the thread',
    balloon: 'the balloon',
    kite: 'the kite',
    plane: 'the plane',
    cat: 'the cat',
    fish: 'the fish',
    radio: 'the radio',
    record: 'the record player',
    keys: 'the piano',
    cactus: 'the cactus',
  },
  hours,
  // Speaks to the user about something of theirs. "My" and "our" are replaced throughout, so "my
  // dog and our cat" becomes "your dog and your cat", and then an article at the start becomes
  // definite: "a red kite" gives "the red kite". Both patterns match small letters only.
  yours: (name) => name.replace(/\b(my|our)\b/g, 'your').replace(/^an? /, 'the '),
  // Puts "the" before a bare noun, so "river" becomes "the river". A name stays as it is if it
  // begins with one of the listed words or a capital letter, or if it ends in s: "your dog",
  // "Anna" and "stars" are unchanged. The u flag is needed for \p{Lu}, which also knows capitals
  // beyond A to Z.
  sung: (name) => (/^(the|your|two|three) |^\p{Lu}|s$/u.test(name) ? name : `the ${name}`),
  // Unlike yours, this drops the owner: "my dog" becomes "the dog". Only the start of the name is
  // touched, and a name without such a word comes back unchanged.
  plain: (name) => name.replace(/^(my|our|a|an) /, 'the '),
  lead: 'the main character',
  asGiven: 'As in your picture',
  somebody: 'one person',
  nobody: 'the light',
  loudest: 'the loudest bar',
  quote: (line) => `“${line}”`,

  thinking: {
    idea: 'Listening to your part of the song…',
    reference: 'Watching it cut by cut…',
    picture: 'Looking at what you gave me…',
    plan: 'Going through the plan…',
  },
  // Scene words begin with a small "the", so the place needs a capital here: "The sea, at dusk".
  title: (place, hour) => `${capital(place)}, ${hours[hour]}`,
  promises: {
    calm: [
      ({ who, line }) => `Nothing moves but ${who}, until ${line}.`,
      ({ who, line }) => `Long, quiet looks at ${who}. The longest is for ${line}.`,
    ],
    steady: [
      ({ who, line }) => `Line by line closer to ${who}, as far as ${line}.`,
      ({ who, line }) => `Once around ${who}, and still at ${line}.`,
    ],
    quick: [
      ({ who, line }) => `Cut on the beat: glimpses of ${who}, until ${line}.`,
      ({ who, line }) => `Always a step behind ${who}, out of breath at ${line}.`,
    ],
  },
  // The name opens both the title and a sentence in the first pair, hence the two capitals. That
  // pair must stay first, since remake says the director would take the first.
  remakes: (who) => [
    [`${capital(who)} in front`, `Every cut and every move stays. ${capital(who)} takes the lead.`],
    ['Somebody new', 'The same moves with a face that nobody knows yet.'],
    ['Nobody at all', 'Only shapes and colours remain, in the rhythm of the original.'],
  ],
  shot({ place, hour, move, who, hasPrint }) {
    // Each entry ends so that a place can follow at once. The side of the camera move is lost on
    // purpose of the wording: left and right both give "Past".
    const way = { closer: 'Closer to', away: 'Back from', left: 'Past', right: 'Past' }[move]
    const front = who ? `, ${who} in front` : ''
    // For the sea at night, moving closer, with the cat in front and no picture, this gives
    // "Closer to the sea at night, the cat in front".
    return `${way} ${place} ${hours[hour]}${front}${hasPrint ? ', your picture in it' : ''}`
  },
  shotTitle: (number) => `Shot ${number}`,
  sameShot: (number, who) =>
    `Cut ${number} of your video, in flat colours${who ? `, ${who} in front` : ''}`,

  told: (place, song) =>
    `${capital(place)} and “${song}”: I can see that. Here are three ways to film it, and I’d take the first.`,
  asked: (line) =>
    `${line} won’t leave me alone. Here are three ways into it, and I’d take the first.`,
  others: 'Fair enough. I’ve walked around the song once more, and here are three others.',
  remake: (video) =>
    `I’ve watched “${video}” cut by cut, and the cuts can stay. What changes is who’s in it. I’d take the first.`,
  askWho: (title, who) =>
    `“${title}” it is. Now to ${who}: show me a photo, or let me design the part.`,
  // The full stop stands outside the condition, so the sentence closes properly with or without
  // the offer to draw.
  askFor: (name, canDraw) => `Good idea. Show me ${name}${canDraw ? ', or let me draw it' : ''}.`,
  askAgain: 'Do you have a photo, or shall I design it?',
  askSong: 'I’d love to film that. Which song is it for?',
  song: 'the song',
  seen: {
    face: 'That’s a face to remember. I see it from the front only, so the film will keep to that.',
    figure: 'That helps a lot. I can see the whole figure, so it will stay the same in every shot.',
    thing: 'That goes into the film, just as it is.',
  },
  soundKept: 'I’ve kept the sound with this film. For now the film plays the song alone.',
  designs: (names) =>
    `This is how I’d draw ${listed(names)}. If a word is off, change it now and the picture follows.`,
  drawing: 'I’m drawing. Give me a few seconds.',
  drawingFailed: 'One picture didn’t come out. Shall I draw it again?',
  review: 'Here they are. Do they look right to you?',
  restored: (name) => `The earlier picture of ${name} is back. Shall we keep it?`,
  // One shot is spelled out and any other count is a figure: 1 gives "One shot", 3 gives "3
  // shots". The rest of the sentence fits both, because "it" means the film.
  shots: (count, place, line) =>
    `${count === 1 ? 'One shot' : `${count} shots`}, cut where the song breathes. It opens on ${place} and comes closest at ${line}.`,
  sameShots: (count) =>
    `${count === 1 ? 'One shot' : `${count} shots`}, cut exactly where your video is cut.`,
  confirm: (seconds, music) =>
    `That’s ${seconds} seconds, with “${music}”. Everything is ready. Shall I film it?`,
  filming: 'Rolling! You can close the app. The film will be here when you’re back.',
  stillFilming: 'I’m still filming. You’ll find it here as soon as it’s done.',
  filmed: (music) => `Here it is, cut to “${music}”. Turn the sound up before you press play.`,
  // A single shot has its own sentence, as "that one" and the noun would be wrong for several.
  // With more, the numbers become strings for listed.
  shotFailed: (numbers) =>
    numbers.length === 1
      ? `Shot ${numbers[0]} didn’t come out. The others are safe, so only that one has to be filmed again.`
      : `Shots ${listed(numbers.map(String))} didn’t come out. The others are safe and won’t be filmed again.`,
  assemblyFailed:
    'All shots are there, but they wouldn’t come together. Try once more; nothing has to be filmed again.',
  unclear: 'I can change the place, the light, the pace and who’s in it.',
  kinds: {
    character: 'somebody you know',
    wardrobe: 'something to wear',
    object: 'something that matters',
    scene: 'a place you know',
    style: 'a picture with the right mood',
  },
  edited: (name) => `I changed “${name}”.`,
  taken: 'Got it. That’s how we’ll film it.',
  // The clauses from change fit in here after the colon, which is why they begin with small
  // letters and have no full stop.
  noted: (changes) => `Noted for the next version: ${listed(changes)}.`,
  moreOrFilm: 'Tell me more, or let me film it.',
  beyondMe: (order) => `${order} is more than I can do.`,
  givenStays: 'What you gave me stays as it is. Say “take the photo out”, and I’ll draw instead.',
  outdated: 'That belonged to an earlier plan. This is where we are now.',
  change(wish) {
    switch (wish.kind) {
      case 'hour':
        return `it’s set ${hours[wish.hour]} now`
      case 'slower':
        return 'each picture stays longer'
      case 'faster':
        return 'the cuts come faster'
      case 'people':
        // A name wins over isWanted, which matters only if nobody in particular was named.
        if (wish.who) return `${this.yours(wish.who)} is in it now`
        return wish.isWanted ? 'people are back in the picture' : 'there’s nobody in the picture'
      case 'place':
        // An empty name falls back to the scene word, so a nameless place with the scene "tent"
        // reads "we’ve moved to the forest".
        return `we’ve moved to ${wish.place.name || this.scenes[wish.place.scene]}`
      case 'without':
        // The article has to go after "no more": "the kite" becomes "no more kite". A name without
        // a leading "the" stays whole.
        return `no more ${wish.place.name.replace(/^the /, '')}`
      case 'with':
        return `${wish.place.name} is in it now`
      case 'elsewhere':
        // No clause belongs to this wish, so the text is empty.
        return ''
      case 'look':
        return `${wish.who} looks the way you said`
      case 'photo':
        return 'your picture is out of the film'
      case 'drop':
        return 'that shot is gone'
    }
  },
  changed: (changes) => `Done: ${listed(changes)}. Everything else stays as it was.`,
  sameAgain: 'It’s like that already, so I’ve left it alone.',
  cutsStay:
    'Places, light and cuts stay as they are in your video. I can change who’s in front, or leave everybody out.',
  pleased: 'That makes my day.',
  offSubject: 'I only know about films, so somebody else will have to answer that.',
  question: {
    sources: 'What’s the first thing you see when you hear this song?',
    directions: 'Which of the three comes closest?',
    designs: 'Shall I draw them like this?',
    review: 'Do the pictures look right to you?',
    shots: 'Shall we film it in this order?',
    confirm: 'Shall I start filming?',
    done: 'What would you change in the film?',
  },

  buttons: {
    // The label names the choice, and the second text says it as a sentence the user could have
    // spoken.
    take: (title) => [`Take “${title}”`, `Let’s take “${title}”.`],
    others: ['Other ideas', 'Show me other ideas.'],
    design: (name) => [
      'Design it for me',
      `Design ${name} for me and show me what it looks like first.`,
    ],
    upload: ['Upload a photo', 'I’ll give you a photo.'],
    choose: ['Choose from the asset library', 'I’ll choose something that I have.'],
    skip: ['Skip for now', 'Skip this and keep going.'],
    goOn: ['Continue creating', 'Go on with it.'],
    draw: ['Draw them', 'Yes, draw them.'],
    approveDesigns: ['They’re right', 'They’re right. Show me the shots.'],
    redraw: ['Draw others', 'Draw them differently.'],
    approveShots: ['Film it like this', 'Yes, film it like this.'],
    slower: ['Slower pictures', 'Slower, please.'],
    atNight: ['At night', 'At night, please.'],
    film: ['Make the film', 'Make the film.'],
    nextVersion: ['Film the next version', 'Film the next version with my changes.'],
  },
  fields: {
    name: 'Name',
    title: 'Title',
    idea: 'Idea',
    look: 'What it looks like',
    picture: 'What we see',
  },
}
