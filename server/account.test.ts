/*
 * Checks the rules for accounts by calling the local server directly, without a browser: codes,
 * passwords, changes of phone, e-mail and nickname, and deletion. Every test gets a new server and
 * caller, and moves the server's clock by changing now, so that limits of minutes or months pass
 * at once. Codes are read back with lastCode, which has to follow the request that sent the code.
 */
import { beforeEach, describe, expect, it } from 'vitest'
import { createLocalServer, type LocalServer } from './app'
import { demoAccount } from './seed/people'
import { Caller, lastCode } from './testing'

const phone = { phone: '13912345678', country_code: '86' }
const MINUTE = 60_000

let now: number
let server: LocalServer
let caller: Caller

beforeEach(() => {
  now = Date.now()
  // The clock is a function that reads now at each call. Passing the number itself would leave the
  // server at the time of its creation.
  server = createLocalServer({ log: () => {}, now: () => now, checkSignatures: false })
  caller = new Caller(server)
})

/**
 * Leaves the token in caller, so that later calls are made as the demo account.
 */
async function logIn() {
  const { email, password } = demoAccount
  const reply = await caller.post('/v1/auth/login', { account: email, password })
  caller.token = reply.data.token
}

/**
 * Always differs from the given code: "000000" gives "111111", and anything else gives "000000".
 */
const wrong = (code: string) => (code === '000000' ? '111111' : '000000')

it('gives each phone an account of its own when the carrier signs it in', async () => {
  const ids = new Set<number>()
  for (let phones = 1; phones <= 40; phones++) {
    const login = { openid: `simulated-${phones}`, access_token: 'simulated-token' }
    ids.add((await caller.post('/v1/auth/univerify-login', login)).data.user.id)
    // A set ignores duplicates. If the seventh phone got the account of an earlier one, the size
    // would stay at 6 and fail here.
    expect(ids.size).toBe(phones)
  }
})

describe('a code by SMS', () => {
  it('creates an account the first time, signs in to it the next time, and works only once', async () => {
    await caller.post('/v1/auth/send-code', phone)
    const first = await caller.post('/v1/auth/login-code', {
      ...phone,
      code: await lastCode(server),
    })
    expect(first.data).toMatchObject({ is_new_user: true, token: expect.any(String) })

    // Without this minute the second request would be refused as too early, and there would be no
    // new code.
    now += MINUTE
    await caller.post('/v1/auth/send-code', phone)
    const code = await lastCode(server)
    const second = await caller.post('/v1/auth/login-code', { ...phone, code })
    expect(second.data).toMatchObject({ is_new_user: false, user: { id: first.data.user.id } })

    // No time has passed since the code was accepted, so it is refused for having been used, not
    // for its age.
    const reused = await caller.post('/v1/auth/login-code', { ...phone, code })
    expect(reused.errorKey).toBe('INVALID_PHONE_CODE')
  })

  it('can be requested again after a minute, not sooner', async () => {
    await caller.post('/v1/auth/send-code', phone)
    expect((await caller.post('/v1/auth/send-code', phone)).errorKey).toBe('PHONE_RATE_LIMITED')
    // Exactly a minute is enough: the limit ends at 60,000 ms, not after it.
    now += MINUTE
    expect((await caller.post('/v1/auth/send-code', phone)).status).toBe(20000)
  })

  it('expires after ten minutes', async () => {
    await caller.post('/v1/auth/send-code', phone)
    const code = await lastCode(server)
    // At exactly ten minutes the code no longer counts.
    now += 10 * MINUTE
    const late = await caller.post('/v1/auth/login-code', { ...phone, code })
    expect(late.errorKey).toBe('INVALID_PHONE_CODE')
  })

  it('is locked after five wrong tries: then even the right code is refused', async () => {
    await caller.post('/v1/auth/send-code', phone)
    const code = await lastCode(server)
    for (let attempt = 0; attempt < 5; attempt++) {
      await caller.post('/v1/auth/login-code', { ...phone, code: wrong(code) })
    }
    // The sixth try has the right code, and the key differs from that of a wrong or expired one.
    // This shows that the lock is checked before the code is accepted.
    const right = await caller.post('/v1/auth/login-code', { ...phone, code })
    expect(right).toMatchObject({ errorKey: 'CODE_LOCKED' })
  })
})

describe('logging in with a password', () => {
  const login = (account: string, password: string) =>
    caller.post('/v1/auth/login', { account, password, country_code: '86' })

  // An undefined key stands for success. The token is checked against it, so a reply has either a
  // token or an error key, never both.
  it.each([
    [demoAccount.email, demoAccount.password, undefined],
    [demoAccount.phone, demoAccount.password, undefined],
    [demoAccount.email, 'something else', 'WRONG_PASSWORD'],
    ['nobody@qova.example', 'something', 'EMAIL_NOT_FOUND'],
    ['13800001112', 'something', 'PASSWORD_NOT_SET'],
  ])('as %s with "%s" returns the error key %s', async (account, password, errorKey) => {
    const reply = await login(account, password)
    expect(reply.errorKey).toBe(errorKey)
    expect(Boolean(reply.data?.token)).toBe(!errorKey)
  })

  it('is locked for ten minutes after five wrong tries', async () => {
    // The tries run one after the other, so all five have been counted before the right password
    // is tried.
    for (let attempt = 0; attempt < 5; attempt++) await login(demoAccount.email, 'wrong one')
    expect((await login(demoAccount.email, demoAccount.password)).errorKey).toBe('LOGIN_LOCKED')
    now += 10 * MINUTE
    expect((await login(demoAccount.email, demoAccount.password)).status).toBe(20000)
  })
})

