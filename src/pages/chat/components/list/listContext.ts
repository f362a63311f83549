/**
 * Data and actions shared by the rows of a conversation. A row reads only the fields for its own card, so it
 * is drawn again only when those change.
 */
import { inject, type InjectionKey } from 'vue'
import type { ClientSong } from '@/services/songMapper'
import type { UserVoice } from '@/services/userVoicesApi'
import type { LyricsDraft } from '@/utils/chat/types'

export interface ChatListContext {
  readonly sessionId: string
  readonly isActive: boolean
  readonly isRequesting: boolean
  readonly isScrolling: boolean
  readonly isComposerBlank: boolean
  readonly lastMessageId: string
  /** The draft whose button is highlighted. */
  readonly newestDraftId: string
  /** The attachment that is playing. */
  readonly playingAudioUrl: string
  /** Undefined until they are known, null when the user can't have any. */
  readonly customVoices: UserVoice[] | null | undefined
  /** The task of the song for which a new conversation is being made. */
  readonly forkingTask: number | undefined
  readonly isForkBusy: boolean
  canFork(taskId: unknown): boolean
  startFork(taskId: unknown): void
  openEditor(draft: LyricsDraft): void
  openAlbum(song: ClientSong): void
  playAudio(url: string): void
  playVideo(url: string): void
  /** Puts the text of a lost turn back into the composer. */
  recover(text: string): void
  /** Call this when a card's height has changed. */
  cardChanged(messageId: string): void
}

export const chatListKey: InjectionKey<ChatListContext> = Symbol('chat-list')

export const useChatListContext = (): ChatListContext => inject(chatListKey)!
