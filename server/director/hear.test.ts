import { expect, it } from 'vitest'
import { languageOf } from '../agent/listen'
import { wishesIn } from './hear'

const sea = { kind: 'place', place: { name: 'the sea', scene: 'wave' } }
const nobody = { kind: 'people', isWanted: false }
const night = { kind: 'hour', hour: 'night' }

it.each([
  ['At night, and no people', [night, nobody]],
  ['by the sea instead', [sea]],
  ['slower', [{ kind: 'slower' }]],
  ['no people', [nobody]],
  ['without the last shot', [{ kind: 'drop', shot: -1 }]],
  ['Drop shot 3, and make it quicker', [{ kind: 'faster' }, { kind: 'drop', shot: 2 }]],
  ['Can we see nobody, in daylight?', [{ kind: 'hour', hour: 'day' }, nobody]],
  ['晚上，不要人物', [night, nobody]],
  ['去掉最后一个镜头', [{ kind: 'drop', shot: -1 }]],
  ['换到海边', [{ kind: 'place', place: { name: '海边', scene: 'tide' } }]],
  ['Lieber nachts, ohne Menschen', [night, nobody]],
  ['My grandmother sells bread in the market and sings all day', []],
  ['What a lovely plan', []],
])('hears in "%s" what is wanted', (text, wishes) => {
  expect(wishesIn(text, languageOf(text))).toEqual(wishes)
})
