/*
 * Feeds server settings into the shared config and reads the computed badge: defaults, trimming,
 * the cut to eight characters, where the emoji counts as one, and the cases without a badge.
 */
import { expect, it } from 'vitest'
import { customVoiceBadge } from './customVoiceBadge'
import { useConfig } from '../useConfig'

it.each([
  [{}, { text: 'Beta', tone: 'brand' }],
  [
    { beta_badge_text: ' 🎤Try it out now', beta_badge_tone: 'warning' },
    { text: '🎤Try it ', tone: 'warning' },
  ],
  [
    { beta_badge_text: '', beta_badge_tone: 'loud' },
    { text: 'Beta', tone: 'brand' },
  ],
  [{ beta_badge_text: ' ' }, undefined],
  [{ beta_badge_enabled: false }, undefined],
])('the server settings %j lead to the badge %j', (custom_voice, badge) => {
  useConfig().updateConfig({ vip_features: { custom_voice } as never })
  expect(customVoiceBadge.value).toEqual(badge)
})
