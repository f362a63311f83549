/** The app's sleep timer: one for all players, with its clock, its label and the last choice kept. */
import { computed, ref, shallowRef } from 'vue'
import { translate } from '@/locales/translate'
import { getPlugin } from '@/native'
import { onAppShow } from '@/runtime/lifecycle'
import { storage } from '@/runtime/storage'
import { parseRecord } from '@/utils/serverFields'
import { createSleepTimer, isSleepMinutes, type SleepTimerState } from './sleepTimer'

const PREFERENCES_KEY = 'qova_sleep_timer_preferences_v1'
const SECOND = 1000

function readSleepTimerPreferences(): Partial<SleepTimerState> {
  const { minutes, finishTrack } = parseRecord(storage.get(PREFERENCES_KEY)) ?? {}
  return isSleepMinutes(minutes) ? { minutes, finishTrack: finishTrack === true } : {}
}

function saveSleepTimerPreferences(): void {
  const { minutes, finishTrack } = sleepTimerState.value
  storage.keep(PREFERENCES_KEY, { minutes, finishTrack })
}

let isPlaying = () => false
let stopPlayer = () => {}

/** Called by the player, to tell the timer whether it plays and how to stop it. */
export function bindSleepTimerPlayer(playing: () => boolean, stop: () => void): void {
  isPlaying = playing
  stopPlayer = stop
}

export const sleepTimer = createSleepTimer({
  initial: readSleepTimerPreferences(),
  now: () => Date.now(),
  playing: () => isPlaying(),
  stop: () => stopPlayer(),
  change: (next) => follow(next),
})

const sleepTimerState = shallowRef(sleepTimer.getState())
const sleepTimerClock = ref(Date.now())
let ticker: ReturnType<typeof setInterval> | undefined

const isActive = ({ phase }: SleepTimerState) => phase === 'running' || phase === 'finishing'

function follow(next: SleepTimerState): void {
  sleepTimerState.value = next
  sleepTimerClock.value = Date.now()
  syncNativeSleepClock(next)
  if (isActive(next)) ticker ??= setInterval(tickSleepTimer, SECOND)
  else {
    clearInterval(ticker)
    ticker = undefined
  }
}

export function tickSleepTimer(): void {
  sleepTimerClock.value = Date.now()
  sleepTimer.tick()
}

// A timer that ran out in the background takes effect when the app comes back.
onAppShow(tickSleepTimer)

/** The last command to the phone's own timer, which also works while the app is asleep. */
let sentToClock = ''
let listens = false

function syncNativeSleepClock(next: SleepTimerState): void {
  const { generation, finishTrack } = next
  const deadlineMs = isActive(next) ? next.deadline : 0
  const command = [generation, deadlineMs, finishTrack].join(':')
  if (command === sentToClock) return
  sentToClock = command
  try {
    const plugin = getPlugin('qovaMediaNotification')
    if (!plugin) return
    if (!listens) plugin.onQovaSleepTimerEventByJs(hearNativeClock)
    listens = true
    plugin.setQovaSleepTimerByJs({ deadlineMs, finishTrack, token: String(generation) })
  } catch (error) {
    console.warn('[SleepTimer] Native clock unavailable:', error)
  }
}

function hearNativeClock(json: string): void {
  const message = parseRecord(json)
  if (!message) return console.warn('[SleepTimer] Invalid native event:', json)
  if (message.token !== String(sleepTimerState.value.generation)) return // of a run that is over
  if (message.event === 'finished') sleepTimer.complete()
  else tickSleepTimer()
}

/** 3661 → "01:01:01", 60 → "01:00" */
function formatCountdown(milliseconds: number): string {
  const seconds = Math.max(0, Math.ceil(milliseconds / SECOND))
  const hours = Math.floor(seconds / 3600)
  const parts = [Math.floor(seconds / 60) % 60, seconds % 60]
  if (hours) parts.unshift(hours)
  return parts.map((part) => String(part).padStart(2, '0')).join(':')
}

const active = computed(() => isActive(sleepTimerState.value))

const label = computed(() => {
  const { phase, deadline } = sleepTimerState.value
  if (phase === 'finishing') return translate('player.timer.finishing')
  if (phase === 'running') return formatCountdown(deadline - sleepTimerClock.value)
  return translate('player.timer.title')
})

const timer = {
  state: sleepTimerState,
  active,
  /** The time left, a note while the last song finishes, or else the timer's name. */
  label,
  /** Returns false for an invalid duration. Valid are 1 to 1439 minutes. */
  start(
    minutes = sleepTimerState.value.minutes,
    finishTrack = sleepTimerState.value.finishTrack,
  ): boolean {
    const started = sleepTimer.start(minutes, finishTrack)
    if (started) saveSleepTimerPreferences()
    return started
  },
  cancel: sleepTimer.cancel,
  setFinishTrack(finishTrack: boolean): void {
    sleepTimer.setFinishTrack(finishTrack)
    saveSleepTimerPreferences()
  },
  refresh: tickSleepTimer,
}

export const useSleepTimer = () => timer
