/*
 * Checks that a lost push connection is opened again by either event that `stayConnected` listens
 * to. Each case connects through a fake socket, reports it as closed, then triggers its event and
 * expects a second `openSocket`.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { setDeviceProfile } from '../device'
import * as sockets from '../socket'
import { resetRuntime, setAppVisible } from '../testing'
import { getPushClientId } from './index'

vi.mock('../simulationServer', () => ({ simulatedPushAddress: (id: string) => `ws://push/${id}` }))

beforeEach(() => {
  resetRuntime()
  vi.stubGlobal('WebSocket', vi.fn<() => void>())
})
afterEach(resetRuntime)

it.each([
  {
    after: 'the network was gone',
    comeBack() {
      setDeviceProfile({ network: 'none' })
      setDeviceProfile({ network: 'wifi' })
    },
  },
  {
    after: 'the app was in the background',
    comeBack() {
      setAppVisible(false)
      setAppVisible(true)
    },
  },
])('connects to the push service again after $after', async ({ comeBack }) => {
  let lose = () => {}
  const open = vi.spyOn(sockets, 'openSocket').mockImplementation(
    () =>
      ({
        onMessage: () => {},
        onClose: (closed: () => void) => (lose = closed),
        close: () => {},
      }) as never,
  )
  // After the reset, the first call only creates and stores the ID; the second finds it and
  // connects.
  await getPushClientId()
  await getPushClientId()
  expect(open).toHaveBeenCalledOnce()
  // Clears the module's `line`; while that is set, `connect` returns early.
  lose()
  comeBack()
  expect(open).toHaveBeenCalledTimes(2)
})
