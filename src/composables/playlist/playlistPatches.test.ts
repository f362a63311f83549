/*
 * Follows saved changes from patchPlaylistCache to the event and to the records they are laid
 * over. The revision read at the start decides which records still need them.
 */
import { expect, it, vi } from 'vitest'
import { appEvents } from '@/runtime/events'
import { applyPlaylistPatch, getPlaylistPatchRevision, patchPlaylistCache } from './playlistPatches'

it('applies a change to lists that were requested before it, but not to newer ones', () => {
  const heard = vi.fn()
  appEvents.on('playlist-data-changed', heard)
  const asked = getPlaylistPatchRevision()
  // Only the title survives: 5 is no text, 2 is neither 0 nor 1, and songs is not a known field.
  patchPlaylistCache(7, { title: 'New', cover_url: 5, is_public: 2, songs: [] })
  patchPlaylistCache(7, { description: 'Rain', is_public: 0 })
  expect(heard).toHaveBeenLastCalledWith({
    action: 'updated',
    id: 7,
    patch: { description: 'Rain', is_public: 0 },
  })

  const old = { id: 7, title: 'Old', description: '', cover_url: 'a.png', is_public: 1 }
  const patched = { ...old, title: 'New', description: 'Rain', is_public: 0 }
  expect(applyPlaylistPatch(old, asked)).toEqual(patched)
  expect(applyPlaylistPatch(old)).toEqual(patched)
  // A record asked for after both changes comes back as the same object, not as a copy.
  expect(applyPlaylistPatch(old, getPlaylistPatchRevision())).toBe(old)
  expect(applyPlaylistPatch({ id: 8 })).toEqual({ id: 8 })
})

it.each([0, -1, 2.5, Number.NaN])('ignores a change for the list id %s', (id) => {
  const heard = vi.fn()
  appEvents.on('playlist-data-changed', heard)
  patchPlaylistCache(id, { title: 'New' })
  expect(heard).not.toHaveBeenCalled()
})
