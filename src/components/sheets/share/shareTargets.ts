/** The ways to share a song outside the app. */
import {
  Aperture,
  Clapperboard,
  Download,
  Ellipsis,
  Images,
  Link,
  MessageCircle,
  Music,
} from '@lucide/vue'
import { type Component, computed } from 'vue'
import { useIsOwnSong } from '@/composables/works/useIsOwnSong'
import { songKey, songNumber } from '@/composables/player/playQueue'
import { isDouyinShareAvailable, requestDouyinShare } from '@/composables/share/douyinShare'
import type { NativeShareRequest } from '@/composables/share/nativeShare'
import { isWechatNoteShareAvailable } from '@/composables/share/noteAvailability'
import { useLinkSharing } from '@/composables/share/useLinkSharing'
import { useWeixinSharing } from '@/composables/share/weixinSharing'
import { useAction } from '@/composables/useAction'
import { useAnalytics } from '@/composables/player/useAnalytics'
import { useAuth } from '@/composables/useAuth'
import { useConfig } from '@/composables/useConfig'
import { usePagePayload } from '@/composables/navigation/usePagePayload'
import { translate } from '@/locales/translate'
import { showActionSheet, showToast } from '@/runtime/feedback'
import { buildUrl } from '@/runtime/navigation'
import { openPage } from '@/services/openPage'
import type { ClientSong } from '@/services/songMapper'
import { songService } from '@/services/songService'
import { songMiniProgramPath, songWebLink } from '@/utils/shareLinks'

/** Describes a tap in the menu. `buttonText` is for the operator's analytics, so it is mostly Chinese. */
export interface ShareMenuAction {
  buttonName: string
  buttonText: string
  action: 'share' | 'open' | 'navigate'
}

export interface ShareTarget {
  name: string
  icon: Component
  label: string
  run(): void
}

/**
 * `song` and `isOpen` are getters, not values, so code that has waited for something can ask again
 * and notice that the sheet was closed or now shows another song.
 */
interface ShareMenuHost {
  song: () => ClientSong
  isOpen: () => boolean
  tell(action: ShareMenuAction): void
  close(): void
  openNote(): void
  /** Called after the song was shared. */
  finish(): void
}

/**
 * The keys are the channel names themselves, so `share` can look up its analytics pair directly.
 * Each pair is the button's name, then its text.
 */
const nativeActions = {
  timeline: ['share_wechat_timeline', '朋友圈'],
  friend: ['share_wechat_friend', '微信好友'],
  system: ['share_system', '更多方式'],
} as const

/**
 * Builds the menu's two lists from the host's current song. Both are computed, so they follow a
 * change of song, owner or visibility without being asked for again.
 */
