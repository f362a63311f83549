/** Progress of songs that are being made. */
import { Hono } from 'hono'
import { answer, Refusal } from '../answers'
import { API, area } from '../area'
import { findTask, statusOf } from '../chat/tasks'
import { requireUser } from '../local'
import { texts } from '../texts'
import { songRecord } from '../world/views'

/**
 * Tells a user how far one of their tasks has got, with its songs and the title, styles and tags
 * that it was given. The client has to ask again to see progress, as each request gets a single
 * answer.
 */
const recordingFailed = texts(
  'The recording failed. Your credits are back.',
  '生成失败，积分已退回。',
  'Die Aufnahme ist misslungen. Deine Credits sind zurück.',
  'فشل التسجيل. عادت أرصدتك.',
)

export default area(API, (local) => {
  const routes = new Hono()
  routes.get('/queue/:id', (context) => {
    const user = requireUser(local, context)
    const task = findTask(local, Number(context.req.param('id')))
    // An unknown task gives `undefined` on the left and so the same 404 as a task of another user.
    if (task?.userId !== user.id) throw new Refusal('NOT_FOUND', { http: 404, status: 404 })
    // Asked once and reused below, so the error message always fits the status in the same reply.
    const status = statusOf(local, task)
    const { title, styles, tags } = task.draft
    return answer(context, {
      task_id: task.id,
      status,
      songs: task.songs.map((song) => songRecord(local.world, song, user)),
      params: { title, styles, tags },
      error_message: status === 'failed' ? recordingFailed : '',
    })
  })
  return routes
})
