/*
 * Supplies the German side of the song chat as one value, `german`: word lists that sort what a
 * person writes, and a small grammar that finds whom a song is about. Nearly all of it is plain
 * data, comma-separated words and phrases under the keys that `Words` asks for, from marks of
 * politeness to instruments, feelings, themes and numbers. The only logic sits in `grammar`. Its
 * `verb` pattern finds an article that opens a relative clause written without a comma, using the
 * verbs in `telling`, and its `subject` function tidies the words about the person, either by
 * cutting a leftover verb or through `nameBehindKin`. Nothing here keeps state, so the calls need
 * no order.
 */
import { capital } from '../capital'
import type { Words } from './signs'

/** Verbs behind "der" or "die" that show a relative clause without a comma: "für Marie die zieht aus". */
const telling =
  'ist|is|hat|war|wird|will|kann|mag|muss|zieht|geht|kommt|macht|liebt|lebt|wohnt|spielt|singt|tanzt|schläft|schnarcht|kocht|backt|fährt|trägt|sammelt|arbeitet|heiratet|feiert|lacht|redet|hilft|steht|sitzt|läuft|trinkt|isst|angelt|malt|lernt|wartet|kriegt|bekommt|hatte|kam|immer|jeden|gern|gerne|nie|seit|mir|mich|uns'

/** "Schwester Marie" and "Mann der heißt Günther" are called by their names. */
function nameBehindKin(person: string): string {
  // Each space splits, and the pattern swallows an article and a naming word that follow it.
  // "Schwester Marie" gives "Schwester" and "Marie"; "Mann der heißt Günther" breaks once, at "
  // der heißt ", and gives "Mann" and "Günther". All groups are non-capturing, because `split`
  // would otherwise put the captured text among the parts. The first part is taken for the kin
  // word without a look at any list, so "Anna Maria" loses "Anna". Articles and naming words match
  // in lower case only.
  const [kin = '', ...name] = person.split(/ (?:(?:der|die|das) )?(?:heißt |heist |namens )?/u)
  // A name of several words was split too, so it is joined again: "Schwester Anna Maria" ends as
  // "Anna Maria,". A single word leaves no name, and then the first part has to serve: "Marie"
  // becomes "Marie,". The test is `||` and not `??` because joining nothing gives an empty string,
  // which also covers a space at the end of the input. The comma belongs to the result, since
  // German sets one before a relative clause and the writer left it out.
  return `${capital(name.join(' ') || kin)},`
}

/**
 * A comma always ends a phrase, so no phrase can contain one, and the longer lists hold line
 * breaks and indentation behind some commas. Phrases may stand under several keys: "egal" is in
 * both `any` and `nothing`. In `grammar`, `verbless` is an empty negative lookahead, which can
 * never match. `verb` needs a letter and a space before the article, so a sentence that opens with
 * "die" doesn't count, and no letter behind the verb, so "is" isn't found in "isst". In `numbers`,
 * 0 is the middle, -1 the last and -2 the one before; negative keys need the brackets.
 */
