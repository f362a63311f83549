// @vitest-environment jsdom
import { expect, it, vi } from 'vitest'
import { h } from 'vue'
import { mountPage } from '@/runtime/testing'
import { openPage } from '@/services/openPage'
import type { NotificationRecord } from '@/services/notificationCenterApi'
import NotificationItem from './NotificationItem.vue'

// Replaces `openPage` with a mock, so a tap is recorded and no page is opened.
vi.mock('@/services/openPage')

/**
 * The person and the song have different addresses, so the test can tell which of the two actions
 * a tap has run.
 */
const person = { type: 'navigate', url: '/pages/profile/user?id=2' }
const song = { type: 'navigate', url: '/pages/song/detail?id=7' }
const notification: NotificationRecord = {
  id: 1,
  category: 'likes',
  status: 0,
  created_at: '2026-12-24 08:00:00',
  text: '',
  action: song,
  presentation: {
    layout: 'work',
    title: 'Inês',
    title_action: person,
    description: 'liked your song',
  },
}

/**
 * The same notification without a `presentation`: its words come from `segments`, and only the
 * first of them has an action of its own.
 */
const plain: NotificationRecord = {
  ...notification,
  presentation: undefined,
  segments: [{ text: 'Inês', action: person }, { text: ' liked your song' }],
}

// The row's own button has no text, which is why an empty string finds it. If a button is missing,
// the click throws and the test fails.
it.each([
  ['Inês', person.url, notification],
  ['liked your song', song.url, notification],
  ['Inês', person.url, plain],
  ['', song.url, plain],
])('a tap on "%s" (empty: the row itself) opens %s', async (words, url, notification) => {
  const page = await mountPage({ setup: () => () => h(NotificationItem, { notification }) })
  const buttons = [...page.element.querySelectorAll<HTMLElement>('.words button')]
  buttons.find(({ textContent }) => textContent?.trim() === words)!.click()
  expect(openPage).toHaveBeenLastCalledWith(url)
  page.unload()
})
