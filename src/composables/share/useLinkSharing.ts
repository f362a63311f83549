/** Copies a link, or passes it to another app with its texts. */
import { translate } from '@/locales/translate'
import { setClipboard } from '@/runtime/device'
import { showToast } from '@/runtime/feedback'
import { useAction } from '../useAction'
import { useAuth } from '../useAuth'
import { type NativeShareRequest, shareViaNativeChannel } from './nativeShare'

export interface SharedLink extends Omit<
  NativeShareRequest,
  'channel' | 'href' | 'miniProgramPath'
> {
  /** Both links contain the id of the sender. */
  href(inviter?: number): string
  miniProgramPath(inviter?: number): string
}

export function useLinkSharing(sheet: {
  link(): SharedLink
  isOpen(): boolean
  /** Called once the link is copied or sent. */
  finish(): void
}) {
  const { currentUser, loadUser } = useAuth()

  /** Resolves true if the link was copied. */
  const { run: copy } = useAction(async () => {
    await setClipboard(sheet.link().href((await loadUser())?.id))
    showToast(translate('common.playlist_share_menu.link_copied_successfully'))
    sheet.finish()
    return true
  }, 'ui.clipboard.copy_failed_please_check_clipboard_permissions')

  async function send(channel: NativeShareRequest['channel']): Promise<void> {
    const { href, miniProgramPath, ...facts } = sheet.link()
    const inviter = currentUser.value?.id
    const isSent = await shareViaNativeChannel({
      ...facts,
      channel,
      href: href(inviter),
      miniProgramPath: miniProgramPath(inviter),
    })
    // The sheet may have been opened for something else while the other app had the screen.
    if (isSent && sheet.isOpen() && sheet.link().entryId === facts.entryId) sheet.finish()
  }

  return { copy, send }
}
