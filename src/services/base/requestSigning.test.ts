/*
 * Pins down request signing without a server: one known signature, the choice of requests to sign,
 * and the addresses accepted or refused. `signRequest` signs the path and query that these address
 * helpers return, so a change in their output changes the signature too.
 */
import { describe, expect, it } from 'vitest'
import { buildCanonicalString, shouldSignRequest } from './requestSigning'
import { canonicalQuery, parseSignTarget, withSortedQuery } from './signedUrl'

const API = 'https://api.qova.example'

it('signs as the server expects', () => {
  // The lower-case method, unsorted query and accented body make the result depend on capitals,
  // sorting and text encoding.
  const signature = buildCanonicalString({
    method: 'post',
    path: 'v1/songs/12',
    query: canonicalQuery('ids%5B0%5D=3&a=1&a-b=%C3%A9+*', 'v1/songs/12'),
    body: '{"title":"Été"}',
    sessionId: '5'.repeat(48),
    timestamp: '1767225600',
    nonce: '0123456789abcdef0123456789abcdef',
    authorization: 'Bearer abc',
    sessionKey: '000102030405060708090a0b0c0d0e0f101112131415161718191a1b1c1d1e1f',
  })
  expect(signature).toBe('d7e547aea81f6631128de0429e6f9e4f344b968dc6029a790887eb5af7fd1b73')
})

// 10500 is the first version that signs. The 10499 case needs a build setting other than 'true',
// which would override the version check.
it.each([
  { url: `${API}/serv/api/v1/songs`, version: 10558, signed: true },
  { url: `${API}/serv/api/v2/topics`, version: 10500, signed: true },
  { url: `${API}/serv/api/v1/songs`, version: 10499, signed: false },
  { url: `${API}/serv/api/v1/security/time`, version: 10558, signed: false },
  { url: `${API}/agent/api/chat`, version: 10558, signed: false },
  { url: 'https://elsewhere.example/serv/api/v1/songs', version: 10558, signed: false },
])('$url in version $version: signed $signed', ({ url, version, signed }) => {
  expect(shouldSignRequest(url, API, version)).toBe(signed)
})

describe('the address of a signed request', () => {
  it('contains the data in its query, sorted and encoded', () => {
    // Undefined is left out, null becomes an empty value, and list items keep their order under
    // numbered names. The `+` already in the address counts as a space.
    const data = { ids: [3, 1], name: "it's (a) *test", none: undefined, empty: null, on: true }
    expect(withSortedQuery(`${API}/serv/api/v1/songs?b=1+2`, data)).toBe(
      `${API}/serv/api/v1/songs?b=1%202&empty=&ids%5B0%5D=3&ids%5B1%5D=1` +
        '&name=it%27s%20%28a%29%20%2Atest&on=true',
    )
  })

  it('can contain a text that was cut off in the middle of an emoji', () => {
    // The slice leaves half a surrogate pair, on which `encodeURIComponent` would throw; it is
    // sent as U+FFFD.
    const data = { text: `a🌙${'🌙'.slice(0, 1)}` }
    expect(withSortedQuery(`${API}/v1/songs`, data)).toBe(
      `${API}/v1/songs?text=a%F0%9F%8C%99%EF%BF%BD`,
    )
  })

  it('can contain the path in its query, for servers without URL rewriting', () => {
    const { path, query } = parseSignTarget(`${API}/index.php?_path=/v1/songs&page=1`)
    expect([path, canonicalQuery(query, path)]).toEqual(['v1/songs', 'page=1'])
  })

  // A name found in both the address and the data is refused, not overwritten.
  it.each([
    { url: `${API}/v1/songs?page=1`, data: { page: 2 }, code: 'SIGN_TARGET_INVALID' },
    { url: `${API}/v1/songs`, data: { 'pa ge': 2 }, code: 'SIGN_TARGET_INVALID' },
    { url: `${API}/v1/songs?a=%zz`, data: {}, code: 'SIGN_TARGET_INVALID' },
    { url: `${API}/v1/songs`, data: { filter: {} }, code: 'SIGN_QUERY_OBJECT_UNSUPPORTED' },
  ])('can’t be made from $url with $data', ({ url, data, code }) => {
    expect(() => withSortedQuery(url, data)).toThrow(code)
  })

  // Before an `@`, the API's host is mere user information, and the request would go to the host
  // after it.
  it.each([`${API}@elsewhere.example/v1/songs`, `${API}/v1/songs#top`])('can’t be %s', (url) => {
    expect(() => parseSignTarget(url)).toThrow('SIGN_TARGET_INVALID')
  })
})
