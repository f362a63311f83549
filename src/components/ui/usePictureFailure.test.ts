import { beforeEach, expect, it } from 'vitest'
import { nextTick, ref } from 'vue'
import { setDeviceProfile } from '@/runtime/device'
import { resetRuntime } from '@/runtime/testing'
import { usePictureFailure } from './usePictureFailure'

beforeEach(resetRuntime)

it('tries a picture again with another address, and when the phone is connected again', async () => {
  const src = ref('one')
  const failed = usePictureFailure(() => src.value)
  failed.value = true
  await nextTick()
  src.value = 'two'
  await nextTick()
  expect(failed.value).toBe(false)

  setDeviceProfile({ network: 'none' })
  failed.value = true
  await nextTick()
  setDeviceProfile({ network: 'wifi' })
  expect(failed.value).toBe(false)
})
