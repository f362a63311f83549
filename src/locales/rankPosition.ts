/** Returns the words before and after a chart position, so that the number can have its own style. */
import { messagesByLocale, shownLocale } from './translate'

export function rankPositionAffixes(): { prefix: string; suffix: string } {
  for (const locale of [shownLocale.value, 'en', 'zh-Hans'] as const) {
    const pieces = messagesByLocale[locale]['song.player.rank_position']?.split('{rank}')
    if (pieces?.length === 2) return { prefix: pieces[0]!, suffix: pieces[1]! }
  }
  return { prefix: 'No. ', suffix: '' }
}
