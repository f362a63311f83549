/** Tells whether the song's owner has a proof of creation, and builds the link to it. */
import { computed, shallowRef, watch } from 'vue'
import { buildCertPayUrl, certificateUrl } from '@/composables/evidence/evidenceEntry'
import { songNumber } from '@/composables/player/playQueue'
import { translate } from '@/locales/translate'
import { unwrap } from '@/services/base/unwrap'
import { evidenceRecordApi } from '@/services/evidenceApi'
import type { EvidenceRecord } from '@/services/evidenceRecords'
import type { ClientSong } from '@/services/songMapper'
import { latestOnly } from '@/utils/latestOnly'
import { keepTrying } from '@/utils/keepTrying'

/**
 * The label needs no answer from the server: until a record is known, it depends only on whether
 * the owner was a member when the song was made.
 */
export function useSongProof(song: () => ClientSong, isOwner: () => boolean) {
  // Undefined means that no answer has come yet; null means that the song has no record or that
  // the request failed. `rights` depends on this difference.
  const record = shallowRef<EvidenceRecord | null>()
  const begin = latestOnly()

  const load = keepTrying('[SongProof] the record', async (songId: number) => {
    // This comes before the check of the id, so that a change to 0 also outdates a request that is
    // still under way.
    const isLatest = begin()
    record.value = undefined
    if (!songId) return
    let found: EvidenceRecord | null | undefined
    try {
      found = unwrap(await evidenceRecordApi.getRecordBySong(songId))?.record
    } finally {
      // After a failure `found` is still undefined and becomes null, so `rights` doesn't stay
      // empty. The error itself still reaches `keepTrying`.
      if (isLatest()) record.value = found ?? null
    }
  })
  // For anyone but the owner this is 0, which clears the record without a request. As the source
  // is a plain number, a new song object with the same number doesn't load again.
  watch(() => (isOwner() ? songNumber(song()) : 0), load, { immediate: true })

  const label = computed(() => {
    if (record.value) {
      return record.value.status === 'completed'
        ? translate('song.actions.view_creation_record')
        : translate('song.actions.recording_blockchain')
    }
    return song().is_member_at_creation === 1
      ? translate('song.actions.creation_record')
      : translate('song.actions.ownership_confirmation')
  })

  /** The text about the song's owner; empty until the server has answered. */
  const rights = computed(() => {
    if (record.value === undefined) return ''
    return record.value || song().is_member_at_creation === 1
      ? translate('song.actions.creator_ownership_hint')
      : translate('song.actions.platform_ownership_hint')
  })

  // While the record is unknown, this leads to the payment page, just as it does when there is
  // none.
  const buildUrl = (): string =>
    record.value
      ? certificateUrl({ record_id: record.value.id, song_id: songNumber(song()) })
      : buildCertPayUrl(song(), { entry: 'song_more_menu', trigger: 'evidence_entry' })

  return { label, rights, buildUrl }
}
