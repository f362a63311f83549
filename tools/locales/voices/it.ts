import type { Voice } from '../voice'

export const voice: Voice = {
  manner: ['Says tu. Buttons are imperatives: "Salva", "Annulla".'],
  terms: {},
  settled: {
    'profile.work.yinli_score': '{value1} QOVA',
    'profile.work.yinli_score_compact': '{value1} QOVA',
    'credits.insufficient':
      'Crediti insufficienti. Disponibili: {available}; richiesti: {required}.',
  },
}
