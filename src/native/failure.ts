import { RuntimeError } from '@/runtime/error'

/** A failure that carries the plugin's own fields beside the runtime's. */
export function pluginFailure<F extends object>(errMsg: string, fields: F): RuntimeError & F {
  return Object.assign(new RuntimeError(errMsg), fields)
}
