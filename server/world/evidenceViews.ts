/** Proofs of creation as the app sees them, and the checks that all their endpoints share. */
import type { MiddlewareHandler } from 'hono'
import type { PaymentMethod } from '@/services/payments/methods'
import { type OwnRefusal, Refusal } from '../answers'
import type { Fields, PageOf } from '../fields'
import type { Local } from '../local'
import { type Order, paymentParams } from './orders'
import { certificateNo } from './certificates'
import { expireBatches } from './evidenceBatches'
import type { PriceGroup } from './evidenceProducts'
import { papers } from './papers'
import { isPaymentMethod } from './paymentMethods'
import { type Proof, proofs } from './proofs'
import { advanceProofs, isInTheMaking } from './provingSongs'
import { seedEvidence } from './seedEvidence'
import type { Song, User } from './types'
import { serverTime } from './views'
import { inEachLanguage, type Text, type TextLanguage, texts } from '../texts'

/** Brings proofs and batches up to date before each answer. */
export const upToDate =
  (local: Local): MiddlewareHandler =>
  async (_context, next) => {
    // These steps run before the handler because expiry is judged by the clock on request; without
    // them an answer could still show a batch as open after its time.
    seedEvidence(local)
    expireBatches(local)
    advanceProofs(local)
    await next()
  }

export const needsPapers: OwnRefusal = [
  'EVIDENCE_VERIFICATION_REQUIRED',
  texts(
    'Verify your identity first',
    '请先完成实名认证',
    'Bestätige zuerst deine Identität',
    'أكّد هويتك أولًا',
  ),
]
export const titleTooLong: OwnRefusal = [
  'EVIDENCE_TITLE_TOO_LONG',
  texts(
    'The title is too long for a certificate',
    '歌名过长，请先修改',
    'Der Titel ist zu lang für einen Nachweis',
    'العنوان طويل جدًا لشهادة',
  ),
]
const notOffered: OwnRefusal = [
  'PAYMENT_METHOD_UNAVAILABLE',
  texts(
    'This way to pay isn’t offered here',
    '暂不支持该支付方式',
    'Diese Zahlungsart gibt es hier nicht',
    'طريقة الدفع هذه غير متاحة هنا',
  ),
]

/**
 * Throws instead of returning undefined, so callers get a method that has passed the check and can
 * use it as it is.
 */
export function methodIn(fields: Fields): PaymentMethod {
  const method = fields.text('payment_method')
  if (!isPaymentMethod(method)) throw new Refusal(notOffered)
  return method
}

export const orderAnswer = (order: Order) => ({
  need_pay: true,
  trade_no: order.tradeNo,
  apple_app_account_token: order.accountToken,
  total_amount: order.amount,
  payment_params: paymentParams(order),
})

/**
 * Looks at proofs from batches and single ones alike; `verificationOf` uses it to lock the papers.
 */
export const hasProofInTheMaking = (local: Local, user: User) =>
  [...proofs(local).values()].some((proof) => proof.userId === user.id && isInTheMaking(proof))

export function verificationOf(local: Local, user: User) {
  // Without papers the names are null, while the type falls back on "id_card" and the document
  // name on an empty string. `is_verified` is what tells the two cases apart.
  const known = papers(local).get(user.id)
  return {
    is_verified: known !== undefined,
    real_name: known?.realName ?? null,
    id_card_masked: known?.maskedNumber ?? null,
    document_type: known?.type ?? 'id_card',
    document_name: known?.documentName ?? '',
    can_modify: !hasProofInTheMaking(local, user),
  }
}

/** The language is a part of the address, as browsers don't ask for pictures in the app's language. */
export function imagesOf({ status, secret }: Proof): Text[] {
  // Built from the proof's secret, not its id, so an address can't be worked out from the running
  // number on the certificate.
  const address = (language: TextLanguage) =>
    `https://media.qova.example/certificates/${secret}-${language}.png`
  // An empty list, not undefined, stands for a certificate that isn't ready.
  return status === 'completed' ? [inEachLanguage(address)] : []
}

/**
 * `time` doubles as the sign that the proof is completed. The number could be derived from the id
 * at any stage, but is held back until then, as are the extra facts and the images. The
 * preservation id is present in every state: the first 32 characters of the secret for provider
 * "zbl", otherwise P and the id, such as P7.
 */
export function proofRecord(proof: Proof) {
  const time = proof.status === 'completed' ? serverTime(proof.certifiedAt) : undefined
  const number = certificateNo(proof)
  return {
    id: proof.id,
    song_id: proof.songId,
    status: proof.status,
    error_message:
      proof.status === 'failed'
        ? texts(
            'The recording could not be read.',
            '无法读取录音文件。',
            'Die Aufnahme konnte nicht gelesen werden.',
            'تعذّرت قراءة التسجيل.',
          )
        : '',
    provider: proof.provider,
    preservation_id: proof.provider === 'zbl' ? proof.secret.slice(0, 32) : `P${proof.id}`,
    preservation_extra: time ? { certificateNo: number, evNumber: number, evEvTime: time } : {},
    certificate_no: time ? number : '',
    certificate_time: time,
    certificate_image_urls: imagesOf(proof),
    created_at: serverTime(proof.createdAt),
  }
}

/**
 * Both sizes point to the same picture.
 */
export const workRecord = (song: Song) => ({
  song_id: song.id,
  title: song.title,
  cover_url: song.coverUrl,
  cover_url_small: song.coverUrl,
})

/**
 * Page 2 of 3 has more, page 3 of 3 hasn't; with no pages at all the answer is false too.
 */
export const withMore = <T>({ list, pagination }: PageOf<T>) => ({
  items: list,
  pagination: { ...pagination, has_more: pagination.page < pagination.total_pages },
})

/**
 * Depends on how the song was made, not on the user's present membership, so a song keeps its
 * price group when a membership ends or begins.
 */
export const groupOf = (song: Song): PriceGroup => (song.madeAsMember ? 'member' : 'full')
