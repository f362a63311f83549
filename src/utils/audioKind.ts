/** The kind of an uploaded recording, chosen by the user for the agent. */
import { type PlainMessageKey, translate } from '@/locales/translate'

/** The user's answers about a sound before its upload. */
export interface AudioUploadMeta {
  audio_kind: string
  audio_kind_label: string
  license_confirmed: boolean
  /** ISO time. */
  license_confirmed_at: string
  license_confirmed_version: string
}

interface AudioKind {
  key: string
  labelKey: PlainMessageKey
  /** The text for the agent, the same in every language of the app. */
  context: string
}

const unknownKind: AudioKind = {
  key: 'unknown',
  labelKey: 'ui.audio_upload_meta.unsure',
  context: '用户不确定类型，请先判断音频内容，再选择合适的创作路径。',
}

/** The kinds in the order in which they are offered. */
export const audioKindOptions: readonly AudioKind[] = [
  {
    key: 'full_song',
    labelKey: 'song_extra.video_gen.full_song',
    context: '用户标记该音频可能是一首完整歌曲，可用于翻唱、改风格或换歌词；请以实际音频分析为准。',
  },
  {
    key: 'instrumental',
    labelKey: 'chat.media_library.backing_track',
    context:
      '用户标记该音频可能是纯音乐或伴奏，可用于加人声、改编曲或调整乐器风格；请以实际音频分析为准。',
  },
  {
    key: 'melody_demo',
    labelKey: 'ui.audio_upload_meta.demo_clip',
    context:
      '用户标记该音频可能是小样片段，可能包含哼唱、口述、乐器动机或未完成 Demo；请先听音频，再结合用户要求选择合适创作路径，不要仅凭预分类强制固定处理方式。',
  },
  {
    key: 'vocal_performance',
    labelKey: 'ui.audio_upload_meta.a_cappella_humming',
    context:
      '用户标记该音频可能是清唱或人声音轨，可参考演唱旋律和内容补完整编曲；请以实际音频分析为准。',
  },
  unknownKind,
]

export const findAudioKind = (kind: string | undefined): AudioKind | undefined =>
  audioKindOptions.find(({ key }) => key === kind)

/** Returns the given label for a kind that this version doesn't know. */
export function audioKindLabel(kind: string | undefined, label = ''): string {
  const known = findAudioKind(kind)
  return known ? translate(known.labelKey) : label
}

export function buildAudioKindContext(item: {
  audio_kind?: string
  audio_kind_label?: string
}): string {
  const { audio_kind: kind, audio_kind_label: label } = item
  const name = audioKindLabel(kind, label) || translate(unknownKind.labelKey)
  return `用户上传音频类型：${name}；${(findAudioKind(kind) ?? unknownKind).context}`
}
