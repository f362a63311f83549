/** Tells whether songs can be shared as a post with pictures. */
import { computed } from 'vue'
import { isGooglePlayBuild } from '@/utils/systemInfo'
import { useConfig } from '../useConfig'

const { globalConfig, isSocialFeaturesDisabled } = useConfig()

export const isWechatNoteShareAvailable = computed(
  () =>
    !isGooglePlayBuild() &&
    !isSocialFeaturesDisabled.value &&
    globalConfig.value.wechat_note_share?.enabled === true,
)
