/** Cuts the shapes of medals in a worker, as it would block the page for up to a second on a phone. */
import { answerPage } from '@/runtime/worker'
import type { BadgePresentation } from '@/utils/badges'
import { shape as chartRank } from './medals/chartRank'
import { shape as evidence } from './medals/evidence'
import { shape as plaque } from './medals/plaque'
import { shape as plays } from './medals/plays'
import type { BadgeModelLevel, BadgeModelSeries, MedalShape } from './types'

/**
 * `level` matters to three of the series and `config` only to the plaque; each entry of `shapes`
 * picks what it needs.
 */
export interface ShapeOrder {
  id: number
  series: BadgeModelSeries
  level: BadgeModelLevel
  config: BadgePresentation | null
}
/**
 * `id` is that of the order. Which of the two other keys is present tells success from failure.
 */
export type ShapeAnswer = { id: number; shape: MedalShape } | { id: number; failure: string }

/**
 * The `Record` type demands an entry for each series, so a new one cannot be forgotten here.
 */
const shapes: Record<BadgeModelSeries, (order: ShapeOrder) => MedalShape> = {
  plays: ({ level }) => plays(level),
  evidence: ({ level }) => evidence(level),
  'sheaf-rank': ({ level }) => chartRank(level),
  'festival-image-plaque': ({ config }) => plaque(config),
}

answerPage<ShapeOrder>((order, answer) => {
  const { id, series } = order
  try {
    const shape = shapes[series](order)
    // Lists the memory behind each part's arrays, skipping those that a part lacks.
    const buffers = Object.values(shape)
      .flatMap(({ position, normal, uv, color }) => [position, normal, uv, color])
      .flatMap((values) => (values ? [values.buffer] : []))
    answer({ id, shape } satisfies ShapeAnswer, buffers)
  } catch (error) {
    // An order that fails is answered too, with the message alone, so that it does not go without
    // a reply.
    answer({ id, failure: (error as Error).message } satisfies ShapeAnswer)
  }
})
