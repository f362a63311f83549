/** Videos that the server fetches from other platforms, by their links. */
import { type OwnRefusal, Refusal } from './answers'
import { areaState } from './areaState'
import type { Fields } from './fields'
import { later } from './guard'
import type { Local } from './local'
import { addMediaItem, mediaItemsOf, soundFactsOf } from './mediaItems'
import { pick, randomFrom } from './random'
import { takeRule } from './rules'
import { type CreditCharge, refundCredits, spendCredits } from './world/credits'
import type { Song, User } from './world/types'
import { audioUrl } from './world/views'
import { newId } from './world/world'
import { CLIP_SECONDS, clipUrl } from './media/clips'
import { texts } from './texts'

const PRICE_CHANGED: OwnRefusal = [
  'LINK_IMPORT_PRICE_CHANGED',
  texts(
    'The price has changed',
    '价格已更新，请确认后重试',
    'Der Preis hat sich geändert',
    'تغيّر السعر',
  ),
]
const IMAGE_POST: OwnRefusal = [
  'THIRD_PARTY_CONTENT_IMAGE_POST_UNSUPPORTED',
  texts(
    'This post holds pictures, not a video',
    '暂不支持图文作品',
    'Dieser Beitrag enthält Bilder, kein Video',
    'هذا المنشور صور وليس فيديو',
  ),
]
const NOT_THERE: OwnRefusal = [
  'THIRD_PARTY_CONTENT_TRANSFER_NOT_FOUND',
  texts(
    'This import is no longer known',
    '任务不存在或已过期',
    'Dieser Import ist nicht mehr bekannt',
    'لم يعد هذا الاستيراد معروفًا',
  ),
]

/** The states of a transfer, and when each ends, in ms. */
const steps = [
  { status: 'queued', until: 2000 },
  { status: 'downloading', until: 6000 },
  { status: 'transferring', until: 12_000 },
] as const
/**
 * Equals the last `until` above, so a transfer has a running state right up to the moment when it
 * is due.
 */
const DONE_AFTER = 12_000

interface Transfer {
  id: number
  userId: number
  link: string
  /** The kind of file to add to the user's library. If missing, the video is only fetched, which costs nothing. */
  output?: 'video' | 'audio'
  soundFacts: ReturnType<typeof soundFactsOf>
  /** The song whose clip the server uses in place of the linked video. */
  song: Song
  /**
   * The time from which `viewOf` works out the current state; no running state is stored.
   */
  acceptedAt: number
  /**
   * Kept for the refund if the transfer fails. Missing if the video is only fetched.
   */
  charge?: CreditCharge
  /**
   * Set once the file is in the library, and kept when the user deletes that file, which is how
   * `transferOf` notices the deletion.
   */
  mediaId?: number
  hasFailed: boolean
}

const transfers = areaState(() => new Map<number, Transfer>())
/** The price of an import, in credits. */
export const importPrice = areaState(() => ({ credits: 10 }))

/**
 * Shared text wraps the link in a sentence, so the match ends at white space, quotes, angle
 * brackets or Chinese punctuation. A plain full stop or comma stays part of the link. Gives an
 * empty string if there is no link.
 */
