/** Keeps what the app logs, and prints it only beside a test that failed. */
import { format } from 'node:util'
import { afterEach } from 'vitest'

const { error } = console
const logged: string[] = []

for (const level of ['debug', 'log', 'info', 'warn', 'error'] as const) {
  console[level] = (...said: unknown[]) => logged.push(format(...said))
}

afterEach(({ task }) => {
  if (task.result?.state === 'fail' && logged.length > 0) {
    error(`\nLogged by “${task.name}”:\n${logged.join('\n')}`)
  }
  logged.length = 0
})
