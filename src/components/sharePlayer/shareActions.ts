/** The actions of the share player's buttons. Each press is reported to analytics. */
import { useIsOwnSong } from '@/composables/works/useIsOwnSong'
import { mayLike } from '@/components/player/songLike'
import { songNumber } from '@/composables/player/playQueue'
import type { ShareRanking } from '@/composables/works/songStanding'
import { useConfig } from '@/composables/useConfig'
import { usePlayer } from '@/composables/player/usePlayer'
import { useShareGuide } from '@/composables/share/useShareGuide'
import { useSocialState } from '@/composables/social/useSocialState'
import { translate } from '@/locales/translate'
import { showToast } from '@/runtime/feedback'
import { buildUrl } from '@/runtime/navigation'
import { openPage } from '@/services/openPage'
import type { ClientSong } from '@/services/songMapper'
import type { useCreatorWorks } from './creatorWorks'
import type { ShareReports } from './shareReports'

/**
 * The state is passed as getters, so each press is reported with the values of that moment.
 */
interface ActionsSource {
  song: () => ClientSong | undefined
  reports: ShareReports
  isLiked: () => boolean
  ranking: () => ShareRanking | null
  works: ReturnType<typeof useCreatorWorks>
  /**
   * The sheets belong to the caller, which is just told which one to open.
   */
  open(sheet: 'lyrics' | 'comments' | 'share'): void
  goHome(): void
}

/**
 * Each method reports the press first and acts afterwards. The report therefore describes the
 * state that the user saw, and it is sent even if the action is then refused.
 */
export function useShareActions(source: ActionsSource) {
  const { song, reports, isLiked, ranking, works } = source
  const player = usePlayer()
  const { isSocialFeaturesDisabled } = useConfig()
  const { pressHeart } = useSocialState()
  const { markShareClicked } = useShareGuide()
  const isOwnSong = useIsOwnSong(song)

  return {
    togglePlay(position: string): void {
      // The text and the action name what the press will do, not the current state, so they must
      // be read before togglePlay changes it.
      const [text, action] = player.isPlaying.value
        ? (['暂停', 'pause'] as const)
        : (['播放', 'play'] as const)
      reports.pressed({ name: 'playback_toggle', text, position, action })
      player.togglePlay()
    },
    seek(seconds: number): void {
      reports.pressed(
        { name: 'progress_seek', text: '播放进度', position: 'player_progress', action: 'seek' },
        { seek_to_seconds: Math.max(0, seconds || 0) },
      )
      player.seekTo(seconds)
    },
    toggleLike(position: string): void {
      // Read before pressHeart, which may change the like: a song that is already liked is
      // reported as "unlike".
      const [text, action] = isLiked()
        ? (['取消点赞', 'unlike'] as const)
        : (['点赞', 'like'] as const)
      reports.pressed({ name: 'like', text, position, action })
      const id = songNumber(song())
      // The press has been reported by now. Without a song number, or if mayLike refuses, the like
      // itself stays unchanged.
      if (id && mayLike(id)) void pressHeart(id)
    },
    goHome(position: string): void {
      reports.pressed({ name: 'go_home', text: '首页', position, action: 'navigate' })
      source.goHome()
    },
    openLyrics(position: string): void {
      reports.pressed({ name: 'open_lyrics', text: '查看歌词', position, action: 'open' })
      source.open('lyrics')
    },
    openComments(): void {
      // The result is settled before the report, so that presses which open nothing can be told
      // apart in analytics.
      const result = isSocialFeaturesDisabled.value ? 'disabled' : 'opened'
      const position = 'prestige_social_bar'
      reports.pressed({ name: 'comments', text: '评论', position, action: 'open', result })
      if (result === 'opened') source.open('comments')
    },
    share(position: string): void {
      // Only an explicit `false` marks a song as private, so a song that hasn't loaded isn't
      // blocked. Owners may share their own private songs.
      const isBlocked = song()?.isPublic === false && !isOwnSong.value
      const result = isBlocked ? 'private_song_blocked' : 'opened'
      reports.pressed({ name: 'share_menu', text: '分享', position, action: 'open', result })
      if (isBlocked) return showToast(translate('song.actions.private_works_cannot_shared'))
      // Reached only if the sheet will open, so a blocked press doesn't count as a click for the
      // share guide.
      markShareClicked()
      source.open('share')
    },
    openCreator(): void {
      // May be undefined while the song is loading or if it names no creator. The press is then
      // reported, but no page opens.
      const id = song()?.creator?.id
      reports.pressed(
        {
          name: 'creator_profile',
          text: works.label.value,
          position: 'creator_badge',
          action: 'navigate',
          result: isSocialFeaturesDisabled.value ? 'social_disabled' : 'allowed',
        },
        { creator_song_count: works.count.value ?? null },
      )
      if (id && !isSocialFeaturesDisabled.value) {
        void openPage(buildUrl('/pages/profile/user', { id }))
      }
    },
    openRanking(): void {
      // Without a ranking, `rank` stays undefined but the wave value is sent as 0. The page opens
      // in either case.
      reports.pressed(
        {
          name: 'ranking',
          text: '音粒榜',
          position: 'ranking_panel',
          action: 'navigate',
          result: 'allowed',
        },
        { rank: ranking()?.rank, wave_value: ranking()?.waveValue ?? 0 },
      )
      void openPage(buildUrl('/pages/rank/rank', { id: songNumber(song()), source: 'share' }))
    },
    // Only reports, unlike the methods above: the like or the comments that follow are left to the
    // caller. isLiked must still give the state before the press, so call this before liking the
    // song, or the press is reported as a comment.
    reportCall(): void {
      const position = 'prestige_primary'
      reports.pressed(
        isLiked()
          ? {
              name: 'continue_comment',
              text: translate('song.share.liked_continue_comment'),
              position,
              action: 'open_comments_after_call',
            }
          : {
              name: 'like_support',
              text: translate('song.share.points_sponsorship'),
              position,
              action: 'prestige_call_click',
            },
      )
    },
    // Only reports as well. Opening the page for a new song is left to the caller.
    reportCreation(): void {
      reports.pressed({
        name: 'create_original',
        text: '一键AI写歌',
        position: 'prestige_primary',
        action: 'create_music',
      })
    },
  }
}
