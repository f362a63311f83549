/*
 * Gives the director its Arabic voice as a single object of type DirectorTalk. Fixed sentences are
 * plain strings, while lines that depend on a place, a person, a count or a song are functions
 * that fill a template. The hour phrases are shared by the title, the shot descriptions and the
 * reported changes, so a new wording shows up in all of them. No state is kept between calls. The
 * method change reads other members through this, so it has to be called on the object and not as
 * a detached function.
 */
import type { DirectorTalk } from './talk'

/**
 * The Arabic "and" is written joined to the word after it, hence a space before the letter and
 * none behind it. A single word comes back unchanged.
 */
const listed = (words: readonly string[]) => words.join(' و')
/**
 * Each phrase brings its own preposition, so templates put it straight after a place or a verb.
 */
const hours = {
  dawn: 'عند الفجر',
  day: 'في النهار',
  dusk: 'عند الغروب',
  night: 'في الليل',
} as const

export const arabic: DirectorTalk = {
  scenes: {
    hills: 'التلال',
    dune: 'الصحراء',
    peaks: 'الجبال',
    tide: 'الشاطئ',
    wave: 'البحر',
    lighthouse: 'المنارة',
    boat: 'القارب',
    road: 'الطريق',
    sunrays: 'الشمس',
    planet: 'النجوم',
    eclipse: 'القمر',
    house: 'البيت',
    roof: 'السطح',
    window: 'النافذة',
    lanterns: 'الفوانيس',
    umbrella: 'المطر',
    city: 'المدينة',
    train: 'القطار',
    candle: 'الشمعة',
    cup: 'طاولة المطبخ',
    tent: 'الغابة',
    snow: 'الثلج',
    stairs: 'الدرج',
    arches: 'القوس',
    leaves: 'الحديقة',
    leaf: 'أوراق الخريف',
    fruit: 'البستان',
    thread: 'الخيط',
    balloon: 'البالون',
    kite: 'الطائرة الورقية',
    plane: 'الطائرة',
    cat: 'القطة',
    fish: 'السمك',
    radio: 'الراديو',
    record: 'الأسطوانة',
    keys: 'البيانو',
    cactus: 'الصبار',
  },
  hours,
  // Turns "my" into "your" for a relative or friend. Father and brother need a long vowel before
  // the new ending, so أبي becomes أبوك, while أمي simply becomes أمك. The first result no longer
  // ends in ي, so the second pattern leaves it alone. Both patterns cover the whole name, and a
  // longer phrase passes through unchanged.
  yours: (name) =>
    name
      .replace(/^(أب|أخ)ي$/u, '$1وك')
      .replace(/^(أم|أخت|جدت|جد|ابنت|ابن|زوجت|زوج|صديقت|صديق|خالت|عمت|خال|عم)ي$/u, '$1ك'),
  // Arabic uses the name as it stands, here and in plain. Possession is an ending of the noun, so
  // there is no leading word to cut off.
  sung: (name) => name,
  plain: (name) => name,
  lead: 'الشخصية الرئيسية',
  asGiven: 'كما في صورتك',
  somebody: 'شخص واحد',
  nobody: 'الضوء',
  loudest: 'أعلى لحظة في اللحن',
  quote: (line) => `«${line}»`,

  thinking: {
    idea: 'أستمع إلى المقطع الذي اخترته…',
    reference: 'أشاهد الفيديو لقطة بعد لقطة…',
    picture: 'أنظر إلى ما أعطيتني…',
    plan: 'أراجع الخطة…',
  },
  title: (place, hour) => `${place}، ${hours[hour]}`,
  promises: {
    calm: [
      ({ who, line }) => `لا يتحرك شيء إلا ${who}، حتى ${line}.`,
      ({ who, line }) => `نظرات طويلة هادئة: ${who}، وأطولها عند ${line}.`,
    ],
    steady: [
      ({ who, line }) => `سطرًا بعد سطر نقترب: ${who}، حتى ${line}.`,
      ({ who, line }) => `دورة واحدة وفي وسطها ${who}، ثم سكون عند ${line}.`,
    ],
    quick: [
      ({ who, line }) => `قطع على الإيقاع: لمحات من ${who}، حتى ${line}.`,
      ({ who, line }) => `دائمًا أمامنا بخطوة: ${who}، ونلتقط أنفاسنا عند ${line}.`,
    ],
  },
  // Pairs of a title and a sentence. The order matters, because the text of remake says that the
  // director picks the first. Only that one names the person; the other two ignore the argument.
  remakes: (who) => [
    [`في المقدمة: ${who}`, `كل قطع وكل حركة تبقى. الجديد هو ${who}.`],
    ['وجه جديد', 'الحركات نفسها مع وجه لا يعرفه أحد بعد.'],
    ['بلا أشخاص', 'تبقى الأشكال والألوان وحدها، بإيقاع الأصل.'],
  ],
  shot({ place, hour, move, who, hasPrint }) {
    // Left and right share one verb, as the sentence only says that the camera passes by.
    const way = { closer: 'نقترب', away: 'نبتعد', left: 'نمرّ', right: 'نمرّ' }[move]
    // An empty name drops the whole phrase together with its comma.
    const front = who ? `، وفي المقدمة ${who}` : ''
    // The sea at night with the move "closer", nobody in front and no picture gives "البحر في
    // الليل، نقترب".
    return `${place} ${hours[hour]}، ${way}${front}${hasPrint ? '، وفيها صورتك' : ''}`
  },
  shotTitle: (number) => `اللقطة ${number}`,
  sameShot: (number, who) =>
    `اللقطة ${number} من الفيديو، بألوان مسطحة${who ? `، وفي المقدمة ${who}` : ''}`,

  told: (place, song) =>
    `${place} مع «${song}»: أرى الصورة. هذه ثلاث طرق لتصويرها، وأنا أختار الأولى.`,
  asked: (line) => `${line} لا يفارقني. هذه ثلاثة اتجاهات، وأنا أختار الأول.`,
  others: 'لا بأس. درت حول الأغنية مرة أخرى، وهذه ثلاث أفكار غيرها.',
  remake: (video) =>
    `شاهدت «${video}» لقطة بعد لقطة، ويمكن أن يبقى القطع كما هو. ما يتغير هو من يظهر فيه. أنا أختار الأول.`,
  askWho: (title, who) => `إذن «${title}». بقي ${who}: أعطني صورة، أو دعني أصمّم الشكل.`,
  // The offer to draw is added only if canDraw is set. Otherwise the sentence asks for a photo
  // alone.
  askFor: (name, canDraw) => `فكرة جميلة: ${name}. أرني صورة${canDraw ? '، أو دعني أرسمها' : ''}.`,
  askAgain: 'هل لديك صورة، أم أصمّمها أنا؟',
  askSong: 'يسعدني تصوير ذلك. لأي أغنية؟',
  song: 'الأغنية',
  seen: {
    face: 'وجه لا يُنسى. أراه من الأمام فقط، لذلك يبقى الفيلم على هذه الزاوية.',
    figure: 'هذا يساعد كثيرًا. أرى الجسم كاملًا، فسيبقى الشخص نفسه في كل لقطة.',
    thing: 'سيدخل الفيلم كما هو.',
  },
  soundKept: 'حفظت الصوت مع الفيلم. في الوقت الحالي تُسمع الأغنية وحدها.',
  designs: (names) => `هكذا سأرسم ${listed(names)}. إن لم تعجبك كلمة فغيّرها الآن، وستتبعها الصورة.`,
  drawing: 'أرسم الآن. أمهلني بضع ثوانٍ.',
  drawingFailed: 'صورة واحدة لم تنجح. هل أرسمها مرة أخرى؟',
  review: 'ها هي. هل تبدو لك صحيحة؟',
  restored: (name) => `عادت الصورة السابقة: ${name}. هل نبقيها؟`,
  // A label followed by the number reads well for any count, whereas an Arabic noun would change
  // its form with the number. The same holds for sameShots.
  shots: (count, place, line) =>
    `عدد اللقطات: ${count}، مقطوعة حيث تتنفس الأغنية. نبدأ من ${place}، ونقترب أكثر عند ${line}.`,
  sameShots: (count) => `عدد اللقطات: ${count}، والقطع في مواضعه كما في الفيديو.`,
  confirm: (seconds, music) =>
    `المدة ${seconds} ثانية مع «${music}». كل شيء جاهز. هل أبدأ التصوير؟`,
  filming: 'بدأ التصوير! يمكنك إغلاق التطبيق، وستجد الفيلم هنا عند عودتك.',
  stillFilming: 'ما زلت أصوّر. ستجده هنا فور انتهائه.',
  filmed: (music) => `ها هو الفيلم، مقطوع على «${music}». ارفع الصوت قبل أن تشغّله.`,
  // Numbers are joined in the manner of listed, so shots 2 and 5 read "2 و5".
  shotFailed: (numbers) => `لم تنجح اللقطة ${numbers.join(' و')}. البقية محفوظة ولن يُعاد تصويرها.`,
  assemblyFailed: 'كل اللقطات موجودة لكنها لم تجتمع. حاول مرة أخرى، ولن يُعاد تصوير شيء.',
  unclear: 'يمكنني تغيير المكان والضوء والإيقاع ومن يظهر فيه.',
  kinds: {
    character: 'شخص تعرفه',
    wardrobe: 'شيء يُلبس',
    object: 'شيء له معنى',
    scene: 'مكان تعرفه',
    style: 'صورة بالمزاج المناسب',
  },
  edited: (name) => `غيّرت «${name}».`,
  taken: 'فهمت. هكذا سنصوّره.',
  // Changes are whole clauses, so they are separated by the Arabic comma and not by the "and" that
  // listed puts between names.
  noted: (changes) => `سجّلت للنسخة القادمة: ${changes.join('، ')}.`,
  moreOrFilm: 'هل من تغيير آخر، أم أبدأ التصوير؟',
  beyondMe: (order) => `${order}: هذا ليس بوسعي.`,
  givenStays: 'تبقى صورتك كما أعطيتها. قل «أزل الصورة» فأرسم بدلًا منها.',
  outdated: 'كان ذلك من خطة سابقة. نحن هنا الآن.',
  // Returns a clause without a full stop, since changed and noted set several of them in one
  // sentence and add the stop themselves.
  change(wish) {
    switch (wish.kind) {
      case 'hour':
        return `أصبح المشهد ${hours[wish.hour]}`
      case 'slower':
        return 'تبقى كل صورة أطول'
      case 'faster':
        return 'صار القطع أسرع'
      case 'people':
        // A named person is mentioned first. Only without a name does isWanted decide between
        // people coming back and people leaving.
        if (wish.who) return `${this.yours(wish.who)} في الصورة الآن`
        return wish.isWanted ? 'عاد الأشخاص إلى الصورة' : 'لا أحد في الصورة'
      case 'place':
        // An empty name falls back to the word for the scene, so a place with the scene "tide" and
        // no name reads "انتقلنا إلى الشاطئ".
        return `انتقلنا إلى ${wish.place.name || this.scenes[wish.place.scene]}`
      case 'without':
        return `بدون ${wish.place.name}`
      case 'with':
        return `أضفت ${wish.place.name}`
      // This wish has no clause of its own. The joins in changed and noted don't filter out empty
      // texts.
      case 'elsewhere':
        return ''
      case 'look':
        return `المظهر الجديد: ${wish.who}`
      case 'photo':
        return 'خرجت صورتك من الفيلم'
      case 'drop':
        return 'حُذفت تلك اللقطة'
    }
  },
  changed: (changes) => `تم: ${changes.join('، ')}. وبقي كل شيء آخر كما كان.`,
  sameAgain: 'هو كذلك من قبل، فتركته كما هو.',
  cutsStay:
    'تبقى الأماكن والضوء والقطع كما في الفيديو. يمكنني تغيير من يقف في المقدمة، أو إخراج الجميع.',
  pleased: 'هذا يسعدني كثيرًا.',
  offSubject: 'لا أعرف إلا الأفلام، فاسأل غيري عن هذا.',
  question: {
    sources: 'ما أول ما تراه حين تسمع هذه الأغنية؟',
    directions: 'أي الثلاثة أقرب إليك؟',
    designs: 'هل أرسمها هكذا؟',
    review: 'هل تبدو الصور صحيحة لك؟',
    shots: 'هل نصوّرها بهذا الترتيب؟',
    confirm: 'هل أبدأ التصوير؟',
    done: 'ما الذي تودّ تغييره في الفيلم؟',
  },

  buttons: {
    // A button is a pair: a short label, then a full sentence in the user's voice.
    take: (title) => [`اختر «${title}»`, `لنأخذ «${title}».`],
    others: ['أفكار أخرى', 'أرني أفكارًا أخرى.'],
    design: (name) => ['صمّمها لي', `صمّم لي ${name} وأرني الشكل أولًا.`],
    upload: ['ارفع صورة', 'سأعطيك صورة.'],
    choose: ['اختر من المكتبة', 'سأختار شيئًا عندي.'],
    skip: ['تخطَّ الآن', 'تخطَّ هذا وتابع.'],
    goOn: ['تابع الإنشاء', 'تابع به.'],
    draw: ['ارسمها', 'نعم، ارسمها.'],
    approveDesigns: ['هكذا تمامًا', 'هكذا تمامًا. أرني اللقطات.'],
    redraw: ['ارسم غيرها', 'ارسمها بشكل مختلف.'],
    approveShots: ['صوّرها هكذا', 'نعم، صوّرها هكذا.'],
    slower: ['صور أهدأ', 'أبطأ من فضلك.'],
    atNight: ['في الليل', 'في الليل من فضلك.'],
    film: ['أنشئ الفيلم', 'أنشئ الفيلم.'],
    nextVersion: ['صوّر النسخة التالية', 'صوّر النسخة التالية بتعديلاتي.'],
  },
  fields: {
    name: 'الاسم',
    title: 'العنوان',
    idea: 'الفكرة',
    look: 'الشكل',
    picture: 'ما نراه',
  },
}
