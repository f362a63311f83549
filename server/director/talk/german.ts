/*
 * Holds the director's side of the conversation in German, as one object that `talk.ts` looks up
 * under `de`. An entry is either a finished text or a function that sets the caller's values into
 * a template, so no state is kept between calls. Values arrive already worded, and many templates
 * put them after a colon, where a name like "deine Mutter" fits without a new case ending. Hours
 * and scene names are shared pieces: titles, shot descriptions and reports of changes are built
 * from them. Reports take two steps, since `change` words one wish as a clause and `changed` sets
 * a list of clauses into a sentence.
 */
import { listed as listedWith } from '../../agent/talk/english'
import { capital } from '../../agent/capital'
import type { DirectorTalk } from './talk'

/**
 * Binds the German conjunction once, so that `designs`, `shotFailed`, `noted` and `changed` all
 * join their lists the same way.
 */
const listed = (words: readonly string[]) => listedWith(words, 'und')

/**
 * Each phrase must read well after a comma ("Strand, bei Nacht"), straight after a place ("Strand
 * bei Nacht") and after "es spielt jetzt". That is why they are adverbial phrases in lower case
 * and not nouns.
 */
const hours = {
  dawn: 'im ersten Licht',
  day: 'bei Tag',
  dusk: 'in der Dämmerung',
  night: 'bei Nacht',
} as const

/**
 * The scene names are bare nouns without an article. They serve as place names too: `settled` in
 * `wishes.ts` takes one when the user's wish names no place, and `change` falls back to one as
 * well.
 */
