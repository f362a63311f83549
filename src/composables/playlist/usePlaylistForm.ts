/** The form for a new or an existing playlist or album. */
import { computed, reactive, ref, shallowRef } from 'vue'
import { translate } from '@/locales/translate'
import { wasCancelled } from '@/runtime/error'
import { showModal, showToast } from '@/runtime/feedback'
import { hideKeyboard } from '@/runtime/keyboard'
import { surely } from '@/services/base/surely'
import { unwrap } from '@/services/base/unwrap'
import { hasOwnCover, mapPlaylist, type Playlist } from '@/services/playlistRecord'
import { playlistService } from '@/services/playlistService'
import { uploadFile } from '@/services/uploadService'
import type { ServerRecord } from '@/utils/serverFields'
import { chooseImageWithPurpose } from '../media/pickMedia'
import { patchPlaylistCache } from './playlistPatches'
import { useAction } from '../useAction'
import { onLogout, useAuth } from '../useAuth'
import { fetchUserPlaylists } from './usePlaylist'

/**
 * Counted in code points as signsOf splits them, not in UTF-16 units.
 */
export const LONGEST_TITLE = 20
export const LONGEST_DESCRIPTION = 300

/**
 * A function, so that each draft is its own object. With a shared one, typing a playlist's title
 * would also fill in the album's.
 */
const emptyDraft = () => ({ title: '', description: '', coverUrl: '', isPublic: true })
/**
 * Spreading keeps surrogate pairs together: an emoji of length 2 becomes one entry, so slicing
 * can't cut it in half.
 */
const signsOf = (text: string) => [...text]
/**
 * The comparison depends on the order of the keys, so each object compared must list them as
 * emptyDraft does.
 */
const textOf = (draft: object) => JSON.stringify(draft)

/**
 * With an id the form edits that list and stays locked until load succeeds. Without one it creates
 * a list and is ready at once. The caller has to call load for the first time; after a logout the
 * form does so itself.
 */
