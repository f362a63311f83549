import { translate } from '@/locales/translate'

/** Splits a message that contains two names, one on each line. */
export function workspaceLabels() {
  const [latest, earlierFilms = ''] = translate(
    'video_agent.video_workspace_panel.latest_content_films_made_before',
  ).split('\n')
  return { latest, earlierFilms }
}
