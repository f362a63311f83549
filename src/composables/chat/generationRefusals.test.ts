import { beforeEach, expect, it, vi } from 'vitest'
import { TurnError } from '@/services/agent/turnError'
import { showMembershipGate } from '../membership/membershipGate'
import { showPaywall } from './generationRefusals'

vi.mock('../membership/membershipGate', async (load) => ({
  ...(await load<typeof import('../membership/membershipGate')>()),
  showMembershipGate: vi.fn<typeof showMembershipGate>(),
}))

beforeEach(() => vi.mocked(showMembershipGate).mockClear())

it.each([
  {
    what: 'a feature for members of any level',
    refusal: { error_key: 'need vip', required_tier_level: 0 },
    gate: {
      text: expect.stringMatching(/^Subscribe to Member, /),
      trigger: 'custom_voice_access',
      targetTierLevel: 0,
      copyId: 'voice_generate_tier_v1',
    },
  },
  {
    what: 'missing credits, named in the body of an error',
    refusal: new TurnError('No', { data: { detail: { error_code: 'INSUFFICIENT_CREDIT' } } }),
    gate: { trigger: 'custom_voice_access', copyId: 'generation_credit_known_v1' },
  },
  {
    what: 'a used-up daily quota, with the text of the server',
    refusal: {
      data: {
        status: 'daily-generation-quota-exhausted',
        upgrade_action: { toast_text: 'Tomorrow', url: '/pages/vip', copy_id: 'own' },
      },
    },
    gate: {
      text: 'Tomorrow',
      url: '/pages/vip',
      trigger: 'daily_generation_quota_exhausted',
      copyId: 'own',
    },
  },
  {
    what: 'an unknown reason that comes with an offer',
    refusal: {
      error_key: 'NEW_RULE',
      upgrade_action: { type: 'membership', toast_text: 'Members only' },
    },
    gate: { text: 'Members only' },
  },
])('shows the membership prompt for $what', ({ refusal, gate }) => {
  expect(showPaywall(refusal)).toBe(true)
  expect(showMembershipGate).toHaveBeenCalledWith(expect.objectContaining(gate))
})

it('shows no membership prompt for a generation that was accepted', () => {
  expect(showPaywall({ success: true, status: 'pending', task_id: 5 })).toBe(false)
  expect(showMembershipGate).not.toHaveBeenCalled()
})