export const german: Words = {
  grammar: {
    verbless: /(?!)/u,
    verb: new RegExp(`(?<=\\p{L} )(?:der|die|das) (?=(?:${telling})(?!\\p{L}))`, 'u'),
    // With `request` set, one word is cut from the end: "meine Oma schreiben" leaves "meine Oma",
    // with no comma added and the kin word kept. The pattern is tied to the end and runs once, so
    // "Oma dazu schreiben" still keeps "dazu". It asks for the start or white space before the
    // word, so a name that merely ends in "her" stays whole, while text that is nothing but
    // "schreiben" becomes empty. Without `request`, the kin word gives way to the name: "Schwester
    // Marie" turns into "Marie,".
    subject: (behind, request) =>
      request
        ? behind.replace(
            /(?:^|\s+)(?:schreiben|machen|singen|dichten|haben|drüber|darüber|draus|daraus|dazu|her|hin|zaubern|basteln|schenken)$/u,
            '',
          )
        : nameBehindKin(behind),
  },
  frame: {
    start: `hallo, hi, hey, servus, moin, moin moin, grüezi, guten tag, guten morgen, guten abend, grüß gott, grüß dich, liebe, lieber,
      sehr geehrte damen und herren, sehr geehrte, sehr geehrter, liebes team, kannst du, kannste, könntest du, könnteste, können sie, könnten sie, könntet ihr,
      könnt ihr, würdest du, würden sie, kann man, könnte man, kann ich, kann ichs, könnte ich, können wir, können wirs, könnten wir,
      kriegst du, bekommst du, schaffst du, machst du, machen sie, gibt es, gibts, gehts, gäbe es, gäbs, wie wäre es mit, wie wärs mit,
      wie wäre es wenn, wie wärs wenn, darf ich, dürfte ich, dürfen wir bitten, ist es möglich, wäre es möglich, wärs möglich, geht es,
      geht das, ginge es, ginge das, magst du, magste, möchtest du, willst du, wollen sie, hast du lust, ich möchte dass, ich hätte gern dass,
      ich würde mir wünschen dass, ich wollte fragen ob, wollte fragen ob, ich wollte nur fragen ob, ob du, ob sie, ob man, ob ihr,
      also, ja, jo, jep, ja also, ja gut, ja aber, nein, nee, nö, ne, nä, naja, na ja, na gut, tja, äh, ähm, öhm, hm, hmm, hmmm, mhm, oh, oha, ach, ach ja, ach so,
      achso, ach komm, ach nein, ach nee, ah, ok, okay, oki, gut, schön, super, so, und, aber, dann, jetzt, nun, übrigens, noch was, noch etwas, noch eins, eins noch,
      eine sache noch, eine kleine sache, noch eine sache, kleine änderung, kurze frage, nur eine frage, eine frage, ps, sorry, entschuldigung, entschuldige, verzeihung, moment, moment mal,
      stopp, stop, halt, warte, wartet, warten sie, vielleicht, evtl, eventuell, eigentlich, ehrlich gesagt, ganz ehrlich, bitte, 2 sachen, zwei sachen, zwei dinge, drei sachen, drei dinge,
      erstens, zweitens, drittens, wow, hör mal, sag mal, alter, digga, digger, bro, mensch, boah, puh, uff, aso, weißt du, weißt du was,
      hab nochmal überlegt, habe nochmal überlegt, ich hab nochmal überlegt, nochmal überlegt, hab überlegt, haben überlegt, wir haben überlegt, mir fällt ein, mir ist eingefallen, leider, ui, uh, wenn ich ehrlich bin, gleich noch, am besten, am liebsten, vom gefühl her, insgesamt`,
    opinion: `ich finde dass, ich finde, find ich, wir finden, ich glaube, ich denke, ich würde sagen, ich meine, meiner meinung nach, wir glauben, wir denken, mein mann sagt, meine frau sagt, mein mann meint, meine frau meint, mein mann findet, meine frau findet,
      mein enkel meint, mein enkel sagt, mein enkel findet, meine tochter sagt, meine tochter meint, meine tochter findet, mein sohn sagt, mein sohn meint, mein sohn findet, meine schwester sagt, meine schwester meint, meine schwester findet, mein bruder sagt, mein bruder meint,
      mein bruder findet, mein freund sagt, meine freundin sagt, mein freund meint, meine freundin meint, meine mutter sagt, meine mutter meint, meine mama sagt, mein vater meint, mein papa sagt, die kinder sagen, die kinder meinen, die kinder finden, alle sagen, alle meinen, alle finden, er sagt, sie sagt, er meint, sie meint, er findet, sie findet, mir kommt es so vor, für mich, für uns, für meinen geschmack, mir persönlich, uns`,
    anywhere: `bitte, bitte schön, bitteschön, bidde, büdde, bitte bitte, biddeee, pls, plz, lol, haha, hihi, hehe, xd, komma,
      punkt, ausrufezeichen, ausrufezeichen, fragezeichen, wenn möglich, falls möglich, wenn es geht, wenns geht,
      wenn das geht, falls das geht, wenn es keine umstände macht, gell, oder so, sozusagen, digga, digger, diggah,
      bro`,
    loose:
      'mal, doch mal, einfach mal, halt, eben, quasi, irgendwie, mir mal, uns mal, schon mal, eher so, doch bitte, ruhig, glaub ich, find ich, finde ich, glaube ich, denke ich',
    filler: `noch, auch, auch noch, da, dann, irgendwo, irgendwie, unbedingt, bitte, mal, doch, so, schon, gern, gerne,
      vielleicht, mit, mit rein, ein, hinein, rein, dazu, hinzu, auf, unter, über, für, von, davon, bisschen was,
      was, etwas, ein bisschen, bisschen, ein wenig, irgendwas, ist, sein, werden, haben, bekommen, kriegen, kommen,
      wird, hat, muss, müssen, müsste, müssten, kann, können, könnte, könnten, ja, aber, und, nur, jetzt, immer noch,
      wir haben, wir ham, wir hatten, wir, ich habe, ich hab, hab, habe, haben, ham, du hast, ihr habt, sie haben,
      in, im, in die, in den, in das, ins, in der, in dem, am, zum, an, es, dass da, du musst, du solltest,
      ihr müsst, sie müssen`,
    final:
      'ändern, umändern, abändern, ersetzen, austauschen, tauschen, wechseln, umwandeln, umbenennen, verwandeln, heißen, lauten, nennen, taufen, machen, schreiben, sein, stehen, umschreiben, korrigieren, bitte',
    relative: 'der, die, das, den, dem, dessen, deren, denen, wo, welcher, welche',
    close: `danke, danke dir, danke euch, dank dir, dank dir schön, dank euch, danke schön, dankeschön, vielen dank, herzlichen dank, besten dank, tausend dank, merci, vielen lieben dank, danke im voraus, vielen dank im voraus, danke sehr, danke schonmal, danke schon mal,
      ja, ok, okay, oder, oder nicht, ne, nä, gell, wa, weißt du, wäre das möglich, ist das möglich, ginge das, geht das, geht des, ginge sowas, wäre super, wäre schön, wäre toll, wäre lieb, wär super, wär cool, wär nice, wäre cool, das wäre schön, das wäre toll, das wäre lieb, das wäre nett, das wär super, das wär toll, wäre ein traum, kannst du, könntest du, können sie, bitte`,
    signature: `mit freundlichen grüßen, freundliche grüße, viele grüße, liebe grüße, ganz liebe grüße, schöne grüße, herzliche grüße, beste grüße, mfg, lg, vg, hochachtungsvoll, gruß`,
    talk: `ich möchte, ich will, ich würde gern, ich würde gerne, ich würd gern, ich hätte gern, ich hätte gerne,
      ich hätt gern, ich brauche, ich brauch, ich bräuchte, ich bräucht, wir brauchen, wir bräuchten, wir wollen,
      wir möchten, wir hätten gern, wir suchen, wir würden gern, wir würden uns, würden wir uns, würde mich freuen,
      brauche, brauch, brauchen, bräuchte, bräuchten, bräucht, suche, suchen, hätte gern, hätte gerne, hätten gern,
      will nen, will ne, will n, will einen, will eine, wollen nen, wollen ne, wollen einen, wollen eine, wollen was,
      will was, möchte was, möchte etwas, möchten etwas, möchten was, gern mit, gerne mit, aber ohne, aber nicht zu,
      aber bitte, bitte ohne, nicht zu kitschig, ohne kitsch, aber mit stil, mit stil, was nicht, nichts kluges,
      nichts kitschiges, nichts trauriges, nur dass, hast du eine idee, hast du ideen, hast du dazu, hast du da,
      fällt dir, fällt ihnen, haben sie eine idee, haben sie dazu, schreib mir, schreib uns, schreib ihm,
      schreib ihr, schreib bitte, schreibt, schreiben sie, mach mir, mach uns, mach ihm, mach ihr, mach was,
      mach mal, mach bitte, mach n, mach ne, mach nen, mach daraus, mach draus, macht mal, machen sie, mach ein,
      mach einen, dichte, reim, komponier, bastel, zauber, mein deutsch, es soll, soll es, das soll, soll das, solls,
      es muss, muss es, es darf, darf es, darf ruhig, darf gern, darf gerne, darf vorkommen, darf rein,
      kann vorkommen, kann rein, muss rein, muss vorkommen, soll rein, soll vorkommen, muss erwähnt, gern erwähnen,
      bitte erwähnen, bis freitag, bis morgen, bis samstag, bis sonntag, bis heute abend, bis zum, könnten sie,
      können sie, kannst du, könntest du, könnt ihr, was singen, etwas singen, vorsingen, was fröhliches,
      was lustiges, was schönes, etwas lustiges, etwas fröhliches, etwas schönes, für unsere gruppe, für die gruppe,
      für die insta, für insta, für tiktok, für whatsapp, für die story, es geht um, geht um, soll um, geht das,
      ginge das, geht sowas, danke schon mal, ich muss mich entschuldigen, ich will mich entschuldigen,
      ich möchte mich, kriegt eins, weiß nicht ob, keine ahnung ob, keine ahnung wie, die feier ist, das fest ist,
      die party ist, die trauung ist, die hochzeit ist, die taufe ist, der termin ist, das ganze ist, feier ist am,
      party ist am, gefeiert wird, die veranstaltung, insta story, auf insta, schreibt ihr, er hat gesagt,
      sie hat gesagt, hat er gesagt, hat sie gesagt, er meinte, sie meinte`,
    joint:
      'und dann, und, aber, aber auch, dann, außerdem, sowie, sondern auch, dafür, ausserdem, plus, dazu noch',
  },

  line: 'zeile, zeilen, satz, sätze, vers, textzeile, verszeile, *zeile, *zeilen, liedzeile, zeiel',
  verse:
    'strophe, strophen, *strophe, *strophen, absatz, abschnitt, textteil, den teil, der teil, dem teil, ersten teil, zweiten teil, letzten teil',
  chorus:
    'refrain, refrains, kehrreim, chorus, hook, hookline, refräng, refrän, refrein, refrai, *refrain',
  bridge: 'bridge, brücke, zwischenteil, überleitung, mittelteil, c-teil',
  opening: 'anfang, beginn, einstieg, intro, einleitung',
  ending: 'ende, schluss, outro, schlussteil, schlusszeilen, ausklang',
  title:
    'titel, titels, titeln, liedtitel, songtitel, überschrift, name vom lied, name vom song, der name des liedes, namen vom lied, *titel',
  word: 'wort, worte, wörter, wörtchen, ausdruck, begriff, formulierung',
  name: 'name, namen, vorname, nachname, spitzname',
  whole: `alles, das ganze lied, den ganzen text, der ganze text, ganzen text, das ganze ding, das ganze, ganze lied, ganze text, das gesamte, gesamten text, gesamte text, komplett, komplette, kompletten, kompletter, jede zeile, von vorn bis hinten, von vorne bis hinten, von a bis z, überall`,
  rest: 'rest, den rest, der rest, alles andere, alles übrige, alle anderen, alles weitere, sonst alles, das andere, das übrige',
  it: 'es, dies, die da, den da, das da, ihn da, ders, dens, ~das, ~den, ~des, ~dat, ~diese, ~dieser, ~dieses, ~diesen, das geht, das muss, das kann, das hat, das macht, das hört, das wird, das würde, das braucht, das kommt, des is, damit',
  song: `lied, song, text, liedtext, songtext, stück, gedicht, lyrics, liedchen, nummer, *lied, *song, *hymne, hymne,
      disstrack, diss track, ständchen, lieder schreiben, rap`,
  rhyme: 'reim, reime, reimen, reimt, gereimt, reimform, reimschema',
  idea: 'idee, ideen, vorschlag, vorschläge, variante, varianten, option, version, fassung, richtung, plan, möglichkeit, karte',
  tempo: 'tempo, geschwindigkeit, bpm',

  add: `füg, füge, fügen, hinzufügen, hinzu, ergänz, ergänze, ergänzen, erwähn, erwähne, erwähnen, bau, baue, bauen,
      baut, einbauen, einbau, unterbringen, unterkriegen, aufnehmen, dazunehmen, noch eine, noch ein, noch einen,
      noch ne, noch nen, noch n, eine weitere, ein weiterer, einen weiteren, ein weiteres, eine extra, zusätzlich,
      zusätzliche, reinschreiben, reinnehmen, reinbringen, reinpacken, einfügen, einflechten, einstreuen,
      unterzubringen, einzubauen, reinzunehmen, rein zu nehmen, pack, packe, extra, häng, hänge, anhängen,
      dranhängen, setz, setze, eigene, eigenen, da fehlt noch, es fehlt noch, fehlt noch, steck, bring, noch dazu,
      mit dazu, dazuschreiben, dazu schreiben, dazu nehmen, kommt dazu`,
  drop: `lösch, lösche, löschen, löscht, streich, streiche, streichen, gestrichen, entfern, entferne, entfernen,
      entfernt, weg, raus, heraus, rauswerfen, rausnehmen, rausschmeißen, rausstreichen, rauslassen, weglassen,
      wegnehmen, wegmachen, wegstreichen, wegtun, schmeiß, schmeiße, schmeißen, wirf, werfen, hau, kick, kicken,
      tilgen, tilge, verzichte auf, verzichten auf, ohne, kein, keine, keinen, keinem, keiner, keines, nicht mehr,
      kann weg, muss weg, soll weg, muss raus, soll raus, kann raus, braucht es nicht, brauchts nicht,
      braucht niemand, braucht keiner, braucht kein mensch, brauchen wir nicht, brauch ich nicht, brauche ich nicht,
      darf da nicht, darf nicht, auf gar keinen fall, auf keinen fall, nicht drinstehen, nicht drin, nicht vorkommen,
      nicht rein, überflüssig, überflüssige, unnötig, unnötige, fällt weg, wegfallen, fliegt raus, ausblenden,
      einsparen, hat da nichts, nichts verloren, nichts zu suchen, lass weg, ^muss das, ^muss der, ^muss die,
      ^müssen die`,
  change: `ändere, änder, ändern, geändert, verändere, verändern, ersetz, ersetze, ersetzen, austauschen, tausch aus, tausche aus, umschreiben, schreib um, schreibe um, schreib neu, neu schreiben, umgeschrieben, überarbeite, überarbeiten, korrigier, korrigiere, korrigieren, korrektur, verbesser, verbessere, verbessern, verbesserung, bearbeite, bearbeiten, anpassen, pass an, passe an, wechsel, wechsle, wechseln, umformulieren, umformulier, formulier, formuliere, formulieren, mach aus, mache aus, machen wir aus, nochmal neu, noch mal neu,
      nochmal, noch mal, noch einmal versuchen, versuch es nochmal, versuchs nochmal, probier es nochmal, probiers nochmal, anders, geht das besser, kriegst du das besser, richtig stellen, richtigstellen, berichtigen, berichtige, umbenennen, abändern, umändern, aufpolieren, polier, mach draus`,
  other: `ander, andere, anderer, anderes, anderen, anderem, ein anderes, ein anderer, eine andere, einen anderen, neu, neue, neuer, neues, neuen, neuem, was anderes, etwas anderes, was neues, was besseres, etwas besseres, ein besseres, eine bessere, einen besseren, bessere, besseren, besseres, ne andere, nen anderen, ne neue, nen neuen`,
  swap: `vertauschen, vertausche, vertausch, tausch, tausche, tauschen, umdrehen, dreh um, drehe um, die reihenfolge, reihenfolge, plätze tauschen, umstellen, stell um, andersrum, andersherum, anders rum, umgekehrt`,
  move: `verschieb, verschiebe, verschieben, schieb, schiebe, schieben, zieh vor, nach vorn, nach vorne, nach hinten, an den anfang, ans ende, an den schluss, zuerst, fang an, anfangen, anfängt, beginnen, beginn, beginne, beginnt, losgehen, starten, starte, startet, fang mit, fangen mit, hör auf mit, ende mit, enden mit, endet mit, vorziehen, voran, vorneweg, vorangestellt`,
  repeat:
    'wiederhol, wiederhole, wiederholen, wiederholt, noch einmal, doppelt, verdoppeln, verdopple, zweimal, zwei mal, nochmals, ein zweites mal, noch ein mal, öfter, öfters, häufiger',
  keep: `lass, lasse, lassen, lasst, behalt, behalte, behalten, behält, bleib, bleibt, bleiben, soll bleiben, kann bleiben, muss bleiben, finger weg, nicht anfassen, nix anfassen, nichts anfassen, nicht ändern, nichts ändern, nichts dran ändern, nichts daran ändern, nicht verändern, nichts verändern, so lassen, passt so, beibehalten, drinlassen, drin lassen, lass stehen, stehen lassen, lass so, in ruhe lassen, lass in ruhe, unverändert`,
  undo: `rückgängig, zurück, zurücknehmen, zurücksetzen, zurückdrehen, zurückgehen, schritt zurück, wie vorher, wie zuvor, wie davor, wie vorhin, wies vorher war, wie es vorher war, wie es war, wies war, vorher war, war vorher, vorher besser, vorher schöner, davor besser, vorhin besser, die alte version, die alte fassung, alte version, alte fassung, alten text, der alte text, den alten wieder, vorige version, vorherige version, vorherige fassung, vorherigen version, letzte version, letzte fassung, die davor, die von eben, die von vorhin, nimm das zurück, mach das weg, stell wieder her, wiederherstellen, wieder her, die vorige, die vorherige, das vorherige, hat mir besser gefallen, haben mir besser gefallen, hat uns besser gefallen, doch die alte, doch lieber die alte, doch lieber wieder, letzte änderung, letzten schritt, letzter schritt, undo, strg z`,
  original: `erste version, erste fassung, ersten fassung, ersten version, erster version, allererste fassung, allererste version, allerersten fassung, allerersten version, allererste, allerersten, ursprüngliche, ursprünglichen, ursprüngliche fassung, ursprünglich, original, originalfassung, originalversion, originaltext, wie ganz am anfang, wie am anfang, so wie ganz am anfang, so wie am anfang, ganz am anfang war, wie zu beginn, erster entwurf, ersten entwurf, erste entwurf, allererster`,
  call: `nenn es, nenn das lied, nenn das ganze, nennen wir es, nennen wirs, nennen wir das, nenne es, nenne das lied, nenns, nenn den song, nennen, nenn, nenne, es soll heißen, das lied soll heißen, das soll heißen, lied heißt, song heißt, der song heißt, es heißt, taufen wir es, taufen, taufe, umbenennen in, umtaufen, soll das lied heißen, soll es heißen, solls heißen, soll der song heißen`,
  belongs: `rein, reinkommen, hinein, vorkommen, vorkommt, auftauchen, dabei sein, mit dabei, dabeisein, darf nicht fehlen, dürfen nicht fehlen, nicht fehlen, drinstehen, drin sein, drin stehen, drinsein, mit drin, mit rein, erwähnt werden, erwähnung, irgendwo unter, noch unter, einen platz, gehört dazu, gehört da, gehören dazu`,
  named: `heißt, heissen, heisst, heist, hieß, nennt sich, genannt, nennen ihn, nennen sie, alle nennen, schreibt sich, schreibt man, schreiben wir, wird geschrieben, geschrieben mit, der name ist, ihr name ist, sein name ist, namens, richtig heißt, wird mit, mit vornamen`,
  forgot: `vergessen, vergaß, vergisst, du hast vergessen, ihr habt vergessen, hast du vergessen, fehlt, fehlen, es fehlt, es fehlen, was ist mit, wo ist, wo bleibt, wo sind, wo bleiben, kommt nicht vor, kommt gar nicht vor, kommt ja gar nicht vor, kommen nicht vor, steht nicht drin, kommt zu kurz, unterschlagen`,
  want: `soll, sollen, sollte, sollten, solls, möchte, möchten, will, wollen, hätte gern, hätte gerne, hätten gern, hätten gerne, hätt gern, hätt gerne, hätte lieber, hätt lieber, mach, machs, mache, machen, macht, wünsch, wünsche, wünschen, eher, könnte, könnten, gern, gerne, brauch, brauche, brauchen, braucht, bräuchte, bräuchten, darf, dürfte, wäre, wär, wärs, gib, geben, nimm, nehmen, nehmt, nehm, nehme, sing, singen, schreib, schreibe, schreiben, lieber, besser`,
  seems: `ist, is, sind, iss, klingt, klingen, wirkt, wirken, fühlt sich an, kommt rüber, bisschen, ein bisschen, bissl, a bissl, ein wenig, etwas, ziemlich, sehr, echt, voll, total, war, wars, scheint, liest sich, hört sich, find ich, finde ich, finden wir, findet, richtig, mir zu, fast, irgendwie`,
  only: `nur, bloß, sonst nichts, sonst nix, allein, alleine, ausschließlich, nichts anderes, nichts weiter, solo, pur, lediglich, und sonst nichts, und fertig`,
  view: `aus sicht, aus der sicht, sicht von, aus seiner sicht, aus ihrer sicht, aus meiner sicht, perspektive, blickwinkel, aus den augen, mit den augen, als ob, als würde, als würden, als würdens, als würds, als wäre, als wär, als hätte, so als, selbst singt, selber singt, selbst singen, selber singen, selbst erzählt, selber erzählt, selbst erzählen, selber erzählen, selbst spricht, selbst sprechen, ich-form, in der ich-form, ich form, ich-perspektive`,
  translate: `auf englisch, auf deutsch, auf chinesisch, auf arabisch, ins englische, ins deutsche, ins chinesische, ins arabische, in englisch, in deutsch, übersetz, übersetze, übersetzen, englische version, englische fassung, englischer text`,

  to: `soll heißen, soll lauten, sollte heißen, sollte lauten, muss heißen, muss lauten, müsste heißen, müsste lauten, müsste stehen, sollte stehen, soll stehen, soll da stehen, soll dort stehen, soll so gehen, soll gehen, geht so, heißt es, heißen, lauten, ->, =>, =, →, sagt man, sacht man, sagen wir, heißt das, ?in, ?durch, ?zu, ?mit, ?gegen, ?auf`,
  about: `über, rund um, zum thema, handelt von, handeln von, erzählt von, erzählen von, erzähl von, singt von, darüber`,
  that: 'dass, dass sie, dass er, dass wir, dass ich, dass die, dass der, wie sie, wie er, wie wir, wie ich, wo wir, als wir, als er, als sie, als ich',
  instead: 'statt, anstatt, anstelle von, anstelle, an stelle von, statt dessen, an der stelle von',
  not: 'nicht, nich, net, ned, nie, niemals, nix, nichts, bloß nicht, weder, nicht mehr, ist kein, ist keine, nimmer, nüscht',
  except:
    'außer, ausser, bis auf, abgesehen von, alles außer, alles bis auf, nur nicht, bloß nicht, ausgenommen, mit ausnahme von',
  after: 'nach, hinter, danach, dahinter, im anschluss',
  before: 'vor, davor, über der, vorher, vorm',
  front:
    'ganz nach vorn, ganz nach vorne, ganz vorne, an erster stelle, am anfang, ganz am anfang, zu beginn, als erstes, zu anfang, vorne',
  end: `am ende, am schluss, ganz am ende, ganz am schluss, zum schluss, ganz zum schluss, zum abschluss, ans ende, ganz ans ende, an den schluss, aufhören, enden, endet, als letztes, hinten dran, hintendran, ganz hinten, nach hinten`,
  rather:
    'sondern, stattdessen, dafür, richtig ist, richtig wäre, vielmehr, ich meinte, in wirklichkeit, korrekt ist, korrekt wäre',
  because: `weil, denn, da, es ist für, ist für, ist fürs, ist fürn, es ist ja, ist ja, damit wir, damit ich, damit er,
      damit sie, damit es, damit alle, damit die, damit man, damit das, damit jeder, damit der, sonst, wegen,
      wir wollen, wir sind, dann kann, dann können, so dass, sodass, diesmal so, dass man, das reicht, wird für,
      du bist der, du bist die, sie sind der, sie sind die, du kannst das, so sagt, so sagen, so hat, so haben,
      so nennt, das sagt, das sagen, das reicht doch, das reicht völlig, das reicht schon`,

  more: 'mehr, stärker, deutlich, viel mehr',
  less: 'weniger, nicht so, nicht ganz so, nicht gar so, runter, nicht zu, nicht so viel, reduzier, reduzieren',
  too: 'zu, viel zu, ein bisschen zu, bisschen zu, etwas zu, allzu, zu viel, zu sehr, so viel, zu viele, einen tick zu, nen tick zu, ein tick zu, zu arg, zuviel, einer zu viel, eine zu viel',
  enough: 'genug',

  good: `gut, gute, guter, gutes, sehr gut, schön, schöne, schöner, schönes, sehr schön, wunderschön, toll, super,
      perfekt, klasse, prima, großartig, liebe ich, ich liebe, lieb ich, gefällt, gefallen, mag ich, ich mag, mag es,
      genau so, genau richtig, spitze, top, hammer, mega, wunderbar, herrlich, süß, geil, nice, cool, passt,
      passt gut, passt perfekt, gelungen, geweint, mitgesungen, haben mitgesungen, gerührt, gänsehaut, begeistert,
      zu tränen, lieblings, bestens, wahnsinn, rührend, stimmt so, traumhaft, klingt gut, passend, liebt es,
      lieben es, beste, bester, bestes, mag das, mag den, mag die, mag dein, mögen das, mögen den, mögen die`,
  bad: `schlecht, schlechte, schlechter, mies, miese, furchtbar, furchtbare, schrecklich, schreckliche, schlimm, grauenhaft, grausam, blöd, blödes, blöde, blöder, doof, doofes, doofe, doofer, dumm, dumme, dummes, komisch, komisches, komische, komischer, seltsam, seltsames, seltsame, merkwürdig, schwach, schwaches, schwache, lala, so lala, meh, hasse, hass ich, passt nicht, passt nicht zu, passt nicht so, passt gar nicht, passt nicht ganz, passt überhaupt nicht, stimmt nicht, stimmt so nicht, stimmt gar nicht, stimmt net, holprig, holprige, holpert, stolpert, stolper ich, hakt, hinkt, gezwungen, unrund, falsch, falsche, falscher, falsches, null, ist null, sind wir nicht, sind wir irgendwie nicht, ist sie nicht, ist er nicht, bin ich nicht, das ist nicht, hört einfach auf, einfach auf, hört irgendwie, abrupt, versteh ich nicht, verstehe ich nicht, versteht keiner, versteht kein mensch, kapier ich nicht, kapiert keiner, ergibt keinen sinn, macht keinen sinn, peinlich, peinliche, quatsch, unsinn, mist, käse, murks, müll, schrott, kacke, scheiße, scheisse, nichtssagend, unpassend, unpassende, stört, stören, nervt, nerven, geht gar nicht, überzeugt mich nicht, überzeugt nicht, haut mich nicht um, haut mich nicht vom hocker, enttäuscht, enttäuschend, zieht alles runter, zieht runter, kann ich nicht leiden, nicht mein ding, nicht unser ding, nicht meins, sagt doch kein mensch, sagt kein mensch, so redet, so spricht, klischee, unsauber, krumm, schräg, fehler`,

  long: 'lang, lange, +länger, +längere, +längeres, ausführlich, +ausführlicher, +verlängern, +verlänger, +verlängere, +mehr text, +mehr inhalt, zieht sich, langatmig, dauert ewig, endlos, ellenlang',
  short:
    'kurz, kurze, kurzes, +kürzer, +kürzere, +kürzeres, +kürzen, +kürz, +kürze, +gekürzt, knapp, +knapper, +zusammenfassen, +eine minute, +halbe minute, +halb so lang, +halb so viel, +weniger text, +straffen, +straff, +straffer, +eindampfen, +einkürzen, vorbei bevor',
  fast: `schnell, schnelle, schnelles, +schneller, +schnelleres, +schnellere, flott, flottes, +flotter, +mehr tempo, +mehr schwung, +schwungvoller, +schwungvoll, +zügiger, +tempo hoch, +tempo rauf, +tempo erhöhen, +beschleunigen, +beschleunige, +mehr drive, +mehr speed, +mehr gas, +gib gas, +mehr pep, +mehr dampf, +peppiger, +schmissiger, +schleppt, +schleppt sich, +schleppt sich so, +schleppend, +zu schleppend, +schlafe ein, +schlaf ich ein, +einschläfernd, +schläft ein, +treibender`,
  slow: `langsam, langsame, langsames, +langsamer, +langsameres, +gemächlicher, +weniger tempo, +tempo runter, +tempo raus, +tempo drosseln, träge, lahmarschig, +verlangsamen, +verlangsame, +gemütlicher, +hektisch, +zu hektisch, +gehetzt, +zu gehetzt, +zu stressig, +nicht so hektisch, +komm ich nicht mit, +kommt man nicht mit, +komme ich nicht mit, +kommen wir nicht mit, +kommt keiner mit`,
  sad: 'traurig, traurige, trauriges, +trauriger, düster, düsteres, +düsterer, melancholisch, melancholisches, +melancholischer, deprimierend, friedhof, wie auf dem friedhof, aufm friedhof, wie auf einer beerdigung, beerdigung, dunkel, +dunkler, schwermütig, bedrückend, trist, trübe, +mehr tränen, runterziehend, trübsinnig, +wehmütiger, wehmütig',
  happy: `fröhlich, fröhliche, fröhliches, +fröhlicher, heiter, heiteres, +heiterer, hell, +heller, positiv, +positiver, leicht, leichtes, +leichter, froh, +froher, +mehr spaß, +mehr freude, +mehr sonne, sonnig, +sonniger, beschwingt, +beschwingter, feierlich, +aufmuntern, ausgelassen, +ausgelassener, gute laune, +mehr gute laune, +gut gelaunt, +lebensfroh, +lebensfroher, glücklich, +glücklicher, +optimistischer, optimistisch`,
  warm: `warm, warmes, warme, +wärmer, herzlich, herzliches, +herzlicher, gefühlvoll, gefühlvolles, +gefühlvoller, persönlich, persönliches, +persönlicher, liebevoll, liebevolles, +liebevoller, +mehr herz, +mehr gefühl, +mehr gefühle, +mehr wärme, +mehr emotion, +mehr emotionen, +emotionaler, emotional, +gemütvoller, gemütlich, von herzen, +mehr seele, +inniger, +näher`,
  cold: 'kalt, kalte, kaltes, kühl, kühle, kühles, distanziert, unpersönlich, unpersönliches, steif, steifes, nüchtern, trocken, förmlich, hölzern, wie ein roboter, technisch, lieblos, herzlos, gefühllos, beliebig, austauschbar, wie vom amt, wie ein formular',
  funny: `lustig, lustige, lustiges, +lustiger, +lustigeres, witzig, witziges, witzige, +witziger, humor, humorvoll, +humorvoller, +mehr humor, +mehr witz, zum lachen, +mehr zum lachen, spaßig, frech, freches, +frecher, albern, +alberner, zum schmunzeln, augenzwinkern, +mit augenzwinkern, +mit einem augenzwinkern, +schräger, +bekloppter, +verrückter, +bissiger, +ironischer`,
  calm: `ruhig, ruhiges, ruhige, +ruhiger, leise, leises, +leiser, sanft, sanftes, sanfte, +sanfter, zart, zartes, +zarter, still, stilles, +stiller, entspannt, entspanntes, +entspannter, weich, +weicher, besinnlich, besinnliches, +besinnlicher, chillig, +chilliger, chillig, +entspannter, +ruhigeres, +mehr ruhe`,
  wild: `wild, wildes, +wilder, laut, lautes, +lauter, kräftig, kräftiges, +kräftiger, energisch, +energischer, +mehr energie, +mehr power, power, +mehr wumms, +mehr bumms, +mehr bums, +mehr wucht, +mehr feuer, +mehr pfeffer, +mehr action, +mehr krach, fetzig, fetziges, +fetziger, +stärker, zum mitgrölen, zum mitsingen, krachen, krachend, +lebendiger, +lebhafter, +mitreißender, +energiegeladener, zum abgehen, +partymäßiger, zum tanzen, +tanzbarer, tanzbar, +knackiger`,
  tender:
    'zärtlich, zärtliches, +zärtlicher, romantisch, romantisches, +romantischer, innig, verliebt, +verliebter, +mehr liebe, +mehr romantik',
  cheesy: `kitschig, kitschiges, kitsch, schmalzig, schmalz, schnulzig, schnulze, pathetisch, pathos, dramatisch, dramatisches, rührselig, schwülstig, süßlich, dick aufgetragen, brav, braves, sentimental, theatralisch, schleimig, zuckersüß, zuckrig, herzschmerz, überzuckert, überladen, übertrieben, geschwollen, triefend, trieft, gesülze`,
  hopeful:
    'hoffnungsvoll, hoffnungsvolles, +hoffnungsvoller, +mehr hoffnung, tröstlich, tröstliches, +tröstlicher, +mehr trost, aufbauend, +aufbauender, +mehr mut, ermutigend, +ermutigender, mutmachend, +mutiger, +zuversichtlicher, +mehr zuversicht',
  serious: `ernst, ernstes, +ernster, ernsthaft, +ernsthafter, würdig, +würdiger, +würdevoller, würdevoll, +mehr würde, erwachsen, +erwachsener, schlicht, schlichtes, +schlichter, siezen, einfache worte, einfachere worte, +einfacher, respektvoll, +respektvoller, +bodenständiger, seriös, +seriöser, +dezenter, +natürlicher`,
  boring: `langweilig, langweiliges, langweilige, langweiliger, öde, ödes, fad, fade, eintönig, monoton, lahm, lahme, lahmes, ermüdend, belanglos, normal, gewöhnlich, plump, nichts besonderes, 08/15, gähn, schnarch, einfallslos, unspektakulär, platt, flach, nullachtfünfzehn`,

  man: 'mann, männer, männerstimme, männlich, männliche stimme, männliche, männlicher, von einem mann, ein mann, sänger, kerl, typ, junge, bariton, tenor, tiefe stimme, tiefere stimme, *männerstimme',
  woman:
    'frau, frauen, frauenstimme, weiblich, weibliche stimme, weibliche, weiblicher, von einer frau, eine frau, sängerin, mädchen, sopran, altstimme, *frauenstimme',
  child:
    'kinderstimme, kinderstimmen, kinderchor, kinder singen, von kindern, ein kind, kinder, kids, die kleinen singen',
  choir: `chor, alle singen, alle zusammen, alle mitsingen, alle mitsingen können, zum mitsingen für alle, gruppe singt, mehrere stimmen, mehr stimmen, mehrstimmig, gospelchor, alle gemeinsam, im chor, männerchor, frauenchor, gemeinsam singen`,
  duet: 'duett, zu zweit, zwei stimmen, zweistimmig, zwei leute, abwechselnd, im wechsel, wir beide, beide singen, zusammen singen, er und sie, jeder eine strophe, wechselgesang, zweite stimme dazu, eine zweite stimme',
  bare: 'a cappella, a capella, acapella, a-cappella, acappella, ohne instrumente, nur stimmen, nur gesang, unbegleitet, keine instrumente, ohne musik, ohne begleitung',
  whisper: `flüstern, flüsternd, geflüstert, flüsterstimme, gehaucht, hauchen, hauchig, summen, gesummt, gesprochen,
      sprechgesang, halb gesprochen, gemurmelt`,
  voice: 'stimme, stimmen, gesang, sänger, gesungen, singt, vorgesungen',
  instrument: `gitarre, gitarren, *gitarre, *gitarren, klampfe, e-gitarre, bass, klavier, klaviers, piano, flügel, keyboard,
      schlagzeug, schlagzeugs, trommel, trommeln, drums, percussion, streicher, streichern, streichinstrumente,
      geige, geigen, fiedel, violine, violinen, cello, celli, bratsche, kontrabass, ukulele, banjo, mandoline, harfe,
      flöte, flöten, *flöte, klarinette, oboe, fagott, trompete, trompeten, posaune, posaunen, tuba, horn, hörner,
      waldhorn, bläser, bläsern, blechbläser, blaskapelle, blasmusik, saxophon, saxofon, sax, mundharmonika,
      akkordeon, ziehharmonika, schifferklavier, quetschn, quetsche, orgel, kirchenorgel, synthesizer, synthie,
      synthies, synths, glocken, glöckchen, glockenspiel, xylophon, xylofon, dudelsack, dudelsäcke, tamburin, zither,
      hackbrett, alphorn, klatschen, händeklatschen, pfeifen, spieluhr, orchester, beat, beats, triangel, rassel,
      maultrommel, oud, bongos, cajon, kazoo, didgeridoo, sitar, cembalo, panflöte, becken, pauke, pauken, vibraphon,
      schellen, rauchig, rauchige stimme, raue stimme, rauchiger, falsett, jodeln, jodler, beatbox, gitarrensolo,
      *solo`,

  person: `er, sie, wir, ich, ihr, die beiden, man, hab, habe, hatte, haben, alle, keiner, jeder, niemand, bei uns, mir,
      uns`,
  who: 'welcher, welche, welches',
  whose: `mein, meine, meiner, meinen, meinem, meines, unser, unsere, unseren, unserem, unserer, unserm, unsern, unsre, sein, seine, seinen, seinem, seiner, ihr, ihre, ihren, ihrem, ihrer, dein, deine, deinen, deinem`,
  kin: `mutter, mama, mami, mutti, muttern, vater, papa, papi, vati, eltern, schwester, schwesterherz, bruder, bruderherz, oma, omi, großmutter, opa, opi, großvater, großeltern, oppa, omma, tochter, sohn, baby, kind, kinder, frau, mann, ehefrau, ehemann, partner, partnerin, verlobte, verlobter, tante, onkel, cousin, cousine, nichte, neffe, zwillinge, enkel, enkelin, enkelkinder, schwager, schwägerin, schwiegermutter, schwiegervater, schwiegereltern, schwiegersohn, schwiegertochter, stiefsohn, stieftochter, stiefvater, stiefmutter, patenkind, patentante, patenonkel, nachbar, nachbarin, nachbarn, chef, chefin, lehrer, lehrerin, trainer, trainerin, mitbewohner, mitbewohnerin, hund, hündin, hündchen, dackel, katze, kater, kätzchen, pferd, pony, hamster, hase, kaninchen, meerschweinchen, papagei, wellensittich, schildkröte, goldfisch, huhn, henne, hausmeister, erzieherin, erzieher, pfarrer, doktor, trauzeugin, trauzeuge, ex, geschwister, familie`,
  friend: `freund, freundin, freunde, freundinnen, bester freund, beste freundin, bester kumpel, besten freund, besten freundin, kumpel, kumpels, kollege, kollegin, kollegen, kolleginnen, kollegin`,
  day: 'montag, dienstag, mittwoch, donnerstag, freitag, samstag, sonnabend, sonntag, januar, februar, märz, april, mai, juni, juli, august, september, oktober, november, dezember, frühling, frühjahr, sommer, herbst, winter, weihnachten, heiligabend, ostern, pfingsten, silvester, neujahr, fasching, karneval, ramadan, zuckerfest, advent, heute, morgen, gestern',

  yes: 'ja, jep, jo, jawohl, jau, ok, okay, oki, klar, gern, gerne, passt, gut, einverstanden, machen wir, abgemacht, perfekt, genau, stimmt, sehr gern, sehr gerne, 👍, ❤️',
  thanks: `danke, danke dir, danke schön, dankeschön, vielen dank, herzlichen dank, besten dank, merci, danke von uns allen, tausend dank, dank dir, dank euch`,
  now: `schreib es, schreib es einfach, schreibs einfach, schreib das, schreib einfach, schreib los, schreib jetzt, schreib den text, schreib das lied, schreiben sie es, schreiben sie einfach, schreib direkt, leg los, legen sie los, los, los gehts, mach einfach, mach einfach mal, mach mal, mach ruhig, mach du, überrasch mich, überrasche mich, überrasch uns, überrascht mich, überraschen sie mich, überraschen sie uns, einfach machen, einfach schreiben, zeig den text, text schreiben, her damit, ab gehts, direkt schreiben, kannst loslegen, kannst anfangen, gleich schreiben`,
  any: `egal, mir egal, is mir egal, ganz egal, völlig egal, wurscht, wurst, mir wurscht, schnuppe, entscheide, entscheid, entscheiden, entscheidest, entscheidung, such du, such eins aus, such du eins aus, such du dir eins aus, such du was aus, such was aus, such aus, such dir, suchen sie aus, suchen sie eins aus, suchen sie eine aus, wähl du, wähle du, wähl eins, wählen sie, nimm irgendeins, nimm irgendeine, nimm eins, nimm eine, irgendeins, irgendeine, irgendwas, irgendeinen, irgendein, du hast die wahl, freie wahl, ich vertraue dir, ich vertrau dir, vertraue dir, ich vertraue ihnen, wie du meinst, wie du magst, wie du willst, was du willst, wie sie meinen, was du meinst, was du denkst, was dir gefällt, was am besten passt, was besser passt, was passt, keine ahnung, weiß nicht, weiß ich nicht, kann mich nicht entscheiden, überlass ich dir, überlasse ich dir, überlasse ich ihnen, beides, alle gut, alle sind gut, alle schön, alle toll, hauptsache, hauptsach, deine wahl, dein favorit, deinen favoriten, dir überlassen, ihnen überlassen, würfel, das beste, den besten, die beste, das schönste, was würdest du nehmen`,
  none: 'keins, keine davon, keiner davon, keines, keines davon, keins davon, nichts davon, gar keins, gar keine, weder noch, davon nichts, davon gefällt mir nichts, davon keins, davon keine, nix dabei, nichts dabei, nicht dabei, alle nicht, alles nicht, alle drei nicht',
  others: `andere ideen, andere vorschläge, noch andere, andere, weitere, mehr ideen, noch mehr, mehr vorschläge, mehr auswahl, neue ideen, neue vorschläge, neue titel, andere titel, was anderes, etwas anderes, noch welche, weitere vorschläge, zeig mehr, zeig andere, was lustigeres, etwas lustigeres, was besseres, etwas besseres, was neues, was moderneres, was frecheres, was ruhigeres, was fröhlicheres, etwas fröhlicheres, noch was anderes, noch etwas anderes, haben sie noch, haben sie andere, gibt es noch andere, gibts noch andere, gibt es noch, gibts noch, hast du noch, hast du andere, hast du was, alternativen, alternative, nochmal neu, noch mal neu, nochmal drei, noch drei, neue runde, andere richtung, ideen von vorhin, vorschläge von vorhin`,
  meant: `ich meinte, ich meine, meinte, verklickt, vertippt, vertan, verdrückt, falsch gedrückt, falsch geklickt, falsch getippt, falsche taste, ich wollte, wollte eigentlich, wollte das, wollte die, doch lieber, dann doch, doch das, anders überlegt, umentschieden, hab mich vertan, ups, upsi, hoppla, sorry falsch, doch nicht, aus versehen, versehentlich`,
  nothing:
    'egal, vergiss es, vergiss das, vergiss das wieder, lass es, lass mal, schon gut, nicht nötig, macht nichts, macht nix, später, ist egal, passt schon, nicht so wichtig, schon okay, hat sich erledigt',
  sing: `sing es, nimm es auf, aufnehmen, mach das lied, mach den song, mach die musik, vertonen, vertone es, vertone das, generieren, erzeugen, fertig, ist es fertig, ist das lied fertig, kann ich es hören, kann ich das hören, kann man es hören, kann man das hören, spiel es, spiel ab, spiel vor, vorspielen, abspielen, anhören, ich will es hören, wie klingt das, wie klingt es`,
  startOver: `von vorn, von vorne, ganz neu, noch einmal von vorn, noch mal von vorn, neu anfangen, fang neu an, fangen wir neu an, nochmal neu, noch mal neu, ganz anders, völlig anders, komplett anders, schreib alles neu, alles neu, alles neu schreiben, komplett neu, kompletter neustart, neustart, alles nochmal, verwirf alles, alles verwerfen, neuer versuch, neuer anlauf`,
  newSong: `neues lied, neuer song, neuen song, ein anderes lied, noch ein lied, noch einen song, noch n lied, ein weiteres lied, einen weiteren song, nächstes lied, schreib ein lied, schreib mir ein lied, schreib uns ein lied, schreib einen song, schreib mir einen song, ein lied über, ein lied für, einen song über, einen song für, lied für, lied über, song für, song über, mach ein lied, mach einen song, mach n song, mach n lied, mach ne hymne`,
  askSong:
    'wie lang ist, wie lang wird, wie lange ist, wie lange dauert, wie lange geht, wie viele minuten, wie heißt das lied, wie heißt der titel, welcher titel, welcher stil, welches tempo, wieviel minuten',
  askOther: `wetter, wie spät, wer bist du, bist du ein mensch, bist du echt, bist du ein roboter, bist du eine ki, was kostet, was kosten, wie viel kostet, wieviel kostet, kostet das, kostet es, hauptstadt, nachrichten, passwort, witz, wer singt das, urheberrecht, gema, rechte, wie alt bist du, dürfen wir das, darf ich das, darf man das, dürfen wir es, darf ich es, dürfen wir damit, darf ich damit, verkaufen, veröffentlichen, was kannst du, wie funktioniert, wo finde ich, wie kann ich, herunterladen, runterladen, download, kündigen, abo`,
  hurt: `ich bin traurig, ich bin so traurig, bin so traurig, mir geht es schlecht, mir gehts schlecht, mir geht es nicht gut, mir gehts nicht gut, mir gehts grad nicht gut, ich fühle mich schlecht, ich fühl mich schlecht, ich fühle mich allein, ich bin am ende, ich kann nicht mehr, ich bin einsam, schlimmer tag, schrecklicher tag, scheißtag, ich muss weinen, ich heule, ich muss heulen`,
  ask: `lied für, lied über, lied zum, lied zur, lied an, song für, song über, song zum, song zur, song an, hymne für,
      hymne auf, schlaflied, wiegenlied, rap für, rap über, ballade für, ballade über, *lied für, was über, was für,
      etwas über, etwas für, was zum, was zur, eins für, eins über, was lustiges über, was schönes über,
      was lustiges für, was schönes für, schreib was, schreib etwas, das ist für, das wäre für, es ist für, soll um,
      es geht um, lied von, *lied über, *lied an, *lied zum, *lied zur, *lied von, lied auf, lied fürn, song fürn,
      lied fürs, song fürs, *song für, *song über, *song zum, *song fürn, *song an, *hymne für, *hymne fürn,
      *hymne auf, *hymne über, hymne fürn, hymne über, ständchen für, ständchen zum, rap fürn, ballade an,
      gedicht für, gedicht über, disstrack über, disstrack gegen, disstrack für, diss track über, text für,
      text über, zeilen für, zeilen über, musik für, dankeschön an, ein dankeschön an, danke an, ein danke an,
      geht um`,
  self: 'ich bin, ich heiße, ich heisse, mein name ist, wir sind, hier ist, hier schreibt, bin',
  sheet:
    'ich habe noten, hab noten, habe die noten, hab die noten, noten dazu, notenblatt, notenblätter, musicxml, partitur',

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
    1: 'erste, ersten, erster, erstes, erstem, 1., nummer eins, nummer 1',
    2: 'zweite, zweiten, zweiter, zweites, zweitem, 2., nummer zwei, nummer 2',
    3: 'dritte, dritten, dritter, drittes, drittem, 3., nummer drei, nummer 3',
    4: 'vierte*, 4.',
    5: 'fünfte*, 5.',
    6: 'sechste*, 6.',
    7: 'siebte*, 7.',
    8: 'achte, achten, 8.',
    0: 'mittlere*, mittige, in der mitte, die mitte',
    [-1]: 'letzte, letzten, letzter, letztes, letztem, allerletzte*',
    [-2]: 'vorletzte*',
  },
  counts: {
    1: 'eins',
    2: 'zwei, beiden',
    3: 'drei',
    4: 'vier',
    5: 'fünf',
    6: 'sechs',
    7: 'sieben',
    8: 'acht',
  },
}
