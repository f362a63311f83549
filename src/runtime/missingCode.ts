/** Tells the user that code didn't load: the network is down, or a new release has replaced the file. */
import { RuntimeError } from './error'
import { showToast } from './feedback'
import { addStageLayer } from './stage/layers'
import ClosedCurtain from './start/ClosedCurtain.vue'
import { systemText } from './systemTexts'

const GONE = 'CODE_GONE'

/** The failure for a file that is no longer on the site. */
export const codeGone = (file: string): RuntimeError =>
  new RuntimeError(`import:fail ${file} is gone`, { code: GONE })

export const isCodeGone = (error: unknown): boolean =>
  error instanceof RuntimeError && error.code === GONE

export function tellMissingCode(error: unknown): void {
  if (isCodeGone(error)) addStageLayer('curtain', ClosedCurtain, { reason: 'outdated' })
  else showToast(systemText('failed')) // else the tap would seem to do nothing
}
