/** The two-step privacy dialog, in the system's language. */
import { setPrivacyConsent } from '../consent'
import { getAppDefinition, type PrivacyDialogTexts } from '../definition'
import { getDeviceProfile } from '../device'
import { loadLater } from '../later'
import { languageAttributes } from '../reading'
import { matchLocale } from '../systemTexts'
import { addStageLayer, removeStageLayer } from './layers'
import PrivacyDialog from './PrivacyDialog.vue'

/** Returns false if the user has refused twice. */
export async function askPrivacy(): Promise<boolean> {
  const given = getAppDefinition()?.privacyTexts ?? {}
  const byLocale = typeof given === 'function' ? await loadLater(given) : given
  const locale = matchLocale(getDeviceProfile().language, Object.keys(byLocale))
  const texts: PrivacyDialogTexts | undefined = byLocale[locale]
  // An app without texts, as in small tests, has nothing to agree to.
  if (!texts) return true
  const agreed = await new Promise<boolean>((resolve) => {
    const props = { ...languageAttributes(locale), texts, onAnswer: resolve }
    addStageLayer('consent', PrivacyDialog, props)
  })
  removeStageLayer('consent')
  if (agreed) setPrivacyConsent(true)
  return agreed
}
