/**
 * The client for the API server. It adds the user, the phone and the language to each request, signs
 * versioned paths, merges equal GETs that run at the same time, and repeats changes whose answer was lost.
 * Any 2xx answer resolves: `unwrap` finds a refusal in it.
 */
import { currentLocale, translate } from '@/locales/translate'
import { type HttpRequest, type HttpResponse, request as send } from '@/runtime/http'
import { buildUrl } from '@/runtime/navigation'
import { noteAnswer } from '@/runtime/network'
import { readAuthToken } from '@/utils/authToken'
import { buildEnv } from '@/utils/buildEnv'
import { loadTaskReturnContext } from '@/utils/taskReturnContext'
import { asRecord, recordOf } from '@/utils/serverFields'
import { clearToken } from '../auth/session'
import { buildApiError, parseJsonLenient } from './apiError'
import { type CommonParams, getCommonParams } from './commonParams'
import { jsonBody } from './jsonBody'
import { errorKeyOf, isUnanswered, untilNextTry } from './refusal'
import { shouldSignRequest, type SignedRequest, signRequest } from './requestSigning'
import { readShareGroupContext } from './shareGroupContext'
import { parseSignTarget } from './signedUrl'
import { SigningError } from './signingError'
import { stableStringify } from './stableStringify'
import { type ApiResponse, SUCCESS } from './unwrap'

type Data = Record<string, unknown>

export interface ApiRequestOptions {
  /** Absolute, or a path of the API. Ids in it are percent-encoded by the caller. */
  url: string
  method?: NonNullable<HttpRequest['method']>
  /** The query of a GET, the JSON body of every other method. */
  data?: Data
  header?: Record<string, string>
  /** Sends `data` without the common parameters. */
  skipCommonParams?: boolean
  /** Leaves out the chat group from which a shared song was opened. */
  skipShareGroupContext?: boolean
  /** Sends the request as a guest, without tokens. A 401 then signs nobody out. */
  skipToken?: boolean
  /** False: never joins an equal GET that is on its way. */
  dedupe?: boolean
  /** False keeps the user signed in after a 401. */
  clearTokenOnUnauthorized?: boolean
  /**
   * True if the server does the work only once, however often the request arrives. It is then sent again when
   * its answer was lost. Default: true for PUT and DELETE, false for all others.
   */
  repeatable?: boolean
  timeout?: number
}

export type CallOptions = Omit<ApiRequestOptions, 'url' | 'method' | 'data'>

export const apiBaseUrl = buildEnv.API_BASE_URL

/** Also used by requests that don't go through this client, such as streams. */
export const acceptLanguageHeader = () => ({ 'Accept-Language': currentLocale() })

/** Only these servers get the user's token and the token of the current task. */
function isOwnServer(url: string): boolean {
  return url.startsWith(`${apiBaseUrl}/`) || url.startsWith(`${buildEnv.AGENT_API_URL}/`)
}

/** Paths for which the data must contain the app's real type and version, whatever the caller passes. */
const CLIENT_IDENTITY_PATH =
  /^v1\/(songs(?:\/\d+(?:\/(?:play|play_end|like|comments(?:\/\d+\/(?:replies|pin))?))?|\/(?:batch-ranking|ranking\/week))?|discovery\/(?:category|categories)|comments\/\d+\/(?:like|delete|report))$/

const isClientIdentityPath = (path: string) => CLIENT_IDENTITY_PATH.test(path)

/** A call before it is sent. */
interface Call {
  options: ApiRequestOptions
  method: NonNullable<HttpRequest['method']>
  url: string
  data?: Data
  headers: Record<string, string>
  /** The stored token at the time of the call, whether it is sent or not. */
  token: string
  sendsToken: boolean
  /** Set when the request is to be signed. */
  identity?: CommonParams
}

export class ApiClient {
  /** Running GETs of all clients. Cleared by each write, as their answers may be outdated then. */
  private static readonly inflightGetRequests = new Map<string, Promise<unknown>>()

  constructor(readonly baseURL: string) {}

  get<T = unknown>(url: string, params?: Data, options?: CallOptions): Promise<ApiResponse<T>> {
    const present = Object.entries(params ?? {}).filter(([, value]) => value !== undefined)
    return this.request<T>({ ...options, url, method: 'GET', data: Object.fromEntries(present) })
  }

