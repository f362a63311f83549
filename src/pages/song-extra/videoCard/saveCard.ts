/** Saves a finished card in the phone's gallery or posts it to Douyin, and tells the user the result. */
import { leadToAlbumSettings } from '@/composables/files/albumRefusal'
import type { FileSaveProgress } from '@/composables/files/fileProgress'
import { savePublicFile } from '@/composables/files/publicFiles'
import { FileSaveError } from '@/composables/files/saveFailure'
import { saveToAlbum } from '@/composables/files/saveToAlbum'
import { requestDouyinShare } from '@/composables/share/douyinShare'
import { type PlainMessageKey, translate } from '@/locales/translate'
import { showToast } from '@/runtime/feedback'
import { toAbsolutePath } from '@/runtime/files'
import { downloadFile } from '@/runtime/http/downloadFile'
import { saveVideoToAlbum } from '@/runtime/media'
import type { ClientSong } from '@/services/songMapper'
import type { SongVideoJob } from '@/services/songVideos'
import { buildEnv } from '@/utils/buildEnv'
import { detectAppPlatform } from '@/utils/systemInfo'

type OnProgress = (at: FileSaveProgress) => void

/**
 * An empty title also falls back to the translated name.
 */
const titleOf = (song: ClientSong) => song.title || translate('song_extra.video_publish.qova_music')

/**
 * Tells the user at most once: nothing more is shown if leadToAlbumSettings returns true. The
 * message of a FileSaveError is shown as it is; any other error goes to the log, and the user sees
 * the general text.
 */
function tell(error: unknown, otherwise: PlainMessageKey): void {
  console.warn('[VideoCard] not saved', error)
  if (leadToAlbumSettings(error)) return
  showToast(error instanceof FileSaveError ? error.message : translate(otherwise))
}

/** Saves a video made on the phone. */
export async function saveVideo(
  path: string,
  song: ClientSong,
  onProgress?: OnProgress,
): Promise<void> {
  const title = titleOf(song)
  try {
    // Android saves through savePublicFile, with an absolute path and a progress callback. The
    // other platforms get the path unchanged and report no progress.
    if (detectAppPlatform() === 'android') {
      await savePublicFile({
        localPath: toAbsolutePath(path),
        displayName: `${title}_QOVA.mp4`,
        mimeType: 'video/mp4',
        collection: 'video',
        dedupeKey: `video-card:${title}`,
        onProgress,
      })
      // Skips the message below, which belongs to saveVideoToAlbum.
      return
    }
    await saveVideoToAlbum(path)
    showToast(translate('ui.video_generator.saved_to_album'))
  } catch (error) {
    // The error ends here, so the promise resolves even if nothing was saved, and a caller can't
    // take that for success.
    tell(error, 'song.actions.failed_save')
  }
}

/** Saves a video made by the server. */
export async function saveCloudVideo(
  { id, videoUrl }: SongVideoJob,
  song: ClientSong,
  onProgress?: OnProgress,
): Promise<void> {
  // Off Android the video is downloaded first and then saved from its local path, with a separate
  // message for each step that can fail. onProgress isn't called on this way.
  if (detectAppPlatform() !== 'android') {
    await saveToAlbum({
      fetch: async () => (await downloadFile([videoUrl], 'video/mp4')).path,
      save: saveVideoToAlbum,
      texts: {
        saved: 'song_extra.video_gen.saved_to_album',
        notFetched: 'song_extra.video_gen.video_download_failed_please_try_again',
        notSaved: 'song_extra.video_gen.save_failed_please_check_the_album',
      },
    })
    return
  }
  const name = translate('song_extra.video_gen.video_file_name', { title: titleOf(song) })
  try {
    // Android is given the URL itself. If the job has no id, the URL up to its question mark takes
    // the id's place in the key, so the same video with other query parameters gets the same key.
    await savePublicFile({
      url: videoUrl,
      displayName: `${name}.mp4`,
      mimeType: 'video/mp4',
      collection: 'video',
      // Includes the video's id, as a song can have videos of several clips.
      dedupeKey: `video-card:${song.id}:${id ?? videoUrl.split('?', 1)[0]}`,
      onProgress,
    })
  } catch (error) {
    tell(error, 'song_extra.video_gen.video_saving_failed_please_try_again')
  }
}

/** `isThere` tells whether the page is still open. */
export async function postToDouyin(
  videoPath: string,
  song: ClientSong,
  isThere: () => boolean,
): Promise<void> {
  const title = song.title || 'QOVA音乐'
  try {
    const outcome = await requestDouyinShare({
      scene: 'publish',
      title,
      summary: title,
      href: `${buildEnv.H5_BASE_URL}/pages/song/share?id=${song.id}`,
      imageUrl: song.coverUrl,
      videoPath,
    })
    // Any other outcome that isn't an error passes without a message.
    if (outcome === 'success' && isThere()) showToast(translate('douyin_share.published'))
  } catch (error) {
    // Logged even if the page is closed; only the message depends on isThere.
    console.warn('[VideoCard] not posted', error)
    const text = error instanceof Error ? error.message : ''
    // The error's own text is preferred. An empty one, or something thrown that isn't an Error,
    // gives the general text.
    if (isThere()) showToast(text || translate('douyin_share.failed'))
  }
}
