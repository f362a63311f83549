/*
 * Checks which design step follows from the facts of an item, and what the turns sent to the
 * director contain. The items pass through the real `readVideoWorkspace`, so facts that a row
 * omits get the reader's defaults.
 */
import { expect, it } from 'vitest'
import { setLocalePreference } from '@/locales/translate'
import { readVideoWorkspace } from '@/services/videoWorkspace'
import { designAction, nextDesignRequest, opinionAction } from './workspaceRequests'

/**
 * The facts are spread last so that they can replace the type too, as the row with `shot` does.
 */
const item = (facts: object) =>
  readVideoWorkspace({ items: [{ type: 'asset', id: 'a', title: 'Mother', ...facts }] }).items[0]!
const isOld = { preview_is_current: false }

// The first row has two possible steps, and the pending change wins over the missing picture. An
// uploaded picture gets no step even if its preview is old.
it.each([
  { facts: { design_pending: true, generation_mode: 'text_spec_only' }, next: 'update' },
  { facts: { generation_mode: 'text_spec_only' }, next: 'reference' },
  { facts: { generation_mode: 'image_to_image', ...isOld }, next: 'preview' },
  { facts: { generation_mode: 'image_to_image' }, next: undefined },
  { facts: { generation_mode: 'upload', ...isOld }, next: undefined },
  { facts: { type: 'shot', design_pending: true }, next: undefined },
])('for an item with $facts, the next design request is $next', ({ facts, next }) => {
  expect(nextDesignRequest(item(facts))).toBe(next)
})

it('names the item in each message to the director, and adds a command for a new design', () => {
  setLocalePreference('en')
  expect(designAction('update', item({}), 7)).toMatchObject({
    payload: { user_message: 'Update “Mother” with my changes.' },
    video_action: { intent: 'prepare_assets', asset_id: 'a', project_revision: 7 },
  })
  // The spaces around the remark are kept, so two of them follow the colon.
  expect(opinionAction(item({}), ' older ').payload).toEqual({
    user_message: 'About “Mother”:  older ',
  })
})
