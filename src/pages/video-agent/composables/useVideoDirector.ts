/** The controller of the director's page: a film, its conversation and its sources. */
import { computed, ref, shallowRef, watch } from 'vue'
import { renewSession } from '@/composables/renewSession'
import { onLogout, useAuth } from '@/composables/useAuth'
import { useOwnPage } from '@/composables/navigation/useOwnPage'
import { useTimedLeave } from '@/composables/navigation/useTimedLeave'
import { translate } from '@/locales/translate'
import { appEvents } from '@/runtime/events'
import { showToast } from '@/runtime/feedback'
import { usePage } from '@/runtime/lifecycle'
import { navigateBackOrHome } from '@/runtime/navigation'
import { isSuccess, unwrap } from '@/services/base/unwrap'
import { mapSong } from '@/services/songMapper'
import { songService } from '@/services/songService'
import { getVideoAgentAccess, getVideoReferencePresets } from '@/services/videoAgent'
import type { VideoAgentAccess, VideoProject } from '@/services/videoAgentRecords'
import { latestOnly } from '@/utils/latestOnly'
import { isSameId } from '@/utils/serverFields'
import { useConversation } from './conversation'
import { createDirectorActions } from './directorActions'
import { useDirectorNews } from './directorNews'
import { createDirectorState } from './directorState'
import { createDirectorTurns } from './directorTurns'
import { useFilmSound, useUserSongs } from './filmSound'
import { createFollower } from './followLatest'
import { createInspirationMenus } from './inspirationMenus'
import { createMaterialIntake } from './materialIntake'
import { createMaterialLibrary } from './materialLibrary'
import { createFilmOpener } from './openFilm'
import { createProjectEditor } from './projectChanges'
import { createReferencePresets, useLinkImport } from './referenceVideos'
import { createSourceChoices } from './sourceChoices'

/** Time in ms for the user to read the refusal before the page closes. */
const LEAVES_AFTER = 900

/**
 * Builds the parts of the page around one shared state and joins their members into a single
 * object for the view. The order matters, since most parts receive earlier ones as arguments;
 * where a part needs a later one, it gets a function that looks it up when called.
 */
