/** Covers that the server draws for a song: one job at a time, and each is charged once. */
import { Hono } from 'hono'
import { answer, Refusal } from '../answers'
import { API, area } from '../area'
import { checkCoverAddress } from '../coverAddress'
import { bodyOf, type Fields, queryOf } from '../fields'
import type { Local } from '../local'
import {
  addCoverJob,
  type CoverJob,
  coverJobsOf,
  coverOffer,
  coverPictures,
  coverStatus,
  type CoverWish,
  isCoverJobRunning,
} from '../world/coverJobs'
import { spendCredits } from '../world/credits'
import type { Song, User } from '../world/types'
import { serverTime } from '../world/views'
import { ownSongOf } from './songs'
import { texts } from '../texts'

const MB = 1024 * 1024
const LONGEST_PROMPT = 800

const OFFER_CHANGED = [
  'AIGC_COVER_OFFER_CHANGED',
  texts(
    'The price or the number of covers has changed',
    '生成规格已更新',
    'Der Preis oder die Zahl der Cover hat sich geändert',
    'تغيّر السعر أو عدد الأغلفة',
  ),
] as const

/**
 * While the job is running, refunded_credit is reported as 0, whatever the job holds. output_count
 * is the number of the job's own candidates and credit_cost the price it was started at, so later
 * changes to the offer don't alter old records.
 */
function jobRecord(local: Local, song: Song, job: CoverJob) {
  const { wish } = job
  const isRunning = isCoverJobRunning(local, job)
  return {
    id: job.id,
    status: coverStatus(local, job),
    candidates: coverPictures(local, job, song),
    output_count: job.candidates.length,
    credit_cost: job.cost,
    refunded_credit: isRunning ? 0 : job.refunded,
    error_message: '',
    created_at: serverTime(job.createdAt),
    user_prompt: wish.prompt,
    smart_polish: wish.polish,
    reference_song: wish.withSong,
    reference_image_url: wish.referenceUrl,
    has_reference_image: wish.referenceUrl !== '',
  }
}

/**
 * Reads the wish from a request. The song only counts as a reference when polishing is on: with
 * smart_polish false and an empty prompt nothing is left to draw from, and the request is refused.
 * An empty body passes, since both flags default to true.
 */
function wishOf(body: Fields): CoverWish {
  const polish = body.flag('smart_polish', true)
  const wish = {
    prompt: body.text('prompt'),
    polish,
    withSong: polish && body.flag('reference_song', true),
    referenceUrl: body.text('reference_image_url'),
  }
  const isTold = wish.prompt !== '' || wish.withSong
  // 800 is still accepted, 801 is not. The length counts UTF-16 units, so many emoji count as two.
  if (!isTold || wish.prompt.length > LONGEST_PROMPT) {
    throw new Refusal('INVALID_REQUEST', { http: 400 })
  }
  // The result isn't used, so a bad address can only be stopped by an exception from this call.
  if (wish.referenceUrl) checkCoverAddress(wish.referenceUrl)
  return wish
}

/** Starts a job. Repeated requests, and requests while another job for the song is running, return the existing job. */
function start(local: Local, own: { song: Song; user: User }, body: Fields, wish: CoverWish) {
  const { song, user } = own
  const requestId = body.text('request_id')
  if (!requestId) throw new Refusal('INVALID_REQUEST', { http: 400 })
  // Looked up before the price is compared and before anything is charged. A retry therefore gets
  // its job back even if the offer has changed since, and doesn't pay twice. A new request_id sent
  // while another job is running gets that job, with that job's wish.
  const known = coverJobsOf(local, song).find(
    (job) => job.requestId === requestId || isCoverJobRunning(local, job),
  )
  if (known) return known
  const { credit_cost: cost, output_count } = coverOffer
  // The app sends back the price and the number of covers it showed to the user. If either differs
  // from the current offer, nothing is charged and the answer is a 409.
  const isAgreed =
    body.number('expected_credit_cost') === cost &&
    body.number('expected_output_count') === output_count
  if (!isAgreed) throw new Refusal(OFFER_CHANGED, { http: 409 })
  const createdAt = local.now()
  const action = {
    action: 'aigc_cover_generate',
    text: texts('Cover art', '封面创作', 'Coverbild', 'صورة الغلاف'),
  }
  // Paid before the job is added, so if spending throws, no job exists. The charge is stored with
  // the job.
  const charge = spendCredits(user, { amount: cost, ...action, at: createdAt })
  return addCoverJob(local, song, { requestId, createdAt, wish, cost, charge })
}

