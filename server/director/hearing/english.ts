/*
 * Supplies the English words and phrases behind the signs that `hear.ts` and `hearWords.ts` look
 * for. Each key is a sign, and its value is one string of entries parted by commas, so an entry
 * can't contain a comma itself. A message is turned into signs first, and the signs then become
 * wishes, answers or a yes. Moving an entry to another key therefore changes what the director
 * does, not just how a word is labelled: "sunset" under `dusk` asks for dusk, and under `daylight`
 * it would ask for day.
 */
import type { FilmWords } from './signs'

/**
 * Some entries stand under two keys on purpose of their use: "film it" is in `goOn` and in `set`,
 * so it can approve the plan or introduce a new place. `happy`, `sad`, `fast` and `slow` share
 * their names with qualities that `hear.ts` answers: happy gives day and sad gives night, which is
 * why "more light" and "less light" are here. `boring` has no such answer. For an open picture
 * request, "up to you" under `design` lets the director draw, while "not now" under `skip` leaves
 * the picture out.
 */
export const english: FilmWords = {
  dawn: 'early in the day, very early, dawn, daybreak, sunrise, first light, early morning, early mornings, early in the morning, morning, mornings, before anyone is up, before anyone is awake, before anyone wakes up, before anybody is up, before everyone is up, before everyone wakes up, before the others are up, breakfast, 4 am, 5 am, 6 am, 7 am',
  daylight:
    'daylight, broad daylight, by day, daytime, during the day, in the day, make it day, noon, midday, lunchtime, afternoon, afternoons, sunny, sunshine, full sun',
  dusk: 'be setting, is setting, about to set, sun setting, sun be setting, setting sun, sun sets, sun going down, sun goes down, dusk, sunset, sunsets, sundown, evening, evenings, golden hour, twilight, last light, nightfall',
  night:
    'night, nights, at night, at nighttime, nighttime, night time, tonight, midnight, after dark, in the dark, darkness, neon, moonlight, moonlit, starlight, 1 am, 2 am, 3 am',

  people:
    'everyone, everybody, all people, people, person, persons, human, humans, anybody, anyone, somebody, someone, actor, actors, actress, characters, faces',
  nobody:
    'nobody, no one, no-one, noone, empty of people, deserted, just the landscape, only the landscape, just landscape, only landscape, just landscapes, just scenery, only scenery, just the scenery, only the scenery, just nature, only nature, just the place, just places',
  lead: 'main character, main person, lead, lead role, leading role, main role, hero, heroine, protagonist, the star',

  hair: 'hair, haired, hairstyle, haircut',
  clothes:
    'coat, jacket, dress, shirt, t-shirt, clothes, clothing, outfit, sweater, jumper, hoodie, suit, raincoat, cardigan, wear, wears, wearing, dressed',
  glasses: 'glasses, spectacles, specs, sunglasses',
  beard: 'beard, bearded, moustache, mustache, stubble',
  longHair: 'long-haired',
  shortHair: 'short-haired, cropped, pixie cut, buzz cut',
  curls: 'curly, curls, curled, wavy, frizzy',
  bun: 'bun, ponytail, pony tail, tied up, tied back, pinned up, pinned-up, updo',
  bob: 'bob, chin-length, shoulder-length',
  black: 'black',
  brown: 'brown, brunette, chestnut',
  red: 'red, crimson, scarlet',
  blue: 'blue, navy',
  green: 'green',
  yellow: 'yellow, mustard',
  white: 'white, cream, beige',
  blond: 'blond, blonde, fair-haired',
  ginger: 'ginger, redhead, red-haired, auburn',
  grey: 'grey, gray, silver',

  film: 'film, films, movie, movies, video, videos, clip, clips, mv',
  shot: 'shot, shots, scene, scenes, frame, frames',
  cuts: 'cuts, edits, editing, cutting, camera moves, movement, action, motion',
  closer: 'closer, close-up, close up, close-ups, nearer, zoom in',
  wider:
    'wider, wide shot, farther, further, further away, further back, from afar, from a distance, zoom out',
  photo:
    'photo, photos, photograph, photographs, picture, pictures, pic, pics, image, images, selfie, selfies, snapshot',

  goOn: "film it, film this, film that, shoot it, start filming, start shooting, roll, roll it, rolling, make the film, make the video, make the movie, make the clip, film the next version, next version, draw it, draw them, draw this, go on, go ahead, continue, carry on, keep going, ^next, next step, proceed, let's go, lets go, let's do it, do it, do that, do this, looks right, look right, looks good, looks great, look good, look great, sounds good, they're right, that's right, that's it, exactly, ^ready, send it, i'm ready, like this, like that",
  design:
    'design, draw one, draw him, draw her, draw someone, draw somebody, make one up, make someone up, make somebody up, make it up, make him up, make her up, make up, invent, imagine, create one, create someone, use your imagination, you draw, you make, you do it, up to you, just draw, whoever, come up with',
  skip: "skip, pass, not now, later, without one, don't have one, don't have any, haven't got one, haven't got any, don't have it, no idea, without it, move on",
  at: 'next door, next door to, at, in, on, by, near, under, inside, outside, next to, beside, along, over, to, onto, into, around, down by, down at, up on, out on, out in, out at',
  set: 'what about, how about, set, film it, shoot it, move it, put it, take it, have it, do it, play, plays, happen, happens, take place, takes place, relocate, somewhere, go to, send them, location, place, background, backdrop, setting',

  // more words for the agent's signs
  kin: 'sisters, brothers, sons, daughters, grandparents, cousins, aunts, uncles, couple, friends, family, children',
  fast: 'exciting, +more exciting, thrilling, +more movement, +more action, +more happening, +more dynamic, dynamic, +more cuts, +snappy',
  slow: '+breathe, +let it breathe, +busy, +too busy, +too much going on, +calm down, +long takes, +dizzy, +headache, +jumpy, +too jumpy, +frantic, +too frantic, +nervous, +too nervous, +all over the place, +fewer cuts, +less cuts, +less jumpy, +longer shots, +longer pictures, +slow motion, +linger',
  boring: 'nothing happens, not much happens, static, sleepy',
  happy:
    '+more light, +not so dark, can barely see, can hardly see, can’t see anything, can’t see a thing',
  sad: '+less light, blinding, overexposed',
  drop: 'why is there, why are there, what’s with, what is with, take off, no more, away, vanish, disappear',
  other: 'other',
  others:
    'other versions, another version, other version, more versions, something less, anything less, something more, anything more, other ones, different ones, new ones, draw others, differently',
  more: 'show more of, show me more of, more of',
  want: 'if there was, if there were, would be nice, would be cool, would be perfect, would love, wouldn’t mind, i want, we want, i would like, i’d like, we would like, we’d like, i need, do a, do me a, create a, create, film me, shoot me',
  about: 'of, where, in which, showing, which shows, that shows',
  belongs: 'the one in it, the one in the video, the one in the film, play the part, act in it',
  vague:
    'fav, favourite, favorite, colour, colours, color, colors, mood, moods, style, styles, story, stories, character, characters, audio, music, music videos, direction, directions, early, late, comedy, drama, horror, thriller, middle, end, side, top, bottom, feeling, vibe, vibes, idk, dunno',
  trade: 'diver',
  elsewhere:
    'somewhere else, elsewhere, another place, a different place, different place, different location, another location, other place, new location',
  forgot: 'i miss, i’m missing, there’s no',
}
