/** German texts about journeys, work and its end, nights, courage, teams and home towns. */
import type { Theme } from '../../types'
import type { ThemeTexts } from '../texts'

/**
 * Supplies seven more German themes in the layout of partings.ts: four verses, three choruses and
 * two bridges each, with slots in the verses alone. A verse has at most one slot of a kind, and
 * filling starts afresh for each stanza, so with the names Anna and Ben every {who|…} here becomes
 * Anna. The fallback after the bar must fit its own sentence, hence "einer" in one hometown verse
 * and "jemand" in the other. Lines treat the who word as singular, and no slot opens a line, so
 * lower-case fallbacks such as "abends" read correctly.
 */
export const ways = {
  road: {
    opening: 'Ich hab das Fenster schon runtergekurbelt, denn dieses Lied will los.',
    titles: [
      'Der Kuchen ist angeschnallt',
      'Das Schaf hat uns gesehen',
      'Dritte Ausfahrt',
      'Kaffeefleck',
    ],
    stanzas: `verse
      Die Karte, sagte {who|jemand}, sei von gestern,
      das Navi gab schon Ruh,
      auf einem Laster stand mit Kreide: {place|Ostsee},
      wir hupten ihm gleich zu.
      verse
      Wir hatten {time|Sommer} auf dem Rücksitz liegen,
      den Kuchen angeschnallt,
      und jedes Lied im Radio war von früher,
      und keins davon war alt.
      verse
      Im Stau stieg {who|jemand} aus und tanzte Walzer,
      ein Lkw gab Takt,
      und {time|morgen} war noch gar nicht eingestiegen,
      geschweige denn gepackt.
      verse
      Von hinten ruft es: {place|Ostsee}! Und wir bremsen,
      es war dann nur ein Schaf,
      wir grüßten es, es kaute und sah rüber,
      sehr höflich und sehr brav.
      chorus
      {title}, und die Fenster weit,
      der Wind sitzt hinten und singt Bass,
      wir haben nichts, wir haben Zeit,
      und irgendwo wird einer nass.
      chorus
      {title}, links, dann wieder links,
      die Kuh da kennen wir doch schon,
      sie schaut so weise wie die Sphinx
      und summt mit uns den falschen Ton.
      chorus
      {title}, sind wir endlich da?
      Noch zweimal Rast und einmal Stau,
      das Ziel ist angeblich ganz nah
      und auf der Karte himmelblau.
      bridge
      Wer hat eigentlich den Schlüssel?
      Egal. Fahr weiter.
      bridge
      Auf der Karte ist ein Kaffeefleck.
      Da fahren wir als Nächstes hin.`,
  },

  work: {
    opening: 'Ich höre schon die Kaffeemaschine, und jemand schiebt den Stuhl zurück.',
    titles: ['Mahlzeit', 'Der Knopf für Milch', 'Gelber Zettel', 'Der Aufzug kennt uns'],
    stanzas: `verse
      Am Kaffeeautomaten stand schon {who|jemand},
      der Knopf für Milch war tot,
      auf meinem Namensschildchen stand nur: {place|Eingang},
      und ich war puterrot.
      verse
      Und {time|Montag} trug schon wieder Aktenordner,
      mir reichte schon ein Stift,
      der Aufzug kennt uns alle nur vom Seufzen
      und grüßt, wen er so trifft.
      verse
      Um zwölf rief {who|jemand} „Mahlzeit“ durch die Flure,
      da wurden alle wach,
      und {time|Freitag} saß schon drüben in der Sonne
      und winkte uns vom Dach.
      verse
      Ich hab die Stempeluhr zum Tee geladen,
      sie tickte, und sie trank,
      ich schrieb auf einen gelben Zettel: {place|Ostsee},
      der klebt seitdem am Schrank.
      chorus
      {title}, lass das Telefon,
      es klingelt auch ganz gut allein,
      der Himmel steht am Fenster schon
      und möchte gern gesehen sein.
      chorus
      {title}, und um fünf ist Schluss,
      dann hat der Kopf die Hände wieder,
      ich pfeife vor dem letzten Bus
      die allerunwichtigsten Lieder.
      chorus
      {title}, langsam, Schritt für Schritt,
      es steht kein Mensch hier mit der Uhr,
      nimm auch die kleinen Siege mit,
      den Stift, den Gruß, das Licht im Flur.
      bridge
      Im Protokoll steht: Es wurde gelacht.
      Sonst steht da nichts.
      bridge
      Ich habe heute etwas fertig gemacht.
      Dann hab ich es lange angesehen.`,
  },

  retirement: {
    opening: 'So viele Jahre, und zum Schluss ein Refrain statt einer Rede.',
    titles: [
      'Montag steht im Flur',
      'Wo der Schlüssel liegt',
      'Die Karte wird bunt',
      'Feierabend, ganz groß',
    ],
    stanzas: `verse
      Um sechs Uhr ruft der Wecker, {who|jemand} lächelt
      und dreht sich noch mal um,
      und {time|Montag} steht im Flur mit Aktentasche
      und weiß nicht mehr, warum.
      verse
      Im Spind hing immer eine Karte: {place|Ostsee},
      die Ecken schon ganz rund,
      die zieht jetzt um und hängt sich an den Kühlschrank
      und wird noch einmal bunt.
      verse
      Am letzten Tag packt {who|jemand} noch die Tasse
      in Zeitung ein, ganz sacht,
      und {time|Freitag} hält den Fahrstuhl an und zwinkert:
      Wer hätte das gedacht?
      verse
      Wer sagt uns jetzt, an welcher Tür man rüttelt
      und wo der Schlüssel liegt?
      Am schwarzen Brett hängt groß ein Zettel: {place|Garten},
      wo man dich jetzt noch kriegt.
      chorus
      {title}, wirf den Wecker nicht weg,
      stell ihn auf acht und lach ihn aus,
      die Zeit hat einen Kaffeefleck
      und geht heut nicht mehr aus dem Haus.
      chorus
      {title}, Dienstag ist jetzt frei,
      und Mittwoch hat noch nichts gesagt,
      der letzte Tag ging schnell vorbei,
      der erste hat noch nicht getagt.
      chorus
      {title}, und die Hände ruhn,
      sie wissen noch nicht recht, wohin,
      es gibt so viel an nichts zu tun,
      da steckt das halbe Leben drin.
      bridge
      Wir haben für ein Geschenk gesammelt.
      Es ist Zeit. Sie passt in kein Papier.
      bridge
      Du hast gesagt: Ruft an, wenn was ist.
      Es ist was. Komm zum Kaffee.`,
  },

  night: {
    opening: 'So still ist es nur mitten in der Nacht, deshalb lasse ich dem Lied viel Platz.',
    titles: [
      'Seewetterbericht',
      'Die zweite Stimme',
      'Im dritten Stock singt einer',
      'Auf Socken durch den Flur',
    ],
    stanzas: `verse
      Schläft {who|jemand} schon? Bei mir brennt noch die Lampe,
      das Radio ist leis,
      es liest den Wind vor, zwischendurch auch: {place|Hamburg},
      als ob es etwas weiß.
      verse
      Und {time|morgen} steht noch draußen an der Ampel,
      die schaltet nur für sich,
      im dritten Stock singt einer in der Dusche,
      die zweite Stimme ich.
      verse
      Liegt {who|jemand} auch noch wach, dann sind wir viele,
      die Decken bis ans Kinn,
      und {time|morgen} kommt auf Socken durch den Hausflur
      und setzt sich zu uns hin.
      verse
      Ein Taxi steht am Eck, der Funk sagt: {place|Hafen},
      der Bäcker hat schon Licht,
      die erste Amsel stimmt noch die Gitarre,
      die zweite traut sich nicht.
      chorus
      {title}, und die Straße ruht,
      es gibt auch Stunden ohne Zweck,
      die sind nicht schlecht, die sind nicht gut,
      du legst sie morgens wieder weg.
      chorus
      {title}, und ich bin noch wach,
      das Kissen hat nur heiße Seiten,
      der Mond geht barfuß übers Dach
      und will mit keinem drüber streiten.
      chorus
      {title}, unten wird es blau,
      ganz schmal, da, wo die Dächer sind,
      die Katze kennt den Weg genau,
      und hinterher geht nur der Wind.
      bridge
      Um drei ist jede Sorge groß.
      Um sieben passt sie in die Brotdose.
      bridge
      Nachts klingt der Kühlschrank wie ein Schiff.
      Ich weiß nicht, wohin wir fahren.`,
  },

  brave: {
    opening: 'Dazu gehört Mut, und noch ein bisschen mehr, um es zu singen.',
    titles: [
      'Das linke Knie ist abgereist',
      'Bretter für den Steg',
      'Die Füße hören nicht zu',
      'Fall halt um',
    ],
    stanzas: `verse
      Am Beckenrand rief {who|jemand}: Spring!
      Mein Bauch rief: Bitte nein,
      links auf der Hand stand Mut, rechts: {place|Ziel},
      dann ging es ganz allein.
      verse
      Ich übe {time|morgen} wochenlang
      im Spiegel, ohne Ton,
      das linke Knie ist abgereist,
      das rechte zittert schon.
      verse
      Und {who|jemand} sagte: Fall halt um,
      dann fällst du halt noch mal,
      und {time|heute} hielt die Tür mir auf
      zu einem großen Saal.
      verse
      Ich tippte „{place|Gipfel}“ ein, da stand
      im Telefon: Kein Weg,
      da nahm ich Bretter und ein Brot
      und baute einen Steg.
      chorus
      {title}, Schuhe zu, und los,
      der Rest ergibt sich unterwegs,
      die Knie sind weich, der Berg ist groß,
      und in der Tasche wohnt ein Keks.
      chorus
      {title}, zähl mal laut bis drei,
      bei zwei bin ich schon losgerannt,
      die Angst kommt mit, sie hat heut frei
      und nimmt mich freundlich bei der Hand.
      chorus
      {title}, und der Himmel guckt,
      die Luft ist auch nur Luft, na dann,
      der Mut hat sich noch kurz verschluckt,
      dann fängt er laut zu singen an.
      bridge
      Der Bauch hat Nein gesagt.
      Die Füße haben nicht zugehört.
      bridge
      Hinterher hab ich gefragt, wie hoch das war.
      Gut, dass ich erst hinterher gefragt hab.`,
  },

  team: {
    opening: 'Eine Truppe wie eure braucht eine Hymne, bei der auch der Letzte den Text kann.',
    titles: ['Vollzählig', 'Es wirkt wie Tanz', 'Da wolln wir hin', 'So lassen'],
    stanzas: `verse
      Aus dem Bus singt {who|jemand} wieder,
      vorne ist die Trommel drin,
      auf dem Schild steht falsch rum: {place|Hamburg},
      aber da, da wolln wir hin.
      verse
      Auch im Regen schon verloren,
      Pflaster drauf und Suppe rein,
      und schon steht da {time|Samstag}, trommelt,
      und wir stimmen wieder ein.
      verse
      Wenn mal {who|jemand} stolpert, stolpern
      alle mit, das wirkt wie Tanz,
      auf dem Zettel steht: So lassen,
      aber bitte noch mit Glanz.
      verse
      Auf den Hemden steht groß: {place|Halle},
      und gewaschen wird zu heiß,
      meins passt jetzt genau der Katze,
      und die riecht seitdem nach Schweiß.
      chorus
      {title}, wer verliert, der singt,
      und wer gewinnt, der singt halt auch,
      solang hier einer Kuchen bringt
      und jeder hat das Lied im Bauch.
      chorus
      {title}, leer bleibt das Regal,
      da passen unsre Schuhe rein,
      verloren? Ja. Doch kein Pokal
      kann so wie wir am Morgen schrein.
      chorus
      {title}, noch mal, und zwar laut,
      für den, der uns die Bank anwärmt,
      wer sich nicht in die Mitte traut,
      steht eben außenrum und lärmt.
      bridge
      Wir sind nicht die Besten.
      Wir sind nur vollzählig.
      bridge
      Es heißt, das Mitmachen zählt.
      Also zählen wir durch. Es fehlt keiner.`,
  },

  hometown: {
    opening: 'Über so einen Ort darf man schimpfen und singen, aber nur, wenn man von dort ist.',
    titles: ['Die alte Vorwahl', 'Beule im Schild', 'Da dreht der Bus um', 'Gesundheit, gegenüber'],
    stanzas: `verse
      Das Ortsschild hat noch immer eine Beule,
      da steht: {place|Willkommen}, krumm,
      und {who|jemand} winkt von drüben mit der Zeitung,
      da dreht der Bus gleich um.
      verse
      Am Kiosk liegt die Welt in dünnen Heften,
      die Brause schmeckt nach Blech,
      und {time|Samstag} holt sich eine Tüte Pommes
      und ist ein bisschen frech.
      verse
      Wenn {who|einer} niest, sagt gegenüber jemand:
      Gesundheit, und zwar laut,
      und {time|abends} wird die eine Ampel müde,
      weil keiner auf sie schaut.
      verse
      Ich war schon da, wo alle hin verreisen,
      es gab da Eis und Meer,
      doch fragt man mich im Halbschlaf, sag ich: {place|Marktplatz},
      da komm ich nämlich her.
      chorus
      {title}, alles noch am Fleck,
      der Baum, die Bank, das Trafohaus,
      ich war doch nur ganz kurz mal weg
      und kenn mich noch im Dunkeln aus.
      chorus
      {title}, schön bist du ja nicht,
      nicht so, wie man das Wort sonst meint,
      doch hast du abends so ein Licht,
      als ob die Sonne extra scheint.
      chorus
      {title}, jede Straße hier
      hat einmal meine Knie gekannt,
      am Bordstein klebt noch was von mir,
      mein Name steht an einer Wand.
      bridge
      Wer hier groß geworden ist, grüßt den Bus.
      Der Bus grüßt zurück.
      bridge
      Man kann wegziehen, so weit man will.
      Die Vorwahl kann man noch auswendig.`,
  },
} satisfies Partial<Record<Theme, ThemeTexts>>
