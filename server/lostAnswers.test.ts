/**
 * Loses the answer to every request with which the app changes something on the server. What the user wanted must be
 * done once, at the latest after the next tap, and the user must be told so.
 *
 * For a new request, add a line to `actions`.
 */
import { readdirSync, readFileSync } from 'node:fs'
import { setTimeout as wait } from 'node:timers/promises'
import ts from 'typescript'
import { afterAll, beforeEach, expect, it, vi } from 'vitest'
import { defineComponent, h, nextTick } from 'vue'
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
import '@/composables/works/workMarks' // declares events
import { usePlaylistForm } from '@/composables/playlist/usePlaylistForm'
import { useAuth } from '@/composables/useAuth'
import { useFollowState } from '@/composables/useFollowState'
import { useMinorMode } from '@/composables/useMinorMode'
import { useSocialState } from '@/composables/useSocialState'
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
import { useVerificationCode } from '@/composables/useVerificationCode'
import { translate } from '@/locales/translate'
import { setPrivacyConsent } from '@/runtime/consent'
import { toast } from '@/runtime/feedback/messages'
import { setOriginMap } from '@/runtime/http'
import { storage } from '@/runtime/storage'
import { type MountedPage, mountPage } from '@/runtime/testing'
import { accountBindingService } from '@/services/accountBindingService'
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
import { invoiceApi } from '@/services/invoiceApi'
import { mediaLibraryService } from '@/services/mediaLibraryService'
import { minorModeService } from '@/services/minorModeService'
import { notificationCenterApi } from '@/services/notificationCenterApi'
import { paymentService } from '@/services/paymentService'
import { mapPlaylist } from '@/services/playlistRecord'
import { playlistService } from '@/services/playlistService'
import { reportService } from '@/services/reportService'
import { sessionsApi } from '@/services/sessionsService'
import { type ClientSong, mapSongs } from '@/services/songMapper'
import { songService } from '@/services/songService'
import { readFollowStatus, socialService } from '@/services/socialService'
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
import { createLocalServer, type LocalServer } from './app'
import { demoAccount, type PersonName } from './seed/people'
import { type Caller, control, lastCode, signIn } from './testing'

// Gives the app a DOM. The test itself runs in Node, because of the server.
const screen = await vi.hoisted(async () => {
  const { builtinEnvironments } = await import('vitest/runtime')
  return builtinEnvironments.jsdom.setup(globalThis, {})
})
afterAll(() => screen.teardown(globalThis))

vi.mock('@/runtime/network', async (load) => ({
  ...(await load<typeof import('@/runtime/network')>()),
  nextConnection: async () => true,
}))
vi.mock('@/utils/clickThrottle', () => ({ clickThrottle: async () => {} }))

/** Paths of requests that ask, although they are POSTs, and of reports that no user waits for. */
const ASKS = /\/(status|batch-info|request-session|identity\/sync|ad\/event|credentials)$/

let server: LocalServer
/** Reads the server's data over a line that never breaks. */
let look: Caller
let mine: ClientSong
let other: ClientSong

/** The page of the tested composable. */
let page: MountedPage | undefined

type Tap = () => Promise<unknown> | void
type Action = () => Tap | Promise<Tap>

/** Uses a composable on a page, as it would be used on its own. */
async function onPage<Parts>(use: () => Parts): Promise<Parts> {
  let parts!: Parts
  const Page = defineComponent(() => {
    parts = use()
    return () => h('div')
  })
  page = await mountPage(Page)
  return parts
}

const cover = {
  prompt: 'A tram at night',
  smart_polish: true,
  reference_song: false,
  expected_credit_cost: 10,
  expected_output_count: 4,
  request_id: 'one',
}

const sure =
  <T>(call: () => Promise<ApiResponse<T>>) =>
  async () =>
    void unwrap(await call())
const first = async <T>(call: Promise<ApiResponse<{ list?: T[] }>>) => unwrap(await call).list![0]!

const newList = async (type: 'playlist' | 'album', ...songs: ClientSong[]): Promise<number> => {
  const { id } = unwrap(await playlistService.createPlaylist({ title: 'For the train', type }))
  if (songs.length) unwrap(await playlistService.addSongs(id, songs.map(songNumber)))
  return id
}

