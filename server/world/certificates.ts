/** The certificates of proofs, each drawn once. */
import { createHash } from 'node:crypto'
import type { Context } from 'hono'
import { formatWorkNumber } from '@/utils/workNumber'
import type { Local } from '../local'
import { printCertificate, sampleCertificate } from '../media/certificates'
import { recordingOf } from '../media/recording'
import { sendBytes } from '../ranges'
import type { Papers } from './papers'
import type { Proof } from './proofs'
import { serverTime } from './views'

export const certificateNo = ({ id }: Proof) => `QOVA-${String(id).padStart(10, '0')}`

const documentName = ({ type, documentName: own }: Papers) =>
  ({ id_card: 'Identity card', passport: 'Passport', other: own })[type]

const printed = new WeakMap<Proof, Promise<Uint8Array>>()

/** Takes a moment: the hash needs the whole recording, which is rendered first. */
export function certificateOf(local: Local, proof: Proof): Promise<Uint8Array> {
  const known = printed.get(proof)
  if (known) return known
  const song = local.world.songs.get(proof.songId)!
  const { holder, title } = proof
  const print = async () =>
    printCertificate({
      holder: holder.realName,
      document: `${documentName(holder)} ${holder.maskedNumber}`,
      title,
      workNumber: formatWorkNumber(song.id),
      createdAt: serverTime(song.createdAt),
      certifiedAt: serverTime(proof.certifiedAt),
      certificateNo: certificateNo(proof),
      hash: createHash('sha256')
        .update(await recordingOf(song.arrangement).whole())
        .digest('hex'),
    })
  const picture = print()
  printed.set(proof, picture)
  return picture
}

export const sendSample = async (context: Context) =>
  sendBytes(context, await sampleCertificate(), 'image/png', {
    'Cache-Control': 'public, max-age=600',
  })
