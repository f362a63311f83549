/** Asks the worker for the shape of a medal. */
import type { BadgePresentation } from '@/utils/badges'
import type { ShapeAnswer, ShapeOrder } from './shapeWorker'
import type { BadgeModelLevel, BadgeModelSeries, MedalShape } from './types'

interface Waiting {
  resolve(shape: MedalShape): void
  reject(error: Error): void
}

let worker: Worker | undefined
let lastId = 0
/**
 * Questions sent but not yet answered, by id. Several can be open at once, and the id leads each
 * answer back to its own promise.
 */
const waiting = new Map<number, Waiting>()

function start(): Worker {
  const started = new Worker(new URL('./shapeWorker.ts', import.meta.url), { type: 'module' })
  started.addEventListener('message', ({ data }: MessageEvent<ShapeAnswer>) => {
    const asked = waiting.get(data.id)
    waiting.delete(data.id)
    if ('shape' in data) asked?.resolve(data.shape)
    else asked?.reject(new Error(data.failure))
  })
  // The next medal starts a new worker.
  started.addEventListener('error', () => {
    // Clearing `worker` makes the next call to `cutShape` start afresh. The open questions will
    // get no answer any more, so their promises fail now instead of hanging.
    worker = undefined
    for (const { reject } of waiting.values()) reject(new Error('the worker for medals broke down'))
    waiting.clear()
  })
  return started
}

export function cutShape(
  series: BadgeModelSeries,
  level: BadgeModelLevel,
  config: BadgePresentation | null,
): Promise<MedalShape> {
  return new Promise((resolve, reject) => {
    // One worker serves all calls and starts with the first.
    worker ??= start()
    const id = ++lastId
    waiting.set(id, { resolve, reject })
    // Copies the config, as reactive objects can't be sent to a worker.
    const plain = config && (JSON.parse(JSON.stringify(config)) as BadgePresentation)
    worker.postMessage({ id, series, level, config: plain } satisfies ShapeOrder, [])
  })
}
