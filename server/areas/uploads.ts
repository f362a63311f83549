/** Access to the object store for what users upload. */
import { randomBytes } from 'node:crypto'
import { Hono } from 'hono'
import { answer } from '../answers'
import { API, area } from '../area'
import { requireUser } from '../local'

const CREDENTIAL_SECONDS = 1800
const LARGEST_UPLOAD = 20 * 1024 * 1024

export const uploadFolder = (userId: number) => `u/${userId}/`

export default area(API, (local) => {
  const routes = new Hono()

  routes.get('/cos/credentials', (context) => {
    const user = requireUser(local, context)
    return answer(context, {
      credentials: {
        tmpSecretId: `local-${randomBytes(8).toString('hex')}`,
        tmpSecretKey: randomBytes(16).toString('hex'),
        sessionToken: randomBytes(24).toString('hex'),
      },
      bucket: 'uploads',
      region: 'local',
      upload_origin_url: 'https://store.qova.example',
      upload_cdn_url: 'https://store.qova.example',
      base_dir: uploadFolder(user.id),
      max_upload_size_bytes: LARGEST_UPLOAD,
      expiredTime: Math.floor(local.now() / 1000) + CREDENTIAL_SECONDS,
    })
  })
  return routes
})
