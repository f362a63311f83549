// @vitest-environment jsdom
import { afterEach, beforeEach, describe, expect, it } from 'vitest'
import { defineComponent, h, nextTick } from 'vue'
import {
  closeDownloadResult,
  downloadResult,
  showDownloadResult,
} from '@/composables/files/downloadResult'
import type { VipFeature } from '@/services/configService'
import { toast } from '@/runtime/feedback/messages'
import { backKeyTakers } from '@/runtime/lifecycle'
import { mountPage, resetRuntime } from '@/runtime/testing'
import { downloadFormatTag } from './downloadFormatTag'
import DownloadResultHost from './DownloadResultHost.vue'
import { openDownloadLink } from './openDownloadLink'
import { describeFile, placeTexts } from './savedFileText'

/**
 * 1,572,864 bytes are exactly 1.5 × 1024², hence "1.5 MB" below.
 */
const song = {
  ...{ platform: 'android', content_uri: 'content://1', local_path: '', file_md5: '' },
  ...{ display_name: 'a.song.mp3', mime_type: 'audio/mpeg', collection: 'audio' },
  ...{ relative_path: 'Music/QOVA/', bytes_written: 1_572_864 },
}

describe('the result dialog', () => {
  beforeEach(resetRuntime)
  // The result is module state shared by all tests, so an open one would leak into the next test.
  afterEach(() => {
    closeDownloadResult()
    resetRuntime()
  })
  // Leaves out dialogs that are still in the document only for their closing animation.
  const dialogs = () =>
    [...document.querySelectorAll('[role=dialog]')].filter(
      (dialog) => !dialog.closest('.dialog-leave-active'),
    )

  it('appears once, on the top page only, and closes with the back key', async () => {
    // Two hosts on one page check that a single result isn't drawn twice.
    const busyPage = defineComponent(() => () => [h(DownloadResultHost), h(DownloadResultHost)])
    await mountPage(busyPage)
    showDownloadResult({ file: song })
    await nextTick()
    expect(dialogs()).toHaveLength(1)
    expect(dialogs()[0]!.textContent).toContain('a.song.mp3')
    expect(dialogs()[0]!.textContent).not.toContain('Re-download')

    // A second page on top has hosts of its own. The dialog must still be there once, not once per
    // page.
    await mountPage(busyPage)
    await nextTick()
    expect(dialogs()).toHaveLength(1)
    backKeyTakers.ask()
    await nextTick()
    expect(dialogs()).toHaveLength(0)
  })

  it('is replaced by a toast if the user has left the page', async () => {
    await mountPage(DownloadResultHost)
    // The new top page has no host, so nothing there could draw the dialog.
    await mountPage(defineComponent(() => () => h('p')))
    showDownloadResult({ file: song })
    expect([toast.value?.text, downloadResult.isVisible]).toEqual(['Download completed', false])
  })

  // A name without a dot counts as its own type. 500 bytes would round to 0 KB but are shown as 1
  // KB, and 1600 / 1024 = 1.56 rounds to 2 KB. "empty." has neither a type nor a size, so only the
  // general word is left.
  it.each([
    ['a.song.mp3', 1_572_864, 'MP3 · 1.5 MB'],
    ['notes', 500, 'NOTES · 1 KB'],
    ['a.zip', 1600, 'ZIP · 2 KB'],
    ['a.mov', 2 * 1024 ** 3, 'MOV · 2.0 GB'],
    ['empty.', 0, 'File'],
  ])('describes the file %s of %i bytes as "%s"', (display_name, bytes_written, text) => {
    expect(describeFile({ ...song, display_name, bytes_written })).toBe(text)
  })

  // The slash at the end must not leave a separator behind, and an empty folder gets the general
  // hint.
  it.each([
    ['Download/QOVA/', 'Go to Download / QOVA'],
    ['', 'Open the file location'],
  ])('for a file in the folder "%s" offers "%s"', (relative_path, hint) => {
    expect(placeTexts({ ...song, relative_path }).hint).toBe(hint)
  })
})

describe('the tag of a format', () => {
  // Level 3 is the one labelled "Annual VIP".
  const free: VipFeature = { enabled: true, require_vip: false, credit_cost: 0, min_tier_level: 0 }
  const yearly = { ...free, require_vip: true, min_tier_level: 3 }
  // The rows follow the order of the rules: a registered proof wins even for a free format, and
  // the request for a proof is only for users who aren't members.
  it.each([
    { format: 'mp3', text: 'Free for now' },
    { format: 'wav', text: 'Annual VIP' },
    { format: 'wav', shouldPromptEvidence: true, text: 'Proof required' },
    { format: 'wav', shouldPromptEvidence: true, isVip: true, text: 'Annual VIP' },
    { format: 'mp3', hasEvidenceRecord: true, text: 'Proof registered' },
  ] as const)('is "$text" for $format', ({ format, text, ...context }) => {
    // `context` is spread last, so that a row's values replace the defaults.
    const tag = downloadFormatTag(format, {
      ...{ mp3Download: free, wavDownload: yearly, isVip: false },
      ...{ hasEvidenceRecord: false, shouldPromptEvidence: false, ...context },
    })
    expect(tag.text).toBe(text)
  })
})

// The "&" in the token must be encoded, or it would start another parameter. Missing values leave
// out their parameter, and with none left there is no "?" either.
it.each([
  ['a&b', 7, '?open_token=a%26b&song_id=7'],
  ['a', undefined, '?open_token=a'],
  [undefined, undefined, ''],
])('builds the download link for token %s and song %s', (token, songId, query) => {
  // The "?" is escaped because in a pattern it would make the character before it optional. The
  // host may be any, as it depends on the build.
  expect(openDownloadLink(token, songId)).toMatch(
    new RegExp(
      `^https://[^/]+/pages/song-extra/open-download${query.replace('?', String.raw`\?`)}$`,
    ),
  )
})
