/** Pictures of a card, drawn by the phone's media plugin. */
import { translate } from '@/locales/translate'
import { getPlugin } from '@/native'
import type {
  LiteFfmpegPlugin,
  PosterBatchOptions,
  PosterOptions,
  TextImageOptions,
} from '@/native/qovaLiteFfmpeg'
import { toAbsolutePath } from '@/runtime/files'
import type { ClientSong } from '@/services/songMapper'
import { asRecord } from '@/utils/serverFields'
import type { VideoCardProfile } from './videoCardProfiles'

const TAGS = 3

export function cardTagsText({ recommendTags, tags }: ClientSong): string {
  // Only a missing list falls back to `tags`; an empty one gives an empty text. For example, "pop,
  // ,rock,jazz,folk" becomes "pop,rock,jazz", as blanks are dropped before the first three are
  // taken.
  return (recommendTags ?? tags.split(','))
    .map((tag) => tag.trim())
    .filter(Boolean)
    .slice(0, TAGS)
    .join(',')
}

/** Returns the options that all posters of a song share. */
export const posterFieldsOf = (
  song: ClientSong,
  { width, height }: VideoCardProfile,
  pictures: { cover: string; logo: string },
) => ({
  coverPath: pictures.cover && toAbsolutePath(pictures.cover),
  logoPath: pictures.logo && toAbsolutePath(pictures.logo),
  width,
  height,
  songTitle: song.title || 'QOVA Music',
  creatorName: song.creator?.nickname || 'QOVA',
  coverColor: '',
  moodSummary: song.moodSummary ?? '',
  tagsText: cardTagsText(song),
  brandTagline: translate('song_extra.video_gen.brand_tagline'),
})

/**
 * Runs a plugin call and turns its failure into an Error with a readable message. `otherwise` is
 * the text for failures that bring none.
 */
async function draw<T>(
  otherwise: string,
  work: (plugin: LiteFfmpegPlugin) => Promise<T>,
): Promise<T> {
  try {
    // The await keeps a rejection inside the try; the plugin is also looked up here, so a failed
    // lookup gets the same treatment.
    return await work(getPlugin('qovaLiteFfmpeg')!)
  } catch (cause) {
    const { errMsg, logs } = asRecord(cause)
    // The plugin's logs go on a new line below the message, and are left out if empty. The
    // original failure stays available as the cause.
    throw new Error([errMsg || otherwise, logs].filter(Boolean).join('\n'), { cause })
  }
}

export const renderCardPoster = (options: PosterOptions) =>
  draw('视频海报渲染失败', (plugin) => plugin.renderLitePoster(options))

export const renderCardPosterBatch = (options: PosterBatchOptions) =>
  draw('批量海报渲染失败', (plugin) => plugin.renderLitePosterBatch(options))

export const renderCardTextImage = (options: TextImageOptions) =>
  draw('文字图渲染失败', (plugin) => plugin.renderLiteTextOverlay(options))
