/*
 * Checks that a second claim of the daily credits on the same day is refused and adds nothing to
 * the balance.
 */
import { beforeEach, expect, it } from 'vitest'
import { createLocalServer } from './app'
import { type Caller, signIn } from './testing'

let noor: Caller

beforeEach(async () => {
  noor = await signIn(createLocalServer({ log: () => {}, checkSignatures: false }))
})

it('grants the daily credits only once a day', async () => {
  const balance = async () => (await noor.get('/v1/auth/me')).data.credit
  const before = await balance()
  expect((await noor.get('/v1/daily-task/check')).data.show_claim_button).toBe(true)
  const { data } = await noor.post('/v1/daily-task/claim')
  expect((await noor.post('/v1/daily-task/claim')).errorKey).toBe('DAILY_TASK_CLAIMED')
  // Read after both claims, so a second grant made despite the error would show up as twice the
  // reward.
  expect(await balance()).toBe(before + data.reward_credit)
  expect((await noor.get('/v1/daily-task/check')).data.is_completed).toBe(true)
})
