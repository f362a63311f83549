/** Messages to customer service, which answers after some seconds. */
import { Hono } from 'hono'
import { answer, Refusal } from '../answers'
import { API, area } from '../area'
import { areaState } from '../areaState'
import { bodyOf, mapPage, pageOf, queryOf } from '../fields'
import { userOf } from '../local'
import { serverTime } from '../world/views'
import { DAY, newId, personNamed } from '../world/world'
import { texts } from '../texts'

/**
 * Delay in milliseconds before the pace is applied: with a pace of 0.5 the answer comes after
 * 10,000.
 */
const ANSWERED_AFTER = 20_000
/**
 * Measured with the string's length, which counts UTF-16 units, so many emoji take two or more.
 */
const LONGEST = 500
const MOST_FILES = 4

/**
 * No status is stored. Whether a message is pending or replied follows from answeredAt and the
 * current time at each request, so no timer is needed to deliver the answer.
 */
interface Feedback {
  id: number
  userId: number
  category: string
  content: string
  createdAt: number
  /** Time at which customer service answers. */
  answeredAt: number
  /**
   * Takes precedence over the times: a resolved message is shown as resolved whether or not it has
   * been answered.
   */
  isResolved?: boolean
}

/**
 * The state starts with three messages of one user, newest first, the order that the post route
 * keeps by adding at the front.
 */
const feedback = areaState((world): Feedback[] => {
  const userId = personNamed(world, 'noor').id
  // Fields in more are spread last and so replace the defaults. By default a message is answered
  // at the moment it was written; Infinity lies after any current time and keeps the first one
  // pending for good.
  const written = (daysAgo: number, category: string, content: string, more = {}) => {
    const createdAt = world.startedAt - daysAgo * DAY
    return {
      id: newId(world),
      userId,
      category,
      content,
      createdAt,
      answeredAt: createdAt,
      ...more,
    }
  }
  return [
    written(1, '功能建议', 'A metronome while I hum would help me a lot.', {
      answeredAt: Infinity,
    }),
    written(9, '程序缺陷', 'The second verse was cut off on my older phone.'),
    written(31, '界面审美', 'The lyrics could be larger at night.', { isResolved: true }),
  ]
})

export default area(API, (local) => {
  const routes = new Hono()

  routes.get('/feedback', (context) => {
    const user = userOf(local, context)
    // For a visitor who isn't signed in, user?.id is undefined and matches no record, so the list
    // is empty instead of refused.
    const own = feedback(local).filter(({ userId }) => userId === user?.id)
    // The first song's cover serves as the picture in replies. In a world without songs it is
    // undefined, and replies have no picture.
    const cover = [...local.world.songs.values()][0]?.coverUrl
    const page = mapPage(pageOf(own, queryOf(context)), (record) => {
      // The boundary counts as answered. A message sent at 1,000 with a pace of 1 is pending until
      // 20,999 and replied from 21,000 on.
      const isAnswered = record.answeredAt <= local.now()
      const { id, category, content, createdAt, isResolved } = record
      return {
        id,
        category,
        content,
        created_at: serverTime(createdAt),
        status: isResolved ? 'resolved' : isAnswered ? 'replied' : 'pending',
        reply_content: isAnswered
          ? texts(
              'Thank you for writing. We are looking into it.',
              '感谢反馈，我们正在处理。',
              'Danke für deine Nachricht. Wir kümmern uns darum.',
              'شكرًا لرسالتك. نحن نتابع الأمر.',
            )
          : '',
        reply_images: isAnswered && cover ? [cover] : [],
      }
    })
    return answer(context, {
      list: page.list,
      page: page.pagination.page,
      total: page.pagination.total,
    })
  })

  routes.post('/feedback', async (context) => {
    const fields = await bodyOf(context)
    const content = fields.text('content')
    const files = fields.list('images')
    // Both limits are inclusive: 500 units of text and 4 files pass, 501 or 5 don't. Empty text is
    // refused even if there are pictures.
    if (!content || content.length > LONGEST || files.length > MOST_FILES) {
      throw new Refusal('INVALID_REQUEST')
    }
    // Messages can be sent without signing in. They are stored under user 0, and the list route
    // doesn't show them to signed-out visitors.
    const record = {
      id: newId(local.world),
      userId: userOf(local, context)?.id ?? 0,
      category: fields.text('category'),
      content,
      createdAt: local.now(),
      answeredAt: local.now() + ANSWERED_AFTER * local.pace,
    }
    // Adding at the front keeps the newest message first, as the list route doesn't sort.
    feedback(local).unshift(record)
    return answer(context, { id: record.id })
  })

  routes.get('/feedback/group-qrcode', (context) =>
    answer(context, { url: 'https://media.qova.example/groups/late-night-canteen.svg' }),
  )
  return routes
})
