/** The label on a tile in the media library that names the kind of a sound or document. */
import { type PlainMessageKey, translate } from '@/locales/translate'
import type { MediaLibraryItem } from '@/services/mediaLibraryService'
import { audioKindLabel } from '@/utils/audioKind'

const tags: Record<string, PlainMessageKey> = {
  full_song: 'search.song',
  instrumental: 'chat.media_library.backing_track',
  melody_demo: 'chat.media_library.demo',
  vocal_performance: 'chat.media_library.cappella',
}
/** Kinds of older files, which only have a label. */
const oldLabels: Record<string, string> = {
  完整歌曲: 'full_song',
  '纯音乐/伴奏': 'instrumental',
  旋律小样: 'melody_demo',
  小样片段: 'melody_demo',
  '清唱/人声': 'vocal_performance',
  '清唱/哼唱': 'vocal_performance',
}

export function mediaItemTag(item: MediaLibraryItem): string {
  if (item.origin?.kind === 'score') return translate('chat.media_library.sheet_music')
  const label = audioKindLabel(item.audio_kind, item.audio_kind_label)
  if (item.type !== 'audio' || item.audio_kind === 'unknown' || label === '不确定') return ''
  const key = tags[item.audio_kind ?? ''] ?? tags[oldLabels[label] ?? '']
  return key ? translate(key) : label
}
