/** German texts that fit every theme. */
import type { CommonTexts } from '../texts'

/**
 * Supplies German lines for songs of any theme, sorted by mood or by a light or heavy tone. Each
 * line reads as whole German with the word behind the bar, as in {who|jemand}, but {about} and the
 * slots in the titles have no such word and need a value. Closings start with a small "und", so
 * they carry on a sentence that must come before them. The pronoun patterns check for letters on
 * both sides, so "euer" isn't found in "Feuer" nor "ich" in "nicht", and without a "g" flag they
 * keep no position between tests.
 */
export const common: CommonTexts = {
  moods: {
    sad: [
      ['Ich behielt den ganzen Abend den Mantel an.', 'Ich dachte: Wer sich setzt, der weint.'],
      ['Manche Türen schließt man so leise,', 'dass keiner hört, wie man geht.'],
    ],
    happy: [
      ['Die Sonne kam, ohne zu klopfen.', 'Wir gaben ihr einen Stuhl.'],
      ['Und dann hat jemand das Fenster aufgemacht.', 'Der Vorhang hat als Erster gelacht.'],
    ],
    warm: [
      ['Der Becher ist zu heiß zum Halten.', 'Also halten wir ihn zu zweit.'],
      ['Jemand hat die Handschuhe vorgewärmt.', 'Keiner will es gewesen sein.'],
    ],
    funny: [
      ['An dieser Stelle war ein Reim geplant.', 'Der Reim steht noch im Stau.'],
      ['Ich bitte kurz um etwas Ernst.', 'Danke, das reicht.'],
    ],
    calm: [
      ['Es muss jetzt nichts passieren.', 'Das Wasser steht im Glas und sieht uns an.'],
      ['Eine Minute ohne Plan.', 'Man hört die Uhr, und sie hat Zeit.'],
    ],
    wild: [
      [
        'Macht die Fenster auf, ich singe das jetzt laut,',
        'und wenn die Straße bellt, dann bellt sie!',
      ],
      ['Einmal alles, was im Hals sitzt,', 'einmal raus, mit Anlauf, bis zum Wald!'],
    ],
    tender: [
      ['Ich sag es so leise,', 'dass es dir nur den Ärmel glattstreicht.'],
      ['Manche Namen sagt man vorsichtig,', 'wie man ein Ei in den Karton legt.'],
    ],
    hopeful: [
      ['Unter dem Laub ist schon etwas Grünes.', 'Ich hab nicht gezogen. Nur geguckt.'],
      ['Morgen ist noch leer.', 'Da passt einiges rein.'],
    ],
    serious: [
      ['Das ist kein Spaß, auch wenn ich dabei summe.', 'Ich meine jedes Wort.'],
      ['Ich hab den Satz drei Tage getragen.', 'Jetzt leg ich ihn hin.'],
    ],
  },
  closings: {
    light: [
      ['und ich würde nichts daran ändern,', 'für nichts auf der Welt.'],
      ['und wer das nicht glaubt, der soll kommen,', 'es ist noch ein Stuhl frei.'],
      ['und genau so gehört das ins Lied,', 'in Großbuchstaben.'],
      ['und das steht so in keinem Lexikon,', 'da fehlt eine Seite.'],
      ['und fragt man mich, was anders sein soll,', 'dann fällt mir nichts ein.'],
    ],
    heavy: [
      ['und das trag ich mit mir herum,', 'es passt in keinen Schrank.'],
      ['und daran denk ich, wenn der Bus hält', 'und ich nicht aussteige.'],
      ['und das erzähl ich nachts der Zimmerdecke,', 'die kennt es schon auswendig.'],
      ['und wenn du fragst, woran ich grade denke,', 'dann meistens daran.'],
    ],
  },
  // The words for {about} are mostly an object, as in "über den alten Hafen", so a verb that takes one stands before them.
  subjects: {
    light: [
      [
        'Und eins muss ich besingen: {about},',
        'das stand in keinem Blatt,',
        'das wird mit jedem Mal Erzählen länger,',
        'und keiner hat es satt.',
      ],
      [
        'Was ich nicht tauschen würde: {about},',
        'das steht in keinem Buch,',
        'das wickle ich zum Schlafen ein, ganz locker,',
        'in frisch gewaschnes Tuch.',
      ],
      [
        'Auf eine Insel nähm ich: {about},',
        'ein Messer und ein Boot,',
        'das Boot, das würd ich gern dafür verleihen',
        'und höchstens noch das Brot.',
      ],
      [
        'Käm hier ein Fernsehteam, ich zeigte: {about},',
        'in Farbe und mit Ton,',
        'sie drehten gleich drei Teile für den Sonntag',
        'und weinten alle schon.',
      ],
    ],
    heavy: [
      [
        'Und eins geb ich nicht her: {about},',
        'das hat hier seinen Platz,',
        'und fragt mich einer, was mir durch den Kopf geht,',
        'dann fehlt mir noch der Satz.',
      ],
      [
        'Ich denke oft an eins: {about},',
        'meist abends gegen zehn,',
        'dann stell ich meine Tasse auf das Fenster',
        'und lass die Uhr mal gehn.',
      ],
      [
        'Ganz leise sag ich vor mich hin: {about},',
        'das tut mir weh und gut,',
        'ich halt es wie ein Glas, das einen Sprung hat,',
        'so, wie man das dann tut.',
      ],
    ],
  },
  views: [
    [
      'Jetzt redet {who|jemand} selbst: Ich hab’s gesehen,',
      'ich war ja schließlich da,',
      'ihr singt mich schöner, als ich je gewesen,',
      'doch manches stimmt beinah.',
    ],
    [
      'Moment, sagt {who|jemand}, lass mich das erzählen,',
      'du lässt die Hälfte aus,',
      'ich hab ja auch zwei Augen und zwei Ohren',
      'und hier im Lied ein Haus.',
    ],
    [
      'Hier unterschreibt jetzt {who|jemand}: Stimmt so, alles,',
      'bis auf die Kleinigkeit,',
      'dass ich noch so viel mehr zu sagen hätte,',
      'nur war dafür nie Zeit.',
    ],
  ],
  letters: [
    [
      'Hör zu, {who|du}, ich red nicht mehr drumrum,',
      'ich sag’s dir ins Gesicht:',
      'Das halbe Lied dreht sich um dich herum,',
      'und du, du merkst es nicht.',
    ],
    [
      'Hör zu, {who|du weißt schon}, das ist nur für dich, ja,',
      'kein Brief, kein Telefon,',
      'ich hab es dir ins Lied hineingeschrieben,',
      'den Rest, den weißt du schon.',
    ],
  ],
  mentions: ['und mittendrin, wie immer: {about}', 'und wieder ist dabei: {about}'],
  pronouns: {
    I: /(?<!\p{L})(?:ich|mich|mir|mein(?:e[mnrs]?)?)(?!\p{L})/iu,
    you: /(?<!\p{L})(?:du|dich|dir|dein(?:e[mnrs]?)?|euch|euer|eure[mnrs]?)(?!\p{L})/iu,
  },
  company: [
    'Wer noch in dieses Lied gehört: {more|die andern},',
    'rückt etwas näher ran,',
    'und gleich daneben, selbstverständlich: {more|alle},',
    'so gut man rücken kann.',
  ],
  endings: [
    ['Das war das Lied.', 'Lass das Licht noch an.'],
    ['Mehr sag ich nicht.', 'Den Rest weißt du.'],
    ['Und wenn es still ist,', 'dann summt es noch.'],
    ['Bis hierher ging der Text.', 'Ab hier geht es ohne.'],
  ],
  // Pictures without a verb, so that they fit between sentences about any time.
  lines: [
    'Licht auf der Treppe, Licht im Flur',
    'Regen am Fenster, Brot auf dem Tisch',
    'Wind in den Jacken, Wind im Haar',
    'Kreide am Ärmel, Sand im Schuh',
    'Tee auf der Fensterbank, noch warm',
    'Stühle, ein Tisch und noch ein Stuhl',
    'Wolken, die nicht in Eile sind',
    'Tauben auf jedem zweiten Dach',
    'Schritte im Hausflur, dann ein Lied',
    'Sonne auf einem Küchenstuhl',
    'Äpfel im Korb und einer im Gras',
    'Züge, ganz fern, wie aus Papier',
    'Staub in der Luft, der langsam tanzt',
    'Türen, die man am Klang erkennt',
    'Hände, die nach Orangen riechen',
    'Fenster, in denen noch Lampen stehn',
  ],
  titles: [
    'Und dann kam {who}',
    'Wenn {who} lacht',
    'Nur {who} weiß, warum',
    'Ich sage nur {place}',
    'Einmal {place} und zurück',
    'Das Wort {place}',
    'So klingt {place}',
    'Ein Stück {time}',
    'Ausgerechnet {time}',
    'Im Kalender steht {time}',
  ],
}
