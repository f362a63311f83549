/*
 * Checks which addresses get a still picture, by host and protocol, and that the added parameters
 * land between an existing query and the fragment. Undefined stands for no picture.
 */
import { expect, it } from 'vitest'
import { videoPosterUrl } from './videoPoster'

const STILL = 'ci-process=snapshot&time=1&format=jpg'

it.each([
  ['https://b.store.qova.example/b.mp4?sign=1#frag', `?sign=1&${STILL}#frag`],
  ['HTTPS://Media.qova.example:443/b.mp4', `?${STILL}`],
  ['http://media.qova.example/b.mp4', undefined],
  ['https://a.example/b.mp4', undefined],
  ['https://a.example/store.qova.example/b.mp4', undefined],
  ['https://fakestore.qova.example/b.mp4', undefined],
])('the still picture of %s ends in %s', (url, end) => {
  expect(videoPosterUrl(url)?.replace(/^.*?\.mp4/, '')).toBe(end)
})
