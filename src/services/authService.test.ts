/*
 * Runs the account service against made-up server answers. `get` and `post` take the place of
 * apiClient's methods, while storage, consent and language are the real modules. A test sets an
 * answer, calls the service, and then looks at what was returned, sent, stored or reported. The
 * real modules keep their state from one test to the next, so the first beforeEach resets them,
 * and tests rely on that start, for example on English as the language.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { effectiveLocale, localePreference, setLocalePreference } from '@/locales/translate'
import { setPrivacyConsent } from '@/runtime/consent'
import { getPushClientId } from '@/runtime/push'
import { storage } from '@/runtime/storage'
import { onSignInConversion, type SignInConversion } from './auth/signInReports'
import { authService } from './authService'
import { apiClient } from './base/apiClient'
import { logservClient } from './logserv'

vi.mock('@/runtime/push', () => ({ getPushClientId: vi.fn<typeof getPushClientId>() }))

/**
 * The status inside the body decides, not an HTTP status: 20000 counts as a success, while the
 * tests use values such as 40000 and 50000 for refusals.
 */
const success = (data: unknown) => ({ status: 20000, data })

type Call = (url: string, data?: Record<string, unknown>) => Promise<unknown>
const get = vi.fn<Call>()
const post = vi.fn<Call>()

beforeEach(() => {
  storage.clear()
  setPrivacyConsent(true)
  setLocalePreference('en')
  get.mockReset()
  post.mockReset()
  // Set anew for each test, because one test below leaves a promise here that never settles.
  vi.mocked(getPushClientId).mockResolvedValue('')
  vi.spyOn(apiClient, 'get').mockImplementation(get as typeof apiClient.get)
  vi.spyOn(apiClient, 'post').mockImplementation(post as typeof apiClient.post)
})

