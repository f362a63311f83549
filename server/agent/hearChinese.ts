/** Finds people, places, times and things in a Chinese sentence. */
import { chineseWords, type Token } from './dictionary'
import { chinese } from './hearing/chinese'
import { listOf } from './hearing/lists'
import type { NamedWords } from './types'

/** Jobs and people that the lists of relatives don't have. */
const others =
  '双胞胎, 家人, 一家人, 司机, 店主, 医生, 护士, 小哥, 快递员, 新郎, 新娘, 校长, 陌生人, 保安, 老乡, 同乡, 粉丝, 主播'
const relatives: ReadonlySet<string> = new Set(
  listOf(`${chinese.kin}, ${chinese.friend}, ${others}`).filter((word) => !/^我|^俺/u.test(word)),
)
const isRelative = (word: string) => relatives.has(word)
const placeEnding =
  /(店|馆|站|场|校|学|室|楼|厅|院|城|村|镇|街|路|桥|河|江|湖|海|海边|山|岛|屿|房|寺|园|吧|台|巷|港|滩|老家|宿舍|地铁|公司|机场|沙漠|草原|森林|厨房|屋顶|天台|窗外|门口|巷子|院子|屋子|房子)$/
const surname =
  /^[赵钱孙李周吴郑王冯陈沈韩杨朱秦许何吕张孔曹严金魏姜谢邹苏潘葛范彭鲁韦马苗方俞任袁柳唐罗毕郝安常乐于傅齐康伍余元顾孟黄穆萧尹姚邵汪祁毛米戴宋庞熊纪舒屈项祝董梁杜阮蓝闵席季贾江童颜郭梅盛林钟徐邱骆高夏蔡田樊胡凌霍万卢莫房丁邓洪石崔龚程陆翁段侯宁叶白温庄晏瞿阎蒋]$/
const noName = /^[的了是在就都也不很太着过个把被去来要会能说写唱]$/
/** Words about the song itself, and words too general to sing about. */
const empty =
  /^(谢谢|歌|歌曲|首歌|一首歌|歌词|音乐|曲子|旋律|风格|感觉|时候|东西|事情|故事|心情|人|人们|大家|自己|样子|想法|生活|有点|一点|时间|问题|意思|摇篮曲|情歌|民谣|摇滚|流行|说唱|爵士|钢琴|吉他|古风|电子|节奏|声音|伤感|悲伤|温暖|开心|下雪|识字|流浪|方式|主题|内容|次|话|热|冷|新|旧|地方|异地|异地恋|高[一二三].?|西瓜|喜庆|大学|小学|中学|学校|公司|单位|医院|办公室|寝室|教室|银行|厕所|食堂|工地|商场|房子|夕阳|.色)$/
const occupation = /员$|(?<![老].*)师$/u
const times = /^(那天|那年|那晚|今天|今晚|明天|昨天|周末|高考|毕业|天亮|天黑|童年|小时候)$/

/** Verbs that would be taken for places or things, as the dictionary lists most of them as nouns. */
const notPlaces =
  /^(上学|放学|转学|开学|入学|上台|下台|退房|搬家|回家|成家|迷路|走路|赶路|堵车|跑步|长大|退休|结婚|出国|留学)$/

/** Doubles a short form, which can't stand alone in a line: "妈" would swear in front of 的. */
const asSung = (word: string) => (/^[妈爸哥姐妹弟狗]$/u.test(word) ? word + word : word)