/** Every request that changes something for the user, with what the user taps. */
const actions: Record<string, Action> = {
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
    const form = await onPage(() =>
      useEmailBinding(
        () => '',
        () => {},
      ),
    )
    form.email.value = 'noor@new.example'
    await nextTick()
    await form.send()
    form.code.value = await lastCode(server)
    return form.bind
  },
  'accountBindingService.sendEmailBindCode': async () => {
    const form = await onPage(() =>
      useEmailBinding(
        () => '',
        () => {},
      ),
    )
    form.email.value = 'noor@new.example'
    await nextTick()
    return async () => {
      await form.send()
      form.code.value = await lastCode(server)
      await form.bind()
    }
  },
  'accountBindingService.sendNewPhoneCode': async () => {
    const form = await onPage(() => usePhoneBinding(() => {}))
    await vi.waitFor(() => expect(form.state.value).toBeDefined())
    await form.send()
    form.code.value = await lastCode(server)
    await form.submit()
    form.newPhone.value = '13900002222'
    await nextTick()
    return async () => {
      await form.send()
      form.code.value = await lastCode(server)
      await form.submit()
    }
  },
  'accountBindingService.confirmPhoneChange': async () => {
    const form = await onPage(() => usePhoneBinding(() => {}))
    await vi.waitFor(() => expect(form.state.value).toBeDefined())
    await form.send()
    form.code.value = await lastCode(server)
    await form.submit()
    form.newPhone.value = '13900002222'
    await nextTick()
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
    return () => (link.status.value === 'idle' ? link.start() : link.retry())
  },
  'dailyTaskService.claimDailyTask': () => claimDailyCredits,
  'evidenceApi.submitVerification': async () => {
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
    await guard()
    return () => useMinorMode().disable('1234')
  },
  'minorModeService.enable': guardian,
  'minorModeService.reenable': async () => {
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
    await useSessionHistory().refresh()
    const { id } = useSessionHistory().items.value.at(-1)!
    return () => togglePinSession(id)
  },
  'socialService.follow': () => () => useFollowState().toggleFollow(other.userId!),
  'socialService.submitFeedback': () => () => toggleSongPraise(mine),
  'socialService.toggleFollow': () => () => useFollowState().toggleFollow(other.userId!),
  'socialService.toggleLike': () => () => useSocialState().pressHeart(songNumber(other)),
  'socialService.unfollow': async () => {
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
    return () => centre.checkIn(centre.tasks.value!.find(({ code }) => code === 'daily_check_in')!)
  },
  'taskService.claim': async () => {
    const centre = await openTasks()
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
    const edit = { draft_id: draft.id, revision: state.revision, request_id: 'one' }
    return () => editContinuationDraft(id, { ...edit, document: draft.document! })
  },
  editVideoProject: async () => {
    const { project_id = '' } = (await listVideoAgentSessions()).list!.at(-1)!
    const { revision, items } = await getVideoWorkspace(project_id)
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
    state.adopt(project)
    const { saveProjectChange } = createProjectEditor(state, async () => {})
    return () => saveProjectChange({ brief: 'A tram at night' })
  },
  updateProfile: () => sure(() => authService.updateProfile({ nickname: 'Noor K' })),
}

function newPortrait(): Promise<VideoAsset> {
  const url = 'https://media.qova.example/avatars/1001.png'
  const file = { url, name: 'a.png', media_type: 'image' } as const
  const source = { asset_kind: 'character', source_type: 'upload', name: 'a.png', file } as const
  return addVideoAsset(source, (one) => one.file_manifest?.files?.[0]?.url === url)
}

/** Lets the agent write lyrics. */
async function openContinuation() {
  await control(server, 'rules', { match: 'POST */pre-check', data: { protocol: 'http' } })
  const { session_id: id } = apiService.createSession()
  const message = 'A song about the night bus home. Just write it'
  const requestFlowVersion = async () => 1
  await apiService.streamMessage({ sessionId: id, message, requestFlowVersion })
  const { state, draft } = await getSessionContinuation(id)
  return { id, state: state!, draft: draft! }
}

/** Signs in as somebody else. */
async function become(name: PersonName): Promise<void> {
  look = await signIn(server, name)
  authService.saveToken(look.token)
  await useAuth().loadUser(true)
}

async function guardian(): Promise<Tap> {
  setPrivacyConsent(true)
  const minorMode = useMinorMode()
  unwrap(await minorMode.sendCode('13900004444', 'enable', '86'))
  const code = await lastCode(server)
  return async () => void unwrap(await minorMode.enable('13900004444', code, '1234', '86'))
}
const guard = async () => (await guardian())()

