/** Tells whether songs can be downloaded in the chat itself. The server decides that for each user. */
import { computed } from 'vue'
import { sha256Hex } from '@/runtime/digest'
import { storage } from '@/runtime/storage'
import { apiClient } from '@/services/base/apiClient'
import { unwrap } from '@/services/base/unwrap'
import { readAuthToken } from '@/utils/authToken'
import { buildEnv } from '@/utils/buildEnv'
import { asRecord, type ServerRecord } from '@/utils/serverFields'
import { sharedResource } from '@/utils/sharedResource'

interface DownloadEntry {
  enabled: boolean
  show_action_labels: boolean
}

const KEY = `chat_song_download_entry:${buildEnv.API_BASE_URL}`

/** A token is never stored in the clear. */
function currentScope(): string {
  const token = readAuthToken()
  return token ? sha256Hex(token) : 'guest'
}

/** Returns the server's last answer for this user, which counts until the next one. */
function storedEntry(): DownloadEntry | undefined {
  const { scope, config } = asRecord(storage.get(KEY))
  const { enabled, show_action_labels } = asRecord(config)
  const isWhole = typeof enabled === 'boolean' && typeof show_action_labels === 'boolean'
  return isWhole && scope === currentScope() ? { enabled, show_action_labels } : undefined
}

const entry = sharedResource<DownloadEntry>({
  async load() {
    const scope = currentScope()
    const answer = await apiClient.get<ServerRecord>('/serv/api/v1/config/chat-song-download-entry')
    const { enabled, show_action_labels } = asRecord(unwrap(answer))
    if (typeof enabled !== 'boolean') throw new Error('no answer on downloads')
    const config = { enabled, show_action_labels: show_action_labels !== false }
    if (scope === currentScope()) storage.keep(KEY, { scope, config })
    return config
  },
  dropOn: ['user'],
})
const known = computed(() => entry.value.value ?? storedEntry())

const downloads = {
  isEnabled: computed(() => known.value?.enabled === true),
  showActionLabels: computed(() => known.value?.show_action_labels !== false),
  refresh: () => entry.refresh(),
}

export const useChatSongDownloadEntry = () => downloads