export function hearChinese(text: string): NamedWords {
  const named: NamedWords = { who: [], place: [], time: [], thing: [] }
  const add = (kind: keyof NamedWords, word: string) => {
    if (!Object.values(named).some((words) => words.includes(word))) named[kind].push(word)
  }
  // 外公外婆 are two people
  let rest = text
    .replaceAll('爸爸妈妈', '爸妈')
    .replace(
      /(外公|爷爷|姥爷|外婆|奶奶|姥姥|哥哥|姐姐)(?=外公|爷爷|姥爷|外婆|奶奶|姥姥|哥哥|姐姐|弟弟|妹妹)/gu,
      '$1、',
    )
  for (const [whole, called] of text.matchAll(
    /(?:小?[狗猫])?(?:名叫|叫做|叫作|叫|喊[他她])(\p{Script=Han}{2,3})(?=[，。！？、,.!?\s的]|$)/gu,
  )) {
    if (/醒|我|他|她|你|它/.test(called!)) continue
    add('who', called!)
    rest = rest.replace(whole, '，')
  }
  // 我是伴娘 tells who writes
  rest = rest.replace(/我(?:是|当)\p{Script=Han}{1,4}(?=[，。！,.!\s]|$)/gu, '，')
  const weather = /下[着了]?(雪|雨)/.exec(rest)?.[1]
  if (weather) add('thing', weather)
  rest = rest.replace(/回(?=老家)|打(?=麻将)/g, '，')
  const tokens = joined(withNames(withSurnames(withKin(chineseWords(rest)))))
  for (const [index, { word, tag }] of tokens.entries()) {
    // A single character only counts as a thing after a measure word or 的: "一碗粥", "旧的伞".
    const isMeasured = /^(m|q|uj)$/.test(tokens[index - 1]?.tag ?? '')
    if (notPlaces.test(word) || word.endsWith('歌')) continue
    if (empty.test(word) || !/\p{Script=Han}|[A-Za-z]{2}/u.test(word)) continue
    if (
      tag === 'name' ||
      (tag === 'eng' && /^[A-Z][a-z]+$/.test(word)) ||
      isRelative(word) ||
      /^.{2,}(员|师)$/u.test(word)
    )
      add('who', asSung(word))
    else if (tag === 't' || times.test(word) || /^.{1,3}岁$/u.test(word)) add('time', word)
    else if (/风$|雨$|雪$/.test(word)) add('thing', word)
    else if (tag === 'ns' || tag === 's' || /^[海山河江湖]$/.test(word)) add('place', word)
    else if (/^[花月]$/.test(word)) add('thing', word)
    else if (/^(n|nz|nt|nr|nrt|eng|l|an)/.test(tag) && (word.length > 1 || isMeasured)) {
      if (placeEnding.test(word)) add('place', word)
      else if (tag !== 'l' && tag !== 'an') add('thing', word)
    }
  }
  // 消防员 in 老公是消防员 is no further person
  const somebody = named.who.find((one) => !occupation.test(one))
  if (somebody) named.who = named.who.filter((one) => !occupation.test(one))
  return named
}

/** Joins relatives that the dictionary splits: "闺|蜜". */
function withKin(tokens: readonly Token[]): Token[] {
  const result: Token[] = []
  for (const token of tokens) {
    const last = result.at(-1)
    const both = (last?.word ?? '') + token.word
    if (last && both.length === 2 && isRelative(both))
      result.splice(-1, 1, { word: both, tag: 'n' })
    else result.push(token)
  }
  return result
}

/** Kinds of words that never belong to a name, but often follow one. */
const noPart = /^(?:v|vn|p|c|d|r|m|t|x|w|u.*|f|y)$/
const doubled = /^(.)\1$/u

/** The number of words that make a name: "小|军", "林|知|夏", "乐乐". Other nouns are things: "妈妈厨艺好". */
function nameLength(tokens: readonly Token[], from: number): number {
  for (const count of [3, 2, 1]) {
    const some = tokens.slice(from, from + count)
    const word = some.map((one) => one.word).join('')
    const next = tokens[from + count]
    const isAlone = !next || noPart.test(next.tag) || !/\p{Script=Han}/u.test(next.word)
    if (count > 1 && noName.test(some.at(-1)?.word ?? '')) continue
    // 小雅 in 小雅嫁去新疆
    if (word.length === 3 && /^[vm]$/.test(some.at(-1)?.tag ?? '')) continue
    if (/[我你他她它说]/u.test(word)) continue
    if (some.length < count || !isAlone || !/^\p{Script=Han}{2,3}$/u.test(word)) continue
    const [first] = some
    const isKnown = count === 1 && !first!.tag.startsWith('nr') && !doubled.test(word)
    const isVerb = noPart.test(first!.tag) && !doubled.test(word)
    if (!isKnown && !isVerb && !isRelative(word) && !empty.test(word)) return count
  }
  return 0
}

