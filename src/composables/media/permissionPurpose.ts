/** Explains why a feature needs the camera, the photos or the microphone, before the phone itself asks. */
import { type PlainMessageKey, translate } from '@/locales/translate'
import { getPermissionStatus } from '@/runtime/device'
import { showModal } from '@/runtime/feedback'
import type { PickSource } from '@/runtime/media'
import { storage } from '@/runtime/storage'
import { detectAppPlatform } from '@/utils/systemInfo'

type PickedKind = 'image' | 'video'

/**
 * An entry comes in two shapes: a fixed `content` with the group it `needs`, or `sources` and
 * `kinds` from which `factsOf` derives the groups and `explain` builds the text.
 */
interface Scene {
  sources?: PickSource[]
  kinds?: PickedKind[]
  title?: PlainMessageKey
  /** A fixed text, instead of one made from the sources and kinds. */
  content?: PlainMessageKey
  feature?: PlainMessageKey
  purpose?: PlainMessageKey
  needs?: GroupName
}

const picked = (
  name: 'avatar_image' | 'cover_image' | 'feedback_image' | 'upload_image',
): Scene => ({
  sources: ['album', 'camera'],
  kinds: ['image'],
  feature: `permissions.feature.${name}`,
  purpose: `permissions.purpose.${name}`,
})

/**
 * `satisfies` checks each entry against `Scene` yet keeps the literal keys, so that
 * `PermissionScene` is the union of these names and not plain `string`.
 */
const scenes = {
  avatarImage: picked('avatar_image'),
  coverImage: picked('cover_image'),
  feedbackImage: picked('feedback_image'),
  uploadImage: picked('upload_image'),
  feedbackMedia: {
    sources: ['album', 'camera'],
    kinds: ['image', 'video'],
    feature: 'permissions.feature.feedback_media',
    purpose: 'permissions.purpose.feedback_media',
  },
  uploadVideo: {
    sources: ['album', 'camera'],
    kinds: ['video'],
    feature: 'permissions.feature.upload_video',
    purpose: 'permissions.purpose.upload_video',
  },
  saveImageToAlbum: {
    title: 'permissions.title.photos',
    content: 'permissions.explanation.save_image',
    needs: 'saveImage',
  },
  saveVideoToAlbum: {
    title: 'permissions.title.photos',
    content: 'permissions.explanation.save_video',
    needs: 'saveVideo',
  },
  voiceRecord: {
    title: 'permissions.title.microphone',
    content: 'permissions.explanation.voice_input',
    needs: 'audioRecord',
  },
  voiceCloneRecord: {
    title: 'permissions.title.microphone',
    content: 'permissions.explanation.voice_clone',
    needs: 'audioRecord',
  },
} satisfies Record<string, Scene>

export type PermissionScene = keyof typeof scenes

/** Changes that a call makes to its scene. */
export interface SceneOptions {
  /**
   * A given list replaces the scene's own list, it isn't merged with it. Leaving it undefined
   * keeps the scene's.
   */
  sources?: PickSource[]
  kinds?: PickedKind[]
}

/**
 * Android permissions by purpose. One of a group is enough, as each Android version knows only some of
 * them.
 */
const groups = {
  camera: ['CAMERA'],
  image: ['READ_MEDIA_IMAGES', 'READ_EXTERNAL_STORAGE'],
  video: ['READ_MEDIA_VIDEO', 'READ_EXTERNAL_STORAGE'],
  saveImage: ['WRITE_EXTERNAL_STORAGE', 'READ_MEDIA_IMAGES', 'READ_EXTERNAL_STORAGE'],
  saveVideo: ['WRITE_EXTERNAL_STORAGE', 'READ_MEDIA_VIDEO', 'READ_EXTERNAL_STORAGE'],
  audioRecord: ['RECORD_AUDIO'],
}
type GroupName = keyof typeof groups

/**
 * Access to photos is explained once for all scenes. Camera and microphone are explained once for each
 * scene.
 */
const isRemembered = (group: GroupName) => group !== 'camera' && group !== 'audioRecord'

const groupKey = (group: GroupName) => `permission_purpose_satisfied:${group}`

/**
 * Both the check and the marking take their keys from here, so they must be called with the same
 * scene and options. `uploadImage` without options needs `camera` and `image`, and its key ends in
 * `uploadImage:album,camera:image`.
 */
