/** The workspace of a film: directions, shots and designs with their texts and pictures, to read and edit. */
import { type OwnRefusal, Refusal } from '../answers'
import type { Fields } from '../fields'
import type { Local } from '../local'
import { pictureOf } from '../media/film'
import { serverTime } from '../world/views'
import { filmUrl, pictureUrl } from './addresses'
import { describeAnew } from './designs'
import { keepFile } from './files'
import { filmShotOf, signatureOf } from './filming'
import { isOrder } from './hearing/remarks'
import { materialOf } from './materials'
import type { Design, Direction, PlannedShot } from './plan'
import { addMessage, checkRevision, touch } from './projects'
import type { Project } from './records'
import { present } from './road'
import { changeShot, describeShot } from './shots'
import { checkIdle, clipOfProject, ratioOf } from './sources'
import { isBeingMade } from './state'
import { directorTalk } from './talk/talk'
import { projectRecord } from './views'
import { heedDirection } from './wishes'
import { texts } from '../texts'

const SHORT = 60
const LONG = 300

/**
 * Thrown with status 404 by all three edit functions when no entry of the plan has the given id.
 */
const ITEM_GONE: OwnRefusal = [
  'VIDEO_ITEM_GONE',
  texts(
    'This part of the film is no longer there',
    '该内容已不存在',
    'Diesen Teil des Films gibt es nicht mehr',
    'لم يعد هذا الجزء من الفيلم موجودًا',
  ),
]

/**
 * The key is the name under which the edit functions below look for the new value in `changes`, so
 * renaming a key here means renaming it there too.
 */
const field = (key: string, label: string, value: string, max_length: number) => ({
  key,
  label,
  value,
  max_length,
})

function directionItem({ language }: Project, { id, title, promise }: Direction) {
  const { fields } = directorTalk(language)
  return {
    type: 'direction',
    id,
    title,
    summary: promise,
    fields: [
      field('title', fields.title, title, SHORT),
      field('corePromise', fields.idea, promise, LONG),
    ],
  }
}

/** A shot in the workspace. Its picture is only drawn when somebody looks at it. */
function shotItem(local: Local, project: Project, shot: PlannedShot, index: number) {
  const { language, plan } = project
  const { fields, buttons, shotTitle } = directorTalk(language)
  // Shot times count in seconds from the start of the clip, whose own start is in milliseconds.
  // With a clip starting at 12000, a shot from 3 to 5 is reported as 15 to 17.
  const from = clipOfProject(local, project).start / 1000
  const summary = describeShot(project, shot)
  const images: string[] = []
  if (!plan.isRemake) {
    // The key names both the stored file and its address. It contains the shot's signature, so a
    // shot with another signature gets another file instead of the picture drawn earlier.
    const key = `${project.id}${signatureOf(local, project, shot)}`
    keepFile(local, `pictures/${key}.png`, async () =>
      pictureOf(await filmShotOf(local, project, shot), ratioOf(local, project)),
    )
    images.push(pictureUrl(key))
  }
  // The night suggestion is left out for a shot that is already at night, and for remakes, which
  // also get no pictures.
  return {
    type: 'shot',
    id: shot.id,
    title: shotTitle(index + 1),
    start_sec: from + shot.start,
    end_sec: from + shot.end,
    images,
    summary,
    detail: shot.line,
    fields: [field('summary', fields.picture, summary, LONG)],
    suggestions:
      plan.isRemake || shot.hour === 'night'
        ? []
        : [buttons.atNight].map(([label, user_message]) => ({ label, user_message })),
  }
}

function designItem(local: Local, { language }: Project, design: Design) {
  const { fields } = directorTalk(language)
  const { id, name, summary, pictures, restoredRevision, isChanged, materialId } = design
  // A restored revision wins over newer ones: of revisions 1, 2 and 3 with 2 restored, 2 is shown.
  // If none is restored, or it isn't in the list, the last picture is shown; an empty list gives
  // undefined.
  const shown = pictures.find(({ revision }) => revision === restoredRevision) ?? pictures.at(-1)
  const given = materialOf(local, materialId)?.file.url
  // A drawn picture takes precedence over the given material, which is then only reported through
  // `image_to_image`. Without a drawing the material serves as a reference picture, yet the mode
  // remains `text_spec_only`. A change makes the design pending only if there is a drawing that it
  // could outdate.
  return {
    type: 'asset',
    id,
    title: name,
    images: shown ? [pictureUrl(shown.key)] : given ? [given] : [],
    preview_is_current: !shown || !isChanged,
    ...(!shown && given && { preview_kind: 'reference' }),
    design_pending: shown !== undefined && isChanged,
    generation_mode: shown ? (given ? 'image_to_image' : 'text_to_image') : 'text_spec_only',
    summary,
    fields: [
      field('nameZh', fields.name, name, SHORT),
      field('summaryZh', fields.look, summary, LONG),
    ],
    prompt_fields: [field('generationPromptZh', fields.picture, summary, LONG)],
  }
}

export function workspaceRecord(local: Local, project: Project) {
  // Only the last three directions are listed, though `editDirection` still finds older ones by
  // their id. Films are listed in reverse, the last one first.
  const { plan, films, filming } = project
  return {
    revision: project.revision,
    editable: !isBeingMade(project),
    items: [
      ...plan.directions.slice(-3).map((direction) => directionItem(project, direction)),
      ...plan.shots.map((shot, index) => shotItem(local, project, shot, index)),
      ...plan.designs.map((design) => designItem(local, project, design)),
    ],
    // the last film is an earlier one as soon as the next is being made, and if that fails
    previous_films: films
      .filter(({ jobId }) => jobId !== filming.at(-1)?.id)
      .map(({ key, jobId, madeAt }) => ({
        job_id: jobId,
        created_at: serverTime(madeAt),
        output: { url: filmUrl(key) },
      }))
      .toReversed(),
  }
}

