/** Supports the shared song with a like. A guest's like is sent once they return signed in. */
import { songKey, songNumber } from '@/composables/player/playQueue'
import { useSocialState } from '@/composables/social/useSocialState'
import { type PlainMessageKey, translate } from '@/locales/translate'
import { showToast } from '@/runtime/feedback'
import { buildUrl, navigateTo, redirectTo } from '@/runtime/navigation'
import { storage } from '@/runtime/storage'
import { authService } from '@/services/authService'
import { openPage } from '@/services/openPage'
import type { ClientSong } from '@/services/songMapper'
import { asRecord, parseRecord, positiveWhole } from '@/utils/serverFields'
import type { ShareExperimentContext } from '@/utils/shareExperiment'
import type { ShareReports } from './shareReports'

const PENDING_KEY = 'qova_wechat_share_pending_call_v1'
/**
 * One day in milliseconds: 24 × 60 × 60 × 1,000. A guest who signs in later than that has to tap
 * again.
 */
const COUNTS_FOR = 86_400_000

export interface SupportCallSource {
  song: () => ClientSong | undefined
  context: () => ShareExperimentContext | null
  reports: ShareReports
}

export function useSupportCall({ song, context, reports }: SupportCallSource) {
  const { isLiked, fetchLikeStatuses, toggleLike } = useSocialState()
  // Tells a return from the login page from any other showing of the page to a guest. Unlike the
  // stored request, it lasts only as long as this instance.
  let isSentToSignIn = false
  // Blocks a second like while one is under way, as a second toggle could take back the first.
  let isCompleting = false

  // Shows a toast only if there is a key, and hands the result back so that `like` can return it
  // for the report in one step.
  function tell(result: string, key?: PlainMessageKey, icon?: 'success') {
    if (key) showToast(translate(key), { icon })
    return result
  }

  async function like(id: number, isReturn: boolean): Promise<string> {
    // The status must be fresh before the toggle: an account that already likes the song would
    // otherwise lose its like.
    if (!(await fetchLikeStatuses([id], true))) {
      const result = 'status_fetch_failed'
      if (authService.isAuthenticated()) {
        return tell(result, 'song.share.network_deserted_try_again_later')
      }
      signIn(id) // the session has ended
      return result
    }
    if (isLiked(id)) {
      // Without a key a direct tap gets no toast here. After a return from the login page the user
      // is told, as the like was requested earlier.
      return tell('already_called', isReturn ? 'song.share.liked_piece' : undefined, 'success')
    }
    const { liked } = (await toggleLike(id)) ?? {}
    // `toggleLike` has already told the user about a failure
    return liked ? tell('success', 'song.share.like_successfully', 'success') : tell('like_failed')
  }

  async function complete(action: 'direct' | 'registration_return'): Promise<void> {
    const id = songNumber(song())
    if (!id || isCompleting || !authService.isAuthenticated()) return
    isCompleting = true
    // Taken before the wait, so the report names the song that was liked even if another one is
    // current by the time of the answer.
    const facts = reports.songFacts()
    const result = await like(id, action === 'registration_return')
    isCompleting = false
    reports.track('share_call_autocomplete_result', { action, result, ...facts })
  }

  // The request is stored before the navigation, so that `resume` finds it whichever way the user
  // returns.
  function signIn(songId: number): void {
    const createdAt = Date.now()
    storage.keep(
      PENDING_KEY,
      JSON.stringify({ songId, context: context(), createdAt, expiresAt: createdAt + COUNTS_FOR }),
    )
    isSentToSignIn = true
    reports.track('share_call_auth_redirect', {
      action: 'navigate_to_login',
      ...reports.songFacts(),
    })
    const url = buildUrl('/pages/auth/login', { from: 'share_call', song_id: songId })
    // If the login page can't be opened on top of this one, it replaces it.
    navigateTo(url).catch(() => void redirectTo(url))
  }

  return {
    async support(): Promise<void> {
      const id = songNumber(song())
      if (!id) return
      // A song already known to be liked isn't toggled again; the tap opens its comments instead.
      const hasLiked = isLiked(id)
      reports.track('share_call_click', {
        action: hasLiked ? 'open_comments_after_call' : 'prestige_call_click',
        authenticated: authService.isAuthenticated(),
        timeline_single_page: false,
        ...reports.songFacts(),
      })
      if (hasLiked) {
        const query = { id, source: 'recommend', open_comments: 1 }
        return openPage(buildUrl('/pages/song/detail', query))
      }
      if (authService.isAuthenticated()) return complete('direct')
      signIn(id)
    },

    /** Call this when the page is shown again, maybe with a signed-in user. */
    async resume(): Promise<void> {
      if (!song()) return
      if (!authService.isAuthenticated()) {
        // A guest who wasn't sent to sign in from here leaves the stored request untouched. One
        // who was has come back without an account, so the request is dropped and can't take
        // effect at a later login.
        if (!isSentToSignIn) return
        isSentToSignIn = false
        storage.remove(PENDING_KEY)
        reports.track('share_call_autocomplete_result', {
          action: 'registration_return',
          result: 'auth_cancelled',
          song_id: songKey(song()),
        })
        return
      }
      const pending = asRecord(parseRecord(storage.get(PENDING_KEY)))
      const songId = positiveWhole(pending.songId)
      // Written as a negation because a missing or invalid `expiresAt` becomes NaN, for which
      // every comparison is false. It then counts as expired.
      if (!songId || !(Number(pending.expiresAt) > Date.now())) {
        return storage.remove(PENDING_KEY)
      }
      // The request belongs to another song and stays stored until that one is shown or the day is
      // over.
      if (songId !== songNumber(song())) return
      // Removed before the like is sent, so a second `resume` during the wait finds nothing, and a
      // failed like isn't repeated on the next return.
      storage.remove(PENDING_KEY)
      isSentToSignIn = false
      await complete('registration_return')
    },
  }
}
