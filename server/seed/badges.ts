/** All badges. */
import type { MedalMotif } from '../media/medals'
import { type Text, texts } from '../texts'

/**
 * Holds the catalogue of badge series as plain data: each entry has a code, its wording in four
 * languages, a motif and a list of levels. Milestone series also carry a metric and thresholds,
 * and a level and its threshold belong together by their place in the two lists. Event and task
 * series have neither, so nothing here says what count would earn them. The only work done is in
 * the `texts` calls, which run once when the module loads.
 */
export interface SeriesText {
  /**
   * Identifies the series and differs for each entry. Its spelling says nothing reliable about the
   * kind of series: `milestone_plays` and `days` are both milestones, but only one has the prefix.
   */
  code: string
  /**
   * Names the series as a whole, while each level has a title of its own. Series with a single
   * level repeat the name there, the festival with the year added.
   */
  name: Text
  /**
   * A free string, independent of `acquisition`: `first_words` has the category `festival` but the
   * acquisition `event`. The compiler checks no spelling here, so a typo makes a new category.
   */
  category: string
  description: Text
  /**
   * In this list, `milestone` goes together with `metric` and `thresholds`, and the other two
   * values go with neither. The type doesn't enforce this: a milestone without thresholds would
   * still compile.
   */
  acquisition: 'milestone' | 'task' | 'event'
  /**
   * One motif serves all levels of a series, so levels differ in their texts here, not in their
   * motif.
   */
  motif: MedalMotif
  /** The metric that is counted, and the number that each level needs. */
  metric?: string
  /**
   * Runs in ascending order and has as many numbers as `levels` has entries. With [1_000, 50_000,
   * 1_000_000], a count of 60,000 meets the first two numbers but not the third, which makes it
   * the second level, "In the air". A new level needs a number at the same place; the compiler
   * doesn't compare the lengths.
   */
  thresholds?: number[]
  /**
   * The order is the rank; no level number is stored. Wording can depend on the threshold: the
   * second level of `genres` speaks of eight styles because its number is 8, so change both
   * together, in all four languages.
   */
  levels: { title: Text; description: Text }[]
  /**
   * Left out where it doesn't apply, so it reads as undefined there, not as false. It isn't tied
   * to the way of earning: two milestones and the festival have it.
   */
  isSolid?: boolean
  /**
   * A calendar day without time or time zone, so the reader of this value decides whose midnight
   * counts. `new Date` would take such a string as midnight in UTC. Only the festival has one.
   */
  startsOn?: string
  /**
   * Each text can be missing on its own: the festival has no kicker, and `first_words` has no
   * body. `theme` doesn't follow the category, as these two share the category `festival` but have
   * different themes.
   */
  celebration?: { theme: string; kicker?: Text; heading?: Text; body?: Text }
}

/**
 * Contains the year, which also stands in `startsOn` and in the level's title in each language.
 * Another year needs a code of its own, or both years would be one series.
 */
export const FESTIVAL = 'festival_mid_autumn_2026'
/**
 * Easily confused with `first_songs`, which is a milestone with three levels; this is an event
 * with one. Code that imports the constant keeps matching the entry if the string changes.
 */
export const FIRST_WORDS = 'first_words'

/**
 * Typed as `SeriesText[]`, not `as const`, so readers see the optional fields on each entry and
 * have to handle their absence. The wording in each `texts` call has the same order: English,
 * Chinese, German, Arabic. All are strings, so a swapped pair compiles and only shows up as the
 * wrong language.
 */
