/** Finds the idea in a message: its language, its theme, the things it names, and words to avoid. */
import { factsIn } from './facts'
import { hearArabic, hearGerman } from './hearOthers'
import { hearChinese } from './hearChinese'
import { hearEnglish } from './hearEnglish'
import { hashText } from '../random'
import { byNameAlone } from './names'
import { heavyHeart } from './phrases'
import { spelled } from './spelling'
import type { Idea, Language, NamedWords, Theme } from './types'

const germanWords =
  /\b(und|ich|der|die|das|dir|mir|ein|eine|einen|mein|meine|meiner|für|nicht|mit|über|ist|zieht|wir|uns|schreib|lied|bitte|kein|keine|im|am|auf|dass|sie|es|zu|wie|mach|vorher|besser|ins|den|dem|noch|auch|aber|zurück|zeile|strophe|hallo|danke|von|vom|zum|zur|aus|bei|nur|er|hat|habe|bin|wird|geht|heißt|kostet|brauche|kannst|könntest|soll|doch|lieber|mal|wie|wo|wer|warum|kein\w*|(?:mein|dein|sein|ihr)(?:e[mnrs]?)?)\b|\b\p{L}*[äöüß]\p{L}*/giu
const englishWords =
  /\b(the|a|an|and|i|my|me|we|our|to|of|in|on|for|is|was|with|about|it|song|make|no|not|at|you|her|his|more|less)\b/gi

/** Languages that the agent doesn't speak are answered in English. */
export function languageOf(text: string): Language {
  if (/\p{Script=Hiragana}|\p{Script=Katakana}|\p{Script=Hangul}/u.test(text)) return 'en'
  if (/\p{Script=Han}/u.test(text)) return 'zh'
  if (/\p{Script=Arabic}/u.test(text)) return /[پچگژ]/.test(text) ? 'en' : 'ar'
  const german = text.match(germanWords)?.length ?? 0
  return german > (text.match(englishWords)?.length ?? 0) ? 'de' : 'en'
}

/** The language of a message in a conversation. It only changes if the message shows another one. */
export function languageWithin(text: string, before?: Language): Language {
  const heard = languageOf(text)
  return before && heard === 'en' && !text.match(englishWords) ? before : heard
}

