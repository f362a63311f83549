/*
 * Checks that empty texts and null become a default name, a handle made from the ID, and empty
 * strings.
 */
import { expect, it } from 'vitest'
import { toUserProfile } from './userProfile'

it('makes up a name and an ID for an account without any details', () => {
  const empty = { id: 7, nickname: '', avatar: '', signature: '', bio: '', location: null }
  expect(toUserProfile(empty)).toMatchObject({
    name: expect.stringContaining('7'),
    handle: '@user7',
    avatarUrl: '',
    bio: '',
    location: '',
  })
})
