import type { HttpResponse } from '@/runtime/http'

/** The error of a request that could not be signed. Its message is a code such as "SIGN_TARGET_INVALID". */
export class SigningError extends Error {
  override readonly name = 'SigningError'
  readonly errMsg = this.message

  constructor(
    code: string,
    /** The server's answer, when it refused to open a signing session. */
    readonly answer?: HttpResponse,
  ) {
    super(code)
  }
}
