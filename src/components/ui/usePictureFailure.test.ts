/*
 * Checks that a failure mark set by hand is cleared by a new picture address and by the network's
 * return, with a tick wherever a watcher has to run first.
 */
import { beforeEach, expect, it } from 'vitest'
import { nextTick, ref } from 'vue'
import { setDeviceProfile } from '@/runtime/device'
import { resetRuntime } from '@/runtime/testing'
import { usePictureFailure } from './usePictureFailure'

beforeEach(resetRuntime)

it('tries a failed picture again when its address changes or the phone is back online', async () => {
  const src = ref('one')
  const failed = usePictureFailure(() => src.value)
  failed.value = true
  await nextTick()
  src.value = 'two'
  await nextTick()
  expect(failed.value).toBe(false)

  setDeviceProfile({ network: 'none' })
  failed.value = true
  // The watcher must see the failure first, as it starts listening for the network only then. Its
  // listener clears the mark directly, so no tick is needed before the check.
  await nextTick()
  setDeviceProfile({ network: 'wifi' })
  expect(failed.value).toBe(false)
})
