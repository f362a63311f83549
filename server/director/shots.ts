/** Plans the shots of a film: they begin with bars, and fit the line that is sung. A remake keeps its video's cuts. */
import { motifsOf } from '../media/film/motifs'
import type { SceneName } from '../media/scenes'
import { scenesNamed } from '../media/sceneWords'
import { randomFrom } from '../random'
import { PERSON, photosOfLead } from './designs'
import { bare, isSeenAt } from './directions'
import { wishesIn } from './hear'
import { remarksIn } from './hearing/remarks'
import type { FilmSign } from './hearing/signs'
import type { Music } from './music'
import type { Design, Pace, PlannedShot } from './plan'
import type { VideoFacts } from '../media/film'
import type { Project } from './records'
import { directorTalk } from './talk/talk'

/**
 * Divides the music into shots and decides what each one shows. arrangeShots replaces all shots,
 * either with those of a remade video or with new ones on the bars, and hangPrints then spreads
 * the user's pictures over them. changeShot and dropShot edit the shots in place. Planned shots
 * leave no gaps: each ends where the next starts, and the last ends with the music. A direction
 * has to be chosen first, since it gives place, hour and pace.
 */
const secondsOf: Record<Pace, number> = { calm: 6.5, steady: 4, quick: 2.2 }
const SHORTEST = 1
/** Used if the song names too few places. */
const anywhere: SceneName[] = ['sunrays', 'road', 'window']
const moves = ['closer', 'left', 'away', 'right'] as const

/** Lengths of the shots, from the film's pace or the rhythm of a reference video. */
function lengthsOf(pace: Pace, cuts: readonly number[] = []): number[] {
  const usual = secondsOf[pace]
  // The gaps between cuts are scaled by the pace: cuts at 1, 3 and 6 seconds give 2 and 3, which
  // calm stretches by 6.5 / 4 to 3.25 and 4.875. With fewer than two cuts, the pace's own length
  // is used.
  const borrowed = cuts.slice(1).map((cut, index) => cut - cuts[index]!)
  return borrowed.length > 0
    ? borrowed.map((length) => (length * usual) / secondsOf.steady)
    : [usual]
}

/** Shortens the shots if the user has given many pictures, so that there is one for each. */
function lengthsFor(project: Project, { seconds }: Music, cuts?: readonly number[]): number[] {
  // With ten pictures in 20 seconds, no length is above 2. Without pictures the music's whole
  // length is the limit.
  const longest = seconds / (countPictures(project) || 1)
  return lengthsOf(project.plan.chosen!.pace, cuts).map((length) => Math.min(length, longest))
}

function startsOf({ seconds, bars }: Music, lengths: readonly number[]): number[] {
  const starts = [0]
  for (;;) {
    const last = starts.at(-1)!
    const wanted = last + lengths[(starts.length - 1) % lengths.length]!
    // Takes the bar nearest to the wanted time that leaves both this shot and the rest long
    // enough. With a bar every 2 seconds in 12 and a length of 4, the starts are 0, 4, 8 and 10.
    // Each start is at least SHORTEST after the last, so the loop ends.
    const next = bars
      .filter((bar) => bar - last >= SHORTEST && seconds - bar >= SHORTEST)
      .toSorted((one, other) => Math.abs(one - wanted) - Math.abs(other - wanted))[0]
    if (next === undefined) return starts
    starts.push(next)
  }
}

function sungIn({ lines }: Music, start: number, end: number): string {
  // Negative if line and shot don't touch. For a shot from 4 to 8, a line from 2 to 5 counts 1 and
  // one from 5 to 9 counts 3, so the second is taken.
  const overlap = (line: (typeof lines)[0]) => Math.min(end, line.end) - Math.max(start, line.start)
  const heard = lines.toSorted((one, other) => overlap(other) - overlap(one))[0]
  return heard && overlap(heard) > 0 ? heard.text : ''
}

