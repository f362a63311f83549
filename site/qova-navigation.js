// @ts-check
/**
 * Lets a button on a web page open a page of the app if the web page runs inside it, and otherwise another web page:
 *
 *     QovaNavigation.openTarget({ app: 'qova://song/player?id=7', web: 'https://…', notice })
 *
 * The app or the mini program around the page announces the pages that can be opened.
 */
;(() => {
  const GETTING_READY = 1500
  const APP_LINK = /^qova:\/\/([a-z][a-z0-9_-]*(?:\/[a-z][a-z0-9_-]*)?)(?:\?[^#]*)?$/
  const WEB_PAGE = /^https:\/\/[a-z0-9.-]+(?::443)?(?:[/?#]|$)/i
  const UNSAFE = /[\u0000-\u0020\u007f\\]/
  const UNSAFE_IN_LINK = /[\u0000-\u001f\u007f\\]/
  const LONGEST = 2048

  const text = {
    nothing: '该入口暂不可用',
    onlyInApp: '请在客户端打开此功能',
    notReady: '页面正在准备，请稍后重试',
    tooOld: '当前版本暂不支持此功能，请升级客户端',
    failed: '暂时无法打开，请稍后重试',
  }

  const page = /** @type {any} */ (window)
  const startedAt = Date.now()
  /** @type {'' | 'mini' | 'app' | 'web'} Empty until the host has answered. */
  let environment = ''

  function learnEnvironment() {
    page.QovaHost?.getEnvironment?.(
      (/** @type {{ miniProgram?: boolean, app?: boolean }} */ host) => {
        environment = host.miniProgram ? 'mini' : host.app ? 'app' : 'web'
      },
    )
  }

  const isMiniProgram = () =>
    environment === 'mini' ||
    page.__wxjs_environment === 'miniprogram' ||
    /miniProgram/i.test(navigator.userAgent)
  const isApp = () =>
    environment === 'app' || !!page.QovaApp || /\bQovaApp\//.test(navigator.userAgent)

  /** @returns {unknown} */
  function knownRoutes(/** @type {boolean} */ inMiniProgram) {
    if (!inMiniProgram) return page.QovaApp?.linkRoutes
    try {
      const routes = /[?&]qova_routes=([^&]*)/.exec(location.search)?.[1] ?? ''
      return decodeURIComponent(routes).split(',')
    } catch {
      return []
    }
  }

  /**
   * Acts at once: nothing opens after it has returned. Never throws, even for invalid targets.
   * @param {{ app?: string, web?: string, notice?: (message: string) => void } | null} [target]
   * @returns {'sent' | 'web' | 'waiting' | 'unavailable'}
   */
  function openTarget(target) {
    const { app, web, notice } = target ?? {}
    const show = (/** @type {string} */ message) => {
      try {
        if (typeof notice === 'function') notice(message)
        else alert(message)
      } catch (error) {
        console.warn('[QovaNavigation] nobody was told:', message, error)
      }
    }
    const tell = (/** @type {string} */ message) => {
      show(message)
      return /** @type {const} */ ('unavailable')
    }
    const openWeb = (/** @type {string} */ message) => {
      const isPage = typeof web === 'string' && web.length <= LONGEST && !UNSAFE.test(web)
      if (!isPage || !WEB_PAGE.test(web)) return tell(message)
      try {
        location.assign(web)
        return 'web'
      } catch {
        return tell(message)
      }
    }
    const isEarly = Date.now() - startedAt < GETTING_READY
    const wait = () => {
      show(text.notReady)
      return /** @type {const} */ ('waiting')
    }

    if (!app && !web) return tell(text.nothing)
    const inMiniProgram = isMiniProgram()
    if (!inMiniProgram && !isApp()) return openWeb(text.onlyInApp)
    if (!app) return openWeb(text.nothing)
    const isSafe = typeof app === 'string' && app.length <= LONGEST && !UNSAFE_IN_LINK.test(app)
    const route = isSafe ? APP_LINK.exec(app)?.[1] : undefined
    if (!route) return tell(text.nothing)

    const routes = knownRoutes(inMiniProgram)
    if (!Array.isArray(routes) || !routes.includes(route)) {
      return isEarly && (!environment || !Array.isArray(routes)) ? wait() : openWeb(text.tooOld)
    }
    if (!environment || !page.QovaHost?.navigateTo) return isEarly ? wait() : openWeb(text.failed)
    try {
      const link = `/pages/link/index?link=${encodeURIComponent(app)}`
      page.QovaHost.navigateTo(inMiniProgram ? link : app)
      return 'sent'
    } catch {
      return tell(text.failed)
    }
  }

  learnEnvironment()
  addEventListener('QovaHostReady', learnEnvironment)
  Object.defineProperty(window, 'QovaNavigation', { value: Object.freeze({ openTarget }) })
})()
