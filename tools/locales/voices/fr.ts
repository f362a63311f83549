/*
 * Holds the French voice: style advice and terms for the translator's notes, with the same stems
 * serving findStrayTerms, and a few fixed messages that findVoiceFault enforces.
 */
import type { Voice } from '../voice'

/**
 * A settled text must match character for character, including the kind of blank before ":" and
 * ";"; a different blank is a fault. Among the stems, "certifi" also finds "certifié", which
 * "certificat" would miss, and "média" finds "médiathèque" as well as "médias".
 */
export const voice: Voice = {
  manner: [
    'Says vous; no "(e)" for two genders: "artiste", "Bienvenue", "Connexion réussie".',
    'A blank before : ; ! and ?, which does not break; quotes are « and ».',
    'Buttons are infinitives: "Enregistrer". Work under way is a noun: "Chargement…".',
    'A failure names itself, then the way out: "Impossible d’enregistrer. Réessayez."',
    'The paid membership is "adhésion", what renews itself is "abonnement"; who follows is a "follower".',
    'The points of the chart and the chart itself bear the name of the app: "QOVA", "Classement QOVA".',
    'The credit for a certificate is itself a "certificat"; "crédits" are only what making songs costs.',
    'What users say to the AI says tu: "Garde la mélodie".',
  ],
  terms: {
    proof: ['certificat', 'certifi'],
    credits: ['crédit'],
    waves: ['QOVA'],
    badge: ['badge'],
    teenMode: ['mode jeunes'],
    coverPicture: ['pochette'],
    coverSong: ['reprise'],
    work: ['création'],
    album: ['album'],
    playlist: ['playlist'],
    library: ['médiathèque', 'média'],
    voice: ['voix'],
    stem: ['piste'],
  },
  settled: {
    'profile.work.yinli_score': '{value1} QOVA',
    'profile.work.yinli_score_compact': '{value1} QOVA',
    'credits.insufficient':
      'Crédits insuffisants. Disponibles : {available} ; nécessaires : {required}.',
  },
}
