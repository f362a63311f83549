/** Loads the pages of a document as pictures, one after another as the reader reaches them. */
import { onScopeDispose, ref, shallowRef } from 'vue'
import { translate } from '@/locales/translate'
import { unwrap } from '@/services/base/unwrap'
import { type DocumentPage, mediaLibraryService } from '@/services/mediaLibraryService'

export interface ShownPage {
  number: number
  /** Empty until it has loaded. */
  url: string
  width: number
  height: number
  error: string
}

export function useDocumentPages(mediaId: number) {
  const pages = ref<ShownPage[]>([])
  const pageCount = shallowRef(0)
  const isLoading = shallowRef(false)
  // Pages still waiting in the queue fail once the scope is gone, before they reach the server. A
  // request already sent isn't cancelled.
  let isClosed = false
  onScopeDispose(() => (isClosed = true))

  /** Requests run one at a time, as the server has to draw each page. */
  let last: Promise<unknown> = Promise.resolve()
  function request(number: number, quality: 'standard' | 'large'): Promise<DocumentPage> {
    const answer = last.then(async () => {
      if (isClosed) throw new Error(translate('chat.preview_document.preview_is_closed'))
      const page = unwrap(await mediaLibraryService.getDocumentPage(mediaId, number, quality))
      if (page?.url) return page
      throw new Error(
        translate('chat.preview_document.document_preview_is_temporarily_unavailable'),
      )
    })
    // The queue continues from a promise that can't reject, so one failed page doesn't fail those
    // behind it. The caller still gets the error through `answer`.
    last = answer.catch(() => {})
    return answer
  }

  // Page numbers start at 1, so page 3 is stored at index 2. Calling this again for a page that
  // failed tries it once more; calls made during another load are dropped, not queued.
  async function load(number: number): Promise<void> {
    if (isLoading.value) return
    const page = pages.value[number - 1] ?? {
      number,
      url: '',
      width: 1200,
      height: 1700,
      error: '',
    }
    // Replaces the whole entry, starting from the page as it was when `load` began, not from the
    // previous `change`.
    const change = (facts: Partial<ShownPage>) =>
      void (pages.value[number - 1] = { ...page, ...facts })
    change({ url: '', error: '' })
    if (!mediaId) return change({ error: translate('chat.document_preview.not_archived') })
    isLoading.value = true
    try {
      const {
        url,
        width = 1200,
        height = 1700,
        total_pages = 1,
      } = await request(number, 'standard')
      pageCount.value = total_pages
      change({ url, width, height })
    } catch (error) {
      const standard = translate('chat.document_preview.load_failed')
      change({ error: (error as Error).message || standard })
    } finally {
      isLoading.value = false
    }
  }

  void load(1)
  return {
    pages,
    pageCount,
    isLoading,
    load,
    // Failed pages count as reached, so with one entry out of three this loads page 2 whether or
    // not page 1 succeeded. Until a first answer sets `pageCount`, it does nothing.
    loadNext: () =>
      pages.value.length < pageCount.value ? load(pages.value.length + 1) : undefined,
    // Shares the queue but leaves `pages` and `isLoading` alone, so the caller has to handle a
    // rejection.
    loadLarge: async (number: number) => (await request(number, 'large')).url,
  }
}
