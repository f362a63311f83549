/** The same request through the app's client and through the transport alone. */
import { localServerPaths } from '@/origins'
import { request, setOriginMap } from '@/runtime/http'
import { apiBaseUrl, apiClient } from '@/services/base/apiClient'

const PATH = '/serv/api/v1/config/client-ip'

export interface RequestBench {
  /** One after another; resolves with the last answer's status. */
  client(times: number): Promise<number>
  transport(times: number): Promise<number>
}

setOriginMap(localServerPaths)
const bench: RequestBench = {
  async client(times) {
    let status = 0
    for (let sent = 0; sent < times; sent++) {
      status = (await apiClient.get(PATH, undefined, { dedupe: false })).status
    }
    return status
  },
  async transport(times) {
    let status = 0
    for (let sent = 0; sent < times; sent++) {
      status = (await request({ url: `${apiBaseUrl}${PATH}` })).statusCode
    }
    return status
  },
}
Object.assign(window, { bench })
