/**
 * The bubble that invites a listener to support the song or to make one. It appears ten seconds into a song,
 * leaves, and returns with other words until the listener reacts.
 */
import { onScopeDispose, readonly, shallowRef, watch } from 'vue'
import { songKey } from '@/composables/player/playQueue'
import { type PlainMessageKey, translate } from '@/locales/translate'
import type { ClientSong } from '@/services/songMapper'
import type { ShareExperimentContext } from '@/utils/shareExperiment'
import type { ShareReports } from './shareReports'

/**
 * In milliseconds, and counted from the latest change of song, sign-in state or quiet state, since
 * each of them restarts the wait.
 */
export const NUDGE_AFTER = 10_000
/**
 * With the pause below, one turn takes 18 seconds: 12 with a bubble and 6 without.
 */
export const NUDGE_SHOWN = 12_000
export const NUDGE_PAUSE = 6_000

type Mode = 'assist' | 'create'
interface Copy {
  id: string
  title: PlainMessageKey
  example?: PlainMessageKey
}

export interface Nudge {
  mode: Mode
  id: string
  eyebrow: string
  title: string
  subtitle: string
}

/**
 * `show` picks an entry by `turn % length` and asserts that it exists, so neither list may be
 * empty. The ids go to analytics as `copy_id`.
 */
const copies: Record<Mode, Copy[]> = {
  assist: [
    { id: 'hear_your_feeling', title: 'song.share.like_request_caption' },
    { id: 'story_in_song', title: 'song.share.life_story_share_caption' },
    { id: 'favorite_line', title: 'song.share.emotional_share_caption' },
  ],
  create: [
    {
      id: 'birthday_for_her',
      title: 'song.share.songwriting_intro',
      example: 'song.share.girlfriend_birthday_prompt',
    },
    {
      id: 'room_241_reunion',
      title: 'song.share.next_song_moments_name_written',
      example: 'song.share.friends_reunion_prompt',
    },
    {
      id: 'song_for_parents',
      title: 'song.share.officially_release_life_into_music',
      example: 'song.share.parents_gratitude_prompt',
    },
  ],
}

/**
 * These are getters, not values, because the state is read anew at each step. `song`, `isSignedIn`
 * and `isQuiet` are also watched, so they must read reactive state for a change to be noticed.
 */
export interface NudgeSource {
  song: () => ClientSong | undefined
  isSignedIn: () => boolean
  isQuiet: () => boolean
  context: () => ShareExperimentContext | null
  reports: ShareReports
}

