/** Files that a user has given to the agent. */
import { type Context, Hono } from 'hono'
import { answer, Refusal } from '../answers'
import { API, area } from '../area'
import { bodyOf, pageOf, queryOf } from '../fields'
import { requireUser } from '../local'
import { PAGE_HEIGHT, PAGE_WIDTH } from '../media/documentPages'
import { addMediaItem, mediaItemsOf, mediaTypes, soundFactsOf } from '../mediaItems'

/** On the local server, every document has this many pages. */
const PAGES = 3

export default area(API, (local) => {
  const routes = new Hono()

  // Must give the stored list itself, not a copy, because the handlers below replace and remove
  // items in it directly.
  const itemsOf = (context: Context) => mediaItemsOf(local, requireUser(local, context).id)
  // Returns the position as well as the item, since a change replaces the entry and a deletion
  // removes it by index. Only the user's own list is searched, so another user's item counts as
  // not found.
  const findOwn = (context: Context) => {
    const items = itemsOf(context)
    // An id that is not a number becomes NaN, which equals no id, so the index is -1 and the
    // request is refused.
    const index = items.findIndex(({ id }) => id === Number(context.req.param('id')))
    if (index < 0) throw new Refusal('NOT_FOUND', { http: 404 })
    return { items, index, item: items[index]! }
  }

  routes.get('/media-library/counts', (context) => {
    const items = itemsOf(context)
    const count = (wanted: string) => items.filter(({ type }) => type === wanted).length
    // Each known type gets an entry, with 0 if the user has no such file.
    return answer(context, Object.fromEntries(mediaTypes.map((type) => [type, count(type)])))
  })

  routes.get('/media-library', (context) => {
    const query = queryOf(context)
    const wanted = query.text('type', 'all')
    const focused = query.number('focus_id')
    // Moves the focused item to the front: 7, 8, 9 with focus on 8 becomes 8, 7, 9. The sort is
    // stable, so the others keep their order, and toSorted leaves the stored list as it is.
    const items = itemsOf(context)
      .filter(({ type }) => wanted === 'all' || type === wanted)
      .toSorted((a, b) => Number(b.id === focused) - Number(a.id === focused))
    // Cut into pages after sorting, so that the focused item is on the first page.
    return answer(context, pageOf(items, query))
  })

  // Creates a new item even for a known file, because a cancelled upload deletes the item that it created.
  routes.post('/media-library', async (context) => {
    const user = requireUser(local, context)
    const fields = await bodyOf(context)
    // Looking the type up in the known ones narrows it for the compiler and gives undefined for
    // any other text.
    const type = mediaTypes.find((known) => known === fields.text('type'))
    const url = fields.text('url')
    if (!type || !url.startsWith('https://')) throw new Refusal('INVALID_REQUEST', { http: 400 })
    // Sound facts are added for audio only. For other types the spread gets false, which adds no
    // fields.
    const item = addMediaItem(local, user.id, {
      type,
      url,
      name: fields.text('name'),
      size: fields.number('size'),
      duration: fields.number('duration'),
      ...(type === 'audio' && soundFactsOf(fields)),
    })
    return answer(context, item)
  })

  routes.patch('/media-library/:id', async (context) => {
    const { items, index, item } = findOwn(context)
    if (item.type !== 'audio') throw new Refusal('INVALID_REQUEST', { http: 400 })
    // Only the facts that soundFactsOf takes from the body can change. The rest is copied from the
    // old item.
    items[index] = { ...item, ...soundFactsOf(await bodyOf(context)) }
    return answer(context, items[index])
  })

  routes.get('/media-library/:id/preview', (context) => {
    const { item } = findOwn(context)
    const page = queryOf(context).number('page', 1)
    // Pages count from 1, and the first is the default. With three pages, 0 and 4 are refused, as
    // is any item that is not a document.
    if (item.type !== 'file' || page < 1 || page > PAGES) {
      throw new Refusal('INVALID_REQUEST', { http: 400 })
    }
    const url = `https://media.qova.example/documents/${item.id}/${page}.svg`
    return answer(context, { url, width: PAGE_WIDTH, height: PAGE_HEIGHT, total_pages: PAGES })
  })

  routes.delete('/media-library/:id', (context) => {
    const { items, index } = findOwn(context)
    // Removes the entry from the stored list in place, so the next request no longer finds it.
    items.splice(index, 1)
    return answer(context)
  })
  return routes
})
