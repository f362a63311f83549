/**
 * The pictures of a card. A song without lyrics needs one poster. With lyrics there is one for each line, or
 * texts lie over a single one. A moving title needs a picture for every frame.
 */
import { translate } from '@/locales/translate'
import { toAbsolutePath, writeFile } from '@/runtime/files'
import { runFfmpeg } from '@/services/ffmpegQueue'
import type { ClientSong } from '@/services/songMapper'
import { getLyricsWindow } from '@/utils/lrc'
import { escapeConcatPath, secondsText } from './cardFiles'
import {
  posterFieldsOf,
  renderCardPoster,
  renderCardPosterBatch,
  renderCardTextImage,
} from './cardPosters'
import type { CardRender } from './cardRender'
import { isLongTitle, titleMarqueeOffset } from './cardTitle'
import { buildVideoLyricTimeline, type TimedLine } from './lyricTimeline'
import type { VideoCardProfile } from './videoCardProfiles'

export interface TextOverlay {
  path: string
  /** In seconds from the start of the clip. */
  start: number
  end: number
  x: number
  y: number
}

/**
 * `kind` tells how the pictures become a film: one poster, a list file with durations, a poster
 * with timed texts, or numbered frames.
 */
export type VideoCardVisual =
  | { kind: 'still'; poster: string }
  | { kind: 'concat'; list: string }
  | { kind: 'overlay'; poster: string; overlays: TextOverlay[] }
  /** Frames counted from 1, with "%05d" in their common path. */
  | { kind: 'sequence'; pattern: string; frameRate: number }

export interface CardContent {
  song: ClientSong
  /** Empty without lyrics. */
  lrc: string
  profile: VideoCardProfile
  /** In seconds. */
  clipStart: number
  duration: number
  /** Empty for missing pictures. */
  pictures: { cover: string; logo: string }
}

const rendering = () => translate('song_extra.video_status.rendering_visuals')
const preparing = () => translate('song_extra.video_status.preparing_visuals')
const renderedOf = (current: number, total: number) =>
  translate('song_extra.video_status.rendering_progress', { current, total })

/**
 * The progress once the pictures are drawn. The shares reported during the drawing lead up to
 * these values, so change them together.
 */
const DRAWN = { android: 35, others: 38 }

/**
 * Kept as a promise, so that cards made at the same time share one probe. It holds either answer
 * until `forgetConcatProbe` clears it.
 */
let concatProbe: Promise<boolean> | undefined

export function forgetConcatProbe(): void {
  concatProbe = undefined
}

async function hasConcatDemuxer({ signal }: CardRender): Promise<boolean> {
  try {
    const job = { args: ['-hide_banner', '-demuxers'], workDir: '' }
    // Looks for a line of the log with the flag D followed by the name concat. The m flag lets the
    // pattern match at the start of each line, not just of the whole log.
    return /^\s*D\s+concat\b/im.test((await runFfmpeg(job, signal)).logs)
  } catch (error) {
    console.warn('[AppFfmpegVideo] the demuxers were not listed', error)
    return false
  }
}

type Draw = (render: CardRender, content: CardContent) => Promise<VideoCardVisual>

/**
 * Picks the cheapest way that can show the card. Without lyrics and with a short title, one poster
 * will do. With lyrics and a short title, the ways are tried in order and a failure leads to the
 * next. A long title skips them, as its movement needs frames, and frames are also the last
 * resort.
 */
export async function buildVideoCardVisuals(
  render: CardRender,
  content: CardContent,
): Promise<VideoCardVisual> {
  const { song, lrc } = content
  render.report({ android: 15, others: 22 }, rendering())
  const isLong = isLongTitle(song.title)
  if (!lrc && !isLong) return drawStill(render, content)
  const ways: Draw[] = []
  if (!isLong) {
    if (await (concatProbe ??= hasConcatDemuxer(render))) ways.push(drawPosterPerLine)
    ways.push(drawTextOverlays)
  }
  for (const draw of ways) {
    render.throwIfCancelled()
    try {
      return await draw(render, content)
    } catch (error) {
      // A cancelled drawing fails too. Checking here ends the work instead of starting the next
      // way.
      render.throwIfCancelled()
      console.warn('[AppFfmpegVideo] the pictures are drawn in another way', error)
    }
  }
  return drawSequence(render, content)
}

/** Seconds after which the wave of a song without lyrics repeats. */
const PULSE = 4
/**
 * The second modulo keeps the phase from 0 up to 1 for negative times as well: 5 s gives 0.25, and
 * -1 s gives 0.75.
 */
export const pulsePhase = (seconds: number): number => (((seconds % PULSE) + PULSE) % PULSE) / PULSE

