/*
 * Runs sentences in English, Chinese, German and Arabic through `languageOf` and `wishesIn` and
 * compares the wishes that come out. The first table expects whole objects, the second just a
 * short form, and in both the order of the wishes counts. The last test covers looks instead: it
 * turns words into a look and checks the description made from it.
 */
import { expect, it } from 'vitest'
import { languageOf } from '../agent/language'
import { type Wish, wishesIn } from './hear'
import { describeLook, lookFrom, lookOf } from './looks'

const sea = { kind: 'place', place: { name: 'the sea', scene: 'wave' } }
const nobody = { kind: 'people', isWanted: false }
const night = { kind: 'hour', hour: 'night' }

// Shots are counted from 0, so "shot 3" becomes 2, and -1 stands for the last one. Sentences with
// an empty list guard against false finds: a market in a story is no wish for a place.
it.each([
  ['At night, and no people', [night, nobody]],
  ['by the sea instead', [sea]],
  ['slower', [{ kind: 'slower' }]],
  ['It’s too short', [{ kind: 'slower' }]],
  ['slower please, and by the sea', [{ kind: 'slower' }, sea]],
  ['no people', [nobody]],
  ['without the last shot', [{ kind: 'drop', shot: -1 }]],
  ['Drop shot 3, and make it quicker', [{ kind: 'drop', shot: 2 }, { kind: 'faster' }]],
  ['Can we see nobody, in daylight?', [nobody, { kind: 'hour', hour: 'day' }]],
  ['晚上，不要人物', [night, nobody]],
  ['去掉最后一个镜头', [{ kind: 'drop', shot: -1 }]],
  ['换到海边', [{ kind: 'place', place: { name: '海边', scene: 'tide' } }]],
  ['Lieber nachts, ohne Menschen', [night, nobody]],
  ['My grandmother sells bread in the market and sings all day', []],
  ['Put my brother Tom in it', [{ kind: 'people', isWanted: true, who: 'Tom' }]],
  ['take the boat out', [{ kind: 'without', place: { name: 'the boat', scene: 'boat' } }]],
  ['Einstellung 2 weg', [{ kind: 'drop', shot: 1 }]],
  ['What a lovely plan', []],
])('finds the wishes in "%s"', (text, wishes) => {
  expect(wishesIn(text, languageOf(text))).toEqual(wishes)
})

/**
 * Drops names and shot numbers: a wish for a place with the scene `city` becomes "place city". A
 * missing field gives `false`, which the filter removes.
 */
const inShort = (wish: Wish) =>
  [wish.kind, 'hour' in wish && wish.hour, 'place' in wish && wish.place.scene]
    .filter(Boolean)
    .join(' ')

// Negation must stay with its own part of the sentence: the beach is refused, the city is still
// wanted.
it.each([
  ['not at the beach, in the city', 'without tide, place city'],
  ['instead of the ferry I want a train', 'place train'],
  ['The city is lovely, but it’s raining too much', 'without umbrella'],
  ['would be nice if there was a cat', 'with cat'],
  ['Her hair is too long, cut it short', 'look'],
  ['too dark', 'hour day'],
  ['This is boring', 'faster'],
  ['风格温暖一点，傍晚', 'hour dusk'],
  ['镜头切少一点，看得头晕', 'slower'],
  ['不要渡轮，换成火车', 'without boat, place train'],
  ['Die Schnitte sind mir zu hektisch', 'slower'],
  ['im Morgengrauen drehen, nicht nachts', 'hour dawn'],
  ['مو على الشاطئ، في المدينة', 'without tide, place city'],
  ['شيل المطر وخليه أبطأ', 'without umbrella, slower'],
])('hears in "%s": %s', (text, wishes) => {
  expect(wishesIn(text, languageOf(text)).map(inShort).join(', ')).toBe(wishes)
})

it.each(['He has red hair and a beard', 'Make his hair red, with a beard'])(
  'gives a person red hair and a beard for "%s"',
  (words) => {
    // The words are applied to the look that an empty description gives, so hair and beard must
    // come from the sentence or that starting look.
    const look = describeLook(lookFrom(words, lookOf('', 'anybody'), 'en'), 'en')
    expect(look).toMatch(/red hair.*a beard/)
  },
)
