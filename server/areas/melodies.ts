/** Melodies read from sheet music, and drafts that wait for one. */
import { Hono, type Context } from 'hono'
import { answer, Refusal } from '../answers'
import { API, area } from '../area'
import { preparationRecord } from '../chat/generate'
import { chooseMelody, findMelody, melodyRecord } from '../chat/melodies'
import { bodyOf } from '../fields'
import { requireUser } from '../local'

/**
 * Lets signed-in users look at a melody, settle which reading of it to use, and follow a draft
 * that waits for one. The melody routes share melodyOf, which searches by user and id and refuses
 * with 404 if it finds none. When resolving, this happens before the body is read. The choice is
 * then made on that same melody object, so the record sent back reflects it, and a choice that
 * chooseMelody turns down gives 400.
 */
export default area(API, (local) => {
  const routes = new Hono()
  const melodyOf = (context: Context) => {
    const melody = findMelody(local, requireUser(local, context).id, context.req.param('id')!)
    if (!melody) throw new Refusal('NOT_FOUND', { http: 404 })
    return melody
  }
  routes.get('/melody-references/:id', (context) =>
    answer(context, melodyRecord(local, melodyOf(context))),
  )
  routes.post('/melody-references/:id/resolve', async (context) => {
    const melody = melodyOf(context)
    if (!chooseMelody(melody, (await bodyOf(context)).text('choice_id'))) {
      throw new Refusal('INVALID_REQUEST', { http: 400 })
    }
    return answer(context, melodyRecord(local, melody))
  })
  routes.get('/melody-generations/:id', (context) => {
    const record = preparationRecord(local, requireUser(local, context), context.req.param('id'))
    if (!record) throw new Refusal('NOT_FOUND', { http: 404 })
    return answer(context, record)
  })
  return routes
})
