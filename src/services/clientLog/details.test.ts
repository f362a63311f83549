/*
 * Fixes what may remain of texts and details once they are prepared for the logs. The first group
 * checks the two text helpers on plain strings, the second checks `sanitizeDetails` on whole
 * records. The details come back as JSON text with a flag that says whether something was lost,
 * and both parts are compared.
 */
import { describe, expect, it } from 'vitest'
import { redactLogText, scrubResourceUrls } from '@/utils/logText'
import { sanitizeDetails } from './details'

describe('a text for the logs', () => {
  // Names of parameters match in any case, and a value ends at `&`, `#` or a space, so the rest of
  // the text stays readable. The last row is one character over the limit of 2048; the marker is
  // added on top of it.
  it.each([
    ['Authorization: Bearer abc.d-e_f==', 'Authorization: Bearer [REDACTED]'],
    ['/song?sign=1a&id=7#top', '/song?sign=[REDACTED]&id=7#top'],
    ['/index?open_token=x&TOKEN=y z', '/index?open_token=[REDACTED]&TOKEN=[REDACTED] z'],
    [undefined, ''],
    ['x'.repeat(2049), `${'x'.repeat(2048)}...[truncated]`],
  ])('%s', (text, redacted) => expect(redactLogText(text)).toBe(redacted))

  it('contains no addresses of files', () => {
    // The scheme is in capitals and the address is followed by `>`, which must survive.
    const text = 'failed: <HTTPS://media.example/a.mp3?k=1> and file:///b'
    expect(scrubResourceUrls(text)).toBe('failed: <[resource]> and [resource]')
  })
})

describe('the details of an entry', () => {
  const read = (details: unknown, ofPlayer = false) => {
    const { json, isCut } = sanitizeDetails(details, ofPlayer)
    return { value: JSON.parse(json), isCut }
  }
  const shared = { id: 1 }
  const circular: Record<string, unknown> = { name: 'a' }
  circular.self = circular
  // `defineProperty` hides properties by default; without `enumerable` the getter would be skipped
  // when the keys are listed and never be read.
  const unreadable = Object.defineProperty({}, 'x', { enumerable: true, get: () => JSON.parse('') })

  // Each row holds a name, the details, the expected `isCut` and the expected value. Redacting
  // leaves `isCut` false; a dropped key, a circular reference or an unreadable value sets it.
  // `code` depends on its value: 'QOVA-1' is redacted, 'NEED_VIP' stays. `uid` is removed at the
  // top level only. A record used twice side by side isn't circular, as it doesn't contain itself.
  it.each([
    [
      'secrets',
      { password: 1, user_phone: 2, sessionToken: 3, ok: 4 },
      false,
      {
        password: '[REDACTED]',
        user_phone: '[REDACTED]',
        sessionToken: '[REDACTED]',
        ok: 4,
      },
    ],
    [
      'identity papers',
      {
        real_name: 'M',
        idCard: '9',
        document_name: 'P',
        certificate_image_urls: ['u'],
        title: 'T',
      },
      false,
      {
        real_name: '[REDACTED]',
        idCard: '[REDACTED]',
        document_name: '[REDACTED]',
        certificate_image_urls: '[REDACTED]',
        title: 'T',
      },
    ],
    [
      'payments and codes',
      {
        receipt_data: 'r',
        sdkParams: {},
        order_info: 'o',
        tax_no: '9',
        code: 'QOVA-1',
        sms_code: '123456',
      },
      false,
      {
        receipt_data: '[REDACTED]',
        sdkParams: '[REDACTED]',
        order_info: '[REDACTED]',
        tax_no: '[REDACTED]',
        code: '[REDACTED]',
        sms_code: '[REDACTED]',
      },
    ],
    [
      'error codes',
      { code: 'NEED_VIP', statusCode: 404 },
      false,
      { code: 'NEED_VIP', statusCode: 404 },
    ],
    ['the entry’s own field names', { uid: 1, inner: { uid: 1 } }, false, { inner: { uid: 1 } }],
    ['a record that contains itself', circular, true, { name: 'a', self: '[Circular]' }],
    ['the same record twice', { a: shared, b: shared }, false, { a: shared, b: shared }],
    ['a key that is too long', { ['k'.repeat(129)]: 1, ok: 2 }, true, { ok: 2 }],
    ['a value that throws', unreadable, true, { x: '[Unreadable]' }],
    ['numbers unknown to JSON', { a: NaN, b: -Infinity }, false, { a: 'NaN', b: '-Infinity' }],
    ['no details', undefined, false, {}],
  ])('%s', (_name, details, isCut, value) => {
    expect(read(details)).toEqual({ value, isCut })
  })

  it('are limited in size', () => {
    const list = read({ list: Array.from({ length: 50 }, (_, index) => index) })
    expect(list).toMatchObject({ isCut: true, value: { list: { length: 40 } } })
    // Each of these characters takes three bytes in UTF-8, so five values make about 15,000 bytes
    // and a sixth would bring 18,000. Entries are kept in their order, and those that no longer
    // fit are left out whole.
    const chinese = Object.fromEntries(
      Array.from({ length: 10 }, (_, index) => [`k${index}`, '歌'.repeat(1000)]),
    )
    expect(Object.keys(read(chinese).value)).toEqual(['k0', 'k1', 'k2', 'k3', 'k4'])
  })

  it('of the player keep the whole `source`, except for its secrets', () => {
    // Longer than the 2048 characters at which `redactLogText` cuts, so the test fails if the
    // player's `source` is shortened like other text.
    const source = `a?token=x&${'b'.repeat(3000)}`
    expect(read({ source }, true).value.source).toBe(source.replace('=x', '=[REDACTED]'))
  })
})
