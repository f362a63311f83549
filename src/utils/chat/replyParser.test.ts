/*
 * Checks how the agent's replies become messages, from clean JSON to broken or half-arrived text.
 * Most cases run a reply through the parser, and some also through the step that turns the result
 * into a message. The suggested questions are tested directly too, because the parser cuts them
 * out of the text before it looks for an object. The samples at the top are shared and never
 * changed.
 */
import { describe, expect, it } from 'vitest'
import { growingReplyText, parseAssistantReply, templateToMessage } from './replyParser'
import { extractSuggestedQuestions } from './suggestedQuestions'

/**
 * Indents the JSON, so that the object spans several lines.
 */
const fenced = (value: unknown) => `\`\`\`json\n${JSON.stringify(value, null, 2)}\n\`\`\``
const questions = ['Should she come back?', 'More guitar?', 'A duet, perhaps?']

/**
 * The lyrics hold characters that could mislead a scanner for quotes and brackets: a quote
 * followed by a comma, an apostrophe, section marks, braces and a backslash.
 */
const draft = {
  tpl: 'lyrics_viewer',
  title: 'Boxes by the Door',
  lyrics: '[Verse 1]\nShe said, "Lisbon", and I laughed\n[Chorus]\nIt\'s Friday, {hey} 你好\\o/',
  styles: 'warm folk',
  duration: 184,
}

describe('a reply of prose, a card and questions', () => {
  const reply = `A warm goodbye.\n\n${fenced(draft)}\n\n${JSON.stringify(questions)}`

  it('is split into these three parts', () => {
    // The card has no text of its own, so the prose before it becomes the content.
    expect(templateToMessage(parseAssistantReply(reply))).toMatchObject({
      type: 'draft_editor',
      role: 'qova',
      content: 'A warm goodbye.',
      data: draft,
      suggestedQuestions: questions,
    })
  })

  // Cuts the reply after each character in turn. What was shown for the shorter part must be the
  // beginning of what is shown for the longer one.
  it('never takes back a shown word while it is still arriving', () => {
    let last = { text: '', lyrics: '' }
    for (let end = 1; end <= reply.length; end++) {
      const part = reply.slice(0, end)
      // Until the lyrics have begun to arrive there may be no data at all, which counts as empty
      // text.
      const lyrics = String(parseAssistantReply(part).data?.lyrics ?? '')
      const text = growingReplyText(part)
      expect(lyrics.slice(0, last.lyrics.length)).toBe(last.lyrics)
      expect(text.slice(0, last.text.length)).toBe(last.text)
      last = { text, lyrics }
    }
    // Without this check, a parser that always returned empty text would pass the loop.
    expect(last).toEqual({ text: 'A warm goodbye.', lyrics: draft.lyrics })
  })
})

describe('reading the card of a reply', () => {
  // The blank kind of plan A is filled from the reply around it, while plan B keeps its own.
  const plans = [
    { name: 'A', cover_type: '' },
    { name: 'B', cover_type: 'lyrics' },
  ]

  // Replies given as objects skip the text parsing; those given as strings also test the repair of
  // broken JSON. The repeated "la " makes 51 characters, just over the limit of 50 from which
  // lyrics are recognised without a template.
  it.each([
    {
      told: 'finds plans without a template',
      reply: { plans, thoughtProcess: 'Three ways to sing it', cover_type: 'style' },
      parsed: {
        tpl: 'plan_selector',
        content: 'Three ways to sing it',
        data: { plans: [{ name: 'A', cover_type: 'style' }, plans[1]] },
      },
    },
    {
      told: 'finds lyrics without a template',
      reply: { lyrics: 'la '.repeat(17) },
      parsed: { tpl: 'lyrics_viewer' },
    },
    {
      told: 'ignores lyrics with their own type',
      reply: { lyrics: 'la '.repeat(17), type: 'poem' },
      parsed: { isJSON: true, content: '' },
    },
    {
      told: 'accepts raw line breaks in a text',
      reply: '{"tpl":"lyrics_viewer","lyrics":"one, \ntwo"}',
      parsed: { tpl: 'lyrics_viewer', content: '', data: { lyrics: 'one, \ntwo' } },
    },
    {
      told: 'repairs loose quotes and commas',
      reply: 'Here: {"tpl":"title_selector","titles":[{"title":"Say "yes" now"},]}',
      parsed: { content: 'Here:', data: { titles: [{ title: 'Say "yes" now' }] } },
    },
    {
      told: 'converts fields of the wrong type',
      reply: { tpl: 'title_selector', content: ['a', 'b'], titles: ['One', null, { title: 1989 }] },
      parsed: { content: 'a, b', data: { titles: [{ title: 'One' }, { title: '1989' }] } },
    },
  ])('$told', ({ reply, parsed }) => {
    expect(parseAssistantReply(reply)).toMatchObject(parsed)
  })
})

// Numbers and lists stay as written: "1e3" must not turn into 1000. Empty replies get "..." so
// that the bubble isn't blank, and a half-written object is cut off behind the text before it.
it.each([
  ['', '...'],
  ['Dear {name}, sing along', 'Dear {name}, sing along'],
  ['1e3', '1e3'],
  ['["one", 2]', '["one", 2]'],
  ['<html>{ "half": ', '<html>'],
  [{ type: 'text', content: 5 }, '5'],
  [null, '...'],
])('%j is shown as the text %j', (reply, content) => {
  expect(templateToMessage(parseAssistantReply(reply))).toMatchObject({ type: 'text', content })
})

describe('suggested questions', () => {
  const list = JSON.stringify(questions)

  // "rest" is what remains once the found part is cut out, and a case without it expects no
  // questions. A lead-in line goes together with its list. The doubled sample has six questions,
  // which is too many.
  it.each([
    {
      told: 'are found below their lead-in',
      text: `Done.\n你想怎么调整？\n${list}`,
      rest: 'Done.',
    },
    { told: 'are found beside their lead-in', text: `Done.\n请选择 ${list}`, rest: 'Done.' },
    { told: 'are found in a code block', text: `Done. \`\`\`JSON\n${list}\`\`\``, rest: 'Done. ' },
    { told: 'are taken from the last of two lists', text: `${list}\n${list}`, rest: `${list}\n` },
    {
      told: 'are found after an apostrophe in brackets',
      text: `[it's late]\n${list}`,
      rest: `[it's late]\n`,
    },
    { told: 'are ignored after other words', text: `Done: ${list}` },
    { told: 'are ignored in an object', text: `{"a":\n${list}}` },
    { told: 'are ignored in an unfinished object', text: `{"a":\n${list}` },
    { told: 'are ignored if very short', text: '["Yes?", "No?"]' },
    { told: 'are ignored if too many', text: JSON.stringify([...questions, ...questions]) },
    { told: 'are ignored far from the end', text: list + ' '.repeat(1500) },
    { told: 'are not confused with section marks', text: '[Soft piano, warm strings]\nla la' },
  ])('$told', ({ text, rest }) => {
    const found = extractSuggestedQuestions(text)
    expect(found?.questions).toEqual(rest === undefined ? undefined : questions)
    // Checks the two positions as well as the questions, since the parser uses them to cut the
    // list out of the reply.
    if (found) expect(text.slice(0, found.start) + text.slice(found.end)).toBe(rest)
  })
})
