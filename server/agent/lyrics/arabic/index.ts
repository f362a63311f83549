/**
 * Arabic texts, in light standard Arabic with a few vowel signs. Anybody can sing them to anybody:
 *
 * - No verb, adjective or pronoun shows whether the singer, the person addressed or a filled-in word is male or female.
 *   "You" therefore only has past verbs, without their last vowel sign, and endings such as in "معك".
 * - No prefix is joined to a placeholder, and `who` stands after a noun, a preposition or a verb that it is the object of,
 *   where "أصدقائي" and "العروسين" are right.
 */
import type { Texts } from '../texts'
import { common } from './common'
import { days } from './days'
import { heart } from './heart'
import { near } from './near'
import { partings } from './partings'

export const arabic: Texts = { ...common, themes: { ...near, ...days, ...partings, ...heart } }