  post<T = unknown>(url: string, data?: Data, options?: CallOptions): Promise<ApiResponse<T>> {
    return this.request<T>({ ...options, url, method: 'POST', data })
  }

  put<T = unknown>(url: string, data?: Data, options?: CallOptions): Promise<ApiResponse<T>> {
    return this.request<T>({ ...options, url, method: 'PUT', data })
  }

  patch<T = unknown>(url: string, data?: Data, options?: CallOptions): Promise<ApiResponse<T>> {
    return this.request<T>({ ...options, url, method: 'PATCH', data })
  }

  delete<T = unknown>(url: string, data?: Data, options?: CallOptions): Promise<ApiResponse<T>> {
    return this.request<T>({ ...options, url, method: 'DELETE', data })
  }

  async request<T = unknown>(options: ApiRequestOptions): Promise<ApiResponse<T>> {
    const call = this.prepare(options)
    const { inflightGetRequests } = ApiClient
    if (call.method !== 'GET') {
      // Clears shared requests even after a failure, as the server may have made the change.
      return change<T>(call).finally(() => inflightGetRequests.clear())
    }
    if (options.dedupe === false) return perform<T>(call)

    const key = dedupeKey(call)
    const running = inflightGetRequests.get(key)
    if (running) return running as Promise<ApiResponse<T>>
    const result = perform<T>(call).finally(() => {
      if (inflightGetRequests.get(key) === result) inflightGetRequests.delete(key)
    })
    inflightGetRequests.set(key, result)
    return result
  }

  private prepare(options: ApiRequestOptions): Call {
    const method = (options.method?.toUpperCase() ?? 'GET') as Call['method']
    const isRead = method === 'GET'
    const [address = ''] = options.url.split('#', 1) // drops the "#" and what follows, which is never sent
    const url = address.startsWith('http') ? address : this.baseURL + address
    const identity = getCommonParams()
    const isSigned = shouldSignRequest(url, this.baseURL, identity.versionCode)

    const token = readAuthToken()
    const call: Call = {
      options,
      method,
      url,
      data: options.data,
      headers: {
        'Content-Type': 'application/json',
        ...acceptLanguageHeader(),
        ...options.header,
      },
      token,
      sendsToken: !options.skipToken && isOwnServer(url),
      ...(isSigned && { identity }),
    }
    if (token && call.sendsToken) {
      call.headers.Authorization = `Bearer ${token}`
      const taskToken = loadTaskReturnContext()?.sessionToken
      if (taskToken) call.headers['X-Task-Session-Token'] = taskToken
    }
    if (options.skipCommonParams) return call

    if (isRead && !isSigned) {
      call.url = buildUrl(url, { ...identity })
      return call
    }
    const group = isRead || options.skipShareGroupContext ? undefined : shareFields()
    call.data = { ...identity, ...options.data, ...group }
    if (isSigned && isClientIdentityPath(parseSignTarget(url).path)) {
      call.data.client_type = identity.client_type
      call.data.versionCode = identity.versionCode
    }
    return call
  }
}

function shareFields(): Data | undefined {
  const group = readShareGroupContext()
  return group ? { share_group_id: group.groupId, share_group_token: group.token } : undefined
}

function dedupeKey({ method, url, data, headers, token, options }: Call): string {
  return [
    method,
    url,
    stableStringify(data),
    options.skipToken ? 'skip-token' : token,
    options.skipToken ? '' : (headers['X-Task-Session-Token'] ?? ''),
    headers['Accept-Language'],
  ].join('|')
}

/** The latest change of each address that is on its way. */
const latestChanges = new Map<string, Call>()
/** Deletions whose answer was lost, until an equal one is answered. */
const unclearDeletions = new Set<string>()

const isLost = (result: Promise<unknown>): Promise<boolean> =>
  result.then((answer) => !recordOf(answer), isUnanswered)

const isGone = (result: Promise<unknown>): Promise<boolean> => {
  const check = (refusal: unknown) =>
    asRecord(refusal).status === 404 || errorKeyOf(refusal).endsWith('NOT_FOUND')
  return result.then(check, check)
}

