import { translate } from '@/locales/translate'

/** One text names two things, a line for each. */
export function workspaceLabels() {
  const [latest, earlierFilms = ''] = translate(
    'video_agent.video_workspace_panel.latest_content_films_made_before',
  ).split('\n')
  return { latest, earlierFilms }
}
