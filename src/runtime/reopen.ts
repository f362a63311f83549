/** Reloads the app at the current page, and restores what the user has typed there. */
import { getPageDefinition } from './definition'
import { topPage } from './stack'

const KEY = 'qova/written'
const LOOK_EVERY = 250
const LOOK_FOR = 15_000

interface Written {
  route: string
  texts: string[]
}

/**
 * Finds fields for ideas, lyrics and remarks. Names, numbers and passwords are in single-line fields, which
 * are never stored.
 */
const fieldsOf = (route: string) => [
  ...document.querySelectorAll<HTMLTextAreaElement>(`[data-route="${route}"] textarea`),
]

export function reopenApp(): void {
  const { route = '', fullPath = '' } = topPage()?.handle ?? {}
  const written: Written = { route, texts: fieldsOf(route).map(({ value }) => value) }
  try {
    sessionStorage.setItem(KEY, JSON.stringify(written))
  } catch {
    // The app opens without the texts.
  }
  const isPage = route !== '' && !getPageDefinition(route)?.isInner
  location.assign(import.meta.env.BASE_URL + (isPage ? fullPath : ''))
}

/** Restores typed texts once, as soon as the page with their fields is open again. */
export function bringBackTexts(): void {
  let written: Written
  try {
    const kept = sessionStorage.getItem(KEY)
    sessionStorage.removeItem(KEY)
    if (!kept) return
    written = JSON.parse(kept)
  } catch {
    return
  }
  const { route, texts } = written
  if (!texts.some(Boolean)) return
  const end = Date.now() + LOOK_FOR
  const timer = setInterval(() => {
    const fields = fieldsOf(route)
    if (fields.length < texts.length && Date.now() < end) return
    clearInterval(timer)
    for (const [index, field] of fields.entries()) {
      if (field.value || !texts[index]) continue
      field.value = texts[index]
      field.dispatchEvent(new Event('input', { bubbles: true }))
    }
  }, LOOK_EVERY)
}
