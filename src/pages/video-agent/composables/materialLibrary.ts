/** Asks which file to add, for what and with which rights, then uploads it or takes it from the library. */
import { ref } from 'vue'
import { renewSession } from '@/composables/renewSession'
import { translate } from '@/locales/translate'
import { showModal, showToast } from '@/runtime/feedback'
import type { VideoAsset, VideoAssetKind, VideoInputRequest } from '@/services/videoAgentRecords'
import type { VideoAssetTarget } from '../records'
import type { DirectorState } from './directorState'
import type { MaterialIntake } from './materialIntake'
import { needsRights, usageRoleForKind } from './materialKinds'
import { referenceTarget } from './referenceVideos'

/** A kind, or "sound" until the user has chosen one. */
export type WantedKind = VideoAssetKind | 'sound'

/**
 * The position in this list is the answer: `askObject` looks up the number from `askChoice` here,
 * so the order must match its items. Choice 1, for example, gives "product". A number outside the
 * list gives undefined, on which `uploadForKind` stops.
 */
const OBJECTS = ['object', 'product', 'logo'] as const
const SOUNDS = ['music', 'voice', 'sfx'] as const

export function createMaterialLibrary(state: DirectorState, { select, choose }: MaterialIntake) {
  const { project, hold, askChoice, isFree } = state
  const assetPickerVisible = ref(false)
  const assetPickerKind = ref<VideoAssetKind | ''>('')
  // Kept between `openLibrary` and `selectAsset`. Each opening overwrites it, so opening the
  // library without a request also drops the one from an earlier opening.
  let answered: VideoInputRequest | undefined

  /** `request` is the director's request that the chosen file will answer. */
  function openLibrary(kind: VideoAssetKind | '' = '', request?: VideoInputRequest): void {
    answered = request
    assetPickerKind.value = kind
    assetPickerVisible.value = true
  }

  async function askObject(): Promise<VideoAssetKind | undefined> {
    const items = [
      translate('video_agent.director.ordinary_prop'),
      translate('video_agent.director.product_or_packaging'),
      'Logo',
    ]
    const title = translate('video_agent.director.object_type_question')
    return OBJECTS[await askChoice(items, title)]
  }

  // Each of the three answers is a kind for which `needsRights` is true, so an upload that starts
  // as "sound" goes on to the question in `hasRights`.
  async function askSound(): Promise<VideoAssetKind | undefined> {
    const items = [
      translate('video_agent.director.sound_music'),
      translate('video_agent.director.sound_voice'),
      translate('video_agent.director.sound_effect'),
    ]
    const title = translate('video_agent.director.sound_use_question')
    return SOUNDS[await askChoice(items, title)]
  }

  // Only characters need a question, because they can be "lead" or "supporting". Other kinds get
  // their fixed role, such as "prop" for an object, or their own name, such as "scene". Undefined
  // means that no role was chosen, and `askTarget` then gives no target.
  async function askRole(kind: VideoAssetKind): Promise<string | undefined> {
    if (kind !== 'character') return usageRoleForKind(kind)
    const items = [
      translate('video_agent.director.lead_role'),
      translate('video_agent.director.supporting_role'),
    ]
    const title = translate('video_agent.director.character_role_question')
    return ['lead', 'supporting'][await askChoice(items, title)]
  }

  async function hasRights(kind: VideoAssetKind): Promise<boolean> {
    if (!needsRights(kind)) return true
    const { confirmed } = await showModal({
      title: translate('video_agent.director.audio_rights_title'),
      content: translate('video_agent.director.audio_rights_description'),
      confirmText: translate('video_agent.director.confirm_rights'),
    })
    return confirmed
  }

  async function askTarget(
    kind: VideoAssetKind,
    request?: VideoInputRequest,
  ): Promise<VideoAssetTarget | undefined> {
    // Needs an open film. The ids are read before the question, so the target names the film for
    // which the user was asked, and `isCurrent` discards the answer if that film is no longer
    // current.
    const { project_id: projectId, session_id: sessionId } = project.value!
    const isCurrent = hold()
    // A role in the request spares the user the question. An empty one counts as missing.
    const role = request?.usage_role || (await askRole(kind))
    return role && isCurrent() ? { projectId, sessionId, kind, role, request } : undefined
  }

  async function uploadForKind(wanted: WantedKind): Promise<void> {
    if (!isFree.value) return
    const { input_request } = project.value!
    const request = input_request?.status === 'waiting' ? input_request : undefined
    // While a request waits, only its own kind may be uploaded. "sound" is not a kind of asset, so
    // it is turned away even if the request is for music. The picker is closed only after this
    // check and stays open on a refusal.
    if (request && request.asset_kind !== wanted) {
      const { name } = request
      showToast(translate('video_agent.director.finish_or_skip_request', { name }))
      return
    }
    assetPickerVisible.value = false
    const isCurrent = hold()
    let kind: VideoAssetKind | undefined
    if (wanted === 'sound') kind = await askSound()
    else kind = wanted === 'object' ? await askObject() : wanted
    const target = kind && isCurrent() && (await askTarget(kind, request))
    // The rights come last, when the kind is settled. The dialog can stay open for long, so the
    // film is checked once more before anything is selected.
    if (target && (await hasRights(target.kind)) && isCurrent()) await select(target)
  }

  async function selectAsset(asset: VideoAsset): Promise<void> {
    if (!assetPickerVisible.value) return // ignores the second of two taps
    assetPickerVisible.value = false
    // Copied before the first wait, because another `openLibrary` could replace `answered` while
    // the role is being asked.
    const request = answered
    if (!isFree.value) return
    const target = await askTarget(asset.asset_kind, request)
    if (!target) return
    try {
      await choose(asset, target)
    } catch (error) {
      console.warn('[VideoDirector] a piece of the library was not taken', error)
      // If `renewSession` takes care of the error, the message about an unsuitable choice would be
      // misleading.
      if (renewSession(error)) return
      showToast(translate('ui.notifications.this_choice_is_not_part_of_the'))
    }
  }

  return {
    assetPickerVisible,
    assetPickerKind,
    openLibrary,
    uploadForKind,
    selectAsset,
    // `referenceTarget` reads the project without a check, so this does nothing until a film is
    // open.
    openReferenceLibrary(): void {
      if (project.value) openLibrary('reference_video', referenceTarget(state).request)
    },
  }
}
