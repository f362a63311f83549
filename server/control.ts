/**
 * For people and tests on this machine: rules for answers, what was sent and received, pushes, and a
 * fresh start. README.md of this folder shows each call.
 */
import { Hono } from 'hono'
import { onlyThisMachine } from './access'
import { outbox } from './codes'
import { bodyOf } from './fields'
import { newToken, type Local } from './local'
import { rules, type Rule } from './rules'
import { demoAccount } from './seed/people'
import { createWorld, personNamed } from './world/world'
import { deviceReports } from './areas/device'
import { trackedEvents } from './areas/logs'
import { push } from './areas/simulation'
import { orders, payments } from './orders'

export function controlRoutes(local: Local): Hono {
  const routes = new Hono()
  routes.use('*', onlyThisMachine)

  routes.get('/account', (context) => context.json(demoAccount))
  /** A token for the demo account, so that a journey need not begin with the sign-in page. */
  routes.post('/sign-in', (context) => {
    const user = personNamed(local.world, demoAccount.person)
    return context.json({ token: newToken(local, user) })
  })
  routes.get('/outbox', (context) => context.json(outbox(local)))
  routes.get('/log-events', (context) => context.json(trackedEvents(local)))
  routes.get('/reports', (context) =>
    context.json({
      ...deviceReports(local),
      payments: payments(local),
      orders: [...orders(local).values()],
    }),
  )

  routes.get('/rules', (context) => context.json(rules(local)))
  routes.post('/rules', async (context) => {
    const rule = (await bodyOf(context)).all() as Partial<Rule>
    if (typeof rule.match !== 'string') return context.json({ error: 'match is missing' }, 400)
    rules(local).unshift(rule as Rule)
    return context.json(rules(local))
  })
  routes.post('/rules/clear', (context) => {
    rules(local).length = 0
    return context.json([])
  })

  routes.post('/push', async (context) => {
    const fields = await bodyOf(context)
    return context.json({ phones: push(local, fields.raw('message'), fields.text('cid')) })
  })

  routes.post('/reset', (context) => {
    local.world = createWorld(local.now())
    return context.json({ ok: true })
  })
  return routes
}
