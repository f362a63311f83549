/**
 * Diagnostic entries for the developers: errors, warnings, notable events. Writing one never fails and never
 * waits. The code that redacts and sends them loads with the first entry.
 */
import type { App } from 'vue'
import { wasCancelled } from '@/runtime/error'
import { onAppError, onUnhandledFailure } from '@/runtime/lifecycle'
import { getTopPage } from '@/runtime/navigation'
import { getLogUserId } from '@/utils/logUserIds'
import { isPrivacyAgreed } from '@/utils/privacy'

export type LogLevel = 'debug' | 'info' | 'warn' | 'error'

export interface ClientLogFields {
  /** "app", "player", "upload" … */
  business_module?: string
  log_type?: 'issue' | 'event' | 'recovery'
  /** Any data; secrets in it are struck out. */
  details?: unknown
  operation_id?: string
  issue_id?: string
  page_path?: string
  business_file?: string
  business_action?: string
  error_name?: string
  error_code?: string | number
  error_message?: string
  error_stack?: string
  /** Replaces the text of an `error`. */
  message?: string
}

/** An entry with the page and user at the time of writing. */
export interface WrittenLog {
  level: LogLevel
  eventName: string
  message: string
  error?: unknown
  fields: ClientLogFields
  time: number
  page: string
  userId: string
}

const LOAD_DELAY = 2000
const KEPT_ENTRIES = 200

const early: WrittenLog[] = []
let write: ((entry: WrittenLog) => void) | undefined
let loading: ReturnType<typeof setTimeout> | undefined

async function loadPipeline(): Promise<void> {
  try {
    const { createLogPipeline } = await import('./clientLog/pipeline')
    const pipeline = await createLogPipeline()
    write = pipeline.write
    for (const entry of early.splice(0)) write(entry)
  } catch (error) {
    console.warn('[ClientLogger] the log was not loaded', error)
  } finally {
    loading = undefined // after a failure the next entry tries again
  }
}

/** Logs nothing without the user's consent, not even for later. */
function log(entry: Pick<WrittenLog, 'level' | 'eventName' | 'message' | 'error' | 'fields'>) {
  try {
    if (!isPrivacyAgreed()) return
    const page = getTopPage()?.route ?? ''
    const written = { ...entry, time: Date.now(), page, userId: getLogUserId() }
    if (write) {
      write(written)
      return
    }
    early.push(written)
    if (early.length > KEPT_ENTRIES) early.shift()
    loading ??= setTimeout(() => void loadPipeline(), LOAD_DELAY)
  } catch (error) {
    console.warn('[ClientLogger] an entry was lost', error)
  }
}

const writer =
  (level: LogLevel) =>
  (eventName: string, message = '', fields: ClientLogFields = {}): void =>
    log({ level, eventName, message, fields })

export const clientLogger = {
  debug: writer('debug'),
  info: writer('info'),
  warn: writer('warn'),
  error(eventName: string, error?: unknown, fields: ClientLogFields = {}): void {
    log({ level: 'error', eventName, message: '', error, fields })
  },
}

/** A component's error while it is handled. The handler reports it as uncaught, but it is logged already. */
let ofComponent: unknown

/** Logs every uncaught failure from now on. */
export function logFailures(): void {
  onAppError((error) => {
    if (error !== ofComponent) clientLogger.error('uncaught_error', error)
  })
  onUnhandledFailure((reason) => clientLogger.error('unhandled_rejection', reason))
}

export function setupClientLogging(app: App): void {
  const before = app.config.errorHandler ?? ((error: unknown) => console.error(error))
  app.config.errorHandler = (error, instance, info) => {
    if (wasCancelled(error)) return // e.g. a page that the user didn't wait for
    const component = instance?.$options.name ?? instance?.$options.__name ?? ''
    clientLogger.error('component_error', error, {
      business_module: 'app',
      details: { info, component },
    })
    ofComponent = error
    before(error, instance, info)
    ofComponent = undefined
  }
}
