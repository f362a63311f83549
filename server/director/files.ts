/** Finished films and pictures by their keys. Some are only made when somebody opens them. */
import { areaState } from '../areaState'
import type { Local } from '../local'

type Make = () => Promise<Uint8Array>

const files = areaState(() => new Map<string, Make>())

export function keepFile(local: Local, name: string, make: Make | Uint8Array): void {
  if (make instanceof Uint8Array) {
    files(local).set(name, () => Promise.resolve(make))
    return
  }
  let made: Promise<Uint8Array> | undefined
  files(local).set(name, () => {
    made ??= make()
    made.catch(() => (made = undefined))
    return made
  })
}

export const fileNamed = (local: Local, name: string): Promise<Uint8Array> | undefined =>
  files(local).get(name)?.()
