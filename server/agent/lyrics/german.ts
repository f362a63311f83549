/** German stanzas. Words of the idea only stand where a noun needs no article. See `book.ts`. */
export const german = {
  road: `verse
    Du schriebst {place|Hafen} groß auf einen Zettel
    und klebtest ihn ans Licht,
    und {who|jemand} lachte leise in der Küche,
    vergessen hab ich’s nicht.
    verse
    Wir malten {time|Freitag} rot in den Kalender
    und ringsherum ein Haus,
    und {thing|Butterbrot} stand oben auf der Liste,
    gleich unter „Lichter aus“.
    verse
    Die Straße winkte, {who|jemand} winkte wieder,
    der Bus fuhr einfach an,
    und {time|morgen} stand mit weit geöffneten Armen
    am Rand der Autobahn.
    verse
    Man sagt nur {place|Hafen}, und es riecht nach Ferien,
    nach Salz und warmem Stein,
    man sagt nur {thing|Butterbrot}, und schon wird wieder
    die große Welt ganz klein.
    chorus
    {title}, lass die Tür nur angelehnt,
    ich finde schon den Weg zurück,
    wer sich nach einer Küche sehnt,
    trägt in der Jacke noch ein Stück.
    chorus
    {title}, und die Fenster weit,
    der Wind sitzt hinten und singt mit,
    wir haben nichts, wir haben Zeit,
    und hinter jedem Berg noch einen Schritt.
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

  home: `verse
    Zuerst kam {who|jemand} viel zu früh zur Türe
    mit Kuchen, schief und warm,
    man rief nur {place|Küche}, und wir kamen alle,
    die Gläser unterm Arm.
    verse
    Wir nannten {time|Samstag} unsre beste Ausrede
    und blieben bis halb vier,
    es ging um {thing|Kartoffeln} und die Liebe
    und meistens ums Klavier.
    verse
    Wenn {who|jemand} lacht, dann wackeln alle Teller,
    der Nachbar lacht gleich mit,
    und {time|heute} trägt die allerbesten Schuhe
    und kommt nicht aus dem Tritt.
    verse
    An unsrer Wand steht {place|Küche} groß mit Kreide,
    darunter: Komm herein,
    und {thing|Apfelkuchen} steht auf jedem Zettel,
    so soll es schließlich sein.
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
    {title}, noch ein kleiner Tanz,
    der Teppich rutscht, die Lampe schwingt,
    wir können’s nicht, und können’s ganz,
    solange irgendeiner singt.
    bridge
    Morgen spülen wir die Gläser.
    Morgen ist weit weg von hier.
    bridge
    Frag mich mit achtzig noch einmal.
    Ich sage es lauter, du hörst dann schlecht.`,
}
