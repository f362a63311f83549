/**
 * The user's uploads, shared by all composers: one opens the library and takes the chosen files.
 * `MediaLibraryPopup.vue` shows it.
 */
import { ref, shallowRef } from 'vue'
import { renewSession } from '@/composables/renewSession'
import { onLogout } from '@/composables/useAuth'
import { usePagedList } from '@/composables/usePagedList'
import { translate } from '@/locales/translate'
import { showToast } from '@/runtime/feedback'
import { hideKeyboard } from '@/runtime/keyboard'
import { getTopPage } from '@/runtime/navigation'
import { onReachable } from '@/runtime/network'
import { surely } from '@/services/base/surely'
import { unwrap } from '@/services/base/unwrap'
import { type MediaLibraryItem, mediaLibraryService } from '@/services/mediaLibraryService'
import { onUserChanged, readAuthToken } from '@/utils/authToken'
import type { MediaKind, SelectedFile } from '@/utils/selectedFile'
import { countOf } from '@/utils/serverFields'
import { singleFlight } from '@/utils/singleFlight'
import { mediaThumbnailUrl } from './mediaThumbnail'
import type { ImportedMedia } from './useVideoLinkImport'

export const mediaKinds = ['image', 'video', 'audio', 'file'] as const
export type MediaTab = MediaKind | 'all'

/** The composer that has opened the library. */
export interface MediaLibraryOpener {
  defaultTab?: MediaTab
  /** Takes an item. Returns true to close the library. Otherwise, the user must have been told the reason. */
  onSelect?(item: MediaLibraryItem): boolean | Promise<boolean>
  /** Returns the reason why an item can't be chosen now; empty if it can. */
  selectionError?(item: MediaLibraryItem): string
  /** Lets the user pick a new file. */
  onUploadNew?(type: MediaKind): void
}

const COUNTED_FOR = 60_000
const noCounts = { image: 0, video: 0, audio: 0, file: 0 }

const isPopupVisible = ref(false)
/** Id of the page on which the library was opened. */
const hostPage = shallowRef<number>()
const activeTab = ref<MediaTab>('all')
const totalCount = ref(0)
const importedResult = shallowRef<ImportedMedia>()
const typeCounts = ref({ ...noCounts })
let countedAt = -Infinity
/** The last request for the counts has failed. */
let isUncounted = false
let opener: MediaLibraryOpener = {}

const askForCounts = singleFlight(async (): Promise<boolean> => {
  const token = readAuthToken()
  const isSame = () => token === readAuthToken()
  try {
    const counts = unwrap(await mediaLibraryService.getCounts())
    if (!isSame()) return false
    for (const kind of mediaKinds) typeCounts.value[kind] = countOf(counts[kind])
    isUncounted = false
    return true
  } catch (error) {
    console.warn('[MediaLibrary] not counted', error)
    isUncounted = true
    return false
  } finally {
    if (isSame()) countedAt = Date.now()
  }
})

onReachable(() => void (isUncounted && fetchCounts(true)))

/** Asks at most once a minute, even after a failure. Resolves false for guests, and if the request fails. */
async function fetchCounts(force = false): Promise<boolean> {
  if (!readAuthToken()) return false
  return (!force && Date.now() - countedAt < COUNTED_FOR) || askForCounts()
}

const hasMediaOfType = (type: MediaKind): boolean => typeCounts.value[type] > 0

/** Call this after adding a file of this kind. */
function markMediaTypeAvailable(type: MediaKind): void {
  typeCounts.value[type] ||= 1
}

const list = usePagedList<MediaLibraryItem>(async (page, page_size) => {
  const type = activeTab.value
  const focus_id = importedResult.value?.id
  const { list: items = [], pagination } = await mediaLibraryService
    .list({ type, page, page_size, focus_id })
    .then(unwrap)
    .catch((error: unknown) => {
      renewSession(error)
      throw error
    })
  if (type === activeTab.value) {
    totalCount.value = pagination?.total ?? 0
    if (type !== 'all' && page === 1) typeCounts.value[type] = pagination?.total ?? items.length
  }
  return { list: items, hasMore: pagination && page < pagination.total_pages }
})

function show(tab: MediaTab): void {
  if (tab !== activeTab.value) list.reset()
  activeTab.value = tab
  void list.refresh()
}

function openPopup(by: MediaLibraryOpener): void {
  opener = by
  importedResult.value = undefined
  hostPage.value = getTopPage()?.id
  hideKeyboard()
  isPopupVisible.value = true
  show(by.defaultTab ?? activeTab.value)
}

