/**
 * Loses the answer to every request with which the app changes something on the server. What the user wanted must be
 * done once, at the latest after the next tap, and the user must be told so.
 *
 * For a new request, add a line to `lostAnswers/actions.ts`.
 */
import { setTimeout as wait } from 'node:timers/promises'
import { afterAll, beforeEach, expect, it, vi } from 'vitest'
import '@/composables/works/workMarks' // declares events
import { useAuth } from '@/composables/useAuth'
import { useVerificationCode } from '@/composables/useVerificationCode'
import { translate } from '@/locales/translate'
import { toast } from '@/runtime/feedback/messages'
import { setOriginMap } from '@/runtime/http'
import { accountBindingService } from '@/services/accountBindingService'
import { authService } from '@/services/authService'
import { unwrap } from '@/services/base/unwrap'
import { minorModeService } from '@/services/minorModeService'
import { lastCode } from './testing'
import { actions, type Action, sure } from './lostAnswers/actions'
import { findChanges } from './lostAnswers/findChanges'
import {
  closePage,
  line,
  look,
  onPage,
  open,
  seen,
  server,
  type LineKind,
} from './lostAnswers/stage'

// Gives the app a DOM. The test itself runs in Node, because of the server.
const screen = await vi.hoisted(async () => {
  const { builtinEnvironments } = await import('vitest/runtime')
  return builtinEnvironments.jsdom.setup(globalThis, {})
})
afterAll(() => screen.teardown(globalThis))

vi.mock('@/runtime/network', async (load) => ({
  ...(await load<typeof import('@/runtime/network')>()),
  nextConnection: async () => true,
}))
vi.mock('@/utils/clickThrottle', () => ({ clickThrottle: async () => {} }))

const told = () => toast.value?.text

async function run(action: Action, kind: LineKind) {
  await open(kind)
  const tap = await action()
  line.isWatched = true
  if (kind === 'breaks down') await Promise.resolve(tap()).catch(() => {})
  await wait(5) // nobody taps faster
  line.isDown = false
  toast.value = undefined
  expect(await tap()).not.toBe(false)
  line.isWatched = false
  closePage()
  expect(line.lostAt).not.toBe('')
  return { told: told(), seen: await seen() }
}

beforeEach(() => {
  setOriginMap({ 'https://api.qova.example': 'http://localhost' })
  for (const level of ['info', 'warn', 'error'] as const) vi.spyOn(console, level).mockReturnValue()
})

it.each(Object.entries(actions))('%s', async (_, action) => {
  const wanted = await run(action, 'whole')
  for (const kind of ['loses an answer', 'breaks down'] as const) {
    expect(await run(action, kind), `on a line that ${kind}`).toEqual(wanted)
  }
})

/** Requests that change nothing, although they are POSTs, or only get a new address or token. */
const asking = new Set([
  'checkAppUpdate',
  'evidenceApi.previewEvidenceBatch',
  'getOpenInBrowserToken',
  'getSecureDownloadUrl',
  'invoiceApi.generateDownloadToken',
  'minorModeService.status',
  'preCheck',
  'requestLogCredentials',
  'resolveAdSlots',
  'restoreSessionFromOpenToken',
  'socialService.getFollowStatus',
  'socialService.getLikeStatus',
  'songService.authorizeLocalVideo',
  'songService.getBasicInfoBatch',
  'songService.getBatchRanking',
  'songService.getSongItemByFields',
  'userVoicesApi.poll',
  'wechatNoteService.create',
  'wechatNoteService.read',
])

/** Reports that the app sends by itself. Without an answer they are sent again later, or don't matter. */
const reporting = new Set([
  'badgeCelebrationApi.acknowledge',
  'campaignService.touch',
  'notificationBadgeApi.reportPushClick',
  'playlistService.incrementPlayCount',
  'registerEffectiveShare',
  'reportDownloadResult',
  'sendAttributionEvent',
  'songService.incrementPlayCount',
  'songService.incrementPlayEndCount',
  'songService.incrementShareCount',
  'songService.triggerFestivalShare',
  'syncDeviceIdentity',
  'taskService.closeSession',
  'taskService.heartbeat',
  'trackLaunchConversions',
  'userService.bindDevice',
  'welcomeGiftService.sync',
  'welcomeGiftService.touch',
])

