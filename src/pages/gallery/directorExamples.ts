/** A conversation with the video director that shows each of its cards, some of them overfull. */
import type {
  VideoAction,
  VideoDirectorMessage,
  VideoInputUpload,
} from '@/pages/video-agent/records'
import type { VideoInputRequest } from '@/services/videoAgentRecords'
import { face } from './pictures'

/**
 * The separators in a number such as 20_481_104 are only for reading; the file name becomes
 * `20481104.svg`.
 */
const cover = (id: number) => `https://media.qova.example/covers/${id}.svg`
/**
 * The name is the only part that varies, so the same name gives the same address each time:
 * `photo('kitchen')` ends in `seed/kitchen/360/640`.
 */
const photo = (name: string) => `https://media.qova.example/placeholders/seed/${name}/360/640`
export const film = 'https://media.qova.example/clips/20481101.mp4'

/**
 * The label doubles as the id, so two buttons of one card need different labels to be told apart.
 * The intent marks the button that accepts what the card proposes.
 */
const main = (label: string): VideoAction => ({
  action_id: label,
  label,
  intent: 'confirm_current',
})
/**
 * Builds the buttons that ask for a change instead of accepting. Without a second argument
 * `description` is present but undefined.
 */
const other = (label: string, description?: string): VideoAction => ({
  action_id: label,
  label,
  description,
  intent: 'adjust_plan',
})

/**
 * Shared by all messages below. The ids follow the order in which the messages are built, so a
 * message inserted in the middle shifts the ids of those after it.
 */
let count = 0
/**
 * Fills in an empty assistant reply and lets the given fields win, since they are spread last. The
 * counter moves even when an id is given, as in `pending-1`, which uses up a number without
 * showing it. A field passed as undefined also replaces its default.
 */
const message = (fields: Partial<VideoDirectorMessage>): VideoDirectorMessage => ({
  id: String(++count),
  role: 'assistant',
  message_type: 'result',
  text: '',
  actions: [],
  media: [],
  template: '',
  templateData: {},
  progressSteps: [],
  ...fields,
})
/**
 * Shortens the common case of an assistant message drawn by a template. Role and type come from
 * the defaults of `message`, so a user message with a template has to call `message` directly.
 */
const card = (
  template: VideoDirectorMessage['template'],
  text: string,
  templateData: VideoDirectorMessage['templateData'],
  actions: VideoAction[] = [],
) => message({ template, text, templateData, actions })

/**
 * One id serves as both request and need. The defaults describe an optional character that is
 * still waiting; the examples override just what makes their state different, such as the status
 * and the asset.
 */
const request = (id: string, fields: Partial<VideoInputRequest> = {}): VideoInputRequest => ({
  request_id: id,
  need_id: id,
  name: 'The woman at the window',
  asset_kind: 'character',
  usage_role: 'lead',
  status: 'waiting',
  required: false,
  can_design: true,
  project_revision: 1,
  ...fields,
})
/**
 * The default buttons of `ask`. Messages that don't pass their own share this very array, so
 * changing it in place would change all of them.
 */
const requestActions = [
  main('Design it for me'),
  other('Upload a character photo'),
  other('Choose from the asset library'),
  other('Skip for now'),
]
/**
 * Puts the request under the `request` key of the template data. A fulfilled request passes its
 * own single button, because the choices for a waiting one no longer apply.
 */
const ask = (input: VideoInputRequest, text: string, actions = requestActions) =>
  card('video_input_request', text, { request: input }, actions)

/**
 * Reused by spreading, which is shallow: an example that gives its own `file_manifest` replaces
 * the whole manifest, including the cover. The constants keep the literal types that the untyped
 * object would otherwise widen to string.
 */
const portrait = {
  asset_id: 'a1',
  asset_kind: 'character' as const,
  name: 'Inês',
  status: 'ready' as const,
  file_manifest: { files: [{ url: cover(20_481_104), media_type: 'image' as const }] },
}

