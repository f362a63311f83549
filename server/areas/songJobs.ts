/** What is made from a finished song: its voice and its band apart, its notes. */
import { Hono } from 'hono'
import { answer, Refusal } from '../answers'
import { API, area } from '../area'
import { areaState } from '../areaState'
import { bodyOf } from '../fields'
import type { Song } from '../world/types'
import { spendCredits } from '../world/credits'
import { tierLevelOf } from './membership'
import { ownSongOf } from './songs'

const STEM_CREDITS = 50
const STEM_MS = 4000

const stemJobs = areaState(() => new Map<number, number>())

export default area(API, (local) => {
  const routes = new Hono()

  const stemRecord = (song: Song) => {
    const startedAt = stemJobs(local).get(song.id)
    if (startedAt === undefined) return {}
    if (local.now() - startedAt < STEM_MS) return { two_status: 1 }
    const address = `https://media.qova.example/songs/${song.id}`
    return {
      two_status: 2,
      vocal_url: `${address}.voice.wav`,
      instrumental_url: `${address}.band.wav`,
    }
  }
  routes.get('/songs/:id{\\d+}/stem', (context) =>
    answer(context, stemRecord(ownSongOf(local, context).song)),
  )
  routes.post('/songs/:id{\\d+}/stem', async (context) => {
    const { song, user } = ownSongOf(local, context)
    if ((await bodyOf(context)).text('stem_mode') !== 'two') {
      throw new Refusal('NOT_AVAILABLE', { http: 501 })
    }
    if (tierLevelOf(local, user.id) < 1) throw new Refusal('NEED_VIP', { http: 403 })
    if (!stemJobs(local).has(song.id)) {
      const at = local.now()
      spendCredits(user, { amount: STEM_CREDITS, action: 'stem', text: 'Stems', at })
      stemJobs(local).set(song.id, local.now())
    }
    return answer(context, stemRecord(song))
  })

  // Never made so far, which is what an empty record says.
  for (const kind of ['transcription', 'midi']) {
    routes.get(`/songs/:id{\\d+}/${kind}`, (context) => {
      ownSongOf(local, context)
      return answer(context, {})
    })
    routes.post(`/songs/:id{\\d+}/${kind}`, () => {
      throw new Refusal('NOT_AVAILABLE', { http: 501 })
    })
  }
  return routes
})
