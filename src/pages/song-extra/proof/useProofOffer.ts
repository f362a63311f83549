/** A song without a certificate, with the server's price for one. */
import { computed, reactive, ref, shallowRef } from 'vue'
import { useIdentity, warnOfPapers } from '@/composables/evidence/useIdentity'
import { getClientPlatform, usePaymentOptions } from '@/composables/evidence/usePaymentOptions'
import { useAppleProductPrices } from '@/composables/payments/useAppleProductPrices'
import { translate } from '@/locales/translate'
import { decoded } from '@/runtime/navigation'
import { isSuccess, unwrap } from '@/services/base/unwrap'
import { evidenceApi } from '@/services/evidenceApi'
import type { EvidenceQuota } from '@/services/evidenceRecords'
import { pickSongCoverUrl } from '@/services/songMapper'
import { songService } from '@/services/songService'
import { latestOnly } from '@/utils/latestOnly'
import { parsePositiveId } from '@/utils/positiveIds'
import { asRecord, firstFilled } from '@/utils/serverFields'
import { storeProductId } from '@/utils/systemInfo'
import { keepTrying } from '@/utils/keepTrying'

/**
 * How the certificate is paid. "vip_free": with a credit. "vip_paid": with money, for a song made by a
 * member. "non_vip_buyout": with money, which also buys the rights to the song.
 */
export type PayState = 'vip_free' | 'vip_paid' | 'non_vip_buyout'

/** Decodes a link's text once more, as some links contain it encoded twice. */
export const decodeAgain = (text = ''): string => decoded(text)

function payStateOf(quota?: EvidenceQuota): PayState | undefined {
  if (quota?.has_quota) return 'vip_free'
  if (!quota?.price) return undefined
  return quota.price.is_member ? 'vip_paid' : 'non_vip_buyout'
}

export function useProofOffer() {
  const { identity, take, load: loadIdentity } = useIdentity()
  const song = reactive({
    id: 0,
    title: translate('chat.creation_history_tabs.my_work'),
    coverUrl: '',
    audioUrl: '',
  })
  const isMemberSong = ref<boolean>()
  const quota = shallowRef<EvidenceQuota>()
  const isLoading = ref(true)
  const begin = latestOnly()

  const payState = computed(() => payStateOf(quota.value))
  const productId = computed(() => storeProductId(quota.value?.price) ?? '')
  const storePrices = useAppleProductPrices(() =>
    payState.value === 'vip_free' ? [] : [productId.value],
  )
  const payment = usePaymentOptions(getClientPlatform)

  function read(query: Record<string, string>): void {
    song.id = parsePositiveId(query.song_id) ?? 0
    song.title = decodeAgain(query.song_name) || song.title
    song.coverUrl = decodeAgain(query.song_cover)
    song.audioUrl = decodeAgain(query.song_audio) || decodeAgain(query.song_audio_wav)
    if (query.is_member !== undefined) isMemberSong.value = Number(query.is_member) === 1
  }

  const loadSong = keepTrying('[Proof] the song', async () => {
    const info = asRecord(unwrap(await songService.getBasicInfoBatch([song.id]))?.[0])
    song.audioUrl ||= firstFilled(info.audio_url, info.audio_wav_url, '')
    song.coverUrl ||= pickSongCoverUrl(info)
    if (info.title) song.title = info.title
  })

  /** Resolves true if the user has a credit or the server names a price. If it fails, the old data stays. */
  async function loadQuota(): Promise<boolean> {
    const isLatest = begin()
    isLoading.value = true
    try {
      const found = unwrap(await evidenceApi.getQuota(song.id))
      if (!isLatest()) return false
      if (found.verification) take(found.verification)
      else await loadIdentity()
      if (!isLatest()) return false
      payment.applyPaymentOptions(found.payment_options)
      if (found.song_title) song.title = found.song_title
      quota.value = found
      return payState.value !== undefined
    } catch (error) {
      warnOfPapers('no terms for a proof', error)
      return false
    } finally {
      if (isLatest()) isLoading.value = false
    }
  }

  /** Returns the id of the song's proof in any state; undefined if there is none or no answer. */
  async function findRecord(): Promise<number | undefined> {
    try {
      const answer = await evidenceApi.getRecordBySong(song.id)
      return isSuccess(answer) ? answer.data.record?.id : undefined
    } catch (error) {
      console.warn('[Proof] no answer about a record', error)
      return undefined
    }
  }

  return {
    song,
    identity,
    quota,
    payState,
    productId,
    storePrices,
    payment,
    isLoading,
    /** True if a member made the song, according to the link or, if it doesn't say, to the price. */
    isMemberSong: computed(() => isMemberSong.value ?? quota.value?.price?.is_member === true),
    isVerified: computed(() => identity.value?.is_verified === true),
    /** The Play store's version of the app sells no single certificates. */
    isBlocked: computed(() => storePrices.isPlay && payState.value !== 'vip_free'),
    read,
    loadSong,
    loadQuota,
    findRecord,
  }
}

export type ProofOffer = ReturnType<typeof useProofOffer>