async function postComment(isReply = false): Promise<Tap> {
  const song = songNumber(other)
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
  if (isReply) draft.value.replyTo = { commentId: id, parentId: id, user: author }
  return async () => {
    storage.remove(`comment_publish_last_at:${useAuth().currentUser.value!.id}`)
    post.send()
    await vi.waitFor(() => expect(post.isPosting.value).toBe(false))
  }
}

async function openLyrics() {
  const editor = await onPage(() => useLyricsEditor({ duration: () => 200, point() {} }))
  await editor.open(songNumber(mine))
  const [line, ...others] = editor.document.value.lines
  const lines = [{ ...line!, text: 'Another beginning' }, ...others]
  editor.document.value = { ...editor.document.value, lines }
  return editor
}

async function openTasks() {
  const centre = await onPage(useTaskCenter)
  await vi.waitFor(() => expect(centre.tasks.value).toBeDefined())
  return centre
}

/** Lists that the server creates when somebody first looks at them, by a part of the paths that change them. */
const slowToSee = { '/sessions/': '/v1/sessions', 'video-agent': '/v1/video-agent/sessions' }

/** What the signed-in user can see. */
async function seen(): Promise<unknown> {
  const paths = [
    '/v1/auth/me',
    '/v1/user-voices',
    '/v1/notification-center?category=likes',
    '/v1/user/memberships',
    '/v1/evidence/verification',
    '/v1/auth/phone-change',
    '/v1/tasks',
    `/v1/songs?user_id=${mine.userId}`,
    '/v1/songs/recycle-bin',
    `/v1/songs/${other.id}`,
    `/v1/songs/${other.id}/comments`,
    `/v1/user/playlists?user_id=${mine.userId}&type=all`,
    '/v1/user/credit-history',
    `/v1/users/following`,
    '/v1/badges',
    '/v1/feedback',
    '/v1/invoices',
    '/v1/media-library',
    '/v1/user/privacy-settings',
  ]
  for (const [area, path] of Object.entries(slowToSee)) if (lostAt.includes(area)) paths.push(path)
  const answers = await Promise.all(paths.map((path) => look.get(path)))
  expect(answers.filter(({ status }) => status !== 20000)).toEqual([])
  const user = await authService.getCurrentUser()
  const data = Object.fromEntries(answers.map((answer, place) => [paths[place], answer.data]))
  return JSON.parse(JSON.stringify({ user, ...data }).replaceAll(/[\da-f-]{32,36}/g, 'random'))
}

/** How the line treats the first answer to a change: delivers it, loses it, or breaks down for a while. */
type Line = 'whole' | 'loses an answer' | 'breaks down'

const told = () => toast.value?.text

/** The server's time. */
let clock = 0
/** True while the answers to changes may get lost. */
let isWatched = false
/** The path whose answer was lost, or would have been. */
let lostAt = ''
/** True while no request arrives. */
let isDown = false

async function open(line: Line): Promise<void> {
  clock = Date.UTC(2026, 2, 5)
  server = createLocalServer({ log() {}, pace: 0, now: () => clock, checkSignatures: false })
  lostAt = ''
  isWatched = isDown = false
  vi.stubGlobal('fetch', async (address: string, init: RequestInit = {}) => {
    if (isDown) throw new TypeError('fetch failed')
    const answer = await server.fetch(new Request(new URL(address, 'http://localhost'), init))
    const { pathname } = new URL(address, 'http://localhost')
    const isChange = isWatched && init.method !== 'GET' && !ASKS.test(pathname)
    if (!isChange || lostAt) return answer
    lostAt = pathname
    if (line === 'whole') return answer
    isDown = line === 'breaks down'
    throw new TypeError('fetch failed')
  })
  await become('noor')
  const user = useAuth().currentUser.value!
  const songs = mapSongs(unwrap(await songService.getList({ page_size: 60 })).list)
  mine = songs.find(({ userId, lyrics }) => userId === user.id && lyrics)!
  const { like_status } = unwrap(await socialService.getLikeStatus(songs.map(({ id }) => id)))
  const liked = new Set(like_status.filter((one) => one.liked).map((one) => String(one.song_id)))
  const authors = songs.map(({ userId }) => userId!)
  const follows = readFollowStatus(unwrap(await socialService.getFollowStatus(authors)))
  other = songs.find(
    ({ id, userId, commentsCount }) =>
      userId !== user.id && !liked.has(id) && !follows[userId!]?.isFollowing && commentsCount,
  )!
}

