/** Jobs that make files from a finished song: single tracks, MIDI files and sheet music. */
import { randomBytes } from 'node:crypto'
import { Hono, type Context } from 'hono'
import { answer, Refusal } from '../answers'
import { API, area } from '../area'
import { areaState } from '../areaState'
import { bodyOf, pageOf, queryOf } from '../fields'
import { guarded } from '../guard'
import { requireUser, type Local } from '../local'
import { mp3Of } from '../media/mp3'
import { playersOf } from '../media/music/players'
import type { songFiles } from '../media/songFiles'
import { demoAccount } from '../seed/people'
import { type CreditCharge, refundCredits, spendCredits } from '../world/credits'
import type { Song } from '../world/types'
import { serverTime, songsOf } from '../world/views'
import { DAY, newId, personNamed } from '../world/world'
import { globalConfig } from './config'
import { tierLevelOf } from '../world/membership'
import { songForUser } from './songs'
import { texts } from '../texts'

/**
 * Takes orders for files made from a song and reports how each job stands. A job is a stored
 * record with a start time; its status is computed from the clock on each read, and that read is
 * also what refunds a failed job. An order passes orderIn, which decides who may use the song, and
 * then start, which checks the configuration and the tier before it charges and appends. Reads
 * pick the last matching job, so the shared array must stay in order of time.
 */
const TRANSCODING_AFTER = 6000

/** Each kind's name in the configuration and in the credit history, and its duration. */
const kinds = {
  twoStems: {
    feature: 'stem_two',
    ms: 15_000,
    action: 'stem',
    text: texts(
      'Vocals and backing track',
      '人声与伴奏',
      'Gesang und Begleitung',
      'الغناء والمصاحبة',
    ),
  },
  allStems: {
    feature: 'stem_full',
    ms: 40_000,
    action: 'stem',
    text: texts('All stems', '全部分轨', 'Alle Einzelspuren', 'كل المسارات'),
  },
  midi: {
    feature: 'midi_download',
    ms: 10_000,
    action: 'midi',
    text: texts('MIDI file', 'MIDI 文件', 'MIDI-Datei', 'ملف MIDI'),
  },
  score: {
    feature: 'music_transcription',
    ms: 15_000,
    action: 'transcription',
    text: texts('Sheet music', '乐谱', 'Noten', 'نوتة موسيقية'),
  },
} as const

type Kind = keyof typeof kinds

export interface SongJob {
  id: number
  kind: Kind
  songId: number
  /**
   * The user who ordered the job, who needn't be the song's author.
   */
  userId: number
  startedAt: number
  /** The secret part of the addresses of the finished files. */
  key: string
  /**
   * Missing on the demo account's first jobs, which therefore have nothing to refund.
   */
  charge?: CreditCharge
}

const newKey = () => randomBytes(16).toString('hex')

/** The demo account has one job of each kind for three of its songs. The newest job comes last. */
export const songJobs = areaState((world): SongJob[] => {
  const { id: userId } = personNamed(world, demoAccount.person)
  const sung = songsOf(world, world.users.get(userId)!).filter(
    ({ arrangement }) => arrangement.lines.length > 0,
  )
  // Start times rise through the array, because later songs and kinds begin nearer to the world's
  // start. For index 1 and position 2 the job began 12 - 4 - 0.25 = 7.75 days before it. With
  // fewer than five sung songs there are simply fewer jobs.
  return sung.slice(2, 5).flatMap(({ id: songId }, index) =>
    (Object.keys(kinds) as Kind[]).map((kind, position) => ({
      id: newId(world),
      kind,
      songId,
      userId,
      startedAt: world.startedAt - (12 - index * 4 - position / 8) * DAY,
      key: newKey(),
    })),
  )
})

/** A song, and the user who orders a job for it. Only this user gets the result. */
type Order = ReturnType<typeof songForUser>

function orderIn(local: Local, context: Context): Order {
  const order = songForUser(local, context)
  const { song, user } = order
  // The author passes even when downloads are off; other users depend on allowDownload.
  if (song.allowDownload || song.userId === user.id) return order
  throw new Refusal('NOT_ALLOWED', { http: 403 })
}

/**
 * Searches from the end because new jobs are appended. Older jobs for the same song, user and kind
 * stay in the array, but this hides them.
 */
