/*
 * Checks that a song's settings change on screen at once and go back if the server refuses them,
 * and that the signed-in user's list loads, marks its songs, searches and empties on logout. Only
 * the service methods are replaced by spies, so the composables run on prepared replies. The
 * library and its marks are module state, which is why the second group follows one user through a
 * single test, from login to logout.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { nextTick } from 'vue'
import { evidenceRecordApi } from '@/services/evidenceApi'
import { mapSong } from '@/services/songMapper'
import { songService } from '@/services/songService'
import { useAuth } from '../useAuth'
import { saveSongSettings } from './saveSongSettings'
import { useLibrary } from './useProfileWorksList'
import { useWorkMarks } from './workMarks'

const done = (data: unknown = {}) => ({ status: 20000, data }) as never
const refused = { status: 1001, msg: 'Not now' } as never

describe('settings of a song', () => {
  const pinned = () =>
    mapSong({ id: 5, is_public: 1, allow_remix: true, is_pinned: true, pin_position: 2 })

  it('are shown at once, and restored together with the pin if the server refuses them', async () => {
    vi.spyOn(songService, 'update').mockResolvedValue(refused)
    const song = pinned()
    // Not awaited yet, as the next check must see the song while the refusal is still on its way.
    const saved = saveSongSettings(song, { isPublic: false })
    expect(song).toMatchObject({ isPublic: false, isPinned: false })
    await expect(saved).rejects.toThrow('Not now')
    expect(song).toMatchObject({ isPublic: true, isPinned: true, pinPosition: 2 })
  })

  it('are sent one after the other, without values that are already saved', async () => {
    const update = vi.spyOn(songService, 'update').mockResolvedValue(done())
    const song = pinned()
    await Promise.all([
      saveSongSettings(song, { isPublic: false }),
      saveSongSettings(song, { isPublic: true, allowRemix: false }),
      saveSongSettings(song, { isPublic: false }),
    ])
    // Three calls end in two requests. The second call's wish to be public again isn't sent, and
    // the third, which asks for what the first has already saved, sends nothing.
    expect(update.mock.calls).toEqual([
      [5, { is_public: false, allow_download: false }],
      [5, { allow_remix: false }],
    ])
    expect(song).toMatchObject({ isPublic: false, allowRemix: false, isPinned: false })
  })
})

describe("the user's own works", () => {
  beforeEach(() => {
    vi.spyOn(songService, 'getBatchRanking').mockResolvedValue(
      done({ 1: { type: 'star', rank: 101, displayText: 'No. null' }, 2: { rank: 4 } }),
    )
    vi.spyOn(evidenceRecordApi, 'getBatchRecordsBySongs').mockResolvedValue(
      done({ records: { 1: { id: 8, status: 'cert_pending' }, 2: { id: 9, status: 'failed' } } }),
    )
  })

  it('load with their places in the chart and their proofs, and are cleared on logout', async () => {
    const { currentUser, logout } = useAuth()
    const { markOf } = useWorkMarks()
    const works = useLibrary()
    currentUser.value = { id: 1001 } as never
    const getList = vi
      .spyOn(songService, 'getList')
      .mockResolvedValue(done({ list: [{ id: 1 }, { id: 2 }] }))
    await works.refresh()
    // The list starts loading the marks without waiting for them, so `refresh` can resolve before
    // they are there.
    await vi.waitFor(() => expect(markOf(1).proof).toBe('generating'))
    expect(markOf(1).ranking).toMatchObject({ rank: null, displayText: '' })
    // The reply says `failed` for song 2, a status that `PROOFS` doesn't list, so the mark has no
    // proof.
    expect(markOf(2).proof).toBeUndefined()
    await works.refresh()
    // Both songs are still within `FRESH_FOR`, so `load` filters out their ids and no batch is
    // left to request.
    expect(songService.getBatchRanking).toHaveBeenCalledTimes(1)

    works.search.value = ' rain '
    // The watcher that refreshes the list runs only after the current tick, and it passes on the
    // trimmed keyword.
    await nextTick()
    expect(getList).toHaveBeenLastCalledWith(
      expect.objectContaining({ user_id: 1001, search: 'rain', page: 1, pin_scope: 'profile' }),
    )
    logout()
    await nextTick()
    expect(works.items.value).toEqual([])
    expect(works.search.value).toBe('')
    expect(markOf(1)).toEqual({})
  })
})
