/*
 * Holds the German voice, which guides more than it enforces. The manner lines and terms reach the
 * translator through notesFor, and findStrayTerms uses the terms for hints. Without never or end,
 * findVoiceFault can object only to the settled messages.
 */
import type { Voice } from '../voice'

export const voice: Voice = {
  manner: [
    'Says du, in lower case; short words before long compounds.',
    'Buttons are infinitives: "Speichern". Quotes are „ and “.',
    'States are participles: "Gespeichert"; work under way is a noun or "wird …": "Wird geladen …".',
    'A failure names itself, then the way out: "Speichern fehlgeschlagen. Versuch es noch einmal."',
    'The points of the chart and the chart itself bear the name of the app: "QOVA", "QOVA-Charts".',
    'Another user is "dieser Nutzer" or nobody at all. Log in is "anmelden".',
    '"…" stands after a blank when it follows a whole word.',
    'A long compound that begins a title or a button tells where it may be parted: "Datenschutz\\u00ADerklärung".',
    'What proves a song is a "Nachweis", and so is the credit for it; "Credits" are only what making songs costs.',
  ],
  terms: {
    proof: ['Nachweis', 'nachgewiesen', 'nachweis'],
    credits: ['Credit'],
    waves: ['QOVA'],
    badge: ['Abzeichen'],
    teenMode: ['Jugendmodus'],
    coverPicture: ['Cover', 'Titelbild'],
    coverSong: ['Coversong'],
    work: ['Werk'],
    album: ['Album', 'Alben'],
    playlist: ['Playlist'],
    library: ['Mediathek', 'Material'],
    voice: ['Stimme', 'Gesang'],
    stem: ['Spur'],
  },
  settled: {
    'profile.work.yinli_score': '{value1} QOVA',
    'profile.work.yinli_score_compact': '{value1} QOVA',
    'credits.insufficient': 'Nicht genügend Credits. Verfügbar: {available}; benötigt: {required}.',
  },
}
