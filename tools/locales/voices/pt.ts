import type { Voice } from '../voice'

export const voice: Voice = {
  manner: ['Says você, as in Brazil.'],
  terms: {},
  settled: {
    'profile.work.yinli_score': 'Correio {value1}',
    'profile.work.yinli_score_compact': 'Correio {value1}',
    'credits.insufficient':
      'Créditos insuficientes. Disponíveis: {available}; necessários: {required}.',
  },
}