describe('signing in', () => {
  const conversions: SignInConversion[] = []
  beforeEach(() => {
    conversions.length = 0
    // Vitest runs a function returned from beforeEach as clean-up after the test, so the result is
    // passed on. `void` drops the new length that push returns.
    return onSignInConversion((conversion) => void conversions.push(conversion))
  })
  const phone = { phone: '13800000000', country_code: '86', code: '123456', password: '' }

  it('stores the token, and reports a login for this day and a registration to advertising', async () => {
    // Months count from 0, so this is 5 March 2026, the day at the end of the login's event id.
    // The registration's id carries no day.
    vi.useFakeTimers({ now: new Date(2026, 2, 5, 9) })
    post.mockResolvedValue(success({ token: 't', user: { uid: '42' }, is_new_user: true }))
    await authService.loginByCode(phone)
    // The real clock returns before the expectations, so a failed one can't leave fake timers to
    // later tests.
    vi.useRealTimers()
    expect(authService.getToken()).toBe('t')
    expect(storage.get('log_user_id')).toBe('42')
    expect(conversions.map(({ eventId, userId }) => [eventId, userId])).toEqual([
      ['login:user:42:2026-03-05', 42],
      ['register:user:42', 42],
    ])
  })

  it('credits the shared song that brought a new user', async () => {
    // The same answer comes back twice, without `is_new_user`. What differs is that `register`
    // passes `isNewUser` as true to `signIn` and `loginByCode` leaves it false, so exactly one
    // share event is expected.
    const track = vi.spyOn(logservClient, 'track').mockReturnValue()
    const shared = { root_share_id: 's', expires_at: Date.now() + 1000 }
    storage.set('qova_wechat_share_source_v1', JSON.stringify(shared))
    post.mockResolvedValue(success({ token: 't', user: { id: 42 } }))
    await authService.register(phone)
    await authService.loginByCode(phone) // not a new user
    expect(track.mock.calls.filter(([event]) => event.startsWith('share'))).toEqual([
      ['share_registration_success', expect.objectContaining({ user_id: 42, root_share_id: 's' })],
    ])
  })

  // `signIn` stores a token if the status is a success and a token is present. Each row breaks one
  // of these conditions: the first lacks the token, the second has one but is refused.
  it.each([
    { answer: success({ user: { id: 42 } }) }, // a success without a token
    { answer: { status: 40000, msg: 'Wrong code', data: { token: 't' } } },
  ])('stores nothing after $answer', async ({ answer }) => {
    post.mockResolvedValue(answer)
    expect(await authService.loginByCode(phone)).toBe(answer)
    expect(authService.isAuthenticated()).toBe(false)
    expect(conversions).toEqual([])
  })

  it.each([
    { consent: true, told: { privacy_agreed: true, install_id: expect.any(String) } },
    { consent: false, told: { privacy_agreed: false } },
  ])('works without the push service; consent: $consent', async ({ consent, told }) => {
    vi.useFakeTimers()
    vi.spyOn(console, 'warn').mockReturnValue()
    // A push service that never answers. The sign-in can't be awaited here, as it goes on only
    // when the fake clock is moved.
    vi.mocked(getPushClientId).mockReturnValue(new Promise(() => {}))
    setPrivacyConsent(consent)
    post.mockResolvedValue(success({}))
    void authService.loginByCode(phone)
    // `loginByCode` loads its context with a dynamic import, which the fake clock doesn't drive.
    // It has to finish first, or the 5000 ms could pass before the sign-in starts to wait.
    await vi.dynamicImportSettled()
    await vi.advanceTimersByTimeAsync(5000)
    vi.useRealTimers()
    // The source fields are taken out so that the rest can be compared exactly. Without consent,
    // an `install_id` in the body would therefore fail the test.
    const { source_type: _type, source_data: _data, ...sent } = post.mock.calls[0]![1]!
    expect(sent).toEqual({ ...phone, ...told })
  })

  it('sends where the user came from, and leaves an unreadable source unchanged', async () => {
    post.mockResolvedValue(success({}))
    storage.set('app_source_data', '{"campaign":"spring","share_source_page":"song_share"}')
    await authService.login({ account: 'a@b.example', password: 'secret' })
    // This is valid JSON but a list, not an object with named fields, so nothing can be merged
    // into it and the string is sent as it is.
    storage.set('app_source_data', '[1]')
    await authService.login({ account: 'a@b.example', password: 'secret' })
    const [first, second] = post.mock.calls.map(([, body]) => body!.source_data as string)
    expect(JSON.parse(first!)).toEqual({
      campaign: 'spring',
      locale_profile: expect.objectContaining({ preferred_language: 'en' }),
    })
    expect(second).toBe('[1]')
  })
})

describe('the current user', () => {
  // `meanwhile` runs after the request has begun and before its answer arrives, which lets a test
  // change the token or language in between.
  const load = async (answer: unknown, meanwhile = () => {}) => {
    authService.saveToken('t')
    get.mockImplementation(async () => {
      meanwhile()
      return answer
    })
    return authService.getCurrentUser()
  }

  // `headimg` is used as no earlier avatar field is filled, and the nickname comes from the
  // profile as the record has none. The country becomes upper case, the old time zone name its
  // current one, and " pt-BR " is trimmed and reduced to "pt".
  it('has one spelling for each field, and sets the app’s language', async () => {
    const user = await load(
      success({
        user: {
          id: 42,
          headimg: 'me.png',
          profile: { nickname: 'Mo' },
          locale_country: 'de',
          timezone: 'Asia/Calcutta',
          preferred_language: ' pt-BR ',
        },
      }),
    )
    expect(user).toMatchObject({
      avatar: 'me.png',
      nickname: 'Mo',
      locale_country: 'DE',
      timezone: 'Asia/Kolkata',
      preferred_language: 'pt',
    })
    expect(effectiveLocale.value).toBe('pt')
    expect(storage.get('log_user_id')).toBe('42')
  })

  // Checks the preference and not the effective language, since "system" stands for whatever the
  // device uses. The 40 letters name no language, and "en" is also the starting value.
  it.each([
    ['SYSTEM', 'system'],
    ['x'.repeat(40), 'en'],
  ])('with the language "%s" sets the app to "%s"', async (preferred_language, preference) => {
    await load(success({ id: 1, preferred_language }))
    expect(localePreference.value).toBe(preference)
  })

  it('is null after a refusal, and if somebody else has signed in meanwhile', async () => {
    expect(await load({ status: 50000, msg: 'Busy', data: null })).toBeNull()
    const user = success({ id: 1, preferred_language: 'ja' })
    expect(await load(user, () => authService.saveToken('other'))).toBeNull()
    expect(effectiveLocale.value).toBe('en')
  })

  it('doesn’t bring back a language that the user is just replacing', async () => {
    post.mockResolvedValue(success(null))
    let saved: Promise<void> | undefined
    const user = success({ id: 1, preferred_language: 'ja' })
    // The save starts while the user is still loading, so the "ja" in the answer is older than the
    // choice of "fr". The promise is kept to be awaited below.
    await load(user, () => void (saved = authService.savePreferredLanguage('fr')))
    await saved
    expect(effectiveLocale.value).toBe('fr')
  })
})

