/*
 * Tests the library of film files against a small imitation server, and the choice of a cover
 * picture. The shelves hold the pages of each kind, and the imitation listVideoAssets serves them
 * by kind and page number. One library is shared by the tests, so its selected kind carries over
 * from one to the next, while each test starts with show() and waits until loading has ended.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import type { VideoAsset, VideoFile } from '@/services/videoAgentRecords'
import { deleteVideoAsset, listVideoAssets } from '@/services/videoAssets'
import { assetCoverUrl } from './assetCoverUrl'
import { useAssetLibrary } from './useAssetLibrary'

// The page size has to be part of the mock, as useAssetLibrary reads it when it is called.
vi.mock('@/services/videoAssets', () => ({
  VIDEO_ASSET_PAGE: 20,
  listVideoAssets: vi.fn<typeof listVideoAssets>(),
  deleteVideoAsset: vi.fn<typeof deleteVideoAsset>(),
}))

/** The pages of each kind: ids and times of the last change. */
const shelves: Record<string, [id: string, updated_at?: string][][]> = {
  character: [[['Ana', '2026-07-01']]],
  object: [[['cup', '2026-07-02'], ['key']]],
  product: [[['tea', '2026-07-03']], [['salt', '2026-06-01']]],
  logo: [[]],
}
const library = useAssetLibrary()
const names = () => library.list.items.value.map(({ asset_id }) => asset_id)
const settled = () => vi.waitUntil(() => !library.list.isLoading.value)

beforeEach(() => {
  vi.mocked(listVideoAssets).mockImplementation(async (kind, page) => {
    const pages = shelves[kind]!
    // A page past the end is empty, as the library asks objects, products and logos for the same
    // page number.
    const found = pages[page - 1] ?? []
    const list = found.map(([asset_id, updated_at]) => ({ asset_id, updated_at }) as VideoAsset)
    return { status: 20000, data: { list, pagination: { total_pages: pages.length } } }
  })
})

it('lists objects, products and logos together, newest first, to the last page', async () => {
  library.show('character')
  // Ana's answer is still on its way here and must not turn up among the objects.
  library.show('object') // before the first answer
  await settled()
  // The key has no time of change and therefore comes last.
  expect(names()).toEqual(['tea', 'cup', 'key'])
  await library.list.loadMore()
  // Only products have a second page. Its salt is added at the end, and the pages before it keep
  // their order.
  expect(names()).toEqual(['tea', 'cup', 'key', 'salt'])
  expect(library.list.isEnd.value).toBe(true)
})

it('removes a file from the list only if the server has deleted it', async () => {
  library.show('object')
  await settled()
  const [tea, cup] = library.list.items.value
  const refusal = { status: 40000, msg: 'A film is being made with it', data: null } as never
  vi.mocked(deleteVideoAsset).mockResolvedValueOnce(refusal)
  // The refusal is thrown before the list is touched, so all three files stay.
  await expect(library.remove(tea!)).rejects.toThrow('A film is being made with it')
  expect(names()).toEqual(['tea', 'cup', 'key'])
  vi.mocked(deleteVideoAsset).mockResolvedValueOnce({ status: 20000, data: null })
  await library.remove(cup!)
  expect(names()).toEqual(['tea', 'key'])
})

const image = (url: string, role?: VideoFile['role']): VideoFile => ({
  media_type: 'image',
  url,
  role,
})
const video = (thumb_url: string): VideoFile => ({ media_type: 'video', url: 'v', thumb_url })
// In order: a preferred role beats an earlier picture, a picture without an address is skipped, a
// video lends its frame, a frame that isn't on https is refused, and files that are no list give
// no cover.
it.each<{ files: VideoFile[]; cover: string }>([
  { files: [image('a'), image('b', 'identity_board')], cover: 'b' },
  { files: [image(''), image('a')], cover: 'a' },
  { files: [video('https://x/1.jpg')], cover: 'https://x/1.jpg' },
  { files: [video('file:///1.jpg')], cover: '' }, // an address on another phone
  { files: {} as never, cover: '' },
])('the cover of $files is "$cover"', ({ files, cover }) => {
  expect(assetCoverUrl({ file_manifest: { files } })).toBe(cover)
})
