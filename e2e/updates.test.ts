/*
 * Checks how the app offers an update, downloads it and reacts when it can't be installed or is
 * skipped. The app asks for updates as it starts, so offer has to set the answer before app.open.
 * Nothing is really installed: a message on the screen marks the end of a successful download.
 */
import { describe, expect, it } from 'vitest'
import { useApp } from './app'
import { visible } from './screen'

const app = useApp()

/**
 * Fields of the given update come last, so they replace the defaults.
 */
const offer = (update: object) =>
  app.control('rules', {
    match: '*/app-update/check',
    data: { has_update: true, target_version_name: '2.0.0', ...update },
  })
const byPackage = (name: string) => ({
  update_level: 'force',
  action: { type: 'download_apk' },
  download_url: `https://media.qova.example/packages/${name}`,
})

describe('a required update', () => {
  it('is downloaded, and shown again if it wasn’t installed', async () => {
    await offer(byPackage('qova.apk'))
    const page = await app.open()
    await page.getByRole('button', { name: 'Update now' }).click()
    await page.getByText('Nothing is installed here').waitFor()
    await page.getByRole('button', { name: 'OK', exact: true }).click()
    await page.getByRole('button', { name: 'Update now' }).waitFor()
  })

  it('isn’t installed if the package belongs to another app', async () => {
    await offer(byPackage('foreign.apk'))
    const page = await app.open()
    await page.getByRole('button', { name: 'Update now' }).click()
    await page.getByText('The update didn’t download completely').waitFor()
    await page.getByRole('button', { name: 'Update now' }).waitFor()
    // count() doesn't wait, so it comes after the failure message. Right after the tap it would be
    // 0 in any case.
    expect(await page.getByText('Nothing is installed here').count()).toBe(0)
  })
})

it.each([
  { answer: 'allow', leadsTo: 'Nothing is installed here' },
  { answer: 'refuse', leadsTo: 'Please allow QOVA to install unknown applications and try again' },
])('installs updates only if the settings allow it: $answer', async ({ answer, leadsTo }) => {
  await offer(byPackage('qova.apk'))
  // The permission is denied at first, and the outcome decides what the visit to the settings
  // brings. After "allow" the installation goes on without another tap on "Update now".
  const page = await app.open({
    device: { deny: 'REQUEST_INSTALL_PACKAGES', outcome: `settings:${answer}` },
  })
  await page.getByRole('button', { name: 'Update now' }).click()
  await page.getByText(leadsTo).waitFor()
})

it('doesn’t offer a skipped version again', async () => {
  // Has no update_level, unlike the forced updates above, and can therefore be skipped.
  await offer({ action: { type: 'download_apk' } })
  const page = await app.open()
  await page.getByRole('button', { name: 'Skip this version' }).click()
  await page.reload()
  await page.waitForResponse(/app-update\/check/)
  await visible(page, 'nav [aria-current]').waitFor()
  expect(await page.getByRole('button', { name: 'Skip this version' }).count()).toBe(0)
})