/** Keeps the cuts of the reference video. */
function remadeShots({ plan }: Project, music: Music, look: VideoFacts): PlannedShot[] {
  const { place, hour } = plan.chosen!
  // The 0 is added here, so a cut at 0 would make an empty shot. In 10 seconds, cuts at 0, 3, 7
  // and 9.95 leave starts at 0, 3 and 7.
  const starts = [0, ...look.cuts.filter((cut) => cut > 0 && cut < music.seconds - 0.1)]
  return starts.map((start, index) => ({
    id: `shot-${index + 1}`,
    start,
    end: starts[index + 1] ?? music.seconds,
    move: 'closer',
    place,
    hour,
    hasPerson: true,
    line: sungIn(music, start, starts[index + 1] ?? music.seconds),
  }))
}

/** Plans all shots anew, but keeps the user's own descriptions. */
export function arrangeShots(project: Project, music: Music, look?: VideoFacts): void {
  const { plan, sources, id } = project
  const { chosen, shots: before } = plan
  if (!chosen) return
  // Ids count the shots, so words for shot-2 go to the new second shot. They're lost if there is
  // no such shot any more.
  const words = new Map(before.map((shot) => [shot.id, shot.words]))
  const shots =
    sources.mode === 'faithful' && look
      ? remadeShots(project, music, look)
      : newShots(project, music, lengthsFor(project, music, look?.cuts), randomFrom(id))
  plan.shots = shots.map((shot) => Object.assign(shot, { words: words.get(shot.id) }))
  hangPrints(project)
}

function newShots(
  { plan, language }: Project,
  music: Music,
  lengths: number[],
  random: () => number,
): PlannedShot[] {
  const { place, hour } = plan.chosen!
  const talk = directorTalk(language)
  const { lyrics = '', mood = '' } = music.song ?? {}
  const starts = startsOf(music, lengths)
  const endOf = (index: number) => starts[index + 1] ?? music.seconds
  const lines = starts.map((start, index) => sungIn(music, start, endOf(index)))
  const { shown, unwanted } = plan.motifs
  const motifs = motifsOf(lines, `${music.title} ${mood} ${lyrics}`)
  const firstMove = Math.floor(random() * moves.length)
  let last: SceneName | undefined
  return starts.map((start, index) => {
    const isAtPlace = index % 2 === 0
    const isNew = (scene: SceneName) =>
      scene !== place.scene && scene !== last && isSeenAt(scene, hour) && !unwanted.includes(scene)
    // Scenes in shown come first, then the motif at this shot's index, then the other motifs and
    // the general scenes. If none is new, the shot stays at the direction's place.
    const scene = isAtPlace
      ? place.scene
      : ([...shown, motifs[index]!, ...motifs, ...anywhere].find(isNew) ?? place.scene)
    if (!isAtPlace) last = scene
    return {
      id: `shot-${index + 1}`,
      start,
      end: endOf(index),
      move: moves[(firstMove + index) % moves.length]!,
      place: isAtPlace ? place : { name: talk.scenes[scene], scene },
      hour,
      hasPerson: starts.length === 1 || index % 3 !== 0,
      line: lines[index]!,
    }
  })
}

type Pictured = Pick<Project, 'plan' | 'parts'>

/** The user's pictures that the film shows: photos of the lead, and designs of places and things. */
function picturesIn(project: Pictured): { photos: string[]; others: Design[] } {
  const { designs, isWithoutPeople } = project.plan
  return {
    photos: isWithoutPeople ? [] : photosOfLead(project),
    others: designs.filter(({ id, materialId }) => materialId && id !== PERSON),
  }
}

export function countPictures(project: Pictured): number {
  const { photos, others } = picturesIn(project)
  return photos.length + others.length
}

/**
 * Hangs the user's pictures in the scenes, so that each is seen. For each photo of the lead, one shot with the lead
 * stays free.
 */
