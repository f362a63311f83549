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
 * To drop all answers that are still to come, e.g. when the user has left, just call `begin()`.
 */
export function latestOnly(): () => () => boolean {
  let newest = 0
  return () => {
    const own = ++newest
    return () => own === newest
  }
}