/** Joins family names and the characters behind them: "李|雷", "陈|知|夏". */
function withSurnames(tokens: readonly Token[]): Token[] {
  const result: Token[] = []
  for (let at = 0; at < tokens.length; at++) {
    const token = tokens[at]!
    const [first, second] = tokens.slice(at + 1, at + 3)
    const isPart = (one: Token | undefined): one is Token =>
      !!one &&
      /^\p{Script=Han}$/u.test(one.word) &&
      !noName.test(one.word) &&
      !isRelative(one.word) &&
      !/^(?:p|c|d|r|m|t|x|w|u.*|f|y|q)$/.test(one.tag)
    const begins = surname.test(token.word) && /^(?:nr|ng|zg|j)/.test(token.tag)
    const isVerb = (one: Token) => one.tag === 'v'
    if (
      begins &&
      isPart(first) &&
      isPart(second) &&
      !(isVerb(first) && !isVerb(second) && second.tag === 'n')
    ) {
      result.push({ word: token.word + first.word + second.word, tag: 'name' })
      at += 2
    } else if (begins && isPart(first) && !isVerb(first)) {
      result.push({ word: token.word + first.word, tag: 'name' })
      at++
    } else result.push(token)
  }
  return result
}

/** Joins the names behind relatives: "我弟弟小军", "孩子天天和乐乐". */
function withNames(tokens: readonly Token[]): Token[] {
  const result: Token[] = []
  let isBehindKin = false
  for (let at = 0; at < tokens.length; at++) {
    const token = tokens[at]!
    const count = isBehindKin ? nameLength(tokens, at) : 0
    if (count > 0) {
      const word = tokens
        .slice(at, at + count)
        .map((one) => one.word)
        .join('')
      result.push({ word, tag: 'name' })
      at += count - 1
    } else result.push(token)
    const isAnd = /^[和跟、]$/u.test(token.word) && result.at(-2)?.tag === 'name'
    // 我们家豆豆
    const isOfFamily = token.word.endsWith('家') && doubled.test(tokens[at + 1]?.word ?? '')
    isBehindKin = isRelative(token.word) || isAnd || isOfFamily
  }
  return result
}

/** Joins words that the dictionary splits: "林|晚秋", "小|满", "阿|杰", "凌晨|四点". */
function joined(tokens: Token[]): Token[] {
  const result: Token[] = []
  for (let at = 0; at < tokens.length; at++) {
    const token = tokens[at]!
    const next = tokens[at + 1]
    const begins = surname.test(token.word) || /^[小老阿]$/.test(token.word)
    const isThing = next?.word.endsWith('子') || placeEnding.test(token.word + next?.word)
    const isShort = next && next.word.length <= 2 && /\p{Script=Han}/u.test(next.word)
    if (begins && isShort && !isThing && !noName.test(next.word) && !/^[nv]$/.test(next.tag)) {
      result.push({ word: token.word + next.word, tag: 'name' })
      at++
    } else if (
      /(狗|猫|兔子|乌龟)$/.test(result.at(-1)?.word ?? '') &&
      /^(?:n.?|a)$/.test(token.tag) &&
      !/^(?:可爱|聪明|听话|乖巧|调皮|胆小|粘人|活泼|安静|老实)$/.test(token.word) &&
      /^..$/u.test(token.word)
    ) {
      // an animal and its name: "我的狗大黄"
      result.splice(-1, 1, { word: token.word, tag: 'name' })
    } else if (token.tag === 't' && next && (next.tag === 't' || /[点年月号日]$/.test(next.word))) {
      result.push({ word: token.word + next.word, tag: 't' })
      at++
    } else if (token.tag.startsWith('nr') && /^[小老阿]|^.{2,3}$/u.test(token.word)) {
      const isName =
        (/^[小老阿].*(?<!子)$/.test(token.word) && !placeEnding.test(token.word)) ||
        (surname.test(token.word[0]!) && token.word !== '马拉松')
      result.push({ word: token.word, tag: isName ? 'name' : 'n' })
    } else {
      result.push(token)
    }
  }
  return result
}
