/** The requests of the app that change something for the user, with what the user taps. */
import { expect, vi } from 'vitest'
import { nextTick } from 'vue'
import { useEmailBinding } from '@/components/account/useEmailBinding'
import { usePhoneBinding } from '@/components/account/usePhoneBinding'
import { useBadgeWall } from '@/components/badges/useBadgeWall'
import { pinVideoSession } from '@/components/history/videoSessions'
import { useCommentDraft } from '@/components/player/comments/composer/useCommentDraft'
import { usePostComment } from '@/components/player/comments/composer/usePostComment'
import { useSongComments } from '@/components/player/comments/useSongComments'
import {
  deleteHistorySession,
  renameSession,
  togglePinSession,
  useSessionHistory,
} from '@/composables/chat/sessionList'
import { useIdentity } from '@/composables/evidence/useIdentity'
import { useMediaLibrary } from '@/composables/media/library/useMediaLibrary'
import { useVideoLinkImport } from '@/composables/media/library/useVideoLinkImport'
import { songNumber } from '@/composables/player/playQueue'
import { addSongsToPlaylist, moveSongs, toggleCollect } from '@/composables/playlist/usePlaylist'
import '@/composables/works/workMarks'
import { usePlaylistForm } from '@/composables/playlist/usePlaylistForm'
import { useAuth } from '@/composables/useAuth'
import { useFollowState } from '@/composables/social/useFollowState'
import { useMinorMode } from '@/composables/useMinorMode'
import { useSocialState } from '@/composables/social/useSocialState'
import { deleteWork, restoreWork } from '@/composables/works/deleteWork'
import { saveSongSettings } from '@/composables/works/saveSongSettings'
import { toggleSongPraise } from '@/pages/chat/components/messages/changeSong'
import { useRedemption } from '@/pages/features/redemption/useRedemption'
import { createDirectorState } from '@/pages/video-agent/composables/directorState'
import { createProjectEditor } from '@/pages/video-agent/composables/projectChanges'
import { useFeedbackForm } from '@/pages/profile/feedback/useFeedbackForm'
import { useInvoiceForm } from '@/pages/profile/invoices/useInvoiceForm'
import { useTaskCenter } from '@/pages/profile/tasks-center/useTaskCenter'
import { useLyricsEditor } from '@/pages/song-extra/lyricsEdit/useLyricsEditor'
import { setPrivacyConsent } from '@/runtime/consent'
import { storage } from '@/runtime/storage'
import { apiService } from '@/services/agent/apiService'
import { aiCoverApi } from '@/services/aiCoverApi'
import { authService } from '@/services/authService'
import { badgeService } from '@/services/badgeService'
import { type ApiResponse, unwrap } from '@/services/base/unwrap'
import { commentService } from '@/services/commentService'
import { contentTransferService } from '@/services/contentTransferService'
import {
  editContinuationDraft,
  forkContinuation,
  getSessionContinuation,
  restoreContinuationDraft,
  selectContinuationSource,
} from '@/services/continuationService'
import { claimDailyCredits } from '@/services/dailyTaskService'
import { evidenceApi } from '@/services/evidenceApi'
import { invoiceApi } from '@/services/invoiceApi'
import { mediaLibraryService } from '@/services/mediaLibraryService'
import { notificationCenterApi } from '@/services/notificationCenterApi'
import { paymentService } from '@/services/paymentService'
import { mapPlaylist } from '@/services/playlistRecord'
import { playlistService } from '@/services/playlistService'
import { reportService } from '@/services/reportService'
import { sessionsApi } from '@/services/sessionsService'
import { type ClientSong } from '@/services/songMapper'
import { songService } from '@/services/songService'
import { socialService } from '@/services/socialService'
import { userService } from '@/services/userService'
import { type UserVoice, userVoicesApi } from '@/services/userVoicesApi'
import { taskService } from '@/services/taskService'
import {
  bindVideoAsset,
  createVideoProject,
  deleteVideoAgentSession,
  listVideoAgentSessions,
  renameVideoAgentSession,
} from '@/services/videoAgent'
import { addVideoAsset, deleteVideoAsset } from '@/services/videoAssets'
import { editVideoProject, getVideoWorkspace } from '@/services/videoWorkspace'
import type { VideoAsset } from '@/services/videoAgentRecords'
import type { AudioUploadMeta } from '@/utils/audioKind'
import { demoAccount } from '../seed/people'
import { control, lastCode, signIn } from '../testing'
import { become, mine, onPage, other, server } from './stage'

