/** Films a plan shot by shot, and joins the shots with their sound. Each shot is filmed only once. */
import { guarded } from '../guard'
import { sha256, type Local } from '../local'
import { encodeShot, joinShots, pictureOf, repaint } from '../media/film'
import { takeRule } from '../rules'
import { filmCard } from './cards'
import { PERSON, pictureFacts } from './designs'
import { keepFile } from './files'
import type { FilmShot } from './film'
import { mediaBytes } from './mediaBytes'
import { musicOf, type Music } from './music'
import { lightAt, type PlannedShot } from './plan'
import { addMessage, newKey } from './projects'
import type { Film, Job, Project } from './records'
import { clipOfProject, ratioOf, referenceOf, songOfProject, soundOfProject } from './sources'
import { giveUp } from './state'
import { directorTalk } from './talk/talk'

/** Adds the look of the person and the user's picture to a planned shot. */
export async function filmShotOf(
  local: Local,
  { plan }: Project,
  { start, end, move, place, hour, hasPerson, printId, photoId }: PlannedShot,
): Promise<FilmShot> {
  // The plan's wish for no people overrides the shot's own `hasPerson`. With `undefined`, the
  // lookup below finds no design, and the shot gets no person.
  const seen = hasPerson && !plan.isWithoutPeople ? PERSON : undefined
  const shown = (id?: string) => plan.designs.find((design) => design.id === id)
  const person = shown(seen)
  // The shot's photo replaces the person's material only if the design already has one. It goes
  // into a copy, because the design in the plan is shared by the other shots.
  const posed = person?.materialId && photoId ? { ...person, materialId: photoId } : person
  // A missing design passes through as `undefined`, so the order of the pair holds even if just
  // one of them exists.
  const [lead, thing] = await Promise.all(
    [posed, shown(printId)].map((design) => design && pictureFacts(local, design)),
  )
  // A print from the shot's own `printId` wins over one that comes with the person.
  const print = thing?.print ?? lead?.print
  return {
    ...{ start, end, move, scene: place.scene, light: lightAt(hour) },
    ...(lead?.person && { person: lead.person }),
    ...(print && { print }),
  }
}

/** A key that changes if the shot must be filmed again: if its time or anything in its picture has changed. */
export function signatureOf(local: Local, project: Project, shot: PlannedShot): string {
  // Id, words and line don't show in the picture, so changing them keeps the filmed segment. Start
  // and end stay in: a shot moved from 4–8 to 5–9 seconds gets a new key, though its length is the
  // same.
  const { id: _id, words: _words, line: _line, ...seen } = shot
  const { plan, sources } = project
  // Only look and material of the designs count here, so renaming a design doesn't cause its shots
  // to be filmed again.
  const shown = plan.designs
    .filter(({ id }) => id === shot.printId || (id === PERSON && shot.hasPerson))
    .map(({ look, materialId }) => ({ look, materialId }))
  // Outside faithful mode this is `false`, so exchanging the reference then leaves the keys as
  // they are.
  const reference = sources.mode === 'faithful' && sources.referenceId
  return sha256(
    JSON.stringify([seen, shown, plan.isWithoutPeople, reference, ratioOf(local, project)]),
  )
}

/**
 * In faithful mode the shot's time range of the reference is repainted with the person and print.
 * Otherwise the shot is encoded from its facts alone.
 */
async function film(local: Local, project: Project, shot: PlannedShot): Promise<Uint8Array> {
  const options = { ratio: ratioOf(local, project), isSmall: local.pace === 0 }
  const facts = await filmShotOf(local, project, shot)
  const reference = project.sources.mode === 'faithful' && referenceOf(local, project)
  if (!reference) return encodeShot(facts, options)
  const video = await mediaBytes(local, reference.file.url)
  // During `filmAll`, `run` catches this and the shot's job fails, while the other shots are still
  // filmed.
  if (!video) throw new Error('The reference is gone.')
  const { start, end, person, print } = facts
  return repaint(video, { start, end, person, print, ...options })
}

async function soundOf(local: Local, project: Project) {
  const song = songOfProject(local, project)
  const { start, end } = clipOfProject(local, project)
  // The clip is in milliseconds, the joining works in seconds: 15000 to 45000 becomes 15 to 45.
  const part = { start: start / 1000, end: end / 1000 }
  if (project.sources.audioSource !== 'reference_original' && song) return { song, ...part }
  // The reference's own sound is taken from 0 to its full length, not from the clip. Uploaded
  // sound uses the clip, as a song does.
  const isOwn = project.sources.audioSource === 'reference_original'
  const material = isOwn ? referenceOf(local, project) : soundOfProject(local, project)
  const video = material && (await mediaBytes(local, material.file.url))
  if (!video) throw new Error('The sound is gone.')
  return { video, ...(isOwn ? { start: 0, end: material.seconds ?? 0 } : part) }
}

/** Treats the film as finished. It is only made when somebody opens it, from the plan as it is now. */
export function filmLater(local: Local, project: Project): void {
  const { plan, sources } = project
  // Later changes to plan or sources must not reach a film that is made on opening, so both are
  // copied. The other fields are still shared with the project, including the `films` list, which
  // is why `keepFilm` can add to it through this copy.
  const then: Project = { ...project, sources: { ...sources }, plan: structuredClone(plan) }
  const key = newKey()
  keepFile(local, `films/${key}.mp4`, async () => {
    const shots: Uint8Array[] = []
    // Shots are queued one by one, so that other jobs can use FFmpeg in between.
    for (const shot of then.plan.shots) shots.push(await film(local, then, shot))
    return joinShots(shots, await soundOf(local, then))
  })
  project.filming = newJobs(project)
  for (const job of project.filming) job.status = 'completed'
  keepFilm(local, then, { key, jobId: project.filming.at(-1)!.id, madeAt: local.now() })
}

