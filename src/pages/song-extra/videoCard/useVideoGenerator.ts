/** The state of a video being made on the phone, for its page. */
import { shallowReactive } from 'vue'
import { translate } from '@/locales/translate'
import type { ClientSong } from '@/services/songMapper'
import { latestOnly } from '@/utils/latestOnly'
import { hasTimedLyrics } from '@/utils/lrc'
import {
  cancelVideoCardRender,
  renderVideoCard,
  type VideoCardRenderOptions,
} from './renderVideoCard'

const reasons = [
  [/ENOSPC|no space|空间不足|磁盘空间|not enough space/i, 'not_enough_storage_free_up_some_space'],
  [/下载|network|timeout|超时|timed out/i, 'unable_to_download_resources_check_your_connection'],
  [/权限|permission denied/i, 'file_access_is_required_grant_permission_and'],
  [/./s, 'unable_to_generate_the_video_please_try'],
] as const

/** Returns a message for the user, as the renderer's own is for the log. */
function renderFailureText(error: unknown): string {
  const message = error instanceof Error ? error.message : String(error)
  const [, key] = reasons.find(([words]) => words.test(message)) ?? reasons.at(-1)!
  return translate(`song_extra.video_status.${key}`)
}

export function useVideoGenerator() {
  const state = shallowReactive({
    /** From 0 to 100. */
    progress: 0,
    /** The running step. */
    stageName: '',
    errorMessage: '',
  })
  const begin = latestOnly()

  function resetState(): void {
    begin()
    Object.assign(state, { progress: 0, stageName: '', errorMessage: '' })
  }

  /** Shows a first step until the renderer reports its own. */
  function beginPreparation(stageName: string): void {
    resetState()
    Object.assign(state, { progress: 1, stageName })
  }

  /** Resolves with the video's path, or undefined when it failed or was cancelled. */
  async function generateVideo(
    song: ClientSong,
    lrc: string,
    options: VideoCardRenderOptions,
  ): Promise<string | undefined> {
    const isLatest = begin()
    try {
      const words = hasTimedLyrics(lrc) ? lrc : ''
      const { localPath } = await renderVideoCard(song, words, options, ({ percent, stage }) => {
        if (isLatest()) Object.assign(state, { progress: percent, stageName: stage })
      })
      return isLatest() ? localPath : undefined
    } catch (error) {
      if (isLatest()) {
        console.warn('[VideoGenerator] the card was not made', error)
        state.errorMessage = renderFailureText(error)
      }
      return undefined
    }
  }

  function cancelGeneration(): void {
    resetState()
    cancelVideoCardRender()
  }

  return { state, beginPreparation, generateVideo, cancelGeneration }
}
