import { expect, it } from 'vitest'
import { toUserProfile } from './userProfile'

it('shows an account that has said nothing of itself', () => {
  const empty = { id: 7, nickname: '', avatar: '', signature: '', bio: '', location: null }
  expect(toUserProfile(empty)).toMatchObject({
    name: expect.stringContaining('7'),
    handle: '@user7',
    avatarUrl: '',
    bio: '',
    location: '',
  })
})
