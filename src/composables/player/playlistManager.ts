/** The play queue: its songs, the current one, the way to load more, and a copy on the phone. */
import { shallowRef } from 'vue'
import { onAppHide } from '@/runtime/lifecycle'
import { storage } from '@/runtime/storage'
import type { ClientSong } from '@/services/songMapper'
import { addSong, findSong, withoutDeleted } from '@/services/songRecords'
import { parseRecord } from '@/utils/serverFields'
import { defaultPageSize } from '../usePagedList'
import { isPlayable, type PlaySource, songKey } from './playQueue'
import { loadPlaylistPage, type PlaylistPage, type QueueLoadConfig } from './playlistLoader'

export interface PlaylistConfig {
  source: PlaySource
  loadConfig: QueueLoadConfig
  listId?: string
  initialPage?: number
  initialPageSize?: number
}

/** The stored queue: without lyrics and limited in length, as it is written at every change. */
interface PersistedQueueState {
  queue: ClientSong[]
  currentIndex: number
  currentPage: number
  pageSize: number
  hasMore: boolean
  config: Pick<PlaylistConfig, 'source' | 'loadConfig' | 'listId'> | null
  lastUpdateTime: number
}

const STORAGE_KEY = 'qova_playlist_state'
const KEPT_FOR = 30 * 60_000
const KEPT_SONGS = 100
const PRELOAD_WITHIN = 3
const SAVE_AFTER = 1_000

export class PlaylistManager {
  private readonly queueRef = shallowRef<ClientSong[]>([])
  private currentIndex = 0
  private currentPage = 1
  private pageSize = defaultPageSize
  private hasMore = true
  /** Without it the queue never loads more. */
  private playlistConfig?: PlaylistConfig
  private loading = false
  /** Rises with every new queue, so that late pages of the previous one are ignored. */
  private queueGeneration = 0
  private saveTimer?: ReturnType<typeof setTimeout>

  constructor() {
    this.loadFromStorage()
  }

  getQueueRef() {
    return this.queueRef
  }

  getQueue(): ClientSong[] {
    return this.queueRef.value
  }

  getCurrentIndex(): number {
    return this.currentIndex
  }

  getCurrentSong(): ClientSong | undefined {
    return this.queueRef.value[this.currentIndex]
  }

  /** Ignores an index outside the queue. */
  setCurrentIndex(index: number): void {
    if (!(index in this.queueRef.value)) return
    this.currentIndex = index
    this.notifyStateChange()
  }

  hasLoadConfig(): boolean {
    return this.playlistConfig !== undefined
  }

  hasMorePages(): boolean {
    return this.hasLoadConfig() && this.hasMore
  }

  getLoadConfig(): QueueLoadConfig | undefined {
    return this.playlistConfig?.loadConfig
  }

  getNextPage(): number {
    return this.currentPage + 1
  }

  setQueue(songs: ClientSong[], config?: PlaylistConfig): void {
    this.replaceQueue(songs, {
      currentPage: config?.initialPage || 1,
      pageSize: config?.initialPageSize || defaultPageSize,
      hasMore: true,
      playlistConfig: config,
    })
  }

  setStandaloneSong(song: ClientSong): void {
    this.replaceQueue([song], {
      currentPage: 1,
      pageSize: defaultPageSize,
      hasMore: false,
      playlistConfig: undefined,
    })
  }

  /** Replaces a list that was sorted or filtered while one of its songs is playing. */
  replaceQueuePreservingCurrent(
    songs: ClientSong[],
    page = 1,
    hasMore = true,
    loadConfig?: QueueLoadConfig,
  ): void {
    const current = this.getCurrentSong()
    const seen = new Set<string>()
    const queue = songs.filter((song) => {
      const isNew = !seen.has(songKey(song))
      seen.add(songKey(song))
      return isNew && isPlayable(song)
    })
    if (current && !seen.has(songKey(current))) queue.unshift(current)
    if (loadConfig && this.playlistConfig) this.playlistConfig.loadConfig = loadConfig
    const index = queue.findIndex((song) => current && songKey(song) === songKey(current))
    this.replaceQueue(queue, { currentIndex: Math.max(0, index), currentPage: page, hasMore })
  }

  /** Removes deleted songs. If the current one is among them, the caller has to choose another. */
  dropDeletedSongs(): void {
    const queue = this.queueRef.value
    const isBefore = (song: ClientSong, index: number) =>
      song.isDeleted && index < this.currentIndex
    this.currentIndex -= queue.filter(isBefore).length
    this.queueRef.value = withoutDeleted(queue)
    this.notifyStateChange()
  }

  shouldPreload(): boolean {
    const isNearEnd = this.currentIndex >= this.queueRef.value.length - PRELOAD_WITHIN
    return this.hasMore && !this.loading && isNearEnd
  }

  /** Appends the next page with playable songs, and returns them. */
  async preloadMore(): Promise<ClientSong[]> {
    const { playlistConfig, queueGeneration } = this
    if (!playlistConfig || !this.shouldPreload()) return []
    const isCurrent = () =>
      queueGeneration === this.queueGeneration && playlistConfig === this.playlistConfig
    this.loading = true
    try {
      for (;;) {
        const page = this.getNextPage()
        const result = await loadPlaylistPage(playlistConfig.loadConfig, page, this.pageSize)
        if (!isCurrent()) return []
        const added = this.appendPage(page, result)
        if (added) return added
      }
    } catch (error) {
      console.error('[PlaylistManager] Preload failed:', error)
      return []
    } finally {
      if (queueGeneration === this.queueGeneration) this.loading = false
    }
  }

