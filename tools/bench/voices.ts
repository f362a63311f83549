/** Measures the voice studio: recording, dragging a clip, and the memory that visits leave behind. */
import type { Browser } from 'playwright-core'
import { openPage, visible } from '../../e2e/screen'
import { launchBrowser } from '../browser'
import { frameRow, middleRun, type Motion, motionRow, readMotion, workOfFrames } from './frames'
import { measureVisits } from './memory'
import { middleOf, openHome, openPhone, type Phone, signIn, swipe } from './phone'
import type { Row } from './table'

const STUDIO = '/pages/profile/voice-manager'
const RUNS = 3
/**
 * How long each recording is traced, in ms.
 */
const LISTENING = 4_000

async function openStudio(browser: Browser, address: string, query: string): Promise<Phone> {
  const phone = await openPhone(browser)
  await signIn(phone, address)
  await openHome(phone, address)
  await openPage(phone.page, `${STUDIO}${query}`)
  return phone
}

async function measureRecording(address: string): Promise<Row> {
  // Needs a browser of its own, because these options count only at launch. They replace the
  // microphone with a made-up signal and grant access to it without a prompt.
  const browser = await launchBrowser(
    '--use-fake-device-for-media-stream',
    '--use-fake-ui-for-media-stream',
  )
  const runs: Motion[] = []
  try {
    for (let run = 0; run < RUNS; run++) {
      const phone = await openStudio(browser, address, '?view=create')
      await phone.page.getByRole('button', { name: 'Start recording' }).click()
      // The stop button shows that recording has begun, so the trace holds the recording itself
      // and not its start.
      await phone.page.getByRole('button', { name: 'Stop recording' }).waitFor()
      runs.push(readMotion(await phone.trace(() => phone.page.waitForTimeout(LISTENING))))
      await phone.close()
    }
  } finally {
    // Also closes the phone of a run that failed halfway, which never reached its own `close`.
    await browser.close()
  }
  return motionRow('Recording a voice', runs)
}

async function measureClip(browser: Browser, address: string): Promise<Row> {
  const phone = await openStudio(browser, address, '?view=create&source=song')
  const { page } = phone
  await visible(page, '.song-row .song').first().click()
  const end = page.getByRole('slider', { name: 'Clip end time' })
  await end.scrollIntoViewIfNeeded()
  const runs: number[][] = []
  for (let run = 0; run < RUNS; run++) {
    // The handle's place is read anew in each run, because the drag before has moved it.
    const from = await middleOf(end)
    // The target alternates, so that each drag has a way to go: runs 0 and 2 end at 300, run 1 at
    // 120. A fixed target would leave the handle almost still from the second run on.
    const to = { x: run % 2 ? 120 : 300, y: from.y }
    runs.push(workOfFrames(await phone.trace(() => swipe(phone, from, to, 1_000))))
  }
  await phone.close()
  return frameRow('Dragging the end of a clip', middleRun(runs))
}

async function openVoices({ page }: Phone): Promise<void> {
  await openPage(page, STUDIO)
  await visible(page, '.voice').first().waitFor()
}

/**
 * The awaits in the list run one after another, so no measurement takes processor time from the
 * next. The rows keep this order in the table.
 */
export const measureVoices = async (browser: Browser, address: string): Promise<Row[]> => [
  await measureRecording(address),
  await measureClip(browser, address),
  await measureVisits(address, 'the voice studio', openVoices),
]
