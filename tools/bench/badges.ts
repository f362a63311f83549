/**
 * Measures the main thread's work while medals are built, and while they turn. The drawing itself is left out: phones
 * have a graphics chip for it, but this browser does it on the processor.
 */
import type { Browser } from 'playwright-core'
import { openPage, shows, visible } from '../../e2e/screen'
import { frameRow, workOfFrames } from './frames'
import { heapRow } from './memory'
import { openPhone, type Phone, signIn, withPlainHeap } from './phone'
import type { Row } from './table'

const SERIES = ['milestone_plays', 'milestone_evidence']
/**
 * In ms: how long the turning medal is traced.
 */
const TURNING = 5_000
/** Time in ms that a user looks at the wall before each tap. */
const RESTING = 1_000
const VISITS = 20
const WARM_UP = 3

/**
 * Runs inside the page, before the app's own scripts, so it can use nothing from this module. Only
 * the three calls that draw are emptied; the app's other WebGL calls still run and count as work.
 */
function leaveOutDrawing(): void {
  const { prototype } = WebGL2RenderingContext
  prototype.drawArrays = prototype.drawElements = prototype.clear = () => {}
}

async function openSignedIn(phone: Phone, address: string): Promise<void> {
  await signIn(phone, address)
  await phone.page.goto(`${address}/?consent=given&os=android`)
  await shows(phone.page, 'Create')
}

async function openMedal({ page }: Phone, series: string): Promise<void> {
  await openPage(page, `/pages/profile/badge-detail?series=${series}`)
  // The medal counts as there once its canvas is fully opaque, so a trace around this function
  // covers the building as well as the opening of the page.
  await visible(page, '.plays-badge-3d__canvas[style*="opacity: 1"]').waitFor()
}

const measureMedals = async (browser: Browser, address: string): Promise<Row[]> => {
  const phone = await openPhone(browser)
  // Has to come before the first address is opened, because an init script reaches only documents
  // that load after it.
  await phone.page.addInitScript(leaveOutDrawing)
  await openSignedIn(phone, address)
  await openPage(phone.page, '/pages/profile/badges')
  const rows: Row[] = []
  for (const series of SERIES) {
    await phone.page.waitForTimeout(RESTING)
    const events = await phone.trace(() => openMedal(phone, series))
    rows.push(frameRow(`From the tap to the medal: ${series}`, workOfFrames(events)))
    await phone.page.goBack()
  }
  // Opened outside the trace, so that building the medal doesn't mix with the frames in which it
  // turns.
  await openMedal(phone, SERIES[0]!)
  const frames = workOfFrames(await phone.trace(() => phone.page.waitForTimeout(TURNING)))
  const middle = frames.toSorted((a, b) => a - b)[Math.floor(frames.length / 2)] ?? 0
  rows.push({
    what: 'A medal that turns: work of a frame',
    goal: '≤ 4 ms',
    result: `${middle.toFixed(1)} ms`,
    isMet: middle <= 4,
  })
  await phone.close()
  return rows
}

const measureVisits = (address: string): Promise<Row> =>
  withPlainHeap(async (browser) => {
    const phone = await openPhone(browser, 1)
    await openSignedIn(phone, address)
    const visit = async (times: number) => {
      for (let count = 0; count < times; count++) {
        // Takes the two series in turn, so 20 visits open each medal 10 times.
        await openMedal(phone, SERIES[count % SERIES.length]!)
        await phone.page.goBack()
        await shows(phone.page, 'Create')
      }
    }
    // The first visits load what stays for good. Without them, that would count as growth between
    // the two readings.
    await visit(WARM_UP)
    const before = await phone.heap()
    await visit(VISITS)
    const after = await phone.heap()
    await phone.close()
    return heapRow(`Heap after ${VISITS} medals`, before, after)
  })

export async function measureBadges(browser: Browser, address: string): Promise<Row[]> {
  // One after the other, so that the two browsers don't share the processor while frames are
  // measured.
  return [...(await measureMedals(browser, address)), await measureVisits(address)]
}
