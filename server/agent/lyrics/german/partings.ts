/** German texts about farewells, losses, quarrels and hard days. */
import type { Theme } from '../../types'
import type { ThemeTexts } from '../texts'

/**
 * Holds the German wording for six themes; each pairs an opening and four titles with one string
 * of stanzas, where a line reading verse, chorus or bridge starts the next stanza. Choruses begin
 * with {title}; verses carry slots such as {place|Hafen}, which give way to a word from the idea
 * or else leave the text after the bar. With the place Kiel and no name, the first verse reads "Du
 * schriebst nur Kiel groß" and "jemand lachte leise". Places stand as a label or a call, so no
 * preposition depends on them, and no slot ends a rhyming line. The satisfies check rejects
 * unknown themes but not absent ones.
 */
export const partings = {
  leaving: {
    opening: 'Einer packt, einer hält das Klebeband, und dazwischen steht dieses Lied.',
    titles: ['Ruf an, wenn du da bist', 'Salz und warmer Stein', 'Zwei Lieder weit', 'Nach Plan'],
    stanzas: `verse
      Du schriebst nur {place|Hafen} groß auf einen Zettel
      und klebtest ihn ans Licht,
      und {who|jemand} lachte leise in der Küche,
      vergessen hab ich’s nicht.
      verse
      Wir malten {time|Freitag} rot in den Kalender
      und ringsherum ein Haus,
      und „Brote schmieren“ stand auf deiner Liste,
      gleich unter „Lichter aus“.
      verse
      Die Straße winkt, und {who|jemand} winkt ihr wieder,
      der Bus kommt ganz nach Plan,
      und {time|morgen} steht mit offnen Armen draußen
      am Rand der Autobahn.
      verse
      Man sagt nur: {place|Hafen}, und es riecht nach Reise,
      nach Salz und warmem Stein,
      man sagt nur: Tschüss, und plötzlich ist die Lampe
      im Flur ein Stück zu klein.
      chorus
      {title}, lass die Tür nur angelehnt,
      du findest schon den Weg zurück,
      wer sich nach einer Küche sehnt,
      trägt in der Jacke noch ein Stück.
      chorus
      {title}, pack das Nötigste ein:
      den Schirm, den Schal, den schlechten Witz,
      wir werden hier dieselben sein
      und wärmen dir den alten Sitz.
      chorus
      {title}, wink, bis keiner mehr winkt,
      dann dreh dich um und wink noch mal,
      solang hier einer falsch für dich singt,
      ist jede Entfernung egal.
      bridge
      Wenn du dich verläufst, dann summe.
      Ich summe die nächste Zeile.
      bridge
      Ich habe die Kilometer gezählt.
      Dann habe ich Kaffee gekocht.`,
  },

  missing: {
    opening: 'Das tut mir leid, und ich schreibe es so, dass es ein wenig Gesellschaft leistet.',
    titles: [
      'Ein Teller zu viel',
      'Noch eine Prise mehr',
      'Deine Nummer',
      'Die Kiste steht im Flur',
    ],
    stanzas: `verse
      Den Stuhl, den {who|keiner} rückte,
      den lass ich, wie er steht,
      und {time|Sonntag} setzt sich leise
      und weiß nicht, wie es geht.
      verse
      Du schriebst auf Kisten: {place|Garten},
      die eine steht im Flur,
      wer stolpert, sagt den Namen
      und schimpft ganz leise nur.
      verse
      Das Salz, wie {who|jemand} sagte:
      noch eine Prise mehr,
      und {time|abends} deck ich Teller,
      und einer, der bleibt leer.
      verse
      Ich red noch mit dir, abends,
      vom Bus, vom Brot, vom Streit,
      und les ich „{place|Hafen}“, nick ich,
      als wärst du nicht so weit.
      chorus
      {title}, ich komm schon zurecht,
      ich weiß jetzt, wie man Knöpfe näht,
      den Kuchen krieg ich hin, zwar schlecht,
      und keiner ruft: Komm nicht zu spät.
      chorus
      {title}, und ich frag den Wind,
      der weiß auch nicht, wo du jetzt bist,
      die Blumen, die noch deine sind,
      die wissen, wann zu gießen ist.
      chorus
      {title}, wohn, solang du magst,
      in diesem Stuhl, in meinem Ohr,
      ich tu, als ob du etwas fragst,
      und les dir aus der Zeitung vor.
      bridge
      Sie sagen, die Zeit heilt das.
      Die Zeit hat dich nicht gekannt.
      bridge
      Ich hab noch deine Nummer.
      Ich weiß. Ich lass sie trotzdem drin.`,
  },

  petGone: {
    opening:
      'Das tut mir leid, da fehlt jemand, der nie ein Wort gesagt und trotzdem alles gewusst hat.',
    titles: ['Nur jeder Morgen', 'Ein letztes Haar', 'Sofort und laut', 'Noch einen Kreis'],
    stanzas: `verse
      Hier lag sonst {who|jemand}, warm wie frische Wäsche,
      jetzt liegt da nur das Licht,
      ich rufe noch aus Angewohnheit: {place|Garten}!
      Es raschelt wieder nicht.
      verse
      Der Napf steht da, ich hab ihn abgewaschen,
      wohin damit, wer weiß,
      und {time|Sonntag} geht im Flur auf leisen Pfoten
      und dreht noch einen Kreis.
      verse
      Um vier Uhr wollte {who|jemand} immer etwas,
      und zwar sofort und laut,
      ich steh mit leeren Händen in der Küche
      und hab nur kurz geschaut.
      verse
      Am Mantel hängt ein Haar, das lass ich hängen,
      das nehm ich einfach mit,
      der Fahrer fragt, wohin, ich sage: {place|Garten},
      und hör noch deinen Schritt.
      chorus
      {title}, und das Haus ist groß,
      viel größer, als es gestern war,
      mein Schoß ist wieder nur ein Schoß
      mit einem allerletzten Haar.
      chorus
      {title}, lauf, da ist kein Zaun,
      kein Tierarzt und kein Donnerschlag,
      nur Sonnenflecken, warm und braun,
      und Frühstück fast den ganzen Tag.
      chorus
      {title}, danke für den Krach
      um fünf, das Fell auf jedem Kleid,
      ich wär jetzt gern noch einmal wach
      und hätte für dich alle Zeit.
      bridge
      Man sagt: Es war doch nur ein Tier.
      Es war doch nur jeder Morgen.
      bridge
      Ich sag noch immer: Bin gleich wieder da.
      Das Sofa nickt.`,
  },

  apart: {
    opening:
      'Das ist schwer in Worte zu fassen, und du hast es gerade getan; ein Stück davon kann das Lied tragen.',
    titles: [
      'Sonntag ist ein Sofa',
      'Blick auf kalten Tee',
      'Da drüben ist noch Schnee',
      'Danke, die Spülmaschine läuft',
    ],
    stanzas: `verse
      Die Nachricht schrieb mir {who|jemand},
      sie passte auf die Hand,
      und {time|gestern} steht im Hausflur
      und lehnt sich an die Wand.
      verse
      Der Schlüssel in der Schale
      weiß selber nicht, wofür,
      am Schildchen steht noch: {place|Hafen},
      und nirgends eine Tür.
      verse
      Fragt {who|jemand}, sag ich: Danke,
      die Spülmaschine läuft,
      und {time|Sonntag} ist ein Sofa,
      auf dem sich Wäsche häuft.
      verse
      Mein Bett hat eine Grenze,
      da drüben ist noch Schnee,
      die Seite heißt jetzt {place|Ostsee},
      mit Blick auf kalten Tee.
      chorus
      {title}, nein, ich schreib nicht mehr,
      ich schreib und lösch es, Wort für Wort,
      das Bett ist breit, die Nachricht leer,
      die Zahnbürste ist auch schon fort.
      chorus
      {title}, und die Nachricht bleibt,
      zwei blaue Häkchen, sonst kein Ton,
      ich weiß nicht, wer dir heute schreibt,
      doch meine Kresse, die kommt schon.
      chorus
      {title}, leg den Schlüssel hin,
      ich leg die Hälfte Bett dazu,
      seit gestern weiß ich, wer ich bin:
      die Tasse links, der linke Schuh.
      bridge
      Ich hab dich aus dem Telefon gelöscht.
      Die Nummer kann ich auswendig.
      bridge
      Irgendwann lese ich deinen Namen
      und denke bloß: Da fehlt ein Komma.`,
  },

  sorry: {
    opening: 'Entschuldigen ist schwer, gesungen geht es manchmal ein kleines Stück leichter.',
    titles: [
      'Ich klingle noch mal',
      'Gestern, aber heile',
      'Suppe vor deiner Tür',
      'Kaltes Kleingeld',
    ],
    stanzas: `verse
      Ich weiß, dass {who|jemand} schweigt, und zwar mit Gründen,
      ich hab sie selbst gemacht,
      und {time|gestern} sitzt mir quer auf beiden Schultern
      und wiegt mehr als gedacht.
      verse
      Sagt einer: {place|Küche}, werd ich rot bis unten,
      da war ich wirklich dumm,
      ich dreh die Worte heut noch in der Tasche
      wie kaltes Kleingeld um.
      verse
      Ich hätte {time|gestern} gern noch einmal, heile,
      im Laden gab’s das nicht,
      jetzt bring ich Suppe mit, falls {who|jemand} aufmacht,
      ein Brot und mein Gesicht.
      verse
      Ich hab geübt, im Bus und vor dem Spiegel,
      es fing mit „aber“ an,
      das Aber warf ich unterwegs ins Wasser
      und hoffe, dass ich’s kann.
      chorus
      {title}, und es tut mir leid,
      ganz ohne Wenn, ganz ohne Falls,
      nimm dir zum Bösesein die Zeit,
      ich steh hier noch, mit Frosch im Hals.
      chorus
      {title}, das war meine Schuld,
      der Hund war’s nicht und nicht der Wind,
      ich bringe Kekse und Geduld
      und frage, wo die Scherben sind.
      chorus
      {title}, bitte verzeih,
      nicht gleich, erst wenn du wieder magst,
      ich komm auch morgen gern vorbei
      und höre zu, bis du was sagst.
      bridge
      Ich kann es nicht ungeschehen machen.
      Ich kann nur klingeln.
      bridge
      Du musst jetzt gar nichts sagen.
      Einer muss ja anfangen.`,
  },

  comfort: {
    opening: 'Das klingt nach einem schweren Tag, also setzt sich das Lied erst mal nur dazu.',
    titles: [
      'Halt dich am Henkel',
      'Im Liegen Auto fahren',
      'Stark sind die Regale',
      'Leg den Kopf hier hin',
    ],
    stanzas: `verse
      Wenn {who|jemand} heute gar nichts will als liegen,
      dann liegen wir zu zweit,
      und {time|morgen} darf sich auf die Treppe setzen,
      es hat ja auch noch Zeit.
      verse
      Dein Becher mit dem Sprung steht auf der Heizung,
      ich mach ihn voll mit Tee,
      du musst nicht reden, halt dich nur am Henkel,
      ich weiß schon, es tut weh.
      verse
      Die andern sagen: Kopf hoch! Und ich sage:
      Dann leg ihn eben hin,
      und {time|morgen} bringt ein Kissen und ein Hörbuch
      mit einem Räuber drin.
      verse
      Und sagt wer: {place|Schule}, hör ich einfach: Ostsee,
      mit Wind und Fisch und Brot,
      bis dahin fahren wir im Liegen Auto,
      die Ampel ist halt rot.
      chorus
      {title}, wein den Ärmel nass,
      ich hab noch einen zweiten hier,
      und wenn du magst, erzähl mir was,
      und wenn du nicht magst, schweigen wir.
      chorus
      {title}, heute ist halt schwer,
      das muss nicht gleich was Gutes sein,
      ich rück den Stuhl ein Stückchen her
      und schenk dir noch was Warmes ein.
      chorus
      {title}, atme, eins, dann zwei,
      mehr Plan ist heute gar nicht da,
      der Regen geht nicht gleich vorbei,
      doch ich bin mit dem Schirm schon nah.
      bridge
      Ob alles gut wird, weiß ich nicht.
      Aber es gibt gleich Grießbrei.
      bridge
      Du musst nicht stark sein.
      Stark sind die Regale.`,
  },
} satisfies Partial<Record<Theme, ThemeTexts>>
