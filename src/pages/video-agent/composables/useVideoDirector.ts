/** The controller of the director's page: one film, the conversation about it, and what goes into it. */
import { computed, ref, shallowRef } from 'vue'
import { openLogin } from '@/composables/renewSession'
import { onLogout, useAuth } from '@/composables/useAuth'
import { useTimedLeave } from '@/composables/useTimedLeave'
import { translate } from '@/locales/translate'
import { showToast } from '@/runtime/feedback'
import { onPageShow, usePage } from '@/runtime/lifecycle'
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

/** ms in which a refusal can be read. */
const LEAVES_AFTER = 900

export function useVideoDirector() {
  const { currentUser, loadUser, isAuthenticated } = useAuth()
  const { state, choiceSheet, selectChoice } = createDirectorState()
  const { project, adopt, editingSource } = state
  const { messages, thinking } = useConversation(state)
  const isTalking = () => thinking.value
  const isUploading = () => intake.uploadBusy.value

  const news = useDirectorNews(state, () => editor.selectionBusy.value || isUploading())
  const editor = createProjectEditor(state, news.refresh)
  const follower = createFollower(() => messages.value)
  const turns = createDirectorTurns(state, {
    follow: follower.follow,
    sourcesReady: () => references.presetReady(),
    refresh: news.refresh,
  })

  const { songs, songsLoading, songsHasMore, findSongs } = useUserSongs()
  const sound = useFilmSound(state)
  const sources = createSourceChoices(state, editor, sound, turns, { isUploading, isTalking })

  const uploadLimits = shallowRef<NonNullable<VideoAgentAccess['upload_limits']>>({})
  const intake = createMaterialIntake(state, turns, sound.selectedSong, uploadLimits)
  const references = createReferencePresets(state, editor, intake)
  const linkImport = useLinkImport(state, editor, intake)
  const library = createMaterialLibrary(state, intake, isTalking)
  const actions = createDirectorActions({
    state,
    messages,
    thinking,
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

  async function loadSongs(keyword?: string, more = false): Promise<void> {
    try {
      await findSongs(keyword, more)
    } catch (error) {
      console.warn('[VideoDirector] no songs', error)
      editor.selectionError.value = translate('video_agent.director.songs_load_failed')
    }
  }

  // Opening
  const findFilm = createFilmOpener(usePage().options)
  const leave = useTimedLeave()
  const initializationError = ref('')
  const initializing = computed(() => !project.value && !initializationError.value)
  const begin = latestOnly()
  let isLoading = false
  let wasLoginAsked = false
  let isRefused = false

  /** A guest is led to the login once. */
  function askLogin(): void {
    if (wasLoginAsked) return void navigateBackOrHome()
    wasLoginAsked = true
    openLogin()
  }

  async function mayEnter(): Promise<boolean> {
    const { allowed, upload_limits = {} } = await getVideoAgentAccess()
    uploadLimits.value = upload_limits
    if (allowed) return true
    if (!isAuthenticated()) askLogin()
    else {
      isRefused = true
      showToast(translate('ui.notifications.video_director_is_not_available_for_this'))
      leave(LEAVES_AFTER)
    }
    return false
  }

  /** A film outlives the song that it was made for. */
  async function findSong({ source_song_id: id }: VideoProject) {
    if (!id) return null
    const known = songs.value.find((song) => isSameId(song.id, id))
    if (known) return known
    const answer = await songService.getDetail(id).catch(() => undefined)
    return isSuccess(answer) ? mapSong(answer.data) : null
  }

  async function load(isLatest: () => boolean): Promise<void> {
    if (!(await mayEnter()) || !isLatest()) return
    if (!(await loadUser())) throw new Error('the user did not load')
    const film = await findFilm()
    const [presets, showMessages] = await Promise.all([
      getVideoReferencePresets(),
      news.fetchMessages(film),
      findSongs(''),
    ])
    const song = await findSong(film)
    if (!isLatest()) return
    references.presets.value = unwrap(presets)
    sound.selectedSong.value = song
    // Together: the newest message is brought into view with its film and its buttons.
    showMessages()
    adopt(film)
    turns.awaitAnswer()
    news.start()
    void linkImport.transferVideo()
  }

  async function retryInitialization(): Promise<void> {
    if (isLoading || project.value || isRefused) return
    if (!isAuthenticated()) return askLogin()
    const isLatest = begin()
    isLoading = true
    wasLoginAsked = false
    initializationError.value = ''
    try {
      await load(isLatest)
    } catch (error) {
      console.warn('[VideoDirector] the film did not open', error)
      if (isLatest() && isAuthenticated()) {
        initializationError.value = translate('video_agent.director.project_load_failed')
      } else if (isLatest()) askLogin()
    } finally {
      if (isLatest()) isLoading = false
    }
  }
  onPageShow(() => void retryInitialization())

  /** Whoever comes next begins anew. */
  onLogout(() => {
    begin()
    isLoading = false
    news.stop()
    state.reset()
    intake.reset()
    sound.selectedSong.value = null
    actions.input.value = linkImport.shareText.value = ''
  })

  return {
    // The film and the conversation
    project,
    adopt,
    messages,
    thinking,
    currentUser,
    finalVideoUrl: computed(() => project.value?.final_video?.url || ''),
    showOpening: computed(
      () => messages.value.length === 0 && project.value?.stage !== 'completed',
    ),
    initializing,
    initializationError,
    retryInitialization,
    goBack: navigateBackOrHome,

    // Questions and scrolling
    choiceSheet,
    selectChoice,
    closeChoiceSheet: () => selectChoice(-1),
    scrollTarget: follower.scrollTarget,
    unseenUpdates: follower.unseenUpdates,
    handleScroll: follower.handleScroll,
    handleReachBottom: follower.handleReachBottom,
    jumpToLatest: follower.jumpToLatest,

    // Turns
    ...actions,

    // Sources
    editingSource,
    selectionBusy: editor.selectionBusy,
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
    uploadBusy: intake.uploadBusy,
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
