/*
 * Feeds failures and positions to a fresh reporter in each test and checks which log entries come
 * out. The logger's error and info methods are replaced by a recorder that fills one shared list,
 * so the order of entries can be checked across both. The last test needs no reporter and checks
 * the classification alone.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { clientLogger } from '@/services/clientLogger'
import { classifyPlayerIssue } from './issueKinds'
import { createPlayerIssueReporter, type PlayerIssueContext } from './issueReporter'

const context: PlayerIssueContext = {
  operationId: 'play-1',
  player: 'background_audio',
  businessFile: 'src/composables/usePlayer',
  songId: '7',
  sourceUrl: 'https://media.test/7',
  position: 0,
  playing: true,
}

let written: { event: string; issue?: string; message?: string }[]
let reports: ReturnType<typeof createPlayerIssueReporter>

/**
 * Reports one position per second, both ends included. Steps of 1 are short enough to count as
 * real progress.
 */
const play = (from: number, to: number) => {
  for (let position = from; position <= to; position++) reports.progress({ ...context, position })
}

beforeEach(() => {
  written = []
  reports = createPlayerIssueReporter()
  vi.spyOn(clientLogger, 'error').mockImplementation((event, _, fields) => {
    written.push({ event, issue: fields?.issue_id, message: fields?.message })
  })
  vi.spyOn(clientLogger, 'info').mockImplementation((event, message, fields) => {
    written.push({ event, issue: fields?.issue_id, message })
  })
})

const events = () => written.map(({ event }) => event)

it('reports each failure of a play once, and later its recovery', () => {
  const failure = { errCode: '10002', errMsg: 'offline' }
  // The repeated failure is dropped, while the added status 503 makes it a different one, hence
  // two entries. Positions 10 to 13 add up to 3 seconds, the jump to 30 starts again at 0, and 34
  // reaches only 4. Position 35 completes the 5 seconds that end the issue.
  reports.error(failure, context)
  reports.error(failure, context)
  reports.error({ ...failure, statusCode: 503 }, context)
  play(10, 13)
  play(30, 34) // a jump is no progress
  expect(events()).toEqual(['player_playback_failed', 'player_playback_failed'])
  expect(written[0]!.message).toBe('音频播放失败：网络请求失败：offline；歌曲 7')
  play(35, 35)
  expect(events()[2]).toBe('player_playback_recovered')
  expect(new Set(written.map(({ issue }) => issue)).size).toBe(1)
  expect(reports.hasPendingIssue()).toBe(false)

  // Another operationId makes the same failure a new issue.
  reports.error(failure, { ...context, operationId: 'play-2' })
  expect(written[3]!.issue).not.toBe(written[0]!.issue)
})

it('ignores aborted commands, and reports at most 12 failures of a play', () => {
  reports.error(Object.assign(new Error('x'), { name: 'AbortError' }), context)
  // A skipped fallback is only worth an entry while an issue is open, and the aborted command
  // before it has opened none.
  reports.fallback('skipped', context)
  reports.error('of a song that is gone', undefined)
  expect(events()).toEqual([])
  for (let code = 0; code < 20; code++) reports.error({ code }, context)
  expect(events()).toHaveLength(12)
})

it.each([
  ['media3_not_integrated', 'initialization_error', 'player_environment'],
  ['seek_failed', '', 'player_command'],
  ['ERROR_CODE_IO_NETWORK_CONNECTION_FAILED', 'playback_error', 'network'],
  ['10004', '', 'resource_missing'],
  ['ERROR_CODE_DECODER_INIT_FAILED', '', 'player_environment'],
  ['ERROR_CODE_DECODING_FAILED', '', 'decode'],
  ['7', '', 'playback_unknown'],
])('classifies the code "%s" of the kind "%s" as %s', (code, kind, category) => {
  expect(classifyPlayerIssue(code, kind)).toBe(category)
})
