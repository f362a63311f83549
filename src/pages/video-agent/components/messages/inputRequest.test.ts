/*
 * Checks what the card of an input request shows: its status compared with the current request,
 * the text for its state and its preview. Requests and uploads come from small builders with valid
 * defaults, so each case names only what matters to it. An upload belongs to its request through
 * the shared id r1.
 */
import { describe, expect, it } from 'vitest'
import type { VideoInputRequest } from '@/services/videoAgentRecords'
import type { VideoInputUpload } from '../../records'
import { currentRequest, requestPreview, stateText } from './inputRequest'

const request = (fields: Partial<VideoInputRequest> = {}): VideoInputRequest => ({
  request_id: 'r1',
  need_id: 'n1',
  name: 'The singer',
  asset_kind: 'character',
  usage_role: 'lead',
  status: 'waiting',
  required: true,
  can_design: true,
  project_revision: 1,
  ...fields,
})
/**
 * Attaches files to a request the way the server does, within the manifest of its asset.
 */
const withFiles = (asset_kind: string, files: object[]) =>
  request({ asset_kind, asset: { file_manifest: { files } } } as never)

const upload = (phase: VideoInputUpload['phase'], file = {}): VideoInputUpload => ({
  requestId: 'r1',
  phase,
  file: { id: 'f1', type: 'image', progress: 44.6, ...file },
})

// The same id takes over the live status. A waiting request gives way to one with another id and
// becomes superseded, while a fulfilled one keeps its status.
it.each([
  ['waiting', 'r1', 'fulfilled', 'fulfilled'],
  ['waiting', 'r2', 'waiting', 'superseded'],
  ['fulfilled', 'r2', 'waiting', 'fulfilled'],
] as const)(
  'request r1, stored as %s, while the current request %s is %s, is shown as %s',
  (stored, request_id, status, shown) => {
    const live = request({ request_id, status })
    expect(currentRequest(request({ status: stored }), live).status).toBe(shown)
  },
)

// The progress of 44.6 is shown rounded. After a completed upload the text follows the request
// again, which is still waiting here.
it.each([
  [undefined, 'Waiting for you to choose materials'],
  [upload('uploading'), 'Uploading 45%'],
  [upload('binding'), 'Saving material'],
  [upload('failed'), 'Not yet completed'],
  [upload('completed'), 'Waiting for you to choose materials'],
])('describes the state of the upload %o as "%s"', (own, text) => {
  expect(stateText(request(), own)).toBe(text)
})

describe('the preview of a request', () => {
  const url = (name: string) => `https://a.example/${name}`
  const image = { media_type: 'image', url: url('photo') }
  const board = { media_type: 'image', role: 'identity_board', url: url('board') }
  const carrier = { media_type: 'video', role: 'semantic_carrier', url: url('carrier') }
  const video = { media_type: 'video', url: url('video'), thumb_url: url('thumb') }
  // Carries both a file and a preview, so the cases can tell which of them is used.
  const local = upload('uploading', { file: '/tmp/a.mp4', preview: '/tmp/a.jpg' })

  // A request for a picture shows the upload's preview, and one for a video shows the uploaded
  // file itself. An attached video goes before the upload, but a semantic_carrier doesn't count as
  // one: alone it gives no address, and with an upload it yields to that.
  it.each([
    ['the design, not the photo', withFiles('character', [image, board]), undefined, board.url],
    ['the file being uploaded', request(), local, '/tmp/a.jpg'],
    ['nothing for a semantic_carrier', withFiles('reference_video', [carrier]), undefined, ''],
    ['the attached video', withFiles('reference_video', [carrier, video]), local, video.url],
    ['the video being uploaded', withFiles('reference_video', [carrier]), local, '/tmp/a.mp4'],
  ])('is %s', (_, shown, own, address) => {
    expect(requestPreview(shown, own).url).toBe(address)
  })

  it('has a poster for a video', () => {
    const given = withFiles('reference_video', [video])
    // The poster follows the same order: the attached video's own frame wins over the preview of
    // the upload.
    expect(requestPreview(given, local).poster).toBe(video.thumb_url)
    const bare = request({ asset_kind: 'reference_video' })
    // With nothing attached, the upload's preview serves as the poster.
    expect(requestPreview(bare, local).poster).toBe('/tmp/a.jpg')
  })
})
