import type { Voice } from '../voice'

export const voice: Voice = {
  manner: [
    'Says tú, in words of all countries: no vosotros, no "ordenador".',
    'Opens with ¿ and ¡. Avoids the gender: "Te damos la bienvenida".',
  ],
  terms: {},
  settled: {
    'profile.work.yinli_score': '{value1} QOVA',
    'profile.work.yinli_score_compact': '{value1} QOVA',
    'credits.insufficient':
      'Créditos insuficientes. Disponibles: {available}; necesarios: {required}.',
  },
}
