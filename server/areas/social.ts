/** People: profiles, following, blocking, and privacy settings. */
import { Hono, type Context } from 'hono'
import { answer, Refusal } from '../answers'
import { API, area } from '../area'
import { bodyOf, mapPage, pageOf, queryOf } from '../fields'
import { requireUser, userOf } from '../local'
import { ownerOf, privacyDefaults, privacyOf } from '../privacy'
import { profileRecord } from '../world/profile'
import { notify } from '../world/notifications'
import { countAction } from '../world/tasks'
import type { User } from '../world/types'
import { canOpen, followersOf, hasBlocked, publicUser, songsOf } from '../world/views'

export default area(API, (local) => {
  const routes = new Hono()

  // Gives the person from the path or refuses with 404, so handlers can use the result without a
  // check.
  const personOf = (context: Context): User => {
    const user = local.world.users.get(Number(context.req.param('id')))
    if (!user) throw new Refusal('NOT_FOUND', { status: 404 })
    return user
  }

  routes.get('/user/:id{\\d+}', (context) => {
    const person = personOf(context)
    const viewer = userOf(local, context)
    // `profileRecord` comes second, so its fields win where both records have the same name.
    return answer(context, {
      ...publicUser(local.world, person, viewer),
      ...profileRecord(local, person),
    })
  })

  routes.get('/users/:id{\\d+}/songs/count', (context) => {
    const visibility = queryOf(context).text('visibility', 'public')
    const viewer = userOf(local, context)
    // `canOpen` applies whatever was asked for, so "all" means all songs that this viewer may
    // open. Any value other than "all" and "public" counts the songs that aren’t public.
    const songs = songsOf(local.world, personOf(context)).filter(
      (song) =>
        canOpen(song, viewer) &&
        (visibility === 'all' || song.isPublic === (visibility === 'public')),
    )
    return answer(context, { song_count: songs.length, count: songs.length })
  })

  // Reads the current sets, so it must be called after a change, not before. `following` and
  // `is_following` always hold the same value.
  const followState = (viewer: User, person: User) => ({
    user_id: person.id,
    following: viewer.following.has(person.id),
    is_following: viewer.following.has(person.id),
    is_mutual: viewer.following.has(person.id) && person.following.has(viewer.id),
    target_followers_count: followersOf(local.world, person).length,
    my_following_count: viewer.following.size,
  })

  routes.post('/users/:id{\\d+}/follow', (context) => {
    const viewer = requireUser(local, context)
    const person = personOf(context)
    // Compares objects, not ids, so `requireUser` must return the very object that is in
    // `world.users`.
    if (person === viewer) throw new Refusal('CANNOT_FOLLOW_SELF')
    // Asks whether the other person has blocked the viewer, not the reverse.
    if (hasBlocked(person, viewer.id)) throw new Refusal('BLOCKED')
    // Following again unfollows: the player's button sends the same request for both.
    if (!viewer.following.delete(person.id)) {
      // Reached only if `delete` found nothing to remove. A person who is followed again moves to
      // the end of the set, and the action and the notification are repeated.
      viewer.following.add(person.id)
      countAction(local, viewer, 'creator_followed')
      notify(local, { to: person, kind: 'follow', from: viewer })
    }
    return answer(context, followState(viewer, person))
  })

  routes.delete('/users/:id{\\d+}/unfollow', (context) => {
    const viewer = requireUser(local, context)
    const person = personOf(context)
    // Unlike the follow route, this never toggles: repeating it changes nothing and gives the same
    // state.
    viewer.following.delete(person.id)
    return answer(context, followState(viewer, person))
  })

  routes.post('/users/follow/status', async (context) => {
    const viewer = requireUser(local, context)
    // Ids without a user are dropped, so they have no entry in the answer.
    const people = (await bodyOf(context))
      .ids('user_ids')
      .flatMap((id) => local.world.users.get(id) ?? [])
    return answer(context, {
      following_status: Object.fromEntries(
        people.map((person) => [person.id, followState(viewer, person)]),
      ),
    })
  })

  // Shared by both lists. `ownerOf` receives the privacy setting that governs the list, and `list`
  // then collects the people of the owner it returns.
  const sendPeople = (
    context: Context,
    setting: 'following_visible' | 'followers_visible',
    list: (owner: User) => User[],
  ) => {
    const viewer = userOf(local, context)
    const all = list(ownerOf(local, context, setting))
    // Filters before paging, so pages stay full and the total leaves out people whom the viewer
    // has blocked.
    const people = all.filter(({ id }) => !hasBlocked(viewer, id))
    const page = mapPage(pageOf(people, queryOf(context)), (person) =>
      publicUser(local.world, person, viewer),
    )
    return answer(context, { ...page, total: page.pagination.total })
  }

  routes.get('/users/followers', (context) =>
    sendPeople(context, 'followers_visible', (owner) => followersOf(local.world, owner)),
  )
  routes.get('/users/following', (context) =>
    sendPeople(context, 'following_visible', (owner) => {
      const mutual = queryOf(context).text('filter') === 'mutual'
      // A set keeps the order of insertion: following 3, then 8, then 5 gives 5, 8, 3. Ids of
      // users who no longer exist are skipped, and "mutual" keeps those who follow the owner back.
      return [...owner.following]
        .toReversed() // latest first
        .flatMap((id) => local.world.users.get(id) ?? [])
        .filter((person) => !mutual || person.following.has(owner.id))
    }),
  )

  routes.post('/user/block', async (context) => {
    const viewer = requireUser(local, context)
    const person = local.world.users.get((await bodyOf(context)).number('user_id'))
    if (!person || person === viewer) throw new Refusal('INVALID_REQUEST')
    viewer.blocked.add(person.id)
    // Blocking ends the following in both directions, so neither remains in the other’s lists or
    // counts. Repeating the request is harmless, because the sets ignore it.
    viewer.following.delete(person.id)
    person.following.delete(viewer.id)
    return answer(context, { user_id: person.id, is_blocked: true })
  })

  routes.get('/user/privacy-settings', (context) =>
    answer(context, privacyOf(requireUser(local, context))),
  )
  routes.post('/user/privacy-settings', async (context) => {
    const user = requireUser(local, context)
    const fields = await bodyOf(context)
    // Goes through the known settings, not the sent fields, so unknown names are never stored. A
    // setting that wasn’t sent keeps its value.
    for (const name of Object.keys(privacyDefaults)) {
      if (fields.has(name)) user.privacy[name] = fields.flag(name)
    }
    return answer(context, privacyOf(user))
  })
  return routes
})
