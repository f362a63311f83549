/*
 * Holds the Italian voice: style advice for the notes, stems that are mostly cut before the
 * changing ending, and three fixed messages that override the translator's choice.
 */
import type { Voice } from '../voice'

/**
 * A shorter stem finds more forms: "credit" covers "credito" and "crediti", "copertin" covers
 * "copertina" and "copertine". Where the plural alters the stem, both are listed: "traccia"
 * contains "tracci", but "tracce" does not. Cutting a stem further widens the match and can hide a
 * missing term.
 */
export const voice: Voice = {
  manner: [
    'Says tu. Buttons are imperatives: "Salva", "Annulla".',
    'Avoids the gender of the user: "Accesso effettuato", "Ti diamo il benvenuto". Quotes are “ and ”.',
    'A failure names itself, then the way out: "Impossibile salvare. Riprova."',
    'Work under way is a noun or a gerund: "Caricamento…". A song of a user is a "brano", any song a "canzone".',
    'The paid membership is "abbonamento", who has it is "membro"; who follows is a "follower".',
    'The points of the chart and the chart itself bear the name of the app: "QOVA", "Classifica QOVA".',
    'The credit for a certificate is itself a "certificato"; "crediti" are only what making songs costs.',
  ],
  terms: {
    proof: ['certifica'],
    credits: ['credit'],
    waves: ['QOVA'],
    badge: ['badge'],
    teenMode: ['modalità ragazzi'],
    coverPicture: ['copertin'],
    coverSong: ['cover'],
    work: ['brano', 'brani'],
    album: ['album'],
    playlist: ['playlist'],
    library: ['libreria', 'material'],
    voice: ['voce', 'voci'],
    stem: ['tracci', 'tracce'],
  },
  settled: {
    'profile.work.yinli_score': '{value1} QOVA',
    'profile.work.yinli_score_compact': '{value1} QOVA',
    'credits.insufficient':
      'Crediti insufficienti. Disponibili: {available}; richiesti: {required}.',
  },
}
