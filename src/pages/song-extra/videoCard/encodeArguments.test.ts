/*
 * Checks the argument list of buildFfmpegArgs and the order of the formats to try. A shared
 * Android input with a concat visual is the base, and each case changes only the fields it is
 * about. The arguments are compared as one joined string, so their order counts too, which matters
 * because FFmpeg applies options to the input or output that follows them.
 */
import { describe, expect, it } from 'vitest'
import {
  androidEncodeCandidates,
  buildFfmpegArgs,
  type EncodeInput,
  videoEncodeCandidates,
} from './encodeArguments'
import { standardVideoCardProfile as profile } from './videoCardProfiles'

/**
 * The codec passed in comes first and mpeg4 second, so destructuring takes the hardware format
 * with AAC sound.
 */
const [mediacodec] = androidEncodeCandidates('h264_mediacodec')
const concat: EncodeInput = {
  visual: { kind: 'concat', list: '_doc/list' },
  audio: '_doc/audio',
  output: '_doc/partial.mp4',
  profile,
  clipStart: 45.5,
  duration: 30,
  candidate: mediacodec!,
}
const line = (input: Partial<EncodeInput>) => buildFfmpegArgs({ ...concat, ...input }).join(' ')

describe('the arguments for FFmpeg', () => {
  it('make a clip with lyrics on Android', () => {
    expect(line({})).toBe(
      '-y -nostdin -hide_banner -nostats -progress pipe:1 -f concat -safe 0 -i /app/_doc/list ' +
        '-ss 45.500 -i /app/_doc/audio -t 30.000 -vf fps=24,format=yuv420p -r 24 -map 0:v:0 -map 1:a:0 ' +
        '-c:v h264_mediacodec -b:v 4000k -g 48 -pix_fmt yuv420p ' +
        '-c:a aac -strict -2 -b:a 192k -ar 44100 -ac 2 -f mp4 /app/_doc/partial.mp4',
    )
  })

  // A start of 0.001 s or less gets no -ss at all, so 0 and 0.0005 give undefined. 12.3456 is
  // rounded to three decimals.
  it.each([
    { clipStart: 0, said: undefined },
    { clipStart: 0.0005, said: undefined },
    { clipStart: 12.3456, said: '12.346' },
  ])('start the sound at $clipStart s', ({ clipStart, said }) => {
    expect(/-ss (\S+)/.exec(line({ clipStart }))?.[1]).toBe(said)
  })

  // Input 0 is the poster. With sound, input 1 is the sound file and the text images begin at 2;
  // without it they begin at 1.
  it.each([
    { audio: '_doc/audio', first: 2, sound: '-map 1:a:0' },
    { audio: '', first: 1, sound: '-an' },
  ])('lay the lyrics over a poster, with the sound file $audio', ({ audio, first, sound }) => {
    const overlays = [0, 10].map((start) => ({ path: 'a', start, end: start + 10, x: 1, y: 2 }))
    const told = line({ audio, visual: { kind: 'overlay', poster: 'p', overlays } })
    expect(told).toContain(
      `-filter_complex [0:v]format=rgba[v0];[${first}:v]format=rgba[ov0];` +
        String.raw`[v0][ov0]overlay=x=1:y=2:enable=between(t\,0.000\,10.000)[v1];` +
        `[${first + 1}:v]format=rgba[ov1];` +
        String.raw`[v1][ov1]overlay=x=1:y=2:enable=between(t\,10.000\,20.000)[v2];` +
        `[v2]format=yuv420p[vout] -r 24 -map [vout] ${sound}`,
    )
  })
})

it('lists the video formats for each kind of phone, best first', () => {
  const labels = (...given: Parameters<typeof videoEncodeCandidates>) =>
    videoEncodeCandidates(...given).map(({ label }) => label)
  // The fallback equals the given codec here, so the duplicate is dropped and one format is left.
  expect(androidEncodeCandidates('mpeg4').map(({ label }) => label)).toEqual(['mpeg4-mp4'])
  expect(labels('h264_videotoolbox', true, 'ios')).toEqual([
    ...['h264-videotoolbox-mp4', 'h264-videotoolbox-mp4-acopy', 'mpeg4-mp4', 'mpeg4-mp4-acopy'],
    ...['mpeg4-mov', 'mpeg4-mov-acopy', 'mpeg4-3gp', 'mpeg4-3gp-acopy'],
    ...['mpeg4-m4v', 'mpeg4-m4v-acopy', 'mpeg4-mp4-silent'],
    ...['mpeg4-mp4-tagged', 'mpeg4-mp4-tagged-acopy'],
  ])
  // Without sound there is one format for each container, and the extra silent MP4 isn't added a
  // second time.
  expect(labels('libx264', false, 'ios')).toEqual([
    ...['h264-mp4-silent', 'mpeg4-mp4-silent', 'mpeg4-mov-silent'],
    ...['mpeg4-3gp-silent', 'mpeg4-m4v-silent', 'mpeg4-mp4-tagged-silent'],
  ])
})
