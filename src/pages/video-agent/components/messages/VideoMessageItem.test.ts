// @vitest-environment jsdom
import { afterEach, describe, expect, it } from 'vitest'
import { h } from 'vue'
import { mountPage, resetRuntime } from '@/runtime/testing'
import type { VideoDirectorMessage, VideoWorkflowTemplate } from '../../records'
import VideoMessageItem from './VideoMessageItem.vue'

afterEach(resetRuntime)

/**
 * Builds a valid reply with one button; a test overrides just the fields it is about.
 */
const message = (fields: Partial<VideoDirectorMessage>): VideoDirectorMessage => ({
  id: '1',
  role: 'assistant',
  message_type: 'result',
  text: 'Here it is.',
  actions: [{ action_id: 'go', label: 'Go on', intent: 'confirm_current' }],
  media: [],
  template: '',
  templateData: {},
  progressSteps: [],
  ...fields,
})
/**
 * The extra props come last, so a test can replace the active state set here.
 */
const show = (fields: Partial<VideoDirectorMessage>, props = {}) =>
  mountPage(() => h(VideoMessageItem, { message: message(fields), active: true, ...props }))
const labels = () =>
  [...document.querySelectorAll('button')].map(({ textContent }) => textContent.trim())

const cards: VideoWorkflowTemplate[] = [
  'video_creative_directions',
  'video_production_plan',
  'video_asset_intake_review',
  'video_asset_plan',
  'video_asset_generation_jobs',
  'video_asset_review',
  'video_generation_jobs',
  'video_generation_confirmation',
  'video_input_request',
]
/**
 * Names of card fields, each of which gets the same invalid value in a round of the test below.
 */
const fields =
  'directions shot_count shots asset_profile assets failures total_duration_sec layout jobs request'
/**
 * Covers a missing value, plain values, a list of unusable entries and a record whose own fields
 * have the wrong type.
 */
const nonsense = [null, 'text', 7, [null, 'text', [], {}], { file_manifest: 'text', asset: [] }]

describe('a reply with invalid card data', () => {
  // The last name isn't among the cards above and checks that an unknown template still shows the
  // reply's text.
  it.each([...cards, 'video_of_tomorrow'])('shows its text with card %s', async (template) => {
    for (const value of nonsense) {
      const templateData = Object.fromEntries(fields.split(' ').map((key) => [key, value]))
      await show({ template, templateData })
      expect(document.body.textContent).toContain('Here it is.')
      // Needed within the loop, as afterEach runs just once per case. Otherwise the text of an
      // earlier mount could satisfy the check.
      resetRuntime()
    }
  })
})

it('shows no buttons for a film that a newer one has replaced', async () => {
  await show({ template: 'video_generation_completed' })
  expect(document.body.textContent).toContain('Here it is.')
  // The message does carry the action "Go on", so an empty result proves that it was held back.
  expect(labels()).toEqual([])
})

it.each([
  { state: {}, answers: 1 },
  { state: { busy: true }, answers: 0 },
  { state: { active: false }, answers: 0 },
])('restores the previous design unless busy or inactive: $state', async ({ state, answers }) => {
  const heard: unknown[] = []
  // A single earlier version, 3, is there to go back to, so the card has something to restore.
  const asset = { asset_id: 'a1', profile: { previewVersions: [{ revision: 3 }] } }
  const templateData = { revision: 6, assets: [asset] }
  const onAction = (action: unknown) => heard.push(action)
  await show({ template: 'video_asset_review', templateData }, { onAction, ...state })
  const restore = [...document.querySelectorAll('button')].find(({ textContent }) =>
    textContent.includes('Restore'),
  )
  // A missing button and a disabled one both count as no answer: the optional call skips the
  // first, and a click on the second does nothing.
  restore?.click()
  expect(heard).toHaveLength(answers)
  if (!answers) return
  // The two revisions must not be mixed up: 3 names the design to bring back, and 6 comes from the
  // card's own data.
  expect(heard[0]).toMatchObject({
    action_id: 'restore-a1',
    video_action: { asset_id: 'a1', preview_revision: 3, project_revision: 6 },
  })
})