export type Tap = () => Promise<unknown> | void
/**
 * Works in two stages: the action prepares data, and the tap it returns sends the change under
 * test. The stub in `open` picks the first change it sees while `line.isWatched` is true, so a
 * change that is just preparation belongs in the action; inside the tap it would take the loss in
 * place of the tested one.
 */
export type Action = () => Tap | Promise<Tap>

/**
 * Shared by the three cover actions. `regenerateJob` replaces `request_id` with 'two', because the
 * job it starts from was already ordered under 'one'.
 */
const cover = {
  prompt: 'A tram at night',
  smart_polish: true,
  reference_song: false,
  expected_credit_cost: 10,
  expected_output_count: 4,
  request_id: 'one',
}

/**
 * Takes a function, not a promise, so the request leaves when the user taps and not while the
 * action prepares. Each tap calls it again with the same arguments, which gives a repeat the same
 * `request_id` where one is part of the order.
 */
export const sure =
  <T>(call: () => Promise<ApiResponse<T>>) =>
  async () =>
    void unwrap(await call())
/**
 * Takes the first row of a listing. The assertions skip the check for an empty list, where the
 * result would be undefined and the callers' destructuring would throw during preparation.
 */
const first = async <T>(call: Promise<ApiResponse<{ list?: T[] }>>) => unwrap(await call).list![0]!

/**
 * Creates a list for the signed-in user and returns its id. Songs go in with a second request,
 * which is skipped when none are given, so `newList('album')` leaves an empty album.
 */
const newList = async (type: 'playlist' | 'album', ...songs: ClientSong[]): Promise<number> => {
  const { id } = unwrap(await playlistService.createPlaylist({ title: 'For the train', type }))
  if (songs.length) unwrap(await playlistService.addSongs(id, songs.map(songNumber)))
  return id
}

/**
 * Mounts the form and fills in the new address but sends nothing, so each of the two email actions
 * decides whether the code is requested before the tap or in it.
 */
async function emailForm() {
  const form = await onPage(() =>
    useEmailBinding(
      () => '',
      () => {},
    ),
  )
  form.email.value = 'noor@new.example'
  await nextTick()
  return form
}