export function useShareTargets(host: ShareMenuHost) {
  const { song } = host
  const { currentUser } = useAuth()
  const { isSocialFeaturesDisabled } = useConfig()
  const { trackShareCount } = useAnalytics()

  const hasWeixin = useWeixinSharing()
  const isOwner = useIsOwnSong(song)
  // Only an explicit `false` makes a song private. If `isPublic` is undefined, the song gets the
  // full list of targets.
  const isPrivate = computed(() => song().isPublic === false)
  const tell = (buttonName: string, buttonText: string, action: ShareMenuAction['action']) =>
    host.tell({ buttonName, buttonText, action })
  /** True if the sheet still shows this song. It may have changed while the other app was open. */
  const isStillFor = (id: string) => host.isOpen() && songKey(song()) === id

  function titleOf({ title, creator }: ClientSong): string {
    // `||` lets an empty nickname fall back to the general word too. The result is used only in
    // the title that names the creator, which is not chosen while social features are disabled.
    const value2 = creator?.nickname || translate('common.musician')
    return isSocialFeaturesDisabled.value
      ? translate('common.share_menu.created_with_passion_by_qova', { value1: title })
      : translate('common.share_menu.created_by_qova', { value1: title, value2 })
  }
  const summaryOf = ({ title }: ClientSong) =>
    translate('song.detail.creation_share_caption', {
      value1: title || translate('song.download.music'),
    })

  const { copy, send } = useLinkSharing({
    link() {
      // The song is read once per call, so the title, picture, entry id and both links describe
      // the same song. The two link functions below get the inviter later, but keep the `id` taken
      // here.
      const shared = song()
      const id = songNumber(shared)
      return {
        entryType: 'song',
        entryId: songKey(shared),
        businessFile: 'src/components/common/ShareMenu',
        title: titleOf(shared),
        summary: summaryOf(shared),
        imageUrl: shared.coverUrlSmall || shared.coverUrl,
        href: (inviter) => songWebLink(id, inviter),
        miniProgramPath: (inviter) => songMiniProgramPath(id, inviter),
      }
    },
    isOpen: host.isOpen,
    finish: host.finish,
  })

  async function copyLink(): Promise<void> {
    tell('share_copy_link', '复制链接', 'share')
    // Read before the wait below, as the sheet may show another song by the time the copy is done.
    const id = songNumber(song())
    // A copy that did not succeed is not counted, and neither is a song without a usable number.
    if (!(await copy()) || !id) return
    void trackShareCount(id, 'copy_link')
    // The link is already copied at this point, so a failure here is only logged and the user sees
    // nothing of it.
    songService
      .triggerFestivalShare(id)
      .catch((error: unknown) => console.warn('[ShareMenu] no festival badge', error))
  }

  function share(channel: NativeShareRequest['channel']): void {
    const [name, text] = nativeActions[channel]
    tell(name, text, 'share')
    // Counted on the tap, without waiting for the outcome of `send`. `copyLink` and
    // `shareToDouyin` count only after a success.
    void trackShareCount(songNumber(song()), channel)
    void send(channel)
  }

  // Used by the export list and by the "publish" choice for Douyin, so both report the same tap
  // and close the sheet before the page opens.
  function openVideoCard(): void {
    tell('share_video_card', '视频卡片', 'navigate')
    host.close()
    void openPage(buildUrl('/pages/song-extra/video-gen', { song_id: songNumber(song()) }))
  }

  const { run: shareToDouyin, isBusy: isDouyinBusy } = useAction(async () => {
    // Kept for the whole action. Everything that is sent or counted later comes from this song,
    // even if the sheet moves on to another one.
    const shared = song()
    const items = [translate('douyin_share.publish'), translate('douyin_share.im')]
    const choice = await showActionSheet(items)
    // The choice may take the user a while. If the sheet has closed, shows another song, or the
    // song has become private meanwhile, the action ends without a message.
    if (!isStillFor(songKey(shared)) || isPrivate.value || !isDouyinShareAvailable()) return
    // The choice is a position in `items`: 0 is publishing, which leads to the video card and is
    // for the song's owner only. Others get an explanation instead.
    if (choice === 0) {
      if (isOwner.value) openVideoCard()
      else showToast(translate('douyin_share.owner_only'))
      return
    }
    tell('share_douyin_friend', translate('douyin_share.im'), 'share')
    const id = songNumber(shared)
    const outcome = await requestDouyinShare({
      scene: 'im',
      title: titleOf(shared),
      summary: summaryOf(shared),
      href: songWebLink(id, currentUser.value?.id),
      imageUrl: shared.coverUrl,
    }).catch((error: Error) => {
      // The failure is handled here and becomes `undefined`, so the check below ends the action.
      // The message is left out if the user has moved on, as it would seem to concern another
      // song.
      if (isStillFor(songKey(shared))) showToast(error.message)
      return undefined
    })
    if (outcome !== 'success') return
    // A successful share counts even if the sheet was closed meanwhile, but `finish` is called
    // only while the sheet still shows the shared song.
    void trackShareCount(id, 'douyin_friend')
    if (isStillFor(songKey(shared))) host.finish()
  }, 'douyin_share.failed')

  function download(): void {
    tell('share_download_work', '下载/导出', 'navigate')
    const shared = song()
    const songId = songNumber(shared)
    // Comes before `host.close()`, so the sheet stays open when the song has no usable number.
    if (!songId) return showToast(translate('common.share_menu.incomplete_song_information'))
    const payload = usePagePayload()
    host.close()
    // The page's address carries only the number, and the song itself travels as a payload. It has
    // to be set before the page opens.
    payload.set('downloadSong', shared)
    openPage(buildUrl('/pages/song-extra/download', { songId })).catch((error: unknown) => {
      // Nobody will pick the payload up if the page did not open, so it is taken back rather than
      // left for a later page.
      payload.remove('downloadSong')
      console.error('[ShareMenu] the download page did not open', error)
      showToast(translate('common.share_menu.failed_to_open_download_page_please'))
    })
  }

  // The channel doubles as the target's name, so the entries are called `timeline`, `friend` and
  // `system`.
  const native = (channel: NativeShareRequest['channel'], icon: Component, label: string) => ({
    name: channel,
    icon,
    label,
    run: () => share(channel),
  })

  const targets = computed((): ShareTarget[] => {
    const note: ShareTarget = {
      name: 'note',
      icon: Images,
      label: translate('common.share_menu.wechat_notes'),
      run() {
        tell('share_wechat_note', '微信贴图号', 'open')
        host.openNote()
      },
    }
    // An empty list when notes can't be used, so it can be returned or spread below without
    // another check.
    const notes = hasWeixin.value && isWechatNoteShareAvailable.value ? [note] : []
    // This must come before the full list, as a private song offers no link, chat or system share.
    // Its owner gets at most the note, and anyone else gets an empty list.
    if (isPrivate.value) return isOwner.value ? notes : []
    return [
      {
        name: 'copy',
        icon: Link,
        label: translate('song.download.copy_link'),
        run: () => void copyLink(),
      },
      ...(hasWeixin.value
        ? [
            native('timeline', Aperture, translate('common.album_share_menu.wechat_moments')),
            native('friend', MessageCircle, translate('common.album_share_menu.wechat_friends')),
          ]
        : []),
      ...notes,
      ...(isDouyinShareAvailable()
        ? [
            {
              name: 'douyin',
              icon: Music,
              label: translate('douyin_share.label'),
              run() {
                // A second tap during a running Douyin share only shows a message, so two requests
                // don't overlap.
                if (isDouyinBusy.value) showToast(translate('douyin_share.busy'))
                else void shareToDouyin()
              },
            },
          ]
        : []),
      native('system', Ellipsis, translate('common.share_menu.more_ways')),
    ]
  })

  // Depends on ownership alone, so the owner of a private song can still download it or make a
  // video card.
  const exports = computed((): ShareTarget[] =>
    isOwner.value
      ? [
          {
            name: 'download',
            icon: Download,
            label: translate('common.share_menu.download_export'),
            run: download,
          },
          {
            name: 'video',
            icon: Clapperboard,
            label: translate('song_extra.video_gen.video_card'),
            run: openVideoCard,
          },
        ]
      : [],
  )

  return { targets, exports, isOwner, isPrivate }
}
