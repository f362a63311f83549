/** Links from the user's own profile to their other pages. */
import { type Component, computed, onMounted, ref } from 'vue'
import {
  AudioLines,
  Crown,
  FileBadge,
  Gift,
  History,
  KeyRound,
  Music4,
  ReceiptText,
  Settings,
  ShieldCheck,
  UserRoundPen,
} from '@lucide/vue'
import { membershipPageUrl } from '@/composables/membership/membershipEntry'
import { useAuth } from '@/composables/useAuth'
import type { PlainMessageKey } from '@/locales/translate'
import { storage } from '@/runtime/storage'
import { checkTaskCenterVisible } from '@/services/taskService'
import { keepTrying } from '@/utils/keepTrying'

export interface ProfileFeatureItem {
  /**
   * The filter in useProfileFeatures and the set NOT_IN_THE_ROW compare this text, so an id that
   * changes in the list has to change there too.
   */
  id: string
  labelKey: PlainMessageKey
  icon: Component
  /** Called on each tap, as the address can contain the time of the tap. */
  url: () => string
}

const page = (name: string) => () => `/pages/profile/${name}`

/**
 * The order matters, as the row takes the first four that it allows. With tasks these are
 * membership, task_center, voice_manager and creation_history; without them privacy_settings moves
 * up to the fourth place.
 */
export const profileFeatureItems: ProfileFeatureItem[] = [
  {
    id: 'membership',
    labelKey: 'membership.title',
    icon: Crown,
    url: () => membershipPageUrl({ entry: 'profile_kingkong' }),
  },
  {
    id: 'task_center',
    labelKey: 'profile.features.task_center',
    icon: Gift,
    url: page('tasks-center'),
  },
  { id: 'edit_profile', labelKey: 'settings.profile', icon: UserRoundPen, url: page('edit') },
  {
    id: 'voice_manager',
    labelKey: 'profile.features.voices',
    icon: AudioLines,
    url: page('voice-manager'),
  },
  {
    id: 'music_workshop',
    labelKey: 'profile.features.music_workshop',
    icon: Music4,
    url: page('music-workshop'),
  },
  {
    id: 'creation_history',
    labelKey: 'song.actions.creation_history',
    icon: History,
    url: page('creation-history'),
  },
  {
    id: 'evidence_rights',
    labelKey: 'profile.features.my_evidence',
    icon: FileBadge,
    url: () => '/pages/song-extra/evidence-rights',
  },
  {
    id: 'privacy_settings',
    labelKey: 'settings.privacy',
    icon: ShieldCheck,
    url: page('privacy-settings'),
  },
  {
    id: 'invoices',
    labelKey: 'profile.features.invoices',
    icon: ReceiptText,
    url: page('invoices'),
  },
  {
    id: 'set_password',
    labelKey: 'profile.features.change_password',
    icon: KeyRound,
    url: page('set-password'),
  },
  {
    id: 'more_settings',
    labelKey: 'profile.features.more_settings',
    icon: Settings,
    url: page('settings'),
  },
]

/**
 * These stay in the full list of items and are left out of the row alone.
 */
const NOT_IN_THE_ROW = new Set(['edit_profile', 'evidence_rights', 'music_workshop'])
const MOST_IN_THE_ROW = 4
/**
 * Storage key of the last answer about tasks. Under another name, the next visit would start
 * without the link until the server has answered.
 */
const HAD_TASKS = 'qova_profile_had_tasks_v1'

/** Returns the features that are open to this user, and the few of them in the profile's row. */
export function useProfileFeatures() {
  const { currentUser } = useAuth()
  /** Starts with the last known value: if the row changed under the finger, a tap would open the wrong page. */
  const hasTasks = ref(storage.get(HAD_TASKS) === true)
  // If the request fails, neither assignment runs, so the link and the stored value stay as they
  // were.
  const lookForTasks = keepTrying('[Profile] the way to the tasks', async () => {
    hasTasks.value = (await checkTaskCenterVisible()).visible
    storage.keep(HAD_TASKS, hasTasks.value)
  })
  onMounted(() => void lookForTasks())

  // Reads the user and hasTasks, so both lists follow a login, a change of region or a late answer
  // about the tasks.
  const items = computed(() => {
    const user = currentUser.value
    const isOverseas = user?.account_region === 'overseas'
    return profileFeatureItems.filter(({ id }) => {
      // The region alone isn't enough: without a user it is undefined, which doesn't count as
      // overseas, and guests would get the link.
      if (id === 'invoices') return Boolean(user?.id) && !isOverseas
      // Other ids pass at the first condition. The tasks need a positive answer and an account
      // that isn't overseas.
      return id !== 'task_center' || (hasTasks.value && !isOverseas)
    })
  })
  // Filters before it cuts, so that a feature left out makes room for the next one.
  const row = computed(() =>
    items.value.filter(({ id }) => !NOT_IN_THE_ROW.has(id)).slice(0, MOST_IN_THE_ROW),
  )
  return { items, row }
}
