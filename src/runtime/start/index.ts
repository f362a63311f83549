/** Starts the app on its stage. */
import { unavailable } from '../error'
import type { AppDefinition } from '../definition'

export { getPageDefinition } from '../definition'
export type { AppDefinition, PageDefinition, PrivacyDialogTexts } from '../definition'

/** The data slot of the app object. */
export const appData: Record<string, unknown> = {}

export async function startApp(_definition: AppDefinition): Promise<void> {
  throw unavailable('startApp')
}
