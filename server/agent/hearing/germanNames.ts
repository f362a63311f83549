/** Names and places that German messages mention. */
const listOf = (words: string) => new Set(words.trim().split(/\s+/))

/** First names and pet names, in small letters. */
export const firstNames = listOf(`
  aaron adam adele adrian agnes ahmed ahmet aileen aisha albert alex alexa alexander alexandra alfred ali alicia alina
  alma alois amal amalia amelie amina amira amy ana anastasia andrea andreas andrej andre angela angelika anika anita
  anja anke anna annabell anne anneliese annemarie annette anni annika anouk anton antonia antonio arda armin arne
  arno artur arthur arzu astrid august axel ayla aylin aynur ayse ayşe azra balu barbara bärbel bastian beate beatrice
  bella bello ben benedikt benjamin benni benny bernd bernhard berta bertha bianca bilal birgit bjarne björn bodo boris
  brigitte britta brunhilde bruno burak can carina carl carla carlo carlos carmen carola caroline carsten catharina
  cathrin cem ceren charlie charlotte chiara chris christa christel christiane christin christina christine christof
  christoph claas claudia clemens conny conrad constantin cora corinna cornelia cosima dagmar dana daniel daniela
  danilo dario david debora delia denis deniz dennis derya detlef diana diego dieter dietmar dilara dirk dominik dora
  doreen doris dorothea dorothee eberhard eckhard edda edeltraud edgar edith eduard efe ela elena eleni eleonora elfi
  elfriede elias elif elina elisa elisabeth elise elke ella ellen elli elmar elsa else elvira emil emilia emilie emily
  emine emma emmi emre emmanuel enes enno enrico erhard eric erich erik erika erna erwin esma esra esther eva evelyn
  fabian fabio fabienne fadime fatima fatma felix ferdinand fiete filip finja finn finnja flora florentine florian
  franca franz franzl franzi hansl seppl resi vroni franziska frauke fred freddy frederik frida frieda friederike friedhelm friedrich fritz gabi
  gabriel gabriele gabriela georg gerda gerhard gerlinde gerold gertrud gesa gina giovanni gisela gitta gottfried greta
  gretel gudrun guido günter günther gunnar gustav hakan hanna hannah hannelore hannes hans hansi harald hartmut hasan
  hatice heidi heidemarie heike heiko heiner heinrich heinz helena helene helga helge helmut hendrik henning henri
  henriette henrik henry herbert hermann hermine herta hilda hilde hildegard holger horst hubert hülya hussein ibrahim
  ida ilka ilona ilse imke ina ines inga inge ingeborg ingo ingrid irene irina irma irmgard isa isabel isabell isabella
  ismail ivan ivana jacqueline jakob jalal jamal jan jana janik janina janine janis jannik jannis janosch jasper jean
  jelena jenni jennifer jenny jens jessica jette jil joachim joanna jochen johann johanna johannes jonah jonas jonathan
  jonte jörg josef josefine joseph joshua joschi judith jule julia julian juliane jürgen justin jutta kai karim karin
  karina karl karla karlheinz karoline karsten kaspar katarina katharina kathi kathrin kathrina katja katrin kerstin
  kevin khaled kilian kim kira kirsten klara klaus knut konrad konstantin korbinian kristin kristina krümel kurt lara
  larissa lars lasse latife laura laurin lea leander leila lena leni lennart lennard lennox leo leon leonard leonie
  leopold lewin leyla lia liam lias lieselotte lili lilli lilly lily lina linda linnea linus lio lisa lisbeth liselotte
  livia lore lorena lorenz lotta lotte lotti lou louis louisa louise luca lucas lucia lucie lucy ludger ludwig luis luisa
  luise luka lukas luke luna lutz lydia maddox madita mael magda magdalena mahmoud maike maja maksim malia malik malin
  malte mandy manfred manni manuel manuela mara marc marcel marco marcus mareike maren margarete margarethe margit
  margot margret margrit maria mariam marianne marie mariella marietta marina mario marion marius marko markus marla
  marlen marlene marlies marlon marta martha martin martina marvin mathias mathilda mathilde mats matteo matthias matti
  mattis maurice max maximilian maya mechthild mehmet meike melanie melek melina melissa merle mert merve meryem mia
  michael michaela michel michelle mika mila milan milena milo mina mio mira miriam mirjam mirko miro mohamed mohammed
  mona monika monique moritz muhammed murat mustafa nadia nadine nadja nala naomi natalia natalie natascha nele nelli
  nelly nermin nero nico nicolas nicole nicole niels nik nika niklas niko nikolaj nikolaus nils nina noah noel noemi noor
  nora norbert nuri nurten ole olaf oleg olena olga oliver olivia omar onur orhan oskar otto ottilie özlem pablo pamela
  pascal patricia patrick patrik paul paula pauline paulina pedro peggy peter petra phil philipp philippa phillip pia
  pierre piet pippa quentin quirin ragnar rainer ralf ralph ramona rania raphael rasmus raul rebecca regina regine
  reiner reinhard reinhold renate rené rene ricarda riccardo richard rico rita robert robin roland rolf roman romy ronja
  ronny rosalie rosemarie rosi roswitha rüdiger rudi rudolf ruben rupert ruth sabine sabrina sahra salma salome samira
  sammy samuel sandra sandro sara sarah sascha saskia schorsch sebastian selim selin selina selma semih sepp serkan
  sevgi sevim sibel sibylle siegfried siegrid siggi sigrid silas silke silvia silvio simon simone sina sissi sofia
  sofie sonja sophia sophie stefan stefanie steffen steffi stella stephan stephanie steven susanne susi suse sven svenja
  svetlana sybille tabea tamara tanja tarek tarik tatjana theo theodor theresa therese thies thilo thomas thorben
  thorsten till tilda tilman tim timo timon tina tino tobi tobias tom tomas toni torben torsten toto traudl traute tristan
  udo ulf uli ulla ulli ulrich ulrike ursel ursula uschi uta ute uwe valentin valentina valerie vanessa vera verena
  veronika vicky victor viktor viktoria vincent vinzenz volker volkan waldemar walter waltraud wanda wastl werner wiebke
  wilfried wilhelm wilhelmine willi willy wiltrud winfried wolfgang xaver yannick yannik yara yasmin yasemin yusuf yvonne
  zehra zeynep zoe zoé zora
  balou bailey beethoven flocke filou findus gizmo idefix lumpi minka mieze mimi mohrle muffin pommes purzel rex rocky
  schnuffi schnurri simba snoopy socke struppi strolch wuschel waldi
`)

