/** The user's searches, the latest first. Cleared when the user logs out. */
import { storage } from '@/runtime/storage'

const KEY = 'qova_search_history'
const MOST = 10

function read(): string[] {
  const words = storage.get(KEY)
  return Array.isArray(words) ? words.slice(0, MOST).map(String) : []
}

function keep(words: string[]): string[] {
  storage.keep(KEY, words)
  return words
}

/** The functions that change the list return the new one. */
export const searchHistory = {
  read,
  add: (word: string) => keep([word, ...read().filter((known) => known !== word)].slice(0, MOST)),
  remove: (word: string) => keep(read().filter((known) => known !== word)),
  clear(): string[] {
    storage.remove(KEY)
    return []
  },
}
