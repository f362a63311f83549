/**
 * Writes the files that phone builds and the web site need beside the app: `packaging/` for the phone
 * builds, `site/` for the root of the web site that shared songs link to, and the settings of its
 * hand-off page.
 */
import type { Plugin } from 'vite'
import { buildManifest, packageName, type PackagingSettings } from './manifest.ts'
import { buildPrivacyDialog } from './privacyDialog.ts'

/** Paths of the site that open the app where it is installed. */
const appLinkPaths = [
  '/share/*',
  '/pages/share',
  '/pages/share/',
  '/pages/share/*',
  '/pages/song/share',
  '/pages/song/share/',
  '/pages/song/share/*',
]

const originOf = (address: string) => new URL(address).origin

export function readSettings(env: Record<string, string | undefined>): PackagingSettings {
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
      (env.SITE_VERIFICATION ?? '')
        .split(',')
        .filter(Boolean)
        .map((entry) => entry.trim().split('=') as [string, string]),
    ),
  }
}

function siteFiles(settings: PackagingSettings): Record<string, string> {
  const { siteOrigin, appleTeamId, siteVerification } = settings
  const association = {
    applinks: {
      apps: [],
      details: [{ appID: `${appleTeamId}.${packageName}`, paths: appLinkPaths }],
    },
  }
  return {
    'apple-app-site-association': JSON.stringify(association, null, 2),
    'robots.txt': `User-agent: *\nAllow: /\nSitemap: ${siteOrigin}/serv/api/v1/sitemap/index?from=sitemap\n`,
    ...siteVerification,
  }
}

/** Where the hand-off page stands, whom it trusts and whom it asks. */
export function handoffSettings(settings: PackagingSettings): string {
  const { siteOrigin, apiOrigin, handoffTest } = settings
  return `window.handoffSettings = ${JSON.stringify({
    origin: siteOrigin,
    apiOrigin,
    trustedReferrers: [siteOrigin],
    test: handoffTest,
  })}\n`
}

export function packaging(version: string, settings: PackagingSettings): Plugin {
  return {
    name: 'qova-packaging',
    apply: 'build',
    generateBundle() {
      const emit = (fileName: string, source: string) =>
        this.emitFile({ type: 'asset', fileName, source })
      const json = (value: unknown) => `${JSON.stringify(value, null, 2)}\n`
      emit('packaging/manifest.json', json(buildManifest(version, settings)))
      emit(
        'packaging/android-privacy.json',
        json(buildPrivacyDialog('src/locales/privacyDialog', settings.siteOrigin)),
      )
      emit('h5/handoff-settings.js', handoffSettings(settings))
      for (const [name, content] of Object.entries(siteFiles(settings))) {
        emit(`site/${name}`, content)
      }
    },
  }
}
