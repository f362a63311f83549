/** The user's files for films, loaded page by page for each kind, with a way to delete them. */
import { computed, ref } from 'vue'
import { usePagedList } from '@/composables/usePagedList'
import { unwrap } from '@/services/base/unwrap'
import type { VideoAsset, VideoAssetKind } from '@/services/videoAgentRecords'
import { deleteVideoAsset, listVideoAssets, VIDEO_ASSET_PAGE } from '@/services/videoAssets'
import { countOf } from '@/utils/serverFields'

/** Kinds that the server separates, but this library shows together. */
const THINGS: VideoAssetKind[] = ['object', 'product', 'logo']

/**
 * Sorts newest first by comparing the times as text, which works for dates written like
 * 2026-07-03. A missing time counts as the empty text and goes last.
 */
const isNewer = (a: VideoAsset, b: VideoAsset) => {
  const [first, second] = [a.updated_at ?? '', b.updated_at ?? '']
  return first === second ? 0 : first > second ? -1 : 1
}

export function useAssetLibrary() {
  const kind = ref<VideoAssetKind>('character')

  const list = usePagedList<VideoAsset & { id: string }>(
    async (page) => {
      // An object list asks for three kinds at the same page number.
      const kinds = kind.value === 'object' ? THINGS : [kind.value]
      const calls = kinds.map(async (each) => unwrap(await listVideoAssets(each, page)))
      // If one kind fails, the whole page fails, so no partial page is shown.
      const answers = await Promise.all(calls)
      // Each page is sorted by itself. There is more as long as one kind has further pages: with
      // 1, 2 and 1 pages, page 2 is still loaded.
      return {
        list: answers
          .flatMap((answer) => answer.list ?? [])
          .map((asset) => Object.assign(asset, { id: asset.asset_id }))
          .toSorted(isNewer),
        hasMore: answers.some(({ pagination }) => page < countOf(pagination?.total_pages)),
      }
    },
    { pageSize: VIDEO_ASSET_PAGE },
  )

  /** Loads the kind's first page again. */
  function show(next: VideoAssetKind): void {
    // Another kind's files must not stay visible while the new ones load; reloading the same kind
    // keeps them.
    if (next !== kind.value) list.reset()
    kind.value = next
    void list.refresh()
  }

  // Rejects if the server refuses, since unwrap throws before the file is taken off the list.
  async function remove(asset: VideoAsset): Promise<void> {
    unwrap(await deleteVideoAsset(asset.asset_id))
    list.change((items) => items.filter(({ asset_id }) => asset_id !== asset.asset_id))
  }

  // Assigning to kind works like calling show.
  return { list, kind: computed({ get: () => kind.value, set: show }), show, remove }
}
