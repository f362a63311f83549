/** The steps of a proof: requested, in the making, certified or failed. Its owner is then notified. */
import { areaState } from '../areaState'
import { later } from '../guard'
import type { Local } from '../local'
import { recordingHash } from './certificates'
import { notify } from './notifications'
import { papers } from './papers'
import { demoWorks, newProof, type Proof, proofs } from './proofs'
import { countAction } from './tasks'
import type { Song } from './types'
import { texts } from '../texts'

const ASKED_MS = 5000
const TAKES_MS = { qova: 20_000, zbl: 40_000 }
export const LONGEST_TITLE = 24

export const isTitleTooLong = ({ title }: Song): boolean => [...title].length > LONGEST_TITLE

/** One of the demo account's newest songs, which always fails to be certified. */
const hopeless = areaState((world) => {
  const free = demoWorks(world).filter(
    (song) => song.madeAsMember && !isTitleTooLong(song) && !proofs({ world }).has(song.id),
  )
  return free[6]!.id
})

export const isInTheMaking = ({ status }: Proof): boolean =>
  status === 'pending' || status === 'cert_pending'

const ended: ((local: Local, proof: Proof) => void)[] = []
/** Calls the listener once for each proof that has been certified or has failed. */
export const onProofEnded = (listener: (typeof ended)[number]) => ended.push(listener)

function advance(local: Local, proof: Proof): void {
  if (!isInTheMaking(proof)) return
  const now = local.now()
  if (now < proof.certifiedAt) {
    proof.status = now < proof.beginsAt + ASKED_MS * local.pace ? 'pending' : 'cert_pending'
    return
  }
  proof.status = proof.songId === hopeless(local) ? 'failed' : 'completed'
  if (!proof.batchId) tellOwner(local, proof)
  for (const listener of ended) listener(local, proof)
}

const certified = texts(
  '“{0}” is certified.',
  '《{0}》已完成存证。',
  '„{0}“ ist nachgewiesen.',
  'تم توثيق «{0}».',
)
const notCertified = texts(
  '“{0}” couldn’t be certified.',
  '《{0}》存证失败。',
  '„{0}“ konnte nicht nachgewiesen werden.',
  'تعذّر توثيق «{0}».',
)

function tellOwner(local: Local, { id, songId, userId, status, title }: Proof): void {
  const to = local.world.users.get(userId)
  if (!to) return
  const text = (status === 'completed' ? certified : notCertified).with(title)
  const url = `/pages/song-extra/cert-result?record_id=${id}&song_id=${songId}`
  notify(local, { to, kind: 'notice', notice: { text, url } })
}

/** Brings all proofs to their present state. */
export function advanceProofs(local: Local): void {
  hopeless(local) // must be chosen while the newest songs have no proofs
  for (const proof of proofs(local).values()) advance(local, proof)
}

/** Moves the proof on at each due time, so that its owner is notified without asking. */
export function followProof(local: Local, proof: Proof): void {
  for (const due of [proof.beginsAt + ASKED_MS * local.pace, proof.certifiedAt]) {
    later(local, 'A proof', Math.max(0, due - local.now()) + 50, () => {
      advance(local, proof)
      // Begins with the slow part of the certificate.
      return proof.status === 'cert_pending' && !proof.batchId && recordingHash(local, proof)
    })
  }
}

/** Starts a proof. The owner's identity must have been verified. */
export function beginProof(
  local: Local,
  song: Song,
  { batchId, afterMs = 0 }: { batchId?: number; afterMs?: number } = {},
): Proof {
  const createdAt = local.now()
  const beginsAt = createdAt + afterMs * local.pace
  const proof = newProof(local.world, song, {
    holder: papers(local).get(song.userId)!,
    createdAt,
    beginsAt,
    batchId,
  })
  proof.certifiedAt = beginsAt + TAKES_MS[proof.provider] * local.pace
  proofs(local).set(song.id, proof)
  countAction(local, local.world.users.get(song.userId), 'evidence_paid')
  followProof(local, proof)
  return proof
}
