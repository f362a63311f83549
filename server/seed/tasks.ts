/** All tasks, and the demo account's progress at the start. */
import { type Text, texts } from '../texts'
/**
 * One part of what a task pays out. A task holds a list of these, so a single claim can give
 * several kinds at once: 'ten_songs' pays 100 of type 'credit' and 1 of type 'evidence'.
 */
export interface TaskReward {
  /**
   * Decides how the other fields are read. `badge` belongs with type 'badge' only, but the
   * compiler does not enforce the pairing, because `badge` is optional for every type. Both badge
   * rewards in the list name their code.
   */
  type: 'credit' | 'evidence' | 'badge'
  /**
   * Counted in units of `type`, so amounts of different types cannot be added up. It is required
   * for badges too, where the entries use 1.
   */
  amount: number
  /** The badge's code. */
  badge?: string
}

/**
 * The fixed definition of a task together with its optional starting state for the demo account.
 * `action` and `target` say what is counted and how far, `rewards` what it earns, and `after`
 * holds the `code` of another task. That link is a plain string, so the compiler does not notice a
 * misspelt or renamed code; whoever renames a task has to search the list for it.
 */
export interface TaskText {
  /**
   * Has to stay unique in the list, since `after` refers to tasks by this value. `action` cannot
   * serve as the key, because several tasks share one: 'song_created' alone is counted by five of
   * them, from 'first_song' to 'fifty_songs'.
   */
  code: string
  /**
   * A closed set, so a new category has to be added here before an entry can use it. The list
   * below is grouped in this same order.
   */
  category: 'daily' | 'newbie' | 'weekly' | 'milestone' | 'commercial' | 'festival'
  /** The action that is counted. */
  action: string
  /**
   * Holds the wording in every language at once, not a single string. The calls to `texts` pass
   * English, Chinese, German and Arabic by position, so a new entry has to keep that order.
   */
  title: Text
  /**
   * Numbers are spelled out in the wording and not filled in from `target`. Changing the target of
   * 'week_talk' from 10 to 12, for example, also means rewriting "ten times" in all four
   * languages.
   */
  description: Text
  /**
   * Its unit depends on `action`. For 'page_dwell' it is seconds, so 15 matches "Stay on the page
   * for 15 seconds"; for 'song_created' it is songs. In 'first_words' it is 1 although the text
   * asks for ten words, because it counts comments that qualify and not the words in them.
   */
  target: number
  /**
   * Always a list, even for a single reward, so that readers need only one way to go through it.
   */
  rewards: TaskReward[]
  /** The page where the task is done. */
  destination?: {
    /**
     * Names the place and not the task, so it repeats: 'member' and 'look_at_plans' both carry
     * 'membership'. Use the task's own `code` to tell tasks apart.
     */
    code: string
    url: string
    /**
     * Has to suit the page behind `url`. In mini-program navigation, switchTab opens a page of the
     * tab bar, navigateTo puts a page on top of the current one and cannot open a tab bar page,
     * and redirectTo replaces the current page.
     */
    mode: 'switchTab' | 'navigateTo' | 'redirectTo'
    /**
     * Belongs to the task and not to the page. 'look_at_plans' and 'member' lead to the same url,
     * but only the first sets it; the two tasks that do are the ones counting 'page_dwell'. Left
     * out, it is undefined, which reads as false in a condition.
     */
    requires_backend_call?: boolean
    /**
     * Only 'invite_friend' fills this in, together with `friendly_action`. Code that shows it has
     * to cope with its absence on the other destinations.
     */
    friendly_message?: Text
    /**
     * A short label that goes with the message, such as 'Show my link'. It is a `Text` as well, so
     * it needs all four languages.
     */
    friendly_action?: Text
  }
  /** The task whose reward must have been claimed first. */
  after?: string
  /** The demo account's progress at the start, and whether the reward was claimed. */
  start?: { progress: number; isClaimed?: boolean }
}

