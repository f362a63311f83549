/** The phone behind the app: its identity, its reports, and whether its app is up to date. */
import { randomBytes } from 'node:crypto'
import { Hono } from 'hono'
import { answer } from '../answers'
import { API, area } from '../area'
import { areaState } from '../areaState'
import { bodyOf } from '../fields'
import { sha256, userOf } from '../local'
import { languageFor, type TextLanguage } from '../texts'

const CREDENTIAL_SECONDS = 3600

/** The phone that a user's pushes go to, and its language. */
interface Binding extends Record<string, unknown> {
  user_id?: number
  language: TextLanguage
}

/** Reports of the app that tests read at /control/reports. */
export const deviceReports = areaState(() => ({
  bindings: [] as Binding[],
  conversions: [] as Record<string, unknown>[],
  pushClicks: [] as number[],
}))

export default area(API, (local) => {
  const routes = new Hono()

  /**
   * Identities of phones by key. A phone keeps its identity if it sends the identity itself, or any key it has sent
   * before.
   */
  const identities = areaState(() => new Map<string, string>())
  routes.post('/device/identity/sync', async (context) => {
    const fields = await bodyOf(context)
    const keys = fields.list('identity_keys').map((key) => JSON.stringify(key))
    const install = fields.text('install_id')
    const known = identities(local)
    const id =
      fields.text('stored_identity_id') ||
      [install, ...keys].map((key) => known.get(key)).find(Boolean) ||
      `dev_${sha256(install).slice(0, 24)}`
    for (const key of [install, ...keys]) known.set(key, id)
    return answer(context, { identity_id: id })
  })

  routes.post('/user/device/bind', async (context) => {
    const user = userOf(local, context) // phones are bound before anybody signs in, too
    const language = languageFor(context)
    const phone = (await bodyOf(context)).all()
    deviceReports(local).bindings.push({ ...phone, user_id: user?.id, language })
    return answer(context)
  })

  routes.post('/client-logs/credentials', (context) => {
    const now = Math.floor(local.now() / 1000)
    return answer(context, {
      environment: 'testing',
      endpoint: 'log.qova.example',
      topicId: 'local',
      credentials: {
        tmpSecretId: `local-${randomBytes(8).toString('hex')}`,
        tmpSecretKey: randomBytes(16).toString('hex'),
        sessionToken: randomBytes(24).toString('hex'),
      },
      refreshAfter: now + CREDENTIAL_SECONDS / 2,
      expiredTime: now + CREDENTIAL_SECONDS,
    })
  })

  routes.post('/ad/event', async (context) => {
    deviceReports(local).conversions.push((await bodyOf(context)).all())
    return answer(context)
  })

  // To offer an update, add a rule: `server/README.md` has an example.
  routes.post('/app-update/check', (context) => answer(context, { has_update: false }))

  routes.post('/push/jobs/:id{\\d+}/click', (context) => {
    deviceReports(local).pushClicks.push(Number(context.req.param('id')))
    return answer(context)
  })
  return routes
})
