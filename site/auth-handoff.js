// @ts-check
/** Exchanges the one-time token in the address for a session on this site, and then opens the target page. */
;(() => {
  const ANSWERS_WITHIN = 10_000
  const SUCCESS = 20000
  /** The app's storage key for the session's token, which is stored as JSON. */
  const SESSION_KEY = 'qova/auth_token'
  const FAILED = '登录同步未完成，请返回直播间重试。'
  const LONGEST_PATH = 8192
  const UNSAFE = /[\u0000-\u0020\u007f\\]/

  /** @returns {string} The server's address. Throws unless the visitor comes from a trusted page. */
  function checkSource() {
    /** @type {{ origin: string, apiOrigin: string, trustedReferrers: string[], test?: { origin: string, site: string } }} */
    const { origin, apiOrigin, trustedReferrers, test } = /** @type {any} */ (window)
      .handoffSettings
    const isTest = !!test && location.origin === test.origin
    const isOwnPage = isTest || location.origin === origin
    const trusted = isTest ? [`https://${test.site}`, `http://${test.site}`] : trustedReferrers
    const isTrusted = document.referrer && trusted.includes(new URL(document.referrer).origin)
    if (window.top !== window || !isOwnPage || !isTrusted) throw new Error('untrusted source')
    return isTest ? location.origin : apiOrigin
  }

  /** @param {URLSearchParams} fields */
  function readHandoff(fields) {
    const [openToken = '', ...moreTokens] = fields.getAll('open_token')
    const [returnTo = '', ...morePaths] = fields.getAll('return_to')
    const isOnce = moreTokens.length === 0 && morePaths.length === 0
    const isPath = /^\/(?!\/)/.test(returnTo) && returnTo.length <= LONGEST_PATH
    if (!isOnce || !/^[0-9a-f]{64}$/i.test(openToken) || !isPath || UNSAFE.test(returnTo)) {
      throw new Error('invalid handoff')
    }
    const target = new URL(returnTo, location.origin)
    const behindHash = new URLSearchParams(target.hash.split('?').slice(1).join('?'))
    if (
      target.origin !== location.origin ||
      target.pathname === location.pathname ||
      target.searchParams.has('open_token') ||
      behindHash.has('open_token')
    ) {
      throw new Error('invalid destination')
    }
    return { openToken, target: target.href }
  }

  /**
   * @param {string} apiOrigin
   * @param {string} openToken
   */
  async function exchange(apiOrigin, openToken) {
    const request = new AbortController() // older phones have no `AbortSignal.timeout`
    const limit = setTimeout(() => request.abort(), ANSWERS_WITHIN)
    try {
      const answer = await fetch(`${apiOrigin}/serv/api/v1/auth/restore-from-open-token`, {
        method: 'POST',
        headers: { 'Content-Type': 'application/json' },
        body: JSON.stringify({ open_token: openToken }),
        credentials: 'omit',
        cache: 'no-store',
        redirect: 'error',
        signal: request.signal,
      })
      const { status, data } = await answer.json()
      const token = data?.token
      if (!answer.ok || status !== SUCCESS || typeof token !== 'string' || !token.trim()) {
        throw new Error('handoff failed')
      }
      return token
    } finally {
      clearTimeout(limit)
    }
  }

  async function run() {
    const fields = new URLSearchParams(location.hash.slice(1))
    // Runs first, so that the token doesn't stay in the address bar or the history.
    history.replaceState(null, '', location.pathname)
    const apiOrigin = checkSource()
    const { openToken, target } = readHandoff(fields)
    const before = localStorage.getItem(SESSION_KEY)
    const token = await exchange(apiOrigin, openToken)
    if (localStorage.getItem(SESSION_KEY) !== before) throw new Error('handoff failed')
    localStorage.setItem(SESSION_KEY, JSON.stringify(token))
    location.replace(target)
  }

  run().catch(() => {
    const status = document.getElementById('status')
    if (status) status.textContent = FAILED
  })
})()