/**
 * Builds a new array and object on every call, so two tasks with the same amount never share a
 * reward: changing one leaves the other as it was. `credits(5)` gives a list with the single entry
 * of type 'credit' and amount 5. As a `const` arrow function it has to stay above `checkInRewards`
 * and `taskTexts`, which call it while the module loads.
 */
const credits = (amount: number): TaskReward[] => [{ type: 'credit', amount }]
/**
 * `as const` keeps `mode` as the literal 'switchTab'; without it the type would widen to string
 * and no longer fit `destination`. Eleven tasks point to this one object, so altering it at run
 * time through any of them would alter it for the rest. A task that needs an extra field, such as
 * a message, should get an object of its own.
 */
const discover = { code: 'discover', url: '/pages/discover/index', mode: 'switchTab' } as const
/**
 * The destination of the five tasks that count 'song_created'. Its code and its path differ in
 * name: 'create' leads to the index page, so neither can be derived from the other.
 */
const create = { code: 'create', url: '/pages/index/index', mode: 'switchTab' } as const
/**
 * Used by the two tasks that count 'song_published', where the user picks one of their own songs
 * to make public.
 */
const mine = { code: 'mine', url: '/pages/mine/index', mode: 'switchTab' } as const

/**
 * No entry in `taskTexts` has this code, so looking it up there finds nothing. A new task must not
 * take it either, or the two could no longer be told apart by code. 'daily_login' is a separate
 * task with its own reward of 5 credits.
 */
export const CHECK_IN = 'daily_check_in'
export const CHECK_IN_DAYS = 7
/**
 * Has the same shape as a task's `rewards`, so the same code can pay out both. Unlike the lists
 * made for the tasks, this one array is shared by everything that imports it, so copy it before
 * changing it.
 */
export const checkInRewards = credits(70)

/**
 * Each `after` names an earlier task of the same category, and no chain is longer than one step.
 * None of those five earlier tasks starts out claimed, so the tasks behind them begin locked and
 * have no `start`. 'member' begins at 1 of 1 but unclaimed, so claiming it is all that
 * 'second_proof' waits for. Starting progress stays within the target, and `isClaimed` is set only
 * where the target is reached: 'week_share' has 2 of 2 and is claimed, while 'week_talk' has 10 of
 * 10 and can still be claimed.
 */