/** Returns what differs from picture to picture, at the given second of the clip. */
function momentAt({ song, lrc, clipStart }: CardContent, seconds: number) {
  // Lyrics and wave follow the song, but the title follows the clip. With a `clipStart` of 30,
  // second 2 shows the lyric at 32 s and the title as it is after 2 s.
  const songTime = clipStart + seconds
  return {
    titleMarqueeOffset: titleMarqueeOffset(song.title, seconds),
    prevLyric: '',
    currentLyric: lrc && getLyricsWindow(lrc, songTime).lyricsWindow.current,
    nextLyric: '',
    currentPercent: lrc ? 1 : pulsePhase(songTime),
  }
}

type Moment = ReturnType<typeof momentAt>

async function drawPoster(
  render: CardRender,
  { song, profile, pictures }: CardContent,
  moment: Partial<Moment> & { isPureMusic?: boolean },
  outputPath = render.temporaryFile('poster', 'jpg'),
): Promise<string> {
  // `moment` is spread after the defaults and so overrides them. An empty one gives a resting
  // title and no lyric.
  await renderCardPoster({
    ...posterFieldsOf(song, profile, pictures),
    isPureMusic: false,
    titleMarqueeOffset: 0,
    prevLyric: '',
    currentLyric: '',
    nextLyric: '',
    currentPercent: 1,
    ...moment,
    outputPath: toAbsolutePath(outputPath),
  })
  return outputPath
}

async function drawStill(render: CardRender, content: CardContent): Promise<VideoCardVisual> {
  const moment = { ...momentAt(content, 0), isPureMusic: !content.lrc }
  return { kind: 'still', poster: await drawPoster(render, content, moment) }
}

/** Draws each text once, even if it is sung twice. */
async function drawEachText(
  render: CardRender,
  lines: TimedLine[],
  progressFrom: { android: number; others: number },
  draw: (text: string) => Promise<string>,
): Promise<Map<string, string>> {
  // A Set keeps the order of first appearance. Sung lines A, B, A need two pictures, and both A
  // lines find the same path in the map.
  const texts = [...new Set(lines.map(({ text }) => text))]
  const paths = new Map<string, string>()
  for (const text of texts) {
    render.throwIfCancelled()
    paths.set(text, await draw(text))
    const share = paths.size / texts.length
    const { android, others } = progressFrom
    render.report(
      { android: android + (35 - android) * share, others: others + 12 * share },
      renderedOf(paths.size, texts.length),
    )
  }
  return paths
}

async function drawPosterPerLine(
  render: CardRender,
  content: CardContent,
): Promise<VideoCardVisual> {
  const lines = buildVideoLyricTimeline(content.lrc, content.clipStart, content.duration)
  // A song may have lyrics but none within the clip. One poster then replaces the list, which
  // needs at least one line.
  if (!lines.length) return { kind: 'still', poster: await drawPoster(render, content, {}) }
  const posters = await drawEachText(render, lines, { android: 17, others: 24 }, (currentLyric) =>
    drawPoster(render, content, { currentLyric }, render.temporaryFile('lyric_card', 'jpg')),
  )
  const list = render.temporaryFile('lyric_concat', 'ffconcat')
  await writeFile(list, concatList(lines, posters))
  render.report(DRAWN, preparing())
  return { kind: 'concat', list }
}

/**
 * Lines A from 0 to 2 s and B from 2 to 5 s give file A for 2 s, file B for 3 s, and file B once
 * more. Very short or reversed lines still last 0.05 s. `lines` must not be empty.
 */
function concatList(lines: TimedLine[], posters: Map<string, string>): string {
  const fileOf = ({ text }: TimedLine) => `file '${escapeConcatPath(posters.get(text)!)}'`
  const entries = lines.flatMap((line) => [
    fileOf(line),
    `duration ${secondsText(Math.max(0.05, line.end - line.start))}`,
  ])
  // FFmpeg respects the last duration only if another file follows.
  return ['ffconcat version 1.0', ...entries, fileOf(lines.at(-1)!), ''].join('\n')
}

/** Returns the place of the text, scaled from a card of 1080 × 1920. */
function textBoxOf({ width, height }: VideoCardProfile) {
  // A card of 720 × 1280 has a scale of 2/3. Its box is 480 × 127 at x 120 and y 950, and its
  // largest font is about 34.7. The minimum sizes keep text readable on small cards, and `within`
  // keeps the box inside the picture.
  const scaleX = width / 1080
  const scaleY = height / 1920
  const box = {
    width: Math.max(160, Math.round(720 * scaleX)),
    height: Math.max(90, Math.round(190 * scaleY)),
  }
  const within = (place: number, room: number) => Math.max(0, Math.min(room, Math.round(place)))
  return {
    box,
    x: within((width - box.width) / 2, width - box.width),
    y: within(1520 * scaleY - box.height / 2, height - box.height),
    fonts: { maxFontSize: Math.max(18, 52 * scaleX), minFontSize: Math.max(14, 32 * scaleX) },
  }
}

