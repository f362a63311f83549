import { spawn } from 'node:child_process'
import { constants } from 'node:os'
import { fileURLToPath } from 'node:url'

export const root = fileURLToPath(new URL('..', import.meta.url))

/**
 * Runs a program, and resolves to true if it succeeds. When this process is stopped, it stops the program first: npm
 * needs a moment to end an install, and a second install beside it would break both.
 */
export function run(program, options, env = process.env, stdio = 'inherit') {
  return new Promise((resolve) => {
    const child = spawn(program, options, {
      cwd: root,
      stdio,
      shell: process.platform === 'win32',
      env,
    })
    let stoppedBy
    const stop = (signal) => {
      child.kill(stoppedBy ? 'SIGKILL' : signal)
      stoppedBy = signal
    }
    const signals = ['SIGINT', 'SIGTERM', 'SIGHUP']
    const settle = (success) => {
      if (stoppedBy) process.exit(128 + constants.signals[stoppedBy])
      for (const signal of signals) process.off(signal, stop)
      resolve(success)
    }
    for (const signal of signals) process.on(signal, stop)
    child.on('close', (code) => settle(code === 0))
    child.on('error', (error) => {
      console.error(error.message)
      settle(false)
    })
  })
}

/** npm's shell doesn't pass a stop on. This process notices that its parent has gone, and stops as well. */
export function stopWithNpm() {
  if (!process.env.npm_lifecycle_event) return
  const { ppid } = process
  const watch = setInterval(() => {
    if (process.ppid === ppid) return
    clearInterval(watch)
    process.kill(process.pid, 'SIGTERM')
  }, 500)
  watch.unref()
}
