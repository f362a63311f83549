/** The state of a video being made on the phone, for its page. */
import { shallowReactive } from 'vue'
import { translate } from '@/locales/translate'
import { type FailureReason, RuntimeError } from '@/runtime/error'
import type { ClientSong } from '@/services/songMapper'
import { latestOnly } from '@/utils/latestOnly'
import { hasTimedLyrics } from '@/utils/lrc'
import { CardAssetError } from './downloadVideoCardAsset'
import {
  cancelVideoCardRender,
  renderVideoCard,
  type VideoCardRenderOptions,
} from './renderVideoCard'

const OFFLINE = 'unable_to_download_resources_check_your_connection'
const texts = {
  noSpace: 'not_enough_storage_free_up_some_space',
  network: OFFLINE,
  timeout: OFFLINE,
  refused: 'file_access_is_required_grant_permission_and',
  unavailable: 'unable_to_generate_the_video_please_try',
} as const satisfies Record<FailureReason, string>

/** FFmpeg and the phone's plugin for it give their reasons only in words. */
const foreignWords: [RegExp, FailureReason][] = [
  [/ENOSPC|no space|空间不足|磁盘空间|not enough space/i, 'noSpace'],
  [/network|timeout|超时|timed out/i, 'network'],
  [/权限|permission denied/i, 'refused'],
]

/** Returns a message for the user, as the renderer's own is for the log. */
function renderFailureText(error: unknown): string {
  const message = error instanceof Error ? error.message : String(error)
  const known = error instanceof RuntimeError || error instanceof CardAssetError
  const reason =
    (known && error.reason) ||
    foreignWords.find(([words]) => words.test(message))?.[1] ||
    'unavailable'
  return translate(`song_extra.video_status.${texts[reason]}`)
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
