/** Where a song can be posted as pictures. It is the only way out for a private one, and its owner's alone. */
import { computed } from 'vue'
import type { ClientSong } from '@/services/songMapper'
import { isGooglePlayBuild } from '@/utils/systemInfo'
import { useAuth } from '../useAuth'
import { useConfig } from '../useConfig'

const { globalConfig, isSocialFeaturesDisabled } = useConfig()
const { currentUser } = useAuth()

export const isWechatNoteShareAvailable = computed(
  () =>
    !isGooglePlayBuild() &&
    !isSocialFeaturesDisabled.value &&
    globalConfig.value.wechat_note_share?.enabled === true,
)

export function canOwnerShareViaWechatNote(song?: ClientSong): boolean {
  const ownerId = Number(song?.userId ?? song?.creator?.id) || 0
  return (
    ownerId > 0 && ownerId === Number(currentUser.value?.id) && isWechatNoteShareAvailable.value
  )
}
