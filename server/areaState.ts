import type { Local } from './local'
import type { World } from './world/world'

/** State that belongs to one area. It starts anew when the data is reset. */
export function areaState<T>(create: (world: World) => T): (local: Pick<Local, 'world'>) => T {
  const states = new WeakMap<World, T>()
  return ({ world }) => {
    let state = states.get(world)
    if (state === undefined) {
      state = create(world)
      states.set(world, state)
    }
    return state
  }
}
