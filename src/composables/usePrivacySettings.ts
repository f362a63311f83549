/** Privacy settings. A switch moves at once, and its change is saved a moment later, together with others. */
import { ref, shallowRef } from 'vue'
import { translate } from '@/locales/translate'
import { appEvents } from '@/runtime/events'
import { showToast } from '@/runtime/feedback'
import { onReachable } from '@/runtime/network'
import { isUnanswered } from '@/services/base/refusal'
import { unwrap } from '@/services/base/unwrap'
import { socialService } from '@/services/socialService'
import { asSameUser } from '@/utils/authToken'
import { latestOnly } from '@/utils/latestOnly'
import { parseBoolFlag } from '@/utils/serverFields'
import { renewSession } from './renewSession'
import { onLogout, useAuth } from './useAuth'

const defaults = {
  following_visible: true,
  followers_visible: true,
  likes_visible: true,
  allow_find_by_phone: true,
  playlists_visible: true,
  new_songs_public: true,
  membership_badge_visible: true,
  badge_wall_visible: true,
}
export type PrivacySettings = typeof defaults
export type PrivacySetting = keyof PrivacySettings
type Changes = Partial<PrivacySettings>

const SAVE_AFTER = 800

const readSettings = (record: Record<string, unknown>) =>
  Object.fromEntries(
    Object.entries(defaults).map(([name, usual]) => [name, parseBoolFlag(record[name], usual)]),
  ) as PrivacySettings

export function usePrivacySettings() {
  const { currentUser, isAway, loadUser } = useAuth()
  /** Null until the server has sent them, as hidden lists must never look public. */
  const settings = ref<PrivacySettings | null>(null)
  const error = shallowRef<unknown>(null)
  const begin = latestOnly()
  /** The saved settings. */
  let held: PrivacySettings = defaults
  /**
   * Changes that weren't sent yet. Only these are sent, as another phone may have changed the other
   * settings.
   */
  let chosen: Changes = {}
  let isSaving = false
  /** The server may have saved changes although it didn't answer. */
  let isUnsure = false
  let owner: number | undefined
  let timer: ReturnType<typeof setTimeout> | undefined

  onLogout(() => {
    begin()
    clearTimeout(timer)
    chosen = {}
    settings.value = null
  })

  async function load(): Promise<void> {
    if (isSaving || Object.keys(chosen).length > 0) return save()
    const isLatest = begin()
    error.value = null
    owner = currentUser.value?.id
    try {
      const record = unwrap(await socialService.getPrivacySettings())
      if (!isLatest()) return
      isUnsure = false
      held = readSettings(record)
      settings.value = { ...held }
    } catch (failure) {
      if (isLatest()) error.value = failure
    }
  }

  onReachable(() => void (isUnsure && load()))

  function change(name: PrivacySetting, on: boolean): void {
    if (!settings.value) return
    begin() // an answer on its way would undo it
    settings.value[name] = on
    chosen[name] = on
    clearTimeout(timer)
    timer = setTimeout(save, SAVE_AFTER)
  }

  /** Saves waiting changes now, when the page or the app is left. After an ended session they wait for the user. */
  async function save(): Promise<void> {
    clearTimeout(timer)
    if (isSaving || isAway(owner) || Object.keys(chosen).length === 0) return
    const sent = chosen
    const isSameUser = asSameUser()
    chosen = {}
    isSaving = true
    try {
      unwrap(await socialService.updatePrivacySettings(sent))
      if (!isSameUser()) return
      held = { ...held, ...sent }
      appEvents.emit('badge-wall-updated')
      void loadUser(true)
    } catch (failure) {
      if (renewSession(failure) && isAway(owner)) chosen = { ...sent, ...chosen }
      if (!isSameUser()) return
      console.warn('[Privacy] the settings were not saved', failure)
      takeBack(sent)
      isUnsure = isUnanswered(failure)
      showToast(translate('membership.manage.failed_save_restored'))
    } finally {
      isSaving = false
      void save()
    }
  }

  /** Undoes refused changes, except for settings that were switched again since. */
  function takeBack(sent: Changes): void {
    const names = (Object.keys(sent) as PrivacySetting[]).filter((name) => !(name in chosen))
    for (const name of names) if (settings.value) settings.value[name] = held[name]
  }

  return { settings, error, load, change, save }
}