/** The new name of the edited part, and whether it must be drawn again. */
interface Edit {
  name: string
  /**
   * Only `editDesign` can set this. It decides whether `editWorkspace` adds the director's reply
   * itself.
   */
  needsDesign: boolean
}

function editDirection(local: Local, project: Project, id: string, changes: Fields): Edit {
  const { plan, language } = project
  const direction = plan.directions.find((one) => one.id === id)
  if (!direction) throw new Refusal(ITEM_GONE, { http: 404 })
  const title = changes.text('title', direction.title)
  const promise = changes.text('corePromise', direction.promise)
  // Keeps the words that are new to this direction, and those already in `told`. If the title
  // becomes "Night" and the promise stays as it was, `told` is "Night"; if the next edit only
  // changes the promise to "He hides", it is "Night" and "He hides" on two lines. This must run
  // before the assignment below, which overwrites the texts it compares with.
  const told = [title, promise]
    .filter((words) => {
      // Both old texts are compared, so swapping title and promise doesn't count as new words.
      const isNew = words !== direction.title && words !== direction.promise
      return isNew || direction.told?.split('\n').includes(words)
    })
    .join('\n')
  // An order to the director doesn't become a title or promise: the old text stays, and the order
  // is kept in `told`. Within this function the name hides the imported `texts`.
  const texts = {
    title: isOrder(title, language) ? direction.title : title,
    promise: isOrder(promise, language) ? direction.promise : promise,
    told,
  }
  Object.assign(direction, texts)
  // The chosen direction is also held in `plan.chosen`, which must get the same texts before
  // `heedDirection` runs.
  if (plan.chosen?.id === id) {
    plan.chosen = { ...plan.chosen, ...texts }
    heedDirection(local, project)
  }
  return { name: direction.title, needsDesign: false }
}

function editShot(project: Project, id: string, changes: Fields): Edit {
  const { plan, language } = project
  // The index is needed for the shot's number in the answer. An unknown id gives -1, for which the
  // array has no entry, so the refusal below catches it.
  const index = plan.shots.findIndex((one) => one.id === id)
  const shot = plan.shots[index]
  if (!shot) throw new Refusal(ITEM_GONE, { http: 404 })
  const words = changes.text('summary')
  if (words) {
    // `changeShot` gets the words in either case, but only a description is kept as the shot's own
    // words; an order clears them.
    changeShot(project, shot, words)
    shot.words = isOrder(words, language) ? undefined : words
  }
  // A film that was waiting for confirmation or done goes back to its shots, even if the summary
  // was empty.
  if (project.step === 'confirm' || project.step === 'done') project.step = 'shots'
  return { name: directorTalk(language).shotTitle(index + 1), needsDesign: false }
}

function editDesign(project: Project, id: string, changes: Fields): Edit {
  const design = project.plan.designs.find((one) => one.id === id)
  if (!design) throw new Refusal(ITEM_GONE, { http: 404 })
  // An empty text counts as missing, so the prompt wins over the summary if both are filled in.
  const words = changes.text('generationPromptZh') || changes.text('summaryZh')
  const name = changes.text('nameZh')
  if (name) design.name = name
  // The plan names its character separately, so the new name is copied there.
  if (name && design.kind === 'character') project.plan.who = name
  if (words) describeAnew(project, design, words)
  // A new name alone doesn't call for a new drawing.
  return { name: design.name, needsDesign: words !== '' }
}

/** Carries out an edit. A repeated request changes nothing, and gets the first answer again. */
export function editWorkspace(local: Local, project: Project, fields: Fields): object {
  const requestId = fields.text('request_id')
  // The lookup comes before the checks, so a repeated request gets its answer whatever revision or
  // state the project has reached since.
  const known = project.edits.get(requestId)
  if (known) return known
  checkRevision(project, fields)
  checkIdle(project)
  const [type, id] = [fields.text('target_type'), fields.text('target_id')]
  const changes = fields.record('changes')
  // Every type other than direction and shot is treated as a design, so an unknown type ends in
  // the 404 of `editDesign` unless its id matches one.
  const { name, needsDesign } =
    type === 'direction'
      ? editDirection(local, project, id, changes)
      : type === 'shot'
        ? editShot(project, id, changes)
        : editDesign(project, id, changes)
  touch(local, project)
  const talk = directorTalk(project.language)
  // Without a request id, the turn is named after the revision as it stands after `touch`. The
  // user's message and the reply share this id.
  const turnId = requestId || `edit-${project.revision}`
  const artifact_edit = { target_type: type, target_id: id }
  addMessage(local, project, {
    turnId,
    role: 'user',
    text: talk.edited(name),
    extras: { artifact_edit },
  })
  // If the design must be drawn again, the app asks for that next.
  if (!needsDesign) {
    const reply = present({ local, project, turnId }, talk.taken)
    addMessage(local, project, { turnId, role: 'assistant', ...reply })
  }
  const answer = {
    project: projectRecord(local, project),
    affected: { requires_design: needsDesign },
  }
  // Requests without an id aren't remembered; otherwise they would all get the answer of the first
  // one.
  if (requestId) project.edits.set(requestId, answer)
  return answer
}
