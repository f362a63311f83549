/*
 * Checks the prompt that leads to the membership page, and the context that records why a user
 * came there, along with its counterpart for certificates. Feedback, navigation and the opening of
 * pages are mocked, so a test can read which dialog, toast or address was requested. Before each
 * test the user stands on the chat page, in English, with empty storage, a modal that gets
 * confirmed and a task center that fails. The gate goes on after an answer asynchronously, so
 * tests wait for `settled` before they check what followed.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { setLocalePreference } from '@/locales/translate'
import { showChoiceDialog, showModal, showToast } from '@/runtime/feedback'
import { getTopPage } from '@/runtime/navigation'
import { storage } from '@/runtime/storage'
import { openPage } from '@/services/openPage'
import { mapSong } from '@/services/songMapper'
import { taskService } from '@/services/taskService'
import { buildCertPayUrl, normalizeEvidenceEntryContext } from '../evidence/evidenceEntry'
import {
  appendMembershipContext,
  loadMembershipEntryContext,
  membershipPageUrl,
  normalizeMembershipEntryContext,
  saveMembershipEntryContext,
} from './membershipEntry'
import {
  creditGateText,
  membershipGateText,
  showMembershipGate,
  tierLevelLabel,
} from './membershipGate'

// Vitest moves these calls above the imports, so the gate itself receives the mocks too.
vi.mock('@/runtime/feedback', () => ({
  showChoiceDialog: vi.fn<typeof showChoiceDialog>(),
  showModal: vi.fn<typeof showModal>(),
  showToast: vi.fn<typeof showToast>(),
}))
vi.mock('@/runtime/navigation', () => ({
  getTopPage: vi.fn<typeof getTopPage>(),
}))
vi.mock('@/services/openPage', () => ({ openPage: vi.fn<typeof openPage>() }))

/**
 * The route decides whether the gate believes it is on the membership page, and is also the page
 * that a context reports.
 */
const standOn = (route: string) =>
  vi.mocked(getTopPage).mockReturnValue({ id: 1, route, options: {}, fullPath: route })

beforeEach(() => {
  storage.clear()
  // Without an answer from the task center no unclaimed credits are known, so the gate falls back
  // to the plain modal. The test about unclaimed credits replaces this.
  vi.spyOn(taskService, 'getCenter').mockRejectedValue(new TypeError('fetch failed'))
  setLocalePreference('en')
  standOn('pages/chat/chatdetail')
  // The reset also clears the calls of earlier tests, which the checks for "once" and
  // `mock.calls[0]` rely on.
  vi.mocked(showModal).mockReset().mockResolvedValue({ confirmed: true, text: '' })
  vi.mocked(showToast).mockReset()
  vi.mocked(openPage).mockReset().mockResolvedValue()
})

/**
 * A timer runs only after the promise callbacks already queued, so the steps that follow a mocked
 * answer are done by then.
 */
const settled = () => new Promise((resolve) => setTimeout(resolve))

