/**
 * What the rows of a conversation share. A row reads only what its own card needs, and so is drawn anew
 * only when that changes.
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
  /** Its button is the one to press next. */
  readonly newestDraftId: string
  /** Of an attachment. */
  readonly playingAudioUrl: string
  /** Undefined while they are not known yet, null when the user can't have any. */
  readonly customVoices: UserVoice[] | null | undefined
  /** The song for which a conversation of its own is being made. */
  readonly forkingTask: number | undefined
  readonly isForkBusy: boolean
  canFork(taskId: unknown): boolean
  startFork(taskId: unknown): void
  openEditor(draft: LyricsDraft): void
  openAlbum(song: ClientSong): void
  playAudio(url: string): void
  playVideo(url: string): void
  /** Puts the words of a lost turn back into the composer. */
  recover(text: string): void
  /** A card has another height. */
  cardChanged(messageId: string): void
}

export const chatListKey: InjectionKey<ChatListContext> = Symbol('chat-list')

export const useChatListContext = (): ChatListContext => inject(chatListKey)!
