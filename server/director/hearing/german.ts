/*
 * Supplies the German words and phrases for the same signs as the English list, so that the code
 * that reads signs needs no German of its own. Entries are parted by commas, and many adjectives
 * are spelled out with their endings, such as "schwarz, schwarze, schwarzer". The keys decide the
 * effect: "nachts" under `night` becomes a wish for the night, and "nur landschaft" under `nobody`
 * becomes a wish for a film without people. Which keys are filled differs from the English list;
 * `boat`, `snow` and `balloon`, for example, have entries only here.
 */
import type { FilmWords } from './signs'

/**
 * "Dreh es" is in `goOn` and in `set`. Alone it can approve a step, but "dreh es nachts" also
 * holds an hour, and `hear` looks at wishes before a yes, so the film is changed first. Entries in
 * `goOn` weigh most, since at the "confirm" step they start the filming. "Anders" under `others`
 * asks for new pictures during the review and otherwise, without any wish, mostly for new
 * directions. A lake, "see", counts as `boat`. `snow` and `balloon` are props in `hear.ts`: shown
 * in some shots, and a place to move to only if the words locate something there.
 */
export const german: FilmWords = {
  dawn: 'früh am tag, ganz früh, morgengrauen, morgendämmerung, sonnenaufgang, morgens, frühmorgens, am morgen, am frühen morgen, in der früh, früh am morgen, früh, in aller früh, morgenlicht, bevor alle wach sind, bevor jemand wach ist',
  daylight:
    'tageslicht, tagsüber, am tag, bei tag, am tage, am helllichten tag, mittag, mittags, nachmittag, nachmittags, sonnenschein, sonnig, in der sonne',
  dusk: 'sonne untergehen, sonne untergeht, sonne geht unter, untergehende sonne, untergehender sonne, tief stehende sonne, sonnenuntergang, dämmerung, abenddämmerung, abend, abends, am abend, abendlicht, abendstimmung, abendrot, goldene stunde, goldener stunde',
  night:
    'nacht, nachts, bei nacht, in der nacht, mitternacht, im dunkeln, im dunklen, dunkelheit, mondlicht, mondschein, neon, neonlicht, heute nacht',

  people:
    'menschen, mensch, leute, person, personen, gesicht, gesichter, schauspieler, figuren, jemanden',
  nobody:
    'niemand, niemanden, niemandem, keiner, menschenleer, nur landschaft, nur die landschaft, nur landschaften, nur natur, nur die natur, nur der ort, nur orte',
  lead: 'hauptfigur, hauptrolle, hauptperson, hauptdarsteller, hauptdarstellerin, held, heldin, star',

  hair: 'haar, haare, haaren, *haarig, *haarige, *haariger, frisur',
  clothes:
    'mantel, jacke, kleid, hemd, pulli, pullover, anzug, kleidung, klamotten, t-shirt, shirt, bluse, strickjacke, regenmantel, trägt, tragen, angezogen, anhaben, oberteil',
  glasses: 'brille, sonnenbrille',
  beard: 'bart, schnurrbart, schnauzer, vollbart, bärtig',
  longHair: 'langhaarig, langhaarige',
  shortHair: 'kurzhaarig, kurzhaarige, kurzhaarschnitt',
  curls: 'locken, lockig, lockige, lockiges, lockigen, gelockt, wellig, wellige',
  bun: 'dutt, zopf, pferdeschwanz, hochgesteckt, hochgesteckte, zusammengebunden',
  bob: 'bob, kinnlang, kinnlange, schulterlang, schulterlange',
  black: 'schwarz, schwarze, schwarzer, schwarzes, schwarzen, schwarzhaarig',
  brown: 'braun, braune, brauner, braunes, braunen, brünett, brünette',
  red: 'rot, rote, roter, rotes, roten',
  blue: 'blau, blaue, blauer, blaues, blauen',
  green: 'grün, grüne, grüner, grünes, grünen',
  yellow: 'gelb, gelbe, gelber, gelbes, gelben',
  white: 'weiß, weiße, weißer, weißes, weißen, beige, cremefarben',
  blond: 'blond, blonde, blonder, blondes, blonden',
  ginger: 'rothaarig, rothaarige, rothaariger',
  grey: 'grau, graue, grauer, graues, grauen, silbern',

  film: 'film, filme, video, videos, clip, musikvideo',
  shot: 'einstellung, einstellungen, szene, szenen, aufnahme, aufnahmen',
  cuts: 'schnitte, schnitt, schnitten, kamerafahrten, bewegung',
  closer: 'näher, näher ran, nahaufnahme, nah ran, großaufnahme, ranzoomen',
  wider: 'weiter weg, totale, weiter entfernt, von weitem, rauszoomen',
  photo: 'foto, fotos, bild, bilder, bildern, fotografie, selfie, selfies',

  goOn: 'passt so, passt für mich, dreh es, dreh das, dreh los, dreh den film, drehen wir, dreh, film es, film das, filme es, so drehen, loslegen, leg los, los, los gehts, mach weiter, weiter, fortfahren, mach so, mach das so, mach es so, zeichne, zeichne es, zeichne sie, zeichnen, stimmt so, stimmt, genau, genau so, genauso, so machen wir, machen wir so, kannst anfangen, fang an, nächste fassung, nächste version, kann losgehen',
  design:
    'entwirf, entwerfen, denk dir, ausdenken, erfinde, erfinden, zeichne eins, zeichne einen, zeichne eine, zeichne wen, zeichne jemanden, zeichne du, gestalte, gestalten, mach du, überlass ich dir, irgendwen, lass dir was einfallen, kreiere, erstell eins',
  skip: 'überspringen, überspring, überspringe, auslassen, skippen, skip, erstmal nicht, erst mal nicht, später, hab keins, habe keins, hab ich nicht, hab nichts, nicht nötig',
  at: 'am, an der, ans, an einem, an einer, auf, im, in, in der, in die, in den, in einer, in einem, ins, beim, bei der, unter, neben, vor, zum, zur, draußen, drinnen',
  set: 'versuchen, probieren, versuch, probier, verleg*, verlegen, spielt, spielen, spielt das, stattfinden, ort, schauplatz, hintergrund, kulisse, umziehen, drehen wir, dreh es, dreh das',

  kin: 'schwestern, brüder, söhne, töchter, paar, pärchen, freunde, freundinnen',
  drop: 'wieso ist da, warum ist da, wieso sind da, warum sind da, was soll, verschwinden, fort, bitte kein, bitte keine, bitte keinen',
  fast: 'spannend, spannender, aufregend, aufregender, mehr pepp, +mehr bewegung, +mehr schnitte, +mehr action, +dynamischer',
  slow: '+länger stehen, +atmen, +zu viel los, +zu voll, +hektisch, +hektische, +zu hektisch, +nervös, +zu nervös, +unruhig, +zu unruhig, +zappelig, +zu zappelig, +schwindlig, +schwindelig, +weniger schnitte, +längere einstellungen, +längere bilder, +zeitlupe',
  boring: 'passiert nichts, passiert nix, passiert wenig, statisch, einschläfernd',
  happy: '+mehr licht, erkennt nichts, erkennt nix, sieht nichts, sieht nix, seh nichts, seh nix',
  sad: 'dunkle, dunkles, dunklen, dunkelhaarig, +weniger licht, blendet, überbelichtet',
  others:
    'andere versionen, andere version, noch andere versionen, andere fassungen, anders, neu zeichnen, zeichne sie anders, andere zeichnen',
  more: 'zeig mehr vom, zeig mehr von, mehr vom, mehr von',
  add: 'dazu, noch dazu',
  want: 'wäre cool, wär cool, wäre super, wäre es mit, perfekt wäre, schön wäre, toll wäre, wäre schön, wäre toll, würde ich gern, ich möchte, ich hätte gern, ich hätte gerne, ich will, ich wünsche mir, wir möchten, wir wollen, wir hätten gern, dreh mir, mach mir',
  about: 'in dem, wo, das zeigt',
  any: 'was du am besten findest, das beste, was dir gefällt',
  vague:
    'stimmung, geschichte, farbe, farben, stil, stimmungen, anfang, ende, mitte, musik, gefühl, komödie, drama',
  trade:
    '*wärter, *wärterin, *fahrer, *fahrerin, *lehrer, *lehrerin, *bäcker, *bäckerin, *fischer, *maler, *malerin, *mann, mann, *frau, junge, mädchen',
  elsewhere:
    'woanders, woandershin, anderer ort, anderen ort, ein anderer ort, einen anderen ort, andere kulisse',
  too: 'warum so, wieso so',
  boat: 'see, am see, bergsee',
  snow: 'verschneit, verschneite, verschneiten',
  balloon: '*ballon',
}
