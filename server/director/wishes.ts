/** Changes a film as the user asks, and nothing else in it. */
import type { Local } from '../local'
import { scenesNamed } from '../media/sceneWords'
import type { SceneName } from '../media/scenes'
import { castLead, leadOf, nameInText, PERSON, PLACE, redesign, redress, takeOut } from './designs'
import { isSeenAt, wordDirection, wordRemakes } from './directions'
import { changedPace, picture, props, type Wish, wishesIn } from './hear'
import { musicOf } from './music'
import type { Direction, Place } from './plan'
import type { Project } from './records'
import { arrangeShots, dropShot, hangPrints } from './shots'
import { referenceOf } from './sources'
import { capital } from '../agent/capital'
import { directorTalk } from './talk/talk'

/** Lyrics in a promise, which stand in quotes. */
export const sungLines = /[“„«].*?[”“»]/gu

type Facts = Omit<Direction, 'title' | 'promise'>

/** Returns the same object if the wish changes nothing. */
function changed(direction: Facts, wish: Wish): Facts {
  switch (wish.kind) {
    case 'hour':
      return direction.hour === wish.hour ? direction : { ...direction, hour: wish.hour }
    case 'slower':
    case 'faster': {
      const pace = changedPace(direction.pace, wish.kind)
      return direction.pace === pace ? direction : { ...direction, pace }
    }
    case 'place':
      return direction.place.scene === wish.place.scene
        ? direction
        : { ...direction, place: wish.place }
    default:
      return direction
  }
}

/** Changes proposals. Only the first one moves to another place; hour, pace and people change in all. */
function changeProposals(project: Project, wish: Wish): boolean {
  const { plan, language } = project
  const shown = plan.directions.slice(-3)
  const hasNewPeople = wish.kind === 'people'
  if (plan.isRemake) {
    if (!hasNewPeople) return false
    const after = wordRemakes({ language, ...plan }).map((words) =>
      Object.assign(
        shown.find(({ lead }) => lead === words.lead)!,
        words,
      ),
    )
    plan.directions = [...plan.directions.slice(0, -3), ...after]
    return true
  }
  const isForAll = wish.kind !== 'place'
  const after = shown.map((direction, index) => {
    const next = isForAll || index === 0 ? changed(direction, wish) : direction
    return next === direction && !hasNewPeople
      ? direction
      : wordDirection(next, { language, ...plan })
  })
  plan.directions = [...plan.directions.slice(0, -3), ...after]
  return after.some((direction, index) => direction !== shown[index])
}

function changeChosen(local: Local, project: Project, wish: Wish): boolean {
  const { plan, language } = project
  const before = plan.chosen!
  const next = changed(before, wish)
  if (next === before) return false
  plan.chosen = wordDirection(next, { language, ...plan })
  if (wish.kind === 'hour') {
    const { title } = plan.chosen
    for (const design of plan.designs) {
      if (design.id === PLACE) {
        const summary = design.summary === before.title ? title : design.summary
        redesign(design, { hour: wish.hour, summary })
      } else design.hour = wish.hour
    }
    for (const shot of plan.shots) {
      shot.hour = wish.hour
      if (!isSeenAt(shot.place.scene, wish.hour)) shot.place = plan.chosen.place
    }
  } else if (wish.kind === 'place') {
    const { place, hour, title } = plan.chosen
    for (const design of plan.designs) {
      if (design.id === PLACE)
        redesign(design, { place, hour, name: capital(place.name), summary: title })
      else design.place = place
    }
    for (const shot of plan.shots) if (shot.place.scene === before.place.scene) shot.place = place
  } else {
    const music = musicOf(local, project)
    if (music) arrangeShots(project, music, referenceOf(local, project)?.look)
  }
  return true
}

function dropPhoto(project: Project, words: string): boolean {
  const said = words.toLowerCase()
  const { plan, parts } = project
  const named = plan.designs.find(
    ({ materialId, name }) => materialId && said.includes(name.toLowerCase()),
  )
  const given = parts.findLast(({ materialId }) =>
    plan.designs.some((design) => design.materialId === materialId),
  )
  const materialId = named?.materialId ?? given?.materialId
  if (!materialId) return false
  takeOut(project, materialId)
  hangPrints(project)
  return true
}

/** Moves all shots with this motif to another place, and keeps it out of shots that are planned later. */
function leaveOut({ plan }: Project, scene: SceneName, { place } = plan.chosen!): boolean {
  const { shots, motifs } = plan
  const isKnown = motifs.unwanted.includes(scene)
  motifs.shown = motifs.shown.filter((one) => one !== scene)
  if (!isKnown) motifs.unwanted.push(scene)
  const unwanted = shots.filter((shot) => shot.place.scene === scene)
  for (const shot of unwanted) shot.place = place
  return shots.length > 0 ? unwanted.length > 0 : !isKnown
}

