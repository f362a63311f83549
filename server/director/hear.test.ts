import { expect, it } from 'vitest'
import { languageOf } from '../agent/language'
import { wishesIn } from './hear'
import { describeLook, lookFrom, lookOf } from './looks'

const sea = { kind: 'place', place: { name: 'the sea', scene: 'wave' } }
const nobody = { kind: 'people', isWanted: false }
const night = { kind: 'hour', hour: 'night' }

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

it.each(['He has red hair and a beard', 'Make his hair red, with a beard'])(
  'gives a person red hair and a beard for "%s"',
  (words) => {
    const look = describeLook(lookFrom(words, lookOf('', 'anybody'), 'en'), 'en')
    expect(look).toMatch(/red hair.*a beard/)
  },
)
