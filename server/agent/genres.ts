/** Names of styles in all languages, and the agent's own style that comes nearest to each. */
import type { StyleName } from '../media/styles'
import { listOf } from './hearing/lists'
import { folded } from './hearing/signs'

/** The agent's own styles, by all their names. */
const own: Record<StyleName, string> = {
  waltz:
    'waltz, walzer, 3/4, three four time, dreivierteltakt, ländler, 圆舞曲, 华尔兹, 三拍, فالس',
  bossa: 'bossa nova, bossa, samba, 巴萨诺瓦, 波萨诺瓦, بوسا نوفا, بوسا',
  synthwave: 'synthwave, synth wave, 合成器浪潮, سينثويف',
  city: 'city pop, city-pop, 城市流行, 都市流行, سيتي بوب',
  house: 'house music, deep house, a house track, house beat, 浩室, هاوس',
  lofi: 'lo-fi, lofi, lo fi, 低保真, لو-فاي, لوفاي',
  oud: '乌德琴, طرب, مقام, مقامات',
  rock: 'rock, rock song, rocky, rockig, rockiger, rockiges, rockige, rocksong, rocknummer, deutschrock, 摇滚, روك',
  ambient: 'ambient, 氛围音乐, أمبينت',
  ballad: 'ballad, ballade, power ballad, 抒情歌, 抒情, 慢歌, بالاد',
  indie: 'indie, indie pop, indie-pop, 独立流行, إندي',
  folk: 'folk, folk song, folky, folkig, folkiges, folkiger, 民谣, فولك',
}

/** Other styles, which the agent comes near. */
const near: Record<StyleName, string> = {
  waltz: 'musette, schunkellied, schunkeln, zum schunkeln, chanson, 香颂, شانسون',
  bossa:
    'latin, salsa, reggaeton, reggae, calypso, cumbia, tango, flamenco, tropical, 拉丁, 雷鬼, 探戈, لاتيني, ريغي, تانغو, سالسا',
  synthwave:
    'new wave, synth pop, synthpop, 80s, 80’s, eighties, 1980s, 80er, achtziger, 80er-jahre, neue deutsche welle, ndw, retro, (八十|九十|七十|80|90|70)年代, 八零年代, 九零年代, 千禧年, 复古, 怀旧, 老歌, 怀旧金曲, 蒸汽波, 赛博朋克, الثمانينات, التمانينات, ثمانينات, ريترو',
  city: 'r&b, rnb, soul, funk, funky, jazz, jazzy, jazzig, jazziges, jazzige, jazziger, swing, swingig, swingiges, big band, blues, bluesy, motown, disco, 70s, seventies, 70er, k-pop, kpop, j-pop, 爵士, 爵士乐, 摇摆乐, 放克, 灵魂乐, 蓝调, 布鲁斯, 节奏布鲁斯, 迪斯科, 韩流, 韩式, 日系, 动漫风, 二次元, 港乐, 港风, 港式, 粤语歌, 粤语老歌, 广东歌, 港台老歌, 台语歌, 闽南语歌, جاز, سول, بلوز, ديسكو, كي بوب',
  house: `hyperpop, edm, techno, trance, electronic, electro, elektro, elektronisch, elektronisches, elektronische, elektronischer, elektromusik, après-ski, après ski, apres ski, schlagermäßig, schlagerhaft, hüttengaudi, malle, mallorcahit, discofox, goa, hardstyle, dance music, dance song, dance tune, dance track, dance version, dance beat, dance pop, dancey, to dance to, club, eurodance, schlager, ballermann, party song, partyhit, drum and bass, dnb, dubstep, uk garage, garage music, 电子, 电子乐, 电子音乐, 电子风, 电音, 舞曲, 蹦迪, 土嗨, 喊麦, 广场舞, 神曲, 洗脑神曲, 迪厅, 夜店风, 可以跳的, تكنو, إلكتروني, إلكترونية, راقص, راقصة, مهرجان, مهرجانات, دي جي, party version, partyversion, partylied, partysong, partykracher, stimmungslied, stimmungshit`,
  lofi: 'rap, rap song, hip hop, hip-hop, hiphop, rappig, rapsong, straßenrap, gangsterrap, trap, drill, grime, boom bap, cloud rap, deutschrap, 说唱, 嘻哈, 饶舌, 陷阱说唱, 喊麦rap, راب, هيب هوب, تراب, دريل',
  oud: 'arabic, oriental, khaleeji, خليجي, شرقي, عربي, بدوي, صعيدي, جبلي, ساحلي, فلاحي, أمازيغي, نوبي, صوفي, إنشاد, عراقي, يمني, مغربي, كناوة, قناوة, راي جزائري, موسيقى الراي, خبيتي, ليوة, أندلسي, موشح, نشيد, أنشودة, شيلة, شيلات, سامري, دبكة, زفة, دلعونا, عتابا, ميجانا, موال, قدود, فلكلور, فلكلوري, تراثي, شعبي, طربي, زمن جميل, الزمن الجميل',
  rock: 'punk, punk rock, punkig, punkiges, punkiger, metal, heavy metal, hard rock, grunge, emo, pop punk, ska, hardrock, 朋克, 金属, 重金属, 硬摇滚, 硬摇, 后摇, 英伦摇滚, بانك, ميتال',
  ambient:
    'lullaby, schlaflied, wiegenlied, 摇篮曲, تهويدة, new age, meditation, drone, classical, klassisch, klassisches, klassische, klassischer, klassik, 古典, 古典乐, 古典音乐, 轻音乐, 纯音乐, 梦幻, 空灵, 迷幻, 冥想, 新世纪, 禅意, 佛系, 催眠曲, كلاسيك, كلاسيكي, موسيقى هادئة',
  ballad: 'musical, gospel, opera, oper, broadway, 音乐剧, 歌剧, 美声, 福音, أوبرا',
  indie:
    'pop, pop song, popsong, poppig, poppiges, poppiger, deutschpop, britpop, alternative, shoegaze, 流行, 流行歌, 流行乐, 华语流行, 欧美流行, 欧美风, 小清新, 清新风, بوب',
  folk: 'country, country and western, marsch, marschmusik, polka, ländler, americana, bluegrass, sea shanty, shanty, pirate, pirates, volksmusik, volkslied, volkstümlich, volkstümliches, volkstümliche, echte instrumente, akustische instrumente, akustische, akustisches, akustischer, unplugged, handgemacht, handgemachte, lagerfeuer, lagerfeuermusik, lagerfeuerlied, kinderlied, schlaflied, irisch, irisches, keltisch, mittelalter, mittelalterlich, mittelalterliches, irish, celtic, singer-songwriter, singer songwriter, acoustic, akustisch, liedermacher, seemannslied, wanderlied, 乡村, 乡村音乐, 校园民谣, 城市民谣, 中国风, 古风, 古风歌, 进行曲, 军歌, 红歌, 戏曲, 戏腔, 京剧, 京腔, 昆曲, 越剧, 粤剧, 豫剧, 黄梅戏, 二人转, 评弹, 快板书, 信天游, 秧歌, 山歌, 花鼓戏, 儿歌, 童谣, 国风, 国潮, 民族风, 民歌, 民乐, 草原风, 西北风, 江南小调, 小调, 真乐器, 真实乐器, 原声乐器, 不插电, كانتري',
}

