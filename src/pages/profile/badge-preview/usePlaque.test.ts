// @vitest-environment jsdom
import { afterEach, beforeEach, expect, it, type MockInstance, vi } from 'vitest'
import { useBadgeWall } from '@/components/badges/useBadgeWall'
import { createChannel, mountPage, resetRuntime } from '@/runtime/testing'
import { badgeService } from '@/services/badgeService'
import { taskService } from '@/services/taskService'
import type { FestivalBadgeHandover } from '@/utils/badges'
import { usePlaque } from './usePlaque'

const ok = <T>(data: T) => ({ status: 20000, data })
/**
 * Leaves out `isSelf`, so by default the previous page doesn't say whose badge it is.
 */
const badge = (facts: Partial<FestivalBadgeHandover> = {}): FestivalBadgeHandover => ({
  series: { code: 'moon', name: 'Moon' },
  level: { code: 'moon_1', level_no: 1, title: 'From the opener', owned: true },
  ...facts,
})
/**
 * Kept to count requests and to let single tests make the server fail.
 */
let read: MockInstance<typeof badgeService.getMine>

/**
 * Opens the plaque as a page with an opener. Without `known` the opener's listener sends nothing
 * back, as if the previous page had no badge to give.
 */
async function open(known?: FestivalBadgeHandover) {
  const [ours, opener] = createChannel()
  ours.on('requestFestivalBadgeData', (receive) => known && receive(known))
  let plaque!: ReturnType<typeof usePlaque>
  const setup = () => {
    plaque = usePlaque(useBadgeWall(() => 0))
    return () => null
  }
  // The composable reads its page and registers hooks, so it has to run inside a mounted page's
  // setup. `plaque` is assigned there, before open() is called.
  await mountPage({ setup }, { opener })
  await plaque.open('moon', 1)
  return plaque
}

beforeEach(() => {
  resetRuntime()
  vi.spyOn(console, 'warn').mockReturnValue()
  vi.spyOn(taskService, 'getCenter').mockResolvedValue(ok({}))
  // Same series and level as the opener's badge but another title, so the shown name tells which
  // source was used.
  const levels = [{ code: 'moon_1', level_no: 1, title: 'From the server', owned: true }]
  read = vi
    .spyOn(badgeService, 'getMine')
    .mockResolvedValue(ok({ is_self: true, series: [{ code: 'moon', name: 'Moon', levels }] }))
})
afterEach(resetRuntime)

// The last column is the number of requests to the server. It is 0 just for the matching badge
// that comes with `isSelf`, since that one is shown without loading.
it.each([
  ['the previous page, if that knows whose it is', badge({ isSelf: true }), 'From the opener', 0],
  ['the server, if the previous page doesn’t know whose it is', badge(), 'From the server', 1],
  [
    'the server, if the previous page sends another badge',
    badge({ series: { code: 'x', name: '' }, isSelf: true }),
    'From the server',
    1,
  ],
  ['the server, if the previous page sends none', undefined, 'From the server', 1],
])('takes the badge from %s', async (_, known, name, requests) => {
  const { shown } = await open(known)
  expect(shown.value?.name).toBe(name)
  expect(read).toHaveBeenCalledTimes(requests)
})

it('shows the badge from the previous page if the server fails, and an error if there is none', async () => {
  // Stays in force for both pages opened below. The first has a spare badge to fall back on, the
  // second has nothing and must report the failure.
  read.mockRejectedValue(new Error('offline'))
  expect((await open(badge())).shown.value?.name).toBe('From the opener')
  const { shown, hasFailed } = await open()
  expect([shown.value, hasFailed.value]).toEqual([undefined, true])
})

it('shows the badge as worn only once the server has accepted it', async () => {
  const plaque = await open()
  // An answer that arrives but carries a refusing status, unlike the rejected promise above.
  const refused = { status: 40000, msg: 'Not now', data: {} } as never
  const equip = vi.spyOn(badgeService, 'equip').mockResolvedValue(refused)
  // The refusal must not escape from wear(), or this await would fail the test.
  await plaque.wear()
  // False and not undefined, because load() compares the level's code with the wall's worn badge,
  // and this wall has none.
  expect(plaque.level.value?.equipped).toBe(false)
  equip.mockResolvedValue(ok({}))
  await plaque.wear()
  expect(plaque.level.value?.equipped).toBe(true)
})
