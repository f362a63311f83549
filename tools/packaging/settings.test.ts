/*
 * Feeds small changes of a valid environment to `findFaults` and compares which settings it
 * complains about, then checks how `readSettings` splits verification files.
 */
import { describe, expect, it } from 'vitest'
import { findFaults, readSettings } from './settings'

const real = { VITE_H5_ORIGIN: 'https://app.example', VITE_API_ORIGIN: 'https://api.example' }

describe('the settings of a build', () => {
  it.each([
    [{}, ''],
    [{ VITE_H5_ORIGIN: '' }, 'VITE_H5_ORIGIN'],
    [{ VITE_LOCAL_SERVER: 'on', VITE_H5_ORIGIN: '', VITE_API_ORIGIN: '' }, ''],
    [{ VITE_API_ORIGIN: 'api.example' }, 'VITE_API_ORIGIN'],
    [{ VITE_API_ORIGIN: 'http://api.example' }, 'VITE_API_ORIGIN'],
    [{ VITE_API_ORIGIN: 'http://localhost:5300' }, ''],
    [{ VITE_BANNER_ORIGIN: 'https://media.example/banners' }, ''],
    [{ SITE_VERIFICATION: 'one.txt' }, 'SITE_VERIFICATION'],
    [{ SITE_VERIFICATION: 'one.txt=a=b, two.txt=c' }, ''],
    [
      { HANDOFF_TEST_ORIGIN: 'https://t.example', HANDOFF_TEST_SITE: 'https://t.example' },
      'HANDOFF_TEST_SITE',
    ],
    [{ HANDOFF_TEST_SITE: 't.example' }, 'HANDOFF_TEST_ORIGIN'],
    [{ VITE_SIMULATIONS: 'yes' }, 'VITE_SIMULATIONS'],
  ])('with %j have these faults: "%s"', (changed, name) => {
    // The changes win over `real`, so an empty string there takes a needed setting away.
    const faults = findFaults({ ...real, ...changed })
    // Each fault begins with a setting's name, and the pattern cuts out that first word. The
    // comparison covers the whole list, so a second, unexpected fault fails the case as well. An
    // empty expected name stands for no faults.
    expect(faults.map((fault) => /^\w+/.exec(fault)![0])).toEqual(name ? [name] : [])
  })

  it('keep the whole content of a verification file, even with a "=" in it', () => {
    const { siteVerification } = readSettings({ SITE_VERIFICATION: 'one.txt=a=b, two.txt=c' })
    expect(siteVerification).toEqual({ 'one.txt': 'a=b', 'two.txt': 'c' })
  })
})
