/**
 * Makes changes that must not be repeated blindly. If the answer was lost, the server is asked whether it has
 * made the change.
 */
import { isUnanswered, untilNextTry } from './refusal'
import { type ApiResponse, unwrap } from './unwrap'

type Find<T> = () => Promise<T | undefined>

/** Changes that the server may still have made, with the question that finds out. */
const unclear = new Map<string, Find<unknown>>()

/**
 * Returns the data of the answer, like `unwrap`. If the answer was lost, it returns what `find` finds, which is
 * undefined if the server hasn't made the change. As long as that is unclear, the next try with the same name
 * begins with that question. The name therefore contains what the user wants, such as "like 5".
 */
export const surely = <T>(
  name: string,
  send: () => Promise<ApiResponse<T>>,
  find: Find<NoInfer<T>>,
): Promise<T> => settle(name, async () => unwrap(await send()), find)

/** Does the same for requests whose answers are read in another way than by `unwrap`. */
export async function settle<T>(
  name: string,
  work: () => Promise<T>,
  find: Find<NoInfer<T>>,
): Promise<T> {
  const findEarlier = unclear.get(name) as Find<T> | undefined
  const madeEarlier = await findEarlier?.()
  unclear.delete(name)
  if (madeEarlier !== undefined) return madeEarlier
  try {
    return await work()
  } catch (error) {
    if (!isUnanswered(error)) throw error
    unclear.set(name, find) // also if the server finds nothing, as it may still be at work
    await untilNextTry()
    const made = await find().catch(() => undefined)
    if (made === undefined) throw error
    unclear.delete(name)
    return made
  }
}
