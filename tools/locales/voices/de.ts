import type { Voice } from '../voice'

export const voice: Voice = {
  manner: [
    'Says du, in lower case; short words before long compounds.',
    'Buttons are infinitives: "Speichern". Quotes are „ and “.',
  ],
  terms: {},
  settled: {
    'profile.work.yinli_score': '{value1} QOVA',
    'profile.work.yinli_score_compact': '{value1} QOVA',
    'credits.insufficient': 'Nicht genügend Credits. Verfügbar: {available}; benötigt: {required}.',
  },
}
