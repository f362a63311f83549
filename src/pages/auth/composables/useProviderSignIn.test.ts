// @vitest-environment jsdom
import { afterEach, expect, it, vi } from 'vitest'
import { setPrivacyConsent } from '@/runtime/consent'
import { mountPage, resetRuntime } from '@/runtime/testing'
import type { Entrance } from './useEntrance'
import { useProviderSignIn } from './useProviderSignIn'

/**
 * Hoisted because Vitest moves `vi.mock` above the imports, and its factory needs this object.
 * `logIn` rejects, so no test gets past the carrier's page.
 */
const carrier = vi.hoisted(() => ({
  id: 'univerify',
  preLogIn: vi.fn<() => Promise<void>>(),
  logIn: vi.fn<() => Promise<never>>().mockRejectedValue(new Error('cancelled')),
  closeView: vi.fn<() => void>(),
}))
vi.mock('@/runtime/signin', () => ({ listSignInProviders: async () => [carrier] }))

afterEach(() => {
  resetRuntime()
  // Clears only the recorded calls; the rejecting answer stays for the next case.
  carrier.logIn.mockClear()
})

it.each([
  { meanwhile: 'waits', opened: 1 },
  { meanwhile: 'has not agreed', opened: 0, agreed: false },
  { meanwhile: 'leaves', opened: 0 },
  { meanwhile: 'signs in', opened: 0 },
])(
  'opens the carrier’s page $opened times for a user who $meanwhile, and closes it with the login page',
  async ({ meanwhile, opened, agreed = true }) => {
    setPrivacyConsent(agreed)
    let ready = () => {}
    // `preLogIn` stays pending until `ready()` is called, which leaves a gap for what the user
    // does meanwhile.
    carrier.preLogIn.mockReturnValue(new Promise((resolve) => (ready = resolve)))
    let offered: Promise<void> | undefined
    // The test fills in only `busy`, with a plain object instead of a ref.
    const entrance = { busy: { value: false } } as Entrance
    const page = await mountPage({
      setup() {
        const { offerCarrier } = useProviderSignIn({
          entrance,
          track: () => {},
          pass: () => true,
          showPhoneForm: () => {},
          leave: () => {},
        })
        offered = offerCarrier()
        return () => null
      },
    })
    if (meanwhile === 'leaves') page.hide()
    // A busy entrance stands for another sign-in that began during the preparation.
    entrance.busy.value = meanwhile === 'signs in'
    ready()
    await offered
    expect(carrier.logIn).toHaveBeenCalledTimes(opened)

    // Forgets earlier closings, so that only those after `unload` count: one if the carrier's page
    // was opened, none otherwise.
    carrier.closeView.mockClear()
    page.unload()
    await vi.waitFor(() => expect(carrier.closeView).toHaveBeenCalledTimes(opened))
  },
)
