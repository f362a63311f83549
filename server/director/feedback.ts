/** Turns remarks about a finished film into its next version. */
import { nextVersionCard } from './cards'
import { heed, sorryFor } from './heed'
import { touch } from './projects'
import { type Desk, film, present, type Reply } from './road'
import { isBeingMade } from './state'
import { directorTalk, joined } from './talk/talk'

/** Collects changes for the next version. Undefined if there are none. */
export function note(desk: Desk, words: string): Reply | undefined {
  const { local, project } = desk
  const { language } = project
  const talk = directorTalk(language)
  const next = { ...project, plan: structuredClone(project.plan) }
  for (const earlier of project.feedback) heed(local, next, earlier)
  const { changes, missed } = heed(local, next, words)
  if (changes.length === 0) return undefined
  project.feedback.push(words)
  const told = [talk.noted(changes), sorryFor(missed, language)].filter(Boolean)
  if (isBeingMade(project)) return { text: joined(language, ...told) }
  touch(local, project)
  return { text: joined(language, ...told, talk.moreOrFilm), card: nextVersionCard(project) }
}

/** Films the next version. The previous film stays in the list. */
export function filmNextVersion(desk: Desk): Reply {
  const { local, project } = desk
  if (project.feedback.length === 0) return present(desk)
  for (const words of project.feedback) heed(local, project, words)
  project.feedback = []
  return film(desk)
}