/** Taps by the name of their request. The first answer to a change gets lost during each of them. */
export const actions: Record<string, Action> = {
  'aiCoverApi.createJob': () => sure(() => aiCoverApi.createJob(mine.id, cover)),
  'aiCoverApi.deleteJob': async () => {
    const { id } = unwrap(await aiCoverApi.createJob(mine.id, cover))
    return sure(() => aiCoverApi.deleteJob(mine.id, id))
  },
  'aiCoverApi.regenerateJob': async () => {
    const { id } = unwrap(await aiCoverApi.createJob(mine.id, cover))
    return sure(() => aiCoverApi.regenerateJob(mine.id, id, { ...cover, request_id: 'two' }))
  },
  'authService.appleLogin': () =>
    sure(() => authService.appleLogin({ identity_token: 'simulated-apple:anna' })),
  'authService.login': () => {
    const { email: account, password } = demoAccount
    return sure(() => authService.login({ account, password }))
  },
  'accountBindingService.bindEmail': async () => {
    const form = await emailForm()
    await form.send()
    form.code.value = await lastCode(server)
    return form.bind
  },
  'accountBindingService.sendEmailBindCode': async () => {
    const form = await emailForm()
    // Here `send` is the first change, so its answer is the one that can get lost. The stub in
    // `open` hands the request to the server before it throws, so `lastCode` can find a code
    // although the form got no answer.
    return async () => {
      await form.send()
      form.code.value = await lastCode(server)
      await form.bind()
    }
  },
  'accountBindingService.sendNewPhoneCode': async () => {
    const form = await newPhoneForm()
    return async () => {
      await form.send()
      form.code.value = await lastCode(server)
      await form.submit()
    }
  },
  'accountBindingService.confirmPhoneChange': async () => {
    const form = await newPhoneForm()
    await form.send()
    form.code.value = await lastCode(server)
    return form.submit
  },
  'authService.register': async () => {
    const phone = { phone: '13900003333', country_code: '86' }
    unwrap(await authService.sendCode(phone))
    const code = await lastCode(server)
    return sure(() => authService.register({ ...phone, code, password: 'long enough' }))
  },
  'authService.univerifyLogin': () => {
    const proof = { openid: 'simulated-anna', access_token: 'simulated-token' }
    return sure(() => authService.univerifyLogin(proof))
  },
  'badgeService.claimAll': async () => {
    const badges = await onPage(() => useBadgeWall(() => 0))
    await badges.load()
    return badges.claimAll
  },
  'badgeService.claimOne': async () => {
    const badges = await onPage(() => useBadgeWall(() => 0))
    await badges.load()
    // Flattens the levels of the series into one array, where a series without levels adds
    // nothing. The array is taken once, but the search for a claimable level runs in each tap, so
    // it sees flags that change on these same objects and not a wall loaded anew.
    const levels = badges.wall.value!.series!.flatMap((series) => series.levels ?? [])
    return () => badges.claim(levels.find(({ claimable }) => claimable)!.code)
  },
  'badgeService.equip': async () => {
    const { series = [] } = unwrap(await badgeService.getMine())
    const { code } = series.flatMap(({ levels = [] }) => levels).find(({ owned }) => owned)!
    return sure(() => badgeService.equip(code))
  },
  'commentService.delete': async () => {
    const { id } = unwrap(await commentService.store(mine.id, 'Mine'))!
    return sure(() => commentService.delete(id))
  },
  'commentService.reply': () => postComment(true),
  'commentService.setPinnedState': async () => {
    const { id } = unwrap(await commentService.store(mine.id, 'Mine'))!
    return sure(() => commentService.setPinnedState(mine.id, id, true))
  },
  'commentService.store': () => postComment(),
  'commentService.toggleLike': async () => {
    const comments = await onPage(() =>
      useSongComments(
        () => songNumber(other),
        () => true,
      ),
    )
    await comments.list.refresh()
    // Looks up the comment in each tap, so a second tap passes the object that the list holds by
    // then. A first comment is expected because `open` chooses `other` among songs with a comment
    // count.
    return () => comments.toggleLike(comments.list.items.value[0]!)
  },
  'contentTransferService.archive': async () => {
    const order = { share_text: 'https://v.douyin.com/abc/' }
    const { id } = unwrap(await contentTransferService.create(order))
    return sure(() => contentTransferService.archive(id))
  },
  'contentTransferService.create': async () => {
    const link = useVideoLinkImport()
    link.draft.value = 'https://v.douyin.com/abc/'
    link.reset()
    link.draft.value = 'https://v.douyin.com/abc/'
    await link.loadPricing()
    // The first tap starts the import from 'idle'. Once the status has moved on, a further tap
    // calls `retry` instead of starting over.
    return () => (link.status.value === 'idle' ? link.start() : link.retry())
  },
  'dailyTaskService.claimDailyTask': () => claimDailyCredits,
  'evidenceApi.cancelEvidenceBatch': async () => {
    const { pending_evidence_batches: batches } = unwrap(
      await evidenceApi.getQuotaPurchaseOptions(),
    )
    return sure(() => evidenceApi.cancelEvidenceBatch(batches![0]!.batch_id))
  },
  'evidenceApi.submitVerification': async () => {
    // Signs in as teo for this one. `look` moves along, so the paths in `seen` about the signed-in
    // user now answer for teo, while `mine` and `other` stay the songs that `open` picked for
    // noor.
    await become('teo')
    return () =>
      useIdentity().submit({ realName: 'Mara Sample', documentNumber: '990101199001011234' })
  },
  'feedbackService.send': async () => {
    const { form, submit } = await onPage(() => useFeedbackForm(() => {}))
    form.content = 'A metronome, please'
    return submit
  },
  'invoiceApi.create': async () => {
    const { id } = await first(invoiceApi.getOrders())
    const { words, submit } = await onPage(() => useInvoiceForm(() => {}))
    words.personal.name = 'Noor'
    return () => submit([Number(id)])
  },
  'mediaLibraryService.create': () => () =>
    useMediaLibrary().keepFile({ id: 'a', type: 'image', url: 'https://media.qova.example/a.png' }),
  'mediaLibraryService.remove': async () => {
    const { id } = await first(mediaLibraryService.list({ type: 'image', page: 1, page_size: 1 }))
    return sure(() => mediaLibraryService.remove(id))
  },
  'mediaLibraryService.update': async () => {
    const { id } = await first(mediaLibraryService.list({ type: 'audio', page: 1, page_size: 1 }))
    return sure(() => mediaLibraryService.update(id, { audio_kind: 'melody' } as AudioUploadMeta))
  },
  'minorModeService.disable': async () => {
    // Turns the mode on with 1234, which `disable` then has to repeat.
    await guard()
    return () => useMinorMode().disable('1234')
  },
  'minorModeService.enable': guardian,
  'minorModeService.reenable': async () => {
    // Turns the mode on and off before the tap, so that there is one to turn back on with the same
    // 1234.
    await guard()
    unwrap(await useMinorMode().disable('1234'))
    return () => useMinorMode().reenable('1234')
  },
  'notificationCenterApi.markCategoryRead': () =>
    sure(() => notificationCenterApi.markCategoryRead('likes')),
  'paymentService.cancelAutoRenew': async () => {
    const [plan] = unwrap(await paymentService.getUserMemberships())
    return sure(() => paymentService.cancelAutoRenew(plan!.id))
  },
  'playlistService.addSongs': async () => {
    const id = await newList('playlist')
    return () => addSongsToPlaylist(id, [mine.id, other.id])
  },
  'playlistService.createPlaylist': async () => {
    const form = await onPage(() => usePlaylistForm({ type: 'playlist' }))
    form.draft.value.title = 'For the train'
    return form.save
  },
  'playlistService.deletePlaylist': async () => {
    const id = await newList('playlist')
    return sure(() => playlistService.deletePlaylist(id))
  },
  'playlistService.moveSongsToAlbum': async () => {
    // The two awaits run one after the other: first an album that holds `mine`, then an empty one
    // to move it to.
    const [from, to] = [await newList('album', mine), await newList('album')]
    return () => moveSongs(from, to, [songNumber(mine)])
  },
  'playlistService.removeSongs': async () => {
    const id = await newList('playlist', mine, other)
    return sure(() => playlistService.removeSongs(id, [mine.id]))
  },
  'playlistService.reorderSong': async () => {
    const id = await newList('playlist', mine, other)
    return sure(() => playlistService.reorderSong(id, other.id, null, mine.id))
  },
  'playlistService.toggleCollect': async () => {
    // The list belongs to ravi and is created through a caller of its own, so the app stays signed
    // in as noor. `mapPlaylist` runs in the tap, which gives each tap a newly mapped list from the
    // data as ravi created it, without marks that an earlier tap left on the mapped object.
    const look = await signIn(server, 'ravi')
    const { data } = await look.post('/v1/playlists', { title: 'Late trains' })
    return () => toggleCollect(mapPlaylist(data)!)
  },
  'playlistService.updatePlaylist': async () => {
    const id = await newList('playlist')
    return sure(() => playlistService.updatePlaylist(id, { title: 'For the bus' }))
  },
  'redemptionApi.redeem': async () => {
    const { code, submit } = await onPage(() => useRedemption(() => 'settings'))
    code.value = 'QOVA-500C-REDI-TS25'
    return submit
  },
  'reportService.report': () => sure(() => reportService.report(songNumber(other), 'song')),
  'sessionsApi.delete': async () => {
    const { session_id } = await first(sessionsApi.getRecent())
    return () => deleteHistorySession(session_id)
  },
  'sessionsApi.rename': async () => {
    const { session_id } = await first(sessionsApi.getRecent())
    return () => renameSession(session_id, 'The tram song')
  },
  'sessionsApi.togglePin': async () => {
    // Fills the history before the next line reads it, so both calls of `useSessionHistory` have
    // to share one list. `at(-1)` takes the last session in it.
    await useSessionHistory().refresh()
    const { id } = useSessionHistory().items.value.at(-1)!
    return () => togglePinSession(id)
  },
  'socialService.follow': () => () => useFollowState().toggleFollow(other.userId!),
  'socialService.submitFeedback': () => () => toggleSongPraise(mine),
  'socialService.toggleFollow': () => () => useFollowState().toggleFollow(other.userId!),
  'socialService.toggleLike': () => () => useSocialState().pressHeart(songNumber(other)),
  'socialService.unfollow': async () => {
    // `open` picks `other` from authors whom the user doesn't follow, so there is nothing to
    // unfollow until this request.
    unwrap(await socialService.follow(other.userId!))
    return () => useFollowState().unfollow(other.userId!)
  },
  'socialService.updatePrivacySettings': () =>
    sure(() => socialService.updatePrivacySettings({ likes_visible: false })),
  'songService.createVideo': () =>
    sure(() => songService.createVideo(mine.id, { template: 'a', duration_mode: 'clip' })),
  'songService.delete': () => () => deleteWork(mine),
  'songService.restoreFromRecycleBin': async () => {
    unwrap(await songService.delete(mine.id))
    return () => restoreWork(mine)
  },
  'songService.restoreAutoLyricsTimeline': async () => {
    const editor = await openLyrics()
    await editor.save()
    return editor.restoreAuto
  },
  'songService.saveLyricsTimeline': async () => (await openLyrics()).save,
  'songService.setPinnedState': () => sure(() => songService.setPinnedState(mine.id, false)),
  'songService.setVisibility': () => sure(() => songService.setVisibility(mine.id, false)),
  'songService.update': () => () => saveSongSettings(mine, { isPublic: !mine.isPublic }),
  'taskService.checkIn': async () => {
    const centre = await openTasks()
    // Finds the card in each tap, so a repeat uses the tasks as they stand by then, unlike
    // 'taskService.claim' below, which keeps the card from before the first tap.
    return () => centre.checkIn(centre.tasks.value!.find(({ code }) => code === 'daily_check_in')!)
  },
  'taskService.claim': async () => {
    const centre = await openTasks()
    // Chosen once, before the tap: after a claim the search might find another claimable card, and
    // a repeat would then claim a second task instead of the same one.
    const card = centre.tasks.value!.find(({ claimable }) => claimable)!
    return () => centre.claim(card)
  },
  'taskService.start': () => sure(() => taskService.start('look_at_plans')),
  'userService.blockUser': () => sure(() => userService.blockUser(other.userId!)),
  'userVoicesApi.create': () => {
    const clip = { song_id: songNumber(mine), vocal_start_s: 5, vocal_end_s: 25 }
    const voice = { name: 'At the window', audio_source_from: 'song', ...clip } as const
    return sure(() => userVoicesApi.create({ client_request_id: 'one', ...voice }))
  },
  'userVoicesApi.delete': async () => {
    // The cast tells TypeScript that there is a first voice. With an empty list the destructuring
    // would throw here, before the tap.
    const [{ id }] = unwrap(await userVoicesApi.list()) as [UserVoice]
    return sure(() => userVoicesApi.delete(id))
  },
  'userVoicesApi.rename': async () => {
    const [{ id }] = unwrap(await userVoicesApi.list()) as [UserVoice]
    return sure(() => userVoicesApi.rename(id, 'At the window'))
  },
  bindVideoAsset: async () => {
    const { project_id } = unwrap(await createVideoProject({ session_id: 'new film' }))
    const { asset_id } = await newPortrait()
    return sure(() => bindVideoAsset(project_id, { asset_id, usage_role: 'character' }))
  },
  createVideoProject: () => sure(() => createVideoProject({ session_id: 'new film' })),
  deleteVideoAgentSession: async () => {
    const { session_id } = (await listVideoAgentSessions()).list![0]!
    return sure(() => deleteVideoAgentSession(session_id))
  },
  deleteVideoAsset: async () => {
    const { asset_id } = await newPortrait()
    return sure(() => deleteVideoAsset(asset_id))
  },
  editContinuationDraft: async () => {
    const { id, state, draft } = await openContinuation()
    // Revision and `request_id` are fixed before the tap, so a repeat sends the very same edit,
    // even if the draft has moved on to a newer revision meanwhile. The document goes back
    // unchanged.
    const edit = { draft_id: draft.id, revision: state.revision, request_id: 'one' }
    return () => editContinuationDraft(id, { ...edit, document: draft.document! })
  },
  editVideoProject: async () => {
    const { project_id = '' } = (await listVideoAgentSessions()).list!.at(-1)!
    const { revision, items } = await getVideoWorkspace(project_id)
    // Takes the first field of the first item in the workspace, whatever it is. If its key were
    // 'title', `changes` would be { title: 'Snow on the roof' }.
    const { type: target_type, id: target_id, fields } = items[0]!
    const edit = { target_type, target_id, expected_revision: revision }
    const changes = { [fields[0]!.key]: 'Snow on the roof' }
    return sure(() => editVideoProject(project_id, { ...edit, changes, request_id: 'one' }))
  },
  forkContinuation: async () => {
    const { session_id: id } = await first(sessionsApi.getRecent())
    const { candidates } = await getSessionContinuation(id)
    return () => forkContinuation(id, candidates![0]!.task_id!, 'one')
  },
  registerVideoAsset: () => newPortrait,
  renameVideoAgentSession: async () => {
    const { session_id } = (await listVideoAgentSessions()).list![0]!
    return sure(() => renameVideoAgentSession(session_id, 'The tram film'))
  },
  restoreContinuationDraft: async () => {
    const { id, state, draft } = await openContinuation()
    return () => restoreContinuationDraft(id, { revision: state.revision, draft_id: draft.id })
  },
  selectContinuationSource: async () => {
    const { id, state } = await openContinuation()
    return () => selectContinuationSource(id, { state, intent: 'new' })
  },
  toggleVideoAgentSessionPin: async () => {
    const session = (await listVideoAgentSessions()).list![0]!
    return () => pinVideoSession(session)
  },
  updateVideoProject: async () => {
    const project = unwrap(await createVideoProject({ session_id: 'new film' }))
    const { state } = createDirectorState()
    // The project has to be in `state` before a change is saved, as `saveProjectChange` gets just
    // the changed fields and no project id.
    state.adopt(project)
    const { saveProjectChange } = createProjectEditor(state, async () => {})
    return () => saveProjectChange({ brief: 'A tram at night' })
  },
  updateProfile: () => sure(() => authService.updateProfile({ nickname: 'Noor K' })),
}

