/** Names for the kinds of files that films use, and texts for the files' states. */
import { type PlainMessageKey, translate } from '@/locales/translate'
import type { VideoAssetKind } from '@/services/videoAgentRecords'

const kindKeys: Partial<Record<string, PlainMessageKey>> = {
  character: 'video_agent.video_asset_picker.characters',
  wardrobe: 'video_agent.video_asset_picker.clothing',
  object: 'video_agent.video_asset_picker.item',
  product: 'video_agent.video_asset_picker.products',
  logo: 'video_agent.video_asset_picker.logo',
  scene: 'video_agent.director.asset_scene',
  style: 'song.style',
  music: 'song.download.music',
  audio: 'video_agent.video_asset_picker.voice',
  voice: 'video_agent.video_asset_picker.character_voices',
  sfx: 'video_agent.video_asset_picker.sound_effects',
  reference_video: 'video_agent.video_asset_picker.reference_video',
}
const statusKeys: Partial<Record<string, PlainMessageKey>> = {
  uploaded: 'video_agent.video_asset_picker.to_be_analyzed',
  analyzing: 'video_agent.video_asset_picker.analyzing',
  planned: 'video_agent.video_asset_picker.to_be_generated',
  processing: 'chat.generating',
  ready: 'video_agent.video_asset_picker.can_be_used',
  failed: 'song.download.processing_failed',
  archived: 'video_agent.video_asset_picker.archived',
}

export interface KindTab {
  key: VideoAssetKind
  label: string
}

/** Returns one tab for the requested kind, or tabs for all visual kinds. */
export function kindTabs(kind?: VideoAssetKind | ''): KindTab[] {
  if (kind) {
    return [{ key: kind, label: translate(kindKeys[kind] ?? 'chat.media_library.material') }]
  }
  return [
    { key: 'character', label: translate('video_agent.video_asset_picker.characters') },
    { key: 'wardrobe', label: translate('video_agent.video_asset_picker.clothing') },
    { key: 'object', label: translate('video_agent.video_asset_picker.item') },
    { key: 'scene', label: translate('video_agent.video_asset_picker.scene') },
    { key: 'style', label: translate('song.style') },
  ]
}

/** Returns the label for a file's kind: that of its tab, or a general one if it has none. */
export function kindName(kind: string, tabs: KindTab[]): string {
  if (kind === 'product' || kind === 'logo') {
    return translate('video_agent.video_asset_picker.item')
  }
  const tab = tabs.find(({ key }) => key === kind)
  return tab?.label ?? translate('chat.media_library.material')
}

export const assetStatusText = (status: string): string =>
  translate(statusKeys[status] ?? 'song.actions.saved')
