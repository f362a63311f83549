/*
 * Lets two sessions of the same account edit one character of a film, to see that a later save
 * doesn't silently replace an earlier one. beginToRename brings a session to an unsaved name; the
 * test then saves in the first session and tries to save in the second.
 */
import type { Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { useApp } from './app'
import { button, openPage, shows } from './screen'

const app = useApp()

/**
 * Serves as the limit for single clicks and for the whole test.
 */
const SLOW = { timeout: 240_000 }
/** The demo account's film whose designs are drawn and wait for approval. */
const COLD_HANDS = 'video-demo-20481111'

const nameField = (page: Page) => page.getByRole('textbox', { name: 'Name', exact: true })

async function beginToRename(name: string): Promise<Page> {
  const page = await app.open({ signedIn: true })
  await shows(page, 'Create')
  await openPage(page, `/pages/video-agent/index?sessionId=${COLD_HANDS}`)
  await button(page, 'View works').click(SLOW)
  await button(page, 'Editor Design').click(SLOW)
  await nameField(page).fill(name)
  return page
}

it('loses neither name when two phones rename a character at once', SLOW, async () => {
  const first = await beginToRename('Rosa')
  // Both names are typed before either is saved, so the second session still works from the old
  // state.
  const second = await beginToRename('Inês')
  await button(first, 'Save and update design').click()
  await first.getByRole('heading', { name: 'Rosa' }).first().waitFor()

  await button(second, 'Close the work').click()
  await second.getByText('Your changes are unsaved.').waitFor()
  await button(second, 'Save and update design').click()
  // The first attempt to save is held up: the user sees the other name next to their own and has
  // to decide.
  await second.getByText('Latest content').waitFor()
  await second.getByText('Rosa', { exact: true }).last().waitFor()
  expect(await nameField(second).inputValue()).toBe('Inês')
  await button(second, 'Save with my changes').click()
  await second.getByRole('heading', { name: 'Inês' }).first().waitFor()
})