/** Sends a change, and once more if its answer was lost and a repetition does no harm. */
async function change<T>(call: Call): Promise<ApiResponse<T>> {
  const { method, url, token, options } = call
  const { repeatable = method === 'PUT' || method === 'DELETE' } = options
  const name = `${method} ${url} ${stableStringify(options.data)}`
  latestChanges.set(url, call)
  let result = perform<T>(call)
  if (await isLost(result)) {
    if (method === 'DELETE') unclearDeletions.add(name)
    if (repeatable) await untilNextTry()
    // A repetition would undo a newer change, or act for somebody who has signed out.
    const isOutdated = latestChanges.get(url) !== call || readAuthToken() !== token
    if (repeatable && !isOutdated) result = perform<T>(call)
  }
  if (latestChanges.get(url) === call) latestChanges.delete(url)

  const wasUnclear = unclearDeletions.has(name) && !(await isLost(result))
  if (!wasUnclear) return result
  unclearDeletions.delete(name)
  return (await isGone(result)) ? { status: SUCCESS, data: {} as T } : result
}

/** Sends the request, and notes whether the server has answered: what has failed is loaded again later. */
async function perform<T>(call: Call): Promise<ApiResponse<T>> {
  const result = ask<T>(call)
  noteAnswer(`${call.method} ${call.url}`, !(await isLost(result)))
  return result
}

async function ask<T>(call: Call): Promise<ApiResponse<T>> {
  const answer = await exchange(call).catch((error: unknown) => {
    // An expired token gets no signing session. That refusal then counts as the answer to the request.
    if (error instanceof SigningError && error.answer?.statusCode === 401) return error.answer
    throw buildApiError(error, translate('common.network_retry_hint'))
  })
  if (isSuccessful(answer)) return answer.data as ApiResponse<T>
  if (isCopy(answer)) {
    const lost = { errMsg: 'request:fail answer lost' }
    throw buildApiError(lost, translate('common.network_retry_hint'))
  }
  const token = readAuthToken()
  // An empty token doesn't count: another request has got a 401 first, and has signed the user out.
  const isOutdated = call.sendsToken && token !== '' && token !== call.token
  if (answer.statusCode === 401 && !isOutdated) forgetSignIn(call)
  throw Object.assign(buildApiError(answer), isOutdated && { isOutdated })
}

/** Sends the request, if need be twice. Rejects if no answer came, or if the request couldn't be signed. */
async function exchange(call: Call): Promise<HttpResponse> {
  const first = await attempt(call)
  const isReadAgain = call.method === 'GET' && isCopy(first.answer)
  const isRepeated = isReadAgain || (await mayRepeat(first))
  return isRepeated ? (await attempt(call)).answer : first.answer
}

interface Attempt {
  answer: HttpResponse
  signed?: SignedRequest
}

async function attempt(call: Call): Promise<Attempt> {
  const { method, url, data, headers, identity, options } = call
  const signed = identity && (await signRequest(url, method, data, headers, identity))
  let outgoing: HttpRequest = { url, headers, query: data }
  if (signed) outgoing = { url: signed.url, headers: signed.headers, body: signed.body }
  else if (method !== 'GET') outgoing = { url, headers, body: jsonBody(data) }
  const answer = await send({ ...outgoing, method, timeoutMs: options.timeout })
  return { answer, signed }
}

/**
 * True if the server has refused a duplicate. Browsers repeat a request by themselves when a kept-alive
 * connection breaks, so the result of the original is unknown.
 */
const isCopy = ({ statusCode, data }: HttpResponse) =>
  statusCode === 403 && asRecord(parseJsonLenient(data)).code === 'SIGN_NONCE_INVALID'

const isSuccessful = ({ statusCode }: HttpResponse) => statusCode >= 200 && statusCode < 300

/**
 * Returns true if the server refused only the signature, before doing anything, and corrects what was wrong
 * with it. The request can then be sent once more.
 */
async function mayRepeat({ answer, signed }: Attempt): Promise<boolean> {
  if (!signed || answer.statusCode !== 403) return false
  const { code, data } = asRecord(parseJsonLenient(answer.data))
  const { pre_execution, server_time } = asRecord(data)
  if (pre_execution !== true) return false

  const { manager, session, started } = signed
  if (code === 'SIGN_SESSION_EXPIRED') {
    manager.invalidateSession(session)
    return true
  }
  if (code !== 'SIGN_TIME_SKEW') return false
  try {
    manager.clock.sync(server_time, started)
  } catch {
    await manager.syncTime()
  }
  return true
}

function forgetSignIn({ options, sendsToken }: Call): void {
  if (sendsToken && options.clearTokenOnUnauthorized !== false) clearToken()
}

export const apiClient = new ApiClient(apiBaseUrl)