export const taskTexts: TaskText[] = [
  {
    code: 'daily_login',
    category: 'daily',
    action: 'daily_login',
    title: texts('Come by', '来坐坐', 'Schau vorbei', 'مُرّ علينا'),
    description: texts('Open QOVA today', '今天打开 QOVA', 'Öffne QOVA heute', 'افتح QOVA اليوم'),
    target: 1,
    rewards: credits(5),
  },
  {
    code: 'like_song',
    category: 'daily',
    action: 'song_liked',
    title: texts('Like a song', '喜欢一首歌', 'Ein Herz verschenken', 'أعجِب بأغنية'),
    description: texts(
      'Give a heart to a song that deserves it',
      '给一首值得的歌点个赞',
      'Gib einem Lied ein Herz, das es verdient',
      'امنح قلبًا لأغنية تستحقه',
    ),
    target: 1,
    rewards: credits(5),
    destination: discover,
  },
  {
    code: 'hear_three',
    category: 'daily',
    action: 'song_play_qualified',
    title: texts('Hear three songs', '听三首歌', 'Drei Lieder hören', 'استمع إلى ثلاث أغنيات'),
    description: texts(
      'Listen around, the whole song counts',
      '随便听听，完整听完才算',
      'Hör dich um, es zählt das ganze Lied',
      'تجوّل واستمع، والأغنية الكاملة هي التي تُحتسب',
    ),
    target: 3,
    rewards: credits(10),
    destination: discover,
    start: { progress: 1 },
  },
  {
    code: 'daily_comment',
    category: 'daily',
    action: 'comment_created',
    title: texts('Say something nice', '说句好话', 'Sag etwas Nettes', 'قل كلمة لطيفة'),
    description: texts(
      'Write a comment below a song',
      '在一首歌下面写条评论',
      'Schreib einen Kommentar unter ein Lied',
      'اكتب تعليقًا تحت أغنية',
    ),
    target: 1,
    rewards: credits(5),
    destination: discover,
    start: { progress: 1, isClaimed: true },
  },
  {
    code: 'share_effective',
    category: 'daily',
    action: 'share_effective',
    title: texts(
      'Send a song to a friend',
      '把一首歌发给朋友',
      'Schick Freunden ein Lied',
      'أرسل أغنية إلى صديق',
    ),
    description: texts(
      'Counts once they have opened it',
      '朋友打开后即计入',
      'Zählt, sobald es geöffnet wurde',
      'تُحتسب حين يفتحها',
    ),
    target: 1,
    rewards: credits(20),
    destination: discover,
  },
  {
    code: 'daily_song',
    category: 'daily',
    action: 'song_created',
    title: texts('A song a day', '每天一首歌', 'Ein Lied am Tag', 'أغنية كل يوم'),
    description: texts(
      'Make a song today',
      '今天写一首歌',
      'Mach heute ein Lied',
      'اصنع أغنية اليوم',
    ),
    target: 1,
    rewards: credits(15),
    destination: create,
    after: 'hear_three',
  },
  {
    code: 'first_song',
    category: 'newbie',
    action: 'song_created',
    title: texts('Your first song', '你的第一首歌', 'Dein erstes Lied', 'أغنيتك الأولى'),
    description: texts(
      'A line is enough to begin with',
      '一句话就能开始',
      'Ein Satz genügt für den Anfang',
      'سطر واحد يكفي للبداية',
    ),
    target: 1,
    rewards: credits(30),
    destination: create,
    start: { progress: 1, isClaimed: true },
  },
  {
    code: 'first_playlist',
    category: 'newbie',
    action: 'playlist_song_added',
    title: texts('Start a collection', '开始收藏', 'Fang eine Sammlung an', 'ابدأ مجموعتك'),
    description: texts(
      'Put a song into a playlist',
      '把一首歌加入歌单',
      'Leg ein Lied in eine Playlist',
      'أضف أغنية إلى قائمة تشغيل',
    ),
    target: 1,
    rewards: credits(10),
    destination: discover,
    start: { progress: 1 },
  },
  {
    code: 'follow_three',
    category: 'newbie',
    action: 'creator_followed',
    title: texts('Find your people', '找到同好', 'Finde deine Leute', 'اعثر على من يشبهك'),
    description: texts(
      'Follow three songwriters',
      '关注三位音乐人',
      'Folge drei Liedermachern',
      'تابع ثلاثة من كتّاب الأغاني',
    ),
    target: 3,
    rewards: credits(15),
    destination: discover,
    start: { progress: 1 },
  },
  {
    code: 'first_words',
    category: 'newbie',
    action: 'qualified_comment_created',
    title: texts('Say why', '说说为什么', 'Sag, warum', 'قل لماذا'),
    description: texts(
      'Write a comment of ten words',
      '写一条不少于十个词的评论',
      'Schreib einen Kommentar mit zehn Wörtern',
      'اكتب تعليقًا من عشر كلمات',
    ),
    target: 1,
    rewards: credits(10),
    destination: discover,
    after: 'follow_three',
  },
  {
    code: 'week_songs',
    category: 'weekly',
    action: 'song_created',
    title: texts(
      'Three songs this week',
      '本周三首歌',
      'Drei Lieder diese Woche',
      'ثلاث أغنيات هذا الأسبوع',
    ),
    description: texts(
      'Sketches count too',
      '小样也算',
      'Skizzen zählen auch',
      'والمسودات تُحتسب أيضًا',
    ),
    target: 3,
    rewards: credits(60),
    destination: create,
    start: { progress: 1 },
  },
  {
    code: 'week_talk',
    category: 'weekly',
    action: 'social_interaction',
    title: texts('Be around', '常来常往', 'Sei dabei', 'كن حاضرًا'),
    description: texts(
      'Like, comment or follow ten times',
      '点赞、评论或关注共十次',
      'Zehnmal liken, kommentieren oder folgen',
      'أعجِب أو علّق أو تابع عشر مرات',
    ),
    target: 10,
    rewards: credits(20),
    destination: discover,
    start: { progress: 10 },
  },
  {
    code: 'week_share',
    category: 'weekly',
    action: 'song_shared',
    title: texts('Pass it on', '分享出去', 'Sag es weiter', 'انشرها'),
    description: texts('Share two songs', '分享两首歌', 'Teile zwei Lieder', 'شارك أغنيتين'),
    target: 2,
    rewards: credits(20),
    destination: discover,
    start: { progress: 2, isClaimed: true },
  },
  {
    code: 'week_publish',
    category: 'weekly',
    action: 'song_published',
    title: texts('Let it be heard', '让大家听见', 'Lass es hören', 'دعها تُسمع'),
    description: texts(
      'Make one of your songs public',
      '公开一首你的歌',
      'Mach eines deiner Lieder öffentlich',
      'اجعل إحدى أغانيك عامة',
    ),
    target: 1,
    rewards: credits(20),
    destination: mine,
    after: 'week_songs',
  },
  {
    code: 'ten_songs',
    category: 'milestone',
    action: 'song_created',
    title: texts('Ten songs', '十首歌', 'Zehn Lieder', 'عشر أغنيات'),
    description: texts(
      'A whole record, and more',
      '一张专辑还有余',
      'Ein ganzes Album und mehr',
      'ألبوم كامل وأكثر',
    ),
    target: 10,
    rewards: [
      { type: 'credit', amount: 100 },
      { type: 'evidence', amount: 1 },
    ],
    destination: create,
    start: { progress: 7 },
  },
  {
    code: 'good_company',
    category: 'milestone',
    action: 'social_interaction',
    title: texts('Good company', '好伙伴', 'Gute Gesellschaft', 'رفقة طيبة'),
    description: texts(
      'Like, comment or follow fifty times',
      '点赞、评论或关注共五十次',
      'Fünfzigmal liken, kommentieren oder folgen',
      'أعجِب أو علّق أو تابع خمسين مرة',
    ),
    target: 50,
    rewards: [{ type: 'badge', amount: 1, badge: 'task_company_1' }],
    destination: discover,
    start: { progress: 50 },
  },
  {
    code: 'first_public',
    category: 'milestone',
    action: 'song_published',
    title: texts('Out in the open', '公开亮相', 'Ans Licht', 'إلى النور'),
    description: texts(
      'Make your first song public',
      '公开你的第一首歌',
      'Mach dein erstes Lied öffentlich',
      'اجعل أغنيتك الأولى عامة',
    ),
    target: 1,
    rewards: credits(30),
    destination: mine,
    start: { progress: 1, isClaimed: true },
  },
  {
    code: 'fifty_songs',
    category: 'milestone',
    action: 'song_created',
    title: texts('Fifty songs', '五十首歌', 'Fünfzig Lieder', 'خمسون أغنية'),
    description: texts(
      'Nobody can call it a phase any more',
      '再没人能说这只是一时兴起',
      'Niemand kann es noch eine Phase nennen',
      'لم يعد أحد يسميها نزوة عابرة',
    ),
    target: 50,
    rewards: credits(500),
    destination: create,
    after: 'ten_songs',
  },
  {
    code: 'look_at_plans',
    category: 'commercial',
    action: 'page_dwell',
    title: texts(
      'Look at the memberships',
      '看看会员方案',
      'Sieh dir die Mitgliedschaften an',
      'ألقِ نظرة على العضويات',
    ),
    description: texts(
      'Stay on the page for 15 seconds',
      '在页面停留 15 秒',
      'Bleib 15 Sekunden auf der Seite',
      'ابقَ في الصفحة 15 ثانية',
    ),
    target: 15,
    rewards: credits(10),
    destination: {
      code: 'membership',
      url: '/pages/features/membership',
      mode: 'navigateTo',
      requires_backend_call: true,
    },
  },
  {
    code: 'look_at_proofs',
    category: 'commercial',
    action: 'page_dwell',
    title: texts(
      'See how a song is proved yours',
      '了解如何证明歌是你的',
      'Sieh, wie ein Lied nachweislich deins wird',
      'شاهد كيف تُثبت أن الأغنية لك',
    ),
    description: texts(
      'Stay on the page for 15 seconds',
      '在页面停留 15 秒',
      'Bleib 15 Sekunden auf der Seite',
      'ابقَ في الصفحة 15 ثانية',
    ),
    target: 15,
    rewards: credits(10),
    destination: {
      code: 'evidence',
      url: '/pages/song-extra/cert-pay',
      mode: 'navigateTo',
      requires_backend_call: true,
    },
  },
  {
    code: 'invite_friend',
    category: 'commercial',
    action: 'invite_placeholder',
    title: texts('Bring a friend', '邀请一位朋友', 'Bring jemanden mit', 'أحضر صديقًا'),
    description: texts(
      'Write better songs together',
      '一起写更好的歌',
      'Zusammen schreibt ihr bessere Lieder',
      'اكتبا معًا أغاني أجمل',
    ),
    target: 1,
    rewards: credits(100),
    destination: {
      code: 'invite',
      url: '/pages/referral/dashboard',
      mode: 'navigateTo',
      friendly_message: texts(
        'Your friend signs up with your link, and both of you get credits.',
        '朋友通过你的链接注册，双方都能获得积分。',
        'Meldet sich jemand über deinen Link an, bekommt ihr beide Credits.',
        'حين يسجّل صديقك عبر رابطك، تحصلان معًا على أرصدة.',
      ),
      friendly_action: texts('Show my link', '查看我的链接', 'Meinen Link zeigen', 'أظهر رابطي'),
    },
  },
  {
    code: 'member',
    category: 'commercial',
    action: 'membership_paid',
    title: texts('Become a member', '成为会员', 'Mitglied werden', 'كن عضوًا'),
    description: texts(
      'More songs every month',
      '每月写更多歌',
      'Mehr Lieder jeden Monat',
      'أغانٍ أكثر كل شهر',
    ),
    target: 1,
    rewards: [{ type: 'evidence', amount: 1 }],
    destination: { code: 'membership', url: '/pages/features/membership', mode: 'navigateTo' },
    start: { progress: 1 },
  },
  {
    code: 'first_proof',
    category: 'commercial',
    action: 'evidence_paid',
    title: texts(
      'Prove your first song',
      '为第一首歌存证',
      'Weise dein erstes Lied nach',
      'وثّق أغنيتك الأولى',
    ),
    description: texts(
      'So that nobody can doubt whose it is',
      '让归属毫无疑问',
      'Damit niemand zweifelt, wem es gehört',
      'كي لا يشك أحد لمن هي',
    ),
    target: 1,
    rewards: credits(30),
    destination: { code: 'evidence', url: '/pages/song-extra/cert-pay', mode: 'navigateTo' },
    start: { progress: 1, isClaimed: true },
  },
  {
    code: 'second_proof',
    category: 'commercial',
    action: 'evidence_paid',
    title: texts('Prove three more', '再为三首歌存证', 'Weise drei weitere nach', 'وثّق ثلاثًا أخرى'),
    description: texts(
      'An album in safe hands',
      '整张专辑稳妥保管',
      'Ein Album in sicheren Händen',
      'ألبوم في أيدٍ أمينة',
    ),
    target: 3,
    rewards: credits(60),
    destination: { code: 'evidence', url: '/pages/song-extra/cert-pay', mode: 'navigateTo' },
    after: 'member',
  },
  {
    code: 'festival_moon',
    category: 'festival',
    action: 'song_play_qualified',
    title: texts('Songs for the full moon', '月圆之歌', 'Lieder für den Vollmond', 'أغانٍ للبدر'),
    description: texts(
      'Listen to a song while the moon is round',
      '趁月圆听一首歌',
      'Hör ein Lied, solange der Mond rund ist',
      'استمع إلى أغنية ما دام القمر بدرًا',
    ),
    target: 1,
    rewards: [{ type: 'badge', amount: 1, badge: 'festival_mid_autumn_2026_1' }],
    destination: discover,
    start: { progress: 1 },
  },
]
