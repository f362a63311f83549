/** Notes whether pictures load, so that those replaced by an error page are loaded again. */
import { noteAnswer } from '../network'

/** A picture that fails more often in a row doesn't exist. */
const MOST_FAILURES = 4

const failures = new Map<string, number>()

export function notePicture(address: string, hasLoaded: boolean): void {
  const count = hasLoaded ? 0 : (failures.get(address) ?? 0) + 1
  if (count > 0) failures.set(address, count)
  else if (!failures.delete(address)) return
  if (count <= MOST_FAILURES) noteAnswer(address, hasLoaded)
}
