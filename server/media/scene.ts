import type { Paint } from './paint'

/** A motif with its colour schemes. The first colour of a scheme is its main colour. */
export interface Scene {
  schemes: readonly (readonly string[])[]
  draw(paint: Paint, scheme: readonly string[]): string
}

type Colours<Scheme> = { readonly [Place in keyof Scheme]: string }

/**
 * Makes TypeScript check that there are at least two schemes, that all have equally many colours, and that the drawing
 * doesn't use more.
 */
export function scene<const Scheme extends readonly string[]>(
  schemes: readonly [Scheme, Colours<Scheme>, ...Colours<Scheme>[]],
  draw: (paint: Paint, scheme: Colours<Scheme>) => string,
): Scene {
  return { schemes, draw: draw as Scene['draw'] }
}
