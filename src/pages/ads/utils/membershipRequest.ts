/** Reads a web page's request to open the membership page. A request with any invalid part is ignored. */
import { parseJson, recordOf } from '@/utils/serverFields'

const START = 'qova-app://membership?'
const LONGEST = 4096
const VALID_FOR = 5_000
const ID = /^(\d{1,16})-\d{1,8}$/
// oxlint-disable-next-line no-control-regex -- control characters are what it refuses
const TEXT = /^[^\u0000-\u001f\u007f]{1,128}$/

const membershipRequestKeys = [
  'entry',
  'source_page',
  'source_scene',
  'campaign_code',
  'trace_id',
] as const

export interface MembershipBridgeRequest {
  /** The time of the request in ms and a running number, such as "1767225600000-1". */
  id: string
  /** The membership page's parameters. */
  query: Record<string, string>
  /** The address of the page that asked. */
  pageUrl: string
}

function readParameters(text: string): Map<string, string> | undefined {
  const values = new Map<string, string>()
  for (const part of text.split('&')) {
    const middle = part.indexOf('=')
    if (middle < 0) return undefined
    const name = decodeURIComponent(part.slice(0, middle))
    if (!['key', 'id', 'data'].includes(name) || values.has(name)) return undefined
    values.set(name, decodeURIComponent(part.slice(middle + 1)))
  }
  return values
}

function readQuery(data: string): Record<string, string> | undefined {
  const options = recordOf(parseJson(data))
  if (!options || !Number.isSafeInteger(options.tierId) || options.tierId <= 0) return undefined
  const { tierId, ...texts } = options
  const query: Record<string, string> = { target_tier_id: String(tierId) }
  for (const name of membershipRequestKeys) {
    const value = texts[name]
    if (value === undefined) continue
    if (typeof value !== 'string' || !TEXT.test(value)) return undefined
    query[name] = value
    delete texts[name]
  }
  const hasEntry = query.entry === undefined || /^[a-z][a-z0-9_]{0,63}$/.test(query.entry)
  return hasEntry && Object.keys(texts).length === 0 ? query : undefined
}

/** `key` is the secret that the app gave to the web page. */
export function parseMembershipRequest(
  url: string,
  key: string,
  now: number,
): Omit<MembershipBridgeRequest, 'pageUrl'> | undefined {
  if (!key || url.length > LONGEST || !url.startsWith(START)) return undefined
  try {
    const values = readParameters(url.slice(START.length))
    const id = values?.get('id') ?? ''
    const age = now - Number(ID.exec(id)?.[1] ?? Number.NaN)
    if (!values || values.get('key') !== key || !(age >= 0 && age < VALID_FOR)) return undefined
    const query = readQuery(values.get('data') ?? '')
    return query && { id, query }
  } catch {
    return undefined // undecodable
  }
}