/** Opens the form for a new phone number, with the old number confirmed. */
async function newPhoneForm() {
  const form = await onPage(() => usePhoneBinding(() => {}))
  // The state isn't there right after mounting, so this polls until it is, before the first code
  // is requested.
  await vi.waitFor(() => expect(form.state.value).toBeDefined())
  // First round, for the old number. After `submit` the same form, with the same `code` field,
  // takes the new number, so callers use `send` and `submit` a second time for that.
  await form.send()
  form.code.value = await lastCode(server)
  await form.submit()
  form.newPhone.value = '13900002222'
  await nextTick()
  return form
}

/**
 * Registers a picture by its address. The second argument tells whether an asset is this one, by
 * comparing the url of its first file; an asset without files gives undefined there and doesn't
 * match. The url is the same in each call.
 */
function newPortrait(): Promise<VideoAsset> {
  const url = 'https://media.qova.example/avatars/1001.png'
  const file = { url, name: 'a.png', media_type: 'image' } as const
  const source = { asset_kind: 'character', source_type: 'upload', name: 'a.png', file } as const
  return addVideoAsset(source, (one) => one.file_manifest?.files?.[0]?.url === url)
}

/** Lets the agent write lyrics. */
async function openContinuation() {
  // Has to be set before the message is sent, as the rule changes the answer to the pre-check: its
  // data then names http as the protocol.
  await control(server, 'rules', { match: 'POST */pre-check', data: { protocol: 'http' } })
  const { session_id: id } = apiService.createSession()
  const message = 'A song about the night bus home. Just write it'
  const requestFlowVersion = async () => 1
  // Awaited first, because the state and the draft read next come from what the agent wrote in
  // this session.
  await apiService.streamMessage({ sessionId: id, message, requestFlowVersion })
  const { state, draft } = await getSessionContinuation(id)
  return { id, state: state!, draft: draft! }
}

