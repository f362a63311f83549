/**
 * Runs the action of a tap once at a time, and shows its failure.
 *
 *     const { run: rename, isBusy } = useAction(async (title: string) => {
 *       unwrap(await playlistService.rename(id, title))
 *       showToast(translate('song.actions.saved'))
 *     }, 'song.actions.failed_save')
 */
import { readonly, ref } from 'vue'
import type { PlainMessageKey } from '@/locales/translate'
import { wasCancelled } from '@/runtime/error'
import { showToast } from '@/runtime/feedback'
import { failureText } from '@/services/base/refusal'
import { renewSession } from './renewSession'

type Tell = (text: string, error: unknown) => void

/** Shows the text, or leads to the login when the session has ended. */
const tellUser: Tell = (text, error) => {
  if (!renewSession(error)) showToast(text)
}

/** Shows a failure to the user, except for cancelled actions. */
export function tellFailure(
  error: unknown,
  fallbackKey: PlainMessageKey,
  tell: Tell = tellUser,
): void {
  if (wasCancelled(error)) return
  console.warn(`[Action] ${fallbackKey}`, error)
  tell(failureText(error, fallbackKey), error)
}

/**
 * `run` resolves with the result of `work`, or with undefined if it failed or was running already. The
 * server's own message is shown to the user; for every other error, it's the text of `fallbackKey`. Pass
 * `tell` to show the text elsewhere, e.g. next to a field.
 */
export function useAction<Arguments extends unknown[], Result>(
  work: (...args: Arguments) => Promise<Result>,
  fallbackKey: PlainMessageKey,
  tell?: Tell,
) {
  const isBusy = ref(false)

  async function run(...args: Arguments): Promise<Result | undefined> {
    if (isBusy.value) return undefined
    isBusy.value = true
    try {
      return await work(...args)
    } catch (error) {
      tellFailure(error, fallbackKey, tell)
      return undefined
    } finally {
      isBusy.value = false
    }
  }

  return { run, isBusy: readonly(isBusy) }
}
