/** Designs of the people, places and things in a film, drawn before it is filmed. */
import { isDeepStrictEqual } from 'node:util'
import type { Local } from '../local'
import { scenesNamed } from '../media/sceneWords'
import type { FilmShot } from './film'
import { hourIn } from './hear'
import { isOrder } from './hearing/remarks'
import { describeLook, lookFrom, lookOf } from './looks'
import { materialOf } from './materials'
import { mediaBytes } from './mediaBytes'
import { type Design, type DesignFacts, type DesignPicture, type Direction, lightAt } from './plan'
import type { Material, Part, Project } from './records'
import { capital } from '../agent/capital'
import { directorTalk } from './talk/talk'

export const PERSON = 'person'
export const PLACE = 'place'

type NewDesign = Pick<Design, 'id' | 'kind' | 'name'> & DesignFacts

const undrawn = (design: NewDesign): Design => ({ ...design, pictures: [], isChanged: true })

/** A design's name, as it stands inside a sentence. */
export function nameInText({ plan, language }: Project, { id, name, place }: Design): string {
  const talk = directorTalk(language)
  if (id === PERSON) return plan.who ? talk.yours(plan.who) : talk.lead
  if (id === PLACE) return place.name
  return Object.values(talk.kinds).find((kind) => capital(kind) === name) ?? name
}

export function nameOfLead({ plan, language }: Project): string {
  const talk = directorTalk(language)
  return capital(plan.who ? talk.plain(plan.who) : talk.lead)
}

function newPerson(project: Project, { place, hour }: Direction): Design {
  const { plan, id, language } = project
  const name = nameOfLead(project)
  const look = lookOf(plan.who, id)
  const summary = describeLook(look, language)
  return undrawn({ id: PERSON, kind: 'character', name, summary, look, place, hour })
}

function newPlace({ language }: Project, { place, hour }: Direction): Design {
  const summary = directorTalk(language).title(place.name, hour)
  return undrawn({ id: PLACE, kind: 'scene', name: capital(place.name), summary, place, hour })
}

/** File names from cameras and phones, which say nothing about the content. */
const numbered =
  /^(?:image|img|photo|pic|picture|dscn?|dcim|pxl|screenshot|mmexport|wx_camera|camera|file|uploads?|unnamed|download|foto|bild|图片|照片|[^\p{L}])*$|^(?=.*\d)[\da-f_-]+$/iu

/** The user's name for the thing, or its kind if the file has a name such as "IMG_1234". */
function nameOfThing({ language }: Project, { name, kind }: Material): string {
  const own = name.replace(/\.\w+$/, '').trim()
  const { kinds } = directorTalk(language)
  return numbered.test(own) ? capital(kinds[kind] ?? kinds.object!) : own
}

/** A design for a picture that shows neither the lead nor the place. */
function newThing(project: Project, { place, hour }: Direction, material: Material): Design {
  const { asGiven } = directorTalk(project.language)
  const facts = { summary: asGiven, place, hour, materialId: material.id }
  return undrawn({
    id: material.id,
    kind: 'object',
    name: nameOfThing(project, material),
    ...facts,
  })
}

const designIdOf: Partial<Record<string, string>> = { lead: PERSON, scene: PLACE }

const shows = ({ needId, role }: Part): string | undefined => needId ?? designIdOf[role]

/** All photos of the main person, the one in the design first. Empty if the person is drawn. */
export function photosOfLead({ plan, parts }: Pick<Project, 'plan' | 'parts'>): string[] {
  const first = plan.designs.find(({ id }) => id === PERSON)?.materialId
  if (!first) return []
  const all = parts.filter((part) => shows(part) === PERSON).map(({ materialId }) => materialId)
  return [...new Set([first, ...all])]
}

/**
 * Adds missing designs, and leaves the others as they are. The first picture for the lead or the place replaces its
 * drawing. Further ones of the lead show the same person, and any other becomes a design of its own.
 */
export function designFilm(local: Local, project: Project): void {
  const { plan, sources, parts, language } = project
  const { chosen } = plan
  if (!chosen) return
  const known = (id: string) => plan.designs.find((design) => design.id === id)
  const designs = [known(PERSON) ?? newPerson(project, chosen)]
  if (sources.mode !== 'faithful') designs.push(known(PLACE) ?? newPlace(project, chosen))
  for (const part of parts) {
    const { materialId } = part
    const material = materialOf(local, materialId)
    if (material?.file.media_type !== 'image') continue
    const wanted = shows(part)
    const design = designs.find(({ id }) => id === wanted)
    const isOther = design?.materialId !== undefined && design.materialId !== materialId
    if (isOther && wanted === PERSON) continue
    if (!design || isOther) designs.push(known(materialId) ?? newThing(project, chosen, material))
    else if (design.materialId !== materialId) {
      redesign(design, { materialId, summary: directorTalk(language).asGiven })
    }
  }
  plan.designs = designs
}

