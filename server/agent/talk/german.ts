/*
 * Supplies the German wording for the agent's replies, as ready sentences and as functions that
 * fill in names, titles and choices. Lists are joined by the English helper with a German link
 * word, and "mein" is turned into "dein" before names are quoted back. Several sentences are built
 * differently from the English ones: names stand before a dash or after a colon, so that no verb
 * has to agree with their number. `speaker` leaves the person out altogether.
 */
import { textsIn } from '../lyrics'
import { listed as listedWith } from './english'
import { capital } from '../capital'
import { sungNames } from '../names'
import type { Talk } from './talk'

/**
 * Keeps the comma rules of the shared helper and changes only the link: three words give "A, B und
 * C". `heard` passes "oder" for the things that are left out.
 */
const listed = (words: readonly string[], and = 'und') => listedWith(words, and)
/**
 * Keeps the case of the first letter and the optional final e: "Meine Oma" becomes "Deine Oma",
 * and "mein Hund" becomes "dein Hund". The word boundaries protect longer words such as "gemeint"
 * or "allgemein".
 */
const yours = (text: string) =>
  text.replace(
    /\b([Mm])ein(e?)\b/g,
    (_, letter: string, end: string) => `${letter === 'M' ? 'D' : 'd'}ein${end}`,
  )

