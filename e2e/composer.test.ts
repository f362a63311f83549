/** The field on the home page: typing, speaking, ideas, and the conversation that follows. */
import type { Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { useApp } from './app'

const app = useApp()
const idea = (page: Page) => page.getByRole('textbox', { name: 'Song idea' })

it('writes down what the user says while holding the button, unless the finger slides up', async () => {
  const page = await app.open({ signedIn: true, context: { permissions: ['microphone'] } })
  const voice = page.getByRole('button', { name: 'Voice input' })
  // Measured once and used for every press below, so the button must stay where it is.
  const { x, y } = (await voice.boundingBox({ timeout: 15_000 }))!
  const heard = page.locator('.heard')
  const press = async () => {
    await page.mouse.move(x + 20, y + 20)
    await page.mouse.down()
  }
  await press()
  const agree = page.getByRole('button', { name: 'Agree to use' })
  await agree.waitFor()
  // The finger lets go while the question is still open. Agreeing afterwards must not start a
  // recording that nobody is holding.
  await page.mouse.up()
  await agree.click()
  await agree.waitFor({ state: 'detached' })
  expect(await page.getByText('Listening', { exact: true }).count()).toBe(0) // the button was released

  await press()
  await heard.filter({ hasText: 'my sister' }).waitFor()
  await page.mouse.up()
  await expect.poll(() => idea(page).inputValue()).toMatch(/^my sister/)
  const words = await idea(page).inputValue()

  await press()
  await heard.filter({ hasText: /write it|please|chorus/ }).waitFor() // the next of the simulated sentences
  // The press began at y + 20, so this is 80 pixels further up, above the button's upper edge.
  await page.mouse.move(x + 20, y - 60)
  await page.getByText('will be canceled').waitFor()
  await page.mouse.up()
  await page.getByText('will be canceled').waitFor({ state: 'detached' })
  // The canceled words must not be added to those from the first recording.
  expect(await idea(page).inputValue()).toBe(words)

  // A short tap records nothing and shows how to use the button instead.
  await voice.click()
  await page.getByText('Hold the button and speak').waitFor()

  await press()
  await heard.filter({ hasText: /write it|please|chorus/ }).waitFor()
  // The mouse stays down here. Hiding the page must end the recording by itself and, unlike
  // sliding up, keep the words.
  await page.evaluate(() => {
    Object.defineProperty(document, 'hidden', { value: true }) // as during a call
    document.dispatchEvent(new Event('visibilitychange'))
  })
  await expect.poll(() => idea(page).inputValue()).toMatch(/(write it|please|chorus)/)
  await heard.waitFor({ state: 'detached' })
})

it('adds a suggested idea below the user’s own words, and sends both', async () => {
  const page = await app.open({ signedIn: true })
  await idea(page).fill('For Inês')
  // Sends the event straight to the button, without Playwright's checks that it is in view and
  // uncovered.
  await page.getByRole('button', { name: 'Rain on a tin roof' }).first().dispatchEvent('click')
  expect(await idea(page).inputValue()).toMatch(/^For Inês\nA slow folk song about rain/)
  // A double tap must open a single conversation, so that going back once leads to the home page,
  // where the field is now empty.
  await page.getByRole('button', { name: 'Start' }).dblclick()
  await page.getByText('A slow folk song about rain').waitFor()
  await page.goBack()
  expect(await idea(page).inputValue()).toBe('')
})

it('keeps the Start button above the keyboard, even below a long text', async () => {
  const page = await app.open({ signedIn: true, device: { keyboard: '300' } })
  await idea(page).click()
  await idea(page).fill('The crows\nbring buttons\nand bottle caps\nand once a ring\nand a key')
  const start = page.getByRole('button', { name: 'Start' })
  const lowerEdge = async () => {
    const { y, height } = (await start.boundingBox())!
    return y + height
  }
  // The page is 844 pixels high and the keyboard takes 300, so the button must end at 544 or
  // higher.
  await expect.poll(lowerEdge).toBeLessThanOrEqual(844 - 300)
})
