/*
 * Drives the form through load, typing and save with a faked API client, and checks what is sent.
 * An existing list must load before it can be saved, since its defaults would otherwise overwrite
 * the stored values. For new lists the tests cover the title's limits, double saves, logout and
 * the two separate drafts.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { resetRuntime } from '@/runtime/testing'
import { apiClient } from '@/services/base/apiClient'
import { useAuth } from '../useAuth'
import { usePlaylistForm } from './usePlaylistForm'

const answer = (data: object) => ({ status: 20000, msg: '', data })
beforeEach(() => {
  resetRuntime()
  vi.restoreAllMocks()
})

describe('a playlist that is edited', () => {
  it('is not saved before it has loaded, and stays private after a retry', async () => {
    const put = vi.spyOn(apiClient, 'put').mockResolvedValue(answer({ id: 7 }))
    const get = vi.spyOn(apiClient, 'get').mockRejectedValueOnce(new Error('no connection'))
    const form = usePlaylistForm({ id: 7, type: 'playlist' })
    await form.load()
    await form.save()
    expect(put).not.toHaveBeenCalled()

    const cover_url = 'https://media.qova.example/covers/1.svg?default_playlist'
    // The leading space doesn't make the form dirty, but it is trimmed on saving. The default
    // cover is sent as an empty text, and is_public stays 0.
    get.mockResolvedValue(answer({ id: 7, title: ' Mornings', is_public: 0, cover_url }))
    await form.load()
    expect(form.isDirty()).toBe(false)
    await form.save()
    const fields = { title: 'Mornings', description: '', cover_url: '', is_public: 0 }
    expect(put).toHaveBeenCalledWith(expect.any(String), fields)
  })
})

describe('a new playlist', () => {
  // One emoji has a length of 2 in JavaScript, yet 20 of them pass, as whole characters are
  // counted. Spaces alone count as an empty title.
  it.each([
    { title: '   ', isSent: false },
    { title: '😀'.repeat(20), isSent: true },
    { title: '😀'.repeat(21), isSent: false },
  ])('with the title "$title" is sent: $isSent', async ({ title, isSent }) => {
    const post = vi.spyOn(apiClient, 'post').mockResolvedValue(answer({ id: 8, title }))
    const form = usePlaylistForm({ type: 'playlist' })
    form.draft.value.title = title
    // The second save starts while the first is running and must not create a second list.
    await Promise.all([form.save(), form.save()])
    expect(post).toHaveBeenCalledTimes(isSent ? 1 : 0)
  })

  it('is cleared on logout', () => {
    const form = usePlaylistForm({ type: 'playlist' })
    form.draft.value.title = 'Road'
    useAuth().logout()
    expect(form.draft.value.title).toBe('')
    expect(form.isDirty()).toBe(false)
  })

  it('keeps separate drafts for a playlist and an album', () => {
    const form = usePlaylistForm({ type: 'playlist' })
    form.draft.value.title = 'Road'
    form.type.value = 'album'
    expect(form.draft.value.title).toBe('')
    // The album draft on screen is empty, but the text typed for the playlist would still be lost.
    expect(form.isDirty()).toBe(true)
    form.type.value = 'playlist'
    expect(form.draft.value.title).toBe('Road')
  })
})
