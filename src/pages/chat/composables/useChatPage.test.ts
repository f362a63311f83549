// @vitest-environment jsdom
import { defineComponent, h } from 'vue'
import { beforeEach, expect, it, vi } from 'vitest'
import { discardReferencedSong, referencedSong } from '@/composables/chat/quotedSong'
import { finishSessionRequest, startSessionRequest } from '@/composables/chat/sessionRequests'
import { useChat } from '@/composables/chat/useChat'
import { useChatSession } from '@/composables/chat/useChatSession'
import { mountPage, resetRuntime } from '@/runtime/testing'
import { apiClient } from '@/services/base/apiClient'
import { buildApiError } from '@/services/base/apiError'
import { sessionsApi } from '@/services/sessionsService'
import { songService } from '@/services/songService'
import { useChatPage } from './useChatPage'

beforeEach(() => {
  resetRuntime()
  vi.spyOn(console, 'warn').mockReturnValue()
  // Gives requests without a spy of their own an empty successful answer.
  vi.spyOn(apiClient, 'get').mockResolvedValue({ status: 20000, data: null })
})

it('still quotes the song to remake when the user returns, unless they sent a message or removed the quote', async () => {
  const song = { status: 20000, data: { id: 4, title: 'Rain' } }
  vi.spyOn(songService, 'getDetail').mockResolvedValue(song as never)
  vi.spyOn(songService, 'getProfile').mockResolvedValue({ status: 20000, data: null } as never)
  // A 404 in both places is what useChatHistory takes for an unknown conversation. As a cover link
  // isn't in detail mode, the page then shows an empty history instead of a failure.
  const unknown = buildApiError({ statusCode: 404, data: { status: 404 } })
  const ask = vi.spyOn(sessionsApi, 'getMessages').mockRejectedValue(unknown)
  const { resetChat } = useChat()
  let chat!: ReturnType<typeof useChatPage>
  const Page = defineComponent(() => {
    chat = useChatPage(() => false)
    return () => h('div')
  })
  const query = { source: 'song', chat_type: 'cover', cover_type: 'style', songId: '4' }
  const page = await mountPage(Page, { query: { ...query, sessionId: 'a' } })
  await vi.waitFor(() => expect(referencedSong.value?.title).toBe('Rain'))

  // Imitates another chat page that takes over the shared store: with 'b' active, the returning
  // page finds that its session isn't, resets the chat and loads its history again.
  async function visitAnother() {
    page.hide()
    resetChat()
    useChatSession().setSessionId('b')
    page.show()
    await vi.waitFor(() => expect(chat.isLoading.value).toBe(false))
  }
  await visitAnother()
  // Opening the link quotes the song without asking for the history, so the single request comes
  // from the return.
  expect(ask).toHaveBeenCalledOnce()
  expect([chat.hasFailed.value, referencedSong.value?.title]).toEqual([false, 'Rain'])

  // An open request for 'a' makes loadAgain skip quoting the song.
  startSessionRequest('a', 'turn', () => {})
  await visitAnother()
  expect(referencedSong.value).toBeNull() // no quote while a turn is being sent
  finishSessionRequest('a', 'turn')

  // The request has finished by now, so only the removal can keep the quote from coming back.
  discardReferencedSong()
  await visitAnother()
  expect(referencedSong.value).toBeNull()
})
