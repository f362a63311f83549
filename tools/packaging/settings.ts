/** The operator's settings: checked before a build, and then read for the files beside the app. */

export type Environment = Record<string, string | undefined>

/**
 * `readSettings` fills this in. Both origins come without a path or closing slash, so users of
 * them can append "/share/" directly. Optional texts that are unset arrive as empty strings.
 */
export interface PackagingSettings {
  /** The site that shared links point to, such as "https://www.qova.example". */
  siteOrigin: string
  apiOrigin: string
  /** For tests: a hand-off page at this origin asks its own server, and trusts this site. */
  handoffTest?: { origin: string; site: string }
  appleTeamId: string
  wechatAppId: string
  analyticsKeyAndroid: string
  analyticsKeyIos: string
  /** The token in each site-verification file, by file name. */
  siteVerification: Record<string, string>
}

/**
 * An empty text gives one empty entry, not an empty list. The checks below therefore reject a
 * trailing comma, and `readSettings` has to filter.
 */
const entriesOf = (text: string) => text.split(',').map((entry) => entry.trim())

const isHost = (text: string) => /^[a-z\d-]+(\.[a-z\d-]+)+$/i.test(text)
/**
 * The name may hold no slash and not begin with a dot, since it becomes a file name in the build.
 * At least one character must follow the "=".
 */
const isFile = (text: string) => /^[\w-][\w.-]*=./.test(text)
const isPolicy = (text: string) => /^[\w-]+=https:\/\/./.test(text)

