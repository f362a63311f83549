/*
 * Checks that the server's texts follow the `Accept-Language` header. The first group compares
 * known sentences, among them the English ones used for a language without texts. The second walks
 * through whole responses in Arabic and looks for words left in English. Both use `ask`, which
 * sends the shared `token` of a user signed in before each test.
 */
import { beforeEach, expect, it } from 'vitest'
import { createLocalServer, type LocalServer } from './app'
import { control } from './testing'

let server: LocalServer
let token: string
beforeEach(async () => {
  server = createLocalServer({ log: () => {}, pace: 0, checkSignatures: false })
  token = (await control(server, 'sign-in', {})).token
})

async function ask(path: string, language: string, body?: object) {
  const headers = { 'Accept-Language': language, Authorization: `Bearer ${token}` }
  const request = body ? { method: 'POST', body: JSON.stringify(body) } : {}
  const answer = await server.fetch(
    new Request(`http://localhost/serv/api/${path}`, { headers, ...request }),
  )
  return answer.json()
}

it.each([
  ['zh-Hant', '最受歡迎', '請先登入'],
  ['de', 'Am beliebtesten', 'Melde dich an, um weiterzumachen'],
  ['ar-EG,ar;q=0.9', 'الأكثر حبًا', 'سجّل الدخول للمتابعة'],
  ['ja', 'Most loved', 'Please log in to continue'],
])(
  'writes plans and refusals in the language of the request, or else in English: %s',
  async (language, badge, refusal) => {
    const { data } = await ask('v1/products', language)
    expect(data.subscriptions.map((plan: any) => plan.badge_text)).toContain(badge)
    // An empty token makes the request anonymous, which brings about the refusal. The next
    // `beforeEach` signs in again.
    token = ''
    expect(await ask('v1/user/memberships', language)).toMatchObject({ msg: refusal })
  },
)

/**
 * Four Latin letters in a row count as an English word, so short units such as "MP3" pass.
 */
const latin = /[a-z]{4,}/i
/** Names of songs and companies, and words that are the same in every language. */
const same = /«[^»]*»|QOVA|WeChat|Alipay|Douyin|MIDI/g

it.each([
  ['v1/tasks', 'title description locked_text friendly_message'],
  ['v1/badges', 'name title description'],
  ['v1/products', 'name description benefits duration_name badge_text label'],
  ['v1/songs/ranking/config', 'content'],
  ['v1/discovery/categories', 'label'],
  ['v1/user/credit-history', 'action_text'],
  ['v1/user/credit-batches', 'source_type_text'],
  ['v1/invoices/orders', 'product_name'],
  ['v1/invoices', 'reject_reason'],
  ['v1/feedback', 'reply_content'],
  ['v1/config/greeting', 'text'],
  ['v1/config/quick-create-entry', 'entry_text'],
  ['v2/topics', 'label query title text'],
])('returns no English text for a request in Arabic: %s', async (path, fields) => {
  // Only these fields are meant for readers. Codes and ids beside them are in Latin letters in any
  // language.
  const wanted = new Set(fields.split(' '))
  const said: string[] = []
  // `JSON.stringify` serves to visit each value at any depth. This can't be an arrow function,
  // because `this` is the object or array that holds the value. Items of an array have only an
  // index as key, so they go by the name "benefits".
  JSON.stringify(await ask(path, 'ar'), function (key, value: unknown) {
    const name = Array.isArray(this) ? 'benefits' : key
    if (typeof value === 'string' && wanted.has(name)) said.push(value)
    return value
  })
  // Without this, a renamed field or an empty list would let the next check pass with nothing to
  // look at.
  expect(said).not.toEqual([])
  expect(said.filter((text) => latin.test(text.replace(same, '')))).toEqual([])
})
