/** The user's voices, with the progress of those being cloned. */
import { computed, reactive, watch } from 'vue'
import { renewSession } from '@/composables/renewSession'
import { useAction } from '@/composables/useAction'
import { onLogout, useAuth } from '@/composables/useAuth'
import { usePagedList } from '@/composables/usePagedList'
import { usePolling } from '@/composables/usePolling'
import { type PlainMessageKey, translate } from '@/locales/translate'
import { showToast } from '@/runtime/feedback'
import { unwrapLoosely } from '@/services/base/unwrap'
import { type UserVoice, userVoicesApi } from '@/services/userVoicesApi'
import { isSameId } from '@/utils/serverFields'
import type { VoiceAccessState } from './useVoiceAccess'

/**
 * The list is a single page of this size, so `hasMore` is false below.
 */
const MOST_VOICES = 80
const POLLED_EVERY = 8_000
const POLLED_AT_ONCE = 3

/** Hides voices whose cloning has failed. */
const isShown = ({ status }: UserVoice) => status !== 'failed'

export type VoiceListState = ReturnType<typeof useVoiceList>

export function useVoiceList(access: VoiceAccessState) {
  const { loadUser } = useAuth()
  const list = usePagedList<UserVoice>(
    async () => {
      // Not awaited, so the list doesn't wait for the options.
      void access.refresh()
      const answer = unwrapLoosely(await userVoicesApi.list(MOST_VOICES), [0], '')
      // Anything but an array counts as an empty list.
      const voices = Array.isArray(answer) ? answer : []
      return { list: voices.filter(isShown), hasMore: false }
    },
    { pageSize: MOST_VOICES, keyOf: ({ id }) => String(id) },
  )
  onLogout(list.reset)

  const find = ({ id }: UserVoice) => list.items.value.find((voice) => isSameId(voice.id, id))
  const without = (voices: UserVoice[], { id }: UserVoice) =>
    voices.filter((voice) => !isSameId(voice.id, id))

  /** Updates a voice, but doesn't bring back one that was deleted meanwhile. */
  function replace(fresh: UserVoice): void {
    if (!find(fresh)) return
    list.change((voices) =>
      isShown(fresh)
        ? voices.map((voice) => (isSameId(voice.id, fresh.id) ? fresh : voice))
        : without(voices, fresh),
    )
  }

  /** Refreshes the balance too, as voices cost credits. */
  function refreshCredits(): void {
    void access.refresh()
    void loadUser(true)
  }

  // Builds the error handler for an action. It shows a toast only if `renewSession` hasn't dealt
  // with the error.
  const tell = (fallback: PlainMessageKey) => (_: string, error: unknown) =>
    void (renewSession(error) || showToast(access.errorText(error, fallback)))

  // Ids of voices with a request under way. The set is reactive so that `isPolled` can drive the
  // display.
  const polled = reactive(new Set<string>())
  async function poll(voice: UserVoice, isByHand = false): Promise<void> {
    const id = String(voice.id)
    // A poll by hand and a timed one may meet on the same voice; the second gives way.
    if (polled.has(id)) return
    polled.add(id)
    try {
      const fresh = unwrapLoosely(await userVoicesApi.poll(voice.id), [0], '')
      // Read after the request but before `replace`, which removes a failed voice. The messages
      // below thus appear only when a voice leaves "processing" in this very step. One deleted
      // during the request has no status here, so neither result is announced.
      const before = find(voice)?.status
      replace(fresh)
      if (before === 'processing' && fresh.status === 'succeeded') {
        showToast(translate('profile.voice_manager.the_sound_is_ready'))
        void access.refresh()
      } else if (before === 'processing' && fresh.status === 'failed') {
        const text = translate('profile.voice_manager.the_sound_cloning_is_not_completed')
        showToast(text, { duration: 2_400 })
        // A failure reloads the user as well, unlike a success, which refreshes only the options.
        refreshCredits()
      } else if (isByHand) {
        showToast(translate('profile.voice_manager.status_updated'))
      }
    } catch (error) {
      // Timed polls fail silently, as a voice still in progress gets another try in a later round.
      if (isByHand) tell('profile.voice_manager.status_refresh_failed')('', error)
    } finally {
      polled.delete(id)
    }
  }

  const shaping = computed(() => list.items.value.filter(({ status }) => status === 'processing'))
  const rounds = usePolling(async () => {
    // Polls one voice after another and at most three per round. With five in progress, the fourth
    // gets its turn once one of the first three is finished or removed.
    for (const voice of shaping.value.slice(0, POLLED_AT_ONCE)) await poll(voice)
  }, POLLED_EVERY)
  // Watches whether there are any rather than how many, so going from two voices to one doesn't
  // restart the timer.
  watch(
    () => shaping.value.length > 0,
    (isWaiting) => (isWaiting ? rounds.start() : rounds.stop()),
  )

  const rename = useAction(
    async (voice: UserVoice, name: string) => {
      const answer = unwrapLoosely(await userVoicesApi.rename(voice.id, name), [0], '')
      // The order matters: the new name replaces the old one, and fields returned by the server
      // override both. If the answer has no fields, the new name still shows.
      replace({ ...voice, name, ...answer })
      showToast(translate('profile.voice_manager.name_updated'))
      return true
    },
    'profile.voice_manager.rename_failed',
    tell('profile.voice_manager.rename_failed'),
  )

  const remove = useAction(
    async (voice: UserVoice) => {
      unwrapLoosely(await userVoicesApi.delete(voice.id), [0], '')
      // Reached only after the request has succeeded, so a voice that couldn't be deleted stays in
      // the list.
      list.change((voices) => without(voices, voice))
      refreshCredits()
      showToast(translate('profile.voice_manager.the_sound_has_been_deleted'))
      return true
    },
    'profile.voice_manager.deletion_failed_please_try_again_later',
    tell('profile.voice_manager.deletion_failed_please_try_again_later'),
  )

  return {
    list,
    isPolled: ({ id }: UserVoice) => polled.has(String(id)),
    poll,
    /** Resolves with true on success. */
    rename: rename.run,
    isRenaming: rename.isBusy,
    remove: remove.run,
    isRemoving: remove.isBusy,
    add(voice: UserVoice): void {
      // Puts the voice on top and takes out an entry with the same id, so that adding it twice
      // leaves one.
      if (isShown(voice)) list.change((voices) => [voice, ...without(voices, voice)])
      // Runs even for a voice that isn't shown, since the credits may have changed all the same.
      refreshCredits()
    },
  }
}