/**
 * Asks for the code and reads it in advance, so enabling is the one change left for the tap. The
 * 1234 set here is what the disable and reenable actions pass again, and the number and country
 * code are the same as those the code was requested for.
 */
async function guardian(): Promise<Tap> {
  setPrivacyConsent(true)
  const minorMode = useMinorMode()
  unwrap(await minorMode.sendCode('13900004444', 'enable', '86'))
  const code = await lastCode(server)
  return async () => void unwrap(await minorMode.enable('13900004444', code, '1234', '86'))
}
const guard = async () => (await guardian())()

/**
 * Prepares a comment, or with `isReply` an answer to the first comment. The text goes into
 * `useCommentDraft`, while `post.send()` takes no arguments, so both have to share the draft of
 * the same song.
 */
async function postComment(isReply = false): Promise<Tap> {
  const song = songNumber(other)
  // The three composables are used on one page, because `closePage` unloads just the page that
  // `onPage` opened last.
  const { comments, post, draft } = await onPage(() => {
    const comments = useSongComments(
      () => song,
      () => true,
    )
    const post = usePostComment(() => song, comments, { sent() {}, celebrate() {} })
    return { comments, post, draft: useCommentDraft(() => song) }
  })
  await comments.list.refresh()
  const { id, author } = comments.list.items.value[0]!
  draft.value.text = 'I know this tram'
  // Target and parent are the same comment, so the reply belongs directly under it.
  if (isReply) draft.value.replyTo = { commentId: id, parentId: id, user: author }
  return async () => {
    // Drops the stored time of the user's last comment in each tap, so a repeat starts without the
    // record of the tap before.
    storage.remove(`comment_publish_last_at:${useAuth().currentUser.value!.id}`)
    post.send()
    // `send` isn't awaited, so the tap waits for the flag instead. This needs `isPosting` to be
    // set by the time `send` returns; otherwise the first check would pass before the posting
    // began.
    await vi.waitFor(() => expect(post.isPosting.value).toBe(false))
  }
}

/**
 * Opens the editor with a song length of 200 and changes the first line, but doesn't save, so that
 * `save` has an edit to send.
 */
async function openLyrics() {
  const editor = await onPage(() => useLyricsEditor({ duration: () => 200, point() {} }))
  await editor.open(songNumber(mine))
  const [line, ...others] = editor.document.value.lines
  // Builds new lines and a new document instead of writing into the opened ones, so the assignment
  // below is what Vue sees. Of the lines A, B and C, just A gets another text, and it keeps its
  // other fields.
  const lines = [{ ...line!, text: 'Another beginning' }, ...others]
  editor.document.value = { ...editor.document.value, lines }
  return editor
}

async function openTasks() {
  const centre = await onPage(useTaskCenter)
  // The tasks arrive some time after mounting. Waiting here lets the callers read `tasks.value`
  // with an assertion.
  await vi.waitFor(() => expect(centre.tasks.value).toBeDefined())
  return centre
}
