import { translate } from '@/locales/translate'
import { showModal, showToast } from '@/runtime/feedback'
import { unwrap } from '@/services/base/unwrap'
import { dropSongsBy } from '@/services/songRecords'
import { userService } from '@/services/userService'

/** Asks whether to block a person, whose songs then are neither shown nor played. Returns the answer. */
export async function blockPerson(userId: number): Promise<boolean> {
  const { confirmed } = await showModal({
    title: translate('profile.home.confirm_blacklisting'),
    content: translate('profile.home.block_user_confirmation'),
    confirmText: translate('song.actions.block_author'),
    confirmColor: 'var(--danger)',
  })
  if (!confirmed) return false
  unwrap(await userService.blockUser(userId))
  dropSongsBy(userId)
  showToast(translate('profile.home.user_blocked'), { icon: 'success' })
  return true
}
