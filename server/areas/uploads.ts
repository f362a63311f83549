/** Access to the object store for uploads. */
import { Hono } from 'hono'
import { answer } from '../answers'
import { API, area } from '../area'
import { uploadLimitOf } from '../director/access'
import { queryOf } from '../fields'
import { requireUser } from '../local'
import { KEY_SECONDS, newStoreKey } from '../storeKeys'

/**
 * 20 MiB, or 20,971,520 bytes.
 */
const LARGEST_UPLOAD = 20 * 1024 * 1024
const STORE = 'https://store.qova.example'

export default area(API, (local) => {
  const routes = new Hono()

  routes.get('/cos/credentials', (context) => {
    // Each user has a folder of their own, such as u/7/ for user 7, and the key is made for that
    // folder.
    const folder = `u/${requireUser(local, context).id}/`
    const query = queryOf(context)
    // The same limit goes into the key and into the answer, so clients learn the one their key was
    // made with.
    const largest =
      query.text('type') === 'video_asset'
        ? uploadLimitOf(query.text('attachment_type'))
        : LARGEST_UPLOAD
    // expiredTime is in whole seconds, while the clock counts milliseconds.
    return answer(context, {
      credentials: newStoreKey(local, folder, largest),
      bucket: 'uploads',
      region: 'local',
      upload_origin_url: STORE,
      upload_cdn_url: STORE,
      base_dir: folder,
      max_upload_size_bytes: largest,
      expiredTime: Math.floor(local.now() / 1000) + KEY_SECONDS,
    })
  })
  return routes
})
