import type { HttpResponse } from '@/runtime/http'

/** Fails a request that could not be signed. The message is a code such as "SIGN_TARGET_INVALID". */
export class SigningError extends Error {
  override readonly name = 'SigningError'
  readonly errMsg = this.message

  constructor(
    code: string,
    /** Of the server, where it refused to issue what is needed to sign. */
    readonly answer?: HttpResponse,
  ) {
    super(code)
  }
}
