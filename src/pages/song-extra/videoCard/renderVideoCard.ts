/** Makes a song's video on the phone: a poster, lyrics that follow the singing, and the sound. */
import { songDurationSeconds } from '@/composables/player/songDuration'
import { translate } from '@/locales/translate'
import { isLiteFfmpegReady } from '@/services/ffmpegQueue'
import type { ClientSong } from '@/services/songMapper'
import { brandLogoUrl } from '@/utils/bannerUrls'
import { detectAppPlatform } from '@/utils/systemInfo'
import { cleanCardFolder } from './cardFiles'
import { type CardRender, createCardRender, type RenderProgress } from './cardRender'
import { downloadVideoCardAsset } from './downloadVideoCardAsset'
import { encodeVideoCard, forgetEncoderProbe, type VideoCardRenderResult } from './encodeVideoCard'
import type { VideoCardProfile } from './videoCardProfiles'
import { buildVideoCardVisuals, forgetConcatProbe } from './videoCardVisuals'

export interface VideoCardRenderOptions {
  profile: VideoCardProfile
  /** In seconds. Without it the whole song is used. */
  timeRange?: { start: number; end: number }
}

/** Length in seconds for a song whose record has none. */
const UNKNOWN_LENGTH = 60

let running: AbortController | undefined

/** Ends the running render, which then rejects. The next one checks again what the phone can do. */
export function cancelVideoCardRender(): void {
  running?.abort()
  forgetEncoderProbe()
  forgetConcatProbe()
}

/** Runs one render at a time: a new one ends the one before. `lrc` is empty without lyrics. */
export async function renderVideoCard(
  song: ClientSong,
  lrc: string,
  options: VideoCardRenderOptions,
  onProgress?: (progress: RenderProgress) => void,
): Promise<VideoCardRenderResult> {
  if (detectAppPlatform() === 'android') cancelVideoCardRender()
  running?.abort()
  const controller = new AbortController()
  running = controller
  const render = createCardRender(controller.signal, onProgress)
  try {
    if (!isLiteFfmpegReady()) throw new Error('当前 App 未内置视频合成组件，请更新到最新版后重试')
    return await makeCard(render, song, lrc.trim(), options)
  } finally {
    controller.abort() // also ends steps that still run after another one has failed
    void render.removeTemporaryFiles()
    if (running === controller) running = undefined
  }
}

async function makeCard(
  render: CardRender,
  song: ClientSong,
  lrc: string,
  { profile, timeRange }: VideoCardRenderOptions,
): Promise<VideoCardRenderResult> {
  const length = songDurationSeconds(song) || UNKNOWN_LENGTH
  const clipStart = Math.max(0, timeRange?.start || 0)
  const clipEnd = Math.min(timeRange?.end || length, length)
  const duration = Math.max(1, clipEnd - clipStart)

  render.report(1, translate('song_extra.video_status.preparing_generation'))
  await cleanCardFolder()
  const { cover, audio, logo } = await downloadAssets(render, song)
  render.throwIfCancelled()

  const pictures = { cover, logo }
  const content = { song, lrc, profile, clipStart, duration, pictures }
  const visual = await buildVideoCardVisuals(render, content)
  render.throwIfCancelled()

  render.report({ android: 35, others: 38 }, translate('song_extra.video_status.finalizing_video'))
  const stopTicking = render.isAndroid ? undefined : tickOn(render)
  try {
    const title = song.title || 'QOVA Music'
    const result = await encodeVideoCard(render, {
      title,
      visual,
      audio,
      profile,
      clipStart,
      duration,
    })
    render.report(100, translate('song_extra.video_status.generation_complete'))
    return result
  } finally {
    stopTicking?.()
  }
}

async function downloadAssets(render: CardRender, song: ClientSong) {
  const shares = { cover: 0, audio: 0 }
  const stage = translate('song_extra.video_status.preparing_assets')
  render.report(4, stage)
  const fetchOne = (kind: 'cover' | 'audio', url: string) =>
    downloadVideoCardAsset(render, kind, url, (share) => {
      shares[kind] = share
      if (render.isAndroid) render.report(4 + 4 * (shares.cover + shares.audio), stage)
    })
  if (!song.audioUrl && render.isAndroid) throw new Error('音频资源不存在')
  const [cover, audio, logo] = await Promise.all([
    fetchOne('cover', song.coverUrl),
    song.audioUrl ? fetchOne('audio', song.audioUrl) : '',
    downloadVideoCardAsset(render, 'logo', brandLogoUrl).catch((error: unknown) => {
      console.warn('[AppFfmpegVideo] the logo is written in letters', error)
      return ''
    }),
  ])
  return { cover, audio, logo }
}

/** Advances the progress bar slowly, for platforms on which FFmpeg reports no progress. */
function tickOn(render: CardRender): () => void {
  let percent = 40
  const timer = setInterval(() => {
    percent = Math.min(92, percent + 1)
    render.report(percent, translate('song_extra.video_status.rendering_visuals'))
  }, 1500)
  return () => clearInterval(timer)
}
