/** The dialogs about a newer version. A required update can't be declined. */
import { translate } from '@/locales/translate'
import { showChoiceDialog, showModal } from '@/runtime/feedback'
import { type AppUpdateInfo, isForced, versionOf } from './updateInfo'

/**
 * "skip" comes from the choice dialog alone; a required update yields "update" or "later".
 */
export type UpdateAnswer = 'update' | 'later' | 'skip'

function titleOf(info: AppUpdateInfo): string {
  const value1 = versionOf(info)
  return value1
    ? translate('ui.app_update.found_new_version_v', { value1 })
    : translate('ui.app_update.new_version_found')
}

/**
 * There is no cancel button, but a dialog that ends unconfirmed still gives "later". The caller
 * then shows the required update again after a short wait.
 */
async function demand(info: AppUpdateInfo): Promise<UpdateAnswer> {
  const { confirmed } = await showModal({
    title: titleOf(info),
    content: translate('ui.app_update.please_update_to_the_latest_version'),
    confirmText: translate('ui.app_update.update_now'),
    showCancel: false,
  })
  return confirmed ? 'update' : 'later'
}

async function propose(info: AppUpdateInfo): Promise<UpdateAnswer> {
  const title = titleOf(info)
  const message = translate('ui.app_update.a_new_version_has_been_released')
  const update = translate('ui.app_update.download_updates')
  const later = translate('ui.app_update.try_again_later')
  try {
    // The order of the buttons has to match the list of answers below, as the choice is an index
    // into it. Choice 2 means "skip", and an index outside the list, such as -1, gives "later".
    const buttons = [update, later, translate('ui.app_update.skip_this_version')]
    const choice = await showChoiceDialog({ title, message, buttons })
    return (['update', 'later', 'skip'] as const)[choice] ?? 'later'
  } catch {
    // Used if the choice dialog fails. It has two buttons, so this version can't be skipped here,
    // only postponed.
    const question = { title, content: message, confirmText: update, cancelText: later }
    return (await showModal(question)).confirmed ? 'update' : 'later'
  }
}

export const askToUpdate = (info: AppUpdateInfo): Promise<UpdateAnswer> =>
  isForced(info) ? demand(info) : propose(info)

export async function showNoAppStoreDialog(info: AppUpdateInfo): Promise<void> {
  // The user's answer isn't used. The caller just waits for the dialog to close before a required
  // update is offered again.
  await showModal({
    title: translate('ui.app_update.cannot_open_app_store_2'),
    content: translate('ui.app_update.no_available_app_store_was_found'),
    confirmText: translate('chat.file_picker.i_understand'),
    cancelText: translate('profile.badges.let_s_talk_about_it_later'),
    showCancel: !isForced(info),
  })
}
