/*
 * Supplies twelve complete songs as plain data: three in Spanish, two in Portuguese, three in
 * French, two in German and two in Italian, grouped in that order. Each entry pairs the words of a
 * song with what is needed to present it, from its style and sound to a scene. The short key in
 * `by` ties a song to its writer, and teo, luz and clara also appear in songsOnTheWay, so a
 * changed key has to change in both places. The import is for types only, so loading this module
 * runs nothing except the building of one array, which every importer then shares.
 */
import type { SongText } from './songText'

/**
 * `style` and `scene` hold English keys whatever the song's language, while `sound`, `tags` and
 * `mood` are written in that language: the two waltzes both have style 'waltz' but are tagged
 * 'valsa' and 'valzer'. Translating a key would break that split. The lyrics are template
 * literals, so line breaks and the indentation before each line are part of the string; only the
 * first 'verse' has no spaces before it, because it follows the backtick directly. A backtick or a
 * dollar sign with an opening brace inside the words would end the text or start an expression.
 */
export const songsEurope: SongText[] = [
  {
    by: 'teo',
    title: 'La radio del vecino',
    language: 'es',
    style: 'bossa',
    sound: 'Bossa suave, guitarra española',
    tags: ['bossa', 'barrio'],
    mood: 'Una pared muy fina',
    scene: 'window',
    lyrics: `verse
      El vecino tiene un disco
      que se salta en el final,
      yo le canto lo que falta
      al otro lado del cristal.
      chorus
      Sube un poco, sube un poco,
      que no llego a la canción,
      tú pones la guitarra
      y yo pongo la razón.
      verse
      Nunca supe su apellido,
      nunca supe su reloj,
      pero sé que cada martes
      desafina como yo.`,
  },
  {
    by: 'teo',
    title: 'Mapa de tu espalda',
    language: 'es',
    style: 'ballad',
    sound: 'Balada de piano, voz cercana',
    tags: ['balada', 'amor'],
    mood: 'Geografía lenta',
    scene: 'thread',
    lyrics: `verse
      Tengo un mapa de tu espalda
      dibujado con el sol,
      tres lunares son el norte
      y el verano es un color.
      chorus
      Si me pierdo, que sea cerca,
      si me encuentras, que sea hoy,
      no hace falta que despiertes,
      yo te digo dónde estoy.
      verse
      Hay un río que no nombras
      y una calle sin salir,
      yo camino con cuidado
      para no hacerte reír.`,
  },
  {
    by: 'luz',
    title: 'Abuela en bicicleta',
    language: 'es',
    style: 'city',
    sound: 'Pop alegre, palmas, bajo saltarín',
    tags: ['pop', 'familia'],
    mood: 'Ochenta años, cuesta abajo',
    scene: 'balloon',
    lyrics: `verse
      Mi abuela compró una bici
      del color de un limón,
      dijo que el bastón le aburre
      y que el bus va sin canción.
      chorus
      ¡Paso, paso, que va mi abuela!
      con el viento en el mantón,
      los semáforos la esperan
      y le dicen que es mejor.
      verse
      Lleva pan en una cesta
      y un clavel en el timón,
      si le preguntan la prisa
      dice: tengo corazón.`,
  },
  {
    by: 'ines',
    title: 'Sal na Janela',
    language: 'pt',
    style: 'bossa',
    sound: 'Bossa ao fim da tarde, violão e voz',
    tags: ['bossa', 'mar'],
    mood: 'Domingo sem relógio',
    scene: 'tide',
    lyrics: `verse
      O mar deixou um recado
      de sal no meu vidro azul,
      dizia que volta tarde
      e que o vento vem do sul.
      chorus
      Deixa a janela aberta,
      deixa o café no lugar,
      quem tem saudade não corre,
      sabe de cor esperar.
      verse
      A rua guarda as cadeiras,
      a noite guarda o jornal,
      eu guardo a tua camisa
      ainda com cheiro a sal.`,
  },
  {
    by: 'ines',
    title: 'Elétrico 28',
    language: 'pt',
    style: 'waltz',
    sound: 'Valsa de rua, acordeão e piano',
    tags: ['valsa', 'lisboa'],
    mood: 'Curvas que sabem dançar',
    scene: 'train',
    lyrics: `verse
      Sobe devagar a colina,
      range no mesmo lugar,
      leva três velhas e um gato
      que nunca quis pagar.
      chorus
      Roda, roda, amarelo,
      dobra a esquina outra vez,
      se eu perder a paragem
      é porque o coração fez.
      verse
      Vi-te na porta da frente,
      desci na porta de trás,
      há vinte e oito maneiras
      de não te ver nunca mais.`,
  },
  {
    by: 'amadou',
    title: 'Les clés de Dakar',
    language: 'fr',
    style: 'folk',
    sound: 'Folk chaud, kora et guitare',
    tags: ['folk', 'voyage'],
    mood: 'Une poche pleine de portes',
    scene: 'boat',
    lyrics: `verse
      J’ai gardé les clés d’une porte
      qui n’ouvre plus sur rien,
      elles chantent dans ma poche
      quand je marche le matin.
      chorus
      Ô ma ville au bord du vent,
      garde-moi un peu de sel,
      je reviens de temps en temps
      par le bruit d’une ritournelle.
      verse
      Ici la neige est polie,
      elle frappe avant d’entrer,
      moi j’ai mis trois ans, je crois,
      à savoir m’excuser.`,
  },
  {
    by: 'amadou',
    title: 'Dimanche sans parapluie',
    language: 'fr',
    style: 'city',
    sound: 'Pop légère, claviers, rythme dansant',
    tags: ['pop', 'pluie'],
    mood: 'Trempés, ravis',
    scene: 'umbrella',
    lyrics: `verse
      La météo disait soleil,
      la météo mentait,
      on a couru sous les platanes
      et c’est toi qui riais.
      chorus
      Dimanche sans parapluie,
      les chaussures à la main,
      si c’est ça, le mauvais temps,
      j’en reprends pour demain.
      verse
      Le kiosque était fermé,
      le monde aussi, je crois,
      il restait sous un auvent
      juste la place pour trois.`,
  },
  {
    by: 'amadou',
    title: 'Minuit, ligne 4',
    language: 'fr',
    style: 'synthwave',
    sound: 'Synthés nocturnes, basse ronde',
    tags: ['électro', 'nuit'],
    mood: 'Néons dans les yeux des gens',
    scene: 'city',
    lyrics: `verse
      Les néons font des rivières
      sur les manteaux mouillés,
      une fille écrit son nom
      sur la vitre embuée.
      chorus
      Minuit, ligne quatre,
      personne ne descend,
      on a tous le même visage
      quand le tunnel nous prend.
      verse
      Elle efface et recommence,
      le train freine à côté,
      j’ai lu la moitié d’une lettre
      et je l’ai inventée.`,
  },
  {
    by: 'clara',
    title: 'Kastanien im Mantel',
    language: 'de',
    style: 'folk',
    sound: 'Herbstlicher Folk, Gitarre, Cello',
    tags: ['folk', 'herbst'],
    mood: 'Volle Taschen, leere Alleen',
    scene: 'leaf',
    lyrics: `verse
      Im Mantel vom letzten Jahr
      liegt eine Kastanie noch,
      so glatt wie ein Versprechen,
      so rund wie ein Knopfloch.
      chorus
      Halt sie fest, halt sie warm,
      der Winter ist noch weit,
      ich trag dich in der Tasche
      durch die ganze Dunkelheit.
      verse
      Du hast sie mir gegeben,
      da war die Brücke nass,
      du sagtest, das ist gar nichts,
      und ich behielt das.`,
  },
  {
    by: 'clara',
    title: 'Nachtbäcker',
    language: 'de',
    style: 'house',
    sound: 'Warmer House, tiefe Orgel',
    tags: ['house', 'nacht'],
    mood: 'Drei Uhr früh, Mehl im Haar',
    scene: 'window',
    lyrics: `verse
      Wir kommen aus dem Keller,
      der Bass hängt noch im Bein,
      da brennt ein Licht beim Bäcker,
      er lässt uns wieder rein.
      chorus
      Nachtbäcker, Nachtbäcker,
      tanz mit uns im Mehl,
      die Stadt ist noch im Ofen
      und der Morgen geht nicht fehl.
      verse
      Er dreht das Radio lauter,
      er klopft den Takt aufs Blech,
      wer nachts um drei noch lächelt,
      der kommt vom Tag nicht weg.`,
  },
  {
    by: 'giulia',
    title: 'Mezzogiorno',
    language: 'it',
    style: 'waltz',
    sound: 'Valzer lento, pianoforte, archi',
    tags: ['valzer', 'estate'],
    mood: 'Persiane chiuse, pesche aperte',
    scene: 'fruit',
    lyrics: `verse
      Il sole ha chiuso le porte,
      la piazza non parla più,
      un gatto tiene la parte
      di chi non viene quaggiù.
      chorus
      Mezzogiorno, fai piano,
      la nonna dorme di là,
      balliamo senza le scarpe
      finché l’ombra verrà.
      verse
      Le pesche sopra il giornale
      hanno macchiato il perché,
      leggevo brutte notizie,
      adesso sanno di te.`,
  },
  {
    by: 'giulia',
    title: 'Vespa Blu',
    language: 'it',
    style: 'indie',
    sound: 'Indie estivo, chitarre pulite',
    tags: ['indie', 'estate'],
    mood: 'Senza casco nei sogni',
    scene: 'road',
    lyrics: `verse
      L’hai comprata senza freni
      da un signore di Bari,
      hai detto: tanto in salita
      i freni non sono cari.
      chorus
      Blu come il mare alle sei,
      blu come dire non so,
      tieniti forte alla giacca,
      io di sicuro non lo farò.
      verse
      Abbiamo perso la strada,
      poi la strada ha perso noi,
      c’era un campo di girasoli
      girati verso di noi.`,
  },
]
