/** Push messages: from the local server where simulations are on, and notices of the app's own. */
import { simulationsEnabled } from '@/runtime/device'
import { createHandlers } from '@/runtime/handlers'
import { simulatedPushAddress } from '@/runtime/simulationServer'
import { openSocket } from '@/runtime/socket'
import { storage } from '@/runtime/storage'

export interface PushMessage {
  /** "click" when the user has tapped the notice. */
  type: 'receive' | 'click'
  data?: unknown
  payload?: unknown
}

export interface LocalNotification {
  title: string
  content: string
  payload?: unknown
}

const CLIENT_ID_KEY = 'runtime/push-client-id'

const received = createHandlers<[PushMessage]>()
let connected = false
/** Also where the phone has no room left to keep it. */
let clientId: string | undefined

export const onPushMessage = received.add

/** "" on the first call after install, as the service needs a moment to register the phone. */
export async function getPushClientId(): Promise<string> {
  clientId ??= storage.get<string>(CLIENT_ID_KEY)
  if (clientId) {
    connect(clientId)
    return clientId
  }
  clientId = crypto.randomUUID().replaceAll('-', '')
  storage.keep(CLIENT_ID_KEY, clientId)
  return ''
}

function connect(clientId: string): void {
  const possible = simulationsEnabled && typeof WebSocket !== 'undefined' && !connected
  if (!possible) return
  connected = true
  const line = openSocket({ url: simulatedPushAddress(clientId) })
  line.onMessage((text) => {
    try {
      receivePush(JSON.parse(String(text)))
    } catch {
      // Not a message of ours.
    }
  })
  line.onClose(() => {
    connected = false
  })
}

/** A message as the service delivers it; one with a title shows as a notice. */
export function receivePush(message: unknown): void {
  const { title, content, payload } = (message ?? {}) as Partial<LocalNotification>
  received.run({ type: 'receive', data: message, payload: payload ?? message })
  if (title) showLocalNotification({ title, content: content ?? '', payload: payload ?? message })
}

/** A tap on the notice gives "click". */
export function showLocalNotification(notice: LocalNotification): void {
  const tapped = () => received.run({ type: 'click', payload: notice.payload })
  if (typeof Notification !== 'undefined' && Notification.permission === 'granted') {
    try {
      const shown = new Notification(notice.title, { body: notice.content })
      shown.addEventListener('click', () => {
        window.focus()
        shown.close()
        tapped()
      })
      return
    } catch {
      // Phones' browsers know the interface and refuse it to pages.
    }
  }
  if (typeof document !== 'undefined') {
    void import('./banner').then(({ showBanner }) => showBanner(notice, tapped))
  }
}

/** For tests: nobody listens, and the phone is not registered. */
export function resetPush(): void {
  received.clear()
  clientId = undefined
  storage.remove(CLIENT_ID_KEY)
}