/** Names that are also words. They count with a capital letter only, and not at the beginning of a sentence. */
export const doubtful = listOf(`
  ernst rosa mark wolf heide iris viola frank jasmin christian viktoria heike sonny sunny rose linde falk stern merle
  felicitas gloria paris sommer bär pommes krümel flocke socke muffin mimi can august star alma rex pascal else ela kai
  ali eva toto ana alex isa kim lou
`)

/**
 * Each entry has to be a single piece in small letters: `listOf` splits at white space, so a name
 * of several words can't be stored whole, and a name listed twice, such as "odessa", counts once.
 * In `germanStory.ts`, `isNamed` looks up a word as it was typed, after `withCapitals` has cut the
 * punctuation behind it. Only words made of letters alone reach the lookup, so an entry with a
 * hyphen would never match. "wir fahren nach hamburg" gets its capital here, since no article or
 * preposition that `before` knows stands in front. Unlike a first name, a place isn't checked
 * against `doubtful`; only `isSmall` can hold its capital back.
 */
export const places = listOf(`
  aachen afrika ägypten albanien aleppo allgäu alpen altötting amerika amsterdam ankara antalya asien athen augsburg
  australien balkonien bali bamberg barcelona basel bayern belgien berlin bern bielefeld bochum bodensee bonn bosnien
  brandenburg brasilien braunschweig bremen bremerhaven breslau brüssel bulgarien büsum chemnitz chicago china cottbus
  damaskus dänemark danzig darmstadt dortmund dresden dublin duisburg düsseldorf eifel emden england erfurt erlangen
  essen europa finnland flensburg florenz franken frankfurt frankreich freiburg friesland fulda garmisch gelsenkirchen
  genf gießen göttingen graz griechenland hagen halle hamburg hannover harz heidelberg helgoland hessen husum indien
  ingolstadt innsbruck irland island istanbul italien izmir japan jena kanada kapstadt karlsruhe kärnten kassel kiel
  kiew koblenz köln konstanz korfu kreta kreuzberg kroatien leipzig lettland leverkusen lissabon litauen london lübeck
  luxemburg magdeburg mailand mainz mallorca malta mannheim marokko marseille mecklenburg mexiko moldau mosel moskau
  mosul münchen münster neapel neukölln neuseeland niederlande nizza nordsee norderney norwegen nürnberg oberbayern
  odessa offenbach ohio oldenburg osnabrück österreich ostsee paderborn palermo paris passau pforzheim polen portugal
  porto potsdam prag regensburg rhein rom rosenheim rostock rügen ruhrgebiet ruhrpott rumänien russland saarbrücken
  sachsen salzburg schottland schwaben schwarzwald schweden schwerin schweiz serbien sizilien slowenien solingen
  spanien speyer spreewald stockholm stralsund stuttgart südtirol sylt syrien texas thüringen tirol tokio toskana trier
  tübingen tunesien türkei ukraine ulm ungarn usedom venedig vietnam warschau weimar wien wiesbaden wolfsburg worms
  wuppertal würzburg york zürich zypern
  juist borkum langeoog spiekeroog wangerooge baltrum amrum föhr fehmarn hiddensee pellworm cuxhaven wilhelmshaven emden leer aurich norden jever
  dithmarschen holstein schleswig ostfriesland friesland münsterland sauerland siegerland westerwald hunsrück taunus odenwald spessart rhön
  vogtland erzgebirge lausitz uckermark oberpfalz niederbayern chiemsee tegernsee starnberg ammersee oberstdorf berchtesgaden
  reutlingen heilbronn pforzheim offenburg lörrach villingen ravensburg friedrichshafen lindau kempten memmingen landshut straubing
  bayreuth coburg hof schweinfurt aschaffenburg gera zwickau plauen görlitz bautzen riesa meißen dessau wittenberg halberstadt
  celle lüneburg hildesheim hameln gütersloh minden herford detmold soest iserlohn siegen herne bottrop moers krefeld neuss
  mönchengladbach neuwied kaiserslautern pirmasens homburg linz villach klagenfurt bregenz dornbirn luzern lausanne winterthur
  gallen chur davos madrid sevilla valencia granada bilbao lyon bordeaux bretagne normandie provence korsika sardinien elba
  rimini verona bologna turin triest venetien gardasee comer istrien split dubrovnik zagreb belgrad sarajevo bukarest sofia
  budapest bratislava krakau posen warna riga tallinn vilnius helsinki oslo bergen malmö göteborg kopenhagen aarhus reykjavik
  edinburgh glasgow manchester liverpool cornwall boston kalifornien florida alaska hawaii kuba peru chile argentinien
  thailand vietnam bangkok singapur bali sydney melbourne kairo tunis casablanca marrakesch nairobi kenia tansania namibia
  ghana nigeria senegal äthiopien eritrea afghanistan kabul iran teheran irak bagdad libanon beirut israel jordanien dubai
  indien nepal pakistan kasachstan georgien tiflis armenien moskau odessa charkiw lwiw
`)
/** Places that are also words. */
export const doubtfulPlaces = listOf(
  'essen halle rom hagen worms bali island hof leer norden split bergen homburg',
)
