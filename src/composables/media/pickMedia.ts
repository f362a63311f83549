/** The phone's pickers for pictures and videos, after the user knows why they open. */
import { translate } from '@/locales/translate'
import { RuntimeError } from '@/runtime/error'
import { showActionSheet } from '@/runtime/feedback'
import {
  chooseImages,
  chooseMedia,
  chooseVideo,
  type PickedFile,
  type PickSource,
} from '@/runtime/media'
import { isGooglePlayBuild } from '@/utils/systemInfo'
import {
  confirmPermissionPurpose,
  markPermissionPurposeSatisfied,
  type PermissionScene,
  type SceneOptions,
} from './permissionPurpose'

export {
  confirmPermissionPurpose,
  markPermissionPurposeSatisfied,
  needsPermissionPurpose,
  type PermissionScene,
} from './permissionPurpose'

async function afterPurpose<T>(
  scene: PermissionScene,
  options: SceneOptions,
  pick: () => Promise<T>,
): Promise<T> {
  if (!(await confirmPermissionPurpose(scene, options))) {
    throw new RuntimeError('chooseMedia:cancel permission purpose', { cancelled: true })
  }
  const picked = await pick()
  markPermissionPurposeSatisfied(scene, options)
  return picked
}

/**
 * Asks whether to use the camera or the album, as the picker of the Play store's build opens only one of
 * them.
 */
async function chooseSource(sources: PickSource[] = ['camera', 'album']): Promise<PickSource[]> {
  if (sources.length < 2) return sources
  const choice = await showActionSheet(
    [translate('permissions.picker.take_photo'), translate('permissions.picker.choose_from_album')],
    { cancelText: translate('common.cancel') },
  )
  return [choice === 0 ? 'camera' : 'album']
}

/** Rejects with a `RuntimeError` with `cancelled: true` if the user chooses nothing. */
export async function chooseImageWithPurpose(
  scene: PermissionScene,
  options: { count?: number; sources?: PickSource[]; compressed?: boolean } = {},
): Promise<PickedFile[]> {
  if (isGooglePlayBuild()) {
    const sources = await chooseSource(options.sources)
    return chooseMedia({ ...options, mediaType: ['image'], sources })
  }
  return afterPurpose(scene, { sources: options.sources }, () => chooseImages(options))
}

/** Lets the user choose one video. Rejects like `chooseImageWithPurpose`. */
export async function chooseVideoWithPurpose(
  scene: PermissionScene,
  options: { sources?: PickSource[]; maxDuration?: number } = {},
): Promise<PickedFile> {
  if (isGooglePlayBuild()) {
    const [video] = await chooseMedia({ mediaType: ['video'], count: 1, sources: options.sources })
    return video!
  }
  return afterPurpose(scene, { sources: options.sources }, () => chooseVideo(options))
}