const latest = (local: Local, { song, user }: Order, kind: Kind): SongJob | undefined =>
  songJobs(local).findLast(
    (job) => job.songId === song.id && job.userId === user.id && job.kind === kind,
  )

/** Sheet music needs a sung melody, which an instrumental doesn't have. */
const canBeMade = (song: Song, kind: Kind) => kind !== 'score' || song.arrangement.lines.length > 0

/** Returns the API's number for a job's status: 1 running, 2 done, 3 failed. Also refunds failed jobs. */
function statusOf(local: Local, job: SongJob | undefined): 1 | 2 | 3 | undefined {
  if (!job) return undefined
  // The pace scales the duration: 15,000 ms at pace 0.5 are over after 7500 ms, and at pace 0 a
  // job is finished at once.
  if (local.now() - job.startedAt < kinds[job.kind].ms * local.pace) return 1
  // Looked at only when the time is up, so a job that can't succeed also counts as running first.
  if (canBeMade(local.world.songs.get(job.songId)!, job.kind)) return 2
  // Reached again on each later read of a failed job, so refundCredits has to cope with a charge
  // that it has already refunded.
  if (job.charge) refundCredits(job.charge, local.now())
  return 3
}

/** Starts a job, unless the same one is running or done: nobody should pay twice. */
function start(local: Local, order: Order, kind: Kind): void {
  const { song, user } = order
  // A failed job doesn't block a new order, and asking for its status refunds it before the new
  // charge is made.
  const status = statusOf(local, latest(local, order, kind))
  if (status === 1 || status === 2) return
  const { feature, action, text } = kinds[kind]
  const { enabled, credit_cost: amount, min_tier_level } = globalConfig.vip_features[feature]
  if (!enabled) throw new Refusal('NOT_AVAILABLE', { http: 403 })
  const tier = tierLevelOf(local, user.id)
  if (tier < min_tier_level) {
    const data = { required_tier_level: min_tier_level }
    // If the minimum is 2, a user on tier 1 is told to upgrade and one on tier 0 to become a
    // member.
    throw new Refusal(tier > 0 ? 'NEED_TIER_UPGRADE' : 'NEED_VIP', { http: 403, data })
  }
  const startedAt = local.now()
  // Charged before the job is appended, so an error in spendCredits leaves no job behind. The
  // charge is kept with the job for a later refund.
  const charge = spendCredits(user, { amount, action, text, at: startedAt })
  const id = newId(local.world)
  const key = newKey()
  songJobs(local).push({ id, kind, songId: song.id, userId: user.id, startedAt, key, charge })
  // Prepares the files while the job runs, so that they are ready at its end.
  if (kind === 'allStems' && local.pace > 0) {
    // The encoding isn't awaited, so the order is answered without waiting for it. At pace 0 there
    // is no running time to use, hence the condition above.
    for (const player of playersOf(song.arrangement)) {
      guarded(local, 'A stem', () => mp3Of(song.arrangement, player))
    }
  }
}

const fileOf = (job: SongJob, name: keyof typeof songFiles) =>
  `https://media.qova.example/made/${job.key}/${name}`

/**
 * The two kinds are independent: vocals and backing may be finished while the full set is still
 * running or was never ordered. Spreading `false` adds nothing, so addresses appear only with
 * status 2.
 */
function stemRecord(local: Local, order: Order) {
  const two = latest(local, order, 'twoStems')
  const full = latest(local, order, 'allStems')
  const two_status = statusOf(local, two)
  const full_status = statusOf(local, full)
  return {
    two_status,
    full_status,
    ...(two_status === 2 && {
      vocal_url: fileOf(two!, 'vocals.mp3'),
      instrumental_url: fileOf(two!, 'accompaniment.mp3'),
    }),
    ...(full_status === 2 && { all_tracks_zip_url: fileOf(full!, 'stems.zip') }),
  }
}

function midiState(local: Local, job: SongJob | undefined) {
  const status = statusOf(local, job)
  if (!job || !status) return undefined
  if (status === 2) return 'complete'
  if (status === 3) return 'failed'
  // Splits the running time in two. At pace 1 a MIDI job is 'running' for 6 s, then 'transcoding'
  // until 10 s, then complete or failed.
  const isTranscoding = local.now() - job.startedAt >= TRANSCODING_AFTER * local.pace
  return isTranscoding ? 'transcoding' : 'running'
}

