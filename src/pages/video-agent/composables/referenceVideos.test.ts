/*
 * Runs the link import against a mocked server and a fake clock. The test starts transfers for two
 * links, pastes the second one again, and only then lets both transfers finish. Each id contains
 * its link, so the id of the chosen asset shows which transfer was used.
 */
import { effectScope, ref } from 'vue'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { storage } from '@/runtime/storage'
import { SUCCESS } from '@/services/base/unwrap'
import { contentTransferService } from '@/services/contentTransferService'
import { registerVideoAsset } from '@/services/videoAgent'
import type { VideoProject } from '@/services/videoAgentRecords'
import { createDirectorState } from './directorState'
import { useLinkImport } from './referenceVideos'

vi.mock('@/services/contentTransferService')
vi.mock('@/services/videoAgent')

const answer = (data: object) => ({ status: SUCCESS, data }) as never
const scope = effectScope()
/**
 * The mocked `get` reads this at each call, so a new list completes transfers that are already
 * being polled.
 */
let finished: string[]

beforeEach(() => {
  vi.useFakeTimers()
  // A transfer left under the film's key could be continued instead of created, which would change
  // the count of `create` calls.
  storage.clear()
  finished = []
  vi.mocked(contentTransferService.create).mockImplementation(async ({ share_text }) =>
    answer({ id: `of ${share_text}` }),
  )
  vi.mocked(contentTransferService.get).mockImplementation(async (id) =>
    answer({ id, status: finished.includes(String(id)) ? 'completed' : 'downloading' }),
  )
  vi.mocked(registerVideoAsset).mockImplementation(async (source) =>
    answer({ asset_id: 'source_id' in source && source.source_id }),
  )
})
afterEach(() => {
  scope.stop()
  vi.useRealTimers()
})

it('uses only the newest link, even if an earlier one is still loading', async () => {
  const choose = vi.fn<(asset: { asset_id: string }) => Promise<void>>(async () => {})
  const { shareText, transferring, transferVideo } = scope.run(() => {
    const { state } = createDirectorState()
    state.adopt({ project_id: 'p', session_id: 's', current_revision: 1 } as VideoProject)
    return useLinkImport(state, { selectionError: ref('') } as never, { choose } as never)
  })!
  for (const link of ['first', 'second', 'second']) {
    shareText.value = link
    await transferVideo()
    // Longer than the polling interval of 1,000 ms, so the first link is already being polled when
    // the second replaces it.
    await vi.advanceTimersByTimeAsync(1500)
  }
  // Three pastes make two transfers: the last text equals the one being loaded, so `transferVideo`
  // returns early.
  expect(contentTransferService.create).toHaveBeenCalledTimes(2)

  finished = ['of first', 'of second']
  await vi.advanceTimersByTimeAsync(3000)
  expect(choose.mock.calls.map(([{ asset_id }]) => asset_id)).toEqual(['of second'])
  expect(transferring.value).toBe(false)
})