/** Shows a motif in the place of another, or in every second shot that isn't at the film's main place. */
function bringIn({ plan }: Project, place: Place, instead?: SceneName): boolean {
  const { shots, motifs, chosen } = plan
  const { scene } = place
  if (chosen!.place.scene === scene || motifs.shown.includes(scene)) return false
  motifs.unwanted = motifs.unwanted.filter((one) => one !== scene)
  motifs.shown.push(scene)
  const others = shots.filter((shot) => shot.place.scene !== chosen!.place.scene)
  for (const [index, shot] of others.entries()) {
    if (instead ? shot.place.scene === instead : index % 2 === 0) shot.place = place
  }
  return true
}

function change(local: Local, project: Project, wish: Wish): boolean {
  const { plan } = project
  if (wish.kind === 'drop') return dropShot(project, wish.shot)
  if (wish.kind === 'photo') return dropPhoto(project, wish.named)
  if (wish.kind === 'look') return redress(project, wish.told)
  if (wish.kind === 'with')
    return plan.chosen !== undefined && bringIn(project, wish.place, wish.instead)
  if (wish.kind === 'without')
    return plan.chosen !== undefined && leaveOut(project, wish.place.scene)
  if (wish.kind === 'people') {
    const isNewLead = wish.who !== undefined && wish.who !== plan.who
    if (plan.isWithoutPeople === !wish.isWanted && !isNewLead) return false
    plan.isWithoutPeople = !wish.isWanted
    if (isNewLead) castLead(project, wish.who!)
    if (!plan.chosen) changeProposals(project, wish)
    hangPrints(project)
    return true
  }
  return plan.chosen ? changeChosen(local, project, wish) : changeProposals(project, wish)
}

/** Adds what the user left open: the name of a place, and another place for one that shall go. */
function settled(wish: Wish, project: Project): Wish {
  const { plan, language } = project
  if (wish.kind === 'look') return { ...wish, who: nameInText(project, leadOf(project)!) }
  const { chosen, directions, shots } = plan
  const main = chosen?.place.scene
  if (wish.kind === 'elsewhere' || (wish.kind === 'without' && wish.place.scene === main)) {
    const other = [...directions.slice(-3), ...shots].find(
      ({ place: { scene } }) => scene !== main && !props.has(scene),
    )
    return other ? { kind: 'place', place: other.place } : wish
  }
  if (!('place' in wish)) return wish
  const { scene, name } = wish.place
  const place = { scene, name: name || directorTalk(language).scenes[scene] }
  // "snow instead of rain" stays where it is
  const isMotif = wish.kind === 'place' && wish.instead && chosen && wish.instead !== main
  return isMotif ? { kind: 'with', place, instead: wish.instead } : { ...wish, place }
}

/** Makes changes, and returns those that had an effect. */
export function fulfil(local: Local, project: Project, wishes: readonly Wish[]): Wish[] {
  const isRemake = project.sources.mode === 'faithful'
  // A move comes first, so that "not at the sea, in the city" moves only once. Shots are removed last, because a new
  // pace plans all of them again.
  const order = ({ kind }: Wish) => (kind === 'place' ? 0 : kind === 'drop' ? 2 : 1)
  const done: Wish[] = []
  for (const asked of wishes.toSorted((one, other) => order(one) - order(other))) {
    if (isRemake && !['people', 'photo', 'look'].includes(asked.kind)) continue
    const wish = settled(asked, project)
    if (change(local, project, wish)) done.push(wish)
  }
  return done
}

/** Tells whether the drawn designs are out of date. */
export const needsNewPictures = ({ plan }: Project): boolean =>
  plan.designs.some(({ id, isChanged }) => isChanged && (id !== PERSON || !plan.isWithoutPeople))

/** Makes the changes that the user's text in the chosen direction asks for. The text itself stays as it is. */
export function heedDirection(local: Local, project: Project): void {
  const { plan, language } = project
  const { told = '', title = '', promise = '' } = plan.chosen ?? {}
  if (!told) return
  const words = told.replace(sungLines, ' ')
  const { place, thing } = picture(words, language).named
  const scene = scenesNamed(words)[0]
  const name = [...place, ...thing].find((word) => scenesNamed(word)[0] === scene) ?? ''
  const moves: Wish[] = scene ? [{ kind: 'place', place: { scene, name } }] : []
  const others = wishesIn(words, language).filter(({ kind }) => kind !== 'place')
  fulfil(local, project, [...moves, ...others])
  plan.chosen = {
    ...plan.chosen!,
    ...(told.includes(title) && { title }),
    ...(told.includes(promise) && { promise }),
  }
}
