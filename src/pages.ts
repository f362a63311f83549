/**
 * The pages and their titles. A page is in the file of its route: `pages/song/detail` is
 * `pages/song/detail.vue`, which also has its `PageSettings`.
 */
import type { Component } from 'vue'
import type { ShownKey } from '@/locales/translate'
import type { PageDefinition } from '@/runtime/start'

/**
 * Vite replaces this call with an object whose keys are paths such as `./pages/song/detail.vue`
 * and whose values are functions that import the page on demand. The patterns have to be literal
 * strings for that. They match files exactly one folder below `pages`, so a component in a deeper
 * folder isn't taken for a page. The gallery is excluded because anything matched here ends up in
 * each build.
 */
const files = import.meta.glob<{ default: Component }>(['./pages/*/*.vue', '!./pages/gallery/*'])

/**
 * Carries the translation key along with the route's definition, so that a page is described in
 * one place. `pageTitleKeys` below collects the keys by route, and the code that sets titles looks
 * them up there. An entry without a key keeps whatever title it has, as `pages/link/index` does
 * with its "QOVA".
 */
interface AppPage extends PageDefinition {
  /** The translated title. It replaces `title` when the page is shown. */
  titleKey?: ShownKey
}

/**
 * The route serves twice, as the page's address and as the way to its file: `pages/song/detail`
 * becomes the key `./pages/song/detail.vue`. It therefore takes no leading slash and no extension.
 * `more` is spread last, so a value in it would win over the two fields set here.
 */
function page(route: string, more: Partial<AppPage> = {}): AppPage {
  // The `!` only quiets the compiler. A route without a matching file gets `undefined` as its
  // component, and nothing complains at this point, so renaming a page's file means renaming its
  // route as well. Upper and lower case count too, as in `pages/legal/privacyContent`. Gallery
  // pages can't be made with this function, since `files` leaves them out.
  return { route, component: files[`./${route}.vue`]!, ...more }
}

/**
 * Written like the routes in the table, without the leading slash that calls of `navigateTo` use.
 * It has to match an entry there; at present that is the first one, whose title is empty.
 */
export const entryPage = 'pages/boot/index'

/** The tab pages in the order of the bottom bar. */
export const tabPages = ['pages/discover/index', 'pages/index/index', 'pages/mine/index']

/** The title of pages without one of their own. */
export const defaultTitle = '写歌，有手就行'

/**
 * An empty `title` isn't the same as a missing one: `pages/boot/index` asks for no text at all,
 * while `pages/song/detail` leaves `title` out and has only a key. Where both are given, the
 * Chinese or plain title stands until the translated one replaces it. Several routes may share a
 * key, as `cert-pay` and `cert-result` do, but a route should occur once, because the object of
 * keys built from this table keeps only the last entry for a route.
 */
