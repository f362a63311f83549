/** The places that `npm run screens` visits: pages, and the sheets, dialogs and menus over them. */
import type { MessageKey } from '../../src/locales/messages'

/**
 * The song detail page, each address built by `song` and the overlays on `player` share this id,
 * so a change here moves them all to another song.
 */
const OWN_SONG = 20481106
const OTHERS_SONG = 20482003
const PERSON = 1002
/**
 * Four pages and two overlays open this playlist.
 */
const PLAYLIST = 501
const ALBUM = 503

/**
 * Only `name` is required: `{ name: 'home' }` is the home page with nothing pressed. In `press`, a
 * text that begins with "." or "[" is a selector, and anything else must be a known message key,
 * so a misspelt key fails the type check.
 */
export interface Place {
  name: string
  /** Default: the home page. */
  url?: string
  /** Buttons to press one after the other, by their message or by a selector. */
  press?: (MessageKey | `.${string}` | `[${string}`)[]
  /** Matches an element that is on the screen once everything is there. */
  until?: string
  /** True if the phone itself shows a dialog there. Such a dialog keeps the language in which it was opened. */
  isOfThePhone?: true
}

/**
 * The `g` flag lets one call cut both ends, the leading "/pages/" and the query:
 * "/pages/playlist/edit?id=501" becomes "playlist/edit". Two addresses that differ only in their
 * query would therefore get the same name.
 */
const page = (url: string): Place => ({ name: url.replace(/^\/pages\/|\?.*$/g, ''), url })
/**
 * Gives the id under both spellings, so a page that reads either one finds it. `song('download')`
 * ends in "download?song_id=20481106&songId=20481106", which `page` later names
 * "song-extra/download".
 */
const song = (name: string) => `/pages/song-extra/${name}?song_id=${OWN_SONG}&songId=${OWN_SONG}`

/**
 * None of these has a `url`, so they start from the home page, and the last two are reached
 * through the navigation. Their `until` names an element of the new route, because the home page
 * is already on the screen before the press.
 */
export const tabs: Place[] = [
  { name: 'home' },
  { name: 'discover', press: ['nav.discover'], until: '[data-route="pages/discover/index"]' },
  { name: 'profile', press: ['nav.profile'], until: '[data-route="pages/mine/index"]' },
]

/**
 * Entries are plain addresses until the final `map(page)`, so each has to begin with "/pages/" to
 * get a short name. A place that needs `press` or `until` can't be written here.
 */
export const pages = [
  '/pages/quick-create/index',
  '/pages/chat/chatdetail?source=index',
  `/pages/song/detail?id=${OWN_SONG}`,
  `/pages/song/share?id=${OTHERS_SONG}&from=share`,
  '/pages/rank/rank',
  '/pages/referral/dashboard',
  ...['ai-cover', 'cert-pay', 'cert-result', 'video-gen', 'video-publish', 'open-download'].map(
    song,
  ),
  ...['download', 'lyrics-edit'].map(song),
  '/pages/song-extra/evidence-rights',
  '/pages/song-extra/evidence-certified-works',
  '/pages/song-extra/evidence-batch-select',
  ...['notifications', 'edit', 'verification', 'privacy-settings', 'music-workshop'].map(
    (name) => `/pages/profile/${name}`,
  ),
  ...['creation-history', 'batch-manage', 'recycle-bin', 'feedback', 'credit-history'].map(
    (name) => `/pages/profile/${name}`,
  ),
  ...['tasks-center', 'badges', 'settings', 'set-password', 'invoices', 'voice-manager'].map(
    (name) => `/pages/profile/${name}`,
  ),
  '/pages/profile/minor-mode',
  '/pages/profile/badge-detail?series=genres&level=1',
  `/pages/profile/user?id=${PERSON}`,
  '/pages/features/membership',
  '/pages/features/redemption',
  '/pages/features/relations',
  '/pages/features/search',
  '/pages/tag/index?tag=rain&sign=7fe1c856',
  '/pages/playlist/create',
  '/pages/playlist/likes',
  ...['detail', 'info', 'edit', 'manage'].map((name) => `/pages/playlist/${name}?id=${PLAYLIST}`),
  ...['detail', 'info', 'edit'].map((name) => `/pages/album/${name}?id=${ALBUM}`),
  '/pages/video-agent/index?create=1&sessionId=video-walk',
  '/pages/legal/agreement',
  '/pages/legal/paid-service-agreement',
  '/pages/legal/privacy',
].map(page)

/**
 * `press` is optional, so its type includes undefined, which has to go before the rows of
 * `overlays` can spread it as their tail. A row may thus list several presses after its name and
 * address.
 */
type Steps = NonNullable<Place['press']>
const player = `/pages/song/detail?id=${OWN_SONG}`

/** Sheets, dialogs and menus, each with the page that it opens on. */
export const overlays: Place[] = [
  {
    name: 'signing out',
    url: '/pages/profile/settings',
    press: ['auth.logout'],
    isOfThePhone: true,
  },
  ...(
    [
      ['song menu', player, 'common.more'],
      ['song comments', player, 'song.comments'],
      ['song sharing', player, 'common.share'],
      ['song lyrics', player, 'song.player.click_view_lyrics'],
      ['new version of a song', player, 'song.player.make_same_style_ta'],
      ['menu of a playlist', `/pages/playlist/detail?id=${PLAYLIST}`, 'common.more'],
      ['sharing of a playlist', `/pages/playlist/detail?id=${PLAYLIST}`, 'common.share'],
      ['language choice', '/pages/profile/settings', 'settings.language'],
      ['sleep timer', '/pages/profile/settings', 'player.timer.title'],
      ['deletion of the account', '/pages/profile/settings', 'settings.delete'],
      [
        'plans compared',
        '/pages/features/membership',
        'membership.benefit_list.detailed_equity_comparison',
      ],
      ['payment', '/pages/features/membership', 'membership.agreement.open_now'],
      ['credit packs', '/pages/profile/credit-history', 'profile.credit_history.buy_credit_pack'],
      [
        'rules of credits',
        '/pages/profile/credit-history',
        'profile.credit_history_list.points_rules',
      ],
      ['new voice', '/pages/profile/voice-manager', 'profile.voice_manager.clone_new_sounds'],
      ['conversations', '/pages/chat/chatdetail?source=index', 'chat.history'],
      ['attachments', '/pages/chat/chatdetail?source=index', 'chat.audio_upload.add'],
    ] satisfies [string, string, ...Steps][]
  ).map(([name, url, ...press]) => ({ name, url, press })),
]

/**
 * Pressing "nav.profile" is marked here as leading to a dialog of the phone, whereas the same
 * press in `tabs` waits for the profile's route. The login page takes its name and address from
 * `page` and adds only the mark.
 */
export const guestPlaces: Place[] = [
  { name: 'home of a guest' },
  { name: 'profile of a guest', press: ['nav.profile'], isOfThePhone: true },
  { ...page('/pages/auth/login'), isOfThePhone: true },
  page('/pages/auth/register'),
]
