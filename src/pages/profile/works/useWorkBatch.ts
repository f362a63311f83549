/** The chosen songs, and the actions on all of them. */
import { computed, ref } from 'vue'
import { useSongSelection } from '@/components/selection/useSongSelection'
import type { ProfileWorks } from '@/composables/works/useProfileWorksList'
import { type PlainMessageKey, translate } from '@/locales/translate'
import { appEvents } from '@/runtime/events'
import { hideLoading, showActionSheet, showLoading, showModal, showToast } from '@/runtime/feedback'
import { onBackPress } from '@/runtime/lifecycle'
import { unwrap } from '@/services/base/unwrap'
import { patchSong } from '@/services/songRecords'
import { songService } from '@/services/songService'
import { runSongBatch, type SongBatch } from './songBatch'

/**
 * Both actions ask the user first and then go through `run`, which owns the busy state, the
 * progress and the selection. They differ in the request and in how they update the local songs.
 */
export function useWorkBatch(works: ProfileWorks) {
  // Passed as a function, so the selection reads the list as it is at the time, not as it was
  // during setup.
  const selection = useSongSelection(() => works.items.value)
  const { selected } = selection
  const isBusy = ref(false)
  // Also guards `run`, so a second batch can't start while one is under way.
  const canAct = computed(() => selected.size > 0 && !isBusy.value)
  onBackPress(() => isBusy.value)

  function report(
    { successIds, failures }: SongBatch,
    success: (count: number) => string,
    fallbackKey: PlainMessageKey,
  ) {
    if (!failures.length) return showToast(success(successIds.length))
    // If all failed, the first failure's message speaks for the rest.
    if (!successIds.length) return showToast(failures[0]!.message || translate(fallbackKey))
    showToast(
      translate('profile.batch_manage.successful_songs_failed_songs', {
        value1: successIds.length,
        value2: failures.length,
      }),
    )
  }

  /** Keeps failed songs selected, for another try. */
  async function run(options: {
    action(id: number): Promise<unknown>
    busyText: string
    success(count: number): string
    fallbackKey: PlainMessageKey
  }): Promise<SongBatch | undefined> {
    // Checked again here, since the selection may have changed while a dialog was open.
    if (!canAct.value) return undefined
    isBusy.value = true
    // A copy, as the selection is rebuilt below and the total in the progress text must not
    // change.
    const ids = [...selected]
    let done = 0
    const tell = () => {
      // With 5 songs the text ends in " 2/5" after the second; a single song gets no count.
      const count = ids.length > 1 ? ` ${done}/${ids.length}` : ''
      showLoading(options.busyText + count, { mask: true })
    }
    // Using `finally` counts failed songs as done too, and still passes the rejection on to
    // runSongBatch, which needs it to record the failure.
    const act = (id: number) =>
      options.action(id).finally(() => {
        done++
        tell()
      })
    tell()
    // As runSongBatch doesn't reject, the steps below run after failures too and free the screen
    // again.
    const result = await runSongBatch(ids, act, options.fallbackKey)
    // Changes the shared set in place rather than replacing it. If only song 2 of 1, 2 and 3
    // failed, 2 alone stays selected.
    selected.clear()
    for (const { songId } of result.failures) selected.add(songId)
    hideLoading()
    isBusy.value = false
    report(result, options.success, options.fallbackKey)
    return result
  }

  /** Asks the user if a pinned song is selected, as making it private also unpins it. */
  async function mayUnpin(): Promise<boolean> {
    // Sees only songs in the list as loaded at this moment.
    const isPinned = works.items.value.some((song) => song.isPinned && selection.isSelected(song))
    if (!isPinned) return true
    const { confirmed } = await showModal({
      title: translate('song.actions.cancel_homepage_pin_same_time'),
      content: translate('profile.song_more_menu.after_being_set_to_private_the'),
      confirmText: translate('song.actions.make_private'),
    })
    return confirmed
  }

  async function setVisibility() {
    const choices = [
      translate('album.playlist_form.set_as_public'),
      translate('song.actions.make_private'),
    ]
    // A rejected sheet counts as no choice.
    const choice = await showActionSheet(choices).catch(() => undefined)
    // Compared with undefined, because 0 is a real choice: the first entry, public.
    if (choice === undefined) return
    const isPublic = choice === 0
    if (!isPublic && !(await mayUnpin())) return
    await run({
      async action(id) {
        // The local song is changed only after this line, so a request that throws leaves it as it
        // was.
        unwrap(await songService.setVisibility(id, isPublic))
        patchSong(id, { isPublic })
        // Keeps the local song in step with the server, where making it private ends the pin.
        if (!isPublic) patchSong(id, { isPinned: false, pinPosition: undefined })
      },
      busyText: translate('common.processing'),
      success: (count) =>
        translate('profile.batch_manage.visibility_updated', {
          count,
          visibility: translate(isPublic ? 'profile.tabs.public' : 'profile.tabs.private'),
        }),
      fallbackKey: 'settings.password.setting_failed_try_again',
    })
  }

  async function deleteAll() {
    const { confirmed } = await showModal({
      title: translate('profile.batch_manage.batch_deletion'),
      content: translate('profile.batch_manage.the_selected_works_will_be_moved', {
        value1: selected.size,
      }),
      confirmText: translate('song.actions.confirm_deletion'),
      confirmColor: 'var(--danger)',
    })
    if (!confirmed) return
    // Collected separately from the batch's result, and filled only once a song's deletion went
    // through.
    const gone: number[] = []
    await run({
      async action(id) {
        unwrap(await songService.delete(id))
        gone.push(id)
      },
      busyText: translate('song.actions.deleting'),
      success: (value1) =>
        translate('profile.batch_manage.has_been_moved_to_the_recycle', { value1 }),
      fallbackKey: 'profile.batch_manage.batch_deletion_failed_please_try_again',
    })
    // Removes all deleted songs from the app's lists together, after the last request.
    for (const id of gone) patchSong(id, { isDeleted: true, status: 0 })
    // Sent once for the whole batch, even if some songs failed, but not if none was deleted.
    if (gone.length) appEvents.emit('recycle-bin-changed')
  }

  return { ...selection, isBusy, canAct, setVisibility, deleteAll }
}