/** If several themes match equally, the first one wins. The gravest ones come first. */
const signs: readonly (readonly [Theme, RegExp])[] = [
  [
    'missing',
    /\b(died|dead|passed away|funeral|grave|miss(es|ed|ing)? (my|him|her|you|u|ya|them)|late (father|mother|grand\w+|husband|wife|brother|sister|friend)|grief|griev\w+|in memory|heaven)\b|去世|离世|走了以后|想念|怀念|葬礼|不在了|没有人拉|再也.不到|gestorben|verstorben|vermisse|trauer|توفي|رحيل|رحل|أشتاق|اشتقت/gi,
  ],
  [
    'apart',
    /\b(ex|exes|broke up|break-?up|breaking up|divorc\w+|heartbr\w+|left me|dumped|cheated|still love)\b|前任|分手|离婚|前男友|前女友|失恋|trennung|getrennt|liebeskummer|انفصال|فراق/gi,
  ],
  [
    'little',
    /\b(newborn|baby|babies|lullaby|toddler|bedtime|expecting|pregnant|first (tooth|steps?|word))\b|摇篮曲|新生|刚出生|宝宝|婴儿|wiegenlied|baby|تهويدة|مولود/gi,
  ],
  [
    'pet',
    /\b(dogs?|cats?|pupp(y|ies)|kittens?|rabbit|hamster|parrot|tortoise|turtle|goldfish|pony|budgie)\b|猫|狗|乌龟|兔子|仓鼠|鹦鹉|宠物|\b(hund|katze|kater)\b|قطتي|كلبي/gi,
  ],
  [
    'party',
    /\b(birthday|b-?day|turn(?:s|ing) (?:\d+|(?:thir|for|fif|six|seven|eigh|nine)ty)|is \d\d (?:next|on|this|today|tomorrow)|party|parties|graduat\w+|celebrat\w+|new year|cheers|retire\w*|jubilee|champion\w*|won(?!['’]))\b|生日|派对|庆祝|聚餐|新年|geburtstag|party|feier|عيد ميلاد|حفلة/gi,
  ],
  [
    'leaving',
    /\b(mov(es|ing|ed) (to|away|out|abroad)|leav(es|ing)|emigrat\w+|farewell|goodbye|good-bye|airport|abroad|far away|going away|send-?off)\b|搬去|搬家|离开|告别|送别|远行|出国|机场|登机|abschied|auswander\w+|zieht .{0,24}\b(nach|weg|um)\b|وداع|سفر|يسافر|تسافر|تنتقل/gi,
  ],
  [
    'love',
    /\b(love|loves|loving|wedding|marr(y|ies|ied|iage)|anniversary|girlfriend|boyfriend|fianc\w+|kiss\w*|crush|propos(e|al|ed|ing)|valentine\w*|first date|my (wife|husband))\b|爱情|喜欢你|喜欢上|婚礼|结婚|求婚|女朋友|男朋友|女友|男友|老婆|老公|恋爱|告白|表白|我爱|心动|liebe|hochzeit|verliebt|heirat\w*|حب|زفاف|زوجتي|زوجي/gi,
  ],
  [
    'work',
    /\b(job|boss|office|work(ing|ed)?|burn-?out|burnt out|quit|resign\w*|meetings?|deadlines?|overtime|commute|shift|spreadsheets?|mondays?)\b|工作|加班|辞职|老板|上班|公司|下班|开会|\b(arbeit|chef|büro|kündig\w+)\b|العمل|المدير/gi,
  ],
  [
    'brave',
    /\b(fail(ed|ing)?|exams?|tests?|afraid|courage|brave|marathon|start(ing)? (over|again)|first day|new (life|start|school)|learn(ed|ing|t)?|never gave up|give up|stage fright|dreams?|climb\w*)\b|考试|高考|失败|勇气|梦想|重新开始|学会|害怕|马拉松|比赛|mut|prüfung|traum|angst|امتحان|شجاعة|حلم/gi,
  ],
  [
    'night',
    /\b(can.t sleep|insomnia|midnight|awake|night bus|at night|nights?|lonely|[1-4] ?a\.?m|city lights|neon)\b|失眠|凌晨|深夜|睡不着|半夜|夜里|孤独|霓虹|schlaflos|nachts|mitternacht|الأرق|منتصف الليل|السهر/gi,
  ],
  [
    'road',
    /\b(trips?|roads?|driv(es?|ing|er)|trains?|beach|sea|summer|holidays?|vacation|ferry|tents?|camping|travel\w*|mountains?|bike|cycling|motorbike|hik(e|ing)|sail\w*|island|lighthouse|harbou?r|desert)\b|旅行|公路|火车|海边|夏天|摩托|骑行|露营|出发|看海|日出|沙漠|草原|爬山|环岛|敦煌|reise|meer|urlaub|straße|zug|fahr\w*|البحر|الطريق|رحلة/gi,
  ],
  [
    'friends',
    /\b(friends?|mates?|band|flatmates?|roommates?|school|college|classmates?|gang|team)\b|朋友|兄弟|闺蜜|室友|宿舍|同学|毕业|校服|同桌|青春|freunde?|freundin|schule|صديق\w*|أصدقاء/gi,
  ],
  [
    'home',
    /\b(home|kitchen|mother|mum|mom|father|dad|grand\w+|gran|family|childhood|village|soup|garden|house|recipe|parents?|sister|brother|daughter|son)\b|妈妈|爸爸|外婆|奶奶|爷爷|外公|姥姥|家|厨房|饺子|老家|童年|院子|女儿|儿子|父亲|母亲|退休|oma|opa|mama|papa|mutter|vater|küche|familie|zuhause|أمي|أبي|جدتي|البيت|المطبخ|العائلة/gi,
  ],
]

/** In these songs the person is absent, and can't sing along. */
export const isAway = (theme: Theme) => theme === 'missing' || theme === 'apart'

export function themeOf(text: string): Theme | undefined {
  let best: Theme | undefined
  let most = 0
  for (const [theme, sign] of signs) {
    const count = new Set(text.match(sign)?.map((word) => word.toLowerCase())).size
    if (count > most) [best, most] = [theme, count]
  }
  return best
}

const refusals: Record<Language, RegExp> = {
  en: /(?:^|[.,;:!?–—-]\s*|\b(?:and|but|please|with)\s+)(?:no|not|without|never mention|don['’]t (?:mention|use|sing about|make it)|nothing|leave out|avoid|skip)\s+(?:any\s+|the\s+|a\s+|an\s+|too\s+|so\s+|about\s+|mention of\s+|more\s+|word\s+|that\s+)*([\p{L}'’-]+(?:(?:\s*,\s*|\s+(?:or|and)\s+)(?:no\s+|not\s+)?[\p{L}'’-]+)*?)(?=[.,;:!?]|\s+(?:and|but|please|in it)\b|$)/giu,
  zh: /(?:不要|别|不用|不想要|去掉|删掉)(?:写|提|提到|太|那么|有|唱|再)*(\p{Script=Han}{1,4}?)(?:这个词|的歌|了|的感觉)?(?=[，。！？、,.!?\s]|$)/gu,
  de: /(?:^|[.,;:!?]\s*|\b(?:und|aber|bitte)\s+)(?:kein(?:e|en|er)?|nicht|ohne|nichts)\s+(?:zu\s+|so\s+)?([\p{L}-]+)(?=[.,;:!?]|$)/giu,
  ar: /(?:بدون|دون|بلا|لا أريد|ليست?|غير)\s+([\p{L}]+)/gu,
}

/** Takes out words that the user doesn't want in the song, so that they don't count as its subject. */
export function splitRefusals(text: string, language: Language): { rest: string; not: string[] } {
  const not: string[] = []
  const rest = text.replace(refusals[language], (whole, list: string) => {
    const words = list
      .split(/\s*,\s*|\s+(?:or|and)\s+|[和或]/i)
      .map((word) => word.replace(/^(no|not)\s+/i, '').toLowerCase())
      .filter(
        (word) =>
          word &&
          !/^(one|longer|idea|far|much|sure|worries|problem|yet|only|here|there)$/.test(word),
      )
    if (words.length === 0) return whole
    not.push(...words)
    return '. '
  })
  return { rest, not }
}

const soundWish =
  /\b(guitars?|pianos?|drums?|strings|synths?|violins?|ukulele|oud|organ|folk|indie|pop|rock|punk|metal|jazz|funk|soul|lo-?fi|hip-?hop|rap|bossa(?: nova)?|waltz|deep house|house (?:music|beats?|tracks?)|disco|techno|dance(?:able)?|ambient|ballad|country|acoustic|warm|soft|quiet|calm|gentle|bright|happy(?! (?:\w+ )?birthday)|upbeat|cheerful|loud|wild|slow|fast|sad|melancholic|dreamy|tender|cosy|cozy|funny|playful)\b|吉他|钢琴|鼓(?![浪励掌起])|弦乐|合成器|民谣|流行|摇滚|爵士|说唱|电子|舞曲|圆舞曲|古风|抒情|温暖|温柔|安静|明亮|开心|欢快|热烈|轻快|慢一点|快一点|治愈|搞笑|\b(gitarre|klavier|schlagzeug|warm|leise|ruhig|fröhlich|hell|laut|langsam|schnell|traurig|sanft|walzer)\b|غيتار|بيانو|عود|دافئة?|هادئة?|سعيدة?|حزينة?|سريعة?|بطيئة?/gi

const hear: Record<Language, (text: string) => NamedWords> = {
  en: hearEnglish,
  zh: hearChinese,
  de: hearGerman,
  ar: hearArabic,
}

/** Finds names in the whole text. `listen` skips those in facts. */
export const namesIn = (text: string, language: Language): NamedWords => hear[language](text)

/** In languages that the agent doesn't speak, only capital letters show a name. */
function namesOnly(text: string): NamedWords {
  const names = text.match(/(?<=[\p{L},] )\p{Lu}\p{Ll}{2,}/gu) ?? []
  return { who: [], place: [...new Set(names)].slice(0, 2), time: [], thing: [] }
}

const otherWords =
  /\b(el|la|los|las|se|mi|una|que|para|con|je|ma|mon|est|les|des|une|pour|il|che|per|della|mia|minha|meu|uma|och|jag|min|ik|een|het|van|się|moja|bir|için)\b/gi

/** Tells whether a text is in a language that the agent doesn't speak. */
export function isForeign(text: string): boolean {
  const letters = text.match(/\p{L}/gu)?.length ?? 0
  const latin = text.match(/\p{Script=Latin}/gu)?.length ?? 0
  if (latin < letters / 2) return true
  return (text.match(otherWords)?.length ?? 0) > (text.match(englishWords)?.length ?? 0)
}

/** The most words of each kind in an idea. A pasted lyric can name more than a song has room for. */
const MOST_WORDS = 4
const LONGEST_NAME = 60

export function listen(
  text: string,
  language = languageOf(text),
  isStrange = language === 'en' && isForeign(text),
): Idea {
  const said = language === 'en' && !isStrange ? spelled(text) : text
  const { rest: wanted, not } = splitRefusals(said, language)
  const { facts, rest } = isStrange ? { facts: [], rest: wanted } : factsIn(wanted, language)
  const named = isStrange ? namesOnly(text) : hear[language](rest)
  for (const kind of Object.keys(named) as (keyof NamedWords)[]) {
    named[kind] = named[kind].filter((word) => word.length <= LONGEST_NAME)
  }
  named.who = byNameAlone(named.who, text)
  for (const words of Object.values(named)) words.splice(MOST_WORDS)
  return {
    language,
    told: text,
    theme: themeOf(rest) ?? themeOf(wanted) ?? themeByWords(named, text),
    named,
    not,
    sound: [...new Set(rest.match(soundWish)?.map((word) => word.toLowerCase()))],
    facts: facts.slice(0, MOST_WORDS),
  }
}

/** Chooses among several themes if no word points to one. */
function themeByWords({ who, place }: NamedWords, text: string): Theme {
  if (heavyHeart.test(text)) return 'night' // the quietest theme
  const themes: Theme[] =
    who.length > 0
      ? ['friends', 'home', 'brave']
      : place.length > 0
        ? ['road', 'night', 'home']
        : ['home', 'night', 'brave', 'road']
  return themes[hashText(text) % themes.length]!
}

const request =
  /\b(please|can|could|would|you|me|i|want|need|like|make|write|create|sing|give|do|a|an|the|some|new|nice|good|cool|beautiful|song|songs|music|lyrics|for|of|to|hi|hello|hey|just|something|anything|now|about)\b|写|来|做|一首|首|歌|音乐|请|帮|我|给|你|好|想|要|吧|的|个|随便|bitte|schreib\w*|ein|lied|mir|أغنية|اكتب|لي|أريد/gi

/** Tells whether a message holds an idea: a name, a theme, or at least a few words. */
export function tellsSomething(text: string): boolean {
  const words = text.replace(request, ' ').match(/\p{Script=Han}|[\p{L}\p{N}]+/gu) ?? []
  const { named, facts } = listen(text)
  return (
    words.length > 4 ||
    themeOf(text) !== undefined ||
    Object.values(named).flat().length + facts.length > 0
  )
}
