/** Lets the user put songs into another order: one is lifted, moved and dropped. */
import { shallowRef, type ShallowRef } from 'vue'

export interface SongOrderOptions<Song extends { id: string }> {
  songs: ShallowRef<Song[]>
  /** `previous` and `next` are the song's new neighbours. At an end of the list, one is missing. */
  send(song: Song, previous: Song | undefined, next: Song | undefined): Promise<void>
  /** Called when all requests are answered. */
  settled(hasFailed: boolean): void
}

export function createSongOrder<Song extends { id: string }>({
  songs,
  send,
  settled,
}: SongOrderOptions<Song>) {
  const lifted = shallowRef<Song>()
  let before: Song[] = []
  /** Sends moves one after the other, as each builds on the one before. */
  let sent = Promise.resolve()
  let latest = 0
  let hasFailed = false

  const placeOf = (song: Song) => songs.value.findIndex(({ id }) => id === song.id)

  async function save(song: Song, previous?: Song, next?: Song): Promise<void> {
    const number = ++latest
    const earlier = sent
    sent = (async () => {
      await earlier
      await send(song, previous, next).catch((error: unknown) => {
        console.warn('[Playlist] the new order was not saved', error)
        hasFailed = true
      })
      if (number !== latest) return
      settled(hasFailed)
      hasFailed = false
    })()
    await sent
  }

  return {
    lifted,
    placeOf,
    lift(song: Song): void {
      lifted.value = song
      before = songs.value
    },
    /** Moves the lifted song. For a place outside the list, it goes to the nearest end. */
    moveTo(place: number): void {
      const song = lifted.value
      if (!song) return
      const target = Math.min(Math.max(0, place), songs.value.length - 1)
      const from = placeOf(song)
      if (from === target || from < 0) return
      songs.value = songs.value.toSpliced(from, 1).toSpliced(target, 0, songs.value[from]!)
    },
    /**
     * Drops the lifted song. Resolves when the server has answered, or at once if the song is back in its
     * old place.
     */
    async drop(): Promise<void> {
      const song = lifted.value
      lifted.value = undefined
      if (!song) return
      const place = placeOf(song)
      if (place < 0 || before[place]?.id === song.id) return
      await save(song, songs.value[place - 1], songs.value[place + 1])
    },
    /** Moves the song back to its old place. */
    cancel(): void {
      if (lifted.value) songs.value = before
      lifted.value = undefined
    },
  }
}