/** Accepts the address of a server or of a folder on it. Only localhost may go without https. */
function isBase(text: string): boolean {
  // Tests the raw text for spaces as well, because the URL parser quietly trims them and would
  // accept the address.
  if (!URL.canParse(text) || /[?#\s]/.test(text)) return false
  const { protocol, hostname } = new URL(text)
  return protocol === 'https:' || (protocol === 'http:' && hostname === 'localhost')
}
const isOrigin = (text: string) => isBase(text) && new URL(text).pathname === '/'

/**
 * One rule for all the settings named in `of`. `findFaults` calls `isRight` only with text that
 * isn't empty, and puts `is` after the word "not", so it must read on from there.
 */
interface Form {
  of: string[]
  /** Describes the form to the operator. */
  is: string
  isRight(text: string): boolean
}

const forms: Form[] = [
  {
    of: ['VITE_H5_ORIGIN', 'VITE_API_ORIGIN', 'HANDOFF_TEST_ORIGIN'],
    is: 'an address without a path, such as https://www.example.com',
    isRight: isOrigin,
  },
  {
    of: [
      'VITE_AGENT_ORIGIN',
      'VITE_LOG_ORIGIN',
      'VITE_MEDIA_ORIGIN',
      'VITE_BANNER_ORIGIN',
      'VITE_PLACEHOLDER_ORIGIN',
      'VITE_APPLE_STORE_ORIGIN',
      'VITE_GOOGLE_STORE_ORIGIN',
    ],
    is: 'an address such as https://media.example.com',
    isRight: isBase,
  },
  {
    of: ['VITE_STORE_DOMAIN', 'HANDOFF_TEST_SITE'],
    is: 'a host such as www.example.com',
    isRight: isHost,
  },
  {
    of: ['VITE_MEDIA_HOSTS', 'VITE_VIDEO_LINK_DOMAINS'],
    is: 'a list of hosts: one.example.com,two.example.com',
    isRight: (text) => entriesOf(text).every(isHost),
  },
  {
    of: ['VITE_PARTNER_POLICIES'],
    is: 'a list of names and addresses: getui=https://…,umeng=https://…',
    isRight: (text) => entriesOf(text).every(isPolicy),
  },
  {
    of: ['SITE_VERIFICATION'],
    is: 'a list of files and what they hold: name.txt=token,other.txt=token',
    isRight: (text) => entriesOf(text).every(isFile),
  },
  {
    of: ['VITE_LOCAL_SERVER', 'VITE_SIMULATIONS'],
    is: '"on" or nothing',
    isRight: (text) => text === 'on',
  },
  {
    of: ['VITE_REQUEST_SIGNING_ENABLED'],
    is: '"true" or "false"',
    isRight: (text) => text === 'true' || text === 'false',
  },
  {
    of: ['VITE_APP_STORE_ID'],
    is: 'a number',
    isRight: (text) => /^\d+$/.test(text),
  },
]

/**
 * Without these a build stops, while those in `useful` only lead to a warning. The texts are shown
 * to the operator after the setting's name.
 */
const needed = {
  VITE_H5_ORIGIN: 'the address of the app itself, which copied links begin with',
  VITE_API_ORIGIN: 'the server of the app',
}

const useful = {
  VITE_STORE_DOMAIN: 'uploads fail unless the API says where they go',
  VITE_MEDIA_ORIGIN: 'medals and the signs of memberships stay empty',
  VITE_OPERATOR_NAME: 'the legal texts name nobody',
  VITE_OPERATOR_EMAIL: 'the legal texts say nowhere to write to',
}

/**
 * An empty string counts as missing, just like an unset name.
 */
const missing = (env: Environment, names: Record<string, string>) =>
  Object.entries(names).flatMap(([name, meaning]) => (env[name] ? [] : [`${name}: ${meaning}`]))

const talksToLocalServer = (env: Environment) => env.VITE_LOCAL_SERVER === 'on'

/** Lists faults that make a build impossible, one in each line. */
export function findFaults(env: Environment): string[] {
  const malformed = forms.flatMap(({ of, is, isRight }) =>
    of.flatMap((name) => {
      const text = env[name]
      return text && !isRight(text) ? [`${name} is "${text}", not ${is}`] : []
    }),
  )
  const { HANDOFF_TEST_ORIGIN, HANDOFF_TEST_SITE } = env
  // The negations turn both texts into booleans, which differ when exactly one of the two is set.
  if (!HANDOFF_TEST_ORIGIN !== !HANDOFF_TEST_SITE) {
    malformed.push('HANDOFF_TEST_ORIGIN and HANDOFF_TEST_SITE only work together')
  }
  // With the local server the needed addresses may be absent, but a malformed value is still a
  // fault.
  return talksToLocalServer(env) ? malformed : [...missing(env, needed), ...malformed]
}

/** Lists missing settings, and what the app can't do without them. */
export const findGaps = (env: Environment): string[] =>
  talksToLocalServer(env) ? [] : missing(env, useful)

const originOf = (address: string) => new URL(address).origin

/**
 * Expects an environment that passed `findFaults`, because `new URL` throws on a malformed
 * address. The plugin checks in `buildStart`, before its later hooks read the settings. The
 * addresses use `||`, so that an empty string also falls back to the default; with `??` it would
 * reach `new URL` and throw.
 */
export function readSettings(env: Environment): PackagingSettings {
  const { HANDOFF_TEST_ORIGIN, HANDOFF_TEST_SITE } = env
  return {
    siteOrigin: originOf(env.VITE_H5_ORIGIN || 'https://www.qova.example'),
    apiOrigin: originOf(env.VITE_API_ORIGIN || 'https://api.qova.example'),
    ...(HANDOFF_TEST_ORIGIN &&
      HANDOFF_TEST_SITE && {
        handoffTest: { origin: originOf(HANDOFF_TEST_ORIGIN), site: HANDOFF_TEST_SITE },
      }),
    appleTeamId: env.APPLE_TEAM_ID ?? '',
    wechatAppId: env.WECHAT_APP_ID ?? '',
    analyticsKeyAndroid: env.ANALYTICS_KEY_ANDROID ?? '',
    analyticsKeyIos: env.ANALYTICS_KEY_IOS ?? '',
    siteVerification: Object.fromEntries(
      entriesOf(env.SITE_VERIFICATION ?? '')
        .filter(Boolean)
        .map((entry) => {
          // The limit of 1 keeps just the part before the first "=", and the content is cut from
          // the entry itself. For "one.txt=a=b" the name has 7 characters, so the slice starts at
          // 8 and gives "a=b".
          const [name = ''] = entry.split('=', 1)
          return [name, entry.slice(name.length + 1)]
        }),
    ),
  }
}