export const german: DirectorTalk = {
  scenes: {
    hills: 'Hügel',
    dune: 'Wüste',
    peaks: 'Berge',
    tide: 'Strand',
    wave: 'Meer',
    lighthouse: 'Leuchtturm',
    boat: 'Boot',
    road: 'Landstraße',
    sunrays: 'Sonne',
    planet: 'Sternenhimmel',
    eclipse: 'Mond',
    house: 'Haus',
    roof: 'Dach',
    window: 'Fenster',
    lanterns: 'Laternen',
    umbrella: 'Regen',
    city: 'Stadt',
    train: 'Zug',
    candle: 'Kerze',
    cup: 'Küchentisch',
    tent: 'Wald',
    snow: 'Schnee',
    stairs: 'Treppe',
    arches: 'Torbogen',
    leaves: 'Garten',
    leaf: 'Herbstlaub',
    fruit: 'Obstgarten',
    thread: 'Faden',
    balloon: 'Ballon',
    kite: 'Drachen',
    plane: 'Flugzeug',
    cat: 'Katze',
    fish: 'Fische',
    radio: 'Radio',
    record: 'Plattenspieler',
    keys: 'Klavier',
    cactus: 'Kaktus',
  },
  hours,
  // Swaps only the stem, so the ending survives: "meine Mutter und mein Vater" becomes "deine
  // Mutter und dein Vater". The word boundary keeps "gemeinsam" intact, and the match is
  // case-sensitive, so a capitalised "Meine" passes unchanged.
  yours: (name) => name.replace(/\bmein/g, 'dein').replace(/\bunser/g, 'euer'),
  // German needs no added article here, so the name comes back as it is.
  sung: (name) => name,
  // Drops the leading word and puts no article in its place: "meine Mutter" becomes "Mutter". The
  // space in the pattern is needed so that a name which merely begins with "der" or "die" isn't
  // cut. Only one word at the very start goes, and forms such as "meinen" stay.
  plain: (name) => name.replace(/^(meine?|unsere?|der|die|das) /, ''),
  lead: 'Hauptfigur',
  asGiven: 'Wie auf deinem Bild',
  somebody: 'ein Mensch',
  nobody: 'das Licht',
  loudest: 'der lauteste Takt',
  // These marks must stay among those that `sungLines` in `wishes.ts` matches. `heedDirection`
  // removes quoted lyrics with that pattern before it looks for wishes, and with other marks a
  // sung "night" could change the film.
  quote: (line) => `„${line}“`,

  thinking: {
    idea: 'Ich höre mir deinen Teil des Lieds an …',
    reference: 'Ich sehe es mir Schnitt für Schnitt an …',
    picture: 'Ich sehe mir an, was du mir gegeben hast …',
    plan: 'Ich gehe den Plan durch …',
  },
  // `title('Strand', 'night')` gives "Strand, bei Nacht".
  title: (place, hour) => `${place}, ${hours[hour]}`,
  promises: {
    calm: [
      ({ who, line }) => `Nichts bewegt sich, nur ${who}, bis zu ${line}.`,
      ({ who, line }) => `Lange, stille Blicke: ${who}. Der längste gehört ${line}.`,
    ],
    steady: [
      ({ who, line }) => `Zeile für Zeile näher: ${who}, bis zu ${line}.`,
      ({ who, line }) => `Einmal rundherum, in der Mitte ${who}, und Stille bei ${line}.`,
    ],
    quick: [
      ({ who, line }) =>
        `Auf den Schlag geschnitten, lauter kurze Blicke: ${who}. Ruhe erst bei ${line}.`,
      ({ who, line }) => `Immer einen Schritt voraus: ${who}. Luft gibt es bei ${line}.`,
    ],
  },
  // The name goes through `capital` only where it opens the title; in the promise it follows a
  // colon and stays as given. The second and third pairs don't depend on `who`.
  remakes: (who) => [
    [`${capital(who)} spielt mit`, `Jeder Schnitt und jede Bewegung bleibt. Neu ist: ${who}.`],
    ['Ein neues Gesicht', 'Dieselben Bewegungen, und jemand, den noch keiner kennt.'],
    ['Niemand im Bild', 'Nur Formen und Farben bleiben, im Rhythmus des Originals.'],
  ],
  // Puts the parts in a fixed order: place and hour, camera movement, person, the user's picture.
  // For "Strand", `night`, `closer` and "deine Mutter" without a print, the result is "Strand bei
  // Nacht, immer näher, vorne deine Mutter".
  shot({ place, hour, move, who, hasPrint }) {
    // Left and right share their words, so the text doesn't reveal the direction. A new kind of
    // move needs an entry here, or the sentence would contain "undefined".
    const way = {
      closer: 'immer näher',
      away: 'immer weiter weg',
      left: 'im Vorbeigehen',
      right: 'im Vorbeigehen',
    }[move]
    // The optional parts bring their own comma, so a missing or empty `who` leaves no stray
    // punctuation behind.
    const front = who ? `, vorne ${who}` : ''
    return `${place} ${hours[hour]}, ${way}${front}${hasPrint ? ', dein Bild hängt darin' : ''}`
  },
  shotTitle: (number) => `Bild ${number}`,
  sameShot: (number, who) =>
    `Schnitt ${number} aus deinem Video, in Farbflächen${who ? `, vorne ${who}` : ''}`,

  told: (place, song) =>
    `${place} und „${song}“: Das sehe ich vor mir. Hier sind drei Arten, es zu drehen, und ich würde die erste nehmen.`,
  asked: (line) =>
    `${line} geht mir nicht aus dem Kopf. Hier sind drei Wege hinein, und ich würde den ersten nehmen.`,
  others: 'Verstehe. Ich bin noch einmal um das Lied herumgegangen, hier sind drei andere.',
  remake: (video) =>
    `Ich habe „${video}“ Schnitt für Schnitt angesehen, und die Schnitte können bleiben. Neu ist, wer darin vorkommt. Ich würde das erste nehmen.`,
  askWho: (title, who) =>
    `Dann „${title}“. Jetzt fehlt noch: ${who}. Zeig mir ein Foto, oder lass mich etwas entwerfen.`,
  // The offer to draw brings its own comma, so the sentence also closes properly without it.
  askFor: (name, canDraw) =>
    `Gute Idee: ${name}. Zeig mir ein Bild${canDraw ? ', oder lass mich eins zeichnen' : ''}.`,
  askAgain: 'Hast du ein Foto, oder soll ich etwas entwerfen?',
  askSong: 'Das würde ich gern drehen. Für welches Lied ist es?',
  song: 'Lied',
  seen: {
    face: 'Das Gesicht merkt man sich. Ich sehe es nur von vorn, also bleibt auch der Film dabei.',
    figure: 'Das hilft sehr. Ich sehe die ganze Figur, so bleibt sie in jedem Bild dieselbe.',
    thing: 'Das kommt in den Film, genau so, wie es ist.',
  },
  soundKept: 'Ich habe den Ton beim Film aufgehoben. Zu hören ist vorerst nur das Lied.',
  designs: (names) =>
    `So würde ich es zeichnen: ${listed(names)}. Wenn ein Wort nicht stimmt, ändere es jetzt, und das Bild zieht mit.`,
  drawing: 'Ich zeichne. Gib mir ein paar Sekunden.',
  drawingFailed: 'Ein Bild ist nichts geworden. Soll ich es noch einmal zeichnen?',
  review: 'Hier sind sie. Stimmen sie so für dich?',
  restored: (name) => `Das frühere Bild ist wieder da: ${name}. Bleibt es dabei?`,
  // Only a count of exactly 1 takes the singular; 0 would read "0 Bilder". `line` is inserted
  // without added quotes, whereas `told` and `confirm` put quotes around the song's name
  // themselves.
  shots: (count, place, line) =>
    `${count === 1 ? 'Ein Bild' : `${count} Bilder`}, geschnitten, wo das Lied Luft holt. Es beginnt so: ${place}. Am nächsten kommen wir bei ${line}.`,
  sameShots: (count) =>
    `${count === 1 ? 'Ein Bild' : `${count} Bilder`}, geschnitten genau wie in deinem Video.`,
  // `seconds` is printed exactly as passed, so any rounding has to happen in the caller.
  confirm: (seconds, music) =>
    `Das sind ${seconds} Sekunden, dazu „${music}“. Alles ist bereit. Soll ich drehen?`,
  filming: 'Und los! Du kannst die App schließen. Der Film ist hier, wenn du wiederkommst.',
  stillFilming: 'Ich drehe noch. Sobald er fertig ist, liegt der Film hier.',
  filmed: (music) =>
    `Hier ist er, geschnitten auf „${music}“. Mach den Ton lauter, bevor du startest.`,
  // The singular changes noun, verb and the closing words, hence two whole sentences. `[3]` gives
  // "Bild 3 ist nichts geworden", and any other length, even an empty list, takes the plural. The
  // numbers become strings because `listed` takes words.
  shotFailed: (numbers) =>
    numbers.length === 1
      ? `Bild ${numbers[0]} ist nichts geworden. Die anderen sind sicher, nur dieses muss ich noch einmal drehen.`
      : `Die Bilder ${listed(numbers.map(String))} sind nichts geworden. Die anderen sind sicher.`,
  assemblyFailed:
    'Alle Bilder sind da, nur zusammengefügt haben sie sich nicht. Versuch es noch einmal, neu drehen muss ich nichts.',
  unclear: 'Ich kann Ort, Licht, Tempo und die Menschen darin ändern.',
  kinds: {
    character: 'jemand, den du kennst',
    wardrobe: 'etwas zum Anziehen',
    object: 'etwas, das dir wichtig ist',
    scene: 'ein Ort, den du kennst',
    style: 'ein Bild mit der richtigen Stimmung',
  },
  edited: (name) => `Ich habe „${name}“ geändert.`,
  taken: 'Verstanden. So drehen wir es.',
  noted: (changes) => `Notiert für die nächste Fassung: ${listed(changes)}.`,
  moreOrFilm: 'Sag mir mehr, oder lass mich drehen.',
  beyondMe: (order) => `${order}: Das kann ich nicht.`,
  givenStays:
    'Was du mir gegeben hast, bleibt, wie es ist. Sag „Nimm das Foto raus“, dann zeichne ich.',
  outdated: 'Das gehörte zu einem früheren Plan. Inzwischen sind wir hier.',
  // Returns a clause without a capital or full stop, because `changed` sets it in the middle of
  // its sentence: "es spielt jetzt bei Nacht" follows "Erledigt: ". There is no default branch, so
  // a new kind of wish needs its own case, or the result would be undefined.
  change(wish) {
    switch (wish.kind) {
      case 'hour':
        return `es spielt jetzt ${hours[wish.hour]}`
      case 'slower':
        return 'jedes Bild bleibt länger'
      case 'faster':
        return 'die Schnitte kommen schneller'
      case 'people':
        // A named person wins over `isWanted`. The name is still in the user's words, so "meine
        // Mutter" must become "deine Mutter". Because of `this`, `change` has to be called on the
        // talk object and not as a detached function.
        if (wish.who) return `neu im Bild: ${this.yours(wish.who)}`
        return wish.isWanted ? 'es sind wieder Menschen im Bild' : 'niemand ist mehr im Bild'
      case 'place':
        // An empty name falls back to the scene's noun: `dune` without a name gives "der neue Ort:
        // Wüste".
        return `der neue Ort: ${wish.place.name || this.scenes[wish.place.scene]}`
      case 'without':
        return `ohne ${wish.place.name}`
      case 'with':
        // Needs no fallback for wishes that `fulfil` returns, since `settled` has filled in an
        // empty name by then.
        return `neu im Film: ${wish.place.name}`
      case 'elsewhere':
        // `fulfil` doesn't return this kind: `settled` turns it into a `place` wish if it finds
        // another place, and otherwise the wish changes nothing.
        return ''
      case 'look':
        // `settled` sets `who` from the film's lead, so the wish should have passed through it
        // before it is worded here.
        return `neu im Aussehen: ${wish.who}`
      case 'photo':
        return 'dein Bild ist nicht mehr im Film'
      case 'drop':
        return 'dieses Bild ist weg'
    }
  },
  changed: (changes) => `Erledigt: ${listed(changes)}. Alles andere bleibt, wie es war.`,
  sameAgain: 'Das ist schon so, also habe ich nichts angefasst.',
  cutsStay:
    'Orte, Licht und Schnitte bleiben wie in deinem Video. Ich kann ändern, wer vorne steht, oder alle weglassen.',
  pleased: 'Das freut mich sehr.',
  offSubject: 'Ich verstehe nur etwas von Filmen, das muss dir jemand anders beantworten.',
  question: {
    sources: 'Was siehst du zuerst, wenn du das Lied hörst?',
    directions: 'Welches der drei kommt dem am nächsten?',
    designs: 'Soll ich das so zeichnen?',
    review: 'Stimmen die Bilder so für dich?',
    shots: 'Drehen wir es in dieser Reihenfolge?',
    confirm: 'Soll ich anfangen zu drehen?',
    done: 'Was würdest du an dem Film ändern?',
  },

  buttons: {
    take: (title) => [`„${title}“ nehmen`, `Nehmen wir „${title}“.`],
    others: ['Andere Ideen', 'Zeig mir andere Ideen.'],
    design: (name) => ['Entwirf es für mich', `Entwirf für mich: ${name}. Zeig es mir zuerst.`],
    upload: ['Foto hochladen', 'Ich gebe dir ein Foto.'],
    choose: ['Aus der Bibliothek wählen', 'Ich nehme etwas, das ich schon habe.'],
    skip: ['Vorerst überspringen', 'Lass das weg und mach weiter.'],
    goOn: ['Weiter', 'Mach damit weiter.'],
    draw: ['Zeichnen', 'Ja, zeichne das.'],
    approveDesigns: ['So stimmt es', 'So stimmt es. Zeig mir die Bilder.'],
    redraw: ['Neu zeichnen', 'Zeichne sie anders.'],
    approveShots: ['So drehen', 'Ja, so drehen wir es.'],
    slower: ['Ruhigere Bilder', 'Langsamer, bitte.'],
    atNight: ['Bei Nacht', 'Bei Nacht, bitte.'],
    film: ['Film drehen', 'Dreh den Film.'],
    nextVersion: ['Nächste Fassung drehen', 'Dreh die nächste Fassung mit meinen Änderungen.'],
  },
  fields: {
    name: 'Name',
    title: 'Titel',
    idea: 'Idee',
    look: 'Wie es aussieht',
    picture: 'Was wir sehen',
  },
}
