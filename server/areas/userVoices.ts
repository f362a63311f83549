/** The singing voices of users. None can be cloned here yet. */
import { Hono } from 'hono'
import { answer } from '../answers'
import { API, area } from '../area'
import { requireUser } from '../local'
import { globalConfig } from './config'
import { tierLevelOf } from './membership'

export default area(API, (local) => {
  const routes = new Hono()

  routes.get('/user-voices/options', (context) => {
    const level = tierLevelOf(local, requireUser(local, context).id)
    const { min_tier_level, min_tier_name } = globalConfig.vip_features.custom_voice
    return answer(context, {
      enabled: false,
      can_create: false,
      voices: [],
      commerce: {
        current_tier_level: level,
        required_tier_level: min_tier_level,
        required_tier_name: min_tier_name,
        has_tier_access: level >= min_tier_level,
      },
    })
  })
  return routes
})
