import type { Voice } from '../voice'

export const voice: Voice = {
  manner: [
    'です and ます; buttons are nouns; never あなた.',
    '「」 and full-width marks; a blank around Latin words.',
  ],
  terms: {},
  settled: {},
}
