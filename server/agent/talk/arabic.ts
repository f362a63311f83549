/*
 * Supplies the agent's spoken lines in Arabic as one object of fixed strings and small template
 * functions that satisfies the shared Talk type. Words the user gave are prepared by the helpers
 * on top: a possessive meaning "my" is turned into "your", then the list is joined in the Arabic
 * way and set into a sentence. No state is kept between calls and no order of calls is needed.
 * Where a sentence has variants, the choice rests on an empty list or on the key passed in.
 */
import { doubtfulNames, firstNames } from '../arabicNames'
import { folded } from '../hearing/signs'
import { textsIn } from '../lyrics'
import type { NamedWords } from '../types'
import type { Talk } from './talk'

/**
 * Arabic writes و ("and") attached to the word after it, so the separator has a space before it
 * and none behind. One word comes back unchanged, and an empty list gives an empty string, which
 * is why callers test the length first.
 */
const listed = (words: readonly string[]) => words.join(' و')
/**
 * Keeps yours from touching names: one that ends in ي would otherwise lose that letter to ك. The
 * whole text is looked up at once, so a longer phrase found in neither set still goes on to the
 * patterns.
 */
const isName = (word: string) => firstNames.has(folded(word)) || doubtfulNames.has(folded(word))
/** "My mother" becomes "your mother". */
const yours = (text: string) =>
  isName(text)
    ? text
    : text
        .replace(/(?<!\p{L})(أب|أخ)ي(?!\p{L})/gu, '$1يك')
        .replace(/(?<!\p{L})(?!ال|سامي|علي|رامي)(\p{L}{2,})ي(?!\p{L})/gu, '$1ك')
/**
 * Only who is passed through yours, which makes أمي into أمك and أبي into أبيك. Its pattern for
 * father and brother must run before the general one, which would turn أبي into أبك. Places and
 * times stay as they came, since a plain noun such as نادي would be mistaken for a possessive and
 * become نادك.
 */
const all = ({ who, place, time }: NamedWords) => [...who.map(yours), ...place, ...time]