/** Requests with tests of their own. */
const tested = {
  'lostAnswers.test.ts': ['authService.deleteAccount', 'endLeftSessions', 'endSession'],
  'conversation.test.ts': ['resolveMelodyReference'],
  'useSongJob.test.ts': [
    'songService.dispatchMusicTranscription',
    'songService.dispatchStem',
    'songService.generateMidi',
  ],
  'payments.test.ts': [
    'createGooglePlayOrder',
    'evidenceApi.createEvidence',
    'evidenceApi.createEvidenceBatch',
    'paymentService.createOrder',
    'paymentService.verifyAppleReceipt',
    'verifyGooglePlayPurchase',
  ],
}

interface CodeUse {
  /** Asks for a code. */
  send: () => Promise<unknown>
  /** Sends the form with the code. */
  use: (code: string) => Promise<unknown>
}

const newPhone = { phone: '13900005555', country_code: '86' }
const device_key = { type: 'local_install_id', key: 'one' } as const

/** Requests for codes, with the form that uses up the code. */
const codes: Record<string, () => CodeUse | Promise<CodeUse>> = {
  'accountBindingService.sendOldPhoneCode, accountBindingService.verifyOldPhone': () => ({
    send: accountBindingService.sendOldPhoneCode,
    use: accountBindingService.verifyOldPhone,
  }),
  'authService.sendCode, authService.loginByCode': () => ({
    send: sure(() => authService.sendCode(newPhone)),
    use: (code) => sure(() => authService.loginByCode({ ...newPhone, code, password: '' }))(),
  }),
  'authService.sendPasswordCode, authService.setPassword': () => ({
    send: sure(authService.sendPasswordCode),
    use: (code) => sure(() => authService.setPassword({ code, password: 'long enough' }))(),
  }),
  'minorModeService.sendCode, minorModeService.resetPassword': async () => {
    const body = { ...newPhone, device_key }
    unwrap(await minorModeService.sendCode({ ...body, purpose: 'enable' }))
    const code = await lastCode(server)
    const platform = 'android'
    unwrap(await minorModeService.enable({ ...body, code, password: '1234', platform }))
    line.clock += 61_000
    return {
      send: sure(() => minorModeService.sendCode({ ...body, purpose: 'reset_password' })),
      use: (given) =>
        sure(() =>
          minorModeService.resetPassword({ ...body, code: given, new_password: '4321' }),
        )(),
    }
  },
}

it.each(Object.entries(codes))(
  'takes a code that arrives without an answer, and says when it is used up: %s',
  async (_, prepare) => {
    await open('loses an answer')
    const { send, use } = await prepare()
    const form = await onPage(() =>
      useVerificationCode({
        request: async () => void (await send()),
        fallbackKey: 'common.failed',
      }),
    )
    line.isWatched = true
    await form.send()
    form.code.value = await lastCode(server)
    expect([line.lostAt, form.isComplete.value]).toEqual([expect.stringMatching(/./), true])

    line.lostAt = ''
    const submit = () => use(form.code.value).then(() => undefined, form.explainRefusal)
    expect([await submit(), line.lostAt]).toEqual([undefined, expect.stringMatching(/./)])
    expect(await submit()).toBe(translate('auth.login.code_used_up'))
  },
)

it('deletes an account, and knows it by the end of the session', async () => {
  await open('breaks down')
  line.isWatched = true
  await expect(authService.deleteAccount()).rejects.toThrow()
  line.isDown = false
  await authService.deleteAccount()
  expect((await look.get('/v1/auth/me')).http).toBe(401)
})

it('ends the session of a user who has signed out, at the latest when the app starts again', async () => {
  await open('breaks down')
  line.isWatched = true
  useAuth().logout({ reportServer: true })
  await vi.waitFor(() => expect(line.isDown).toBe(true))
  line.isDown = false
  await authService.endLeftSessions()
  expect((await look.get('/v1/auth/me')).http).toBe(401)
})

it('knows every request that changes something', () => {
  const known = [
    ...Object.keys(actions),
    ...Object.keys(codes).flatMap((names) => names.split(', ')),
    ...asking,
    ...reporting,
    ...Object.values(tested).flat(),
  ]
  expect(findChanges().toSorted()).toEqual(known.toSorted())
})
