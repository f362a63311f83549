/** Who and what a film shows, before it is filmed. */
import type { Language } from '../agent/types'
import type { Local } from '../local'
import { scenesNamed } from '../media/sceneWords'
import type { FilmShot } from './film'
import { hourIn } from './hear'
import { describeLook, lookFrom, lookOf, tellsOfLook } from './looks'
import { materialOf } from './materials'
import { mediaBytes } from './mediaBytes'
import { type Design, type DesignFacts, type Direction, lightAt } from './plan'
import type { Material, Project } from './records'
import { capital } from './talk/capital'
import { directorTalk } from './talk/talk'

export const PERSON = 'person'
export const PLACE = 'place'

type NewDesign = Pick<Design, 'id' | 'kind' | 'name'> & DesignFacts

const undrawn = (design: NewDesign): Design => ({ ...design, pictures: [], isChanged: true })

/** In the middle of what the director says. */
export function nameInText({ plan, language }: Project, { id, name, place }: Design): string {
  const talk = directorTalk(language)
  if (id === PERSON) return plan.who ? talk.yours(plan.who) : talk.lead
  return id === PLACE ? place.name : name
}

function newPerson({ plan, id, language }: Project, { place, hour }: Direction): Design {
  const talk = directorTalk(language)
  const name = capital(plan.who ? talk.plain(plan.who) : talk.lead)
  const look = lookOf(plan.who, id)
  const summary = describeLook(look, language)
  return undrawn({ id: PERSON, kind: 'character', name, summary, look, place, hour })
}

function newPlace({ language }: Project, { place, hour }: Direction): Design {
  const summary = directorTalk(language).title(place.name, hour)
  return undrawn({ id: PLACE, kind: 'scene', name: capital(place.name), summary, place, hour })
}

/** Something that was given for the film and is neither its lead nor its place. */
function newThing(project: Project, { place, hour }: Direction, material: Material): Design {
  const { asGiven } = directorTalk(project.language)
  const { id, name, kind } = material
  const facts = { summary: asGiven, place, hour, materialId: id }
  return undrawn({ id, kind: 'object', name: name.replace(/\.\w+$/, '') || kind, ...facts })
}

const designIdOf: Partial<Record<string, string>> = { lead: PERSON, scene: PLACE }

/** What is known already keeps its look, its pictures and the words of the user. */
export function designFilm(local: Local, project: Project): void {
  const { plan, sources, parts, language } = project
  const { chosen } = plan
  if (!chosen) return
  const known = (id: string) => plan.designs.find((design) => design.id === id)
  const designs = [known(PERSON) ?? newPerson(project, chosen)]
  if (sources.mode !== 'faithful') designs.push(known(PLACE) ?? newPlace(project, chosen))
  for (const { materialId, role, needId } of parts) {
    const material = materialOf(local, materialId)
    if (material?.file.media_type !== 'image') continue
    const wanted = needId ?? designIdOf[role]
    const design = designs.find(({ id }) => id === wanted)
    if (!design) designs.push(known(materialId) ?? newThing(project, chosen, material))
    else if (design.materialId !== materialId) {
      redesign(design, { materialId, summary: directorTalk(language).asGiven })
    }
  }
  plan.designs = designs
}

/** Those that the film shows as it is planned now. */
export const shownDesigns = ({ plan }: Project): Design[] =>
  plan.designs.filter(({ id }) => id !== PERSON || !plan.isWithoutPeople)

export function redesign(design: Design, facts: Partial<DesignFacts & Pick<Design, 'name'>>): void {
  Object.assign(design, facts, { isChanged: true })
}

/** The lead as the words want them, where they tell of hair or clothes at all. */
export function redressed({ plan, language }: Project, words: string): Design | undefined {
  const person = plan.designs.find(({ id }) => id === PERSON)
  if (!person?.look || person.materialId || plan.isWithoutPeople) return undefined
  if (!tellsOfLook(words)) return undefined
  const look = lookFrom(words, person.look)
  const summary = describeLook(look, language)
  if (summary !== describeLook(person.look, language)) redesign(person, { look, summary })
  return person
}

/** Takes from the user's words what can be drawn, and keeps the words. */
export function describeAnew(design: Design, words: string): void {
  const isPlace = design.kind === 'scene'
  const scene = isPlace ? scenesNamed(words)[0] : undefined
  redesign(design, {
    summary: words,
    ...(design.look && { look: lookFrom(words, design.look) }),
    ...(scene && { place: { name: design.name, scene } }),
    ...(isPlace && { hour: hourIn(words) ?? design.hour }),
  })
}

/** The lead is drawn after all, in place of a picture that was given; or with another face. */
export function designAnother(project: Project, language: Language): void {
  const { plan, id } = project
  const design = plan.designs.find((one) => one.id === PERSON)
  if (!design) return
  const look = lookOf(plan.who, `${id} ${design.pictures.length}`)
  redesign(design, { look, summary: describeLook(look, language), materialId: undefined })
  project.parts = project.parts.filter(({ role, needId }) => role !== 'lead' && needId !== PERSON)
}

/** What a design's picture shows. */
export async function pictureFacts(
  local: Local,
  { look, place, hour, materialId }: DesignFacts,
): Promise<Omit<FilmShot, 'start' | 'end' | 'move'>> {
  const given = materialOf(local, materialId)
  const print = given && (await mediaBytes(local, given.file.url))
  return { scene: place.scene, light: lightAt(hour), ...(print ? { print } : { person: look }) }
}
