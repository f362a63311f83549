/** What somebody says of a finished film makes its next version. */
import { nextVersionCard } from './cards'
import { wishesIn } from './hear'
import { redressed } from './designs'
import { touch } from './projects'
import { type Desk, film, present, type Reply } from './road'
import { directorTalk } from './talk/talk'
import { fulfil } from './wishes'

export function note(desk: Desk, words: string): Reply {
  const { local, project } = desk
  project.feedback.push(words)
  touch(local, project)
  return { text: directorTalk(project.language).noted, card: nextVersionCard(project) }
}

/** The film before stays among the works. */
export function filmNextVersion(desk: Desk): Reply {
  const { local, project } = desk
  if (project.feedback.length === 0) return present(desk)
  for (const words of project.feedback) {
    fulfil(local, project, wishesIn(words, project.language))
    redressed(project, words)
  }
  project.feedback = []
  return film(desk)
}