async function drawTextOverlays(
  render: CardRender,
  content: CardContent,
): Promise<VideoCardVisual> {
  render.report({ android: 16, others: 23 }, rendering())
  // Drawn without a lyric, as the texts are laid over it later. It also serves as the still
  // picture if the clip has no lines.
  const poster = await drawPoster(render, content, {})
  const lines = buildVideoLyricTimeline(content.lrc, content.clipStart, content.duration)
  if (!lines.length) return { kind: 'still', poster }
  const { box, x, y, fonts } = textBoxOf(content.profile)
  const look = { ...box, ...fonts, color: '255,255,255', bold: true, shadow: true }
  const images = await drawEachText(render, lines, { android: 18, others: 26 }, async (text) => {
    const path = render.temporaryFile('lyric_overlay', 'png')
    await renderCardTextImage({ text, outputPath: toAbsolutePath(path), ...look })
    return path
  })
  render.report(DRAWN, preparing())
  // Repeated lines share an image but get an overlay each, with their own times. One place fits
  // all, since every image is drawn for the same box.
  const overlays = lines.map(({ text, start, end }) => ({
    path: images.get(text)!,
    start,
    end,
    x,
    y,
  }))
  return { kind: 'overlay', poster, overlays }
}

/** Returns a lower frame rate for longer clips, so that nobody waits for thousands of pictures. */
function sequenceFrameRate(duration: number, isLong: boolean, isIos: boolean): number {
  // The limits belong to the higher rate. At 45 s there are 540 frames, or 1080 for a moving title
  // outside iOS. At 90, 180 and 360 s there are 720.
  if (duration <= 45) return isLong && !isIos ? 24 : 12
  if (duration <= 90) return 8
  if (duration <= 180) return 4
  return duration <= 360 ? 2 : 1
}

const IOS_BATCH = 48
/** Number of frames between two reports, as reporting each would cost more than drawing it. */
const TOLD_EVERY = 12

/**
 * Works out all frames first, then draws them in batches. If a batch fails, it draws every frame
 * singly to the same paths, so the numbering has no gaps either way.
 */
async function drawSequence(render: CardRender, content: CardContent): Promise<VideoCardVisual> {
  const { song, lrc, profile, pictures, duration } = content
  const isIos = render.platform === 'ios'
  const isLong = isLongTitle(song.title)
  const frameRate = sequenceFrameRate(duration, isLong, isIos)
  // Rounds up to cover the end, so 10.1 s at 12 frames per second need 122 pictures. Even an empty
  // duration gives one.
  const total = Math.max(1, Math.ceil(duration * frameRate))
  const pattern = render.temporaryFile('lyrics', 'jpg').replace(/\.jpg$/, '_%05d.jpg')
  const frames = Array.from({ length: total }, (_, index) => {
    // Times start at 0 while file numbers start at 1. The limit keeps the last frame just before
    // the end of the clip.
    const seconds = Math.min(Math.max(0, duration - 0.001), index / frameRate)
    const path = pattern.replace('%05d', String(index + 1).padStart(5, '0'))
    return { path, ...momentAt(content, seconds) }
  })
  // Registered before the drawing, so that `render` also knows the paths if it stops halfway.
  render.addTemporaryFiles(frames.map(({ path }) => path))
  render.report({ android: 17, others: 24 }, preparing())

  const tell = (done: number) => {
    // With 30 frames, this reports at 12, 24 and 30. The last one is always told.
    if (done % TOLD_EVERY && done < total) return
    render.report(
      { android: 17 + (18 * done) / total, others: 24 + (14 * done) / total },
      renderedOf(done, total),
    )
  }
  try {
    // iOS gets at most 48 frames per call; elsewhere one call draws them all.
    const size = isIos ? IOS_BATCH : total
    for (let first = 0; first < total; first += size) {
      render.throwIfCancelled()
      const batch = frames.slice(first, first + size)
      await renderCardPosterBatch({
        ...posterFieldsOf(song, profile, pictures),
        isPureMusic: !lrc,
        animateTitle: isLong,
        outputPaths: batch.map(({ path }) => toAbsolutePath(path)),
        titleMarqueeOffsets: batch.map((frame) => frame.titleMarqueeOffset),
        prevLyrics: batch.map((frame) => frame.prevLyric),
        currentLyrics: batch.map((frame) => frame.currentLyric),
        nextLyrics: batch.map((frame) => frame.nextLyric),
        currentPercents: batch.map((frame) => frame.currentPercent),
        // `count` is added to the frames of earlier batches: 12 in the second iOS batch means 60
        // are done.
        progress(count) {
          render.throwIfCancelled() // stops the drawing here
          tell(first + count)
        },
      })
    }
  } catch (error) {
    // The check in `progress` may itself have ended the batch. Without this one, a cancelled card
    // would be taken for a failed batch.
    render.throwIfCancelled()
    console.warn('[AppFfmpegVideo] the frames are drawn one by one', error)
    for (const [index, { path, ...moment }] of frames.entries()) {
      render.throwIfCancelled()
      await drawPoster(render, content, { ...moment, isPureMusic: !lrc }, path)
      tell(index + 1)
    }
  }
  return { kind: 'sequence', pattern, frameRate }
}