export const arabicTalk: Talk = {
  marks: {
    alone: { verses: ['', ''], chorus: '', sound: '' },
    duet: { verses: ['الصوت الأول', 'الصوت الثاني'], chorus: 'معًا', sound: 'ثنائي' },
    choir: { verses: ['صوت واحد', 'صوت واحد'], chorus: 'الجميع', sound: 'كورال' },
    letter: { verses: ['نصف محكيّ', 'غناء'], chorus: '', sound: 'مقطع أول محكيّ' },
    child: { verses: ['طفل', 'كبير'], chorus: 'معًا', sound: 'صوت طفل وصوت كبير' },
    hummed: { verses: ['قريب جدًّا', 'قريب جدًّا'], chorus: 'دندنة', sound: 'صوت هامس' },
    man: { verses: ['', ''], chorus: '', sound: 'صوت رجل' },
    woman: { verses: ['', ''], chorus: '', sound: 'صوت امرأة' },
    children: { verses: ['أطفال', 'أطفال'], chorus: 'كلّ الأطفال', sound: 'كورال أطفال' },
    nobody: { verses: ['', ''], chorus: '', sound: 'موسيقى بلا غناء' },
  },
  voiceLike: (name) => `صوت ${name}`,
  without: (name) => `بلا ${name}`,
  speaker: (voice) =>
    ({
      alone: 'أنت وحدك، ولا أحد غيرك في الغرفة.',
      duet: 'صوتان يتناوبان ثمّ يلتقيان في اللازمة.',
      choir: 'صوت يحكي، والشارع كلّه يغنّي اللازمة.',
      letter: 'رسالة تُقرأ بصوت عالٍ، ثمّ تصير أغنية.',
      man: 'صوت رجل واحد، بهدوء.',
      woman: 'صوت امرأة واحدة، بهدوء.',
      children: 'صفّ من الأطفال يغنّون معًا.',
      nobody: 'لا أحد يغنّي، والمكان كلّه للموسيقى.',
      child: 'يبدأ طفل، ويكمل كبير، ويختمانها معًا.',
      hummed: 'غناء خافت يكاد لا يسمعه أحد.',
    })[voice],
  // Facts are not repeated one by one; if there are any, the single word in told stands for them
  // at the end of the list. With أمي as the only person and one fact, the kept part ends in "أمك
  // وحكايتك". With neither names nor facts, the sentence promises to keep the feeling instead.
  // Reading arabicTalk inside its own literal works because the function runs only after the
  // constant is set.
  heard: ({ theme, named, not, facts }) => {
    const words = [...all(named), ...(facts.length > 0 ? [arabicTalk.told] : [])]
    const kept = words.length > 0 ? `سأحتفظ فيها بـ: ${listed(words)}` : 'سأحتفظ بهذا الشعور فيها'
    return `${textsIn('ar').themes[theme].opening} ${kept}${not.length > 0 ? `، دون ${listed(not)}` : ''}، وهذه ثلاث طرق لغنائها.`
  },
  otherIdeas: ['حسنًا، لنجرّب من باب آخر. ثلاث أفكار جديدة:', 'لم تكن تلك إذن. ما رأيك في هذه؟'],
  // Here named is a plain list of words, not the grouped object that heard takes, so every entry
  // goes through yours.
  heardMore: (named) =>
    named.length > 0
      ? `جميل أنّك قلت ذلك، سأضيف ${listed(named.map(yours))}. يمكن أن تكون هكذا:`
      : 'بكلّ سرور. مثلًا هكذا:',
  ideaQuestions: () => [
    'هل يمكن أن يغنّيها شخصان؟',
    'هل يمكن أن تكون أكثر مرحًا؟',
    'اكتبها مباشرة، أثق بك',
  ],
  askIdea: {
    prose: 'بكلّ سرور. من أو ما الذي يشغل بالك اليوم؟ جملة واحدة تكفي.',
    answers: ['شخص أشتاق إليه قليلًا', 'مكان كنت فيه سعيدًا', 'أصدقائي وحكاياتنا المضحكة'],
  },
  whichIdea: 'أيّها تختار؟ أو قل «اكتبها مباشرة» وسأختار أنا.',
  otherTitles: 'إليك عناوين أخرى:',
  titles: ({ plan }) => `إذن «${plan.name}»، يعجبني أنا أيضًا. تحتاج الأغنية إلى اسم:`,
  titleNotes: ['جاء مع الفكرة', 'سهل في الغناء', 'يثير الفضول', 'صغير ولا يُنسى'],
  // Worded in the first person as the user's own choice, unlike the lines around it, which the
  // agent says.
  chose: (title) => `أختار العنوان «${title}»`,
  // The clause about names is left out as a whole when the list is empty, so no comma or "وفيها"
  // is left hanging.
  draft: (title, named) =>
    `هذه «${title}»${named.length > 0 ? `، وفيها ${listed(named.map(yours))}` : ''}. اقرأها بصوت عالٍ مرّة، وسأصلح ما يتعثّر.`,
  told: 'حكايتك',
  draftQuestions: ['اجعلها أقصر قليلًا', 'أريد لازمة أخرى', 'هل يمكن أن تكون أسرع؟'],
  changed: 'تمّ، وتركت الباقي كما هو:',
  nothingToChange: 'هي هكذا بالفعل، فتركت كلّ سطر كما كان. ما الذي أراجعه أيضًا؟',
  whichPart: 'أريد أن أصيب. أيّ سطر أو كلمة أو مقطع أغيّر، وماذا تحبّ أن تسمع بدلًا منه؟',
  whichWords: (place) => `بكلّ سرور. ماذا تحبّ أن تسمع مكان «${place}»؟`,
  notFound: (words) => `لم أجد «${words}» في الكلمات، فلم يتغيّر شيء هناك.`,
  unclear: (wish) => `لم أفهم «${wish}». هل تقولها بطريقة أخرى؟`,
  restored: (title, version) =>
    version === 'first' ? `عادت «${title}» إلى نسختها الأولى.` : `تراجعتُ، و«${title}» كما كانت.`,
  nothingYet: 'لا توجد كلمات لأغيّرها بعد.',
  nothingBefore: 'هذه هي النسخة الأولى، ولا شيء قبلها.',
  singer: {
    chosen: (name) => `ستُغنّى بصوتك «${name}».`,
    which: 'بكلّ سرور، لديك أكثر من صوت. أيّها يغنّي؟',
    none: 'ليس لديك صوت خاصّ هنا بعد. سجّل واحدًا، وسيغنّي.',
    // Spoken from the user's side, "with my voice", where chosen says "with your voice" about the
    // same name.
    answer: (name) => `بصوتي «${name}»`,
  },
  about: (title, length, sound) => `مدّة «${title}» نحو ${length}، وصوتها هكذا: ${sound}.`,
  pleased: 'هذا يسعدني. أكّد الكلمات على البطاقة، وستُغنّى لك نسختان.',
  afterSongs: 'على الرحب والسعة! وإن أردت تغيير شيء في الأغنية فأخبرني.',
  consoled: 'يبدو هذا ثقيلًا، وأنا سعيد بأنّك قلته هنا.',
  offSubject: 'هذا سؤال لمن هو أعلم منّي، فأنا لا أعرف إلّا الأغاني.',
  explained: 'قصدت بها صورة لا لغزًا. إن حيّرتك فقل لي أيّ سطر، وأجد لك سطرًا أبسط.',
  languages:
    'أكتب بالعربية والإنجليزية والألمانية والصينية. وإن أردت سطرًا بلغة أو لهجة أخرى فاكتبه لي وأضعه في الأغنية.',
  goOn: (title) => `هل نكمل «${title}»؟`,
  askSource: 'بكلّ سرور. أيّ أغنية أغيّر؟ اخترها هنا وسأكمل ما طلبته.',
  sheetFirst: 'أضف الملف بزرّ «+»، وسأقرأ النوتة.',
  melody: 'جميل، اللحن لك إذن. أقرأ النوتة الآن، وبعد لحظة يمكنك سماع لحنين.',
  // All three sentences are built and the one under what is picked, so a new kind of cover needs
  // its own entry here.
  cover: (title, what) =>
    ({
      lyrics: `تحتفظ «${title}» بكلّ كلماتها، والجديد هو العزف والصوت.`,
      style: `تحتفظ «${title}» بلحنها وبكلّ كلماتها، والجديد هو الأسلوب.`,
      inspiration: `استمعت إلى «${title}»، وسآخذ مزاجها لا كلماتها.`,
    })[what],
  wordsStay: 'الكلمات هنا تبقى كما هي. أستطيع أن أغيّر الصوت: الأسلوب والسرعة والآلات.',
  ownWords: 'هذه كلماتك أنت، ولن ألمس منها سطرًا. وهذه ثلاث طرق لغنائها.',
}
