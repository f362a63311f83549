/** Explains a failed recognition to the user, where that is needed. */
import type { PlainMessageKey } from '@/locales/translate'
import type { RecognitionError } from './recognizer'

export type VoiceErrorCategory =
  | 'conflict'
  | 'permission'
  | 'no_speech'
  | 'rate_limited'
  | 'unavailable'
  | 'transient'

interface Rule {
  category: VoiceErrorCategory
  codes?: number[]
  keys?: string[]
  /** Matches the technical message, which comes from the plugin or the speech server. */
  words?: RegExp
}

/** The first that fits decides. */
const rules: Rule[] = [
  { category: 'conflict', codes: [-30011, -30012] },
  {
    category: 'permission',
    keys: ['ASR_PERMISSION_REQUIRED'],
    words: /permission|required|authorize|denied|麦克风权限|拒绝/i,
  },
  {
    category: 'no_speech',
    codes: [-30003],
    keys: ['ASR_NO_SPEECH', 'ASR_AUDIO_INVALID'],
    words: /voice data|no speech|empty recognition result|录音帧|声音太小/i,
  },
  { category: 'rate_limited', codes: [-40001, 4006], keys: ['ASR_RATE_LIMITED'] },
  {
    category: 'unavailable',
    codes: [4003, 4004, 4005, 6001],
    keys: ['ASR_UNAVAILABLE'],
    words: /plugin unavailable|语音功能暂不可用/i,
  },
]

export function classifyVoiceError(error: RecognitionError): VoiceErrorCategory {
  const { code, errorKey = '', technicalMessage, phase } = error
  const fitting = rules.find(
    ({ category, codes, keys, words }) =>
      (category === 'permission' && phase === 'permission') ||
      codes?.includes(code ?? 0) ||
      keys?.includes(errorKey) ||
      words?.test(technicalMessage),
  )
  return fitting?.category ?? 'transient'
}

/** Texts by kind. A refused microphone and a second press have none here. */
export const voiceErrorTexts = {
  conflict: undefined,
  permission: undefined,
  no_speech: 'ui.voice_error_policy.didn_t_hear_it_clearly_please',
  rate_limited: 'ui.voice_error_policy.operation_too_frequent_try_again_later',
  unavailable: 'ui.voice_error_policy.voice_is_temporarily_unavailable_try_again',
  transient: 'ui.voice_recording.the_voice_was_not_recognized_please',
} as const satisfies Record<VoiceErrorCategory, PlainMessageKey | undefined>