/** Adds a film to the list. Its still picture is only drawn when somebody looks at it. */
function keepFilm(local: Local, project: Project, made: Film): void {
  const { films, plan } = project
  const [opening] = plan.shots
  const then = { ...project, plan: structuredClone(plan) }
  keepFile(local, `films/${made.key}.png`, async () =>
    pictureOf(await filmShotOf(local, then, opening!), ratioOf(local, then)),
  )
  films.push(made)
}

/**
 * The assembly job comes last, and `filmAll` and `filmLater` rely on that. Three shots give four
 * jobs, with indexes 0 to 3.
 */
const newJobs = ({ plan }: Project): Job[] => [
  ...plan.shots.map((_, index): Job => ({ id: newKey(), type: 'video', status: 'queued', index })),
  { id: newKey(), type: 'assembly', status: 'queued', index: plan.shots.length },
]

/** After a failure, only the missing shots are filmed. */
export function startFilming(local: Local, project: Project, turnId: string): void {
  const { filming, plan } = project
  const signatures = plan.shots.map((shot) => signatureOf(local, project, shot))
  // A retry keeps the jobs and their ids if the number of shots still fits: three signatures need
  // four jobs. Changed shots are still filmed again, because the signatures below decide that, not
  // the old status.
  const isSameFilm =
    filming.some(({ status }) => status === 'failed') && filming.length === signatures.length + 1
  const jobs = isSameFilm ? filming : newJobs(project)
  for (const job of jobs) {
    const isFilmed = job.type === 'video' && project.segments.has(signatures[job.index]!)
    job.status = isFilmed ? 'completed' : 'queued'
  }
  project.filming = jobs
  const music = musicOf(local, project)
  if (!music) return
  guarded(
    local,
    'Filming',
    () => filmAll(local, project, { jobs, signatures, music, turnId }),
    () => giveUp(jobs),
  )
}

interface Work {
  jobs: readonly Job[]
  signatures: readonly string[]
  music: Music
  turnId: string
}

async function filmAll(local: Local, project: Project, work: Work): Promise<void> {
  const { world } = local
  const { jobs, signatures, music, turnId } = work
  // The list is copied so that its indexes keep matching `signatures` if shots are added to or
  // removed from the plan's list during a wait.
  const shots = [...project.plan.shots]
  const talk = directorTalk(project.language)
  const assembly = jobs.at(-1)!
  const say = (text: string) => addMessage(local, project, { turnId, role: 'assistant', text })

  /** Runs a job. Undefined if it failed. */
  async function run(job: Job, make: () => Promise<Uint8Array>): Promise<Uint8Array | undefined> {
    job.status = 'processing'
    try {
      // A matching rule skips the work and falls through to `undefined`, the same result as a
      // caught error but without a log entry.
      const isBroken = takeRule(local, 'JOB', `/${project.id}/${job.type}/${numberOf(job)}`)
      if (!isBroken) return await make()
    } catch (error) {
      local.log(`${job.type} ${numberOf(job)} of a film failed: ${String(error)}`)
    }
    return undefined
  }
  // Shots are numbered from 1 in rules, logs and messages. `run` may use this constant although it
  // stands above it, since it is first called in the loop below.
  const numberOf = ({ type, index }: Job) => (type === 'assembly' ? 1 : index + 1)

  for (const job of jobs) {
    if (job === assembly || job.status === 'completed') continue
    const segment = await run(job, () => film(local, project, shots[job.index]!))
    if (local.world !== world) return
    // Segments are stored as soon as they are ready, so a failure in a later shot doesn't lose
    // them and the next start finds them by signature.
    if (segment) project.segments.set(signatures[job.index]!, segment)
    job.status = segment ? 'completed' : 'failed'
  }
  const failed = jobs.filter(({ status }) => status === 'failed').map(numberOf)
  if (failed.length > 0) {
    // Without every shot there is nothing to join. The failed shot jobs let `startFilming`
    // recognise a retry.
    assembly.status = 'cancelled'
    say(talk.shotFailed(failed))
    return
  }

  const whole = await run(assembly, async () => {
    // Every shot job is completed here, so each signature has its segment, and their order is that
    // of the plan.
    const segments = signatures.map((signature) => project.segments.get(signature)!)
    return joinShots(segments, await soundOf(local, project))
  })
  if (local.world !== world) return
  if (!whole) {
    say(talk.assemblyFailed)
    // The segments stay stored, so with an unchanged plan the next attempt only has to join them.
    assembly.status = 'failed'
    return
  }
  const key = newKey()
  keepFile(local, `films/${key}.mp4`, whole)
  keepFilm(local, project, { key, jobId: assembly.id, madeAt: local.now() })
  addMessage(local, project, {
    turnId,
    role: 'assistant',
    text: talk.filmed(music.title),
    card: filmCard(project, assembly.id),
  })
  assembly.status = 'completed'
  project.step = 'done'
}