export function useVideoDirector() {
  const { currentUser } = useAuth()
  const { state, choiceSheet, selectChoice } = createDirectorState()
  const { project, adopt, editingSource } = state
  const messages = useConversation(state)

  // `beginAnother` uses constants that are created further down, such as `intake` and `actions`,
  // so this callback may run only after the whole setup is through.
  const news = useDirectorNews(state, () => beginAnother())
  const editor = createProjectEditor(state, news.refresh)
  const follower = createFollower(() => messages.value)
  const turns = createDirectorTurns(state, {
    follow: follower.follow,
    // `references` doesn't exist yet: it needs `intake`, which in turn needs `turns`. The arrow
    // function puts off the access until a turn is sent.
    sourcesReady: () => references.presetReady(),
    refresh: news.refresh,
  })

  const { songs, songsLoading, songsHasMore, findSongs } = useUserSongs()
  const sound = useFilmSound(state)
  const sources = createSourceChoices(state, editor, sound, turns)

  const uploadLimits = shallowRef<NonNullable<VideoAgentAccess['upload_limits']>>({})
  const intake = createMaterialIntake(state, turns, sound.selectedSong, uploadLimits)
  const references = createReferencePresets(state, editor, intake)
  const linkImport = useLinkImport(state, editor, intake)
  const library = createMaterialLibrary(state, intake)
  const actions = createDirectorActions({
    state,
    messages,
    isRead: news.isRead,
    turns,
    intake,
    library,
    preset: () => references.selectedPreset.value,
  })
  const menus = createInspirationMenus(
    state,
    library,
    turns,
    actions.sendAction,
    follower.jumpToLatest,
  )

  // Handles its own failure, so a song list that can't be loaded leaves an error text but does not
  // keep the film from opening.
  async function loadSongs(keyword?: string, more = false): Promise<void> {
    try {
      await findSongs(keyword, more)
    } catch (error) {
      console.warn('[VideoDirector] no songs', error)
      editor.selectionError.value = translate('video_agent.director.songs_load_failed')
    }
  }

  // A new list removes only the message about the songs. The same field also holds errors of other
  // choices, and those must stay.
  watch(songs, () => {
    const text = translate('video_agent.director.songs_load_failed')
    if (editor.selectionError.value === text) editor.selectionError.value = ''
  })

  // Opening
  const { findFilm, forget } = createFilmOpener(usePage().options)
  const leave = useTimedLeave()
  const hasNotOpened = ref(false)
  // Each call makes the earlier checks outdated, so an opening that was overtaken can notice it
  // after its next `await`.
  const begin = latestOnly()
  // The opening in progress, if there is one. It prevents a second one from starting beside it and
  // lets a retry wait for its end.
  let opening: Promise<void> | undefined
  let isRefused = false

  // On a refusal the flag keeps the page from trying to open again while the message is still
  // showing.
  async function mayEnter(): Promise<boolean> {
    const { allowed, upload_limits = {} } = await getVideoAgentAccess()
    uploadLimits.value = upload_limits
    if (allowed) return true
    isRefused = true
    showToast(translate('ui.notifications.video_director_is_not_available_for_this'))
    leave(LEAVES_AFTER)
    return false
  }

  /** Returns null if the film has no song, or if the song can't be loaded. */
  async function findSong({ source_song_id: id }: VideoProject) {
    if (!id) return null
    // `load` fetches the list before it calls this, so a song that is already in it costs no
    // further request.
    const known = songs.value.find((song) => isSameId(song.id, id))
    if (known) return known
    const answer = await songService.getDetail(id).catch(() => undefined)
    return isSuccess(answer) ? mapSong(answer.data) : null
  }

  async function load(isLatest: () => boolean): Promise<void> {
    if (!(await mayEnter()) || !isLatest()) return
    const film = await findFilm()
    // These don't depend on each other and run side by side. The messages are only fetched here;
    // they appear when the returned function is called.
    const [presets, showMessages] = await Promise.all([
      getVideoReferencePresets(),
      news.fetchMessages(film),
      loadSongs(''),
    ])
    const song = await findSong(film)
    // There is no `await` after this check, so a logout or a newer opening can't come between the
    // steps that put the film on the page.
    if (!isLatest()) return
    references.presets.value = unwrap(presets)
    sound.selectedSong.value = song
    // Messages and film are set together, so that the newest message is scrolled into view with its buttons.
    showMessages()
    adopt(film)
    turns.awaitAnswer()
    news.start()
    void linkImport.transferVideo()
  }

  async function open(): Promise<void> {
    const isLatest = begin()
    hasNotOpened.value = false
    try {
      await load(isLatest)
    } catch (error) {
      console.warn('[VideoDirector] the film did not open', error)
      // An overtaken opening must not show its error over the newer one. If `renewSession` takes
      // charge of the error, no failure is shown either.
      if (isLatest() && !renewSession(error)) hasNotOpened.value = true
    } finally {
      // An overtaken opening leaves the variable alone, since it may already hold the promise of
      // its successor.
      if (isLatest()) opening = undefined
    }
  }

  const { hasFailed, load: loadOwner } = useOwnPage(() => {
    // A film that is already open, a refusal or a running opening makes this do nothing, so it can
    // be called repeatedly.
    if (!project.value && !isRefused) opening ??= open()
  })
  const initializationError = computed(() =>
    hasFailed.value || hasNotOpened.value
      ? translate('video_agent.director.project_load_failed')
      : '',
  )

  function clear(): void {
    // Called only for its effect: a film that is still loading becomes outdated and won't be put
    // into the emptied state.
    begin()
    opening = undefined
    news.stop()
    state.reset()
    intake.reset()
    linkImport.forgetLink()
    sound.selectedSong.value = null
  }

  /** Starts a new film after this one was deleted, and keeps an unanswered message for it. */
  function beginAnother(): void {
    // Looks for the last failed turn that the user typed; turns with an action came from a button.
    // This must happen before `clear`, which resets the state that holds the turns.
    const unheard = state.turns.value.findLast(({ phase, action }) => phase === 'failed' && !action)
    // Text that is already in the input field wins over the unanswered message.
    actions.input.value ||= unheard?.text ?? ''
    clear()
    forget()
    opening = open()
  }
  appEvents.on('video:sessionDeleted', ({ sessionId }) => {
    // Deleting some other film's session leaves this page as it is.
    if (sessionId === project.value?.session_id) beginAnother()
  })

  /** Clears everything for the next user. */
  onLogout(() => {
    clear()
    // `clear` leaves the input alone because `beginAnother` carries text over in it, so a logout
    // has to empty it separately.
    actions.input.value = ''
  })

  return {
    // The film and the conversation
    project,
    /** Takes over a saved edit, on which the director may comment. */
    takeEdited(edited: VideoProject): void {
      // The conversation is fetched again only if `adopt` reports that it took the edit over.
      if (adopt(edited)) void news.refresh()
    },
    messages,
    thinking: state.isTalking,
    currentUser,
    finalVideoUrl: computed(() => project.value?.final_video?.url || ''),
    showOpening: computed(
      () => messages.value.length === 0 && project.value?.stage !== 'completed',
    ),
    initializing: computed(() => !project.value && !initializationError.value),
    initializationError,
    // `loadOwner` starts the opening but does not hand back its promise, so that is awaited
    // separately. The caller can thus show progress until the film is open or has failed.
    async retryInitialization(): Promise<void> {
      await loadOwner()
      await opening
    },
    goBack: navigateBackOrHome,

    // Questions and scrolling
    choiceSheet,
    selectChoice,
    // Closing goes through the same function as a choice, with -1, which can't be a position in
    // the list.
    closeChoiceSheet: () => selectChoice(-1),
    scrollTarget: follower.scrollTarget,
    unseenUpdates: follower.unseenUpdates,
    handleScroll: follower.handleScroll,
    handleReachBottom: follower.handleReachBottom,
    jumpToLatest: follower.jumpToLatest,
    showQuestion: follower.showQuestion,

    // Turns
    ...actions,

    // Sources
    editingSource,
    selectionBusy: state.isSelecting,
    isFree: state.isFree,
    selectionError: editor.selectionError,
    songs,
    songsLoading,
    songsHasMore,
    loadSongs,
    ...sources,
    selectedSong: sound.selectedSong,
    previewMusic: sound.previewMusic,
    musicPreviewPlaying: sound.musicPreviewPlaying,
    musicPreviewTime: sound.musicPreviewTime,
    playAudio: sound.playAudio,
    stopAudio: sound.stopAudio,

    // Material
    selectedFiles: intake.selectedFiles,
    removeSelectedFile: intake.removeSelectedFile,
    uploadBusy: state.isUploading,
    inputUpload: intake.inputUpload,
    retryUpload: intake.retryUpload,
    assetPickerVisible: library.assetPickerVisible,
    assetPickerKind: library.assetPickerKind,
    uploadForKind: library.uploadForKind,
    selectAsset: library.selectAsset,
    openReferenceLibrary: library.openReferenceLibrary,
    ...menus,
    presets: references.presets,
    selectPreset: references.selectPreset,
    ...linkImport,
  }
}
