/** Every English message, and with it the one list of keys. Builds have three parts of it (`tools/textsAsJson.ts`). */
import auth from './auth'
import common from './common'
import shell from './shell'
import settings from './settings'
import profile from './profile'
import badges from './badges'
import account from './account'
import growth from './growth'
import notification from './notification'
import membership from './membership'
import payment from './payment'
import billing from './billing'
import chatComposer from './chatComposer'
import chatCreation from './chatCreation'
import chatContinuation from './chatContinuation'
import song from './song'
import discovery from './discovery'
import share from './share'
import playlist from './playlist'
import coverArt from './coverArt'
import evidence from './evidence'
import songExtra from './songExtra'
import songDownload from './songDownload'
import ui from './ui'
import videoAgent from './videoAgent'
import developer from './developer'
import legalAgreements from './legalAgreements'
import legalPrivacy from './legalPrivacy'
import quickCreate from './quickCreate'
import reserved from './reserved'

/**
 * Also exported by itself, because `ShownKey` in `messages.ts` subtracts these keys from all the
 * others.
 */
export { reserved }

/**
 * Both groups of legal texts in one object. Loading treats them as the part `legal`, apart from
 * `messages`, but `english` includes them, so their keys are message keys like the others.
 */
export const legal = { ...legalAgreements, ...legalPrivacy }

/**
 * The type of this object defines `MessageKey`, and its literal texts, kept by `as const` in the
 * groups, tell which placeholder values a message needs. If two groups had the same key, the one
 * spread later would win.
 */
export const english = {
  ...auth,
  ...common,
  ...shell,
  ...settings,
  ...profile,
  ...badges,
  ...account,
  ...growth,
  ...notification,
  ...membership,
  ...payment,
  ...billing,
  ...chatComposer,
  ...chatCreation,
  ...chatContinuation,
  ...song,
  ...discovery,
  ...share,
  ...playlist,
  ...coverArt,
  ...evidence,
  ...songExtra,
  ...songDownload,
  ...ui,
  ...videoAgent,
  ...developer,
  ...legal,
  ...quickCreate,
  ...reserved,
}
