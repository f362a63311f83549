/*
 * Checks how card data is reduced to what a card can show: the pictures and sounds of a design,
 * the records of a list and the design to go back to. The inputs mix usable entries with wrong
 * types, because the readers must skip those and not throw.
 */
import { describe, expect, it } from 'vitest'
import { recordsOf } from '@/utils/serverFields'
import { imagesOf, previousPreviewVersion, soundsOf } from './cardData'

/**
 * The default address starts with https, so the file passes the web address filter unless a test
 * says otherwise.
 */
const file = (media_type: string, role?: string, url = `https://a.example/${role ?? 'plain'}`) => ({
  media_type,
  role,
  url,
})
const rolesOf = (files: { role?: string }[]) => files.map(({ role }) => role)

describe('the files of a design', () => {
  // The numbers in shown are places in given: [1, 2] means the board and the standardized asset,
  // without the source.
  it.each([
    { given: ['source', 'identity_board', 'standardized_asset'], shown: [1, 2] },
    { given: ['source', 'reference'], shown: [0, 1] },
  ])('include only finished pictures, or all if there are none: $given', ({ given, shown }) => {
    const files = given.map((role) => file('image', role))
    // The added sound must never appear among the pictures.
    const asset = { file_manifest: { files: [...files, file('audio')] } }
    expect(rolesOf(imagesOf(asset))).toEqual(shown.map((place) => given[place]))
  })

  it('include only generated sounds, or the original ones if there are none', () => {
    const source = file('audio', 'source')
    expect(rolesOf(soundsOf({ files: [source, file('audio', 'mix')] }))).toEqual(['mix'])
    expect(rolesOf(soundsOf({ files: [source] }))).toEqual(['source'])
  })

  it('leave out everything without a web address', () => {
    const files = ['/_documents/letter.png', 'data:image/png,', 7].map((url) => ({
      media_type: 'image',
      url,
    }))
    // The files lie directly on the record here, which is read when there is no file_manifest.
    expect(imagesOf({ files: [...files, null, 'text'] })).toEqual([])
  })
})

it('returns the records of a list, and none for other values', () => {
  expect([undefined, { 0: {} }, 'text', [1, null, [], { id: 1 }]].map(recordsOf)).toEqual([
    [],
    [],
    [],
    [{ id: 1 }],
  ])
})

// Only revisions below the restored one count, and the highest of them wins: '5' leaves 3, and 3
// leaves none. Undefined and 0 set no limit, so 5 wins. The revision 'x' is no number and drops
// out.
it.each([
  { restored: undefined, previous: 5 },
  { restored: 0, previous: 5 },
  { restored: '5', previous: 3 },
  { restored: 3, previous: undefined },
])('with revision $restored restored, the previous one is $previous', ({ restored, previous }) => {
  const previewVersions = [{ revision: 5 }, { revision: '3' }, { revision: 'x' }]
  const asset = { profile: { previewVersions, restoredPreviewRevision: restored } }
  const found = previousPreviewVersion(asset)
  expect(found && Number(found.revision)).toBe(previous)
})