/** Designs that the present plan uses. */
export const shownDesigns = ({ plan }: Project): Design[] =>
  plan.designs.filter(({ id }) => id !== PERSON || !plan.isWithoutPeople)

export function redesign(design: Design, facts: Partial<DesignFacts & Pick<Design, 'name'>>): void {
  Object.assign(design, facts, { isChanged: true })
}

/** Changes the lead's hair or clothes. A picture from the user stays. */
export function redress(project: Project, words: string): boolean {
  const { language } = project
  const person = leadOf(project)
  if (!person?.look || !canDrawOthers(project)) return false
  const look = lookFrom(words, person.look, language)
  const summary = describeLook(look, language)
  const isNew = summary !== describeLook(person.look, language)
  if (isNew) redesign(person, { look, summary })
  return isNew
}

/** The director's description of a design. */
function describe({ language }: Project, { look, place, hour, materialId }: DesignFacts): string {
  const talk = directorTalk(language)
  if (materialId) return talk.asGiven
  return look ? describeLook(look, language) : talk.title(place.name, hour)
}

/**
 * Changes the look, place and hour of a design as far as the words name them. Unless they are an order, the words also
 * become its description. Returns false for an order that changes nothing.
 */
export function describeAnew(project: Project, design: Design, words: string): boolean {
  const { language } = project
  const { look, place, hour, name } = design
  const isPlace = design.kind === 'scene'
  const scene = isPlace ? scenesNamed(words)[0] : undefined
  const facts = {
    look: look && lookFrom(words, look, language),
    place: scene ? { name, scene } : place,
    hour: (isPlace && hourIn(words, language)) || hour,
  }
  const isHeeded = !isDeepStrictEqual(facts, { look, place, hour })
  const isAsked = isOrder(words, language)
  if (isAsked && !isHeeded) return false
  const summary = isAsked ? describe(project, { ...design, ...facts }) : words
  redesign(design, { ...facts, summary })
  return true
}

export const leadOf = ({ plan }: Project): Design | undefined =>
  plan.designs.find(({ id }) => id === PERSON)

/** Tells whether the film shows a lead who can get another face. A picture from the user stays. */
export const canDrawOthers = (project: Project): boolean =>
  !project.plan.isWithoutPeople && leadOf(project)?.materialId === undefined

/** Gives the leading role to somebody else. A picture from the user stays. */
export function castLead(project: Project, who: string): void {
  const { plan, id, language } = project
  plan.who = who
  const lead = leadOf(project)
  if (!lead || lead.materialId) return
  const look = lookOf(who, id)
  redesign(lead, { name: nameOfLead(project), look, summary: describeLook(look, language) })
}

/** Gives the lead another face. */
export function drawOthers(project: Project): Design[] {
  const { plan, id, language } = project
  const lead = leadOf(project)
  if (!lead || !canDrawOthers(project)) return []
  const look = lookOf(plan.who, `${id} ${lead.pictures.length}`)
  redesign(lead, { look, summary: describeLook(look, language) })
  return [lead]
}

/** Removes the user's pictures of a person, place or thing from the film's material. */
function forget(project: Project, materialId: string | undefined): void {
  const photos = photosOfLead(project)
  const gone = photos.some((photo) => photo === materialId) ? photos : [materialId]
  project.parts = project.parts.filter((part) => !gone.includes(part.materialId))
}

/**
 * Removes one of the user's pictures, and for the lead all photos. If it showed the lead or the place, the director
 * draws them instead.
 */
export function takeOut(project: Project, materialId: string): void {
  forget(project, materialId)
  const { plan } = project
  plan.designs = plan.designs.filter(({ id }) => id !== materialId)
  for (const design of plan.designs) {
    if (design.materialId !== materialId) continue
    redesign(design, { materialId: undefined })
    design.summary = describe(project, design)
  }
}

/** Goes back to an earlier picture, and to the user's file that belonged to it. */
export function restorePicture(project: Project, design: Design, picture: DesignPicture): void {
  const { revision, facts } = picture
  const [now, then] = [design.materialId, facts.materialId]
  if (now !== then) {
    forget(project, now)
    if (then) project.parts.push({ materialId: then, role: design.kind, needId: design.id })
  }
  Object.assign(design, facts, { restoredRevision: revision, isChanged: false })
}

/** Collects everything that is needed to draw a design. */
export async function pictureFacts(
  local: Local,
  { look, place, hour, materialId }: DesignFacts,
): Promise<Omit<FilmShot, 'start' | 'end' | 'move'>> {
  const given = materialOf(local, materialId)
  const print = given && (await mediaBytes(local, given.file.url))
  return { scene: place.scene, light: lightAt(hour), ...(print ? { print } : { person: look }) }
}
