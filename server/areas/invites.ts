/** What inviting friends has brought. */
import { Hono } from 'hono'
import { answer } from '../answers'
import { API, area } from '../area'
import { mapPage, pageOf, queryOf } from '../fields'
import { requireUser } from '../local'
import { INVITATION_CREDITS, invitationsBy } from '../world/invitations'
import { serverTime, smallUser } from '../world/views'
import { globalConfig } from './config'

const { credit_per_creation, songs_per_creation } = globalConfig.invite_registration_rewards

export default area(`${API}/user`, (local) => {
  const routes = new Hono()

  routes.get('/invite-summary', (context) => {
    const invitations = invitationsBy(local, requireUser(local, context).id)
    const total_reward =
      invitations.filter(({ isRewarded }) => isRewarded).length * INVITATION_CREDITS
    return answer(context, {
      invite_count: invitations.length,
      total_reward,
      creatable_songs: Math.floor(total_reward / credit_per_creation) * songs_per_creation,
    })
  })

  routes.get('/invites', (context) => {
    const invitations = invitationsBy(local, requireUser(local, context).id)
    const isChinese = context.req.header('Accept-Language')?.toLowerCase().startsWith('zh')
    const [done, open] = isChinese ? ['已完成首次创作', '已注册'] : ['First song done', 'Signed up']
    const page = mapPage(pageOf(invitations, queryOf(context)), (invitation) => {
      const friend = smallUser(local.world, local.world.users.get(invitation.friendId)!)
      return {
        id: invitation.friendId,
        avatar: friend.avatar,
        name: friend.nickname,
        invited_at: serverTime(invitation.at),
        status: invitation.isRewarded ? done : open,
        points: invitation.isRewarded ? INVITATION_CREDITS : 0,
      }
    })
    const { page: number, total_pages } = page.pagination
    return answer(context, { ...page, page: number, has_more: number < total_pages })
  })
  return routes
})
