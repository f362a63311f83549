/**
 * The script that the app gives to a trusted page. It runs inside that page and sees none of the app's code.
 */
interface PageSettings {
  origins: string[]
  key: string
  linkRoutes: string[]
}

/** Sent to the page as text, so it can't use anything that is defined outside of it. */
function install({ origins, key, linkRoutes }: PageSettings): void {
  /* oxlint-disable no-restricted-globals -- the globals of the page that this runs in */
  // True for a page of a trusted site, but not for a frame inside it.
  const isTrusted = () => window.parent === window.top && origins.includes(location.origin)
  if (!isTrusted()) return
  const answers = new Map<string, (accepted: boolean) => void>()
  let askedAt = -Infinity
  let count = 0

  function complete(id: string, accepted: unknown) {
    answers.get(id)?.(accepted === true)
    answers.delete(id)
  }

  const app = {
    ...(linkRoutes.length > 0 && { linkRoutes: Object.freeze(linkRoutes) }),
    requestLogin() {
      if (!isTrusted()) return false
      if (Date.now() - askedAt < 1_000) return true
      askedAt = Date.now()
      location.href = `qova-app://login?key=${key}`
      return true
    },
    openMembership(options: unknown) {
      if (!isTrusted()) return Promise.resolve(false)
      const id = `${Date.now()}-${++count}`
      return new Promise<boolean>((resolve) => {
        answers.set(id, resolve)
        setTimeout(complete, 6_000, id, false)
        try {
          const data = encodeURIComponent(JSON.stringify(options))
          location.href = `qova-app://membership?key=${key}&id=${id}&data=${data}`
        } catch {
          complete(id, false)
        }
      })
    },
    _completeMembership: complete,
  }
  const host = {
    getEnvironment: (report: (environment: { app: boolean }) => void) => report({ app: true }),
    navigateTo(url: string) {
      location.href = url
    },
  }
  for (const [name, value] of Object.entries({ QovaApp: app, QovaHost: host })) {
    Object.defineProperty(window, name, { value: Object.freeze(value), configurable: true })
  }
  window.dispatchEvent(new Event('QovaHostReady'))
}

export const pageScript = (settings: PageSettings): string =>
  `(${install.toString()})(${JSON.stringify(settings)})`

export const membershipReply = (id: string, accepted: boolean): string =>
  `window.QovaApp?._completeMembership(${JSON.stringify(id)}, ${accepted})`
