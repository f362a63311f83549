/*
 * Runs the same tests of useAudioPreview against the native plugin and against the page's own
 * player, which must behave alike. Each test taps with toggle, lets fake time pass and compares
 * key, status and position. Positions are rounded to whole seconds, because loading takes a little
 * of the time that passes. A last table checks how sources are written for the plugin.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { replacePlugin } from '@/native'
import { createMediaNotification } from '@/native/qovaMediaNotification'
import { resetAudio, setSoundElementFactory } from '@/runtime/audio'
import { FakeSoundElement } from '@/runtime/audio/fakeSoundElement'
import { setMainPlayerPause } from './exclusiveAudio'
import { toPluginUrl } from './qovaPreviewAudioController'
import { useAudioPreview } from './useAudioPreview'

vi.mock('@/services/clientLogger', () => ({ clientLogger: { error() {}, warn() {}, info() {} } }))

/**
 * The async variant also lets promises settle between timers, which the awaited play command
 * needs.
 */
const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms)
const clip = { key: 'a', src: 'https://media.test/a', startTime: 3, endTime: 5 }
const whole = { key: 'b', src: 'https://media.test/b' }

describe.each(['the plugin', 'the page'])('a preview by %s', (by) => {
  const pauseMain = vi.fn<() => void>()
  let restore: () => void
  let preview: ReturnType<typeof useAudioPreview>
  const now = () => `${preview.activeKey.value} ${preview.status.value}`

  beforeEach(() => {
    vi.useFakeTimers()
    setSoundElementFactory(() => new FakeSoundElement())
    // Without a plugin, createSound falls back to the page's player.
    const plugin = by === 'the plugin' ? createMediaNotification() : undefined
    restore = replacePlugin('qovaMediaNotification', plugin)
    setMainPlayerPause(pauseMain)
    preview = useAudioPreview()
  })

  afterEach(() => {
    // No effect scope surrounds useAudioPreview here, so the preview must be stopped by hand,
    // while its player and the fake timers are still in place.
    preview.stop()
    restore()
    resetAudio()
    vi.useRealTimers()
  })

  it('plays a clip to its end and then again from its start', async () => {
    preview.toggle(clip)
    // The song player has to pause at the tap itself, before the preview has loaded.
    expect([now(), pauseMain.mock.calls.length > 0]).toEqual(['a loading', true])
    // About one second of sound from the start at 3 leads to 4. Two more seconds pass the end at
    // 5, which puts the position back to 3.
    await pass(1100)
    expect(now()).toBe('a playing')
    expect(preview.currentTime.value).toBeCloseTo(4, 0)
    await pass(2000)
    expect([now(), preview.currentTime.value]).toEqual(['a paused', 3])
    preview.toggle(clip)
    await pass(600)
    expect(now()).toBe('a playing')
    expect(preview.currentTime.value).toBeCloseTo(3.5, 0)
  })

  it('pauses and resumes with the same button, and stops when another preview starts', async () => {
    preview.toggle(whole)
    await pass(4100)
    preview.toggle(whole)
    // The five seconds of pause must not count: about 4 before it and 1 after it make 5.
    await pass(5000)
    expect(now()).toBe('b paused')
    preview.toggle(whole)
    await pass(1000)
    expect(preview.currentTime.value).toBeCloseTo(5, 0)

    const other = useAudioPreview()
    other.toggle(clip)
    await pass(100)
    // The second instance took over the sound, so the first has lost its key as well.
    expect([now(), other.status.value]).toEqual([' idle', 'playing'])
    other.toggle({ ...clip, stopOnSameKey: true })
    expect([other.activeKey.value, other.status.value]).toEqual(['', 'idle'])
  })

  it('seeks within its clip, and only once it is loaded', async () => {
    preview.toggle(clip)
    // Ignored while the clip is loading. The later seek to 20 is accepted and cut to the clip's
    // end at 5.
    preview.seek(4)
    expect(preview.currentTime.value).toBe(3)
    await pass(100)
    preview.toggle(clip)
    preview.seek(20)
    expect([now(), preview.currentTime.value]).toEqual(['a paused', 5])
  })

  it('waits for another tap if the phone refuses to start the sound', async () => {
    // A static switch that holds for later elements too, so it has to be turned off again.
    FakeSoundElement.refusesPlay = true
    preview.toggle(whole)
    await pass(2000)
    expect(now()).not.toBe('b loading')
    FakeSoundElement.refusesPlay = false
    preview.toggle(whole)
    await pass(100)
    expect(now()).toBe('b playing')
  })

  it('shows an error for a missing or broken source, and can play again afterwards', async () => {
    preview.toggle(whole)
    await pass(1000)
    preview.toggle({ key: 'x', src: '' })
    await pass(5000)
    expect(preview.status.value).toBe('error')
    // Five seconds later the position is still below 1, so the first sound really has ended and no
    // longer reports.
    expect(preview.currentTime.value).toBeLessThan(1)
    preview.toggle({ ...clip, src: 'https://media.test/broken', errorMessage: 'No sound' })
    await pass(100)
    expect([now(), preview.errorMessage.value]).toEqual(['a error', 'No sound'])
    // Has the same key as the broken source; after an error a tap loads afresh instead of
    // resuming.
    preview.toggle(clip)
    await pass(100)
    expect(now()).toBe('a playing')
  })
})

// Addresses with a scheme stay unchanged, even with a space in them. A path leads to the same file
// URL with or without /app/.
it.each([
  ['https://media.test/a b', 'https://media.test/a b'],
  ['_doc/voice.mp3', 'file:///app/_doc/voice.mp3'],
  ['/app/_doc/voice.mp3', 'file:///app/_doc/voice.mp3'],
  ['blob:http://x/1', 'blob:http://x/1'],
])('passes %s to the plugin as %s', (source, url) => {
  expect(toPluginUrl(source)).toBe(url)
})