export const routeTable: AppPage[] = [
  page('pages/boot/index', { title: '' }),
  page('pages/index/index', { titleKey: 'nav.create', title: '首页' }),
  page('pages/discover/index', { titleKey: 'nav.discover', title: '发现' }),
  page('pages/mine/index', { titleKey: 'nav.profile', title: '我的' }),
  page('pages/quick-create/index', { title: '快速创作歌曲' }),
  page('pages/link/index', { title: 'QOVA' }),
  page('pages/ads/web', { title: '', isInner: true }),
  page('pages/campaign/web', {
    titleKey: 'nav.page.campaign_web',
    title: 'QOVA',
    isInner: true,
  }),
  page('pages/campaign/image', {
    titleKey: 'nav.page.campaign_image',
    title: 'QOVA',
    isInner: true,
  }),
  page('pages/video-agent/index', {
    titleKey: 'nav.page.qova_director_s_edition',
    title: 'QOVA 导演版',
  }),
  page('pages/chat/media-preview'),
  page('pages/chat/chatdetail', { titleKey: 'nav.page.write_songs_as_long_as_you' }),
  page('pages/song/detail', { titleKey: 'song.play' }),
  page('pages/song/share', { titleKey: 'nav.page.write_songs_as_long_as_you' }),
  page('pages/rank/rank', { titleKey: 'profile.work.yinli_chart', title: '音粒榜' }),
  page('pages/referral/dashboard', { titleKey: 'nav.page.write_songs_as_long_as_you' }),
  page('pages/song-extra/ai-cover', {
    titleKey: 'song_extra.ai_cover.generate_cover_art',
    title: '智能生成封面',
  }),
  page('pages/song-extra/cert-pay', {
    titleKey: 'song.actions.creation_record',
    title: '创作存证',
  }),
  page('pages/song-extra/evidence-rights', {
    titleKey: 'profile.features.creation_records',
    title: '存证管理',
  }),
  page('pages/song-extra/evidence-certified-works', {
    titleKey: 'song_extra.evidence_certified_works.certified_works',
    title: '已存证作品',
  }),
  page('pages/song-extra/evidence-batch-select', {
    titleKey: 'song_extra.evidence_batch_select.batch_creation_and_storage_of_certificates',
    title: '批量创作存证',
  }),
  page('pages/song-extra/evidence-batch-confirm', {
    titleKey: 'nav.page.confirm_batch_deposit_of_certificates',
    title: '确认批量存证',
  }),
  page('pages/song-extra/evidence-batch-result', {
    titleKey: 'song_extra.evidence_batch_result.batch_certificate_storage_results',
    title: '批量存证结果',
  }),
  page('pages/song-extra/cert-result', {
    titleKey: 'song.actions.creation_record',
    title: '创作存证',
  }),
  page('pages/song-extra/video-gen', {
    titleKey: 'song_extra.video_gen.video_card',
    title: '视频卡片',
  }),
  page('pages/song-extra/video-publish', {
    titleKey: 'song_extra.video_publish.generate_publishing_video',
    title: '生成发布视频',
  }),
  page('pages/song-extra/open-download', {
    titleKey: 'song.actions.download_work',
    title: '下载作品',
  }),
  page('pages/song-extra/download', { titleKey: 'song.download.title', title: '下载作品' }),
  page('pages/song-extra/lyrics-edit', {
    titleKey: 'song_extra.lyrics_edit.proofread_lyrics',
    title: '校对歌词',
  }),
  page('pages/profile/notifications', { titleKey: 'notification.center.title', title: '消息' }),
  page('pages/profile/edit', { titleKey: 'nav.page.write_songs_as_long_as_you' }),
  page('pages/profile/verification', {
    titleKey: 'profile.edit.identity_verification',
    title: '实名认证',
  }),
  page('pages/profile/privacy-settings', { titleKey: 'settings.privacy' }),
  page('pages/profile/music-workshop', {
    titleKey: 'profile.features.music_workshop',
    title: '我的音坊',
  }),
  page('pages/profile/creation-history', {
    titleKey: 'song.actions.creation_history',
    title: '创作历史',
  }),
  page('pages/profile/user', { titleKey: 'nav.page.write_songs_as_long_as_you' }),
  page('pages/profile/batch-manage', { titleKey: 'nav.page.batch_management', title: '批量管理' }),
  page('pages/profile/recycle-bin', { titleKey: 'profile.content.recycle_bin', title: '回收站' }),
  page('pages/profile/feedback', { titleKey: 'settings.feedback' }),
  page('pages/profile/credit-history', { titleKey: 'profile.credit_history.credits_tasks' }),
  page('pages/profile/badge-detail', { titleKey: 'nav.page.badge_details', title: '徽章详情' }),
  page('pages/profile/badge-3d-preview', { title: '音粒周榜荣誉' }),
  page('pages/profile/tasks-center', {
    titleKey: 'profile.features.task_center',
    title: '任务中心',
  }),
  page('pages/profile/badges', { titleKey: 'nav.page.my_badge', title: '我的徽章' }),
  page('pages/profile/settings', { titleKey: 'settings.title', title: '设置' }),
  page('pages/profile/set-password', { titleKey: 'settings.password', title: '设置密码' }),
  page('pages/profile/invoices', { titleKey: 'profile.features.invoices', title: '发票管理' }),
  page('pages/profile/voice-manager', { titleKey: 'profile.features.voices', title: '我的音色' }),
  page('pages/profile/minor-mode', { titleKey: 'settings.minor', title: '未成年人模式' }),
  page('pages/auth/login', { titleKey: 'auth.login' }),
  page('pages/auth/register', { titleKey: 'auth.login.account_registration' }),
  page('pages/features/membership', { titleKey: 'membership.title' }),
  page('pages/features/redemption', {
    titleKey: 'features.redemption.redemption_code',
    title: '兑换码',
  }),
  page('pages/features/relations', { titleKey: 'nav.page.write_songs_as_long_as_you' }),
  page('pages/features/search', { titleKey: 'common.search', title: '搜索' }),
  page('pages/legal/agreement', { titleKey: 'nav.page.write_songs_as_long_as_you' }),
  page('pages/legal/paid-service-agreement', { titleKey: 'nav.page.write_songs_as_long_as_you' }),
  page('pages/legal/privacy', { title: '' }),
  page('pages/legal/privacyContent', { titleKey: 'settings.policy', title: '隐私政策' }),
  page('pages/tag/index', { titleKey: 'chat.queue.tag', title: '标签' }),
  page('pages/playlist/create', {
    titleKey: 'nav.page.create_a_playlist_or_album',
    title: '创建歌单或专辑',
  }),
  page('pages/playlist/detail', { titleKey: 'nav.page.songlist_details', title: '歌单详情' }),
  page('pages/playlist/info', { titleKey: 'nav.page.songlist_information', title: '歌单信息' }),
  page('pages/playlist/edit', { titleKey: 'nav.page.edit_playlist', title: '编辑歌单' }),
  page('pages/playlist/likes', { titleKey: 'nav.page.favorite_music', title: '喜欢的音乐' }),
  page('pages/playlist/manage', { titleKey: 'playlist.manage.manage_songs', title: '管理歌曲' }),
  page('pages/album/detail', { titleKey: 'nav.page.album_details', title: '专辑详情' }),
  page('pages/album/info', { titleKey: 'nav.page.album_information', title: '专辑信息' }),
  page('pages/album/edit', { titleKey: 'nav.page.edit_album', title: '编辑专辑' }),
]