it('saves chosen languages one after another, even if one fails', async () => {
  authService.saveToken('t')
  post.mockResolvedValueOnce({ status: 50000 }).mockResolvedValue(success(null))
  // All three saves start without waiting for each other. The first gets the 50000 and rejects for
  // its own caller, yet "fr" and "de" are still sent in order, and the last choice stays.
  const saves = ['ja', 'fr', 'de'].map((locale) => authService.savePreferredLanguage(locale))
  await expect(saves[0]).rejects.toThrow('Account language update failed')
  await Promise.all(saves.slice(1))
  expect(post.mock.calls.map(([, body]) => body!.preferred_language)).toEqual(['ja', 'fr', 'de'])
  expect(effectiveLocale.value).toBe('de')
})

it('reports a sign-out with the old token, even if it is cleared at once', async () => {
  // `Call` describes just a URL and a body, so this spy is used to reach the third argument with
  // the headers. `endSession` takes the token as an argument before its first wait, so clearing it
  // right after `logout` doesn't change the header.
  const request = vi.spyOn(apiClient, 'post').mockResolvedValue({ status: 20000, data: null })
  authService.saveToken('old')
  const reported = authService.logout()
  authService.clearToken()
  await reported
  expect(request.mock.lastCall![2]).toMatchObject({ header: { Authorization: 'Bearer old' } })
})

describe('the token for the browser', () => {
  it.each([
    { answer: success({ token: 'open' }), outcome: 'open' },
    { answer: success({}), outcome: null },
    { answer: { status: 429 }, outcome: expect.stringContaining('频繁') },
    { answer: { status: 401 }, outcome: expect.stringContaining('登录') },
    { failure: { status: 401, message: 'Log in' }, outcome: expect.stringContaining('登录') },
    { failure: { status: 500, message: 'Busy' }, outcome: null },
  ])('is $outcome after $answer$failure', async ({ answer, failure, outcome }) => {
    if (failure) post.mockRejectedValue(failure)
    else post.mockResolvedValue(answer)
    // Turns a rejection into its message, so that one column can hold a token, null or an error
    // text. A 401 gives the same text whether it is answered or thrown, while a thrown 500 ends in
    // null.
    const asked = authService.getOpenInBrowserToken(7).catch((error: Error) => error.message)
    expect(await asked).toEqual(outcome)
  })

  it('restores a session, unless the token is too short', async () => {
    expect(await authService.restoreSessionFromOpenToken('short')).toBe(false)
    // Has to come before the second call, which does post. "short" has 5 characters and is turned
    // down without asking the server; "long-enough" has 11.
    expect(post).not.toHaveBeenCalled()
    post.mockResolvedValue(success({ token: 'restored', user: { id: 3 } }))
    expect(await authService.restoreSessionFromOpenToken('long-enough')).toBe(true)
    expect(authService.getToken()).toBe('restored')
  })
})
