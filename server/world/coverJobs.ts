/** Covers drawn on request: the jobs, their progress and their pictures. */
import { areaState } from '../areaState'
import type { Local } from '../local'
import { coverIdeas } from '../media/coverIdeas'
import type { CoverDesign } from '../media/covers'
import { demoAccount } from '../seed/people'
import type { CreditCharge } from './credits'
import type { Song } from './types'
import { songsOf } from './views'
import { DAY, newId, personNamed, type World } from './world'

/**
 * `output_count` is also the divisor for refunds: one failed picture gives back 10 / 4 = 2.5
 * credits.
 */
export const coverOffer = { credit_cost: 10, output_count: 4 }

/**
 * These times count from the job's creation and are stretched by `local.pace`. At pace 1 the first
 * picture is finished after 3000 + 2000 = 5000, and the last of four after 11000.
 */
const PROMPTING_AFTER = 1000
const DRAWING_AFTER = 3000
const PICTURE_TIME = 2000

export interface CoverWish {
  prompt: string
  polish: boolean
  withSong: boolean
  referenceUrl: string
}

interface Candidate {
  id: number
  design: CoverDesign
  /** The drawing failed, and its share of the credits was refunded. */
  isFailed: boolean
}

/**
 * Holds no progress: status and finished pictures are worked out from `createdAt` and the clock
 * whenever they are asked for. Which candidates fail, and how much is refunded, is settled when
 * the job is created.
 */
export interface CoverJob {
  id: number
  songId: number
  requestId: string
  createdAt: number
  wish: CoverWish
  candidates: Candidate[]
  cost: number
  refunded: number
  /**
   * Absent on the seeded jobs, which record a cost without having charged anyone.
   */
  charge?: CreditCharge
  isDeleted?: boolean
}

type Order = Pick<CoverJob, 'requestId' | 'createdAt' | 'wish' | 'cost' | 'charge'>

/**
 * `failed` lists places among the candidates, counted from 0. With [1, 3] and a cost of 10,
 * `refunded` becomes 10 * 2 / 4 = 5. This only records the sum; no balance changes here.
 */
function createJob(
  world: World,
  song: Song,
  order: Order,
  failed: readonly number[] = [],
): CoverJob {
  // An empty prompt falls back on the song's own title, mood and style, so there is still a text
  // to draw from.
  const text = order.wish.prompt || [song.title, song.mood, song.styleText].join(' ')
  const { output_count: count } = coverOffer
  return {
    ...order,
    id: newId(world),
    songId: song.id,
    candidates: coverIdeas(text, {
      count,
      seed: `${song.id} ${order.requestId}`,
      worn: song.cover,
    }).map((design, index) => ({
      id: newId(world),
      design,
      isFailed: failed.includes(index),
    })),
    refunded: (order.cost * failed.length) / count,
  }
}

/** The demo account's earlier jobs, oldest first: they drew none of four covers, two, and all four. */
const coverJobs = areaState((world): CoverJob[] => {
  // The seed relies on the demo account having at least one song; the assertions here and below
  // would hide its absence.
  const owner = world.users.get(personNamed(world, demoAccount.person).id)!
  const [song] = songsOf(world, owner)
  const wishes = [
    { prompt: 'Neon city at night, wet street', failed: [0, 1, 2, 3] },
    { prompt: 'A boat and a lighthouse, calm blue', failed: [1, 3] },
    { prompt: '', failed: [] },
  ]
  // The offsets come to 9, 5 and 1 days before the start, which puts the oldest first.
  return wishes.map(({ prompt, failed }, index) =>
    createJob(
      world,
      song!,
      {
        requestId: `earlier ${index}`,
        createdAt: world.startedAt - (9 - index * 4) * DAY,
        wish: { prompt, polish: true, withSong: prompt === '', referenceUrl: '' },
        cost: coverOffer.credit_cost,
      },
      failed,
    ),
  )
})

/** Jobs for a song, newest first. */
export const coverJobsOf = (local: Pick<Local, 'world'>, song: Song): CoverJob[] =>
  coverJobs(local)
    .filter((job) => job.songId === song.id && !job.isDeleted)
    .toReversed()

/**
 * Appending keeps the list oldest first, which `coverJobsOf` needs, as it merely reverses the
 * order. The caller makes the charge and passes it in with the order.
 */
export function addCoverJob(local: Local, song: Song, order: Order): CoverJob {
  const job = createJob(local.world, song, order)
  coverJobs(local).push(job)
  return job
}

/** How many pictures are finished by now. Failed ones take as long as others. */
function drawnCount(local: Local, job: CoverJob): number {
  // Pace 0 finishes everything at once, and must be handled before the division below.
  if (local.pace === 0) return job.candidates.length
  // At pace 1 and 7500 after creation, 4500 of drawing have passed, which makes two finished
  // pictures. The limits below keep the count at 0 before drawing starts and at the number of
  // candidates afterwards.
  const drawing = (local.now() - job.createdAt) / local.pace - DRAWING_AFTER
  return Math.min(job.candidates.length, Math.max(0, Math.floor(drawing / PICTURE_TIME)))
}

export function coverStatus(local: Local, job: CoverJob): string {
  const { candidates, createdAt } = job
  if (drawnCount(local, job) < candidates.length) {
    // Can't divide by zero: at pace 0 all candidates count as drawn, so this branch isn't entered.
    const past = (local.now() - createdAt) / local.pace
    if (past < PROMPTING_AFTER) return 'queued'
    return past < DRAWING_AFTER ? 'prompting' : 'generating'
  }
  // Failures affect the job's status only once the last picture is due, although `coverPictures`
  // shows them one by one.
  const failed = candidates.filter(({ isFailed }) => isFailed).length
  if (failed === 0) return 'completed'
  return failed < candidates.length ? 'partial_success' : 'failed_refunded'
}

export const isCoverJobRunning = (local: Local, job: CoverJob) =>
  drawnCount(local, job) < job.candidates.length

const addressOf = ({ id }: Candidate) => `https://media.qova.example/drawn-covers/${id}.png`

export function coverPictures(local: Local, job: CoverJob, song: Song) {
  const drawn = drawnCount(local, job)
  return job.candidates.map((candidate, index) => {
    // A failed candidate stays "generating" until its turn has passed, just like a good one.
    const isReady = index < drawn && !candidate.isFailed
    // Compared with the song's cover below to tell whether this picture is in use, so a change to
    // the address format would make covers already applied look unused.
    const address = addressOf(candidate)
    return {
      id: candidate.id,
      variant_index: index + 1,
      status: isReady ? 'ready' : index < drawn ? 'failed' : 'generating',
      image_url: isReady ? address : '',
      prompt: `${candidate.design.scene}: ${job.wish.prompt || song.title}`,
      is_applied: song.coverUrl === address,
    }
  })
}

/** Also finds covers of deleted jobs, because songs may use them. */
export function drawnCover(
  local: Local,
  id: number,
): { songId: number; url: string; design: CoverDesign } | undefined {
  for (const job of coverJobs(local)) {
    // When nothing matches, the index is -1 and the lookup below gives undefined, which moves on
    // to the next job.
    const index = job.candidates.findIndex((candidate) => candidate.id === id)
    const candidate = job.candidates[index]
    if (!candidate) continue
    // A picture that failed or isn't due yet is treated as if it didn't exist.
    if (candidate.isFailed || index >= drawnCount(local, job)) return undefined
    return { songId: job.songId, url: addressOf(candidate), design: candidate.design }
  }
  return undefined
}
