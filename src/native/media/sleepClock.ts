/** Ends playback at a set time, even while the app itself is asleep. */
import { Listeners, type TextListener } from './messages'
import type { MediaQueue } from './queue'

export interface SleepCommand {
  /** 0 turns the clock off. */
  deadlineMs: number
  finishTrack: boolean
  token: string
}

export class SleepClock {
  private readonly listeners = new Listeners()
  private timer?: ReturnType<typeof setTimeout>

  constructor(private readonly queue: MediaQueue) {}

  listen(listener: TextListener): void {
    this.listeners.add(listener)
  }

  set({ deadlineMs, finishTrack, token }: SleepCommand): void {
    clearTimeout(this.timer)
    this.queue.stopAfterTrack(undefined)
    if (!deadlineMs) return
    const left = Math.max(0, deadlineMs - Date.now())
    this.timer = setTimeout(() => this.ring(finishTrack, token), left)
  }

  private ring(finishTrack: boolean, token: string): void {
    const finish = () => this.listeners.send({ token, event: 'finished' })
    if (finishTrack) {
      // The deadline is always sent too: the app may be using another engine, and then ends its song itself.
      if (this.queue.shallPlay) this.queue.stopAfterTrack(finish)
      this.listeners.send({ token, event: 'deadline' })
      return
    }
    if (this.queue.shallPlay) this.queue.pause()
    finish()
  }
}
