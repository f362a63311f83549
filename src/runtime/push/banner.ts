/** Shows a notification inside the app, if the browser can't show one. */
import type { LocalNotification } from './index'
import './banner.css'

const VISIBLE_MS = 6000

export function showBanner({ title, content }: LocalNotification, onTap: () => void): void {
  const banner = document.createElement('button')
  banner.type = 'button'
  banner.className = 'push-banner'
  banner.setAttribute('aria-live', 'polite')
  for (const [tag, text] of [
    ['strong', title],
    ['span', content],
  ] as const) {
    const line = document.createElement(tag)
    // Set as text, so markup in a pushed title or content shows up as plain characters.
    line.textContent = text
    banner.append(line)
  }
  const timer = setTimeout(() => banner.remove(), VISIBLE_MS)
  banner.addEventListener('click', () => {
    // Once tapped, the banner no longer needs its timer. It is removed before `onTap` runs, so it
    // is gone even if that callback throws.
    clearTimeout(timer)
    banner.remove()
    onTap()
  })
  const stage = document.getElementById('stage-overlays') ?? document.body
  stage.append(banner)
}