// Pages for developers, which a shipped build doesn't contain.
if (import.meta.env.VITE_SIMULATIONS === 'on') {
  // These entries are written out with their own imports because the glob above skips the gallery.
  // Vite puts the variable's value into the condition at build time, so with any other value the
  // branch is dead code and is dropped together with its imports. The push has to stay above
  // `pageTitleKeys`, which reads the table once while the module loads; an entry added later would
  // be missing there.
  routeTable.push(
    { route: 'pages/gallery/index', component: () => import('./pages/gallery/index.vue') },
    { route: 'pages/gallery/badges', component: () => import('./pages/gallery/badges.vue') },
    { route: 'pages/gallery/director', component: () => import('./pages/gallery/director.vue') },
    {
      route: 'pages/gallery/phone',
      // Has a plain title and no key, so its title stays the same in every language.
      component: () => import('./pages/gallery/phone.vue'),
      title: 'Phone',
    },
  )
}

/** Loads all pages in advance, as the first request for one takes long without a build. */
export async function fetchPagesAhead(): Promise<void> {
  // Fetches one page after the other, so a page that the user opens meanwhile competes with a
  // single request and not with dozens. A failed import is ignored: the remaining pages are still
  // fetched, and the returned promise doesn't reject. The modules themselves aren't used here, as
  // the gain is that a later import of the same page finds it already loaded. Gallery pages aren't
  // in `files` and so aren't fetched.
  for (const fetchPage of Object.values(files)) await fetchPage().catch(() => {})
}

/** Titles by route. The last seven routes belong to other editions of the app. */
export const pageTitleKeys: Partial<Record<string, ShownKey>> = {
  ...Object.fromEntries(
    routeTable.flatMap(({ route, titleKey }) => (titleKey ? [[route, titleKey]] : [])),
  ),
  'pages/developer/index': 'settings.capabilities',
  'pages/developer/mcp': 'developer.home.ai_tool_skill_access',
  'pages/developer/authorize': 'developer.authorize.bind_qova_account',
  'pages/developer/authorized-apps': 'developer.authorized_apps.authorized_application',
  'pages/developer/sdk': 'developer.home.command_line_tools',
  'pages/payment/alipay-return': 'nav.page.payment_results',
  'pages/features/video-link-import': 'chat.video_link.entry',
}
