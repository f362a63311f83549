/*
 * Checks which links count as the same file and how the list of records is kept. The records live
 * in a text store in memory, which is replaced before each test.
 */
import { beforeEach, expect, it } from 'vitest'
import type { PublicFileResult } from '@/native/qovaFileExport'
import { createMemoryStore, storage, useTextStore } from '@/runtime/storage'
import { publicFileDedupeKey, readPublicFileRecords, rememberPublicFile } from './publicFileRecords'

beforeEach(() => useTextStore(createMemoryStore()))

// A nameless parameter such as "=x" is dropped, and so is everything after a second question mark.
it.each([
  ['https://a.example/s.mp3?b=2&Token=1&a=1&x-cos-key=3&q-sign-time=4#part', 'a=1&b=2'],
  ['https://a.example/s.mp3?%=1&flag&=x&download%5Fid=7', '%=1&flag'],
  ['https://a.example/s.mp3?a=1?b=2', 'a=1'],
  ['https://a.example/s.mp3?Expires_In=600&SIGN=1', ''],
])('recognises the link %s by its parameters "%s"', (url, kept) => {
  const key = publicFileDedupeKey({ url, collection: 'audio', displayName: 's.mp3' })
  expect(key).toBe(`url:https://a.example/s.mp3${kept && `?${kept}`}`)
})

it('keeps the 1,000 newest records, one for each key', () => {
  const file = {} as PublicFileResult
  const old = Array.from({ length: 1000 }, (_, index) => ({ key: `old ${index}`, file }))
  // The two entries without a file are skipped on reading.
  storage.set('qova_public_file_records_v1', [null, { key: 'broken' }, ...old])
  rememberPublicFile('old 5', file)
  rememberPublicFile('new', file)
  const keys = readPublicFileRecords().map(({ key }) => key)
  // "old 5" moves to the front instead of appearing twice. "new" makes 1,001 records, so the last
  // one, "old 999", is cut off.
  expect([keys.length, ...keys.slice(0, 3), keys.at(-1)]).toEqual([
    ...[1000, 'new', 'old 5', 'old 0'],
    'old 998',
  ])
})
