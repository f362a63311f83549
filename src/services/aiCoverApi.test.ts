/*
 * Checks how the server's answers about drawn covers are read and how a reference picture is
 * vetted. The terms and the jobs are plain values passed to the reading functions. The last case
 * writes a file of real size and fakes only the picture's details, so that the size alone decides.
 */
import { describe, expect, it, vi } from 'vitest'
import { writeFile } from '@/runtime/files'
import * as media from '@/runtime/media'
import { type AiCoverJob, normalizeAiCoverJob, readCoverTerms } from './aiCoverApi'
import { normalizeImageType, prepareAiCoverReferenceImage } from './aiCoverReference'

const MB = 1024 * 1024

// A price of 0 stays 0, and -5 is raised to it. Counts of 6 and 2.5 aren't whole numbers from 1 to
// 4, so the default of 4 applies. A limit of 500,000 bytes is raised to 1 MB.
it.each([
  { options: {}, terms: [10, 4, 10 * MB] },
  { options: { credit_cost: 0, output_count: 2 }, terms: [0, 2, 10 * MB] },
  { options: { credit_cost: -5, output_count: 6 }, terms: [0, 4, 10 * MB] },
  { options: { output_count: 2.5, max_reference_image_size_bytes: 500_000 }, terms: [10, 4, MB] },
])('reads price, number of pictures and size limit from $options', ({ options, terms }) => {
  const { creditCost, outputCount, maxReferenceBytes } = readCoverTerms(options)
  expect([creditCost, outputCount, maxReferenceBytes]).toEqual(terms)
})

describe('a job', () => {
  // The leading null must be dropped when the job is read.
  const job = (id: unknown, ...addresses: string[]) => ({
    id,
    candidates: [null, ...addresses.map((image_url, index) => ({ id: index, image_url }))],
  })

  it('keeps the address of a picture if only its signature has changed', () => {
    const before = normalizeAiCoverJob(job('7', 'a.png?sign=1', 'b.png'), { outputCount: 4 })
    // The id is a number here and a text before; both must count as job 7.
    const renewed = job(7, 'a.png?sign=2', 'c.png')
    const shown = (known: AiCoverJob) =>
      normalizeAiCoverJob(renewed, { before: known, outputCount: 4 }).candidates.map(
        ({ image_url }) => image_url,
      )
    expect(shown(before)).toEqual(['a.png?sign=1', 'c.png'])
    // Under another job id, the old addresses must not be carried over.
    expect(shown({ ...before, id: 8 })).toEqual(['a.png?sign=2', 'c.png'])
  })

  // A count of 9 is out of range, so the two candidates are counted instead; with neither, the
  // caller's 4 applies.
  it.each([
    { raw: { output_count: 3 }, count: 3 },
    { raw: { output_count: 9, candidates: [{}, {}] }, count: 2 },
    { raw: 'nothing', count: 4 },
  ])('of $raw makes $count pictures', ({ raw, count }) => {
    expect(normalizeAiCoverJob(raw, { outputCount: 4 }).output_count).toBe(count)
  })
})

it.each([
  [' IMAGE/JPEG ', 'jpeg'],
  ['webp', 'webp'],
  ['heic', undefined],
  ['image/svg+xml', undefined],
])('reads the image type "%s" as %s', (value, type) => expect(normalizeImageType(value)).toBe(type))

it('refuses a reference picture of 12 MB, and says how large one may be', async () => {
  const path = '_tmp/large.jpg'
  vi.spyOn(media, 'getImageInfo').mockResolvedValue({ path, type: 'jpeg', width: 1, height: 1 })
  await writeFile(path, new Uint8Array(12 * MB))
  await expect(prepareAiCoverReferenceImage(path, 10 * MB)).rejects.toThrow('10MB')
})