describe('the prompt for a membership', () => {
  it('opens the membership page, and passes on why', async () => {
    showMembershipGate({ entry: 'chat', trigger: 'draft', targetTierLevel: 3 })
    await settled()
    const url = vi.mocked(openPage).mock.calls[0]![0]
    expect(url).toMatch(
      /^\/pages\/features\/membership\?target_tier_level=3&entry=chat&trigger=draft&/,
    )
    // The context is stored as well as put in the address. `from_page` wasn't given, so it comes
    // from the current route.
    expect(loadMembershipEntryContext()).toMatchObject({
      entry: 'chat',
      from_page: 'pages/chat/chatdetail',
    })
  })

  it('is only a toast on the membership page itself', () => {
    standOn('pages/features/membership')
    showMembershipGate({ text: 'More', entry: 'chat' })
    expect(showToast).toHaveBeenCalledWith('More', { duration: 4000 })
    expect(showModal).not.toHaveBeenCalled()
  })

  it('appears once for two quick taps, and again later', async () => {
    showMembershipGate({ text: 'For members' })
    // The first prompt is still waiting for its answer, so this second call is dropped.
    showMembershipGate({ text: 'For members' })
    expect(showModal).toHaveBeenCalledOnce()
    // The modal's answer has arrived after this, which frees the gate for the third call.
    await settled()
    showMembershipGate({ text: 'For members' })
    expect(showModal).toHaveBeenCalledTimes(2)
  })

  it('opens no page if the caller names no entry', async () => {
    showMembershipGate()
    await settled()
    // The prompt is shown and confirmed, but without an entry it only informs.
    expect(showModal).toHaveBeenCalledOnce()
    expect(openPage).not.toHaveBeenCalled()
  })

  // The first case has a trigger about credits, the second mentions them only in its text ("积分"
  // means credits), and the third is about neither, so its button differs.
  it.each([
    { trigger: 'draft_insufficient_credit', text: 'Dir fehlen 5 Punkte', label: 'Get it' },
    { trigger: 'draft', text: '需要 5 积分', label: 'Get it' },
    { trigger: 'tier_access', text: 'For members', label: 'Go to activate' },
  ])('has the button "$label" for $trigger with "$text"', async ({ trigger, text, label }) => {
    showMembershipGate({ entry: 'chat', trigger, text })
    await settled()
    expect(vi.mocked(showModal).mock.lastCall![0]).toMatchObject({ confirmText: label })
  })

  // The choice is the index of the button, and -1 means that the dialog was dismissed.
  it.each([
    { choice: -1, opens: undefined },
    { choice: 0, opens: '/pages/profile/tasks-center' },
    { choice: 1, opens: '/pages/features/membership' },
  ])('offers unclaimed credits first: choice $choice opens $opens', async ({ choice, opens }) => {
    const card = (reward_type: string, claimable: boolean) => ({
      claimable,
      rewards: [{ reward_type, reward_amount: 55 }],
    })
    // Only claimable credits count: 55 + 55 = 110. The third card can't be claimed and the last
    // gives a badge, so neither adds to the sum.
    const tasks = [card('credit', true), card('credit', true), card('credit', false)]
    vi.mocked(taskService.getCenter).mockResolvedValue({
      status: 20000,
      data: { tasks: [...tasks, card('badge', true)] as never },
    })
    vi.mocked(showChoiceDialog).mockResolvedValue(choice)
    showMembershipGate({ entry: 'chat', trigger: 'omni_insufficient_credit', text: 'Empty' })
    await settled()
    expect(vi.mocked(showChoiceDialog).mock.lastCall![0].message).toContain('earned 110 credits')
    // For -1 no page was opened, so `lastCall` is undefined and the whole expression matches
    // `opens: undefined`. The split drops the query, which isn't the subject here.
    expect(vi.mocked(openPage).mock.lastCall?.[0].split('?')[0]).toBe(opens)
  })

  it('names the tier, and rounds credits down', () => {
    expect(membershipGateText(2, ' Gold ', 'download_wav')).toContain('Gold, ')
    expect(creditGateText(49.7)).toContain('49')
    // Something that isn't a number and a negative amount must lead to the same text.
    expect(creditGateText('none')).toBe(creditGateText(-1))
    // A level may arrive as text: "3" is named like the number 3. Without a level, or with 0, the
    // label is empty.
    expect([null, 0, 1, '3'].map(tierLevelLabel)).toEqual(['', '', 'VIP', 'Annual VIP'])
  })
})

describe('where a user came from', () => {
  it('must be named by a short word in lower case', () => {
    const read = (entry: string) => normalizeMembershipEntryContext({ entry })
    expect(['Chat', '1chat', '', 'a'.repeat(65)].map(read)).toEqual([null, null, null, null])
    expect(read('chat')).toMatchObject({ entry: 'chat', source_page: 'pages/chat/chatdetail' })
  })

  it('is added only to the address of the membership page, and overwrites no parameter', () => {
    const raw = { entry: 'chat', song_id: '12.7', trigger: 'a b' }
    const url = appendMembershipContext('pages/features/membership?entry=own#top', raw)
    // The address already has `entry=own`, so "chat" is not added. The id 12.7 is cut to 12, the
    // space is encoded, and the hash stays at the end.
    expect(url).toMatch(/\?entry=own&trigger=a%20b&.*song_id=12&.*#top$/)
    expect(appendMembershipContext('/pages/mine/index', raw)).toBe('/pages/mine/index')
    // "?" is no valid entry, so the bare path remains and the page can still be opened.
    expect(membershipPageUrl({ entry: '?' })).toBe('/pages/features/membership')
  })

  it('is forgotten after half an hour', () => {
    // The fake clock also drives `Date.now()`, so both the time of storing and the age follow it.
    vi.useFakeTimers()
    saveMembershipEntryContext({ entry: 'chat' })
    // Exactly at the limit the context is still valid; the single ms added below makes it expire.
    vi.advanceTimersByTime(30 * 60_000)
    expect(loadMembershipEntryContext()?.entry).toBe('chat')
    vi.advanceTimersByTime(1)
    expect(loadMembershipEntryContext()).toBeNull()
    vi.useRealTimers()
  })

  it('is always known for certificates, even without an entry', () => {
    // With no page open there is no route to fall back on, so "direct" fills the entry and both
    // pages.
    vi.mocked(getTopPage).mockReturnValue(undefined)
    const context = normalizeEvidenceEntryContext()
    expect(context).toMatchObject({ entry: 'direct', source_page: 'direct', from_page: 'direct' })
    expect(context.trace_id).toMatch(/^evidence_direct_\d+_\w+$/)
    // An entry that is too long is cut to 64 characters here, whereas the membership context
    // rejects it.
    expect(normalizeEvidenceEntryContext({ entry: 'a'.repeat(65) }).entry).toHaveLength(64)
    const url = buildCertPayUrl(mapSong({ id: 5, title: 'A&B' }))
    // The "&" of the title must be encoded, or the rest of it would be read as another parameter.
    expect(url).toMatch(/cert-pay\?song_id=5&song_name=A%26B&is_member=0&entry=direct&/)
  })
})
