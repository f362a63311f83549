// @vitest-environment jsdom
import { afterEach, describe, expect, it, vi } from 'vitest'
import { h, nextTick, ref } from 'vue'
import { mountPage, resetRuntime } from '@/runtime/testing'
import { storage } from '@/runtime/storage'
import { isCommentsDrawerOpen } from '@/components/badges/commentsDrawerState'
import { authService } from '@/services/authService'
import { badgeCelebrationApi } from '@/services/badgeService'
import { commentService } from '@/services/commentService'
import { draftOf } from './comments/composer/useCommentDraft'
import CommentsDrawer from './CommentsDrawer.vue'

// Puts the spied services back, so each test has to set up its own answers.
afterEach(() => {
  resetRuntime()
  vi.restoreAllMocks()
})

// The second request never settles. The old comments can therefore vanish only because the song
// changed, not because a new list replaced them.
it('hides the comments at once when another song starts', async () => {
  const index = vi.spyOn(commentService, 'index')
  const list = [{ id: 1, content: 'Played this three times' }]
  index.mockResolvedValueOnce({ status: 20000, data: { list } })
  const songId = ref(1)
  await mountPage({
    setup: () => () => h(CommentsDrawer, { visible: true, songId: songId.value }),
  })
  await vi.waitFor(() => expect(document.body.textContent).toContain('three times'))
  index.mockReturnValue(new Promise(() => {}))
  songId.value = 2
  await nextTick()
  expect(document.body.textContent).not.toContain('three times')
  expect(index).toHaveBeenLastCalledWith(2, 1, 20)
})