function midiRecord(local: Local, order: Order) {
  const job = latest(local, order, 'midi')
  const state = midiState(local, job)
  // Read after midiState, because that call may have just refunded the charge.
  const isRefunded = job?.charge?.isRefunded ?? false
  return {
    state,
    ...(state === 'complete' && {
      midi_zip_url: fileOf(job!, 'midi.zip'),
      stems_zip_url: fileOf(job!, 'stems.zip'),
    }),
    credit_cost: globalConfig.vip_features.midi_download.credit_cost,
    charged: job !== undefined && !isRefunded,
    refunded: isRefunded,
    error_message: null,
  }
}

function scoreRecord(local: Local, order: Order) {
  const job = latest(local, order, 'score')
  const status = statusOf(local, job)
  return {
    status,
    ...(status === 2 && {
      archive_url: fileOf(job!, 'scores.zip'),
      pdf_url: fileOf(job!, 'numbered.pdf'),
      staff_pdf_url: fileOf(job!, 'staff.pdf'),
      musicxml_url: fileOf(job!, 'score.musicxml'),
    }),
  }
}

/** Lists by kind. Each song has one row, showing its newest job. */
const workshops = {
  scores: { kinds: ['score'], read: scoreRecord },
  midis: { kinds: ['midi'], read: (local, order) => ({ status: midiRecord(local, order).state }) },
  stems: { kinds: ['twoStems', 'allStems'], read: stemRecord },
} satisfies Record<string, { kinds: Kind[]; read(local: Local, order: Order): object }>

export default area(API, (local) => {
  const routes = new Hono()

  // The keys are parts of the route paths, and the post handler compares them again to choose the
  // kind, so a renamed key must change there too.
  const records = { stem: stemRecord, midi: midiRecord, transcription: scoreRecord }
  for (const [path, read] of Object.entries(records)) {
    routes.get(`/songs/:id{\\d+}/${path}`, (context) =>
      answer(context, read(local, orderIn(local, context))),
    )
    routes.post(`/songs/:id{\\d+}/${path}`, async (context) => {
      // Access is settled before the body is read, so a user without rights gets that refusal
      // whatever the body says.
      const order = orderIn(local, context)
      const mode = (await bodyOf(context)).text('stem_mode')
      // Only the stem path needs a mode; the other two ignore it. After this check a stem order
      // that isn't 'two' can only be 'twelve', which is why the choice below has no third case.
      if (path === 'stem' && mode !== 'two' && mode !== 'twelve') {
        throw new Refusal('INVALID_REQUEST', { http: 400 })
      }
      const stems = mode === 'two' ? 'twoStems' : 'allStems'
      start(local, order, path === 'stem' ? stems : path === 'midi' ? 'midi' : 'score')
      // Reads after the start, so the answer already shows the new job.
      return answer(context, read(local, order))
    })
  }

  for (const [path, { kinds: wanted, read }] of Object.entries(workshops)) {
    routes.get(`/music-workshop/${path}`, (context) => {
      const user = requireUser(local, context)
      const isListed = (job: SongJob) =>
        job.userId === user.id &&
        (wanted as Kind[]).includes(job.kind) &&
        !local.world.songs.get(job.songId)?.deletedAt
      const newest = new Map<number, SongJob>()
      // Goes from newest to oldest and keeps the first job that it meets for each song. A Map
      // keeps the order of insertion, so jobs A1, B1, A2 give the rows A2, B1.
      for (const job of songJobs(local).filter(isListed).toReversed()) {
        if (!newest.has(job.songId)) newest.set(job.songId, job)
      }
      const { list, pagination } = pageOf([...newest.values()], queryOf(context))
      return answer(context, {
        list: list.map((job) => {
          const song = local.world.songs.get(job.songId)!
          // The reader looks up the song's latest jobs itself, so a row of stems covers both
          // kinds, while its id and date come from the newest job alone.
          return Object.assign(read(local, { song, user }), {
            id: job.id,
            song_id: song.id,
            title: song.title,
            cover_url: song.coverUrl,
            cover_url_small: song.coverUrl,
            created_at: serverTime(job.startedAt),
          })
        }),
        has_more: pagination.page < pagination.total_pages,
      })
    })
  }
  return routes
})
