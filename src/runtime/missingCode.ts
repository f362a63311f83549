/** Code that a tap needs and that does not come: the network is gone, or a new release has taken its place. */
import { RuntimeError } from './error'
import { showToast } from './feedback'
import { addStageLayer } from './stage/layers'
import ClosedCurtain from './start/ClosedCurtain.vue'
import { systemText } from './systemTexts'

const GONE = 'CODE_GONE'

/** The site answers, and no longer has the file. */
export const codeGone = (file: string): RuntimeError =>
  new RuntimeError(`import:fail ${file} is gone`, { code: GONE })

export const isCodeGone = (error: unknown): boolean =>
  error instanceof RuntimeError && error.code === GONE

export function tellMissingCode(error: unknown): void {
  if (isCodeGone(error)) addStageLayer('curtain', ClosedCurtain, { reason: 'outdated' })
  else showToast(systemText('failed')) // else the tap would seem to do nothing
}
