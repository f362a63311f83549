/** Simulates flows that need a real phone, with a sheet that asks how they should end. */
import type { Component } from 'vue'
import { addConsoleTools, getPresetOutcomes, simulationsEnabled } from '../device'
import { backKeyTakers } from '../lifecycle'
import { leaveForeground } from '../lifecycle/app'
import { addStageLayer, removeStageLayer } from '../stage/layers'

export { simulationsEnabled } from '../device'

export type Flow =
  | 'wallet'
  | 'appStore'
  | 'playStore'
  | 'restore'
  | 'douyinPay'
  | 'douyinShare'
  | 'weixin'
  | 'appleSignIn'
  | 'carrierSignIn'
  | 'settings'
  | 'player'

interface FlowSettings {
  title: string
  outcomes: string[]
  /** True if another app would be in front during this flow on a phone. */
  leavesApp?: boolean
}

const flows: Record<Flow, FlowSettings> = {
  wallet: {
    title: 'Pay with the wallet app',
    outcomes: ['paid', 'cancelled', 'pending', 'failed', 'lost', 'silent'],
    leavesApp: true,
  },
  appStore: {
    title: 'Buy in the App Store',
    outcomes: [
      'paid',
      'paidTwice',
      'cancelled',
      'pending',
      'failed',
      'notAllowed',
      'owned',
      'silent',
    ],
    leavesApp: true,
  },
  playStore: {
    title: 'Buy in the Play store',
    outcomes: [
      'paid',
      'fewer',
      'cancelled',
      'pending',
      'failed',
      'owned',
      'unavailable',
      'invalid',
      'busy',
      'unknown',
      'silent',
    ],
    leavesApp: true,
  },
  restore: { title: 'Restore purchases', outcomes: ['done', 'failed', 'silent'] },
  douyinPay: {
    title: 'Pay with Douyin',
    outcomes: [
      'paid',
      'cancelled',
      'pending',
      'failed',
      'lost',
      'silent',
      'missing',
      'other',
      'garbled',
    ],
    leavesApp: true,
  },
  douyinShare: {
    title: 'Share to Douyin',
    outcomes: [
      'success',
      'cancel',
      'unconfirmed',
      'not_installed',
      'unsupported',
      'album_denied',
      'busy',
      'invalid_content',
    ],
    leavesApp: true,
  },
  weixin: {
    title: 'Open Weixin',
    outcomes: ['done', 'cancelled', 'failed'],
    leavesApp: true,
  },
  appleSignIn: { title: 'Sign in with Apple', outcomes: ['done', 'cancelled', 'failed'] },
  carrierSignIn: {
    title: 'Sign in through the carrier',
    outcomes: ['done', 'other', 'cancelled', 'failed'],
  },
  settings: { title: 'Phone settings', outcomes: ['allow', 'refuse'], leavesApp: true },
  player: { title: 'Native player', outcomes: ['normal', 'broken'] },
}

interface Preset {
  flow: string
  outcome: string
  times: number
}

const fromAddress = (): Preset[] =>
  getPresetOutcomes().map((text) => {
    const [flow = '', outcome = ''] = text.split(':')
    return { flow, outcome, times: Infinity }
  })
let presets = fromAddress()
let lastSheet: Promise<unknown> = Promise.resolve()

/**
 * Decides how a flow ends, so that no sheet asks. Applies to the next `times` flows, or until the returned
 * function is called.
 */
export function setOutcome(flow: Flow, outcome: string, times = Infinity): () => void {
  const preset = { flow, outcome, times }
  presets.push(preset)
  return () => {
    presets = presets.filter((other) => other !== preset)
  }
}
addConsoleTools({ setOutcome })

/**
 * Returns the preset outcome, for flows that otherwise take their usual course. A step that can only end in
 * one of the outcomes names it in `only`, and leaves the others to later steps.
 */
export function getPresetOutcome(flow: Flow, only?: string): string | undefined {
  const preset = presets.findLast((entry) => entry.flow === flow && entry.times > 0)
  if (!preset || (only && preset.outcome !== only)) return undefined
  preset.times--
  return preset.outcome
}

/** A provider's own view in place of the sheet. It emits `answer` with the outcome. */
interface ProviderView {
  load: () => Promise<{ default: Component }>
  props: Record<string, unknown>
}

/** Returns the preset outcome, else the one chosen on the sheet, which shows `details` below its title. */
export async function askOutcome(
  flow: Flow,
  details: string,
  view?: ProviderView,
): Promise<string> {
  const preset = getPresetOutcome(flow)
  if (preset) return preset
  if (!simulationsEnabled) return 'cancelled'
  const answer = lastSheet.then(() => showSheet(flow, details, view))
  lastSheet = answer.catch(() => {}) // one that didn't load must not block the others
  return answer
}

let cancelOpen = () => {}
/** Lets the app close a simulated dialog that it has opened. */
export const closeSimulation = (): void => cancelOpen()

async function showSheet(flow: Flow, details: string, view?: ProviderView): Promise<string> {
  const { title, outcomes, leavesApp } = flows[flow]
  const load = view?.load ?? (() => import('./SimulationSheet.vue'))
  let isClosed = false
  cancelOpen = () => void (isClosed = true)
  const { default: sheet } = await load()
  if (isClosed) return 'cancelled'
  const comeBack = leavesApp ? leaveForeground() : undefined
  let release = () => {}
  const outcome = await new Promise<string>((resolve) => {
    cancelOpen = () => resolve('cancelled')
    release = backKeyTakers.add(() => {
      cancelOpen()
      return true
    })
    const props = view?.props ?? { title, details, outcomes }
    addStageLayer('simulation', sheet, { ...props, onAnswer: resolve })
  })
  release()
  removeStageLayer('simulation')
  comeBack?.()
  return outcome
}

export function resetSimulation(): void {
  presets = fromAddress()
  lastSheet = Promise.resolve()
  removeStageLayer('simulation')
}
