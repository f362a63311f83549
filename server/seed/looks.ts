/** Faces of all users that the server starts with, by user name. */
import type { Look } from '../media/portraits'
import { listenerLooks } from './listeners'

/**
 * Joins handmade faces, keyed by the short names from `people.ts`, with the generated ones, keyed
 * by nickname. Importing `listeners.ts` runs it to the end first, so `listenerLooks` is already
 * full when it is spread here. The spread copies the entries: faces added there later wouldn't
 * appear, and a listener with the same key as a handmade face would replace it. `studio` has no
 * entry, so a lookup for it gives undefined.
 */
export const looks: Record<string, Look> = {
  noor: { ground: '#7a68c4', skin: '#d9a679', hair: '#2a1b1a', cut: 'long', cloth: '#f4e7d0' },
  ines: { ground: '#e2b04a', skin: '#e0ac82', hair: '#6b3f26', cut: 'curls', cloth: '#2f4f7f' },
  teo: {
    ground: '#d9654a',
    skin: '#c68a5f',
    hair: '#1f1a1c',
    cut: 'swept',
    cloth: '#f4e7d0',
    beard: true,
  },
  ravi: {
    ground: '#4f8f73',
    skin: '#9a6240',
    hair: '#1f1a1c',
    cut: 'crop',
    cloth: '#f0b648',
    beard: true,
  },
  xiaoman: { ground: '#a9c1d6', skin: '#f2cba8', hair: '#1f1a1c', cut: 'bob', cloth: '#d9503f' },
  haruka: { ground: '#c95f86', skin: '#f2cba8', hair: '#2b2b3a', cut: 'bun', cloth: '#f4e7d0' },
  seoyun: { ground: '#3f8fa3', skin: '#f2cba8', hair: '#3a2620', cut: 'long', cloth: '#f0b648' },
  clara: {
    ground: '#8fa34f',
    skin: '#f2cba8',
    hair: '#b98a4a',
    cut: 'bob',
    cloth: '#2f4f7f',
    glasses: true,
  },
  amadou: { ground: '#f0b648', skin: '#6d4229', hair: '#1f1a1c', cut: 'buzz', cloth: '#3f7f6b' },
  giulia: { ground: '#b6a4d8', skin: '#e0ac82', hair: '#3a2620', cut: 'swept', cloth: '#d9503f' },
  chidi: {
    ground: '#5f7fb5',
    skin: '#6d4229',
    hair: '#1f1a1c',
    cut: 'crop',
    cloth: '#f4e7d0',
    glasses: true,
  },
  luz: { ground: '#e58f7a', skin: '#c68a5f', hair: '#1f1a1c', cut: 'curls', cloth: '#54407f' },
  ...listenerLooks,
}
