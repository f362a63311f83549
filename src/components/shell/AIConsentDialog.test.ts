// @vitest-environment jsdom
import { afterEach, beforeEach, describe, expect, it } from 'vitest'
import { ensureAiConsent, hasAiConsent } from '@/composables/aiConsent'
import { getPrivacyConsent } from '@/runtime/consent'
import { setDeviceProfile } from '@/runtime/device'
import { mountPage, resetRuntime } from '@/runtime/testing'
import AIConsentDialog from './AIConsentDialog.vue'

beforeEach(() => {
  resetRuntime()
  // Starts each test with the question still open, so that `ensureAiConsent` has something to ask.
  setDeviceProfile({ os: 'ios', consent: 'ask' })
})
afterEach(resetRuntime)

/**
 * Matches a part of the label, with case. "Disagree" therefore isn't found when looking for "Agree
 * and continue".
 */
const press = (page: HTMLElement, name: string) =>
  [...page.querySelectorAll('button')]
    .find(({ textContent }) => textContent?.includes(name))!
    .click()

describe('the AI consent dialog on iOS', () => {
  it.each([
    { button: 'Agree and continue', agreed: true },
    { button: 'Disagree', agreed: false },
  ])(
    'sets the consent of the whole app to $agreed when "$button" is tapped',
    async ({ button, agreed }) => {
      const { element } = await mountPage(AIConsentDialog)
      // Not awaited yet, because the answer comes only with the tap below. Waiting here would
      // block the test.
      const answer = ensureAiConsent()
      // Gives the dialog a turn to render before its button is looked up.
      await Promise.resolve()
      press(element, button)
      expect(await answer).toBe(agreed)
      expect(hasAiConsent()).toBe(agreed)
      // One tap settles both consents, so the privacy consent must follow the AI consent in either
      // direction.
      expect(getPrivacyConsent()).toBe(agreed)
    },
  )

  it('appears on the top page, and not again on the page below', async () => {
    const below = await mountPage(AIConsentDialog)
    // Mounted second, which makes it the top page. Only this one may show the dialog.
    const top = await mountPage(AIConsentDialog)
    const answer = ensureAiConsent()
    await Promise.resolve()
    press(top.element, 'Agree and continue')
    expect(await answer).toBe(true)
    expect(below.element.querySelector('[role=alertdialog]')).toBeNull()
  })

  it('keeps the space between a link and the word before it', async () => {
    const { element } = await mountPage(AIConsentDialog)
    void ensureAiConsent()
    await Promise.resolve()
    const link = [...element.querySelectorAll('button')].find(
      ({ textContent }) => textContent === 'Privacy Policy',
    )!
    link.textContent = '…' // removes the spaces inside the link, which aren't shown
    expect(link.parentElement!.textContent).toContain(' and ….')
  })

  it('counts as declined if its page is closed', async () => {
    const page = await mountPage(AIConsentDialog)
    const answer = ensureAiConsent()
    // No button is tapped. Closing the page must settle the promise as false, or its caller would
    // wait forever.
    page.unload()
    expect(await answer).toBe(false)
  })
})
