/** The director's cards. If a card has buttons, one of them is the main button, which leads to the next step. */
import type { VideoAction, VideoActionCommand } from '@/pages/video-agent/records'
import type { VideoFile } from '@/services/videoAgentRecords'
import type { Local } from '../local'
import { pictureUrl } from './addresses'
import { canDrawOthers, shownDesigns } from './designs'
import type { Music } from './music'
import type { Design } from './plan'
import type { Card, InputRequest, Job, Project } from './records'
import { describeShot } from './shots'
import { type Button, directorTalk } from './talk/talk'
import { requestRecord } from './requests'
import { ratioOf } from './sources'

/**
 * Builds the director's cards as plain data: a template name, the facts it shows and its buttons.
 * `card` and `button` stamp the project's revision on what they make, and `replyTo` later compares
 * a button's stamp with the present revision, so a card must be built after the project has
 * changed. Jobs and requests stay on the card as live objects until `cardRecord` turns them into
 * records for the client. Times shown in seconds are rounded to hundredths.
 */
const rounded = (seconds: number) => Math.round(seconds * 100) / 100

/** A button for the project's present revision. Pressing it sends its message in the user's name. */
function button(
  { revision }: Project,
  [label, user_message]: Button,
  command: Omit<VideoActionCommand, 'project_revision'>,
  intent = 'provide_input',
): VideoAction {
  // Empty parts are left out of the id: `prepare_assets` with the choice `others` becomes
  // "prepare_assets-others", and without a choice it stays "prepare_assets". This tells apart
  // buttons on one card that share an intent.
  const { intent: id, choice = '', asset_id = '' } = command
  return {
    action_id: [id, choice, asset_id].filter(Boolean).join('-'),
    label,
    intent,
    payload: { user_message },
    video_action: { ...command, project_revision: revision },
  }
}

/**
 * Marks the main button of a card. Buttons made without it get `provide_input`.
 */
const LEADS_ON = 'confirm_current'

/**
 * The revision and the buttons come after `data`, so they win if `data` has keys of the same name.
 */
const card = (project: Project, tpl: string, data: object, actions: VideoAction[] = []): Card => ({
  tpl,
  data: { ...data, project_revision: project.revision, actions },
})

export function directionsCard(project: Project): Card {
  const { buttons } = directorTalk(project.language)
  // Shows the end of the list: of six directions, the fourth to the sixth. The first one shown is
  // both the recommended direction and the main button, so the order in the plan matters.
  const shown = project.plan.directions.slice(-3)
  const take = shown.map(({ id, title }, index) =>
    button(
      project,
      buttons.take(title),
      { intent: 'choose_direction', choice: id },
      index === 0 ? LEADS_ON : undefined,
    ),
  )
  return card(
    project,
    'video_creative_directions',
    {
      directions: shown.map(({ id, title, promise }) => ({
        directionId: id,
        title,
        corePromise: promise,
      })),
      recommended_direction_id: shown[0]?.id,
    },
    [...take, button(project, buttons.others, { intent: 'suggest_directions' })],
  )
}

/** The server accepts this card's buttons at any revision, because the request stays open until it is answered. */
export function requestCard(project: Project, request: InputRequest): Card {
  const { buttons } = directorTalk(project.language)
  const { id: request_id, needId: need_id, canDesign, isRequired } = request
  const facts = { request_id, need_id }
  // One button leads on: the design if the server can make one, otherwise the upload. Each command
  // carries the request's id, by which `settle` finds out whether the request is still the present
  // one.
  const actions = [
    ...(canDesign
      ? [
          button(
            project,
            buttons.design(request.name),
            { ...facts, intent: 'choose_asset_source', choice: 'generate' },
            LEADS_ON,
          ),
        ]
      : []),
    button(
      project,
      buttons.upload,
      { ...facts, intent: 'upload_input' },
      canDesign ? undefined : LEADS_ON,
    ),
    button(project, buttons.choose, { ...facts, intent: 'choose_input_asset' }),
    ...(isRequired ? [] : [button(project, buttons.skip, { ...facts, intent: 'skip_input' })]),
  ]
  // Made without `card`, so the data holds no revision of its own, though the buttons do.
  // `cardRecord` adds the request's record later.
  return { tpl: 'video_input_request', data: { actions }, request }
}

/** Says what a picture from the user shows. With `isWholeFigure`, it shows a person from head to foot. */
export function intakeCard(project: Project, kind: string, isWholeFigure: boolean): Card {
  const { buttons } = directorTalk(project.language)
  // A single picture is taken as a front view, so the side and the back stay false whatever its
  // shape. The coverage is sent for characters alone; other kinds get an empty profile.
  const sourceCoverage = {
    faceCloseup: true,
    fullBodyFront: isWholeFigure,
    fullBodySide: false,
    fullBodyBack: false,
    missingViews: [],
    directReuseEligible: true,
  }
  return card(
    project,
    'video_asset_intake_review',
    { asset_kind: kind, asset_profile: kind === 'character' ? { sourceCoverage } : {} },
    [button(project, buttons.goOn, { intent: 'plan_assets' }, LEADS_ON)],
  )
}

/**
 * The fields ending in `Zh` hold the design's name and summary in whatever language those are
 * written. The summary also serves as the prompt.
 */
export const assetPlans = (project: Project) =>
  shownDesigns(project).map(({ id, name, summary }) => ({
    assetProfile: { assetId: id, nameZh: name, summaryZh: summary },
    generationPromptZh: summary,
  }))

