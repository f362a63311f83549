/*
 * Checks the request that a turn is made into: which list an attachment's address lands in, how
 * the kind of a recording joins the extension, which lyrics settings are refused, and what video
 * turns and the continuation data add. The cases go through one helper that supplies a minimal
 * turn, so a case names just the fields it is about. Refusals are matched by their English text,
 * which is why the language is set before each case.
 */
import { beforeEach, describe, expect, it } from 'vitest'
import { setLocalePreference } from '@/locales/translate'
import { updatePlaybackHint } from '@/utils/playbackHint'
import type { AgentTurn } from './agentTurn'
import { buildTurnRequest, withContinuationHint } from './turnRequest'

beforeEach(() => setLocalePreference('en'))

const build = (turn: Partial<AgentTurn>) =>
  buildTurnRequest({ sessionId: 's', message: 'Hello', ...turn }, 'turn')

const extension = (payload: Record<string, unknown>) => ({
  schema: 'qova.chat.extensions.v1' as const,
  source: 'tpl_button',
  intent: 'select_plan',
  fields: [],
  payload,
})

describe('attachments', () => {
  // A stated `type` beats the ending of the address: the same .mp3 goes to `doc_url` as a file and
  // to `link_url` as a link. Without a type, the ending must stand before "?" or at the very end,
  // so `b.png/page` counts as a link. A bare `data:` address lands in no list.
  it.each([
    { attachment: 'https://a/b.OGG?x=1', list: 'audio_url' },
    { attachment: 'https://a/b.docx', list: 'doc_url' },
    { attachment: 'https://a/b.png/page', list: 'link_url' },
    { attachment: { url: 'https://a/b.mp3', type: 'file' as const }, list: 'doc_url' },
    { attachment: { url: 'https://a/b.mp3', type: 'link' as const }, list: 'link_url' },
    { attachment: 'data:image/png;base64,AA', list: undefined },
  ])('$attachment goes to $list', ({ attachment, list }) => {
    const { image_url, audio_url, video_url, doc_url, link_url } = build({
      attachments: [attachment],
    })
    const filled = Object.entries({ image_url, audio_url, video_url, doc_url, link_url })
      .filter(([, urls]) => urls.length > 0)
      .map(([name]) => name)
    expect(filled).toEqual(list ? [list] : [])
  })

  it('add the kind of a recording to the data that the turn already has', () => {
    const recording = { url: 'https://a/b.mp3', type: 'audio' as const, audio_kind: 'full_song' }
    const { ext } = build({ attachments: [recording], extension: extension({ plan: 1 }) })
    // The payload may hold more than is listed here, as `melody_reference_capability` is always
    // added. Keys count from 1, `index` from 0.
    expect(ext).toMatchObject({
      intent: 'select_plan',
      fields: [{ key: 'audio_context_1', value: expect.stringContaining('Full song；用户标记') }],
      payload: { plan: 1, audio_items: [{ index: 0, audio_kind: 'full_song' }] },
    })
  })
})

describe('the lyrics of a quoted song', () => {
  it('can’t be changed in contradictory ways', () => {
    const song = { songId: 1, lyrics_edit_mode: 'partial' as const }
    const plan = extension({ selected_plan: { cover_type: 'style', lyrics_edit_mode: 'rewrite' } })
    expect(() => build({ referencedSong: song, extension: plan })).toThrow(/Lyrics processing/)
    expect(() => build({ referencedSong: song, coverType: 'lyrics' })).toThrow(/original lyrics/)
    // With no cover type in the turn or the extension, the song's "partial" isn't sent.
    expect(build({ referencedSong: song }).referenced_song?.lyrics_edit_mode).toBeUndefined()
  })
})

it('a turn about videos needs a valid project id', () => {
  const project = (project_id: string) => extension({ video_agent: { project_id } })
  // Sixteen times "AB" gives the 32 hex digits that an id needs; the spaces and capitals must be
  // gone from the result.
  expect(build({ extension: project(` ${'AB'.repeat(16)} `) })).toMatchObject({
    session_domain: 'video',
    video_project_id: 'ab'.repeat(16),
    client_type: 'app',
  })
  expect(() => build({ extension: project('../x') })).toThrow('This session expired.')
})

it('adds the playing song and the version of the continuation flow to a turn', () => {
  updatePlaybackHint(7, true)
  const { ext } = withContinuationHint(build({}), 1)
  expect(ext.payload).toEqual({
    melody_reference_capability: 2,
    continuation: {
      protocol: 1,
      request_id: 'turn',
      expected_flow_version: 1,
      playback_hint: { song_id: 7, playing: true },
    },
  })
})
