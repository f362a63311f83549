/** Links to the website's page that saves a song in the phone's browser. */
import { getSystemInfo } from '@/runtime/device'
import { OpenTokenError, type TokenRefusal } from '@/services/auth/openToken'
import { authService } from '@/services/authService'
import { buildEnv } from '@/utils/buildEnv'
import type { Id } from '@/utils/serverFields'

/** True in WeChat's browser, which can't save files. */
export const isInWeChat = (): boolean => /MicroMessenger/i.test(getSystemInfo().userAgent)

/** Builds the link. With a token, the link also signs the user in. Returns "" if the build has no website. */
export function openDownloadLink(token?: string, songId?: Id): string {
  const site = buildEnv.H5_BASE_URL.replace(/\/$/, '')
  if (!site) return ''
  const parameters = [
    token && `open_token=${encodeURIComponent(token)}`,
    songId && `song_id=${encodeURIComponent(songId)}`,
  ].filter(Boolean)
  const query = parameters.length ? `?${parameters.join('&')}` : ''
  return `${site}/pages/song-extra/open-download${query}`
}

/**
 * Gets a token for the link. Most failures are ignored, as the link also works without one. `refusal` is
 * set if the user has to sign in or has asked too often.
 */
export async function askForOpenToken(
  songId?: Id,
): Promise<{ token?: string; refusal?: TokenRefusal }> {
  try {
    return { token: (await authService.getOpenInBrowserToken(songId)) ?? undefined }
  } catch (error) {
    console.warn('[DownloadGuide] the link goes without a token', error)
    return { refusal: error instanceof OpenTokenError ? error.reason : undefined }
  }
}