export function designsCard(project: Project): Card {
  const { buttons } = directorTalk(project.language)
  // The list may be empty, as in a film without people or places to design; the card keeps its
  // button to go on.
  return card(project, 'video_asset_plan', { assets: assetPlans(project), failures: [] }, [
    button(project, buttons.draw, { intent: 'prepare_assets' }, LEADS_ON),
  ])
}

export const jobRecords = (jobs: readonly Job[]) =>
  jobs.map(({ id, type, status, index }) => ({
    job_id: id,
    job_type: type,
    status,
    segment_index: index,
  }))

/**
 * Refers to the project's own list of jobs, not a copy, so a job's status is read when
 * `cardRecord` runs and not when the card is made.
 */
export const drawingCard = (project: Project): Card => ({
  ...card(project, 'video_asset_generation_jobs', {}),
  jobs: project.drawing,
})

export const filmingCard = (project: Project): Card => ({
  ...card(project, 'video_generation_jobs', {}),
  jobs: project.filming,
})

/**
 * A card without jobs or a request gets no such keys, while an empty list of jobs still yields
 * `jobs: []`.
 */
export const cardRecord = (local: Local, project: Project, { tpl, data, jobs, request }: Card) => ({
  tpl,
  data: {
    ...data,
    ...(jobs && { jobs: jobRecords(jobs) }),
    ...(request && { request: requestRecord(local, project, request) }),
  },
})

const pictureFile = (key: string): VideoFile => ({
  url: pictureUrl(key),
  thumb_url: pictureUrl(key),
  media_type: 'image',
  role: 'identity_board',
})

const reviewed = ({ id, name, pictures, restoredRevision }: Design) => {
  // With pictures of revisions 2, 5 and 7, the newest is shown, 7, unless 5 was restored. If the
  // restored revision is no longer in the list, the newest is shown too.
  const shown = pictures.find(({ revision }) => revision === restoredRevision) ?? pictures.at(-1)
  // The earlier versions are all but the newest, so 2 and 5 here, even while 5 is the one on show.
  // A design without pictures gets an empty list of files.
  return {
    asset_id: id,
    name,
    file_manifest: { files: shown ? [pictureFile(shown.key)] : [] },
    profile: {
      previewVersions: pictures.slice(0, -1).map(({ revision }) => ({ revision })),
      restoredPreviewRevision: restoredRevision,
    },
  }
}

export function reviewCard(project: Project): Card {
  const { buttons } = directorTalk(project.language)
  const { revision } = project
  const assets = shownDesigns(project).map(reviewed)
  // Both drawing buttons use the intent `prepare_assets`; the choice `others` is what makes
  // `drawAsked` draw anew instead of drawing what was planned.
  return card(project, 'video_asset_review', { revision, assets }, [
    button(project, buttons.approveDesigns, { intent: 'approve_assets' }, LEADS_ON),
    ...(canDrawOthers(project)
      ? [button(project, buttons.redraw, { intent: 'prepare_assets', choice: 'others' })]
      : []),
  ])
}

/** Offers only changes that would make a difference. */
function suggestions(project: Project): VideoAction[] {
  const { buttons } = directorTalk(project.language)
  const { chosen, isRemake } = project.plan
  // A remake gets no suggestions, and neither does a plan without a chosen direction. Otherwise a
  // calm film by day is offered the night alone, and a calm film at night nothing.
  if (!chosen || isRemake) return []
  return [
    ...(chosen.pace === 'calm'
      ? []
      : [button(project, buttons.slower, { intent: 'say', choice: 'slower' })]),
    ...(chosen.hour === 'night'
      ? []
      : [button(project, buttons.atNight, { intent: 'say', choice: 'night' })]),
  ]
}

export function shotsCard(project: Project): Card {
  const { buttons } = directorTalk(project.language)
  const { shots } = project.plan
  // Starts and ends are rounded by the same rule, so where one shot ends exactly as the next
  // begins, the two still agree: 3.3333 becomes 3.33 on both sides.
  return card(
    project,
    'video_production_plan',
    {
      shot_count: shots.length,
      shots: shots.map((shot) => ({
        shot_id: shot.id,
        start_sec: rounded(shot.start),
        end_sec: rounded(shot.end),
        summary: describeShot(project, shot),
      })),
    },
    [
      button(project, buttons.approveShots, { intent: 'approve_plan' }, LEADS_ON),
      ...suggestions(project),
    ],
  )
}

export function confirmationCard(local: Local, project: Project, music: Music): Card {
  const { buttons } = directorTalk(project.language)
  // The length shown is that of the music, not a sum over the shots.
  return card(
    project,
    'video_generation_confirmation',
    { total_duration_sec: rounded(music.seconds), layout: ratioOf(local, project) },
    [button(project, buttons.film, { intent: 'start_generation' }, LEADS_ON)],
  )
}

export const filmCard = (project: Project, assemblyJobId: string): Card =>
  card(project, 'video_generation_completed', { assembly_job_id: assemblyJobId })

/**
 * Its button is bound to the revision, so a card from before a later change to the project leads
 * back to the present step.
 */
export function nextVersionCard(project: Project): Card {
  const { buttons } = directorTalk(project.language)
  const film = button(project, buttons.nextVersion, { intent: 'apply_pending_feedback' }, LEADS_ON)
  return card(project, 'video_feedback', {}, [film])
}
