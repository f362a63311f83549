/*
 * Holds the Spanish voice: advice on style for the notes, word stems for the hints of
 * findStrayTerms, and three messages whose text is fixed.
 */
import type { Voice } from '../voice'

/**
 * Lower-casing leaves accents in place, so a stem must cover both spellings: "versiones" contains
 * "version" but not "versión". Likewise "voces" needs its own entry beside "voz". One matching
 * stem is enough for a term, so "material" satisfies library without "biblioteca".
 */
export const voice: Voice = {
  manner: [
    'Says tú, in words of all countries: no vosotros, no "ordenador", no "coger".',
    'Opens with ¿ and ¡. Avoids the gender: "Te damos la bienvenida".',
    'Buttons are infinitives: "Guardar". States are participles: "Guardado".',
    'A request is an imperative: "Inténtalo de nuevo." A failure is "No se pudo …".',
    'Titles have one capital, at the start. Quotes are “ and ”.',
    'Another user is "este usuario" or nobody at all.',
    'The chart and its points bear the name of the app: "Lista QOVA", "{value1} QOVA".',
  ],
  terms: {
    proof: ['certificado', 'certific'],
    credits: ['crédito'],
    waves: ['QOVA'],
    badge: ['insignia'],
    teenMode: ['modo para menores'],
    coverPicture: ['portada'],
    coverSong: ['versión', 'version'],
    work: ['obra'],
    album: ['álbum'],
    playlist: ['playlist'],
    library: ['biblioteca', 'material'],
    voice: ['voz', 'voces'],
    stem: ['pista'],
  },
  settled: {
    'profile.work.yinli_score': '{value1} QOVA',
    'profile.work.yinli_score_compact': '{value1} QOVA',
    'credits.insufficient':
      'Créditos insuficientes. Disponibles: {available}; necesarios: {required}.',
  },
}
