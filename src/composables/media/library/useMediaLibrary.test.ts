/*
 * Checks how the shared media library keeps its counts, popup and list in step with the server and
 * the signed-in user. The library is one object whose state outlives a test, so each test starts
 * with a logout and a new sign-in, on mocked service calls and a fake clock. The popup tests also
 * open the library and wait for its first page. The last blocks check two related rules: which
 * items can join the files already attached, and which thumbnail a video falls back to.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { mediaAttachError } from '@/composables/composer/attachmentSource'
import { useAuth } from '@/composables/useAuth'
import { setLocalePreference } from '@/locales/translate'
import { toast } from '@/runtime/feedback/messages'
import { type MediaLibraryItem, mediaLibraryService } from '@/services/mediaLibraryService'
import { writeAuthToken } from '@/utils/authToken'
import { markThumbnailFailed, mediaThumbnailUrl } from './mediaThumbnail'
import { useMediaLibrary } from './useMediaLibrary'

const library = useMediaLibrary()
const service = vi.mocked(mediaLibraryService)
const success = <T>(data: T) => ({ status: 20000, data })
const hum: MediaLibraryItem = { id: 1, type: 'audio', url: 'https://a.example/1', name: 'hum' }
const clip: MediaLibraryItem = { id: 2, type: 'video', url: 'https://media.qova.example/2.mp4' }

beforeEach(() => {
  vi.useFakeTimers()
  setLocalePreference('en')
  vi.spyOn(console, 'error').mockReturnValue()
  vi.spyOn(console, 'warn').mockReturnValue()
  for (const call of ['list', 'getCounts', 'remove'] as const) {
    vi.spyOn(mediaLibraryService, call).mockReset()
  }
  service.getCounts.mockResolvedValue(success({ audio: 1 }))
  service.list.mockResolvedValue(
    success({ list: [hum, clip], pagination: { total: 2, total_pages: 1 } }),
  )
  service.remove.mockResolvedValue(success(null))
  // Logging out clears the counts and closes the popup left by the previous test. The sign-in must
  // come after it, because `fetchCounts` resolves false without a token.
  useAuth().logout()
  writeAuthToken('a')
})
afterEach(() => vi.useRealTimers())

// The two simultaneous calls share one request. After 30 seconds the counts are still younger than
// 60 seconds, so the third call resolves true without asking.
it('requests the counts at most once a minute, unless forced', async () => {
  expect(await Promise.all([library.fetchCounts(), library.fetchCounts()])).toEqual([true, true])
  await vi.advanceTimersByTimeAsync(30_000)
  expect(await library.fetchCounts()).toBe(true)
  expect(service.getCounts).toHaveBeenCalledOnce()
  expect([library.hasMediaOfType('audio'), library.hasMediaOfType('video')]).toEqual([true, false])
  await library.fetchCounts(true)
  expect(service.getCounts).toHaveBeenCalledTimes(2)
})

it('drops counts that arrive after another user has signed in', async () => {
  let answer = (_value: ReturnType<typeof success<object>>) => {}
  service.getCounts.mockReturnValueOnce(new Promise((resolve) => (answer = resolve)))
  const asked = library.fetchCounts()
  // The request began with token 'a'. When the answer comes, the token is 'b', so the 5 is thrown
  // away.
  writeAuthToken('b')
  answer(success({ audio: 5 }))
  expect(await asked).toBe(false)
  expect(library.hasMediaOfType('audio')).toBe(false)
})

describe('an open library', () => {
  const onSelect = vi.fn<(item: MediaLibraryItem) => boolean>()
  beforeEach(async () => {
    onSelect.mockReset()
    library.openPopup({ defaultTab: 'video', onSelect })
    // `openPopup` doesn't wait for its list. The logout has set the total to 0, so 2 means that
    // the page has arrived.
    await vi.waitUntil(() => library.totalCount.value === 2)
  })

  it('closes only after its caller has accepted an item', async () => {
    onSelect.mockReturnValueOnce(false).mockReturnValueOnce(true)
    expect(await library.requestSelect(hum)).toBe(false)
    expect(library.isPopupVisible.value).toBe(true)
    expect(await library.requestSelect(hum)).toBe(true)
    expect(library.isPopupVisible.value).toBe(false)
    // Closing the library also drops its opener, so there is no `onSelect` left to take an item.
    expect(library.selectionError(hum)).toMatch(/conversation has been closed/)
  })

  it('stays open if it was opened again while an item was selected', async () => {
    // Opening again replaces the opener during the call. `requestSelect` closes the library only
    // if the opener is still the one it asked.
    onSelect.mockImplementation(() => {
      library.openPopup({})
      return true
    })
    await library.requestSelect(hum)
    expect(library.isPopupVisible.value).toBe(true)
  })

  it('removes an item only after the server has deleted it', async () => {
    // Only the first deletion gets this failure; the second falls back to the success set up for
    // all tests.
    service.remove.mockResolvedValueOnce({ status: 40000, data: null })
    expect(await library.deleteMediaItem(clip)).toBe(false)
    expect(toast.value?.text).toMatch(/Failed to delete/)
    expect(await library.deleteMediaItem(clip)).toBe(true)
    expect(library.list.items.value).toEqual([hum])
    // Loading the video tab had set both numbers to the server's total of 2, and the deletion
    // takes 1 from each.
    expect([library.totalCount.value, library.typeCounts.value.video]).toEqual([1, 1])
  })

  it('shows newly imported media first', async () => {
    library.refreshImportedMedia({ id: 31, type: 'audio', reused: false })
    expect(library.activeTab.value).toBe('audio')
    expect(service.list.mock.lastCall![0]).toMatchObject({ type: 'audio', focus_id: 31 })
    // Choosing the active tab again normally does nothing, but here it ends the display of the
    // import.
    library.switchTab('audio')
    expect(library.importedResult.value).toBeUndefined()
  })
})

it.each([
  { item: { ...hum, url: '' }, files: [], said: /address is not available/ },
  { item: hum, files: [{ media_id: 1 }], said: /already in the attachment/ },
  { item: hum, files: [{ url: hum.url }], said: /already in the attachment/ },
  { item: clip, files: [{ type: 'audio' }, { type: 'audio' }, { type: 'video' }], said: /up to 3/ },
  { item: clip, files: [{ type: 'image' }], said: /^$/ },
] as const)('tells whether an item can be attached: $said', ({ item, files, said }) => {
  // The fields of a row come last, so they replace the default type 'file'.
  const present = files.map((file, id) =>
    Object.assign({ id: `${id}`, type: 'file' as const }, file),
  )
  expect(mediaAttachError(item, present)).toMatch(said)
})

it('tries the next thumbnail of a video if one is broken, and starts over after logout', () => {
  const item = { ...clip, thumb_url: 'https://a.example/2.jpg' }
  const seen = [0, 1, 2].map(() => {
    const url = mediaThumbnailUrl(item)
    // Each address is marked as broken once it was offered, which forces the next call to fall
    // back. The third call has none left.
    markThumbnailFailed(url ?? '')
    return url
  })
  expect(seen).toEqual([item.thumb_url, expect.stringContaining('ci-process=snapshot'), undefined])
  useAuth().logout()
  expect(mediaThumbnailUrl(item)).toBe(item.thumb_url)
})
