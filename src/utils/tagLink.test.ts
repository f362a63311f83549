/*
 * Builds tag links, takes them apart again and checks path, tag and signature.
 */
import { expect, it } from 'vitest'
import { parseQuery } from '@/runtime/navigation'
import { buildTagPageUrl, tagSignature } from './tagLink'

it.each([
  { tag: ' Lo-fi ', carried: 'Lo-fi' },
  { tag: '民谣 & 100%?', carried: '民谣 & 100%?' },
  { tag: 90, carried: '90' },
])('a link carries the tag "$tag" trimmed and signed', ({ tag, carried }) => {
  const [path, query] = buildTagPageUrl(tag).split('?')
  expect(path).toBe('/pages/tag/index')
  expect(parseQuery(query!)).toEqual({ tag: carried, sign: tagSignature(carried) })
  // The signature is a remainder below 2 ** 31 in hex, so it has at most eight digits and no
  // leading zero.
  expect(tagSignature(carried)).toMatch(/^[1-9a-f][0-9a-f]{0,7}$/)
})

it.each([undefined, null, '', '   '])('the tag %j has no link', (tag) => {
  expect(buildTagPageUrl(tag)).toBe('')
})
