/**
 * Calls for people and tests on this machine: rules, sent messages, received reports, pushes, and a reset. README.md in
 * this folder explains how to use them.
 */
import { Hono } from 'hono'
import { onlyThisMachine } from './access'
import { outbox } from './codes'
import { importPrice } from './contentTransfers'
import { bodyOf } from './fields'
import { newToken, type Local } from './local'
import { rules, type Rule } from './rules'
import { demoAccount, people, type PersonName } from './seed/people'
import { grantCredits, spendCredits } from './world/credits'
import { notify } from './world/notifications'
import { createWorld, newId, personNamed } from './world/world'
import { complaints } from './areas/reports'
import { deviceReports } from './areas/device'
import { trackedEvents } from './areas/logs'
import { push } from './areas/simulation'
import { orders, payments } from './world/orders'

/**
 * `hasOwn` rejects inherited names such as `toString`, which `in` would accept.
 */
const isPerson = (name: string): name is PersonName => Object.hasOwn(people, name)

export function controlRoutes(local: Local): Hono {
  const routes = new Hono()
  // Hono runs handlers in the order in which they were added, so this has to stay above the
  // routes. One added before it would answer without the check.
  routes.use('*', onlyThisMachine)

  /** Gives a token for the demo account or another one, so that tests can skip the login page. */
  routes.post('/sign-in', async (context) => {
    const name = (await bodyOf(context)).text('as', demoAccount.person)
    if (!isPerson(name)) return context.json({ error: `nobody is called ${name}` }, 400)
    return context.json({ token: newToken(local, personNamed(local.world, name)) })
  })
  routes.get('/outbox', (context) => context.json(outbox(local)))
  routes.get('/log-events', (context) => context.json(trackedEvents(local)))
  // Orders from before the world's start are left out, so the report shows only what has been
  // ordered since then.
  routes.get('/reports', (context) =>
    context.json({
      ...deviceReports(local),
      complaints: complaints(local),
      payments: payments(local),
      orders: [...orders(local).values()].filter(
        ({ createdAt }) => createdAt >= local.world.startedAt,
      ),
    }),
  )

  routes.get('/rules', (context) => context.json(rules(local)))
  routes.post('/rules', async (context) => {
    const rule = (await bodyOf(context)).all() as Partial<Rule>
    if (typeof rule.match !== 'string') return context.json({ error: 'match is missing' }, 400)
    // Puts the new rule at the front, so the list runs from newest to oldest.
    rules(local).unshift(rule as Rule)
    return context.json(rules(local))
  })
  routes.post('/rules/clear', (context) => {
    // Empties the existing array instead of replacing it, so code that already holds the list sees
    // the change too.
    rules(local).length = 0
    return context.json([])
  })

  routes.post('/push', async (context) => {
    const fields = await bodyOf(context)
    return context.json({ phones: push(local, fields.raw('message'), fields.text('cid')) })
  })

  /** Sets the demo account's credits and the price of an import. */
  routes.post('/credits', async (context) => {
    const fields = await bodyOf(context)
    const user = personNamed(local.world, demoAccount.person)
    // Without a balance in the request, the current one is wanted, and the difference below is 0.
    const wanted = fields.number('balance', user.credit)
    // Moves the balance by the difference instead of overwriting it: from 240 to 5 spends 235,
    // from 240 to 300 grants 60.
    if (wanted > user.credit) grantCredits(user, { amount: wanted - user.credit, at: local.now() })
    else spendCredits(user, { amount: user.credit - wanted, at: local.now() })
    const price = importPrice(local)
    // Changes the shared object that `beginTransfer` reads, so the new price applies from the next
    // import. Without a price in the request, the old one stays.
    price.credits = fields.number('import_price', price.credits)
    return context.json({ balance: user.credit, import_price: price.credits })
  })

  /** Lets another user like or comment on a song of the demo account, or follow the account. */
  routes.post('/visit', async (context) => {
    const { world } = local
    const fields = await bodyOf(context)
    const name = fields.text('by', 'ines')
    if (!isPerson(name)) return context.json({ error: `nobody is called ${name}` }, 400)
    const from = personNamed(world, name)
    const to = personNamed(world, demoAccount.person)
    // Takes the first song of the demo account and relies on there being one. It is looked up for
    // a follow too, which doesn't use it.
    const song = [...world.songs.values()].find(({ userId }) => userId === to.id)!
    const action = fields.text('action', 'like')
    // Actions other than `follow` and `comment` count as a like.
    if (action === 'follow') {
      from.following.add(to.id)
      notify(local, { to, kind: 'follow', from })
    } else if (action === 'comment') {
      const comment = {
        id: newId(world),
        songId: song.id,
        userId: from.id,
        text: fields.text('text', 'This one stays with me.'),
        createdAt: local.now(),
        isPinned: false,
        likedBy: new Set<number>(),
        otherLikes: 0,
      }
      // Stored in the world as well as passed to the notification, so that the comment exists
      // where the notification points.
      world.comments.set(comment.id, comment)
      notify(local, { to, kind: 'comment', from, song, comment })
    } else {
      // `likedBy` is a set, so a repeated like by the same person isn't counted twice there,
      // though `notify` is called again.
      song.likedBy.add(from.id)
      notify(local, { to, kind: 'like', from, song })
    }
    return context.json({ ok: true })
  })

  routes.post('/reset', (context) => {
    // Swaps the whole world object. Handlers therefore have to read `local.world` during each
    // request, as those above do: a reference kept from earlier would still point to the old
    // world.
    local.world = createWorld(local.now())
    return context.json({ ok: true })
  })
  return routes
}
