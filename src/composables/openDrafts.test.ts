/*
 * Drives the hide and show handlers of the drafts through the test runtime, to check when a stored
 * draft survives, who can take it and how often. The user's id is part of the storage key, so a
 * user must be signed in before a draft is kept or taken.
 */
import { effectScope } from 'vue'
import { beforeEach, expect, it } from 'vitest'
import { storage } from '@/runtime/storage'
import { resetRuntime, setAppVisible } from '@/runtime/testing'
import { forgetDrafts, keepWhileAway, takeDraft } from './openDrafts'
import { type UserRecord, useAuth } from './useAuth'

const signIn = (id: number) => (useAuth().currentUser.value = { id } as UserRecord)

beforeEach(() => {
  resetRuntime()
  signIn(7)
})

it('restores a draft once after the phone has ended the app, and only for its user', () => {
  const form = effectScope()
  form.run(() => keepWhileAway(() => [['comment:1', { text: 'Half a' }]]))
  setAppVisible(false)
  setAppVisible(true)
  expect(takeDraft('comment:1')).toBeUndefined() // the form is still open

  setAppVisible(false)
  form.stop() // the phone has ended the app
  setAppVisible(true)
  // A draft that doesn't fit isn't returned, but it stays in the storage for the calls below.
  expect(takeDraft('comment:1', ({ text }: { text: string }) => text === 'other')).toBeUndefined()
  signIn(8)
  expect(takeDraft('comment:1')).toBeUndefined()
  signIn(7)
  expect(takeDraft('comment:1')).toEqual({ text: 'Half a' })
  expect(takeDraft('comment:1')).toBeUndefined()
})

it('deletes the drafts of a deleted account, but not those of other users', () => {
  // User 70 begins with the same digit as user 7. Only a colon or the end may follow the id, so
  // the first two keys match and the third stays.
  for (const key of ['open_draft:7:song_edit', 'quick-create-draft:7', 'quick-create-draft:70']) {
    storage.set(key, {})
  }
  forgetDrafts(7)
  expect(storage.keys()).toEqual(['quick-create-draft:70'])
})
