/**
 * Keeps the texts of open forms while the app is in the background, as the phone may end it. Each is stored
 * for its user and its place, such as "comment:1". Fields for messages to the agent use `useUnsentWords`.
 */
import { onAppHide, onAppShow } from '@/runtime/lifecycle'
import { storage } from '@/runtime/storage'
import { useAuth } from './useAuth'

const PREFIX = 'open_draft'
const keyOf = (place: string) => `${PREFIX}:${useAuth().currentUser.value?.id ?? 0}:${place}`

export function keepWhileAway(openDrafts: () => [place: string, draft: object][]): void {
  let kept: string[] = []
  onAppHide(() => {
    kept = openDrafts().map(([place, draft]) => {
      const key = keyOf(place)
      storage.keep(key, draft)
      return key
    })
  })
  onAppShow(() => kept.splice(0).forEach(storage.remove))
}

/** Returns the draft that was open in this place when the app ended, and removes it from the storage. */
export function takeDraft<Draft extends object>(
  place: string,
  fits: (draft: Draft) => boolean = () => true,
): Draft | undefined {
  const key = keyOf(place)
  const draft = storage.get<Draft>(key)
  if (!draft || !fits(draft)) return undefined
  storage.remove(key)
  return draft
}

/** Call this after an account was deleted. */
export function forgetDrafts(userId: string | number): void {
  const isTheirs = new RegExp(`^(${PREFIX}|quick-create-[a-z]+):${userId}(:|$)`)
  for (const key of storage.keys()) if (isTheirs.test(key)) storage.remove(key)
}
