/*
 * Runs the saving of reference strengths against a replaced API client, so requests can be
 * inspected and their answers chosen. Each test saves through the composable and then looks at the
 * recorded edits or at what the cards would show. The saved strengths live at module level and
 * outlast a test, so a new user signs in before each one to clear them.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { setLocalePreference } from '@/locales/translate'
import { apiClient } from '@/services/base/apiClient'
import { ApiError } from '@/services/base/apiError'
import type { LyricsDraft } from '@/utils/chat/types'
import { useDraftReferencePresets } from './useDraftReferencePresets'
import { useMusicContinuation } from './useMusicContinuation'

const { saveReferencePreset, savedReferencePreset, savedReferenceDocument } =
  useDraftReferencePresets()
const draft: LyricsDraft = { title: 'Lisbon', draft_reference: { request_id: 'r', revision: 0 } }

/**
 * The bodies of all posts since the test began, in order.
 */
let edits: any[]
let answerEdit: (body: any) => unknown
let user = 200

/**
 * A number not used before makes this a change of owner, which empties the saved and pending
 * strengths.
 */
const signIn = () => useMusicContinuation().initialize(++user)

beforeEach(async () => {
  setLocalePreference('en')
  edits = []
  // By default the server echoes the document, but names the draft by a message id and raises its
  // revision to 1.
  answerEdit = ({ document }) => ({
    document: { ...document, draft_reference: { message_id: 5, revision: 1 } },
  })
  // Three kinds of reads are told apart by the end of the path; whatever is neither access nor
  // reference gets a bare conversation state.
  vi.spyOn(apiClient, 'get').mockImplementation(async (path) => {
    if (path.endsWith('/access')) return { status: 0, data: { flow_version: 1 } } as any
    if (!path.endsWith('/reference')) return { status: 0, data: { state: { revision: 1 } } }
    return { status: 0, data: { request_id: 'r', revision: 8, audio_reference_preset: 'creative' } }
  })
  vi.spyOn(apiClient, 'post').mockImplementation(async (_path, body) => {
    edits.push(body)
    return { status: 0, data: answerEdit(body) } as any
  })
  await signIn()
})

it('shows a saved strength on every card of the draft, until another user signs in', async () => {
  await saveReferencePreset('s', { ...draft, style_weight: 1 }, 'faithful')
  expect(edits[0].document).toMatchObject({ title: 'Lisbon', audio_reference_preset: 'faithful' })
  // The draft's own weight of 1 must not be sent along with a preset.
  expect(edits[0].document.style_weight).toBeUndefined()
  // This draft shares no id with the one that was saved. It is found through message id 5 from the
  // answer, and the saved revision 1 beats its own 0.
  const reloaded = { draft_reference: { message_id: 5, revision: 0 } }
  expect(savedReferencePreset(draft, 's')).toBe('faithful')
  expect(savedReferenceDocument(reloaded, 's')?.draft_reference?.revision).toBe(1)
  expect(savedReferencePreset(draft, 'another')).toBeUndefined()
  await signIn()
  expect(savedReferencePreset(draft, 's')).toBeUndefined()
})

it('reuses the request id if the answer to a save was lost, but not for another strength', async () => {
  const answered = answerEdit
  // The error carries no error key, so it is unknown whether the server saved anything, and the
  // request stays pending.
  answerEdit = () => {
    throw new ApiError('lost', { errMsg: 'request:fail timeout' })
  }
  await expect(saveReferencePreset('s', draft, 'faithful')).rejects.toThrow('lost')
  answerEdit = answered
  await saveReferencePreset('s', draft, 'faithful')
  await saveReferencePreset('s', draft, 'creative')
  const [lost, repeated, other] = edits.map(({ request_id }) => request_id)
  expect(repeated).toBe(lost)
  expect(other).not.toBe(lost)
  // The third save builds on revision 1 from the second one's answer, though the draft passed in
  // still says 0.
  expect(edits[2].draft_reference.revision).toBe(1)
})

it('shows the strength from the server if it was changed elsewhere', async () => {
  // A conflict makes the composable read the reference, which the replaced client answers with
  // 'creative' at revision 8.
  answerEdit = () => {
    throw new ApiError('Conflict', { errorKey: 'CREATION_REFERENCE_CONFLICT' })
  }
  await expect(saveReferencePreset('s', draft, 'faithful')).rejects.toThrow(
    'The reference strength was changed elsewhere.',
  )
  expect(savedReferencePreset(draft, 's')).toBe('creative')
})