export default area(API, (local) => {
  const routes = new Hono()
  const root = '/songs/:id{\\d+}/ai-cover'

  // Searches only this song's jobs, so the id of another song's job gives a 404. So does an id
  // that isn't a number, because NaN equals nothing.
  const jobOf = (song: Song, id: string): CoverJob => {
    const job = coverJobsOf(local, song).find((candidate) => candidate.id === Number(id))
    if (!job) throw new Refusal('NOT_FOUND', { http: 404 })
    return job
  }

  routes.get(`${root}/options`, (context) => {
    const { song } = ownSongOf(local, context)
    const jobs = coverJobsOf(local, song)
    const running = jobs.find((job) => isCoverJobRunning(local, job))
    return answer(context, {
      enabled: true,
      ...coverOffer,
      max_reference_image_size_bytes: 10 * MB,
      smart_polish_default: true,
      reference_song_default: true,
      active_job: running ? jobRecord(local, song, running) : null,
      has_history: jobs.length > 0,
    })
  })

  routes.get(`${root}/jobs`, (context) => {
    const { song } = ownSongOf(local, context)
    const query = queryOf(context)
    // Keeps the page between 1 and 50: a page_size of 0 becomes 1, and 200 becomes 50.
    const size = Math.min(50, Math.max(1, query.number('page_size', 10)))
    // Without a cursor the limit is Infinity, so every job counts as older. Paging relies on
    // coverJobsOf listing higher ids first: jobs 9, 8, 7 with a size of 2 give 9 and 8 with the
    // cursor "8", and the next request gives 7 with an empty cursor.
    const last = query.number('cursor', Infinity)
    const older = coverJobsOf(local, song).filter((job) => job.id < last)
    const items = older.slice(0, size)
    return answer(context, {
      items: items.map((job) => jobRecord(local, song, job)),
      next_cursor: older.length > size ? String(items.at(-1)!.id) : '',
    })
  })

  routes.post(`${root}/jobs`, async (context) => {
    const own = ownSongOf(local, context)
    const body = await bodyOf(context)
    // wishOf runs before start, so an invalid wish is refused even when the request_id is already
    // known.
    return answer(context, jobRecord(local, own.song, start(local, own, body, wishOf(body))))
  })

  routes.post(`${root}/jobs/:job/regenerate`, async (context) => {
    const own = ownSongOf(local, context)
    // Takes the stored wish of the old job, so only request_id and the two expected numbers are
    // read from the body. It needs a fresh request_id: with the old job's id, start() returns the
    // old job.
    const { wish } = jobOf(own.song, context.req.param('job'))
    const job = start(local, own, await bodyOf(context), wish)
    return answer(context, jobRecord(local, own.song, job))
  })

  routes.get(`${root}/jobs/:job`, (context) => {
    const { song } = ownSongOf(local, context)
    return answer(context, jobRecord(local, song, jobOf(song, context.req.param('job'))))
  })

  routes.delete(`${root}/jobs/:job`, (context) => {
    const { song } = ownSongOf(local, context)
    const job = jobOf(song, context.req.param('job'))
    // A running job can't be deleted. Otherwise the job is only marked, and no credits are moved
    // here.
    if (isCoverJobRunning(local, job)) throw new Refusal('INVALID_REQUEST', { http: 409 })
    job.isDeleted = true
    return answer(context)
  })
  return routes
})