export function useShareNudge({ song, isSignedIn, isQuiet, context, reports }: NudgeSource) {
  const nudge = shallowRef<Nudge>()
  /** True from the first bubble until the listener reacts, also in the pauses between bubbles. */
  const isNudging = shallowRef(false)
  // One variable holds the first wait, the time on screen and the pause in turn, so a single
  // `clearTimeout` breaks the whole chain.
  let timer: ReturnType<typeof setTimeout> | undefined
  // Key of the last song that got a bubble. `stop` leaves it alone, which is what keeps a closed
  // bubble from returning for the same song. Only one key is kept, so a song can be nudged again
  // after another one was.
  let nudgedSong = ''
  let shownMode: Mode = 'assist'

  function stop(): void {
    clearTimeout(timer)
    nudge.value = undefined
    isNudging.value = false
  }
  onScopeDispose(stop)

  // Mode and copy come from the visible bubble, so callers that report a reaction must call this
  // before `stop` clears it.
  const facts = () => ({
    mode: nudge.value?.mode,
    copy_id: nudge.value?.id,
    song_id: songKey(song()),
  })

  // `turn` grows without limit and wraps around the list: with three copies, a start at turn 2
  // shows the third, then turn 3 gives 3 % 3 = 0, the first.
  function show(mode: Mode, turn: number): void {
    const { id, title, example } = copies[mode][turn % copies[mode].length]!
    // An empty nickname also falls back to the general wording. The name is fixed when the bubble
    // appears, while the texts below are getters and are translated when they are read.
    const value1 = song()?.creator?.nickname || translate('common.this_musician')
    isNudging.value = true
    nudge.value = {
      mode,
      id,
      get eyebrow() {
        return mode === 'create'
          ? translate('song.share.inspiration_example_ai_songwriting')
          : translate('song.share.sender_message', { value1 })
      },
      get title() {
        return translate(title)
      },
      get subtitle() {
        return example ? translate(example) : ''
      },
    }
    reports.track('share_conversion_nudge_impression', {
      action: 'nudge_impression',
      authenticated: isSignedIn(),
      ...facts(),
    })
    // The next turn is scheduled only after this bubble has gone, and goes on in the same mode
    // until something calls `stop`.
    timer = setTimeout(() => {
      nudge.value = undefined
      timer = setTimeout(() => show(mode, turn + 1), NUDGE_PAUSE)
    }, NUDGE_SHOWN)
  }

  function start(): void {
    if (!song() || isQuiet()) return
    // Without an experiment the fields are undefined, and a guest gets 'assist'. For the variant
    // 'create_nudge' only an explicit false turns the treatment off, so an undefined
    // `treatmentActive` still leads to 'create'.
    const { variant, treatmentActive } = context() ?? {}
    const isTreated = variant === 'create_nudge' && treatmentActive !== false
    shownMode = isSignedIn() || isTreated ? 'create' : 'assist'
    // The song is marked here and not when the wait begins, so a song whose wait was interrupted
    // still gets its bubble later.
    nudgedSong = songKey(song())
    show(shownMode, Math.floor(Math.random() * copies[shownMode].length))
  }

  watch(
    [() => songKey(song()), isSignedIn, isQuiet],
    ([id, isUser, isStill]) => {
      // Any change first removes the bubble and the pending timer, otherwise two chains could run
      // side by side.
      stop()
      if (!id || isStill) return
      // A guest who saw an 'assist' bubble and then signs in no longer matches that mode: `isUser`
      // is true, the comparison false. Forgetting the song lets it start again after another ten
      // seconds, now with 'create'.
      if (nudgedSong === id && isUser !== (shownMode === 'create')) nudgedSong = ''
      if (nudgedSong !== id) timer = setTimeout(start, NUDGE_AFTER)
    },
    { immediate: true },
  )

  return {
    nudge: readonly(nudge),
    isNudging: readonly(isNudging),
    /** Closes the bubble for this song. */
    end(reason: 'close' | 'create_cta' | 'call_cta'): void {
      // Between two bubbles there is nothing to report, but `stop` has already cancelled the next
      // one by then.
      const ended = nudge.value
      const told = facts()
      stop()
      if (!ended) return
      if (reason === 'close') {
        reports.pressed(
          {
            name: 'conversion_nudge_close',
            text: '关闭引导气泡',
            position: 'conversion_nudge',
            action: 'close',
          },
          { nudge_mode: ended.mode, copy_id: ended.id },
        )
      }
      reports.track('share_conversion_nudge_dismiss', { action: reason, ...told })
    },
    /** Closes the bubble after a tap on it, and returns its content. The caller does what the text suggests. */
    take(): Nudge | undefined {
      // In a pause this returns before `stop`, so the next bubble still comes. The object taken
      // stays usable after `stop`, which only empties the ref.
      const taken = nudge.value
      if (!taken) return undefined
      const action = taken.mode === 'create' ? 'create_song' : 'assist_song'
      const told = facts()
      stop()
      reports.pressed(
        {
          name: `conversion_nudge_${taken.mode}`,
          text: taken.title,
          position: 'conversion_nudge',
          action,
        },
        { nudge_mode: taken.mode, copy_id: taken.id },
      )
      reports.track('share_conversion_nudge_click', { action, ...told })
      return taken
    },
  }
}
