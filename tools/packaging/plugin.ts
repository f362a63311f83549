/**
 * Adds the operator's files to a build: those of the web site beside the app, and those for phone builds in the folder
 * `packaging/`, next to the build's own folder.
 */
import { mkdirSync, readdirSync, readFileSync, writeFileSync } from 'node:fs'
import { join, resolve } from 'node:path'
import { type Plugin, type ResolvedConfig, runnerImport } from 'vite'
import { buildManifest, packageName } from './manifest.ts'
import { buildPrivacyDialog } from './privacyDialog.ts'
import { securityPolicy } from './securityPolicy.ts'
import {
  type Environment,
  findFaults,
  findGaps,
  type PackagingSettings,
  readSettings,
} from './settings.ts'

/** Paths of the site that open in the app if it is installed. */
const appLinkPaths = [
  '/share/*',
  '/pages/share',
  '/pages/share/',
  '/pages/share/*',
  '/pages/song/share',
  '/pages/song/share/',
  '/pages/song/share/*',
]

const SITE = 'site'

/** The file with the licences of everything in the build. */
export const LICENSES = 'licenses.txt'

/** Tells where FFmpeg's sources and licence text are, as everybody who distributes it has to. */
function nameSource(licenses: string): string {
  const core = JSON.parse(readFileSync('node_modules/@ffmpeg/core/package.json', 'utf8'))
  const source = core.repository.url.replace(/^git\+|\.git$/g, '')
  const heading = `## ${core.name} - ${core.version} (${core.license})`
  if (!licenses.includes(heading)) throw new Error(`${LICENSES} says nothing of ${core.name}`)
  return licenses.replace(
    heading,
    `${heading}\n\nTerms: GPL-2.txt, beside this file\nSource: ${source}/tree/v${core.version}`,
  )
}

/** Draws the banners that every build includes. */
async function drawBanners(): Promise<Record<string, string>> {
  const { module } = await runnerImport<typeof import('../../server/media/banners')>(
    resolve('server/media/banners.ts'),
    { configFile: false },
  )
  const { drawBanner, houseBanners } = module
  return Object.fromEntries(houseBanners.map((name) => [`banners/${name}.svg`, drawBanner(name)!]))
}

/** Pages and scripts of the site, with the operator's settings. */
function siteFiles(settings: PackagingSettings): Record<string, string> {
  const { siteOrigin, appleTeamId, siteVerification } = settings
  const association = {
    applinks: {
      apps: [],
      details: [{ appID: `${appleTeamId}.${packageName}`, paths: appLinkPaths }],
    },
  }
  return {
    ...Object.fromEntries(
      readdirSync(SITE).map((name) => [name, readFileSync(join(SITE, name), 'utf8')]),
    ),
    'handoff-settings.js': handoffSettings(settings),
    'apple-app-site-association': JSON.stringify(association, null, 2),
    'robots.txt': `User-agent: *\nAllow: /\nSitemap: ${siteOrigin}/serv/api/v1/sitemap/index?from=sitemap\n`,
    ...siteVerification,
  }
}

/** The hand-off page's own address, the sites that it trusts, and the server that it asks. */
export function handoffSettings(settings: PackagingSettings): string {
  const { siteOrigin, apiOrigin, handoffTest } = settings
  return `window.handoffSettings = ${JSON.stringify({
    origin: siteOrigin,
    apiOrigin,
    trustedReferrers: [siteOrigin],
    test: handoffTest,
  })}\n`
}

function writePhoneFiles(folder: string, version: string, settings: PackagingSettings): void {
  mkdirSync(folder, { recursive: true })
  const write = (name: string, value: unknown) =>
    writeFileSync(join(folder, name), `${JSON.stringify(value, null, 2)}\n`)
  write('manifest.json', buildManifest(version, settings))
  write(
    'android-privacy.json',
    buildPrivacyDialog('src/locales/privacyDialog', settings.siteOrigin),
  )
}

export function packaging(version: string, env: Environment): Plugin {
  let config: ResolvedConfig
  return {
    name: 'qova-packaging',
    apply: 'build',
    configResolved(resolved) {
      config = resolved
    },
    buildStart() {
      const faults = findFaults(env)
      if (!config.isProduction) faults.push('NODE_ENV makes this a build for developers: unset it')
      if (faults.length > 0) this.error(['This build would not work:', ...faults].join('\n  '))
      const gaps = findGaps(env)
      if (gaps.length > 0) this.warn(['Not set:', ...gaps].join('\n  '))
    },
    async generateBundle() {
      const files = { ...siteFiles(readSettings(env)), ...(await drawBanners()) }
      for (const [fileName, source] of Object.entries(files)) {
        this.emitFile({ type: 'asset', fileName, source })
      }
    },
    writeBundle({ dir = config.build.outDir }, bundle) {
      const licenses = join(dir, LICENSES)
      writeFileSync(licenses, nameSource(readFileSync(licenses, 'utf8')))
      writePhoneFiles(resolve(dir, '../packaging'), version, readSettings(env))
      const page = bundle['index.html']
      if (page?.type !== 'asset') return
      const policy = securityPolicy(String(page.source), env)
      config.logger.info(`\nContent-Security-Policy for index.html:\n${policy}\n`)
    },
  }
}