describe('changing the phone number', () => {
  beforeEach(logIn)

  // Goes through the steps before the confirmation: a code to the old number, a ticket in return
  // for it, and a code to the new number. The result holds the ticket but not the last code, which
  // the caller must fetch before another code is sent.
  async function askForNewNumber() {
    await caller.post('/v1/auth/phone-change/send-old-code')
    const proof = await caller.post('/v1/auth/phone-change/verify-old', {
      code: await lastCode(server),
    })
    const change = { ...phone, ticket: proof.data.ticket }
    await caller.post('/v1/auth/phone-change/send-new-code', change)
    return change
  }

  it('needs a code from the old number and one from the new, and is possible once a month', async () => {
    const change = await askForNewNumber()
    const done = await caller.post('/v1/auth/phone-change/confirm', {
      ...change,
      code: await lastCode(server),
    })
    // The mask keeps the first three and the last four digits of 13912345678.
    expect(done.data.phone_mask).toBe('139****5678')
    expect((await caller.get('/v1/auth/me')).data.user.phone).toBe(phone.phone)

    const again = await caller.post('/v1/auth/phone-change/send-old-code')
    expect(again).toMatchObject({ http: 400, errorKey: 'PHONE_CHANGE_LIMITED' })
    expect((await caller.get('/v1/auth/phone-change')).data.can_change).toBe(false)
  })

  it('is refused if somebody else has taken the new number meanwhile', async () => {
    // The parts are evaluated in order, so lastCode runs after the new number's code was sent. It
    // must be read here, because the next send-code brings a newer one.
    const change = { ...(await askForNewNumber()), code: await lastCode(server) }
    await caller.post('/v1/auth/send-code', phone)
    await caller.post('/v1/auth/login-code', { ...phone, code: await lastCode(server) })
    const reply = await caller.post('/v1/auth/phone-change/confirm', change)
    expect(reply).toMatchObject({ http: 409, errorKey: 'PHONE_CHANGE_CONFLICT' })
  })

  // The user is logged in, but the request carries no ticket.
  it('is refused with a 4xx answer if the old number was not verified', async () => {
    const reply = await caller.post('/v1/auth/phone-change/send-new-code', phone)
    expect(reply).toMatchObject({ http: 400, errorKey: 'INVALID_PHONE_TICKET' })
  })
})

it('an e-mail address can be changed once per calendar day in Beijing', async () => {
  // Half an hour before midnight in Beijing. The 30 minutes added below reach 00:00 of the next
  // day there, while in UTC the time goes from 15:30 to 16:00 on the same date. A limit of 24
  // hours or by UTC days would fail the last check.
  now = Date.parse('2026-03-04T23:30:00+08:00')
  await logIn()
  // Returns the new address, or the error key if sending the code was refused, so one comparison
  // covers both cases.
  const change = async (email: string) => {
    const sent = await caller.post('/v1/auth/email/send-code', { email })
    if (sent.errorKey) return sent.errorKey
    const bound = await caller.post('/v1/auth/email/bind', { email, code: await lastCode(server) })
    return bound.data.email
  }
  expect(await change('one@qova.example')).toBe('one@qova.example')
  expect(await change('two@qova.example')).toBe('EMAIL_CHANGE_LIMITED')
  now += 30 * MINUTE
  expect(await change('two@qova.example')).toBe('two@qova.example')
})

it('a nickname can be changed three times in thirty days, and a refusal says when it can be changed again', async () => {
  await logIn() // the demo account has already changed its name twice
  const rename = (nickname: string) => caller.post('/v1/auth/update', { nickname })
  expect((await rename('Noor H')).data.user.nickname).toBe('Noor H')
  const refused = await rename('Noor')
  expect(refused).toMatchObject({
    http: 400,
    errorKey: 'NICKNAME_CHANGE_LIMITED',
    data: { used_changes: 3, remaining_changes: 0, can_change: false },
  })
  // The time comes without a zone and is read as Beijing time: "2026-03-05 08:00:00" becomes
  // "2026-03-05T08:00:00+08:00". The extra second makes up for fractions that the text doesn't
  // show.
  now = Date.parse(`${refused.data.next_change_at.replace(' ', 'T')}+08:00`) + 1000
  expect((await rename('Noor')).status).toBe(20000)
})

it('deleting an account hides its songs, and blocks its phone number for half a year', async () => {
  await logIn()
  const { id } = (await caller.get('/v1/auth/me')).data
  const shown = async () =>
    (await caller.get(`/v1/songs?user_id=${id}`, { token: '' })).data.list.length
  // There must be songs at first, or the 0 after the deletion would prove nothing.
  expect(await shown()).toBeGreaterThan(0)
  await caller.post('/v1/auth/delete-account')
  expect(await shown()).toBe(0)

  const own = { phone: demoAccount.phone, country_code: '86' }
  // The reply to send-code is ignored, so the error key checked below is that of the login.
  const comeBack = async () => {
    await caller.post('/v1/auth/send-code', own)
    return caller.post('/v1/auth/login-code', { ...own, code: await lastCode(server) })
  }
  expect((await comeBack()).errorKey).toBe('PHONE_RESTS')
  // No six calendar months in a row are longer than 184 days (July to December), so the block is
  // over whatever the date of the test.
  now += 184 * 24 * 60 * MINUTE
  expect((await comeBack()).data).toMatchObject({ is_new_user: true })
})