const firstLink = (text: string) => /https?:\/\/[^\s"'<>，。！？、；：]+/.exec(text)?.[0] ?? ''

const isInLibrary = (local: Local, { userId, mediaId }: Transfer) =>
  mediaItemsOf(local, userId).some(({ id }) => id === mediaId)

/** An earlier transfer of the same link, unless it has failed or the user has deleted its file. */
const transferOf = (local: Local, user: User, link: string, output: Transfer['output']) =>
  [...transfers(local).values()].find(
    (known) =>
      known.userId === user.id &&
      known.link === link &&
      known.output === output &&
      !known.hasFailed &&
      (known.mediaId === undefined || isInLibrary(local, known)),
  )

/**
 * The order matters: an earlier transfer is returned before the price check and the charge, so
 * repeating a link costs nothing, even if the price has changed since.
 */
export function beginTransfer(local: Local, user: User, fields: Fields) {
  const link = firstLink(fields.text('share_text'))
  if (!link) throw new Refusal('INVALID_REQUEST', { http: 400 })
  if (link.includes('/note/')) throw new Refusal(IMAGE_POST, { http: 422 })
  const wanted = fields.text('output_type')
  // Any other value means that the video is only fetched: no charge, and no file in the library.
  // The output is part of the match below, so video and audio of one link are two separate
  // imports.
  const output = wanted === 'video' || wanted === 'audio' ? wanted : undefined
  const known = transferOf(local, user, link, output)
  if (known) return { ...viewOf(local, known), reused: true }

  const { credits } = importPrice(local)
  // A missing expected cost falls back to the current price and passes. If the app expects 10 and
  // the price is 12, the import is refused and the answer carries 12.
  if (output && fields.number('expected_credit_cost', credits) !== credits) {
    throw new Refusal(PRICE_CHANGED, { http: 409, data: { credit_cost: credits } })
  }
  const at = local.now()
  // The credits are spent while this object is being built, so if that throws, no transfer is
  // stored. The song depends on the link, not on the user or the time.
  const transfer: Transfer = {
    id: newId(local.world),
    userId: user.id,
    link,
    output,
    soundFacts: soundFactsOf(fields.record('audio_meta')),
    song: pick(randomFrom(link), [...local.world.songs.values()]),
    acceptedAt: at,
    charge:
      output &&
      spendCredits(user, {
        amount: credits,
        action: 'link_import',
        text: texts('Link import', '链接导入', 'Import über Link', 'استيراد من رابط'),
        at,
      }),
    hasFailed: false,
  }
  transfers(local).set(transfer.id, transfer)
  // The pace scales the waiting time: 0.5 gives 6000 ms. At 0 the transfer is finished within this
  // call, so the answer already shows the outcome.
  if (local.pace > 0) {
    later(local, 'An import', DONE_AFTER * local.pace, () => finish(local, transfer))
  } else finish(local, transfer)
  return { ...viewOf(local, transfer), reused: false }
}

/**
 * Reached from the timer, from `beginTransfer` and from `viewOf`, whichever comes first. The first
 * line stops later calls from adding a second file or refunding twice.
 */
function finish(local: Local, transfer: Transfer): void {
  if (transfer.mediaId !== undefined || transfer.hasFailed) return
  // A matching rule is the only thing that makes a transfer fail here.
  if (takeRule(local, 'JOB', `/transfers/${transfer.id}`)) {
    transfer.hasFailed = true
    if (transfer.charge) refundCredits(transfer.charge, local.now())
  } else if (transfer.output) archive(local, transfer)
}

function archive(local: Local, transfer: Transfer): void {
  // The default applies to videos that were only fetched and are now added through
  // `archiveTransfer`.
  const { song, output = 'video', soundFacts, userId } = transfer
  // The sound facts come last, so for audio they can replace the values above. For video,
  // spreading `false` adds nothing.
  const { id } = addMediaItem(local, userId, {
    type: output,
    url: output === 'video' ? clipUrl(song) : audioUrl(song),
    name: `${song.title}.${output === 'video' ? 'mp4' : 'wav'}`,
    size: 230_000,
    duration: output === 'video' ? CLIP_SECONDS : song.arrangement.duration,
    thumb_url: song.coverUrl,
    ...(output === 'audio' && soundFacts),
  })
  transfer.mediaId = id
}

function viewOf(local: Local, transfer: Transfer) {
  // Converts elapsed time to the scale of `steps`: at pace 0.5, 3000 ms count as 6000, which is
  // `transferring`. At pace 0 the tiny divisor makes any elapsed time count as past the end, and
  // avoids NaN from 0 / 0.
  const age = (local.now() - transfer.acceptedAt) / (local.pace || Number.MIN_VALUE)
  // Comes before the fields are read below, so that the view includes the file or failure that
  // this call may bring about, even if the timer hasn't fired.
  if (age >= DONE_AFTER) finish(local, transfer)
  const { id, output, song, mediaId, hasFailed } = transfer
  // Undefined once the last step is over. A failure or a finished file takes precedence over it in
  // the status below.
  const running = steps.find(({ until }) => age < until)?.status
  const isArchived = mediaId !== undefined
  return {
    id,
    platform: new URL(transfer.link).hostname.includes('kuaishou') ? 'kuaishou' : 'douyin',
    status: hasFailed ? 'failed' : isArchived ? 'completed' : (running ?? 'completed'),
    title: song.title,
    output_type: output ?? 'video',
    archive_status: isArchived ? 'completed' : output ? 'pending' : 'not_requested',
    media_id: mediaId,
  }
}

function findTransfer(local: Local, user: User, id: number): Transfer {
  const transfer = transfers(local).get(id)
  // An unknown id and another user's transfer get the same answer, so nobody learns which ids
  // exist.
  if (transfer?.userId !== user.id) throw new Refusal(NOT_THERE, { http: 404 })
  return transfer
}

export const showTransfer = (local: Local, user: User, id: number) =>
  viewOf(local, findTransfer(local, user, id))

/** A fetched video, for areas that make something of it. */
export function fetchedVideo(local: Local, user: User, id: number) {
  const transfer = findTransfer(local, user, id)
  // Covers transfers that are still running as well as failed ones, with 409 instead of the 404
  // for an unknown id.
  if (viewOf(local, transfer).status !== 'completed') throw new Refusal(NOT_THERE, { http: 409 })
  const { song } = transfer
  return { url: clipUrl(song), name: song.title, thumbUrl: song.coverUrl }
}

/** Adds a fetched video to the user's library, unless it is there already. */
export function archiveTransfer(local: Local, user: User, id: number) {
  const transfer = findTransfer(local, user, id)
  // Must run before `mediaId` is checked, because it may finish the transfer and add the file
  // itself. Otherwise the file could be added twice.
  const { status } = viewOf(local, transfer)
  if (status === 'completed' && transfer.mediaId === undefined) archive(local, transfer)
  return viewOf(local, transfer)
}
