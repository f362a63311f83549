/** German texts about days that are celebrated. */
import type { Theme } from '../../types'
import type { ThemeTexts } from '../texts'

export const days = {
  birthday: {
    opening: 'Geburtstag ist der einzige Tag, an dem alle mit Absicht schief singen dürfen.',
    titles: [
      'Krone bis um zehn',
      'Ein Schal für zwei Giraffen',
      'Hoch und schief',
      'Öfter besungen',
    ],
    stanzas: `verse
      Da kommt ja {who|jemand} endlich aus den Federn,
      die Kerzen warten schon,
      und {time|heute} trägt ein Hemd mit frischen Falten
      und übt den ersten Ton.
      verse
      Es kam ein Päckchen, und drauf stand nur: {place|Hamburg},
      mit Schleife, dick und krumm,
      darin ein Schal, der reicht für zwei Giraffen
      und einmal außen rum.
      verse
      Wenn {who|jemand} pustet, wackelt die Gardine,
      das Licht duckt sich und geht,
      und {time|heute} zählt noch einmal alle Jahre
      und sieht, wie gut’s dir steht.
      verse
      Auf deiner Krone steht mit Filzstift: {place|Küche},
      dort gilt sie bis um zehn,
      da darfst du nur regieren und nicht spülen,
      und alle müssen stehn.
      chorus
      {title}, puste, und das Licht
      geht aus und in dir wieder an,
      den Wunsch verraten wir hier nicht,
      auch wenn ihn jeder raten kann.
      chorus
      {title}, noch ein Jahr ist da,
      noch ganz zerknittert vom Papier,
      wir singen schief, wir singen nah,
      und jeder falsche Ton gilt dir.
      chorus
      {title}, Kuchen vor dem Brot,
      Geburtstag gilt ab sieben Uhr,
      die Nasenspitze kerzenrot
      und Krümel bis hinaus zum Flur.
      bridge
      Man wird nicht älter.
      Man wird nur öfter besungen.
      bridge
      Wir haben heimlich geübt.
      Man hört es nicht.`,
  },

  wedding: {
    opening: 'Da sagen zwei Ja, und ich suche schon mal ein Taschentuch und einen Refrain.',
    titles: [
      'Zum ersten Mal getraut',
      'Blechdosen in Dur',
      'Socken ohne Paar',
      'Der dritte Zettel',
    ],
    stanzas: `verse
      Sagt {who|jemand} Ja, dann klatschen selbst die Tauben,
      der Opa schnäuzt sich laut,
      und {time|heute} hat sich in den guten Schuhen
      zum ersten Mal getraut.
      verse
      Am Auto hängt ein Schild mit Kreide: {place|Hamburg},
      die Dosen scheppern Dur,
      und zwei, die immer pünktlich waren, haben
      auf einmal keine Uhr.
      verse
      Und {who|jemand} hält die Rede auf drei Zetteln,
      der zweite ist nicht da,
      es geht vom ersten Zahn direkt bis {time|heute},
      und alle rufen: Ja!
      verse
      Es wird auch Tage geben mit viel Abwasch
      und Socken ohne Paar,
      dann sagt nur einer leise: {place|Hafen}, weißt du,
      und es ist, wie es war.
      chorus
      {title}, und das Ja ist klein,
      zwei Zeichen mit viel Platz darin,
      es passt in jede Tasche rein
      und wächst dort weiter vor sich hin.
      chorus
      {title}, und es regnet Reis
      ins Haar, ins Glas, ins Knopfloch auch,
      die Torte schwitzt, der Tanz wird heiß,
      den Brautstrauß fängt ein Haselstrauch.
      chorus
      {title}, tanzt, bis einer hinkt,
      die Schuhe stehn schon längst im Gras,
      und wenn der letzte Gast dann winkt,
      klingt noch im Schrank das gute Glas.
      bridge
      Wer hätte das gedacht?
      Alle. Von Anfang an.
      bridge
      Man verspricht sich viel an so einem Tag.
      Zum Beispiel: nie mehr allein abwaschen.`,
  },

  anniversary: {
    opening: 'So lange zu zweit, das ist schon ein Duett, man muss es nur noch aufschreiben.',
    titles: [
      'Zwei Hüte und viel Wind',
      'Ein halber Satz',
      'Wer hat zuerst gewinkt',
      'Der Kringel im Kalender',
    ],
    stanzas: `verse
      Den Kaffee kocht am Morgen immer {who|einer},
      so stark, dass er fast geht,
      und {time|heute} hat den Kringel im Kalender,
      der jedes Jahr dort steht.
      verse
      Ein Foto, unscharf, drunter steht noch: {place|Ostsee},
      zwei Hüte und viel Wind,
      man sieht nicht, wer da wen am Ärmel festhält,
      nur, dass es zweie sind.
      verse
      Beim Einparken weiß {who|einer} alles besser,
      der andre parkt dann ein,
      und {time|abends} wird die Decke neu verhandelt,
      für zwei ist sie zu klein.
      verse
      Man braucht inzwischen kaum noch ganze Sätze,
      ein halber reicht schon weit,
      sagt einer: {place|Ostsee}, holt der andre Jacken
      und ist schon fast bereit.
      chorus
      {title}, und die Jahre gehn
      zu zweit im Mantel um das Haus,
      man hat sich oft genug gesehn
      und sucht sich trotzdem wieder aus.
      chorus
      {title}, Silber, Gold und Blech,
      der Hochzeitstag poliert sie blank,
      ein bisschen Glück, ein bisschen Pech
      und viel Geschirr mit Sprung im Schrank.
      chorus
      {title}, dreh die Platte um,
      die zweite Seite knistert mehr,
      der Tanz ist kurz, der Schritt ist krumm,
      doch keiner gibt den andern her.
      bridge
      Man gewöhnt sich an fast alles.
      Nicht an den Schlüssel in der Tür.
      bridge
      Wer damals zuerst gewinkt hat,
      ist bis heute nicht geklärt.`,
  },

  graduation: {
    opening: 'Bestanden ist bestanden, und jetzt darf endlich auch gesungen werden.',
    titles: [
      'Lern doch was',
      'Schlaf auf Seite vier',
      'Der Hut aus Pappe',
      'Das meiste davon stimmt',
    ],
    stanzas: `verse
      Die Prüfung ist vorbei, und {who|jemand} schläft jetzt
      auf Büchern, Seite vier,
      und {time|heute} kommt mit einem Hut aus Pappe
      und einem Stück Papier.
      verse
      Am Spiegel klebt ein Zettel: Danach {place|Ostsee}!
      Den gibt’s schon fast ein Jahr,
      die Schrift ist schief, die Hände waren tintig,
      und Danach wird jetzt wahr.
      verse
      Was {who|einer} alles weiß, passt in kein Zimmer,
      das meiste davon stimmt,
      und {time|morgen} steht am Tor und hält die Tasche,
      bis einer sie sich nimmt.
      verse
      Der Platz am Fenster wird uns nicht vergessen,
      er kennt uns, müd und blass,
      am Tisch steht eingeritzt noch immer: {place|Hafen},
      und drunter: Lern doch was.
      chorus
      {title}, wirf den Hut aufs Dach,
      er kommt schon irgendwann zurück,
      die Prüfung schläft, und du bist wach,
      der Kuchen reicht, nimm noch ein Stück.
      chorus
      {title}, keiner fragt mehr ab,
      die Formeln dürfen schlafen gehn,
      es war mal gut, es war mal knapp,
      und jetzt darf man die Sonne sehn.
      chorus
      {title}, dreh dich noch mal um,
      da sitzt du noch, am ersten Tag,
      der Rucksack groß, die Haltung krumm,
      und weißt nicht, was noch kommen mag.
      bridge
      Gefragt war: Was haben Sie hier gelernt?
      Ich hätte sagen sollen: euch.
      bridge
      Falls einer fragt: Ich weiß das alles noch.
      Aber fragt bitte bald.`,
  },

  party: {
    opening: 'Dann fehlt nur noch jemand, der das Licht ausmacht und die Kerzen an.',
    titles: [
      'Licht vom Kühlschrank',
      'Es sollte klein sein',
      'Schleife drum',
      'Quer durch Bad und Flur',
    ],
    stanzas: `verse
      Es sollte klein sein, sagte {who|jemand} gestern,
      fünf Stühle und ein Hund,
      jetzt klebt am Haus ein Pfeil, darauf steht: {place|Garten},
      und langsam wird es bunt.
      verse
      Wir banden {time|heute} eine große Schleife,
      die Sicherung flog raus,
      da tanzten wir im Licht vom Kühlschrank weiter
      und durch das ganze Haus.
      verse
      Vorn tanzt jetzt {who|jemand}, und die Polonaise
      geht quer durch Bad und Flur,
      und {time|morgen} hält sich hinten an den Schultern
      und fragt nicht nach der Uhr.
      verse
      Auf einer Torte steht in Guss nur: {place|Garten},
      weil sonst kein Platz mehr war,
      wir essen sie von außen in die Mitte
      und krümeln uns ins Haar.
      chorus
      {title}, noch ein kleiner Tanz,
      der Teppich rutscht, die Lampe schwingt,
      wir können’s nicht, und können’s ganz,
      solange irgendeiner singt.
      chorus
      {title}, alle Stühle raus,
      wer sitzen will, der sitzt im Gras,
      die Nacht ist lang, der Saft geht aus,
      und jeder trinkt aus jedem Glas.
      chorus
      {title}, Konfetti im Haar,
      im Schuh, im Tee, im nächsten Mai,
      und wer heut nicht zu finden war,
      der war ganz sicher auch dabei.
      bridge
      Morgen spülen wir die Gläser.
      Morgen ist weit weg von hier.
      bridge
      Die Nachbarn haben geklopft.
      Jetzt stehen sie am Buffet.`,
  },

  feast: {
    opening: 'Ein Fest ist erst eins, wenn auch die singen, die sonst nie singen.',
    titles: [
      'Der Topf tanzt mit',
      'Die Reste bis Donnerstag',
      'Seit drei Tagen',
      'Schüsseln wie Pokale',
    ],
    stanzas: `verse
      Seit drei Tagen riecht’s durch Wände,
      keiner liegt mehr still im Bett,
      jetzt kommt {who|jemand} mit den Töpfen,
      dann ist {time|heute} auch komplett.
      verse
      Alle Türen sagen: {place|Garten},
      und der Duft geht schon voraus,
      Kinder tragen Suppenschüsseln
      wie Pokale um das Haus.
      verse
      Erst tanzt {who|jemand}, dann die Treppe,
      dann tanzt auch der Suppentopf,
      und am Fenster steht schon {time|morgen}
      und bewegt im Takt den Kopf.
      verse
      Mitten auf dem Tisch rauscht {place|Hamburg},
      jemand hat’s am Telefon,
      und wir halten’s an die Schüssel,
      denn man hört die Klöße schon.
      chorus
      {title}, alle Lampen an,
      die Schüssel geht von Hand zu Hand,
      wer heut nicht weiß, wohin er kann,
      der kriegt den Platz gleich an der Wand.
      chorus
      {title}, iss noch was, nimm mit,
      der Deckel geht sonst nicht mehr zu,
      der Nachbar tanzt im Wechselschritt
      und trägt dabei nur einen Schuh.
      chorus
      {title}, keiner geht nach Haus,
      wer geht, kommt gleich noch mal zurück,
      man zieht am Tor den Mantel aus
      und isst im Stehen noch ein Stück.
      bridge
      Die Reste reichen bis Donnerstag.
      Das ist der Sinn der Sache.
      bridge
      Morgen erzählen wir’s denen, die dabei waren.
      Die hören am liebsten zu.`,
  },
} satisfies Partial<Record<Theme, ThemeTexts>>
