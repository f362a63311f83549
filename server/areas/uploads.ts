/** Access to the object store for what users upload. */
import { Hono } from 'hono'
import { answer } from '../answers'
import { API, area } from '../area'
import { requireUser } from '../local'
import { KEY_SECONDS, newStoreKey } from '../storeKeys'

const LARGEST_UPLOAD = 20 * 1024 * 1024
const STORE = 'https://store.qova.example'

export default area(API, (local) => {
  const routes = new Hono()

  routes.get('/cos/credentials', (context) => {
    const folder = `u/${requireUser(local, context).id}/`
    return answer(context, {
      credentials: newStoreKey(local, folder, LARGEST_UPLOAD),
      bucket: 'uploads',
      region: 'local',
      upload_origin_url: STORE,
      upload_cdn_url: STORE,
      base_dir: folder,
      max_upload_size_bytes: LARGEST_UPLOAD,
      expiredTime: Math.floor(local.now() / 1000) + KEY_SECONDS,
    })
  })
  return routes
})
