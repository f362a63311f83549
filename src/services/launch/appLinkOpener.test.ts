/*
 * Checks how links are opened, without a phone: `setUp` gives `createLinkOpener` a fake clock,
 * page stack and navigation. The tests move the clock or change the stack, then look at the
 * returned state and the recorded navigation calls. They cover the choice of the method, repeated
 * links, failures, and links that wait for the app to start.
 */
import { describe, expect, it, vi } from 'vitest'
import { createLinkOpener } from './appLinkOpener'

function setUp(routes = ['pages/index/index']) {
  // The opener reads pages and time through functions, so a test can change `phone.time` after the
  // opener was made.
  const phone = {
    time: 10_000,
    pages: routes.map((route) => ({ route })),
    showFailure: vi.fn<() => void>(),
    navigate: vi.fn<(method: string, url: string) => Promise<void>>(async () => {}),
  }
  const opener = createLinkOpener({
    getPages: () => phone.pages,
    now: () => phone.time,
    showFailure: phone.showFailure,
    navigate: phone.navigate,
  })
  return { phone, opener }
}

const song = 'qova://song/player?id=7'
const songUrl = '/pages/song/detail?id=7'
/**
 * Nine pages, the number from which a link replaces the top page.
 */
const full = Array.from({ length: 9 }, () => 'pages/song/detail')

describe('opening a link', () => {
  it.each([
    { link: song, method: 'navigateTo' },
    { link: song, options: { replace: true }, method: 'redirectTo' },
    { link: song, options: { cold: true }, method: 'reLaunch' },
    { link: song, pages: full, method: 'redirectTo' },
    { link: 'qova://mine', options: { cold: true }, method: 'switchTab' },
  ])('opens $link with $method', async ({ link, options, pages, method }) => {
    const { phone, opener } = setUp(pages)
    expect(await opener.open(link, options)).toBe('opened')
    expect(phone.navigate).toHaveBeenCalledExactlyOnceWith(method, expect.any(String))
  })

  it('opens a link once if it comes twice, but tries again after a failure', async () => {
    const { phone, opener } = setUp()
    await opener.open(song)
    // At 799 the link still counts as a repeat. One more makes 800, which is no longer below the
    // limit, so it is tried again.
    phone.time += 799
    expect(await opener.open(song)).toBe('pending')
    phone.time += 1
    phone.navigate.mockRejectedValueOnce(new Error('navigateTo:fail cancelled'))
    expect(await opener.open(song)).toBe('failed')
    expect(phone.showFailure).toHaveBeenCalledOnce()
    // No time has passed since the failure, so this works only because a failure makes the opener
    // forget the link.
    expect(await opener.open(song)).toBe('opened')
  })
})

describe('a link that comes while the app starts', () => {
  it.each([
    { waited: 60_000, opens: true },
    { waited: 60_001, opens: false },
  ])('is opened after $waited ms: $opens', async ({ waited, opens }) => {
    const { phone, opener } = setUp(['pages/boot/index'])
    expect(await opener.open(song)).toBe('pending')
    expect(phone.navigate).not.toHaveBeenCalled()
    phone.time += waited
    expect(await opener.flush()).toBe(opens)
    expect(phone.navigate.mock.calls).toEqual(opens ? [['reLaunch', songUrl]] : [])
    // The first call empties the slot even if the link was too old, so there is nothing left to
    // open.
    expect(await opener.flush()).toBe(false)
  })
})
