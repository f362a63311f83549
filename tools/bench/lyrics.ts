/** Measures the lyrics editor with a long ballad, while the song plays and while its author types. */
import { openPage, visible } from '../../e2e/screen'
import { motionRow, readMotion } from './frames'
import { openHome, type Phone } from './phone'
import type { Row } from './table'

const SONG = 20481106
const LINES = 150
const LISTENING = 5000
const KEY_TIME = 120

/** Stores a draft with many lines for the editor, because no song of the local server is that long. */
function keepLongDraft({ song, count }: { song: number; count: number }) {
  const lines = Array.from({ length: count }, (_, index) => ({
    id: `line ${index}`,
    text: `This is line ${index} of a long ballad`,
    start_ms: index * 1000,
    end_ms: index * 1000 + 900,
  }))
  const draft = { song_id: song, base_revision: 1, saved_at: Date.now(), document: { lines } }
  localStorage[`qova/qova:lyrics-editor:draft:${song}`] = JSON.stringify(draft)
}

/** The phone's user must own the song. */
export async function measureLyrics(phone: Phone, address: string): Promise<Row[]> {
  const { page } = phone
  await openHome(phone, address)
  await page.evaluate(keepLongDraft, { song: SONG, count: LINES })
  await openPage(page, `/pages/song-extra/lyrics-edit?song_id=${SONG}`)
  await page.getByText('line 3 of a long ballad').waitFor()
  await page.getByRole('button', { name: 'Play' }).filter({ visible: true }).first().click()
  await page.waitForTimeout(LISTENING)
  const listening = readMotion(await phone.trace(() => page.waitForTimeout(LISTENING)))

  await visible(page, '[aria-label="Write this line"]').click()
  const write = () => page.keyboard.type('some more words for this line', { delay: KEY_TIME })
  const writing = readMotion(await phone.trace(write))
  return [
    motionRow(`${LINES} lines being edited while the song plays`, [listening]),
    motionRow('Writing in one of them', [writing]),
  ]
}
