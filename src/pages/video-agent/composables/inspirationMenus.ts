/** Menus that add something to the film, or let the director ask for it. */
import { type PlainMessageKey, translate } from '@/locales/translate'
import type { VideoAssetKind } from '@/services/videoAgentRecords'
import { asRecord, recordsOf } from '@/utils/serverFields'
import type { VideoAction } from '../records'
import type { DirectorState } from './directorState'
import type { DirectorTurns } from './directorTurns'
import { usageRoleForKind } from './materialKinds'
import type { createMaterialLibrary } from './materialLibrary'

/**
 * One entry of the inspiration menu. label and description are shown in the menu; name stands in
 * for a needed file that has no name of its own.
 */
interface Wish {
  kind: VideoAssetKind
  label: PlainMessageKey
  description: PlainMessageKey
  name: PlainMessageKey
}

/**
 * The menu is built from this list in this order, and the chosen index is looked up in it again.
 */
const WISHES: Wish[] = [
  {
    kind: 'character',
    label: 'video_agent.director.cast_someone',
    description: 'video_agent.director.cast_someone_description',
    name: 'video_agent.director.asset_character',
  },
  {
    kind: 'wardrobe',
    label: 'video_agent.director.choose_wardrobe',
    description: 'video_agent.director.choose_wardrobe_description',
    name: 'video_agent.director.asset_wardrobe',
  },
  {
    kind: 'object',
    label: 'video_agent.director.add_meaningful_object',
    description: 'video_agent.director.add_meaningful_object_description',
    name: 'video_agent.director.asset_object',
  },
  {
    kind: 'scene',
    label: 'video_agent.director.choose_familiar_location',
    description: 'video_agent.director.choose_familiar_location_description',
    name: 'video_agent.director.asset_scene',
  },
  {
    kind: 'style',
    label: 'video_agent.director.add_style_reference',
    description: 'video_agent.director.add_style_reference_description',
    name: 'video_agent.director.asset_style',
  },
]

/** Returns the files of this kind that the plan needs. */
function needsOfKind(plan: unknown, kind: VideoAssetKind) {
  // The plan is read as untyped data, hence asRecord at both levels and recordsOf for the list.
  const { assetNeeds } = asRecord(asRecord(plan).production)
  // A wish for a character also finds the needs for a group of characters, which
  // openInspirationMenu later gives another usage role.
  return recordsOf(assetNeeds).filter(
    ({ assetKind }) =>
      assetKind === kind || (kind === 'character' && assetKind === 'character_group'),
  )
}

/**
 * Both menus do nothing unless isFree is true, and both give way to a request of the director that
 * is still waiting.
 */
export function createInspirationMenus(
  { project, hold, askChoice, isFree }: DirectorState,
  { openLibrary, uploadForKind }: ReturnType<typeof createMaterialLibrary>,
  { sendTurn }: DirectorTurns,
  sendAction: (action: VideoAction) => Promise<void>,
  /** Scrolls to the director's request. */
  jumpToLatest: () => void,
) {
  async function openAssetMenu(): Promise<void> {
    if (!isFree.value) return
    const { input_request: request } = project.value!
    // An open request comes first: instead of the general menu, the director is asked to let the
    // user choose the file for it. The request's own id and revision are sent along.
    if (request?.status === 'waiting') {
      const { request_id, project_revision } = request
      return sendAction({
        action_id: 'choose-current-input',
        label: translate('video_agent.director.select_current_asset'),
        intent: 'provide_input',
        video_action: { intent: 'choose_input_asset', request_id, project_revision },
      })
    }
    // The checks on choice below go by position, so the order of these entries must match them.
    // Any other result, such as a dismissed menu, does nothing.
    const choice = await askChoice(
      [
        {
          label: translate('video_agent.director.visual_library'),
          description: translate('video_agent.director.visual_library_description'),
        },
        {
          label: translate('video_agent.director.upload_reference_video'),
          description: translate('video_agent.director.reference_video_description'),
        },
        {
          label: translate('video_agent.director.add_music_or_sound'),
          description: translate('video_agent.director.audio_options'),
        },
      ],
      translate('video_agent.director.add_to_video'),
    )
    if (choice === 0) openLibrary()
    if (choice === 1) await uploadForKind('reference_video')
    if (choice === 2) await uploadForKind('sound')
  }

  async function openInspirationMenu(): Promise<void> {
    if (!isFree.value) return
    // The director already waits for a file, so the user is taken to that request rather than
    // making a second one.
    if (project.value!.input_request?.status === 'waiting') return jumpToLatest()
    // Taken before the first question, because the project may change while a menu is open. It is
    // checked again after each answer, before the project is read or a turn is sent.
    const isCurrent = hold()
    const wish =
      WISHES[
        await askChoice(
          WISHES.map(({ label, description }) => ({
            label: translate(label),
            description: translate(description),
          })),
          translate('video_agent.director.more_video_assets'),
          translate('video_agent.director.use_confirmed_plan'),
        )
      ]
    // An index outside the list, such as -1, gives no wish and ends here.
    if (!wish || !isCurrent()) return
    const { kind } = wish
    const needs = needsOfKind(project.value!.director_plan, kind)
    // Runs parallel to needs, so one index fits both lists.
    const names = needs.map(({ nameZh }) => String(nameZh || translate(wish.name)))
    const question = translate('video_agent.director.choose_asset_target')
    // Asks which need is meant just when there are several. One need is taken without asking, and
    // with none the index 0 finds nothing in either list.
    const place = needs.length > 1 ? await askChoice(names, question) : 0
    if (place < 0 || !isCurrent()) return

    const need = needs[place]
    // Without a matching need, the general name of the wish is used, and need_id below stays
    // undefined.
    const name = names[place] ?? translate(wish.name)
    const text = translate('video_agent.director.add_reference_request', { name })
    // The same text is the visible message and the payload. The command beside it carries the
    // kind, the need and the current revision.
    await sendTurn(text, {
      action_id: `request-${kind}`,
      label: translate('video_agent.director.add_named_asset', { name }),
      intent: 'provide_input',
      payload: { user_message: text },
      video_action: {
        intent: 'request_input',
        asset_kind: kind,
        need_id: need?.needId,
        usage_role: need?.assetKind === 'character_group' ? 'supporting' : usageRoleForKind(kind),
        project_revision: project.value!.current_revision,
      },
    })
  }

  return { openAssetMenu, openInspirationMenu }
}