function factsOf(name: PermissionScene, options: SceneOptions) {
  const scene: Scene = scenes[name]
  const sources = options.sources ?? scene.sources ?? []
  // Scenes without kinds, such as `voiceRecord`, get `image` here. It adds no group, as they have
  // no album among their sources, and merely becomes part of their key.
  const kinds = options.kinds ?? scene.kinds ?? ['image']
  // The kinds double as group names: `image` and `video` are keys of `groups` too. The camera
  // needs its one group whatever the kind is.
  const needed: GroupName[] = [
    ...(sources.includes('camera') ? (['camera'] as const) : []),
    ...(sources.includes('album') ? kinds : []),
    ...(scene.needs ? [scene.needs] : []),
  ]
  // Sorting makes the key the same for `['camera', 'album']` and `['album', 'camera']`. `toSorted`
  // returns a copy, which matters because the lists may belong to the shared `scenes`.
  const key = [name, sources.toSorted().join(','), kinds.toSorted().join(',')].join(':')
  return { scene, sources, kinds, needed, key: `permission_purpose_scene_satisfied:${key}` }
}

async function isUnexplained(group: GroupName): Promise<boolean> {
  // A stored group is taken as explained without asking the phone for its permissions.
  if (isRemembered(group) && storage.get(groupKey(group))) return false
  // A status that can't be read counts as `unknown`, which leads to an explanation rather than to
  // a failed pick.
  const states = await Promise.all(
    groups[group].map((name) => getPermissionStatus(name).catch(() => 'unknown')),
  )
  return !states.includes('authorized')
}

export async function needsPermissionPurpose(
  name: PermissionScene,
  options: SceneOptions = {},
): Promise<boolean> {
  if (detectAppPlatform() !== 'android') return false
  const { key, needed } = factsOf(name, options)
  // The scene's own key is looked up first, so a scene once marked stays quiet even if the
  // permission is withdrawn later.
  if (storage.get(key)) return false
  // One unexplained group is enough for the whole explanation. A scene that needs no group gives
  // an empty list, and so false.
  return (await Promise.all(needed.map(isUnexplained))).includes(true)
}

function explain(name: PermissionScene, options: SceneOptions): string {
  const { scene, sources, kinds } = factsOf(name, options)
  if (scene.content) return translate(scene.content)
  // One video among the kinds selects the `media` wording, so video alone and pictures with videos
  // share the same sentences.
  const kind = kinds.includes('video') ? 'media' : 'image'
  const names = sources.map((source) =>
    translate(source === 'album' ? 'permissions.name.photos' : 'permissions.name.camera'),
  )
  // The order is names, feature, one sentence for each source, purpose. A missing feature or
  // purpose is undefined and is filtered out, so it leaves no blank line.
  return [
    translate('permissions.details.name', { permissions: names.join(', ') }),
    scene.feature &&
      translate('permissions.details.feature', { feature: translate(scene.feature) }),
    ...sources.map((source) => translate(`permissions.picker.${source}_${kind}`)),
    scene.purpose &&
      translate('permissions.details.purpose', { purpose: translate(scene.purpose) }),
  ]
    .filter(Boolean)
    .join('\n')
}

/** Call this once the permission is given, so that the explanation isn't shown again. */
export function markPermissionPurposeSatisfied(
  name: PermissionScene,
  options: SceneOptions = {},
): void {
  if (detectAppPlatform() !== 'android') return
  const { key, needed } = factsOf(name, options)
  // For `uploadImage` this stores the scene's key and the `image` group. `camera` is filtered out,
  // so another scene that uses the camera still explains it.
  for (const satisfied of [key, ...needed.filter(isRemembered).map(groupKey)]) {
    // The time is stored, but the checks above look only at whether there is a value.
    storage.keep(satisfied, Date.now())
  }
}

/** Resolves false if the user declines. */
export async function confirmPermissionPurpose(
  name: PermissionScene,
  options: SceneOptions = {},
): Promise<boolean> {
  if (!(await needsPermissionPurpose(name, options))) return true
  const { scene } = factsOf(name, options)
  const { confirmed } = await showModal({
    title: translate(scene.title ?? 'permissions.title.request'),
    content: explain(name, options),
    confirmText: translate('common.continue'),
    cancelText: translate('common.cancel'),
  })
  // Agreeing is stored at once, before the caller opens anything. Declining stores nothing, so the
  // next call explains again.
  if (confirmed) markPermissionPurposeSatisfied(name, options)
  return confirmed
}
