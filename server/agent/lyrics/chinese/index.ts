/**
 * Chinese texts. The lines of a stanza are about equally long, and mostly rhyme. The person that a song is about is "你",
 * never "他" or "她".
 */
import type { Texts } from '../texts'
import { common } from './common'
import { days } from './days'
import { heart } from './heart'
import { near } from './near'
import { partings } from './partings'

export const chinese: Texts = { ...common, themes: { ...near, ...days, ...partings, ...heart } }