  /** Returns undefined if nothing on the page can be played, but there are more pages. */
  private appendPage(page: number, { list, hasMore }: PlaylistPage): ClientSong[] | undefined {
    const playable = list.filter(isPlayable)
    if (list.length) this.currentPage = page
    // Songs without sound are still being made. A page with some of them isn't taken for the last one.
    const hasSilent = playable.length > 0 && playable.length < list.length
    this.hasMore = list.length > 0 && (hasMore || hasSilent)
    const known = new Set(this.queueRef.value.map(songKey))
    const added = playable.filter((song) => !known.has(songKey(song)))
    if (added.length) this.queueRef.value = [...this.queueRef.value, ...added]
    this.notifyStateChange()
    return playable.length || !this.hasMore ? added : undefined
  }

  private replaceQueue(
    songs: ClientSong[],
    place: {
      currentIndex?: number
      currentPage: number
      pageSize?: number
      hasMore: boolean
      playlistConfig?: PlaylistConfig
    },
  ): void {
    this.queueGeneration += 1
    this.queueRef.value = songs
    this.loading = false
    Object.assign(this, { currentIndex: 0, ...place })
    this.notifyStateChange()
  }

  /** Saves after a pause, as playing a song changes the queue and the index one after the other. */
  notifyStateChange(): void {
    this.saveTimer ??= setTimeout(() => this.saveWhatIsDue(), SAVE_AFTER)
  }

  /** Call this when the app leaves the screen, as the phone may then end it. */
  saveWhatIsDue(): void {
    if (this.saveTimer === undefined) return
    clearTimeout(this.saveTimer)
    this.saveTimer = undefined
    this.saveToStorage()
  }

  /** Stores the current song and those around it. Songs further down the list are loaded again later. */
  private saveToStorage(): void {
    const { currentIndex, currentPage, pageSize, hasMore, playlistConfig } = this
    const { source, loadConfig, listId } = playlistConfig ?? {}
    const queue = this.queueRef.value
    const start = Math.max(0, Math.min(currentIndex - KEPT_SONGS / 2, queue.length - KEPT_SONGS))
    const end = start + KEPT_SONGS
    const isCut = end < queue.length
    storage.keep(STORAGE_KEY, {
      queue: queue.slice(start, end).map(stripLyricFields),
      currentIndex: currentIndex - start,
      currentPage: isCut ? Math.floor(end / pageSize) : currentPage,
      pageSize,
      hasMore: isCut || hasMore,
      config: playlistConfig ? { source, loadConfig, listId } : null,
      lastUpdateTime: Date.now(),
    })
  }

  private loadFromStorage(): void {
    try {
      const stored = storage.get(STORAGE_KEY)
      if (stored === undefined) return
      const state = parseRecord(stored) as PersistedQueueState | undefined
      const age = Date.now() - (state?.lastUpdateTime ?? 0)
      if (state && age < KEPT_FOR && Array.isArray(state.queue) && state.queue.length) {
        this.restore(state)
      } else storage.remove(STORAGE_KEY)
    } catch (error) {
      console.error('[PlaylistManager] Failed to load from storage:', error)
    }
  }

  private restore({ queue, config, ...state }: PersistedQueueState): void {
    this.queueRef.value = queue.map((song) => findSong(song.id) ?? addSong(song))
    this.currentIndex = Math.min(state.currentIndex || 0, queue.length - 1)
    this.currentPage = state.currentPage || 1
    this.pageSize = state.pageSize || defaultPageSize
    this.hasMore = state.hasMore !== false
    if (!config) return
    const { currentPage: initialPage, pageSize: initialPageSize } = this
    this.playlistConfig = { ...config, initialPage, initialPageSize }
  }
}

const queueLyricFieldNames = new Set([
  'lyrics',
  'lyric',
  'lrc',
  'lrclyrics',
  'lrccontent',
  'srt',
  'rawlrc',
  'rawlyrics',
  'srtcontent',
  'srtlyrics',
  'lyricsdocument',
  'canonicaldocument',
  'lyricstimeline',
  'lyriclines',
  'lyricslines',
  'wordtimeline',
  'alignmentreference',
  'generationlyrics',
  'sourcelyrics',
  'pronunciation',
  'pronunciationlyrics',
  'phonemes',
])

const isLyricField = (name: string) =>
  queueLyricFieldNames.has(name.toLowerCase().replace(/[^a-z0-9]/g, ''))

export function stripLyricFields(song: ClientSong): ClientSong {
  const strip = (value: unknown): unknown => {
    if (Array.isArray(value)) return value.map(strip)
    if (typeof value !== 'object' || value === null) return value
    const kept = Object.entries(value).filter(([name]) => !isLyricField(name))
    return Object.fromEntries(kept.map(([name, part]) => [name, strip(part)]))
  }
  return { ...(strip(song) as ClientSong), lyrics: '' }
}

export const playlistManager = new PlaylistManager()
onAppHide(() => playlistManager.saveWhatIsDue())