export function hangPrints(project: Pictured): void {
  const { shots } = project.plan
  const { photos, others } = picturesIn(project)
  const withLead = shots.filter(({ hasPerson }) => hasPerson)
  // Without Math.max, four shots with the lead and six photos would give slice(-2), and free two
  // shots instead of four.
  const free = new Set(withLead.slice(Math.max(0, withLead.length - photos.length)))
  // Every other shot comes first, so that neighbours get pictures only when needed: five shots are
  // taken as 0, 2, 4, 1, 3. A single design, without photos, hangs in 0, 2 and 4.
  const walls = [0, 1]
    .flatMap((first) => shots.filter((_, index) => index % 2 === first))
    .filter((shot) => !free.has(shot))
  const count = Math.max(others.length, Math.ceil(shots.length / 2))
  for (const shot of shots) shot.printId = undefined
  for (const [index, shot] of walls.slice(0, count).entries()) {
    shot.printId = others[index % others.length]?.id
  }
  // counted from the end, where the free shots are
  for (const [index, shot] of withLead.toReversed().entries()) {
    shot.photoId = photos.length > 1 ? photos[index % photos.length] : undefined
  }
}

/** Changes a shot as far as the words can be filmed. False if nothing could be used. */
export function changeShot(project: Project, shot: PlannedShot, words: string): boolean {
  const { plan, language } = project
  const before = { ...shot }
  const has = (...signs: FilmSign[]) =>
    remarksIn(words, language).some((remark) => remark.has(...signs))
  const wishes = wishesIn(words, language)
  for (const wish of wishes) {
    if (wish.kind === 'people') shot.hasPerson = wish.isWanted
    if (wish.kind === 'hour') shot.hour = wish.hour
  }
  // The scene named in such a wish is the one to avoid, so the shot goes back to the direction's
  // place instead.
  const isLess = wishes.some(({ kind }) => kind === 'without')
  const scene = isLess ? plan.chosen?.place.scene : scenesNamed(words)[0]
  if (scene) shot.place = { name: directorTalk(language).scenes[scene], scene }
  if (has('closer')) shot.move = 'closer'
  if (has('wider')) shot.move = 'away'
  const isChanged = (['hasPerson', 'hour', 'place', 'move'] as const).some(
    (key) => shot[key] !== before[key],
  )
  // Dropped only if nothing else in the words changed the shot. The shot must be the very object
  // in plan.shots: for a copy indexOf gives -1, which dropShot reads as the last shot.
  return !isChanged && has('drop') ? dropShot(project, plan.shots.indexOf(shot)) : isChanged
}

/** Removes a shot, and extends its neighbour. */
export function dropShot(project: Pictured, wanted: number): boolean {
  const { shots } = project.plan
  const at = wanted < 0 ? shots.length + wanted : wanted
  const shot = shots[at]
  if (!shot || shots.length === 1) return false
  // The shot before takes over the time, or the one after if the first is dropped: with 0 to 4 and
  // 4 to 8, dropping the second leaves 0 to 8.
  const neighbour = shots[at - 1] ?? shots[at + 1]!
  neighbour.start = Math.min(neighbour.start, shot.start)
  neighbour.end = Math.max(neighbour.end, shot.end)
  shots.splice(at, 1)
  hangPrints(project)
  return true
}

export function describeShot({ plan, sources, language }: Project, shot: PlannedShot): string {
  if (shot.words) return shot.words
  const talk = directorTalk(language)
  const isSeen = shot.hasPerson && !plan.isWithoutPeople
  // A lead with the user's picture isn't named as a person; hasPrint is set instead.
  const isPhoto = plan.designs.some(({ id, materialId }) => id === PERSON && materialId)
  const named = plan.who ? talk.yours(plan.who) : talk.somebody
  const who = isSeen && !isPhoto ? named : undefined
  const seen =
    sources.mode === 'faithful'
      ? talk.sameShot(plan.shots.indexOf(shot) + 1, who)
      : talk.shot({
          place: shot.place.name,
          hour: shot.hour,
          move: shot.move,
          who,
          hasPrint: shot.printId !== undefined || (isSeen && isPhoto),
        })
  return shot.line ? `${seen}: ${talk.quote(bare(shot.line))}` : seen
}
