/** Sends the same request through the app's client, and through the transport alone. */
import { localServerPaths } from '@/origins'
import { request, setOriginMap } from '@/runtime/http'
import { apiBaseUrl, apiClient } from '@/services/base/apiClient'

const PATH = '/serv/api/v1/config/client-ip'

const ways = {
  client: async () => (await apiClient.get(PATH, undefined, { dedupe: false })).status,
  transport: async () => (await request({ url: `${apiBaseUrl}${PATH}` })).statusCode,
}

export interface RequestBench {
  /** Asks the server once. From then on, its answer is repeated without the network. */
  prepare(): Promise<void>
  /** Sends the requests one after the other. */
  send(way: keyof typeof ways, times: number): Promise<void>
}

setOriginMap(localServerPaths)
const bench: RequestBench = {
  async prepare() {
    const network = globalThis.fetch
    let answer = new Response()
    globalThis.fetch = async (...request) => (answer = await network(...request)).clone()
    const status = await ways.client()
    if (status !== 20000) throw new Error(`The signed request was refused: ${status}`)
    const text = await answer.text()
    globalThis.fetch = async () => new Response(text, answer)
  },
  async send(way, times) {
    for (let sent = 0; sent < times; sent++) await ways[way]()
  },
}
Object.assign(window, { bench })
