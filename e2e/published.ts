/**
 * The app as its users get it: built for a real server, served as the README says, and under the printed security
 * policy. The local server answers on the hosts of the API and its files.
 */
import { execFile } from 'node:child_process'
import { generateKeyPairSync, sign } from 'node:crypto'
import { createServer } from 'node:https'
import type { AddressInfo } from 'node:net'
import { promisify } from 'node:util'
import { getRequestListener } from '@hono/node-server'
import { Hono } from 'hono'
import { cors } from 'hono/cors'
import { createLocalServer, type LocalServer } from '../server/app'
import { siteOf } from '../tools/serve'

/** The folder of the build. */
export const FOLDER = '.cache/published'
const SITE = 'https://www.qova.example'
const API = 'https://api.qova.example'
const MEDIA = 'https://media.qova.example'
const STORE = 'https://store.qova.example'
/** Folders of each host on the local server. */
const folders: Record<string, string> = { [API]: '', [MEDIA]: '/media', [STORE]: '/store' }

/** Returns the security policy that the build prints. */
async function build(): Promise<string> {
  const settings = { VITE_H5_ORIGIN: SITE, VITE_API_ORIGIN: API, VITE_MEDIA_ORIGIN: MEDIA }
  const { stdout } = await promisify(execFile)(
    process.execPath,
    ['node_modules/vite/bin/vite.js', 'build', '--outDir', FOLDER, '--emptyOutDir'],
    { env: { ...process.env, NODE_ENV: 'production', ...settings }, maxBuffer: 2 ** 24 },
  )
  const [, policy] = /^Content-Security-Policy for index.html:\n(.+)$/m.exec(stdout) ?? []
  if (!policy) throw new Error(`The build printed no security policy:\n${stdout}`)
  return policy
}

/** Creates a certificate that only browsers without checks accept. */
function createCertificate(): { key: string; cert: string } {
  const field = (tag: number, ...parts: Buffer[]) => {
    const content = Buffer.concat(parts)
    const { length } = content
    const long = length < 256 ? [0x81, length] : [0x82, length >> 8, length & 255]
    return Buffer.concat([Buffer.from([tag, ...(length < 128 ? [length] : long)]), content])
  }
  const list = (...parts: Buffer[]) => field(0x30, ...parts)
  const time = (text: string) => field(0x17, Buffer.from(text))

  const { publicKey, privateKey } = generateKeyPairSync('ec', { namedCurve: 'P-256' })
  const ecdsaWithSha256 = list(field(0x06, Buffer.from('2a8648ce3d040302', 'hex')))
  const facts = list(
    field(0x02, Buffer.from([1])), // the serial number
    ecdsaWithSha256,
    list(), // by nobody
    list(time('200101000000Z'), time('491231235959Z')),
    list(), // for nobody
    publicKey.export({ type: 'spki', format: 'der' }),
  )
  const signature = field(0x03, Buffer.from([0]), sign('sha256', facts, privateKey))
  const certificate = list(facts, ecdsaWithSha256, signature).toString('base64')
  return {
    key: privateKey.export({ type: 'pkcs8', format: 'pem' }) as string,
    cert: `-----BEGIN CERTIFICATE-----\n${certificate}\n-----END CERTIFICATE-----\n`,
  }
}

/** Answers for a host that the local server plays. */
function answerHost(local: LocalServer, request: Request): Response | Promise<Response> {
  const { origin, pathname, search } = new URL(request.url)
  const copy = new Request(`http://localhost${folders[origin]}${pathname}${search}`, request)
  copy.headers.delete('Origin') // the local server answers pages of this machine only
  return local.fetch(copy)
}

export async function publishApp() {
  // The README asks for this on other origins for pictures, sounds and videos.
  const policy = (await build()).replace(/(img|media)-src/g, `$& ${STORE}`)
  const site = siteOf(FOLDER, { 'Content-Security-Policy': policy })
  const local = createLocalServer({ log() {} })

  const hosts = new Hono()
  hosts.use(cors({ origin: SITE }))
  hosts.all('*', ({ req }) => answerHost(local, req.raw))
  const server = createServer(
    createCertificate(),
    getRequestListener((request, environment) => {
      const { origin } = new URL(request.url)
      if (origin === SITE) return site.fetch(request, environment)
      if (origin in folders) return hosts.fetch(request)
      return new Response('<h1>Another site</h1>', { headers: { 'Content-Type': 'text/html' } })
    }),
  )
  server.on('upgrade', ({ headers }) => {
    headers.host = 'localhost'
    delete headers.origin
  })
  local.attachSockets(server)
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve))
  const { port } = server.address() as AddressInfo
  return {
    address: SITE,
    local,
    browserOptions: [`--host-resolver-rules=MAP *.example:443 127.0.0.1:${port}`],
    async close() {
      server.closeAllConnections()
      await new Promise((resolve) => server.close(resolve))
    },
  }
}
