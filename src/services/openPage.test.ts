// @vitest-environment jsdom
import { afterEach, beforeEach, expect, it } from 'vitest'
import { addNavigationInterceptor, getOpenPages, reLaunch } from '@/runtime/navigation'
import { openStage, resetRuntime } from '@/runtime/testing'
import { openPage } from './openPage'

// Each test starts with nine open songs, n=0 from reLaunch and n=1 to 8 on top, so exactly one
// more page fits.
beforeEach(async () => {
  const component = async () => ({ default: { render: () => null } })
  openStage({
    entry: 'song',
    tabs: [],
    pages: ['song', 'person'].map((route) => ({ route, component })),
    defaultTitle: '',
    timeoutMs: 1,
    originMap: {},
    privacyTexts: {},
  })
  await reLaunch('/song?n=0')
  for (let n = 1; n < 9; n++) await openPage(`/song?n=${n}`)
})
afterEach(resetRuntime)

const open = () => getOpenPages().map(({ route, options }) => options.n ?? route)

it('opens up to ten pages on top of each other, and then replaces the top one', async () => {
  await openPage('/song?n=9')
  expect(open()).toHaveLength(10)
  // Neither call is awaited before the other starts, so both find the stack full and share one
  // replacement. Only '9' gives way; '8' must survive.
  const doubleTap = [openPage('/person'), openPage('/person')]
  await Promise.all(doubleTap)
  expect(open()).toEqual(['0', '1', '2', '3', '4', '5', '6', '7', '8', 'person'])
})

it('keeps the open pages if a guard refuses the new one', async () => {
  await openPage('/song?n=9')
  addNavigationInterceptor('navigateTo', (call) => call.cancel())
  // The stack is full here too, so a cancelled call that was taken for a full stack would replace
  // '9' with 'person'.
  await expect(openPage('/person')).rejects.toMatchObject({ cancelled: true })
  expect(open().at(-1)).toBe('9')
})
