/** Finds people, places and times in German sentences. As every noun has a capital letter, names are known or stand in a typical place. */
import { capital } from './capital'
import { german } from './hearing/german'
import { folded, signsIn, themesIn } from './hearing/signs'
import type { NamedWords } from './types'

const listOf = (words: string) => new Set(words.trim().split(/\s+/))

/** First names and pet names, in small letters. */
const firstNames = listOf(`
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
const doubtful = listOf(`
  ernst rosa mark wolf heide iris viola frank jasmin christian viktoria heike sonny sunny rose linde falk stern merle
  felicitas gloria paris sommer bär pommes krümel flocke socke muffin mimi can august star alma rex pascal else ela kai
  ali eva toto ana alex isa kim lou
`)

const kin: Record<string, string> = {
  ...{ schwester: 'e', bruder: '', mutter: 'e', vater: '', eltern: 'e', oma: 'e', opa: '' },
  ...{ großmutter: 'e', großvater: '', freundin: 'e', freund: '', freunde: 'e', kumpel: '' },
  ...{ enkel: '', enkelin: 'e', tochter: 'e', sohn: '', kinder: 'e', frau: 'e', mann: '' },
  ...{
    hund: '',
    hündin: 'e',
    katze: 'e',
    kater: '',
    pferd: '',
    hamster: '',
    tante: 'e',
    onkel: '',
  },
  ...{
    nachbar: '',
    nachbarin: 'e',
    nachbarn: 'e',
    chef: '',
    chefin: 'e',
    kollege: '',
    kollegin: 'e',
  },
  ...{
    kollegen: 'e',
    cousin: '',
    cousine: 'e',
    nichte: 'e',
    neffe: '',
    mitbewohner: '',
    verein: '',
  },
  ...{ mitbewohnerin: 'e', lehrer: '', lehrerin: 'e', trainer: '', trainerin: 'e', dackel: '' },
  ...{
    patenkind: '',
    stiefsohn: '',
    stieftochter: 'e',
    stiefvater: '',
    stiefmutter: 'e',
    zwillinge: 'e',
  },
  ...{ schwager: '', schwägerin: 'e', schwiegermutter: 'e', schwiegervater: '', verlobter: '' },
  ...{
    verlobte: 'e',
    trauzeugin: 'e',
    trauzeuge: '',
    baby: '',
    mannschaft: 'e',
    chor: '',
    team: '',
  },
  ...{
    meerschweinchen: '',
    kaninchen: '',
    huhn: '',
    papagei: '',
    pony: '',
    mädels: 'e',
    jungs: 'e',
  },
  ...{ erzieherin: 'e', erzieher: '', hausmeister: '', partner: '', partnerin: 'e', klasse: 'e' },
  ...{
    hebamme: 'e',
    ärztin: 'e',
    arzt: '',
    pfleger: '',
    patentante: 'e',
    patenonkel: '',
    ehemann: '',
  },
  ...{
    ehefrau: 'e',
    zwilling: '',
    zwillingsschwester: 'e',
    zwillingsbruder: '',
    azubi: '',
    welpe: '',
  },
  ...{
    schildkröte: 'e',
    hase: '',
    goldfisch: '',
    wellensittich: '',
    esel: '',
    kuh: 'e',
    ziege: 'e',
  },
}

/** Relatives that are called by this word, like a name. */
const called: Record<string, string> = {
  ...{ mama: 'Mama', mami: 'Mami', mutti: 'Mutti', papa: 'Papa', papi: 'Papi', vati: 'Vati' },
  ...{ oma: 'Oma', omi: 'Omi', opa: 'Opa', opi: 'Opi', oppa: 'Oppa' },
}

/** Words in front of a name that belong to it. */
const titles: Record<string, string> = {
  ...{ herr: 'Herr', herrn: 'Herr', frau: 'Frau', dr: 'Dr.', doktor: 'Doktor', pfarrer: 'Pfarrer' },
  ...{ tante: 'Tante', onkel: 'Onkel', oma: 'Oma', opa: 'Opa', schwester: 'Schwester' },
}
const clubs =
  /^(?:SV|TSV|FC|VfB|VfL|TuS|SC|TV|SG|FSV|SpVgg|BSC|HSV|HSG|ESV|DJK|Feuerwehr|Kegelclub|Chor|Verein|Musikverein|Schützenverein)$/iu

const places = listOf(`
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
`)
/** Places that are also words. */
const doubtfulPlaces = listOf('essen halle rom hagen worms bali island')

const times =
  /^(?:Montag|Dienstag|Mittwoch|Donnerstag|Freitag|Samstag|Sonnabend|Sonntag|Januar|Februar|März|April|Mai|Juni|Juli|August|September|Oktober|November|Dezember|Frühling|Sommer|Herbst|Winter|Weihnachten|Ostern|Pfingsten|Silvester|Neujahr|Heiligabend)$/iu
const noName =
  /^(?:.+(?:ung|heit|keit|schaft|ität|tion|ment|chen|stag|zeit|jahre?n?|tage?n?|wochen?)|hause|haus|rente|ruhe|liebe|jahren|sicht|spaß|deutsch|englisch|ihnen|ihr|ihre|ihrer|ihrem|ihren|sie|du|dir|euch|euer|bei|zu|das|der|die|und|für|wie|alles|andere|erste|zweite|dritte|letzte|text|titel|lied|song|refrain|strophe|zeile|wort|ende|anfang|reim|melodie|papiere|wohnung|glück|stolz|humor)$/iu

interface Word {
  text: string
  low: string
  isCapital: boolean
  /** Follows the last word without a pause. */
  isNext: boolean
  isFirst: boolean
}

const wordsIn = (text: string): Word[] =>
  [...text.matchAll(/[\p{L}\p{M}]+(?:['’-][\p{L}\p{M}]+)*/gu)].map(({ 0: word, index }) => {
    const before = text.slice(0, index)
    return {
      text: word,
      low: word.toLowerCase(),
      isCapital: /^\p{Lu}/u.test(word),
      isNext: /(?:[\p{L}\p{M}]|\b(?:Dr|Prof|St)\.) $/u.test(before),
      isFirst: /(?:^|[.!?:\n]["“„]?)\s*$/u.test(before) && !/\b(?:dr|st)\.\s*$/i.test(before),
    }
  })

/** A noun or another word that the agent knows, which is no name. */
const isKnownWord = ({ text, low }: Word) =>
  noName.test(text) ||
  Object.hasOwn(kin, low) ||
  times.test(text) ||
  signsIn(text, german).length > 0 ||
  themesIn(text, german).length > 0

const isFirstName = ({ low, isCapital, isFirst }: Word) =>
  firstNames.has(low) && (!doubtful.has(low) || (isCapital && !isFirst))

/** "Annas Hochzeit" */
const owner = ({ low, text }: Word) =>
  low.endsWith('s') && firstNames.has(low.slice(0, -1)) && !doubtful.has(low.slice(0, -1))
    ? text.slice(0, -1)
    : undefined

const possessive =
  /^(?:mein|unser|dein|euer|eure)(?:e|er|en|em|es|n|m|s)?$|^(?:unsre|unsern|unserm|meim|mei)$/
const naming = /^(?:heißt|heisst|heist|hieß|hiess|namens|genannt|nennen|nenne)$/

const adverb =
  /^(?:übrigens|ja|auch|doch|jetzt|eigentlich|nämlich|halt|aber|nur|so|immer|noch|nicht|seit|wird|also|eben|einfach|wirklich)$/

/** The writer's own name: "Ich bin Olena". */
const ownName =
  /(?<=\b(?:[Ii]ch (?:bin|heiße|heisse)(?: die| der)?|[Mm]ein Name ist|[Hh]ier (?:ist|schreibt)) )\p{Lu}\p{Ll}+/gu

export function hearGerman(message: string): NamedWords {
  const text = message.replace(ownName, '…')
  const named: NamedWords = { who: [], place: [], time: [], thing: [] }
  const add = (kind: keyof NamedWords, word: string) => {
    const known = named[kind].findIndex((one) => folded(one) === folded(word))
    if (known < 0) named[kind].push(word)
  }
  const words = wordsIn(text)
  const follows = (at: number) => (words[at + 1]?.isNext ? words[at + 1] : undefined)
  for (let at = 0; at < words.length; at++) {
    const word = words[at]!
    const next = follows(at)
    const before = word.isNext ? words[at - 1] : undefined
    const isMine = /^(?:mein|unser|dein|euer|eure|sein|ihr)(?:e[mnrs]?)?$/.test(before?.low ?? '')
    const isOwn = [1, 2].some((back) => possessive.test(words[at - back]?.low ?? ''))
    const isNamed = (one: Word | undefined): one is Word =>
      !!one && (isFirstName(one) || (one.isCapital && !isKnownWord(one)))
    const title = titles[word.low]
    const degree = /^(?:dr|prof|doktor|professor)$/.test(next?.low ?? '')
      ? follows(at + 1)
      : undefined
    if (title && isNamed(degree)) {
      add('who', `${title} ${next!.text.replace(/^(Dr|Prof)$/, '$1.')} ${degree.text}`)
      at += 2
    } else if (title && isNamed(next) && !(isMine && /^(?:frau|schwester)$/.test(word.low))) {
      add('who', `${title} ${capital(next.text)}`)
      at++
    } else if (/^(?:sv|tsv|fc|vfb|vfl|tus|hsg|fsv)$/.test(word.text) && next) {
      const name = { tus: 'TuS', vfb: 'VfB', vfl: 'VfL' }[word.text] ?? word.text.toUpperCase()
      add('who', `${name} ${capital(next.text)}`)
      at++
    } else if (clubs.test(word.text) && word.isCapital && next?.isCapital && !isKnownWord(next)) {
      const more = words.slice(at + 1).findIndex((one) => !one.isCapital || !one.isNext)
      const name = words.slice(at, more < 0 ? undefined : at + 1 + more)
      const article =
        word.low === 'feuerwehr' ? 'die ' : /(?:club|chor|verein)$/.test(word.low) ? 'der ' : ''
      add('who', article + name.map((one) => one.text).join(' '))
      at += name.length - 1
    } else if (
      Object.hasOwn(kin, word.low) &&
      (isNamed(next) || Object.hasOwn(titles, follows(at)?.low ?? ''))
    )
      continue
    else if (
      Object.hasOwn(called, word.low) &&
      (!isOwn || word.low === 'mama' || word.low === 'papa')
    ) {
      add('who', called[word.low]!)
    } else if (Object.hasOwn(kin, word.low) && isOwn && (word.isCapital || !next?.isCapital)) {
      const whose = words.slice(Math.max(0, at - 2), at).find((one) => possessive.test(one.low))!
      const stem = whose.low.startsWith('u') ? 'unser' : 'mein'
      add('who', `${stem}${kin[word.low]} ${capital(word.text)}`)
    } else if (times.test(word.text) && word.isCapital) add('time', word.text)
    else if (before && naming.test(before.low) && !isKnownWord(word) && !adverb.test(word.low))
      add('who', capital(word.text))
    else if (places.has(word.low) && (!doubtfulPlaces.has(word.low) || isPlace(word, before)))
      add('place', capital(word.text))
    else if (isFirstName(word)) add('who', capital(word.text))
    else if (owner(word)) add('who', capital(owner(word)!))
    else if (!word.isCapital || isKnownWord(word)) continue
    else if (isPlace(word, before)) add('place', word.text)
    else if (before?.isCapital && before.isNext && possessive.test(words[at - 2]!.low))
      add('who', word.text) // "unsere Putzfrau Halina"
    else if (isPerson(before, follows(at)) || (before && Object.hasOwn(kin, before.low)))
      add('who', word.text)
    else if (!word.isFirst) add('thing', word.text)
  }
  return named
}

const streets = /(?:straße|gasse|allee)$/
/** "nach Husum", "in der Lindengasse" */
const isPlace = ({ low, isCapital }: Word, before?: Word) =>
  isCapital &&
  !!before &&
  (/^(?:nach|in|aus|bei)$/.test(before.low) ||
    (/^(?:im|der|am|vom)$/.test(before.low) && low.length > 8 && streets.test(low)))

/** "für Wastl", "Ben und Olga" */
const isPerson = (before?: Word, next?: Word) =>
  !!before && /^(?:für|von)$/.test(before.low) && !next?.isCapital