async function run(action: Action, line: Line) {
  await open(line)
  const tap = await action()
  isWatched = true
  if (line === 'breaks down') await Promise.resolve(tap()).catch(() => {})
  await wait(5) // nobody taps faster
  isDown = false
  toast.value = undefined
  expect(await tap()).not.toBe(false)
  isWatched = false
  page?.unload()
  page = undefined
  expect(lostAt).not.toBe('')
  return { told: told(), seen: await seen() }
}

beforeEach(() => {
  setOriginMap({ 'https://api.qova.example': 'http://localhost' })
  for (const level of ['info', 'warn', 'error'] as const) vi.spyOn(console, level).mockReturnValue()
})

it.each(Object.entries(actions))('%s', async (_, action) => {
  const wanted = await run(action, 'whole')
  for (const line of ['loses an answer', 'breaks down'] as const) {
    expect(await run(action, line), `on a line that ${line}`).toEqual(wanted)
  }
})

/** Requests that change nothing, although they are POSTs, or only get a new address or token. */
const asking = new Set([
  'checkAppUpdate',
  'evidenceApi.previewEvidenceBatch',
  'getOpenInBrowserToken',
  'getSecureDownloadUrl',
  'invoiceApi.generateDownloadToken',
  'minorModeService.status',
  'preCheck',
  'requestLogCredentials',
  'resolveAdSlots',
  'restoreSessionFromOpenToken',
  'socialService.getFollowStatus',
  'socialService.getLikeStatus',
  'songService.authorizeLocalVideo',
  'songService.getBasicInfoBatch',
  'songService.getBatchRanking',
  'songService.getSongItemByFields',
  'userVoicesApi.poll',
  'wechatNoteService.create',
  'wechatNoteService.read',
])

/** Reports that the app sends by itself. Without an answer they are sent again later, or don't matter. */
const reporting = new Set([
  'badgeCelebrationApi.acknowledge',
  'campaignService.touch',
  'notificationBadgeApi.reportPushClick',
  'playlistService.incrementPlayCount',
  'registerEffectiveShare',
  'reportDownloadResult',
  'sendAttributionEvent',
  'songService.incrementPlayCount',
  'songService.incrementPlayEndCount',
  'songService.incrementShareCount',
  'songService.triggerFestivalShare',
  'syncDeviceIdentity',
  'taskService.closeSession',
  'taskService.heartbeat',
  'trackLaunchConversions',
  'userService.bindDevice',
  'welcomeGiftService.sync',
  'welcomeGiftService.touch',
  'promotionService.like', // no screen offers it
])

/** Requests with tests of their own. */
const tested = {
  'this file': ['endLeftSessions', 'endSession'],
  'conversation.test.ts': ['resolveMelodyReference'],
  'evidence.test.ts': ['evidenceApi.cancelEvidenceBatch'],
  'useSongJob.test.ts': [
    'songService.dispatchMusicTranscription',
    'songService.dispatchStem',
    'songService.generateMidi',
  ],
  'DeleteAccountSheet.vue': ['authService.deleteAccount'],
  'payments.test.ts': [
    'createGooglePlayOrder',
    'evidenceApi.createEvidence',
    'evidenceApi.createEvidenceBatch',
    'paymentService.createOrder',
    'paymentService.verifyAppleReceipt',
    'verifyGooglePlayPurchase',
  ],
}

/** Names of the functions in `src/services` whose requests aren't GETs, such as "songService.delete". */
function findChanges(): string[] {
  const folder = new URL('../src/services/', import.meta.url)
  const files = readdirSync(folder, { recursive: true }) as string[]
  return files
    .filter((file) => /(?<!\.test)\.ts$/.test(file) && !file.startsWith('base/'))
    .flatMap((file) => changesIn(readFileSync(new URL(file, folder), 'utf8')))
}