export const seriesTexts: SeriesText[] = [
  {
    code: 'milestone_plays',
    name: texts('Heard', '被听见', 'Gehört', 'مسموع'),
    category: 'plays',
    description: texts(
      'For songs that others keep coming back to',
      '献给让人反复回听的歌',
      'Für Lieder, zu denen andere immer wieder zurückkommen',
      'للأغاني التي يعود إليها الآخرون دائمًا',
    ),
    acquisition: 'milestone',
    motif: 'plays',
    metric: 'song_plays',
    thresholds: [1_000, 50_000, 1_000_000],
    isSolid: true,
    levels: [
      {
        title: texts('First echo', '第一声回响', 'Erstes Echo', 'الصدى الأول'),
        description: texts(
          'Your songs have left the room',
          '你的歌走出了房间',
          'Deine Lieder haben das Zimmer verlassen',
          'غادرت أغانيك الغرفة',
        ),
      },
      {
        title: texts('In the air', '飘在空中', 'In der Luft', 'في الهواء'),
        description: texts(
          'Somebody hums them on the way home',
          '有人在回家路上哼着它们',
          'Jemand summt sie auf dem Heimweg',
          'هناك من يدندنها في طريق العودة',
        ),
      },
      {
        title: texts('Everywhere', '无处不在', 'Überall', 'في كل مكان'),
        description: texts(
          'No street without one of them',
          '每条街上都有一首',
          'Keine Straße ohne eines davon',
          'لا شارع يخلو من إحداها',
        ),
      },
    ],
  },
  {
    code: 'milestone_evidence',
    name: texts('On record', '留存为证', 'Verbrieft', 'موثّق'),
    category: 'evidence',
    description: texts(
      'For songs that are proved yours',
      '献给已证明属于你的歌',
      'Für Lieder, die nachweislich dir gehören',
      'للأغاني المثبتة باسمك',
    ),
    acquisition: 'milestone',
    motif: 'proofs',
    metric: 'evidence_count',
    thresholds: [1, 10, 50],
    isSolid: true,
    levels: [
      {
        title: texts('Signed', '署名', 'Signiert', 'موقّعة'),
        description: texts(
          'The first song that nobody can take away',
          '第一首谁也拿不走的歌',
          'Das erste Lied, das dir niemand nehmen kann',
          'أول أغنية لا يستطيع أحد أخذها',
        ),
      },
      {
        title: texts('Sealed', '封印', 'Besiegelt', 'مختومة'),
        description: texts(
          'An album in safe hands',
          '整张专辑稳妥保管',
          'Ein Album in sicheren Händen',
          'ألبوم في أيدٍ أمينة',
        ),
      },
      {
        title: texts('For good', '永久珍藏', 'Für immer', 'إلى الأبد'),
        description: texts(
          'A life’s work, written down',
          '一生心血，白纸黑字',
          'Ein Lebenswerk, schwarz auf weiß',
          'عمل العمر مكتوبًا',
        ),
      },
    ],
  },
  {
    code: 'first_songs',
    name: texts('Songwriter', '写歌人', 'Liedermacher', 'كاتب أغانٍ'),
    category: 'creation',
    description: texts(
      'For every song that got an ending',
      '献给每一首写完的歌',
      'Für jedes Lied, das ein Ende fand',
      'لكل أغنية بلغت نهايتها',
    ),
    acquisition: 'milestone',
    motif: 'songs',
    metric: 'song_count',
    thresholds: [1, 5, 50],
    levels: [
      {
        title: texts('First line', '第一句', 'Erste Zeile', 'السطر الأول'),
        description: texts(
          'It began with a line',
          '从一句话开始',
          'Es begann mit einer Zeile',
          'بدأ الأمر بسطر',
        ),
      },
      {
        title: texts('A handful', '小有所成', 'Eine Handvoll', 'حفنة أغانٍ'),
        description: texts(
          'Enough for one evening',
          '足够唱一个晚上',
          'Genug für einen Abend',
          'تكفي لأمسية واحدة',
        ),
      },
      {
        title: texts('Songbook', '歌集', 'Liederbuch', 'كتاب أغانٍ'),
        description: texts(
          'Nobody calls it a phase any more',
          '没人再说这是一时兴起',
          'Niemand nennt es noch eine Phase',
          'لم يعد أحد يسميها نزوة',
        ),
      },
    ],
  },
  {
    code: 'days',
    name: texts('Regular', '常客', 'Stammgast', 'زائر دائم'),
    category: 'active',
    description: texts('For staying', '献给留下来的你', 'Fürs Bleiben', 'لأنك بقيت'),
    acquisition: 'milestone',
    motif: 'days',
    metric: 'active_days',
    thresholds: [30, 100, 365],
    levels: [
      {
        title: texts('A month', '一个月', 'Ein Monat', 'شهر'),
        description: texts(
          'You know where the kettle is',
          '你已知道水壶在哪儿',
          'Du weißt, wo der Wasserkocher steht',
          'صرت تعرف مكان الغلاية',
        ),
      },
      {
        title: texts('A season', '一季', 'Eine Jahreszeit', 'فصل'),
        description: texts(
          'The chair by the window is yours',
          '窗边那把椅子归你了',
          'Der Stuhl am Fenster gehört dir',
          'الكرسي بجانب النافذة لك',
        ),
      },
      {
        title: texts('A year', '一年', 'Ein Jahr', 'سنة'),
        description: texts('Part of the house', '这里的一份子', 'Teil des Hauses', 'جزء من البيت'),
      },
    ],
  },
  {
    code: 'genres',
    name: texts('Explorer', '探索者', 'Entdecker', 'مستكشف'),
    category: 'genre',
    description: texts(
      'For songs that sound like none before',
      '献给前所未闻的歌',
      'Für Lieder, die klingen wie keines zuvor',
      'لأغانٍ لا تشبه ما قبلها',
    ),
    acquisition: 'milestone',
    motif: 'genres',
    metric: 'style_count',
    thresholds: [3, 8, 12],
    levels: [
      {
        title: texts('Curious', '好奇', 'Neugierig', 'فضولي'),
        description: texts(
          'More than one shelf',
          '不止一个书架',
          'Mehr als ein Regal',
          'أكثر من رف واحد',
        ),
      },
      {
        title: texts('Travelled', '见多识广', 'Weit gereist', 'كثير الأسفار'),
        description: texts(
          'At home in eight styles',
          '八种风格皆如家',
          'In acht Stilen zu Hause',
          'ثمانية أنماط كأنها بيتك',
        ),
      },
      {
        title: texts('Borderless', '无界', 'Grenzenlos', 'بلا حدود'),
        description: texts(
          'The shop needs a new shelf',
          '唱片店得添个新架子',
          'Der Laden braucht ein neues Regal',
          'المتجر يحتاج رفًا جديدًا',
        ),
      },
    ],
  },
  {
    code: FESTIVAL,
    name: texts('Full moon', '满月', 'Vollmond', 'البدر'),
    category: 'festival',
    description: texts(
      'For everybody who listened under the same moon',
      '献给在同一轮月下聆听的人',
      'Für alle, die unter demselben Mond gelauscht haben',
      'لكل من استمع تحت القمر نفسه',
    ),
    acquisition: 'event',
    motif: 'moon',
    isSolid: true,
    startsOn: '2026-09-25',
    levels: [
      {
        title: texts('Full moon 2026', '2026 满月', 'Vollmond 2026', 'بدر 2026'),
        description: texts(
          'One moon, many songs',
          '一轮明月，许多歌',
          'Ein Mond, viele Lieder',
          'قمر واحد وأغانٍ كثيرة',
        ),
      },
    ],
    celebration: {
      theme: 'mid_autumn',
      heading: texts('The moon is yours', '月亮归你了', 'Der Mond gehört dir', 'القمر لك'),
      body: texts(
        'Whoever sang tonight, sang under the same moon as you.',
        '今夜歌唱的人，都与你同在一轮月下。',
        'Wer heute Nacht sang, sang unter demselben Mond wie du.',
        'كل من غنّى الليلة غنّى تحت القمر نفسه الذي يظلّك.',
      ),
    },
  },
  {
    code: FIRST_WORDS,
    name: texts('First words', '第一句话', 'Erste Worte', 'الكلمات الأولى'),
    category: 'festival',
    description: texts(
      'For the first comment below a song',
      '献给第一条歌曲评论',
      'Für den ersten Kommentar unter einem Lied',
      'لأول تعليق تحت أغنية',
    ),
    acquisition: 'event',
    motif: 'words',
    levels: [
      {
        title: texts('First words', '第一句话', 'Erste Worte', 'الكلمات الأولى'),
        description: texts(
          'Somebody’s day is better now',
          '有人的一天因此更好',
          'Jemandes Tag ist jetzt besser',
          'صار يوم أحدهم أجمل',
        ),
      },
    ],
    celebration: {
      theme: 'festival',
      kicker: texts('New badge', '新勋章', 'Neues Abzeichen', 'ميدالية جديدة'),
      heading: texts('Your first words', '你的第一句话', 'Deine ersten Worte', 'كلماتك الأولى'),
    },
  },
  {
    code: 'task_company',
    name: texts('Good company', '好伙伴', 'Gute Gesellschaft', 'رفقة طيبة'),
    category: 'task',
    description: texts(
      'For fifty hearts, words and new friends',
      '献给五十次点赞、留言与新朋友',
      'Für fünfzig Herzen, Worte und neue Freunde',
      'لخمسين قلبًا وكلمة وصديقًا جديدًا',
    ),
    acquisition: 'task',
    motif: 'company',
    levels: [
      {
        title: texts('Good company', '好伙伴', 'Gute Gesellschaft', 'رفقة طيبة'),
        description: texts(
          'It is warmer since you are here',
          '有你在，这里更温暖',
          'Seit du da bist, ist es wärmer',
          'صار المكان أدفأ منذ جئت',
        ),
      },
    ],
  },
]