/**
 * One recognised name in a text. Its position counts characters of the folded text, yet `genresIn`
 * cuts the unfolded text with it, so the two must line up character by character.
 */
export interface Genre {
  /** Position of the name in the text. */
  at: number
  /**
   * The agent's own style to use, even if the user named another: "tango" gives bossa.
   */
  style: StyleName
  /** The name in the user's own words. */
  said: string
  /**
   * Set for names out of `near` and left undefined for those out of `own`, which tells a rough
   * match from an exact one.
   */
  isNear?: true
}

/**
 * An entry of the search list. It has no position, since that exists only once the name is found
 * in a text.
 */
interface Name extends Omit<Genre, 'at'> {
  /**
   * The folded form, which is compared with the folded text, while `said` keeps the spelling of
   * the list.
   */
  name: string
}

const namesIn = (table: Record<StyleName, string>, isNear?: true): Name[] =>
  (Object.entries(table) as [StyleName, string][]).flatMap(([style, list]) =>
    listOf(list).map((name): Name => ({ style, said: name, name: folded(name), isNear })),
  )

/**
 * Longer names come first, so that "pop punk" is found as rock before "pop" can claim it for
 * indie. The sort is stable: among equal lengths, `own` goes before `near`, then the order of the
 * tables decides. So "ländler", which stands in both, is a waltz and not folk.
 */
const names: readonly Name[] = [...namesIn(own), ...namesIn(near, true)].toSorted(
  (a, b) => b.name.length - a.name.length,
)

/**
 * Chinese characters are left out on purpose: they are written without spaces, so a Chinese name
 * counts wherever it appears.
 */
const edge = /[\p{Script=Latin}\d]/u
/** Letters that Arabic joins to a noun. "Mabrouk" holds no rock. */
const joinedBefore = /(?<!\p{L})(?:[وف]?[بلكع]?(?:ال)?|لل|هال)$/u
/**
 * Endings that may follow an Arabic name. After the ending, or right after the name if there is
 * none, the word must be over.
 */
const joinedBehind = /^(?:ي|يه|ه|ات|ين)?(?!\p{L})/u

/** Tells whether a name is only a part of a longer word. */
function isPart(name: string, before: string, behind: string): boolean {
  // Both sides have to fit: in "الروك" the article in front is allowed and nothing follows, so the
  // name counts.
  if (/\p{Script=Arabic}/u.test(name))
    return !joinedBefore.test(before) || !joinedBehind.test(behind)
  // "trap" in "strap" is refused because of the "s". At the start or end of the text the neighbour
  // is an empty string, which `edge` doesn't match, so the name stands.
  return edge.test(name) && (edge.test(before.at(-1) ?? '') || edge.test(behind[0] ?? ''))
}

/** The styles that a text names, two at most: "no waltz, rather rock". */
export function genresIn(text: string): Genre[] {
  const genre = genreIn(text)
  if (!genre) return []
  // Spaces of the same length keep later positions valid, and a found "synth pop" can't yield its
  // "pop" once more.
  const rest =
    text.slice(0, genre.at) +
    ' '.repeat(genre.said.length) +
    text.slice(genre.at + genre.said.length)
  // The same style may be named twice. In "waltz, rock, walzer", "walzer" is found first, the rest
  // gives waltz and rock, and dropping the second waltz leaves waltz and rock.
  const others = genresIn(rest).filter(({ style }) => style !== genre.style)
  return [genre, ...others].slice(0, 2)
}

/** The first style that a text names. */
export function genreIn(text: string): Genre | undefined {
  const plain = folded(text)
  // Goes by length of name, not by place in the text: "rock or waltz" gives the waltz, as its name
  // is longer. `name` is taken off here, so it doesn't end up in the result.
  for (const { name, ...genre } of names) {
    const at = plain.indexOf(name)
    if (at < 0) continue
    if (!isPart(name, plain.slice(0, at), plain.slice(at + name.length))) return { ...genre, at }
  }
  return undefined
}
