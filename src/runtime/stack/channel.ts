/** The connection between a page and the page that opened it. */
import { reportAppError } from '../failures'

// oxlint-disable-next-line typescript/no-explicit-any -- each event has arguments of its own
export type ChannelListener = (...args: any[]) => void

/**
 * One end of the connection. `emit` reaches the listeners of the other end, while the remaining
 * methods change only this end's own.
 */
export interface PageChannel {
  emit(name: string, ...args: unknown[]): void
  on(name: string, listener: ChannelListener): void
  once(name: string, listener: ChannelListener): void
  off(name: string, listener?: ChannelListener): void
}

interface Entry {
  listener: ChannelListener
  once: boolean
}

/** Creates two connected ends. Each hears at once what the other emits. */
export function createChannel(): [PageChannel, PageChannel] {
  // Passed in swapped order below, so that what one end adds to is what the other emits to.
  const heardByFirst = new Map<string, Entry[]>()
  const heardBySecond = new Map<string, Entry[]>()
  return [createEnd(heardByFirst, heardBySecond), createEnd(heardBySecond, heardByFirst)]
}

function createEnd(own: Map<string, Entry[]>, others: Map<string, Entry[]>): PageChannel {
  const add = (name: string, entry: Entry) => {
    // Builds a new array instead of pushing, so a listener added during an emit doesn't hear that
    // same event.
    own.set(name, [...(own.get(name) ?? []), entry])
  }
  return {
    emit(name, ...args) {
      for (const entry of others.get(name) ?? []) {
        // Removed before the call, so that a listener which sets off the same event again isn't
        // run twice.
        if (entry.once) {
          others.set(
            name,
            (others.get(name) ?? []).filter((other) => other !== entry),
          )
        }
        try {
          entry.listener(...args)
        } catch (error) {
          // A listener that throws stops neither the remaining listeners nor the page that emits.
          reportAppError(error)
        }
      }
    },
    on: (name, listener) => add(name, { listener, once: false }),
    once: (name, listener) => add(name, { listener, once: true }),
    off(name, listener) {
      if (!listener) own.delete(name)
      else
        own.set(
          name,
          (own.get(name) ?? []).filter((entry) => entry.listener !== listener),
        )
    },
  }
}
