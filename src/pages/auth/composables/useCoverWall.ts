/** The covers behind the login forms. At first they are those of the last visit, while new ones load for the next. */
import { onMounted, onScopeDispose, ref, shallowRef } from 'vue'
import { storage } from '@/runtime/storage'
import { isSuccess } from '@/services/base/unwrap'
import { songService } from '@/services/songService'
import { buildEnv } from '@/utils/buildEnv'
import { asRecord } from '@/utils/serverFields'
import { type CoverGroups, dealCovers } from '../utils/coverWall'

const KEY = 'login_bg_covers'
/**
 * With fewer covers than this, placeholders fill the gap: 12 found covers get 3 more.
 */
const FEWEST = 15
const PLACEHOLDERS = 20
const RENEW_AFTER = 4_000
const BETWEEN_GROUPS = 80

/**
 * The time plus the index gives each picture of a call its own seed, so that they differ.
 */
const placeholders = (count: number): string[] =>
  Array.from(
    { length: count },
    (_, index) => `${buildEnv.PLACEHOLDER_URL}/seed/${Date.now() + index}/300/300?blur=2`,
  )

/**
 * Fisher–Yates on a copy: each place from the end swaps with a random one at or before it, so
 * every order is equally likely.
 */
function shuffled<T>(list: readonly T[]): T[] {
  const result = [...list]
  for (let last = result.length - 1; last > 0; last--) {
    const other = Math.floor(Math.random() * (last + 1))
    ;[result[last], result[other]] = [result[other]!, result[last]!]
  }
  return result
}

/**
 * An empty `cover_url` falls back to `image_url`. Anything but an http address becomes an empty
 * string, which `renew` filters out.
 */
function coverOf(song: unknown): string {
  const { cover_url, image_url } = asRecord(song)
  const cover = cover_url || image_url
  return typeof cover === 'string' && cover.startsWith('http') ? cover : ''
}

export function useCoverWall(startAfter: number) {
  const groups = shallowRef<CoverGroups>([[], [], []])
  const isReady = ref(false)
  const timers = new Set<ReturnType<typeof setTimeout>>()
  let isGone = false
  // Every delay goes through here, so that leaving the page can cancel it.
  const later = (work: () => void, delay: number) => void timers.add(setTimeout(work, delay))

  /** Shows one group at a time, so that the pictures aren't all decoded at once. */
  function show(covers: readonly string[]) {
    // An answer from the server can still arrive after the page has gone.
    if (isGone) return
    dealCovers(covers).forEach((dealt, place) => {
      // `groups` is a shallow ref and reacts only to a new value, so the list is copied with
      // `with` instead of changed in place.
      const put = () => (groups.value = groups.value.with(place, dealt))
      // The first group appears at once, the second after 80 ms and the third after 160 ms.
      if (place) later(put, place * BETWEEN_GROUPS)
      else put()
    })
  }
  const isEmpty = () => !groups.value[0]?.length

  async function renew({ keepShown }: { keepShown: boolean }) {
    try {
      const answer = await songService.getList({ public_only: true, page: 1, page_size: 40 })
      if (!isSuccess(answer) || !answer.data?.list) return
      const found = answer.data.list.map(coverOf).filter(Boolean)
      const covers = shuffled([...found, ...placeholders(Math.max(0, FEWEST - found.length))])
      // Stored even when the wall keeps its present covers, as the next visit starts with these.
      storage.keep(KEY, covers)
      if (!keepShown || isEmpty()) show(covers)
    } catch (error) {
      console.warn('[Login] no new covers', error)
      // Placeholders shown after a failure aren't stored, so they don't replace the covers of an
      // earlier visit.
      if (isEmpty()) show(placeholders(PLACEHOLDERS))
    }
  }

  // Without stored covers the wall is empty, so new ones are fetched at once and shown. Otherwise
  // the fetch waits 4 seconds and leaves the shown covers alone.
  function load() {
    const stored = storage.get<string[]>(KEY)
    if (!Array.isArray(stored) || !stored.length) return void renew({ keepShown: false })
    show(stored)
    later(() => void renew({ keepShown: true }), RENEW_AFTER)
  }

  // `isReady` turns true first, and the covers follow 50 ms later.
  onMounted(() =>
    later(() => {
      isReady.value = true
      later(load, 50)
    }, startAfter),
  )
  onScopeDispose(() => {
    isGone = true
    timers.forEach(clearTimeout)
  })
  return { groups, isReady }
}
