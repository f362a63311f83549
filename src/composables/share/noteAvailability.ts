/** Tells whether the server prepares songs for a WeChat post with pictures. */
import { computed } from 'vue'
import { useConfig } from '../useConfig'

const { globalConfig, isSocialFeaturesDisabled } = useConfig()

export const isWechatNoteShareAvailable = computed(
  () => !isSocialFeaturesDisabled.value && globalConfig.value.wechat_note_share?.enabled === true,
)