describe('a comment that is sent', () => {
  const shown = () => [...document.querySelectorAll('.text')].map((text) => text.textContent.trim())
  // Looks the field up on each call, so it is never an element of an earlier state of the page.
  const field = () => document.querySelector('textarea')!

  /** Each test uses a song of its own, as unsent text is kept. */
  let songId = 100

  // Mounts the drawer with one earlier comment, types the text and submits it. Setting `value`
  // fires no event, so the input event is sent by hand. It doesn't wait for the server's answer,
  // and spies on `store` or `reply` must exist before it is called.
  async function send(text: string) {
    songId++
    vi.spyOn(authService, 'isAuthenticated').mockReturnValue(true)
    const list = [{ id: 7, content: 'Earlier', user: { id: 2, nickname: 'Mika' } }]
    vi.spyOn(commentService, 'index').mockResolvedValue({ status: 20000, data: { list } })
    await mountPage({ setup: () => () => h(CommentsDrawer, { visible: true, songId }) })
    await vi.waitFor(() => expect(shown()).toEqual(['Earlier']))
    field().value = text
    field().dispatchEvent(new Event('input'))
    await nextTick()
    document.querySelector('form')!.dispatchEvent(new Event('submit', { cancelable: true }))
    await nextTick()
  }

  // Three answers to "So good" while "and more" is already typed. If accepted, the comment stays.
  // If refused, it leaves the list and its text returns in front of the newer text, giving "So
  // good and more". If accepted with `status` 2 in its data, it leaves the list but its text
  // doesn't come back.
  it.each<{ answer: object; list: string[]; left: string }>([
    {
      answer: { status: 20000, data: { id: 8, content: 'So good', comments_count: 2 } },
      list: ['So good', 'Earlier'],
      left: 'and more',
    },
    { answer: { status: 40000, msg: 'Not now' }, list: ['Earlier'], left: 'So good and more' },
    {
      answer: { status: 20000, data: { id: 8, status: 2, comments_count: 1 } },
      list: ['Earlier'],
      left: 'and more',
    },
  ])(
    'appears at once, and the list is $list after the answer $answer',
    async ({ answer, list, left }) => {
      // Keeps the answer back until `reply` is called, so the state during sending can be checked
      // first.
      let reply!: (answer: object) => void
      vi.spyOn(commentService, 'store').mockReturnValue(
        new Promise((resolve) => (reply = resolve)) as never,
      )
      await send('So good')
      expect(shown()).toEqual(['So good', 'Earlier'])
      expect(field().value).toBe('')
      field().value = 'and more'
      field().dispatchEvent(new Event('input'))
      reply(answer)
      await vi.waitFor(() => expect(shown()).toEqual(list))
      await vi.waitFor(() => expect(field().value).toBe(left))
    },
  )

  it('returns to the field as a plain comment if the comment that it answers was deleted', async () => {
    const gone = { status: 404, msg: 'We can’t find that any more' }
    const reply = vi.spyOn(commentService, 'reply').mockResolvedValue(gone as never)
    // `send` raises `songId` before it mounts the drawer, so the draft has to be prepared for the
    // next number.
    draftOf(songId + 1).replyTo = {
      parentId: 7,
      commentId: 7,
      user: { id: 2, name: 'Mika', avatar: '', badges: [] },
    }
    await send('Me too')
    await vi.waitFor(() => expect(field().value).toBe('Me too'))
    expect(reply).toHaveBeenCalledOnce()
    expect(document.querySelector('.target')).toBeNull()
  })

  // The delay is short, so the tests can wait it out in real time.
  const badge = {
    id: 5,
    series_code: 'words',
    celebration: { heading: 'Your first words', comment_delay_ms: 50 },
  }

  it('can earn a badge, which is shown and then acknowledged when it is closed', async () => {
    const data = { id: 8, content: 'So good', badge_celebrations: [badge] }
    vi.spyOn(commentService, 'store').mockResolvedValue({ status: 20000, data })
    const acknowledge = vi
      .spyOn(badgeCelebrationApi, 'acknowledge')
      .mockResolvedValue({ status: 20000, data: null })
    await send('So good')
    const title = () => document.body.textContent.includes('Your first words')
    await vi.waitFor(() => expect(title()).toBe(true))
    // The drawer must still count as open while the badge is shown.
    expect(isCommentsDrawerOpen.value).toBe(true)
    document.querySelector<HTMLElement>('.card [aria-label=Close]')!.click()
    await vi.waitFor(() => expect(title()).toBe(false))
    // Compares the full list of calls, so a second acknowledgement would fail as well.
    expect(acknowledge.mock.calls).toEqual([[5]])
  })

  it('shows no badge while the user is typing', async () => {
    const data = { id: 8, content: 'So good', badge_celebrations: [badge] }
    const store = vi.spyOn(commentService, 'store').mockResolvedValue({ status: 20000, data })
    await send('So good')
    // Typing starts right after sending, before the 50 ms delay of the badge is over.
    field().value = 'And'
    field().dispatchEvent(new Event('input'))
    await vi.waitFor(() => expect(store).toHaveBeenCalled())
    // Must be longer than the badge's 50 ms; otherwise its absence would prove nothing.
    await new Promise((resolve) => setTimeout(resolve, 100))
    expect(document.body.textContent).not.toContain('Your first words')
  })

  // Seven seconds after the previous comment, one second is left and the text stays in the field.
  // The negative value puts the stored time an hour into the future; this must not cause a wait of
  // an hour, so the comment goes out at once.
  it.each([
    { last: 7_000, waits: '1' },
    { last: -3_600_000, waits: '' }, // stored before the phone's clock was set back
  ])(
    'waits "$waits" seconds before it is sent if the previous one was sent $last ms ago',
    async (row) => {
      // Never answers, so no reply can change the field during the checks.
      const store = vi.spyOn(commentService, 'store').mockReturnValue(new Promise(() => {}))
      storage.set('comment_publish_last_at:anonymous', Date.now() - row.last)
      await send('Soon')
      expect([document.querySelector('.send')!.textContent, field().value]).toEqual(
        row.waits ? ['1', 'Soon'] : ['', ''],
      )
      // The remaining second would use up the default timeout of `waitFor`, which is 1,000 ms, so
      // this one allows two.
      await vi.waitFor(() => expect(store).toHaveBeenCalledWith(songId, 'Soon'), 2_000)
    },
  )
})
