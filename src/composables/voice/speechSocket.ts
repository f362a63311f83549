/** The line to the speech service, at the signed address that the server hands out. */
import { openSocket } from '@/runtime/socket'

const OPENS_WITHIN = 4_500

export interface SpeechSocket {
  send(data: string | Uint8Array): Promise<void>
  close(): void
}

export interface SpeechSocketHandlers {
  onMessage(data: string | ArrayBuffer): void
  onClose(): void
  onError(error: Error): void
}

export type ConnectSpeech = (url: string, handlers: SpeechSocketHandlers) => Promise<SpeechSocket>

/**
 * The promise covers only the opening. Until the socket opens, an error or a close rejects it;
 * afterwards the same events go to onError and onClose instead.
 */
export const connectSpeech: ConnectSpeech = (url, { onMessage, onClose, onError }) =>
  new Promise((resolve, reject) => {
    const socket = openSocket({ url, timeoutMs: OPENS_WITHIN })
    let isOpen = false
    socket.onMessage(onMessage)
    socket.onOpen(() => {
      isOpen = true
      resolve({ send: (data) => socket.send(data), close: () => socket.close() })
    })
    // The event's own details are dropped for a fixed text, which classifyVoiceError sorts as
    // 'transient'. If a close follows a failed opening, its second reject has no effect, as a
    // promise settles once.
    socket.onError(() => {
      const error = new Error('realtime socket connection failed')
      if (isOpen) onError(error)
      else reject(error)
    })
    socket.onClose(() => {
      if (isOpen) onClose()
      else reject(new Error('realtime socket closed before open'))
    })
  })