function closePopup(): void {
  opener = {}
  importedResult.value = undefined
  isPopupVisible.value = false
}

function switchTab(tab: MediaTab): void {
  if (tab === activeTab.value && !importedResult.value) return
  importedResult.value = undefined
  show(tab)
}

function selectionError(item: MediaLibraryItem): string {
  if (opener.onSelect) return opener.selectionError?.(item) ?? ''
  return translate('ui.media_library.the_current_conversation_has_been_closed')
}

/** Passes an item to the opener. Resolves true if it was taken. */
async function requestSelect(item: MediaLibraryItem): Promise<boolean> {
  const refusal = selectionError(item)
  showToast(refusal)
  if (refusal) return false
  const asked = opener
  const isTaken = (await asked.onSelect?.(item)) === true
  if (isTaken && opener === asked) closePopup()
  return isTaken
}

function requestUploadNew(type: MediaKind): void {
  const { onUploadNew } = opener
  closePopup()
  onUploadNew?.(type)
}

/** Returns the item as an attachment, which needs no upload. */
function mediaToSelectedFile(item: MediaLibraryItem): SelectedFile {
  const { id, type, url, name, size, duration, license_confirmed_at } = item
  return {
    id: `media_${id}_${Date.now()}`,
    media_id: id,
    type,
    url,
    name,
    size,
    duration: Number(duration) || undefined,
    preview: type === 'image' ? url : mediaThumbnailUrl(item),
    uploading: false,
    progress: 100,
    audio_kind: item.audio_kind || undefined,
    audio_kind_label: item.audio_kind_label || undefined,
    license_confirmed: Boolean(item.license_confirmed || license_confirmed_at),
    license_confirmed_at: license_confirmed_at || undefined,
    license_confirmed_version: item.license_confirmed_version || undefined,
  }
}

/** Adds an uploaded file to the library. */
async function keepFile(file: SelectedFile & { url: string; type: MediaKind }) {
  const { url, type, name = '', size, duration, audio_kind, audio_kind_label } = file
  const { license_confirmed, license_confirmed_at, license_confirmed_version } = file
  const sound = { audio_kind, audio_kind_label }
  const rights = { license_confirmed, license_confirmed_at, license_confirmed_version }
  const facts = { url, type, name, size, duration, ...sound, ...rights }
  const item = await surely(
    `file ${url}`,
    () => mediaLibraryService.create(facts),
    async () => {
      const query = { type, page: 1, page_size: 20 }
      return unwrap(await mediaLibraryService.list(query)).list.find((known) => known.url === url)
    },
  )
  markMediaTypeAvailable(type)
  return item
}

async function deleteMediaItem({ id, type }: MediaLibraryItem): Promise<boolean> {
  try {
    unwrap(await mediaLibraryService.remove(id))
  } catch (error) {
    console.error('[MediaLibrary] not deleted', error)
    if (!renewSession(error)) {
      showToast(translate('ui.media_library.failed_to_delete_please_try_again'))
    }
    return false
  }
  list.change((items) => items.filter((item) => item.id !== id))
  if (importedResult.value?.id === id) importedResult.value = undefined
  totalCount.value = Math.max(0, totalCount.value - 1)
  typeCounts.value[type] = Math.max(0, typeCounts.value[type] - 1)
  return true
}

function replaceMediaItem(changed: MediaLibraryItem): void {
  list.change((items) => items.map((item) => (item.id === changed.id ? changed : item)))
}

/** Shows the result of an import from a link. */
function refreshImportedMedia(media: ImportedMedia): void {
  markMediaTypeAvailable(media.type)
  importedResult.value = media
  show(media.type)
  void fetchCounts(true)
}

function forget(): void {
  askForCounts.forget()
  countedAt = -Infinity
  typeCounts.value = { ...noCounts }
  totalCount.value = 0
  importedResult.value = undefined
  list.reset()
}

// Reloads the open library when the user is back after an ended session.
onUserChanged(() => {
  forget()
  if (isPopupVisible.value && readAuthToken()) void list.refresh()
})
onLogout(() => {
  forget()
  closePopup()
  activeTab.value = 'all'
})

const mediaLibrary = {
  isPopupVisible,
  hostPage,
  list,
  totalCount,
  activeTab,
  importedResult,
  typeCounts,
  fetchCounts,
  hasMediaOfType,
  keepFile,
  openPopup,
  closePopup,
  switchTab,
  selectionError,
  requestSelect,
  requestUploadNew,
  mediaToSelectedFile,
  deleteMediaItem,
  replaceMediaItem,
  refreshImportedMedia,
}

export const useMediaLibrary = () => mediaLibrary
