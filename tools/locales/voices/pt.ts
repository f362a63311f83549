/*
 * Holds the Portuguese voice in its Brazilian form: style advice and terms for the notes, stems
 * for findStrayTerms, and three fixed messages, two of which show a chart score.
 */
import type { Voice } from '../voice'

/**
 * Plurals that alter the stem have their own entry: "versões" does not contain "versão", nor
 * "álbuns" "álbum", nor "materiais" "material". The settled scores keep {value1}, so a value of 12
 * reads "Correio 12", just as the manner line shows it.
 */
export const voice: Voice = {
  manner: [
    'Says você, as in Brazil: tela, celular, baixar, salvar; never tu, ecrã or telemóvel.',
    'Buttons are infinitives: "Salvar". States are participles: "Salvo".',
    'A request is an imperative: "Tente de novo." A failure is "Não foi possível …".',
    'Avoids the gender: "Boas-vindas", never "(a)".',
    'Titles have one capital, at the start. Quotes are “ and ”.',
    'Another user is "este usuário" or nobody at all.',
    'The chart bears the name of the app, "Parada QOVA"; its points are "Correio 12", in sentences "pontos na Parada QOVA".',
  ],
  terms: {
    proof: ['certificado', 'certific'],
    credits: ['crédito'],
    waves: ['Correio', 'pontos'],
    badge: ['emblema'],
    teenMode: ['modo para menores'],
    coverPicture: ['capa'],
    coverSong: ['versão', 'versões'],
    work: ['obra'],
    album: ['álbum', 'álbuns'],
    playlist: ['playlist'],
    library: ['biblioteca', 'material', 'materiais'],
    voice: ['voz', 'vozes'],
    stem: ['faixa'],
  },
  settled: {
    'profile.work.yinli_score': 'Correio {value1}',
    'profile.work.yinli_score_compact': 'Correio {value1}',
    'credits.insufficient':
      'Créditos insuficientes. Disponíveis: {available}; necessários: {required}.',
  },
}
