/** A cache: makes things when they are first requested, and drops those not used lately. */
export function keptLately<T>(atMost: number): (name: string, make: () => T) => T {
  const things = new Map<string, T>()
  return (name, make) => {
    const thing = things.get(name) ?? make()
    things.delete(name)
    things.set(name, thing)
    if (things.size > atMost) things.delete(things.keys().next().value!)
    if (thing instanceof Promise) thing.catch(() => things.delete(name))
    return thing
  }
}