export function usePlaylistForm(options: { id?: number; type: Playlist['type'] }) {
  const { id } = options
  const { currentUser } = useAuth()
  const type = ref(options.type)
  /** The typed texts, separately for each type. */
  const drafts = reactive({ playlist: emptyDraft(), album: emptyDraft() })
  // Returns the reactive draft itself, so writing to draft.value.title changes the entry in
  // drafts.
  const draft = computed(() => drafts[type.value])
  /** The saved texts, or those of a new list. */
  let stored = textOf(emptyDraft())

  /** False until an existing list has loaded, so that nothing is saved over it. */
  const isReady = ref(!id)
  const loadError = shallowRef<unknown>(null)
  // Once this is true, save and pickCover do nothing and isDirty returns false, so the page can be
  // left without a question.
  const isSaved = ref(false)
  const isDirty = () =>
    !isSaved.value && isReady.value && Object.values(drafts).some((one) => textOf(one) !== stored)

  async function load(): Promise<void> {
    if (!id) return
    loadError.value = null
    try {
      const list = mapPlaylist(unwrap(await playlistService.getDetail(id)))
      if (!list) throw new Error('the list has no id')
      // The title is shortened before it is stored as the saved state. Otherwise a list with a
      // longer title would look edited as soon as it had loaded.
      const known = {
        title: signsOf(list.title).slice(0, LONGEST_TITLE).join(''),
        description: list.description,
        coverUrl: hasOwnCover(list) ? list.cover_url : '',
        isPublic: list.is_public === 1,
      }
      stored = textOf(known)
      // Both drafts are filled, as isDirty compares both with stored. An empty one for the other
      // type would count as a change.
      for (const one of Object.values(drafts)) Object.assign(one, known)
      // Reached only on success. After a failure save stays blocked, and load can be called again.
      isReady.value = true
    } catch (error) {
      loadError.value = error
    }
  }

  let upload: AbortController | undefined
  const isUploading = ref(false)

  async function pickCover(): Promise<void> {
    if (isUploading.value || isSaving.value || isSaved.value) return
    hideKeyboard()
    // Remembers the draft the cover was chosen for, so that switching the type during the upload
    // doesn't put it into the other one.
    const target = draft.value
    const { signal } = (upload = new AbortController())
    try {
      const [picked] = await chooseImageWithPurpose('coverImage', { count: 1, compressed: true })
      if (!picked) return
      // Set only now, so that the time spent choosing an image doesn't count as an upload. While
      // it is true, save does nothing.
      isUploading.value = true
      const scope = { type: 'songgen' } as const
      target.coverUrl = await uploadFile(picked.path, scope, undefined, {
        signal,
      })
      showToast(translate('album.playlist_form.cover_uploaded_successfully'), { icon: 'success' })
    } catch (error) {
      // An upload stopped by logout or by leaving is no failure to report, whatever error it ends
      // with.
      if (wasCancelled(error) || signal.aborted) return
      console.warn('[Playlist] the cover was not uploaded', error)
      const reason = (error as Error).message || translate('auth.login.unknown_error')
      showToast(translate('album.playlist_form.upload_failed') + reason)
    } finally {
      isUploading.value = false
    }
  }

  // Clears the texts of the user who has left. An existing list is locked again until it has been
  // loaded anew. For a new one, isReady is true at once and load returns without a request.
  onLogout(() => {
    upload?.abort()
    for (const one of Object.values(drafts)) Object.assign(one, emptyDraft())
    stored = textOf(emptyDraft())
    isReady.value = !id
    void load()
  })

  /** Returns the fault of the title; empty if there is none. */
  function findFlaw(title: string): string {
    const value1 = translate(
      type.value === 'album' ? 'album.playlist_form.album_name' : 'album.playlist_form.name',
    )
    if (!title) return translate('album.playlist_form.cannot_be_empty', { value1 })
    // Expects the trimmed title from save: 20 characters pass, 21 don't.
    if (signsOf(title).length <= LONGEST_TITLE) return ''
    return translate('album.playlist_form.cannot_exceed_words', { value1, value2: LONGEST_TITLE })
  }

  /** Finds the user's own list with this title. It is new if it is still empty. */
  async function findNew(title: string): Promise<ServerRecord | undefined> {
    // No type is given, so fetchUserPlaylists looks at created lists only. The search covers the
    // first 20 of them.
    const query = { playlistType: type.value, page: 1, pageSize: 20 }
    const { list } = await fetchUserPlaylists(currentUser.value!.id, query)
    // The empty song count tells the new list from an older one with the same title that already
    // holds songs.
    return list.find((one) => one.title === title && one.song_count === 0)
  }

  /** Resolves with the server's record once it is saved. */
  const { run: save, isBusy: isSaving } = useAction(
    async (): Promise<ServerRecord | undefined> => {
      // Nothing is sent before an existing list has loaded, after a successful save, or while a
      // cover is still uploading and its address is missing.
      if (!isReady.value || isSaved.value || isUploading.value) return undefined
      const { description, coverUrl, isPublic } = draft.value
      const title = draft.value.title.trim()
      const flaw = findFlaw(title)
      if (flaw) return void showToast(flaw)
      hideKeyboard()
      const fields = { title, description, cover_url: coverUrl, is_public: isPublic ? 1 : 0 }
      const isAlbum = type.value === 'album'
      let record: ServerRecord
      if (id) {
        record = unwrap(await playlistService.updatePlaylist(id, fields)) ?? {}
        // The server's values win over the ones sent. If it returns no data, the sent fields alone
        // bring the other screens up to date.
        patchPlaylistCache(id, { ...fields, ...record })
      } else {
        // The key names the type and the title, and findNew lets surely look for the list on the
        // server.
        record = await surely(
          `new ${type.value} ${title}`,
          () => playlistService.createPlaylist({ ...fields, type: type.value }),
          () => findNew(title),
        )
        if (!mapPlaylist(record)) throw new Error('the new list has no id')
      }
      // Set only once the server's answer has been accepted, so after a failure the form can be
      // saved again.
      isSaved.value = true
      const savedKey = isAlbum
        ? 'album.playlist_form.album_information_has_been_saved'
        : 'album.playlist_form.save_successfully'
      const createdKey = isAlbum
        ? 'playlist.playlist_form.album_created_successfully'
        : 'playlist.playlist_form.song_list_created_successfully'
      showToast(translate(id ? savedKey : createdKey), { icon: 'success' })
      return record
    },
    id ? 'song.actions.failed_save' : 'developer.mcp.creation_failed',
  )

  let isAsking = false
  /** Asks before typed texts or a running upload are discarded. Returns false while the form is being saved. */
  async function mayLeave(): Promise<boolean> {
    // isAsking keeps a second attempt to leave from opening another dialog over the first.
    if (isSaving.value || isAsking) return false
    if (isDirty() || isUploading.value) {
      hideKeyboard()
      isAsking = true
      const { confirmed } = await showModal({
        title: translate('playlist.playlist_form.give_up_this_creation'),
        content: translate('playlist.playlist_form.the_filled_in_content_has_not'),
        confirmText: translate('playlist.playlist_form.give_up'),
        cancelText: translate('playlist.playlist_form.continue_to_fill_in'),
      })
      isAsking = false
      if (!confirmed) return false
    }
    // Reached when nothing would be lost or the user has confirmed. Aborting an upload that has
    // already ended has no effect.
    upload?.abort()
    return true
  }

  return {
    type,
    draft,
    isReady,
    loadError,
    load,
    pickCover,
    isUploading,
    save,
    isSaving,
    isSaved,
    isDirty,
    mayLeave,
  }
}
