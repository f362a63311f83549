/** The layers above all pages, drawn when they are first needed, in a fixed order. */
import { markRaw, shallowReactive, type Component } from 'vue'

/** The layers from the lowest to the highest. */
const order = ['feedback', 'simulation', 'consent', 'curtain'] as const
export type LayerName = (typeof order)[number]

interface StageLayer {
  name: LayerName
  component: Component
  props?: Record<string, unknown>
}
export const stageLayers = shallowReactive<StageLayer[]>([])

export function addStageLayer(
  name: LayerName,
  component: Component,
  props?: Record<string, unknown>,
): void {
  if (stageLayers.some((layer) => layer.name === name)) return
  const above = stageLayers.findIndex((layer) => order.indexOf(layer.name) > order.indexOf(name))
  const place = above < 0 ? stageLayers.length : above
  stageLayers.splice(place, 0, { name, component: markRaw(component), props })
}

export function removeStageLayer(name: LayerName): void {
  const index = stageLayers.findIndex((layer) => layer.name === name)
  if (index >= 0) stageLayers.splice(index, 1)
}
