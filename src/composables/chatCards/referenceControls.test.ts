/*
 * Runs the two finders on hand-built confirmation messages to check what a conversation's history
 * yields: the task and document of each ordered draft, and the strength a reference was last
 * confirmed with.
 */
import { expect, it } from 'vitest'
import { buildChatExtension } from '@/utils/chat/extension'
import type { ChatMessage, LyricsDraft } from '@/utils/chat/types'
import { findAcceptedContinuationDrafts, findSavedReferencePresets } from './referenceControls'

const confirmation = (draft: LyricsDraft, payload = {}) =>
  ({
    role: 'user',
    extensions: buildChatExtension({
      source: 'draft_confirm',
      intent: 'confirm_lyrics_generate_music',
      fields: [],
      payload: { draft, ...payload },
    }),
  }) as ChatMessage

const draft: LyricsDraft = { title: 'A', continuation: { draft_id: 'd1' } }

// The id inside the presentation name wins over `accepted_task_id`. A leading zero fails the
// pattern, so "07" falls back to 8. The string "8" and 0 are not valid ids, and leave the draft
// out of the map.
it.each([
  [{ message_presentation_id: 'continuation-task-7', accepted_task_id: 8 }, 7],
  [{ message_presentation_id: 'continuation-task-07', accepted_task_id: 8 }, 8],
  [{ accepted_task_id: '8' }, undefined],
  [{ accepted_task_id: 0 }, undefined],
])('a confirmation with %j names the task %s', (payload, taskId) => {
  const accepted = findAcceptedContinuationDrafts([confirmation(draft, payload)])
  expect(accepted.get('d1')).toEqual(taskId && { taskId, document: draft })
})

it('finds the reference strength with which a draft was last confirmed', () => {
  const heard = (audio_reference_preset: string, fields: LyricsDraft = {}) =>
    confirmation({
      audio_url: 'a.mp3',
      audio_reference_preset: audio_reference_preset as never,
      draft_reference: { message_id: 5, request_id: 'r' },
      ...fields,
    })
  // 'loud' is no known strength and is skipped, so 'faithful' stays, having replaced 'creative'
  // under the same key.
  const messages = [heard('creative'), heard('faithful'), heard('loud')]
  expect([...findSavedReferencePresets(messages)]).toEqual([['message:5', 'faithful']])
  expect(findSavedReferencePresets([heard('creative', { cover_type: 'none' })]).size).toBe(0)
})
