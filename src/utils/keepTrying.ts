/**
 * Loads what a page shows beside its main content. A failure isn't shown, but the same load is repeated as soon as it
 * may succeed.
 *
 *     const loadTerms = keepTrying('[AiCover] the terms', async (songId: SongId) => {
 *       terms.value = unwrap(await aiCoverApi.getTerms(songId))
 *     })
 */
import { onReachable } from '@/runtime/network'
import { latestOnly } from './latestOnly'

/** The returned function never rejects. Each call replaces the one before, which isn't repeated any more. */
export function keepTrying<Arguments extends unknown[]>(
  name: string,
  load: (...args: Arguments) => Promise<unknown>,
): (...args: Arguments) => Promise<void> {
  const begin = latestOnly()
  let failed: Arguments | undefined

  async function run(...args: Arguments): Promise<void> {
    const isLatest = begin()
    failed = undefined
    try {
      await load(...args)
    } catch (error) {
      console.warn(`${name} did not load`, error)
      if (isLatest()) failed = args
    }
  }
  onReachable(() => void (failed && run(...failed)))
  return run
}

/**
 * For requests about many records, such as the songs of several lists. Pass it the ids of each request that failed:
 * `ask` gets them all when they may succeed.
 */
export function collectFailed(ask: (ids: number[]) => unknown): (ids: number[]) => void {
  const failed = new Set<number>()
  onReachable(() => {
    if (failed.size === 0) return
    const ids = [...failed]
    failed.clear()
    ask(ids)
  })
  return (ids) => ids.forEach((id) => failed.add(id))
}