function changesIn(text: string): string[] {
  const source = ts.createSourceFile('', text, ts.ScriptTarget.Latest, true)
  const parts = source.statements.flatMap((statement) => {
    const isExported = /^export\b/.test(statement.getText())
    const part = (name: string | undefined, node: ts.Node) => ({
      name: name!,
      text: node.getText(),
      isExported,
    })
    if (ts.isFunctionDeclaration(statement)) return part(statement.name?.text, statement)
    if (!ts.isVariableStatement(statement)) return []
    return statement.declarationList.declarations.flatMap((one) => {
      const name = one.name.getText()
      if (!one.initializer || !ts.isObjectLiteralExpression(one.initializer)) return part(name, one)
      return one.initializer.properties.map((entry) =>
        part(`${name}.${entry.name?.getText()}`, entry),
      )
    })
  })
  const found = new Set(
    parts.filter((part) => /\bapiClient\s*\.(post|put|patch|delete)\b/.test(part.text)),
  )
  // A set also visits what is added meanwhile.
  for (const { name, isExported } of found) {
    const uses = new RegExp(`(?<![.\\w])${name}\\b(?!:)`)
    if (!isExported) for (const part of parts) if (uses.test(part.text)) found.add(part)
  }
  return [...found].filter(({ isExported }) => isExported).map(({ name }) => name)
}

interface CodeUse {
  /** Asks for a code. */
  send: () => Promise<unknown>
  /** Sends the form with the code. */
  use: (code: string) => Promise<unknown>
}

const newPhone = { phone: '13900005555', country_code: '86' }
const device_key = { type: 'local_install_id', key: 'one' } as const

/** Requests for codes, with the form that uses up the code. */
const codes: Record<string, () => CodeUse | Promise<CodeUse>> = {
  'accountBindingService.sendOldPhoneCode, accountBindingService.verifyOldPhone': () => ({
    send: accountBindingService.sendOldPhoneCode,
    use: accountBindingService.verifyOldPhone,
  }),
  'authService.sendCode, authService.loginByCode': () => ({
    send: sure(() => authService.sendCode(newPhone)),
    use: (code) => sure(() => authService.loginByCode({ ...newPhone, code, password: '' }))(),
  }),
  'authService.sendPasswordCode, authService.setPassword': () => ({
    send: sure(authService.sendPasswordCode),
    use: (code) => sure(() => authService.setPassword({ code, password: 'long enough' }))(),
  }),
  'minorModeService.sendCode, minorModeService.resetPassword': async () => {
    const body = { ...newPhone, device_key }
    unwrap(await minorModeService.sendCode({ ...body, purpose: 'enable' }))
    const code = await lastCode(server)
    const platform = 'android'
    unwrap(await minorModeService.enable({ ...body, code, password: '1234', platform }))
    clock += 61_000
    return {
      send: sure(() => minorModeService.sendCode({ ...body, purpose: 'reset_password' })),
      use: (given) =>
        sure(() =>
          minorModeService.resetPassword({ ...body, code: given, new_password: '4321' }),
        )(),
    }
  },
}

it.each(Object.entries(codes))(
  'takes a code that arrives without an answer, and says when it is used up: %s',
  async (_, prepare) => {
    await open('loses an answer')
    const { send, use } = await prepare()
    const form = await onPage(() =>
      useVerificationCode({
        request: async () => void (await send()),
        fallbackKey: 'common.failed',
      }),
    )
    isWatched = true
    await form.send()
    form.code.value = await lastCode(server)
    expect([lostAt, form.isComplete.value]).toEqual([expect.stringMatching(/./), true])

    lostAt = ''
    const submit = () => use(form.code.value).then(() => undefined, form.explainRefusal)
    expect([await submit(), lostAt]).toEqual([undefined, expect.stringMatching(/./)])
    expect(await submit()).toBe(translate('auth.login.code_used_up'))
  },
)

it('ends the session of a user who has signed out, at the latest when the app starts again', async () => {
  await open('breaks down')
  isWatched = true
  useAuth().logout({ reportServer: true })
  await vi.waitFor(() => expect(isDown).toBe(true))
  isDown = false
  await authService.endLeftSessions()
  expect((await look.get('/v1/auth/me')).http).toBe(401)
})

it('knows every request that changes something', () => {
  const known = [
    ...Object.keys(actions),
    ...Object.keys(codes).flatMap((names) => names.split(', ')),
    ...asking,
    ...reporting,
    ...Object.values(tested).flat(),
  ]
  expect(findChanges().toSorted()).toEqual(known.toSorted())
})
