import type { Words } from './signs'

export const german: Words = {
  frame: {
    start:
      'hallo, hi, hey, servus, moin, guten tag, guten morgen, guten abend, grüß gott, liebe, lieber, sehr geehrte damen und herren, kannst du, könntest du, können sie, könnten sie, würdest du, würden sie, kann man, könnte man, kann ich, kann ichs, könnte ich, können wir, können wirs, könnten wir, kriegst du, bekommst du, schaffst du, machst du, gibt es, gibts, gehts, gäbe es, wie wäre es mit, wie wärs mit, wie wäre es wenn, wär es möglich, darf ich, dürfte ich, ist es möglich, wäre es möglich, geht es, geht das, ginge es, ginge das, magst du, ich möchte dass, ich hätte gern dass, ich wollte fragen ob, ob sie, also, ja, ja also, nein, nee, nö, ne, naja, na ja, äh, ähm, hm, hmm, oh, ach, ach ja, ach so, ah, ok, okay, gut, super, so, und, aber, dann, jetzt, nun, übrigens, noch was, noch eins, eins noch, ps, sorry, entschuldigung, moment, stopp, halt, vielleicht, eigentlich, ehrlich gesagt, bitte, 2 sachen, zwei sachen, zwei dinge, drei sachen, eine sache noch, kleine änderung, kurze frage, wow, hör mal, sag mal, alter, digga, mensch, boah, puh, tja, aso, weißt du, weisst du was',
    opinion:
      'ich finde, ich glaube, ich denke, wir finden, mein mann sagt, meine frau sagt, mein mann meint, meine frau meint, mein enkel meint, mein enkel sagt, meine tochter sagt, meine tochter meint, mein sohn sagt, mein sohn meint, meine schwester sagt, mein bruder sagt, die kinder sagen, alle sagen, mir kommt es so vor, für mich',
    anywhere:
      'bitte, bitte schön, bidde, büdde, irgendwie, halt, mal, einfach mal, lol, haha, hihi, hehe, xd, komma, punkt, ausrufezeichen, fragezeichen, wenn möglich, falls möglich, wenn es geht, wenn es keine umstände macht, wenns geht, gell, oder so, eben, quasi, sozusagen',
    close:
      'danke, danke dir, danke schön, dankeschön, vielen dank, herzlichen dank, besten dank, tausend dank, merci, vielen lieben dank, danke im voraus, danke sehr, ja, ok, okay, oder, ne, gell, wäre das möglich, ginge das, geht das, wäre super, wäre schön, wäre toll, das wäre schön, das wäre toll, das wäre lieb, kannst du, könntest du, können sie',
    signature:
      'mit freundlichen grüßen, freundliche grüße, viele grüße, liebe grüße, herzliche grüße, beste grüße, mfg, lg, vg, hochachtungsvoll, gruß, grüße, schöne grüße, ganz liebe grüße',
    talk: 'ich möchte, ich will, ich würde gern, ich würde gerne, ich hätte gern, ich hätte gerne, ich brauche, ich bräuchte, wir brauchen, wir bräuchten, wir wollen, wir möchten, wir hätten gern, wir suchen, suche ich, ich suche, gern mit, gerne mit, aber ohne, ohne kitsch, was nicht, nichts kluges, nur dass, die feier ist, das fest ist, die party ist, die trauung ist, hast du eine idee, hast du dazu, fällt dir, schreib mir, schreib uns, mach mir, mach uns, mach was, mach mal, mach bitte, mein deutsch, es soll, soll es, das soll, es muss, bis freitag, bis morgen, könnten sie, kannst du, was singen, was fröhliches, was lustiges, etwas lustiges, etwas fröhliches, für unsere gruppe, für die gruppe',
    joint: 'und dann, und, aber, aber auch, dann, außerdem, sowie, oder, nur, sondern auch, dafür',
  },

  line: 'zeile, zeilen, satz, vers, textzeile, verszeile',
  verse: 'strophe, strophen, absatz, abschnitt, teil',
  chorus: 'refrain, refrains, kehrreim, chorus, hook, refräng, refrän',
  bridge: 'bridge, zwischenteil, überleitung, mittelteil',
  opening: 'anfang, beginn, einstieg, intro, am anfang, ganz am anfang',
  ending:
    'ende, schluss, schluß, am ende, am schluss, ganz am schluss, ganz am ende, zum schluss, outro, abschluss',
  title: 'titel, titels, liedtitel, songtitel, überschrift, name vom lied, der name des liedes',
  word: 'wort, worte, wörter, ausdruck, begriff, formulierung',
  name: 'name, namen, vorname, nachname, spitzname',
  whole:
    'alles, das ganze lied, den ganzen text, der ganze text, ganzen text, das ganze ding, das ganze, ganze lied, das gesamte, gesamten text, komplett, komplette, kompletten, jede zeile, von vorn bis hinten, von a bis z',
  rest: 'rest, den rest, der rest, alles andere, alles übrige, alle anderen, sonst alles, das andere',
  it: 'es, das, dies, diese, dieser, dieses, die da, den da, das da, den, ihn da, davon, ders, dens',
  song: 'lied, song, lieder, text, liedtext, songtext, stück, gedicht, lyrics, liedchen',
  rhyme: 'reim, reime, reimen, reimt, gereimt, reimform',
  idea: 'idee, ideen, vorschlag, vorschläge, variante, varianten, option, version, fassung, richtung, plan',

  add: 'füg*, hinzufügen, ergänz*, erwähn*, einbauen, einbau, bau ein, unterbringen, aufnehmen, dazu, dazunehmen, noch eine, noch ein, noch einen, noch ne, noch nen, eine weitere, ein weiterer, einen weiteren, ein weiteres, zusätzlich*, nimm dazu, reinschreiben, reinnehmen, reinbringen, pack rein, schreib rein, bring rein, nimm auf, mit rein, mehr strophen, extra, häng an, anhängen, setz dazu, bau, baue, bauen, pack, packe, schreib noch, nimm noch, häng noch, eigene, eigenen, da fehlt noch, es fehlt noch, fehlt noch',
  drop: 'lösch*, streich*, entfern*, weg, raus, heraus, rauswerfen, rausnehmen, weglassen, weglass*, wegnehmen, wegmachen, schmeiß*, schmeiss*, wirf, kann weg, muss weg, soll weg, muss raus, soll raus, kann raus, ohne, kein, keine, keinen, keinem, keiner, nicht mehr, kürz raus, kick, tilg*, verzichte auf, braucht es nicht, brauchen wir nicht, brauch ich nicht, darf da nicht, darf nicht rein, auf gar keinen fall, auf keinen fall, nicht drinstehen, überflüssig, unnötig, fällt weg',
  change:
    'änder*, veränder*, ersetz*, austausch*, tausch aus, umschreib*, schreib um, umschreiben, neu schreiben, schreib neu, überarbeit*, korrigier*, verbesser*, bearbeit*, anpassen, pass an, wechsel*, umformulier*, formulier*, mach aus, nochmal, noch mal, noch einmal versuchen, versuch es nochmal, probier es nochmal, anders, besser, schreib anders, geht das besser, richtig stellen, richtigstellen, berichtig*',
  other:
    'ander*, ein anderes, ein anderer, eine andere, einen anderen, neu, neue, neuer, neues, neuen, neuem, was anderes, etwas anderes, was besseres, etwas besseres, ein besseres, eine bessere, nimm ein anderes, ne andere, nen anderen',
  swap: 'vertausch*, tausch*, umdreh*, dreh um, die reihenfolge, plätze tauschen, umstellen, stell um, andersrum, andersherum',
  move: 'verschieb*, schieb*, nach vorn, nach vorne, nach hinten, an den anfang, ans ende, an den schluss, zuerst, fang an mit, anfangen mit, beginn mit, beginne mit, beginnen mit, fang mit, starte mit, hör auf mit, ende mit, enden mit, vorziehen, voran, vorneweg',
  repeat:
    'wiederhol*, noch einmal, doppelt, zweimal, zwei mal, nochmals, ein zweites mal, noch ein mal',
  keep: 'lass*, lassen, behalt*, behält, bleib*, bleibt, bleiben, soll bleiben, kann bleiben, finger weg, nicht anfassen, nicht ändern, nichts ändern, nicht verändern, so lassen, passt so, beibehalten, drinlassen, lass stehen, stehen lassen',
  undo: 'rückgängig, zurück, wie vorher, wie zuvor, wie davor, vorher war, war vorher, vorher besser, vorher schöner, davor besser, die alte version, die alte fassung, alte version, alte fassung, vorige version, vorherige version, vorherige fassung, letzte version, letzte fassung, die davor, nimm das zurück, mach das weg, stell wieder her, wiederherstell*, wieder her, die vorige, die vorherige, besser gefallen, hat mir besser gefallen, war besser, war schöner, doch die alte, doch lieber die alte',
  original:
    'erste version, erste fassung, ersten fassung, ersten version, allererste fassung, allererste version, allererste, ursprüngliche, ursprünglichen, ursprüngliche fassung, original, originalfassung, wie ganz am anfang, wie am anfang, so wie ganz am anfang, ganz am anfang war, wie zu beginn, erster entwurf, ersten entwurf',
  call: 'nenn es, nenn das lied, nennen wir es, nenne es, nenn den song, es soll heißen, soll heißen, das lied soll heißen, lied heißt, der song heißt, es heißt, taufen wir es',
  belongs:
    'muss rein, muss mit rein, muss da rein, muss noch rein, muss auch rein, müssen rein, müssen noch rein, müssen auch noch rein, müssen auch rein, müssen da rein, müssen mit rein, soll rein, soll mit rein, soll auch rein, sollen rein, sollen mit rein, gehört rein, gehört da rein, gehören rein, kommt rein, kommt da rein, muss vorkommen, müssen vorkommen, soll vorkommen, sollen vorkommen, sollte vorkommen, darf nicht fehlen, dürfen nicht fehlen, muss dabei sein, soll dabei sein, rein, hinein, vorkommen, erwähnt werden, mit reinnehmen, unter, irgendwo unter, irgendwo rein, noch irgendwo rein, einbauen, erwähnen, unterbringen',
  named:
    'heißt, heisst, heissen, heißen, hieß, nennt sich, genannt, nennen ihn, nennen sie, alle nennen, schreibt sich, schreibt man, wird geschrieben, geschrieben mit, der name ist, ihr name ist, sein name ist, namens, richtig heißt',
  forgot:
    'vergessen, vergaß, hab vergessen, haben vergessen, wir ham vergessen, fehlt, fehlen, es fehlt, was ist mit, wo ist, wo sind, kommt nicht vor, steht nicht drin',
  want: 'soll, sollen, sollte, möchte, möchten, will, wollen, hätte gern, hätte gerne, hätten gern, hätten gerne, mach, machs, machen, wünsch*, lieber, eher, könnte, gern, gerne, brauch*, darf, dürfte, wäre, gib, nimm, sing*, gesungen',
  seems:
    'ist, is, sind, klingt, klingen, wirkt, fühlt sich an, kommt rüber, bisschen, ein bisschen, ein wenig, etwas, ziemlich, sehr, echt, voll, total, war, scheint, liest sich, find ich, finde ich',
  only: 'nur, bloß, sonst nichts, sonst nix, allein, alleine, ausschließlich, nichts anderes, solo, pur',
  view: 'aus sicht, aus der sicht, sicht von, perspektive, blickwinkel, aus den augen, mit den augen, als ob, als würde, als würden, als würdens, als wäre, so als, selbst singt, selber singt, selbst erzählt, selber erzählt, ich-form, in der ich-form, ich form, erzählt von',
  translate:
    'auf englisch, auf deutsch, auf chinesisch, auf arabisch, ins englische, ins deutsche, ins chinesische, ins arabische, übersetz*',

  to: 'in, durch, zu, mit, soll heißen, soll lauten, sollte heißen, sollte lauten, muss heißen, muss lauten, müsste heißen, müsste stehen, soll stehen, soll da stehen, soll sein, soll so gehen, soll gehen, heißen, lauten, gegen, auf, ->, =>, =, lieber, besser, stattdessen, dafür',
  about:
    'über, darüber, davon, vom, von, rund um, zum thema, handelt von, handeln von, erzählt davon, wie, dass, wo, in der, in dem',
  instead: 'statt, anstatt, anstelle von, an stelle von, statt dessen',
  not: 'nicht, nie, niemals, nix, nichts, bloß nicht, auf keinen fall, weder, nicht mehr, ist kein, ist keine',
  except:
    'außer, ausser, bis auf, abgesehen von, alles außer, nur nicht, bloß nicht, ausgenommen, mit ausnahme von',
  after: 'nach, hinter, danach, dahinter, unter',
  before: 'vor, davor, über der, vorher',
  front: 'ganz nach vorn, ganz vorne, an erster stelle, am anfang, ganz am anfang, zu beginn',
  end: 'am ende, am schluss, ganz am ende, ganz am schluss, zum schluss, zum abschluss, ans ende, an den schluss',
  rather: 'sondern, aber, richtig ist, richtig wäre, eigentlich, vielmehr, ich meinte',
  because:
    'weil, denn, da, es ist für, ist für, ist fürs, es ist ja, ist ja, damit, sonst, wegen, wir wollen, wir sind, dann kann, dann können, so dass, sodass, das ist',

  more: 'mehr, stärker, deutlich',
  less: 'weniger, nicht so, nicht ganz so, etwas weniger, bisschen weniger, runter, nicht zu',
  too: 'zu, viel zu, ein bisschen zu, bisschen zu, etwas zu, allzu, zu viel, zu sehr, so viel, übertrieben',
  enough: 'genug',

  good: 'gut, sehr gut, schön, sehr schön, wunderschön, toll, super, perfekt, klasse, prima, großartig, liebe ich, ich liebe, lieb ich, gefällt, gefällt mir, gefällt uns, mag ich, ich mag, genau so, genau richtig, spitze, top, hammer, mega, wunderbar, herrlich, süß, geil, passt, passt gut, gefallen, gelungen, stark, geweint, mitgesungen, haben mitgesungen, gerührt, gänsehaut, begeistert, tränen, gespielt, haben es gespielt, lieblings*',
  bad: 'schlecht, mies, furchtbar, schrecklich, schlimm, blöd, blödes, blöde, doof, doofes, doofe, dumm, komisch, komisches, komische, seltsam, seltsames, schwach, lahm, lala, so lala, naja, meh, gefällt mir nicht, gefällt mir nicht so, gefällt uns nicht, gefällt nicht, gefällt ihr nicht, gefällt ihm nicht, mag nicht, mag ich nicht, mag das wort, hasse, hass ich, passt nicht, passt gar nicht, passt nicht zu, stimmt nicht, holprig, holpert, stolpert, hakt, gezwungen, unrund, falsch, null, ist null, sind wir nicht, sind wir irgendwie nicht, ist sie nicht, ist er nicht, das ist nicht, klingt nicht nach, klingt gar nicht nach, nicht nach ihr, nicht nach ihm, hört einfach auf, einfach auf, hört irgendwie, versteh ich nicht, verstehe ich nicht, kapier ich nicht, peinlich, quatsch, unsinn, mist, nichtssagend, unpassend, stört, nervt, überzeugt mich nicht, gar nicht gut, nicht gut, nicht schön, nicht so toll, enttäuscht, zieht alles runter',

  long: 'lang, lange, +länger, ausführlich, +ausführlicher, +verläng*, +mehr text, zieht sich, langatmig',
  short:
    'kurz, +kürzer, +kürz*, knapp, +knapper, +zusammenfassen, +eine minute, +halbe minute, +halb so lang, +straffen, +straff*',
  fast: 'schnell, schnelles, +schneller, flott, +flotter, +mehr tempo, +mehr schwung, +schwungvoller, hektisch, +zügiger, +tempo hoch, +beschleunig*, gehetzt, +mehr drive, +mehr speed, +mehr gas',
  slow: 'langsam, langsames, +langsamer, +gemächlicher, +weniger tempo, +tempo runter, träge, schleppend, schleppt, schleppt sich, +verlangsam*, +gemütlicher',
  sad: 'traurig, trauriges, traurige, +trauriger, düster, +düsterer, melancholisch, +melancholischer, deprimierend, friedhof, wie auf dem friedhof, aufm friedhof, beerdigung, dunkel, +dunkler, schwer, schwermütig, bedrückend, trist, ernst',
  happy:
    'fröhlich, fröhliches, fröhliche, +fröhlicher, lustig fröhlich, heiter, +heiterer, hell, +heller, positiv, +positiver, leicht, +leichter, froh, +froher, +mehr spaß, sonnig, +sonniger, beschwingt, feierlich, +aufmuntern, ausgelassen',
  warm: 'warm, warmes, warme, +wärmer, herzlich, +herzlicher, gefühlvoll, +gefühlvoller, persönlich, +persönlicher, liebevoll, +liebevoller, +mehr herz, +mehr gefühl, gemütlich, von herzen',
  cold: 'kalt, kühl, +kühler, +kälter, distanziert, unpersönlich, steif, nüchtern, trocken, förmlich, kühles, kaltes, hölzern, wie ein roboter, technisch',
  funny:
    'lustig, lustiges, lustige, +lustiger, witzig, witziges, +witziger, komischer text, humor, +mehr humor, zum lachen, spaßig, frech, +frecher, albern, +alberner, zum schmunzeln',
  calm: 'ruhig, ruhiges, ruhige, +ruhiger, leise, +leiser, sanft, +sanfter, zart, +zarter, still, +stiller, entspannt, +entspannter, weich, +weicher, besinnlich',
  wild: 'wild, +wilder, laut, +lauter, kräftig, +kräftiger, energisch, +energischer, +mehr energie, power, +mehr power, +mehr wumms, +mehr bumms, rockig, fetzig, +fetziger, stark, +stärker, zum mitgrölen, zum mitsingen, krachen, krachend',
  tender: 'zärtlich, +zärtlicher, romantisch, +romantischer, innig, +inniger, verliebt',
  cheesy:
    'kitschig, kitsch, schmalzig, schnulzig, pathetisch, übertrieben, dramatisch, zu dramatisch, rührselig, schwülstig, süßlich, dick aufgetragen, brav, zu brav, sentimental, theatralisch, schleimig',
  hopeful:
    'hoffnungsvoll, +hoffnungsvoller, hoffnung, +mehr hoffnung, tröstlich, +tröstlicher, aufbauend, mut, +mehr mut, ermutigend',
  serious:
    'ernst, +ernster, ernsthaft, würdig, +würdevoller, würdevoll, erwachsen, +erwachsener, schlicht, +schlichter, siezen, zu einfach, +einfacher, respektvoll, +respektvoller',
  boring:
    'langweilig, langweiliges, öde, fad, fade, eintönig, monoton, lahm, ermüdend, belanglos, zu normal, zu gewöhnlich, plump, nichts besonderes',

  man: 'mann, männer, männerstimme, männlich, männliche stimme, männliche, von einem mann, ein mann, sänger, kerl, typ, junge, bariton, tenor, bass, tiefe stimme',
  woman:
    'frau, frauen, frauenstimme, weiblich, weibliche stimme, weibliche, von einer frau, eine frau, sängerin, mädchen, sopran, alt',
  child:
    'kinderstimme, kinderstimmen, kinderchor, kinder singen, von kindern, ein kind, kinder, kids',
  choir:
    'chor, alle singen, alle zusammen, alle mitsingen, zum mitsingen für alle, gruppe singt, mehrere stimmen, mehrstimmig, gospelchor, alle gemeinsam, im chor, männerchor',
  duet: 'duett, zu zweit, zwei stimmen, zweistimmig, zwei leute, abwechselnd, im wechsel, wir beide, beide singen, zusammen singen, er und sie, jeder eine strophe, wechselgesang',
  bare: 'a cappella, a capella, acapella, ohne instrumente, nur stimmen, nur gesang, unbegleitet, keine instrumente',
  whisper:
    'flüster*, geflüstert, gehaucht, hauch*, summ*, gesummt, gesprochen, sprechgesang, halb gesprochen, gemurmelt',
  voice: 'stimme, stimmen, gesang, sänger, gesungen, singen, singt, vorgesungen',
  instrument:
    'gitarre, gitarren, akustikgitarre, e-gitarre, bass, klavier, flügel, keyboard, schlagzeug, trommel, trommeln, drums, percussion, streicher, geige, geigen, violine, cello, bratsche, kontrabass, ukulele, banjo, mandoline, harfe, flöte, querflöte, blockflöte, klarinette, oboe, trompete, trompeten, posaune, tuba, horn, bläser, blechbläser, blaskapelle, blasmusik, saxophon, saxofon, mundharmonika, akkordeon, ziehharmonika, quetschn, orgel, synthesizer, synthie, synthies, glocken, glockenspiel, xylophon, dudelsack, tamburin, zither, hackbrett, alphorn, klatschen, pfeifen, spieluhr, orchester, beat, beats, triangel, rassel, maultrommel, oud',

  person:
    'er, sie, wir, ich, ihr, die beiden, man, hab, habe, hatte, haben, bin, alle, keiner, jeder, niemand',
  who: 'der, die, das, welcher, welche, dessen, deren',
  whose:
    'mein, meine, meiner, meinen, meinem, meines, unser, unsere, unseren, unserem, unserer, sein, seine, seinen, seinem, ihr, ihre, ihren, ihrem, dein, deine, deinen',
  kin: 'mutter, mama, mami, mutti, vater, papa, papi, vati, eltern, schwester, schwesterherz, bruder, bruderherz, oma, omi, großmutter, opa, opi, großvater, oppa, tochter, sohn, baby, kind, kinder, frau, mann, ehefrau, ehemann, partner, partnerin, verlobte, verlobter, tante, onkel, cousin, cousine, nichte, neffe, zwillinge, enkel, enkelin, enkelkinder, schwager, schwägerin, schwiegermutter, schwiegervater, schwiegereltern, patenkind, patentante, nachbar, nachbarin, nachbarn, chef, chefin, lehrer, lehrerin, trainer, trainerin, mitbewohner, mitbewohnerin, hund, hündin, dackel, katze, kater, kätzchen, pferd, pony, hamster, hase, kaninchen, meerschweinchen, papagei, wellensittich, schildkröte, goldfisch, huhn, henne, hausmeister, erzieherin, pfarrer, doktor, trauzeugin, trauzeuge, ex',
  friend:
    'freund, freundin, freunde, bester freund, beste freundin, besten freund, besten freundin, kumpel, kollege, kollegin, kollegen',
  day: 'montag, dienstag, mittwoch, donnerstag, freitag, samstag, sonnabend, sonntag, januar, februar, märz, april, mai, juni, juli, august, september, oktober, november, dezember, frühling, frühjahr, sommer, herbst, winter, weihnachten, ostern, pfingsten, silvester, neujahr, fasching, karneval, ramadan, zuckerfest, advent, heute, morgen, gestern',

  yes: 'ja, jep, jo, jawohl, ok, okay, klar, gern, gerne, passt, gut, einverstanden, machen wir, abgemacht, perfekt, 👍, ❤️',
  thanks:
    'danke, danke dir, danke schön, dankeschön, vielen dank, herzlichen dank, besten dank, merci, danke von uns allen',
  now: 'schreib es, schreib es einfach, schreib das, schreib einfach, schreib los, schreib jetzt, schreib den text, schreib das lied, leg los, los, los gehts, fang an, mach einfach, mach mal, überrasch mich, überrasche mich, überrasch uns, überraschen sie mich, überraschen sie uns, einfach machen, zeig den text, text schreiben, her damit, ab gehts',
  any: 'egal, mir egal, ganz egal, wurscht, wurst, mir wurscht, entscheide du, entscheid du, du entscheidest, entscheiden sie, such du, such eins aus, such du eins aus, such aus, suchen sie aus, wähl du, wähle du, wählen sie, nimm irgendeins, nimm irgendeine, irgendeins, irgendeine, irgendwas, irgendeinen, du hast die wahl, ich vertraue dir, ich vertraue ihnen, wie du meinst, wie sie meinen, was du meinst, keine ahnung, weiß nicht, weiß ich nicht, überlass ich dir, beides, alle gut, alle sind gut, hauptsache, hauptsach',
  none: 'keins, keine davon, keiner davon, keines, nichts davon, gar keins, weder noch, davon nichts, davon gefällt mir nichts',
  others:
    'andere ideen, andere vorschläge, noch andere, andere, weitere, mehr ideen, noch mehr, neue ideen, neue vorschläge, neue titel, andere titel, was anderes, etwas anderes, noch welche, weitere vorschläge, zeig mehr, zeig andere, was lustigeres, was besseres, noch was anderes, haben sie noch andere, gibt es noch andere, gibt es noch, hast du noch, alternativen',
  meant:
    'ich meinte, ich meine, meinte, verklickt, vertippt, vertan, falsch gedrückt, falsche taste, ich wollte, wollte eigentlich, doch lieber, doch das, anders überlegt, hab mich vertan, ups, sorry falsch, moment, doch nicht',
  nothing:
    'egal, vergiss es, lass es, schon gut, nicht nötig, macht nichts, später, ist egal, passt schon, nicht so wichtig',
  sing: 'sing es, nimm es auf, aufnehmen, mach das lied, mach den song, mach die musik, vertonen, vertone es, generieren, erzeugen, fertig, ist es fertig, ist das lied fertig, kann ich es hören, kann man es hören, spiel es, spiel ab, vorspielen, ich will es hören',
  startOver:
    'von vorn, von vorne, ganz neu, noch einmal von vorn, neu anfangen, fang neu an, nochmal neu, ganz anders, völlig anders, komplett anders, schreib alles neu, alles neu schreiben, kompletter neustart, alles nochmal, verwirf alles',
  newSong:
    'neues lied, neuer song, neuen song, ein anderes lied, noch ein lied, ein weiteres lied, nächstes lied, schreib ein lied, schreib mir ein lied, schreib uns ein lied, schreib einen song, schreib mir einen song, ein lied über, ein lied für, einen song über, einen song für, mach ein lied, mach einen song',
  askSong:
    'wie lang ist, wie lange ist, wie lange dauert, wie lange geht, wie viele minuten, wie heißt das lied, wie heißt der titel, welcher titel, welcher stil, welches tempo',
  askOther:
    'wetter, wie spät, wer bist du, bist du ein mensch, bist du echt, bist du ein roboter, was kostet, wie viel kostet, hauptstadt, nachrichten, passwort, witz, wer singt das, urheberrecht, wie alt bist du',
  hurt: 'ich bin traurig, ich bin so traurig, mir geht es schlecht, mir gehts schlecht, mir geht es nicht gut, ich fühle mich schlecht, ich bin am ende, ich kann nicht mehr, ich bin einsam, schlimmer tag, schrecklicher tag',
  ask: 'lied, song, lieder, liedchen, hymne, schlaflied, wiegenlied, rap, ballade, ständchen, geburtstagslied, hochzeitslied, abschiedslied, liebeslied, schlusslied, gedicht, dankeschön an, ein dankeschön, was über, was für, etwas über, etwas für, was zum, was zu, eins für, eins über, was lustiges über, was schönes über, was schönes für, schreib was, schreib etwas',
  self: 'ich bin, ich heiße, mein name ist, wir sind, hier ist, hier schreibt',

  themes: {
    petGone: 'eingeschläfert, regenbogenbrücke, tierarzt, einschläfern',
    missing:
      'gestorben, verstorben, tot, starb, beerdigung, begräbnis, trauer, trauerfeier, grab, vermisse, vermiss, fehlt mir, fehlst mir, von uns gegangen, gegangen ist, himmel, andenken, friedhof, witwe, witwer, verloren, baby verloren, heute ist eine gegangen',
    apart:
      'ex, meine ex, mein ex, schluss gemacht, schluss, getrennt, trennung, verlassen, hat mich verlassen, liebeskummer, geschieden, scheidung, betrogen, fremdgegangen, beziehungspause, abstand',
    sorry:
      'entschuldigen, entschuldigung, verzeih, verzeihung, verzeihen, tut mir leid, tut mir so leid, es tut mir leid, leid um, wiedergutmachen, gutmachen, versöhnen, reden nicht mehr, gestritten, streit, mein fehler, vergessen hab, zu schrott',
    comfort:
      'trösten, aufmuntern, chemo, krebs, krankenhaus, krank, operation, durchgefallen, nicht bestanden, gekündigt worden, job verloren, depression, schwere zeit, geht es schlecht, fehlgeburt, dass ich da bin, für sie da, für ihn da, absage, ausgelaugt, leer, kann nicht schlafen, nachtdienst',
    lullaby:
      'schlaflied, wiegenlied, gute nacht, einschlafen, schläft, schläft nur, ins bett, gitterbett, schlafenszeit',
    little:
      'geboren, geburt, baby, neugeboren, neugeborenes, gramm, sie ist da, er ist da, taufe, schwanger, erste schritte, erster zahn, kreißsaal, nachwuchs',
    wedding:
      'hochzeit, heiraten, heiratet, heirat, heirate, trauung, braut, bräutigam, verlobt, verlobung, trauzeuge, trauzeugin, trauzeuginnen, antrag, heiratsantrag, polterabend, ja sagen, jawort, eröffnungstanz, hochzeitslied',
    anniversary:
      'hochzeitstag, jahrestag, verheiratet, jahre verheiratet, silberhochzeit, goldene hochzeit, silberne hochzeit, jahre zusammen, seit 25 jahren, jubiläum',
    graduation:
      'abitur, abi, abschluss, abschlussfeier, zeugnis, prüfung bestanden, bestanden, studium, bachelor, master, doktorarbeit, promotion, gesellenbrief, meisterprüfung, diplom, absolvent, matura, examen',
    retirement:
      'rente, ruhestand, pension, pensioniert, in rente, letzter arbeitstag, rentner, verabschiedet sich nach',
    leaving:
      'zieht nach, zieht weg, zieht um, zieht am, umzug, auswandern, wandert, ausgewandert, abschied, tschüss, verlässt, verlassen das, geht weg, geht nach, neuer job, neue stelle, zur marine, zur bundeswehr, ins ausland, flughafen, lebewohl, geht nach 26 jahren, abschiedslied, letzter tag',
    thanks:
      'danke, dank, dankeschön, danken, bedanken, dankbar, danke sagen, danke an, vielen dank an, hilft uns, geholfen',
    team: 'mannschaft, verein, team, fußball, handball, volleyball, basketball, turnen, e-jugend, jugend, pokal, meisterschaft, spiel, spiele, liga, trainer, kegelclub, kegel, chor, kirchenchor, feuerwehr, schützenverein, musikverein, gewonnen, abstieg, aufstieg, saison',
    feast:
      'weihnachten, silvester, neujahr, ostern, zuckerfest, ramadan, fasching, karneval, straßenfest, dorffest, erntedank, sommerfest, nikolaus, advent, fest, schützenfest, kirmes, martinstag, oktoberfest',
    birthday:
      'geburtstag, geburtstagslied, wird 50, wird 60, wird 70, wird 80, wird 90, wird 40, wird 30, wird 18, wird heute, wird morgen, wird am, wird, runder geburtstag, geburtstagsfeier, volljährig, jahre alt',
    hometown:
      'heimat, heimatstadt, heimatdorf, aufgewachsen, mein dorf, meine stadt, unser dorf, unsere stadt, hier weg, geh hier, komm aus, komme aus, unter tage, kiez, viertel, ruhrpott',
    love: 'liebe, liebe ihn, liebe sie, verliebt, schatz, liebling, freundin, freund, meine frau, mein mann, kuss, valentinstag, erstes date, herzklopfen, schwarm, so ein typ, so ein mädchen',
    pet: 'hund, hündin, dackel, welpe, katze, kater, kätzchen, pferd, pony, hamster, hase, kaninchen, meerschweinchen, papagei, wellensittich, schildkröte, goldfisch, huhn, henne, hühner, ziege, esel, tierheim',
    work: 'arbeit, job, chef, chefin, büro, kollege, kollegin, kollegen, schicht, nachtschicht, überstunden, meeting, montag, kündigung, firma, feierabend, stau',
    brave:
      'prüfung, mut, mutig, angst, marathon, neuanfang, neu anfangen, erster tag, schule, einschulung, kommt in die schule, gelernt, lernt, traum, führerschein, schaffen, geschafft, trocken seit',
    night: 'schlaflos, nachts, mitternacht, wach, nachtbus, einsam, halb drei',
    road: 'reise, urlaub, straße, zug, ice, bahn, bus, meer, strand, sommer, ferien, zelt, camping, berge, wandern, fahrrad, motorrad, insel, hafen, leuchtturm, boot, auto',
    party: 'party, feier, feiern, fete, jubiläum, eröffnung, konzert, anstoßen, 100 jahre',
    friends:
      'freunde, freundinnen, kumpel, beste freundin, bester freund, clique, wg, mitbewohner, klasse, schulfreunde, mädels, jungs',
    home: 'zuhause, daheim, küche, mutter, mama, vater, papa, oma, opa, familie, kindheit, suppe, kuchen, garten, rezept, eltern, schwester, bruder, tochter, sohn, tante, onkel',
  },

  numbers: {
    1: 'erste*, 1., erstens, nummer eins, nummer 1, das erste',
    2: 'zweite*, 2., nummer zwei, nummer 2',
    3: 'dritte*, 3., nummer drei, nummer 3',
    4: 'vierte*, 4.',
    5: 'fünfte*, 5.',
    6: 'sechste*, 6.',
    7: 'siebte*, 7.',
    8: 'achte, achten, 8.',
    0: 'mittlere*, das mittlere, in der mitte',
    [-1]: 'letzte*, allerletzte*',
    [-2]: 'vorletzte*',
  },
  counts: {
    1: 'eins',
    2: 'zwei',
    3: 'drei',
    4: 'vier',
    5: 'fünf',
    6: 'sechs',
    7: 'sieben',
    8: 'acht',
  },
}
