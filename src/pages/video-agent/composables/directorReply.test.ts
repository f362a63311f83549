/*
 * Checks that a director's answer is read the same way whether it arrives as text with a JSON card
 * or from the stored history. A small helper builds the fenced text, and shared sample assets
 * carry one usable and one refused address, so the media counts show the filtering. Further cases
 * cover the user's own stored messages and the replacement of mode words in shown text.
 */
import { beforeEach, describe, expect, it } from 'vitest'
import { setLocalePreference } from '@/locales/translate'
import { mapHistoryMessage, parseDirectorReply } from './directorReply'
import { localizeModeWords } from './modeWords'

// The expected labels are English, so the locale is set before each test.
beforeEach(() => setLocalePreference('en'))

/**
 * A string goes into the fence unchanged, which lets a case supply broken JSON; other values are
 * serialised first.
 */
const fence = (card: unknown) =>
  `Here is the plan.\n\n\`\`\`json\n${typeof card === 'string' ? card : JSON.stringify(card)}\n\`\`\``
const action = { action_id: 'go', label: 'Film it', intent: 'confirm_current' }
const file = { url: 'https://media.example/a.png', media_type: 'image' }
/**
 * The second file has an address that isn't http or https, so these two files yield one medium in
 * a plan.
 */
const assets = [
  { name: 'Mother', file_manifest: { files: [file, { ...file, url: 'javascript:alert(1)' }] } },
]

describe('a reply', () => {
  // A review yields no media although it has the same assets. Broken JSON keeps the text and loses
  // the card, while a numeric tpl becomes the string '7' and unusable actions become an empty
  // list.
  it.each([
    {
      with: 'a plan',
      card: { tpl: 'video_production_plan', data: { assets, actions: [action] } },
      read: { message_type: 'decision', template: 'video_production_plan', actions: [action] },
      media: 1,
    },
    {
      with: 'designs to review',
      card: { tpl: 'video_asset_review', data: { assets, decision: { actions: [action] } } },
      read: { message_type: 'asset', actions: [action] },
      media: 0,
    },
    { with: 'an incomplete card', card: '{"tpl":', read: { message_type: 'result', template: '' } },
    {
      with: 'a card with invalid values',
      card: { tpl: 7, data: { actions: 'none', assets: { files: 1 } } },
      read: { message_type: 'result', template: '7', actions: [] },
    },
  ])('with $with has its text, and the valid parts of its card', ({ card, read, media = 0 }) => {
    const reply = parseDirectorReply('1', fence(card))
    expect(reply).toMatchObject({ text: 'Here is the plan.', ...read })
    expect(reply.media).toHaveLength(media)
  })

  // The history holds the card in its payload and the text without a fence. The missing turn_id
  // doesn't matter, as toEqual ignores undefined properties.
  it('is the same when loaded from the history', () => {
    const card = { tpl: 'video_production_plan', data: { assets, actions: [action] } }
    const stored = {
      id: 1,
      role: 'assistant',
      content: 'Here is the plan.',
      payload: card,
    } as const
    expect(mapHistoryMessage(stored)).toEqual(parseDirectorReply('1', fence(card)))
  })
})

// The file: address is dropped, and the edit turns into a template with its data.
it('restores the files and edits of a user’s message from the history', () => {
  const payload = { image_url: [file.url, 'file:///secret'], artifact_edit: { title: 'Shot 2' } }
  expect(mapHistoryMessage({ id: 2, role: 'user', content: 'Her', payload })).toMatchObject({
    text: 'Her',
    media: [{ url: file.url, type: 'image' }],
    template: 'video_artifact_edit',
    templateData: { edit: { title: 'Shot 2' } },
  })
})

// The last row must stay unchanged: "reference" before "photo" and the "original" inside
// "unoriginal" aren't mode names.
it.each([
  ['Shall we use reference mode?', 'Shall we use Use as inspiration?'],
  ['采用 Faithful 模式', '采用 Recreate the original'],
  ['用reference来拍', '用Use as inspiration来拍'],
  ['内化爆点', 'Use as inspiration'],
  ['faithful', 'Recreate the original'],
  ['Use your reference photo, an unoriginal one', 'Use your reference photo, an unoriginal one'],
])('translates "%s" to "%s"', (text, shown) => expect(localizeModeWords(text)).toBe(shown))
