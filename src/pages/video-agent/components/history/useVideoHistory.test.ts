/*
 * Checks the two lists behind the history panel and the deletion of a conversation. The service
 * and the feedback functions are spied on, so each test decides what the server answers and what
 * the user picks. The list tests read the shown ids through idsOf, which follows the selected
 * view.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { changeVideoSession } from '@/components/history/videoSessions'
import * as feedback from '@/runtime/feedback'
import * as videoAgent from '@/services/videoAgent'
import { useVideoHistory } from './useVideoHistory'

vi.mock('@/services/videoAgent', { spy: true })
vi.mock('@/runtime/feedback', { spy: true })
const load = vi.mocked(videoAgent.listVideoAgentSessions)
afterEach(() => vi.resetAllMocks())

const idsOf = ({ sessions }: ReturnType<typeof useVideoHistory>) =>
  sessions.value.items.value.map(({ id }) => id)

it('loads a tab while the other one is still loading, and each only once', async () => {
  // Holds the resolver of each view's request, so that the test chooses the order of the answers.
  const answers: Record<string, () => void> = {}
  load.mockImplementation(async (view = 'history') => {
    await new Promise<void>((resolve) => (answers[view] = resolve))
    return { list: [{ session_id: view }], pagination: { total_pages: 9 } }
  })
  const history = useVideoHistory()
  const opened = history.renew()
  // Setting the view starts the request for works by itself, as that list is empty and idle.
  history.view.value = 'works'
  answers.works!()
  await vi.waitFor(() => expect(idsOf(history)).toEqual(['works']))
  // The first request is answered last and must still fill its own list.
  answers.history!()
  await opened
  history.view.value = 'history'
  expect(idsOf(history)).toEqual(['history'])
  // Going back to a filled tab sends no third request.
  expect(load).toHaveBeenCalledTimes(2)
})

it('keeps the shown conversations if reloading them fails', async () => {
  load.mockResolvedValueOnce({ list: [{ session_id: 'a' }] })
  const history = useVideoHistory()
  await history.renew()
  // The failed reload sets the error but leaves the items of the first load in place.
  load.mockRejectedValueOnce(new Error('offline'))
  await history.renew()
  expect(idsOf(history)).toEqual(['a'])
  expect(history.sessions.value.error.value).toEqual(new Error('offline'))
})

it('shows why a conversation was not deleted', async () => {
  // These two answers stand for the user picking the sheet's entry 2 and confirming the dialog.
  vi.mocked(feedback.showActionSheet).mockResolvedValue(2)
  vi.mocked(feedback.showModal).mockResolvedValue({ confirmed: true, text: '' })
  const refusal = { status: 1001, msg: 'Its film is being made' } as never
  vi.mocked(videoAgent.deleteVideoAgentSession).mockResolvedValue(refusal)
  expect(await changeVideoSession({ session_id: 'a' })).toBe(true)
  expect(feedback.showToast).toHaveBeenCalledWith('Its film is being made')
})
