/** Packages for simulated updates: the app's own, and one of another app, which must not be installed. */
import { Hono } from 'hono'
import { Refusal } from '../answers'
import { area } from '../area'
import { sha256 } from '../local'

const PACKAGE_BYTES = 3_000_000
const owners: Record<string, string> = {
  'qova.apk': 'com.orvel.qova',
  'foreign.apk': 'com.example.other',
}

/** Begins with the line that the simulated installer reads the package's name from. */
function createPackage(packageName: string): Uint8Array<ArrayBuffer> {
  const certificateSha256 = sha256(`simulated certificate of ${packageName}`)
  const head = `QOVA-APK ${JSON.stringify({ packageName, certificateSha256 })}\n`
  const bytes = new Uint8Array(PACKAGE_BYTES)
  bytes.set(new TextEncoder().encode(head))
  return bytes
}

export default area('/media/packages', () => {
  const routes = new Hono()
  routes.get('/:name', (context) => {
    const owner = owners[context.req.param('name')]
    if (!owner) throw new Refusal('NOT_FOUND', { http: 404 })
    const content = createPackage(owner)
    return context.body(content, 200, {
      'Content-Type': 'application/vnd.android.package-archive',
      'Content-Length': String(content.length),
    })
  })
  return routes
})