export const germanTalk: Talk = {
  marks: {
    alone: { verses: ['', ''], chorus: '', sound: '' },
    duet: { verses: ['erste Stimme', 'zweite Stimme'], chorus: 'beide', sound: 'Duett' },
    choir: { verses: ['eine Stimme', 'eine Stimme'], chorus: 'alle', sound: 'Gruppenrefrain' },
    letter: {
      verses: ['halb gesprochen', 'gesungen'],
      chorus: '',
      sound: 'halb gesprochene erste Strophe',
    },
    child: {
      verses: ['ein Kind', 'ein Erwachsener'],
      chorus: 'zusammen',
      sound: 'Kinderstimme und Erwachsene',
    },
    hummed: { verses: ['ganz nah', 'ganz nah'], chorus: 'mitgesummt', sound: 'geflüsterte Stimme' },
    man: { verses: ['', ''], chorus: '', sound: 'Männerstimme' },
    woman: { verses: ['', ''], chorus: '', sound: 'Frauenstimme' },
    children: { verses: ['Kinder', 'Kinder'], chorus: 'alle Kinder', sound: 'Kinderchor' },
    nobody: { verses: ['', ''], chorus: '', sound: 'nur Musik' },
  },
  voiceLike: (name) => `Stimme: ${name}`,
  // The name follows "ohne" as a noun, and German nouns are written with a capital, hence
  // `capital`.
  without: (name) => `ohne ${capital(name)}`,
  // Takes only the voice, although `Talk` also passes the person; TypeScript allows an
  // implementation with fewer parameters. The sentence is therefore the same whether or not a
  // person is known, and no pronoun has to be turned round.
  speaker: (voice) =>
    ({
      alone: 'Du singst allein, und sonst ist niemand im Raum.',
      duet: 'Zwei Stimmen wechseln sich ab und treffen sich im Refrain.',
      choir: 'Eine Stimme erzählt, und die ganze Straße singt den Refrain mit.',
      letter: 'Jemand liest einen Brief vor, und daraus wird ein Lied.',
      man: 'Ein Mann singt es, ganz schlicht, und sonst ist niemand im Raum.',
      woman: 'Eine Frau singt es, ganz schlicht, und sonst ist niemand im Raum.',
      children: 'Eine ganze Reihe Kinder singt, nicht immer im Takt.',
      nobody: 'Niemand singt, und die Musik hat den Raum für sich.',
      child: 'Ein Kind fängt an, ein Erwachsener macht weiter, und sie enden zusammen.',
      hummed: 'Jemand singt beim Abwaschen, fast nur für sich.',
    })[voice],
  heard: ({ theme, named, not, facts, wishes = [] }) => {
    // The facts count as one item, however many there are. `told` begins in lower case so that it
    // can stand in the middle of the list.
    const words = [...sungNames(named).map(yours), ...(facts.length > 0 ? [germanTalk.told] : [])]
    // `capital` is applied to the joined list, not to each word, because only the start of the
    // sentence needs it: "Deine Oma und deine Geschichte – das kommt alles hinein". The "das"
    // after the dash sums up one item or several, so the verb stays singular.
    const kept =
      words.length > 0
        ? `${capital(listed(words))} – das kommt alles hinein`
        : 'Diese Stimmung kommt hinein'
    // This part and the next bring their own leading comma, so an empty one leaves no trace in the
    // sentence.
    const mood = wishes.length > 0 ? ', und es klingt, wie du es dir wünschst' : ''
    // One pair of quotation marks encloses the whole list: ", ganz ohne „Bass oder Trompete“".
    const without = not.length > 0 ? `, ganz ohne „${listed(not, 'oder')}“` : ''
    // With no names, facts or wishes, and only "Bass" excluded, the opening is followed by "Diese
    // Stimmung kommt hinein, ganz ohne „Bass“; hier sind drei Arten, es zu singen."
    return `${textsIn('de').themes[theme].opening} ${kept}${mood}${without}; hier sind drei Arten, es zu singen.`
  },
  otherIdeas: [
    'Gut, dann gehen wir noch einmal außen herum. Drei andere Wege:',
    'Die waren es also nicht. Wie wäre es so?',
  ],
  // The dash again avoids a choice between singular and plural, which the English sentence has to
  // make by counting the names.
  heardMore: (named) =>
    named.length > 0
      ? `Gut, dass du das sagst: ${listed(named.map(yours))} – das gehört dazu. Dann könnte es so gehen:`
      : 'Gern. Zum Beispiel so:',
  // Only the place changes these questions; the people and the time in the same argument have no
  // influence. With "Hamburg" as the first place, the second one reads "Kann man noch mehr von
  // Hamburg hören?"
  ideaQuestions: ({ place }) => [
    'Könnten zwei Leute es zusammen singen?',
    place[0] ? `Kann man noch mehr von ${place[0]} hören?` : 'Darf es ein bisschen wärmer sein?',
    'Schreib es einfach, ich vertraue dir',
  ],
  askIdea: {
    prose: 'Sehr gern. Wer oder was geht dir heute durch den Kopf? Ein Satz genügt.',
    answers: [
      'Jemand, den ich vermisse',
      'Ein Ort, an dem ich glücklich war',
      'Meine Freunde und unser Unsinn',
    ],
  },
  whichIdea: 'Welche davon soll es sein? Oder sag „schreib es einfach“, dann wähle ich.',
  otherTitles: 'Dann vielleicht einer von diesen Titeln:',
  titles: ({ plan }) =>
    `Also „${plan.name}“, das gefällt mir auch. Jetzt braucht es noch einen Namen:`,
  titleNotes: [
    'Kam mit der Idee',
    'Lässt sich gut lang singen',
    'Macht neugierig',
    'Klein und leicht zu merken',
  ],
  chose: (title) => `Ich nehme den Titel „${title}“`,
  // The names form a short sentence of their own: "Hier ist „Hafen“. Darin: deine Oma. Lies es
  // einmal laut". The full stop after the optional part closes whichever sentence came last, so
  // that part must not end in one.
  draft: (title, named) =>
    `Hier ist „${title}“${named.length > 0 ? `. Darin: ${listed(named.map(yours))}` : ''}. Lies es einmal laut; wo du stolperst, bessere ich nach.`,
  told: 'deine Geschichte',
  draftQuestions: [
    'Mach es ein bisschen kürzer',
    'Einen anderen Refrain, bitte',
    'Geht es auch schneller?',
  ],
  changed: 'Erledigt, alles andere ist geblieben:',
  nothingToChange:
    'So ist es schon, deshalb blieb jede Zeile, wie sie war. Was soll ich mir noch ansehen?',
  whichPart:
    'Das soll genau stimmen. Welche Zeile, welches Wort oder welcher Teil, und was möchtest du lieber hören?',
  whichWords: (place) => `Gern. Was soll dort stehen, statt „${place}“?`,
  notFound: (words) => `„${words}“ steht nicht in diesem Text, dort blieb alles, wie es war.`,
  unclear: (wish) => `„${wish}“ habe ich nicht verstanden. Sagst du es noch einmal anders?`,
  // Any version other than 'first' is reported as one change taken back.
  restored: (title, version) =>
    version === 'first'
      ? `Hier ist „${title}“ wieder in der ersten Fassung.`
      : `Zurückgenommen: „${title}“ ist wieder wie vorher.`,
  nothingYet: 'Es gibt noch keinen Text, den ich ändern könnte.',
  nothingBefore: 'Das ist schon die erste Fassung, davor gab es keine.',
  singer: {
    chosen: (name) => `Gesungen wird mit deiner Stimme „${name}“.`,
    which: 'Gern, du hast mehr als eine Stimme. Welche soll singen?',
    none: 'Du hast hier noch keine eigene Stimme. Leg eine an, dann kann sie singen.',
    // Written for the user to say, hence "meiner", while `chosen` answers with "deiner".
    answer: (name) => `Mit meiner Stimme „${name}“`,
  },
  about: (title, length, sound) => `„${title}“ dauert etwa ${length} und klingt so: ${sound}.`,
  pleased:
    'Das freut mich. Bestätige den Text auf der Karte, dann werden dir zwei Fassungen gesungen.',
  afterSongs: 'Gern! Wenn an dem Lied noch etwas anders werden soll, sag es einfach.',
  consoled: 'Das klingt schwer, und es ist gut, dass du es hier sagst.',
  offSubject: 'Das weiß jemand anders besser, ich kenne mich nur mit Liedern aus.',
  explained:
    'Das war als Bild gemeint, nicht als Rätsel. Wenn es dich stört, sag mir die Zeile, dann suche ich eine schlichtere.',
  languages:
    'Ich schreibe auf Deutsch, Englisch, Chinesisch und Arabisch. Eine Zeile in einer anderen Sprache oder in Mundart nehme ich gern: Schick sie mir, dann kommt sie hinein.',
  goOn: (title) => `Machen wir mit „${title}“ weiter?`,
  askSource: 'Gern. Welches soll ich ändern? Wähle es hier aus, dann mache ich weiter.',
  sheetFirst: 'Füg die Datei mit „+“ hinzu, dann lese ich die Noten.',
  melody:
    'Schön, dann ist die Melodie schon deine. Ich lese die Noten; gleich gibt es zwei Melodien zum Anhören.',
  // Builds all three sentences and picks one by its kind, so the keys must match the values that
  // `Talk` allows for `what`.
  cover: (title, what) =>
    ({
      lyrics: `„${title}“ behält jedes Wort; neu ist, wer spielt und singt.`,
      style: `„${title}“ behält Melodie und jedes Wort; neu ist der Stil.`,
      inspiration: `Ich habe „${title}“ gehört und nehme die Stimmung mit, nicht die Worte.`,
    })[what],
  wordsStay:
    'Die Worte bleiben hier, wie sie sind. Ändern kann ich den Klang: Stil, Tempo und Instrumente.',
  ownWords:
    'Das sind deine eigenen Worte, daran rühre ich nicht. Hier sind drei Arten, sie zu singen.',
}
