/** Sharing: the browser's own sheet, and a simulation of the chat app. */
import { getDeviceProfile, isAppInstalled, setClipboard, simulationsEnabled } from './device'
import { RuntimeError, unavailable } from './error'
import { showActionSheet } from './feedback'
import { newTransactionId, reportSimulatedPayment } from './simulationServer'
import { systemText } from './systemTexts'
import { storage } from './storage'

export interface WeixinShare {
  scene: 'WXSceneSession' | 'WXSceneTimeline'
  /** 0 = page, 5 = mini program */
  type: 0 | 5
  title?: string
  summary?: string
  imageUrl?: string
  href?: string
  miniProgram?: { id: string; path: string; type: 0; webUrl: string; withShareTicket?: boolean }
}

export async function listShareServices(): Promise<{ id: 'weixin'; installed: boolean }[]> {
  const absent = !simulationsEnabled || getDeviceProfile().without.includes('weixin')
  return absent ? [] : [{ id: 'weixin', installed: isAppInstalled('weixin') }]
}

async function playWeixin(details: string): Promise<void> {
  if (import.meta.env.VITE_SIMULATIONS !== 'on') throw unavailable('share')
  const [service] = await listShareServices()
  if (!service) throw unavailable('share')
  if (!service.installed) throw new RuntimeError('share:fail not installed')
  const { askOutcome } = await import('./simulation')
  const outcome = await askOutcome('weixin', details)
  if (outcome === 'cancelled') {
    throw new RuntimeError('share:fail cancel', { cancelled: true })
  }
  if (outcome !== 'done') throw new RuntimeError('share:fail not sent')
}

export function shareToWeixin(options: WeixinShare): Promise<void> {
  return playWeixin(options.title ?? options.summary ?? options.href ?? '')
}

/** Opens a mini program of the chat app. If it sells a plan, it reports the payment to the server itself. */
export async function openMiniProgram(options: {
  id: string
  path: string
  type: 0
}): Promise<void> {
  await playWeixin(options.path)
  if (import.meta.env.VITE_SIMULATIONS !== 'on' || !/[?&]tierId=/i.test(options.path)) return
  await reportSimulatedPayment({
    flow: 'weixin',
    outcome: 'paid',
    // The mini program knows its user by the chat app's account. Here the phone's own account replaces it.
    order: { path: options.path, authorization: `Bearer ${storage.get('auth_token') ?? ''}` },
    transactionId: newTransactionId(),
  })
}

/** Copies the link if the browser has no share sheet. */
export async function shareWithSystem(options: {
  type: 'text'
  summary: string
  href?: string
}): Promise<void> {
  const { summary: text, href: url } = options
  if ('share' in navigator) {
    try {
      return await navigator.share({ text, url })
    } catch (cause) {
      const cancelled = (cause as DOMException).name === 'AbortError'
      throw new RuntimeError(`share:fail ${cancelled ? 'cancel' : cause}`, { cancelled, cause })
    }
  }
  await showActionSheet([systemText('copyLink')], { title: text }).catch(() => {
    throw new RuntimeError('share:fail cancel', { cancelled: true })
  })
  await setClipboard(url ? `${text} ${url}`.trim() : text)
}
