/** The speech recogniser shared by all composers, so that two of them never listen at the same time. */
import { apiClient } from '@/services/base/apiClient'
import { unwrap } from '@/services/base/unwrap'
import { randomText } from '@/utils/randomText'
import { detectAppPlatform } from '@/utils/systemInfo'
import { createRealtimeAudioCapture } from './realtimeAudioCapture'
import { createRealtimeRecognizer, type SpeechSession } from './recognizer'
import { connectSpeech } from './speechSocket'

/**
 * Every call makes a new client_request_id from the clock and random text, so two requests in the
 * same millisecond still differ.
 */
async function requestSession(): Promise<SpeechSession> {
  const session = unwrap(
    await apiClient.post<SpeechSession | undefined>(
      '/serv/api/v1/asr/realtime/sessions',
      {
        client_request_id: `voice_${Date.now()}_${randomText(12)}`,
        client_type: 'app',
        os: detectAppPlatform(),
      },
      { timeout: 5_000 },
    ),
  )
  // The answer may be undefined, so this one check catches both a missing session and an empty
  // address. Callers can rely on a non-empty socket_url.
  if (!session?.socket_url) throw new Error('the speech session has no address')
  return session
}

/**
 * Built once, when the module is first imported. All importers get this same instance and with it
 * the same audio capture.
 */
export const sharedRecognizer = createRealtimeRecognizer({
  capture: createRealtimeAudioCapture(),
  connect: connectSpeech,
  requestSession,
})
