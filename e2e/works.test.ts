/*
 * Deletes three selected songs while the server refuses one of them, and then restores a deleted
 * one from the recycle bin. Rows are found by place, counted from 0, and places shift when songs
 * disappear, so the titles are noted before anything is deleted.
 */
import { expect, it } from 'vitest'
import { useApp } from './app'
import { openPage, visible } from './screen'

const app = useApp()

it('deletes several songs, keeps one that the server refuses to delete, and restores another', async () => {
  const page = await app.open({ signedIn: true })
  const row = visible(page, '.song-row')
  const title = (place: number) => row.nth(place).locator('.title').textContent()
  await page.locator('nav').getByText('Discover').filter({ visible: true }).waitFor()

  await openPage(page, '/pages/profile/batch-manage')
  // Waits for four rows, since places 1 to 3 are used below.
  await row.nth(3).waitFor()
  const [, kept, gone] = await Promise.all([title(0), title(1), title(2)])
  // Refuses the first request only. The test counts on the song at place 1 being sent first: it
  // stays selected, and those at 2 and 3 go.
  await app.control('rules', { match: 'DELETE */songs/*', refuse: {}, times: 1 })
  for (const place of [1, 2, 3]) await row.nth(place).locator('.song').click()
  await page.getByRole('button', { name: 'Delete', exact: true }).click()
  await page.getByRole('button', { name: 'Confirm deletion' }).click()
  await page.getByText('Successful 2 songs, failed 1 songs').waitFor()
  await page.getByText('Selected 1').first().waitFor()
  expect(await title(1)).toBe(kept)
  await page.getByText(gone!, { exact: true }).waitFor({ state: 'detached' })

  await openPage(page, '/pages/profile/recycle-bin')
  const deleted = row.filter({ hasText: gone! })
  await deleted.getByRole('button', { name: 'Restore' }).click()
  await page.getByText('The work has been restored').waitFor()
  await deleted.waitFor({ state: 'detached' })
})
