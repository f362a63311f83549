/** Pages that were opened while the server failed: each is whole soon after, without being opened again. */
import { expect, it } from 'vitest'
import { useApp } from './app'
import { openPage, shows, visible } from './screen'

const app = useApp()

/** The pages, each with a text that it shows only once everything has loaded. */
const pages = {
  'profile/user?id=1002': 'Inês Falcão',
  'playlist/detail?id=501': 'Night drives',
  'profile/edit': 'noor@qova.example',
  'profile/badges': 'Receive all',
  'profile/tasks-center': 'Come by every day',
  'features/redemption': 'Confirm exchange',
  'features/membership': 'Detailed equity comparison',
  'song-extra/video-publish?song_id=20481106': 'Generate video',
  'song-extra/evidence-rights': 'Recently certified',
}

it.each([
  ['answers with 503', { http: 503 }],
  ['is behind a gateway that answers with its own page', { html: true }],
  ['can’t be reached', { cut: true }],
])('are whole after a server that %s', async (_name, effect) => {
  const page = await app.open({ signedIn: true })
  await shows(page, 'Create')
  await visible(page, '.ideas, [aria-label^="Messages, "]').first().waitFor() // the user is known
  await app.control('rules', { match: '*', ...effect })
  for (const url of Object.keys(pages)) expect(await openPage(page, `/pages/${url}`)).toBe('opened')
  await app.control('rules/clear', {})
  for (const [url, text] of Object.entries(pages).toReversed()) {
    const here = visible(page, `[data-route="pages/${url.split('?')[0]}"]:not([data-covered])`)
    await here.getByText(text).first().waitFor()
    await page.goBack()
  }
})
