import type { Texts } from '../texts'
import { common } from './common'
import { days } from './days'
import { near } from './near'
import { partings } from './partings'
import { ways } from './ways'

export const english: Texts = {
  ...common,
  themes: { ...near, ...days, ...ways, ...partings },
}
