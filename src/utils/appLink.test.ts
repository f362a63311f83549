import { describe, expect, it } from 'vitest'
import { parseAppLink } from './appLink'

const share = 'https://www.qova.example/pages/song/share'

describe('links that open a page', () => {
  it.each([
    ['qova://home', '/pages/index/index'],
    ['QOVA://home', '/pages/index/index'],
    ['qova://song/player?id=7&x=1', '/pages/song/detail?id=7'],
    ['qova://song/player?source=push&id=7', '/pages/song/detail?id=7&source=push'],
    ['qova://pages/song/detail?id=7', '/pages/song/detail?id=7'],
    ['qova:///pages/song/detail/?id=7', '/pages/song/detail?id=7'],
    ['qova://pages/profile/user?userId=5', '/pages/profile/user?id=5'],
    ['qova://my/credits', '/pages/profile/credit-history'],
    ['qova://my/referral?from=a+b%26c', '/pages/referral/dashboard?from=a%20b%26c'],
    [`${share}?id=7`, '/pages/song/share?id=7'],
    ['HTTPS://WWW.QOVA.EXAMPLE:443/pages/song/share/?id=7', '/pages/song/share?id=7'],
  ])('%s → %s', (link, url) => {
    expect(parseAppLink(link)?.url).toBe(url)
  })
})

describe('links that open nothing', () => {
  const long = (length: number) => 'a'.repeat(length)
  it.each([
    ['a capital letter in the name of the page', 'qova://Home'],
    ['an unknown page', 'qova://pages/chat/chatdetail?message=hi'],
    ['the name of a property that every object has', 'qova://constructor'],
    ['a missing id', 'qova://song/player?source=push'],
    ['a leading zero', 'qova://song/player?id=012'],
    ['the id 0', 'qova://song/player?id=0'],
    ['an id too large for an exact number', 'qova://song/player?id=9007199254740992'],
    ['a parameter given twice', 'qova://song/player?id=7&id=8'],
    ['a value that is not allowed', 'qova://song/player?id=7&source=banner'],
    ['an empty parameter', 'qova://song/player?id=7&&source=ad'],
    ['a broken escape', 'qova://my/referral?from=%E0%A4'],
    ['a hidden control character', 'qova://my/referral?from=%0a'],
    ['a fragment', 'qova://home#x'],
    ['a backslash', String.raw`qova://home\x`],
    ['a parameter name that starts with a digit', 'qova://my/referral?1a=b'],
    ['both parameters for the user id', 'qova://pages/profile/user?userId=5&id=5'],
    ['the parameter userId after the short name of the page', 'qova://user/profile?userId=5'],
    ['a long value', `qova://my/referral?from=${long(129)}`],
    ['a long query', `qova://home?a=${long(511)}`],
    ['a long link', `qova://${long(2042)}`],
    ['the website without https', `${share.replace('https', 'http')}?id=7`],
    ['another website', 'https://www.qova.example.evil.example/pages/song/share?id=7'],
    ['another page of the website', 'https://www.qova.example/pages/song/detail?id=7'],
    ['no text', undefined],
  ])('%s', (_, link) => {
    expect(parseAppLink(link)).toBeUndefined()
  })
})
