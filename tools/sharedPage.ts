/** Test files share the page of their worker: what one leaves there is gone before the next. */
import { afterAll } from 'vitest'

afterAll(() => {
  if (typeof document !== 'undefined') document.body.replaceChildren()
})
