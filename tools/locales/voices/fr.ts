import type { Voice } from '../voice'

export const voice: Voice = {
  manner: [
    'Says vous; no "(e)" for two genders.',
    'A blank before : ; ! and ?, which does not break; quotes are « and ».',
  ],
  terms: {},
  settled: {
    'profile.work.yinli_score': '{value1} QOVA',
    'profile.work.yinli_score_compact': '{value1} QOVA',
    'credits.insufficient':
      'Crédits insuffisants. Disponibles : {available} ; nécessaires : {required}.',
  },
}
