/** The certificates of proofs, each drawn once in a language. */
import { createHash } from 'node:crypto'
import type { Context } from 'hono'
import { formatWorkNumber } from '@/utils/workNumber'
import type { Local } from '../local'
import { idCard, printCertificate, sampleCertificate } from '../media/certificates'
import { keptLately } from '../media/keptLately'
import { recordingOf } from '../media/recording'
import { sendBytes } from '../ranges'
import { languageFor, languageOf, texts, type TextLanguage } from '../texts'
import type { Papers } from './papers'
import type { Proof } from './proofs'
import { serverTime } from './views'

/**
 * Ids shorter than ten digits are filled with zeros, so id 42 becomes QOVA-0000000042; a longer id
 * keeps its digits.
 */
export const certificateNo = ({ id }: Proof) => `QOVA-${String(id).padStart(10, '0')}`

const passport = texts('Passport', '护照', 'Reisepass', 'جواز سفر')
const documentKind = ({ type, documentName: own }: Papers) =>
  ({ id_card: idCard, passport, other: own })[type]

/**
 * Keeps the promise, not the finished hash, so that callers who come while the recording is still
 * being rendered share that one render. The weak keys let an entry go together with its proof
 * object.
 */
const hashes = new WeakMap<Proof, Promise<string>>()

/** Takes a moment, as the recording is rendered first. */
export function recordingHash(local: Local, proof: Proof): Promise<string> {
  const read = async () => {
    const { arrangement } = local.world.songs.get(proof.songId)!
    const recording = await recordingOf(arrangement).whole()
    return createHash('sha256').update(recording).digest('hex')
  }
  // `??` calls `read` only when no promise is kept yet. Nothing is awaited before the `set` below,
  // so no second caller can slip in between.
  const hash = hashes.get(proof) ?? read()
  hashes.set(proof, hash)
  return hash
}

/**
 * One store for certificates and samples; the different beginnings of their keys keep them apart.
 */
const pictures = keptLately<Promise<Uint8Array>>(50)

/**
 * The language belongs in the key because it is printed into the picture. The hash doesn't depend
 * on it, so a second language reuses the one already computed.
 */
export const certificateOf = (local: Local, proof: Proof, language: TextLanguage) =>
  pictures(`${proof.secret} ${language}`, async () => {
    const { holder, title, songId, certifiedAt } = proof
    const facts = {
      holder: holder.realName,
      document: { kind: documentKind(holder), number: holder.maskedNumber },
      title,
      workNumber: formatWorkNumber(songId),
      createdAt: serverTime(local.world.songs.get(songId)!.createdAt),
      certifiedAt: serverTime(certifiedAt),
      certificateNo: certificateNo(proof),
      hash: await recordingHash(local, proof),
    }
    return printCertificate(facts, language)
  })

export const sendSample = async (context: Context) => {
  // A named language wins over the one derived from the request.
  const named = context.req.query('lang')
  const language = named ? languageOf(named) : languageFor(context)
  return sendBytes(
    context,
    await pictures(`sample ${language}`, () => sampleCertificate(language)),
    'image/png',
    { 'Cache-Control': 'public, max-age=600', Vary: 'Accept-Language' },
  )
}
