/*
 * Checks the texts of the task cards without mounting a page. Each case builds a card from the
 * same defaults and changes only the facts it is about. Times are passed in as fixed numbers, so
 * the results don't depend on the clock.
 */
import { describe, expect, it } from 'vitest'
import type { TaskCard } from '@/utils/tasks'
import {
  buttonText,
  milestones,
  rewardKind,
  rewardSummary,
  sectionsOf,
  shareHint,
} from './taskTexts'

/**
 * The defaults describe a started daily task with no rewards and nothing to claim.
 */
const card = (facts: Partial<TaskCard> = {}): TaskCard => ({
  code: 'x',
  title: '',
  category: 'daily',
  action_type: 'song_liked',
  status: 'in_progress',
  ...facts,
})

// For 8 days the step is 7/6, so the fourth value is 4.5, which rounds to 5, and day 4 is the one
// left out.
it.each([
  [undefined, [1]],
  [7, [1, 2, 3, 4, 5, 6, 7]],
  [8, [1, 2, 3, 5, 6, 7, 8]],
  [30, [1, 6, 11, 16, 20, 25, 30]],
])('a challenge of %s days shows the days %j', (target, days) =>
  expect(milestones(target)).toEqual(days),
)

// The last case is in progress but can't be advanced by the user, so it skips the call to action
// and gets the final fallback.
it.each([
  [{}, 'to complete'],
  [{ display_config: { cta_in_progress: 'Go' } }, 'Go'],
  [{ claimable: true, status: 'completed' }, 'Receive'],
  [{ status: 'claimed', display_config: { cta_finished: 'Done' } }, 'Done'],
  [{ status: 'unavailable' }, 'Not available yet'],
  [{ can_progress: false }, 'In progress'],
] as [Partial<TaskCard>, string][])('the button of %j says “%s”', (facts, text) =>
  expect(buttonText(card(facts), false, false)).toBe(text),
)

describe('the hint of the task to share a song', () => {
  const hour = 3_600_000
  const now = 1_800_000_000_000
  const shared = (facts: Partial<TaskCard> = {}) => card({ code: 'share_effective', ...facts })

  it('says how long ago the song was shared, by the later of the server’s and the phone’s times', () => {
    const share_registration = { shared_at_unix: (now - 30 * hour) / 1000 }
    // The server's time is 30 hours ago and the phone's 25.9, so the later one wins and is rounded
    // down to 25.
    expect(shareHint(shared({ share_registration }), now - 25.9 * hour, now)).toContain('Shared 25')
    expect(shareHint(shared(), now + hour, now)).toContain('Shared 0') // the phone's clock was set back
    // With neither time known, the hint names only the retention, 12 hours by default.
    expect(shareHint(shared(), 0, now)).toContain('retain 12 hours')
  })

  it('is empty once the reward can be claimed', () => {
    expect(shareHint(shared({ claimable: true }), now, now)).toBe('')
  })
})

it('names the credits of a task, and a badge only if it is the only reward', () => {
  const badge = { reward_type: 'badge', reward_amount: 1 }
  const both = card({ rewards: [badge, { reward_type: 'credit', reward_amount: 5 }] })
  // The escapes are the Unicode marks that isolate left-to-right text, which keep the plus sign
  // before the number in right-to-left languages.
  expect([rewardSummary(both), rewardKind(both)]).toEqual(['\u2066+5\u2069 credits', 'credit'])
  expect(rewardSummary(card({ rewards: [badge] }))).toBe('Badge reward')
  expect([rewardSummary(card()), rewardKind(card())]).toEqual(['Growth record', 'none'])
})

it('puts unknown categories of tasks last, each in a section of its own', () => {
  // The two cards of category 'x' are apart in the input but must end up in one section, placed by
  // the first of them.
  const cards = ['x', 'weekly', 'y', 'daily', 'x'].map((category) => card({ category }))
  expect(sectionsOf(cards).map(({ category, cards: { length } }) => [category, length])).toEqual([
    ['daily', 1],
    ['weekly', 1],
    ['x', 2],
    ['y', 1],
  ])
})
