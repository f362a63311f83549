/*
 * Checks how task cards get their keys, when a check-in streak counts as broken, and which
 * defaults the analytics fields take.
 */
import { describe, expect, it } from 'vitest'
import { buildTaskAnalyticsContext, isStreakBroken, type TaskCard, taskCardKey } from './tasks'

// A blank `display_key` counts as missing, so the key is put together from code, round and role,
// with defaults for those that are absent.
it.each<[Partial<TaskCard>, string]>([
  [{ code: 'login' }, 'login:round:1:task'],
  [{ code: 'x', round: 3, card_role: 'bonus' }, 'x:round:3:bonus'],
  [{ code: 'x', display_key: '  ' }, 'x:round:1:task'],
  [{ code: 'x', display_key: ' own ' }, 'own'],
  [{}, 'unknown:round:1:task'],
])('the key of %j is %s', (card, key) => expect(taskCardKey(card)).toBe(key))

// Each change breaks one condition of a card that otherwise passes. 0.4 missed days are rounded
// down to 0, which is no missed day.
it.each([
  [{}, true],
  [{ previous_streak: 0 }, false],
  [{ missed_days: 0.4 }, false],
  [{ streak_broken: undefined }, false],
  [{ action_type: 'song_liked' }, false],
])('a check-in streak with %j is broken: %s', (change, isBroken) => {
  const card = {
    action_type: 'task_center_checkin_day',
    streak_broken: true,
    previous_streak: 5,
    missed_days: 3,
    ...change,
  } as TaskCard
  expect(isStreakBroken(card)).toBe(isBroken)
})

describe('the analytics fields of a task', () => {
  it('have default values if nothing is known', () => {
    expect(buildTaskAnalyticsContext({})).toEqual({
      experiment_id: null,
      experiment_key: '',
      experiment_variant: 'not_enrolled',
      experiment_group: '',
      audience_type: '',
      membership_state: '',
      account_age_day: null,
      task_code: '',
      task_version: null,
      task_round: null,
      task_card_role: 'task',
      category: '',
      action_type: '',
    })
  })

  // An age of 0 is a known value, so it must not give way to the 9 of the experiment, as it would
  // with `||` in place of `??`.
  it('accept 0 as the age of an account', () => {
    const scope = { audience: { account_age_day: 0 }, experiment: { account_age_day: 9 } }
    expect(buildTaskAnalyticsContext(scope).account_age_day).toBe(0)
  })
})
