/*
 * Drives the real chat handlers from an idea to finished songs, with no one tapping. Each step
 * takes the first choice from the newest card that the step before left in the shared messages, so
 * the order can't change. The user must be logged in, and the chat is reset first.
 */
import { useChat } from '@/composables/chat/useChat'
import { useChatHandlers } from '@/composables/chat/useChatHandlers'
import { useAuth } from '@/composables/useAuth'
import { songService } from '@/services/songService'
import { unwrap } from '@/services/base/unwrap'
import type { ChatMessage, ChatMessageType } from '@/utils/chat/types'
import type { Ability } from './trial'

const EVERY_MS = 3000

const { messages, resetChat } = useChat()

/**
 * Searches from the end, so that an older card of the same type isn't used. If there is none with
 * data, the text of the last message becomes the error.
 */
function latest<T extends ChatMessageType>(type: T) {
  const found = messages.value.findLast((message) => message.type === type)
  if (!found?.data) throw new Error(messages.value.at(-1)?.content ?? 'No answer')
  return found.data as NonNullable<ChatMessage<T>['data']>
}

export const creation: Ability = {
  name: 'Creation',
  trials: [
    {
      title: 'From an idea to a song',
      async run(tell) {
        if (!(await useAuth().loadUser())) throw new Error('Log in first')
        resetChat()
        const { handleUserReply, handleSelectPlan, handleSelectTitle, handleConfirmDraft } =
          useChatHandlers()
        const say = () => tell(messages.value.map(({ content }) => content).join('\n\n'))
        await handleUserReply('My sister moves to Lisbon on Friday')
        say()
        await handleSelectPlan(latest('analysis_result').plans![0]!)
        say()
        await handleSelectTitle(latest('title_selector').titles![0]!)
        say()
        await handleConfirmDraft(latest('draft_editor'))
        const { task_id: taskId } = latest('music_queue')
        // Asks again 3 seconds after each answer. Only `completed`, `failed` or an error ends the
        // loop.
        for (;;) {
          const { status, songs = [] } = unwrap(await songService.getQueueStatus(String(taskId)))
          tell(`Songs: ${status}`)
          if (status === 'completed') return songs.map(({ title }: { title: string }) => title)
          if (status === 'failed') throw new Error('No songs came of it')
          await new Promise((resolve) => setTimeout(resolve, EVERY_MS))
        }
      },
    },
  ],
}