/** A running upload and a failed one, by the id of their message. */
export const uploads = new Map<string, VideoInputUpload>()
/**
 * Returns the message and also records its upload, so `uploads` is filled as a side effect of
 * building `messages`. The phase is part of the request id: `failed` gives `upload-failed`, and
 * using a phase twice would repeat that id.
 */
function uploading(fields: Pick<VideoInputUpload, 'phase' | 'error'>): VideoDirectorMessage {
  const requestId = `upload-${fields.phase}`
  const asked = ask(request(requestId), 'I can design her, or use a photo of yours.')
  const file = { id: requestId, type: 'image' as const, preview: face, progress: 45 }
  // The key is the id that `message` has just handed out. As the calls stand, the running upload
  // is under "4" and the failed one under "5".
  uploads.set(asked.id, { requestId, file, ...fields })
  return asked
}

/**
 * Start and end are computed from the index, so each shot begins exactly where the one before
 * ends: index 1 runs from 2.4 to 4.8 seconds. Ids count from 0, which is why the edit of "Shot 2"
 * further down targets `s1`.
 */
const shots = [
  'Her hands fill the blue kettle. The light is still off.',
  'The tin roof from above, rain running to the edge.',
  'She hums at the window, and the glass clouds over.',
  'The street is empty.',
].map((summary, index) => ({
  shot_id: `s${index}`,
  start_sec: index * 2.4,
  end_sec: (index + 1) * 2.4,
  summary,
}))

/**
 * Built from top to bottom, which fixes the ids. Several entries hold awkward data on purpose of
 * the display: long German words, right-to-left text, an empty manifest, and files given either in
 * a manifest or directly on the asset. The plan announces 9 shots but lists 4, and the review at
 * revision 6 has previews only for 3 and 5. Near the end, `assets` is an object where the other
 * cards have a list, so code that reads template data has to check its shape before looping over
 * it.
 */
