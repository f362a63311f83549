/** What each user is told, newest first. */
import { Hono } from 'hono'
import { answer } from '../answers'
import { API, area } from '../area'
import { areaState } from '../areaState'
import { requireUser } from '../local'
import { personNamed } from '../world/world'

const HOUR = 3_600_000

interface Notification {
  id: number
  userId: number
  category: 'system' | 'follows' | 'comments' | 'likes'
  title: string
  content: string
  fromUserId?: number
  songId?: number
  isRead: boolean
  createdAt: number
}

export const notifications = areaState((world): Notification[] => {
  const demo = personNamed(world, 'noor')
  const song = [...world.songs.values()].find(({ userId }) => userId === demo.id)!
  const texts: Omit<Notification, 'id' | 'userId' | 'createdAt'>[] = [
    {
      category: 'comments',
      title: 'Inês Falcão',
      content: 'The last line of the chorus. How dare you.',
      fromUserId: personNamed(world, 'ines').id,
      songId: song.id,
      isRead: false,
    },
    {
      category: 'follows',
      title: 'Chidi Eze',
      content: 'started following you',
      fromUserId: personNamed(world, 'chidi').id,
      isRead: false,
    },
    {
      category: 'system',
      title: 'Your song is on the weekly chart',
      content: `“${song.title}” made it into the top thirty.`,
      songId: song.id,
      isRead: false,
    },
    {
      category: 'system',
      title: 'Welcome to QOVA',
      content: 'A line is enough to begin with.',
      isRead: true,
    },
  ]
  return texts.map((text, index) =>
    Object.assign(text, {
      id: 9001 + index,
      userId: demo.id,
      createdAt: world.startedAt - (index * 17 + 1) * HOUR,
    }),
  )
})

export default area(API, (local) => {
  const routes = new Hono()

  routes.get('/notifications/unread_count', (context) => {
    const user = requireUser(local, context)
    const unread = notifications(local).filter(
      (notification) => notification.userId === user.id && !notification.isRead,
    )
    return answer(context, { unread: unread.length })
  })
  return routes
})
