/**
 * Drops answers that arrive late:
 *
 *     const begin = latestOnly()
 *     async function search(text: string) {
 *       const isLatest = begin()
 *       const songs = await findSongs(text)
 *       if (isLatest()) results.value = songs
 *     }
 *
 * A `begin()` alone makes everything that still runs late, as when its user has left.
 */
export function latestOnly(): () => () => boolean {
  let newest = 0
  return () => {
    const own = ++newest
    return () => own === newest
  }
}
