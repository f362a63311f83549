/** Offers in named spots of the app. There are none until a rule's `data` brings some. */
import { Hono } from 'hono'
import { answer } from '../answers'
import { API, area } from '../area'
import { bodyOf } from '../fields'

export default area(API, () => {
  const routes = new Hono()
  const none = { slots: {}, popup_queue: { commercial_priority: 40 } }

  routes.get('/commercial-campaigns/entries', (context) => answer(context, none))
  routes.get('/commercial-campaigns/slots', (context) => answer(context, none))
  routes.post('/commercial-campaigns/:code/touch', async (context) => {
    const type = (await bodyOf(context)).text('event_type')
    return answer(context, { event_type: type, slot: null })
  })
  return routes
})