export const messages: VideoDirectorMessage[] = [
  message({
    role: 'user',
    text: 'My mother’s kitchen, before anyone is up.',
    media: [
      { url: photo('kitchen'), type: 'image', name: 'Kitchen' },
      { url: 'https://media.qova.example/humming.mp3', type: 'audio', name: 'Humming in the hall' },
    ],
  }),
  card(
    'video_creative_directions',
    'The song keeps coming back to the **roof**. I would stay close to it.',
    {
      recommended_direction_id: 'd1',
      directions: [
        {
          directionId: 'd1',
          title: 'Rain before the kettle',
          corePromise: 'One kitchen, one lamp, and the roof that is heard before it is seen.',
        },
        {
          directionId: 'd2',
          title: 'Straßenbahnhaltestellenabschied im Morgengrauen',
          corePromise:
            'Eine Frau geht durch die noch schlafende Stadt, und jedes Fenster, an dem sie vorbeikommt, wird hell.',
        },
        { directionId: 'd3', title: 'سقف من صفيح', corePromise: 'بيت واحد، ومطر لا يتوقف.' },
      ],
    },
    [
      main('Take “Rain before the kettle”'),
      other('Another three'),
      other('More people in it', 'The neighbours, and the children who wake up first'),
    ],
  ),
  ask(request('waiting'), 'I can design her, or use a photo of yours.'),
  uploading({ phase: 'uploading' }),
  uploading({
    phase: 'failed',
    error: 'The upload failed. The original plan is saved. Tap Retry to upload again.',
  }),
  ask(
    request('fulfilled', { status: 'fulfilled', asset_id: 'a1', asset: portrait }),
    'Selected: The woman at the window.',
    [main('Continue creating')],
  ),
  ask(
    request('sound', {
      name: 'Regentropfen auf dem Wellblechdach der Großmutter',
      asset_kind: 'ambience',
      usage_role: 'content_audio',
      status: 'consumed',
      asset: { ...portrait, name: 'Regen, Juli 2019.wav', file_manifest: {} },
    }),
    '',
  ),
  ask(
    request('reference', {
      name: 'A video to borrow from',
      asset_kind: 'reference_video',
      usage_role: 'style',
      status: 'fulfilled',
      asset: {
        ...portrait,
        asset_kind: 'reference_video',
        file_manifest: { files: [{ url: film, media_type: 'video' }] },
      },
    }),
    'Selected: A video to borrow from.',
    [main('Continue creating')],
  ),
  card(
    'video_asset_intake_review',
    'Her face is clear. I haven’t seen her from behind yet.',
    {
      asset_kind: 'character',
      asset_profile: {
        sourceCoverage: {
          faceCloseup: true,
          fullBodyFront: true,
          missingViews: ['side', 'back'],
        },
      },
    },
    [main('Fill in the rest'), other('Upload another photo')],
  ),
  card('video_asset_plan', 'Two things to design.', {
    assets: [
      {
        assetProfile: {
          assetId: 'a1',
          nameZh: 'Inês',
          summaryZh: 'Mid-thirties, a grey cardigan over her nightdress, hair still in a plait.',
        },
      },
      { assetProfile: { assetId: 'a2', nameZh: 'The kitchen', summaryZh: 'Blue cups, one lamp.' } },
    ],
  }),
  card('video_asset_generation_jobs', '', {
    jobs: [
      { job_id: 'j1', job_type: 'asset', status: 'completed' },
      { job_id: 'j2', job_type: 'asset', status: 'processing' },
    ],
  }),
  card(
    'video_asset_review',
    'This is how I see them.',
    {
      revision: 6,
      assets: [
        {
          ...portrait,
          file_manifest: { files: [{ url: photo('ines'), media_type: 'image' }] },
          profile: { previewVersions: [{ revision: 3 }, { revision: 5 }] },
        },
        {
          asset_id: 'a2',
          name: 'The kitchen',
          files: [
            { url: cover(20_481_102), media_type: 'image' },
            { url: 'https://media.qova.example/rain.wav', media_type: 'audio' },
          ],
        },
        {
          asset_id: 'a3',
          name: 'A picture that is gone',
          files: [{ url: 'https://media.qova.example/covers/1.svg', media_type: 'image' }],
        },
      ],
    },
    [main('That’s them'), other('Younger'), other('Less light')],
  ),
  card(
    'video_production_plan',
    'Cut on the bar, with her humming where the chorus begins.',
    { shot_count: 9, shots },
    [main('Film it like this'), other('Slower'), other('No people')],
  ),
  message({
    role: 'user',
    template: 'video_artifact_edit',
    text: 'Shot 2: the roof from below',
    templateData: { edit: { target_type: 'shot', target_id: 's1' } },
  }),
  card('video_generation_confirmation', '', { total_duration_sec: 27.25, layout: '9:16' }, [
    main('Make the film'),
    other('Look at the shots again'),
  ]),
  card(
    'video_generation_jobs',
    '',
    {
      jobs: [
        { job_id: 'v1', job_type: 'video', segment_index: 0, status: 'completed' },
        { job_id: 'v2', job_type: 'video', segment_index: 1, status: 'failed' },
        { job_id: 'v3', job_type: 'video', segment_index: 2, status: 'queued' },
        { job_id: 'v4', job_type: 'assembly', status: 'cancelled' },
      ],
    },
    [main('Retry segment 2')],
  ),
  card('video_generation_completed', 'There it is. Turn the sound up.', {}),
  message({
    message_type: 'error',
    text: 'This attempt did not finish. Tap Retry to continue.',
    actions: [{ action_id: 'retry', label: 'Retry this turn', intent: 'provide_input' }],
  }),
  card('video_asset_review', 'A reply that makes no sense at all.', {
    assets: { '0': 'not a list' },
  }),
  message({ id: 'pending-1', text: 'I’m reviewing your idea.' }),
]
