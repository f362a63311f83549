/** The cloud log. Here the last entries stay in memory; nothing is sent and no secret is kept. */
import { addConsoleTools } from '@/runtime/device'
import { pluginFailure } from './failure'

export interface ClsNativePlugin {
  initNativeClsLogger(options: {
    endpoint: string
    topic_id: string
    tmp_secret_id: string
    tmp_secret_key: string
    session_token: string
    privacy_agreed: boolean
  }): Promise<void>
  /** True when the entry was taken. */
  reportNativeClsLog(json: string): boolean
  flushNativeClsLogs(): void
}

const KEPT_ENTRIES = 500

export function createClsNative(): ClsNativePlugin {
  const entries: string[] = []
  addConsoleTools({ logs: () => entries.map((entry) => JSON.parse(entry)) })
  return {
    async initNativeClsLogger({ privacy_agreed }) {
      if (privacy_agreed) return
      const status = 'privacy_not_agreed'
      throw pluginFailure('initNativeClsLogger:fail', { status, error_message: status })
    },
    reportNativeClsLog(json) {
      entries.push(json)
      if (entries.length > KEPT_ENTRIES) entries.shift()
      return true
    },
    flushNativeClsLogs() {},
  }
}
