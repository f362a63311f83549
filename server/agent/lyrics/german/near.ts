/** German texts about those who are close: loves, families, friends, babies, animals, and whoever deserves thanks. */
import type { Theme } from '../../types'
import type { ThemeTexts } from '../texts'

export const near = {
  love: {
    opening: 'Liebe steht oft im Kleingedruckten, also fängt das Lied genau dort an.',
    titles: [
      'Das Regal ist schief',
      'Drei Kartoffeln',
      'Vier Ohren, alle rot',
      'Der Zug kam nicht',
    ],
    stanzas: `verse
      Der Zug kam nicht, und {who|jemand} teilte Kekse,
      die Anzeige blieb leer,
      auf meiner Karte stand zwar deutlich: {place|Hamburg},
      ich wollte nicht mehr sehr.
      verse
      Wir bauten {time|Sonntag} ein Regal zusammen,
      dann lehnte es an dir,
      zwei Schrauben blieben übrig, eine hast du,
      die andre hab ich hier.
      verse
      Im Schlaf sagt {who|jemand} manchmal: Drei Kartoffeln,
      und lächelt still dazu,
      und {time|morgen} wartet draußen auf der Matte
      und bindet sich den Schuh.
      verse
      Man sagt: {place|Paris}, und alle denken Großes,
      ich denke: Butterbrot,
      wir teilten eins auf einer kalten Mauer,
      vier Ohren, alle rot.
      chorus
      {title}, häng die Wäsche raus,
      dein Hemd hält meins am Ärmel fest,
      so sieht das wohl von außen aus,
      wenn man sich nicht mehr gehen lässt.
      chorus
      {title}, nimm das letzte Stück,
      ich tu, als hätt ich’s nicht gesehn,
      dann gibst du mir die Hälfte zurück,
      da muss ich kurz am Fenster stehn.
      chorus
      {title}, tanz ums Bügelbrett,
      der Besen ist das Publikum,
      wir singen unser Streitduett
      und drehen uns zum Frieden um.
      bridge
      Ich hab dich im Telefon unter „Notfall“.
      Du rufst an, wenn Milch fehlt.
      bridge
      Ich wollte dir etwas Schönes sagen.
      Da hast du die Spülmaschine umgeräumt.`,
  },

  home: {
    opening: 'Manche Menschen sind ein ganzes Zuhause, und dieses Lied lässt im Flur das Licht an.',
    titles: ['Zu Tisch', 'Die Suppe reicht für acht', 'Einer geht noch rein', 'Nach Augenmaß'],
    stanzas: `verse
      Im Flur pfiff {who|jemand}, und die Treppe wusste:
      Die Suppe reicht für acht,
      auf jedem Marmeladenglas stand: {place|Garten},
      und: Juni, selbst gemacht.
      verse
      Und {time|Sonntag} roch nach Seife und nach Braten,
      die Eckbank war zu klein,
      wir saßen Knie an Knie wie die Sardinen,
      und einer ging noch rein.
      verse
      Das Brot schnitt {who|Oma} immer vor der Schürze,
      das Messer auf sich zu,
      und {time|abends} lag die Sonne auf den Fliesen
      und einem linken Schuh.
      verse
      Ich wohn jetzt, wo die Züge anders heißen,
      die Wände sind noch frisch,
      doch sagt wer: {place|Garten}, riecht es nach Kartoffeln,
      und jemand ruft: Zu Tisch!
      chorus
      {title}, zieh die Schuhe aus,
      hier kennt der Boden jeden Schritt,
      wer klingelt, ist schon halb im Haus
      und bringt am besten Hunger mit.
      chorus
      {title}, und im Flur brennt Licht,
      bis auch der Letzte oben ist,
      und ein Rezept, das gibt es nicht,
      weil hier kein Mensch die Butter misst.
      chorus
      {title}, bleib noch auf ein Brot,
      der Ofen spinnt, die Uhr geht vor,
      die Marmelade ist noch rot,
      und einer brummt schon im Tenor.
      bridge
      Wo der Lichtschalter ist,
      weiß meine Hand noch im Schlaf.
      bridge
      Im Keller steht noch mein Schlitten.
      Er passt mir nicht mehr. Ich ihm auch nicht.`,
  },

  friends: {
    opening: 'So eine Freundschaft hat längst einen eigenen Refrain verdient.',
    titles: [
      'Unser bester Vorwand',
      'Halb vier am Klavier',
      'Wessen Fuß das ist',
      'Die Gläser unterm Arm',
    ],
    stanzas: `verse
      Zuerst kam {who|jemand} viel zu früh zur Türe
      mit Kuchen, schief und warm,
      man rief nur: {place|Küche}, und wir kamen alle,
      die Gläser unterm Arm.
      verse
      Wir nannten {time|Samstag} unsern besten Vorwand
      und blieben bis halb vier,
      es ging um die Kartoffeln und die Liebe
      und meistens ums Klavier.
      verse
      Wenn {who|jemand} lacht, dann wackeln alle Teller,
      der Nachbar lacht gleich mit,
      und {time|heute} trägt die allerbesten Schuhe
      und kommt nicht aus dem Tritt.
      verse
      Auf unserm Foto steht von Hand noch: {place|Ostsee},
      man sieht nur Wind und Haar,
      und keiner weiß mehr, wessen Fuß das links ist
      und wessen Zelt das war.
      chorus
      {title}, rück ein Stück heran,
      der Tisch ist klein, der Abend groß,
      wir fangen noch mal von vorne an
      und lassen heute keinen los.
      chorus
      {title}, sing es laut und schief,
      das Haus ist wach, das Haus ist alt,
      solange hier noch keiner schlief,
      wird auch der letzte Tee nicht kalt.
      chorus
      {title}, du hast noch mein Rad,
      ich hab dein Zelt und deine Uhr,
      zusammen sind wir fast ein Staat,
      die Hymne üben wir im Flur.
      bridge
      Du kennst meine schlimmste Frisur
      und hast das Foto nie gezeigt.
      bridge
      Wir haben nie gefragt, ob wir Freunde sind.
      Du hattest ja schon meinen Schlüssel.`,
  },

  little: {
    opening: 'So klein, und schon reicht es für ein ganzes Lied.',
    titles: ['Sechs Pfund Mehl', 'Das ist ein Zeh', 'Wind in der Dose', 'Vier Uhr früh'],
    stanzas: `verse
      Da liegt nun {who|jemand}, kaum zu sehn,
      so schwer wie sechs Pfund Mehl,
      und {time|heute} steht auf einem Bein
      und wartet auf Befehl.
      verse
      Du kennst die Post nicht und kein Salz,
      du weißt noch nichts von Schnee,
      ich trag dich rum: Das da heißt {place|Flur},
      und das da ist ein Zeh.
      verse
      Wenn {who|jemand} gähnt, dann gähnt der Bus
      und fährt ganz leise an,
      und {time|morgen} strickt an einem Hut,
      so gut man stricken kann.
      verse
      Ich heb dir eine Dose auf
      für später, wenn du gehst,
      da steht drauf: {place|Ostsee}, drin ist Sand
      und Wind, den du verstehst.
      chorus
      {title}, alles schläft, nur du
      erzählst der Lampe, wie du heißt,
      die Lampe hört dir höflich zu
      und fragt, wohin du morgen reist.
      chorus
      {title}, du hast keinen Zahn,
      kein Geld, kein Rad und keinen Hut,
      und jeder hier folgt deinem Plan
      und findet alles daran gut.
      chorus
      {title}, halt den Finger fest,
      mehr Arbeit hast du heute nicht,
      solang du uns nicht schlafen lässt,
      sehn wir dich noch bei Morgenlicht.
      bridge
      Wir haben drei Bücher über dich gelesen.
      Du kommst darin nicht vor.
      bridge
      Um vier Uhr früh ist die Welt sehr klein.
      Sie passt genau auf meinen Arm.`,
  },

  pet: {
    opening: 'So etwas erfindet man nicht, und brav muss das Lied auch nicht werden.',
    titles: ['Das Sofa haart', 'Wir wohnen zur Miete', 'Chef im Haus', 'Mitten auf der Schwelle'],
    stanzas: `verse
      Seit {who|jemand} da ist, wohnen wir
      zur Miete, und das Sofa haart,
      ruft einer: {place|Garten}! fliegt ein Tier
      durch alle Zimmer, volle Fahrt.
      verse
      Um fünf Uhr früh beginnt Gesang,
      der Napf spielt Schlagzeug auf dem Stein,
      ob {time|Sonntag} oder nicht, so lang,
      bis einer nachgibt. Ich. Allein.
      verse
      Der Käse lebte eben noch,
      ich hab mich nur kurz umgedreht,
      und {who|jemand} schaut ins Mauseloch
      so fromm, als wär es ein Gebet.
      verse
      Wer {place|Garten} sagt, macht Türen auf,
      dann wieder zu, dann auf, dann zu,
      und mittendrin, im schönsten Lauf,
      setzt du dich hin in aller Ruh.
      chorus
      {title}, du zahlst keinen Cent,
      doch dir gehört hier jedes Kissen,
      du kommst nicht, wenn man Namen nennt,
      und willst von keinem Unfug wissen.
      chorus
      {title}, ich war nur beim Müll,
      zwei Stufen runter, wieder rauf,
      du führst mit Trommeln und Gebrüll
      ein Heimkehrfest im Hausflur auf.
      chorus
      {title}, leg dich auf mein Knie,
      auf meinen Pulli, auf mein Buch,
      so ernst genommen wurd ich nie
      von irgendeinem Staatsbesuch.
      bridge
      Der Tierarzt sagt, du bist zu dick.
      Du hast den Tierarzt angesehen.
      bridge
      Die Decke ist für alle da.
      Du hast das anders verstanden.`,
  },

  lullaby: {
    opening: 'Pst, der Mond hat sich schon hingesetzt und wartet auf den ersten Ton.',
    titles: ['Leiser und leiser', 'Nur bis sieben', 'Bis morgen, Lärm', 'Alles schläft schon fast'],
    stanzas: `verse
      Schläft {who|jemand} schon? Die Lampe gähnt,
      die Schuhe stehn im Dunkeln,
      ich flüstre: {place|Garten}, und der Wind
      hört auf, im Baum zu munkeln.
      verse
      Und {time|morgen} liegt schon zugedeckt,
      die Nase unterm Kissen,
      der Mond hat alles abgesperrt,
      mehr muss die Nacht nicht wissen.
      verse
      Die Schafe zählen selber jetzt
      und kommen nur bis sieben,
      dann gähnt das Schaf, dann {who|jemand} auch,
      der Rest wird aufgeschrieben.
      verse
      Der letzte Bus schläft im Depot,
      die Brücke schläft im Stehen,
      auf einem Traumschild steht schon: {place|Meer},
      da kannst du barfuß gehen.
      chorus
      {title}, schlaf, der Tag ist aus,
      der Mond trägt seine Filzpantoffeln,
      er schlurft ganz leise um das Haus
      und träumt von warmen Bratkartoffeln.
      chorus
      {title}, mach die Augen klein,
      dann wird die Decke doppelt weich,
      der Traum kommt ganz von selbst herein,
      in Gummistiefeln, aus dem Teich.
      chorus
      {title}, still, die Uhr geht sacht,
      sie will ja auch mal schlafen gehn,
      ich sitz noch hier und halte Wacht,
      bis deine Zehen stille stehn.
      bridge
      Alles, was heute nicht fertig wurde,
      schläft jetzt auch.
      bridge
      Ich sing immer leiser.
      Das Ende hörst du schon nicht mehr.`,
  },

  thanks: {
    opening: 'Danke sagt man oft im Vorbeigehen, hier bleibt jemand dafür stehen.',
    titles: [
      'Wer die Leiter hält',
      'Pflaster auf dem Zeh',
      'Ganz ohne Tusch',
      'Es sah aus wie Zufall',
    ],
    stanzas: `verse
      Ganz ohne Tusch hat {who|jemand} mitgetragen
      und fragte nicht nach Lohn,
      und {time|heute} zieht vor solchen Leuten leise
      den Hut und sucht den Ton.
      verse
      Auf meiner Dankesliste steht auch: {place|Küche},
      der Stuhl, das Licht, der Tee,
      das Zuhörn, ohne auf die Uhr zu schauen,
      das Pflaster auf dem Zeh.
      verse
      Wenn {who|jemand} hilft, dann sieht es aus wie Zufall,
      die Ärmel hochgerollt,
      und {time|Freitag} glänzt, als hätten alle Pfützen
      es selber so gewollt.
      verse
      Ich wollte dir was Großes überreichen,
      doch ist mein Auto klein,
      drum schreib ich auf die Karte einfach: {place|Küche},
      da fällt’s uns wieder ein.
      chorus
      {title}, danke, das ist kurz,
      fünf Buchstaben für so viel Zeit,
      für jeden aufgefangnen Sturz
      und eine Jacke, wenn es schneit.
      chorus
      {title}, danke für das Licht,
      den Rat, das Brot, die halbe Nacht,
      du sagst, der Rede wert war’s nicht,
      da hab ich halt ein Lied gemacht.
      chorus
      {title}, danke, und zwar laut,
      so dass es auch der Nachbar hört,
      du hast hier so viel aufgebaut
      und nie gesagt, dass einer stört.
      bridge
      Ich hab versucht, es auszurechnen.
      Es kam Kuchen raus.
      bridge
      Manche halten Reden.
      Du hast die Leiter gehalten.`,
  },
} satisfies Partial<Record<Theme, ThemeTexts>>
