/** Push messages, which the local server sends if simulations are on, and the app's own notifications. */
import { effectScope } from 'vue'
import { simulationsEnabled } from '@/runtime/device'
import { createHandlers } from '@/runtime/handlers'
import { onAppShow } from '@/runtime/lifecycle/app'
import { onNetworkChange } from '@/runtime/network'
import { simulatedPushAddress } from '@/runtime/simulationServer'
import { openSocket, type Socket } from '@/runtime/socket'
import { storage } from '@/runtime/storage'

export interface PushMessage {
  /** "click" if the user has tapped the notification. */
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
let line: Socket | undefined
let stopWatching: (() => void) | undefined
/** Kept here too, as the phone may have no room to store it. */
let clientId: string | undefined

export const onPushMessage = received.add

/** True where a push service can register the phone. */
export const hasPushService = simulationsEnabled

/**
 * Returns "" if there is no push service, and on the first call after the installation, as the service needs a
 * moment to register the phone.
 */
export async function getPushClientId(): Promise<string> {
  if (!hasPushService) return ''
  clientId ??= storage.get<string>(CLIENT_ID_KEY)
  if (clientId) {
    connect()
    stayConnected()
    return clientId
  }
  clientId = crypto.randomUUID().replaceAll('-', '')
  storage.keep(CLIENT_ID_KEY, clientId)
  return ''
}

function connect(): void {
  if (import.meta.env.VITE_SIMULATIONS !== 'on') return
  if (typeof WebSocket === 'undefined' || line || !clientId) return
  const own = openSocket({ url: simulatedPushAddress(clientId) })
  line = own
  own.onMessage((text) => {
    try {
      receivePush(JSON.parse(String(text)))
    } catch {
      // The message isn't ours.
    }
  })
  own.onClose(() => {
    if (line === own) line = undefined
  })
}

/** Connects again when the network is back, and when the app returns to the foreground. */
function stayConnected(): void {
  if (stopWatching) return
  const scope = effectScope(true) // the first caller may be a page that closes
  stopWatching = () => scope.stop()
  scope.run(() => {
    onAppShow(connect)
    onNetworkChange(({ isConnected }) => {
      if (!isConnected) return
      const old = line // a connection from before may be dead without having been closed
      line = undefined
      old?.close()
      connect()
    })
  })
}

/** Takes a message from the service. If it has a title, it is also shown as a notification. */
export function receivePush(message: unknown): void {
  const { title, content, payload } = (message ?? {}) as Partial<LocalNotification>
  received.run({ type: 'receive', data: message, payload: payload ?? message })
  if (title) showLocalNotification({ title, content: content ?? '', payload: payload ?? message })
}

/** Shows a notification. A tap on it causes a message of the type "click". */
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

/** Removes all listeners and the phone's registration, for tests. */
export function resetPush(): void {
  received.clear()
  stopWatching?.()
  stopWatching = undefined
  line?.close()
  line = undefined
  clientId = undefined
  storage.remove(CLIENT_ID_KEY)
}
