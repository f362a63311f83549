/** Words for each motif, in lyrics and in wishes: English and German, Chinese, Arabic. */
import { listOf } from '../agent/hearing/lists'
import { themesIn, type Words } from '../agent/hearing/signs'
import type { SceneName } from './scenes'

/**
 * The Record type makes the compiler ask for an entry for each motif and refuse unknown ones, and
 * isScene relies on these keys too. Entries are separated by commas, so a phrase such as "petrol
 * station" may contain a space. A star at the end stands for any ending, and one in front for any
 * beginning, as in German compounds. The columns must keep their order, because sceneWords adds
 * plurals to the first one and forms with the article to the third.
 */
const lists: Record<SceneName, readonly [latin: string, chinese: string, arabic: string]> = {
  hills: [
    'hill, meadow, field, valley, grass, countryside, farm, hillside, hügel, hügeln, wiese, wiesen, feld, dorf',
    '山丘, 山坡, 草地, 草原, 田野, 牧场',
    'تلال*, تلة*, مرج*, حقل*, حقول*',
  ],
  dune: ['dune, desert, sand, dust, wüste, düne', '沙漠, 沙丘, 沙子, 敦煌', 'صحراء*, رمل*, رمال*'],
  peaks: [
    'mountain, peak, summit, alps, cliff, climb, climbing, hiking, berg, berge, bergen, gipfel, *gipfel, *berg, *berge',
    '雪山, 山顶, 群山, 爬山, 登山, 山里, 山上, 大山, 高山',
    'جبل*, جبال*, قمم*',
  ],
  tide: [
    'tide, sunset, beach, shore, coast, horizon, seaside, strand, *strand, küste',
    '夕阳, 黄昏, 落日, 海滩, 海边, 沙滩, 岸边',
    'شاطئ*, غروب*, أفق*',
  ],
  wave: [
    'wave, surf, surfing, surfer, ocean, sea, pool, meer, welle, wellen',
    '海浪, 浪花, 大海, 海洋, 看海, !海',
    'موج*, أمواج*, بحر*',
  ],
  lighthouse: [
    'lighthouse, harbour, harbor, pier, gull, leuchtturm, leuchtturmwärter',
    '灯塔, 港口, 码头, 海港',
    'منارة*, ميناء*, مرفأ*',
  ],
  boat: [
    'boat, ship, sail, sailing, sailor, ferry, river, captain, lake, canal, dock, boot, schiff, hafen, fluss, fähre',
    '!船, 渡轮, 轮渡, 游艇, !河, !江, !湖',
    'قارب*, سفينة*, عبارة, العبارة, باخرة*, مركب*, نهر*, بحيرة*',
  ],
  road: [
    'road, highway, auto, drive, driver, driving, mile, bicycle, bike, motorbike, car, truck, taxi, cycling, petrol station, straße, fahrrad, autobahn',
    '公路, 马路, 上路, 单车, 汽车, 开车, 骑行, 自行车, 出租车, 公交',
    'طريق*, سيارة*, دراجة*, دراجات*',
  ],
  sunrays: [
    'sun, sunny, sunshine, sunrise, morning, dawn, summer, sonne, sommer',
    '太阳, 阳光, 早晨, 清晨, 日出, 天亮, 夏天',
    'شمس*, صباح*, فجر*, صيف*',
  ],
  planet: [
    'planet, space, galaxy, satellite, universe, star, dream, telescope, astronaut, weltall, sterne',
    '星球, 宇宙, 银河, 星星, !梦',
    'كوكب*, فضاء*, نجم*, حلم*, أحلام*',
  ],
  eclipse: [
    'eclipse, moon, moonlight, midnight, shadow, mond, mitternacht',
    '月亮, 月光, 明月, 深夜, 午夜',
    'قمر*, ليل*',
  ],
  house: [
    'house, home, cabin, porch, village, neighbour, neighbor, cottage, garage, shed, barn, church, school, haus, hütte, zuhause, schule, kirche',
    '房子, 小屋, 回家, 老家, !村, 家里, 学校, 教堂',
    'بيت*, بيوت*, قرية*, جيران*, منزل*, مدرسة*',
  ],
  roof: [
    'roof, rooftop, balcony, attic, chimney, dach, balkon',
    '屋顶, 屋頂, 屋檐, 天台, 阳台, 阁楼',
    'سطح*, سطوح*, سقف*, شرفة*',
  ],
  window: [
    'window, room, curtain, glass, pane, bedroom, hotel, hospital, office, classroom, library, sofa, bed, bookshop, fenster, zimmer, büro, krankenhaus, bibliothek',
    '!窗, 房间, 玻璃, 卧室, 医院, 办公室, 教室, 图书馆, 宿舍, 书店',
    'شباك*, شبابيك*, نافذة*, نوافذ*, غرفة*, مستشفى*, مكتب*, مكتبة*',
  ],
  lanterns: [
    'lantern, festival, lamp, light, fair, carnival, wedding, stall, laterne, laternen, hochzeit, markt',
    '!灯, !燈, 节日, 夜市, 婚礼, 市场',
    'فانوس*, فوانيس*, قنديل*, مصباح*, مهرجان*, زفاف*, رمضان*',
  ],
  umbrella: [
    'umbrella, rain, raining, rained, rainy, storm, puddle, drop, drizzle, regen, regnet, regnen, schirm',
    '!雨, !伞, !傘',
    'مطر*, مظلة*',
  ],
  city: [
    'city, cities, street, neon, skyline, town, downtown, crowd, tower, traffic, club, shop, bar, pub, laundromat, launderette, arcade, supermarket, stadt, *stadt, laden',
    '!城, !街, 霓虹, 商店, 酒吧, 超市, 洗衣店, 理发店',
    'مدينة*, شارع*, شوارع*, متجر*',
  ],
  train: [
    'train, tram, station, subway, metro, rail, bus, tunnel, underground, platform, zug, bahnhof, straßenbahn',
    '火车, 电车, 地铁, 车站, 隧道, 列车, 站台, 高铁',
    'قطار*, محطة*, حافلة*',
  ],
  candle: [
    'candle, birthday, cake, wish, fire, fireplace, flame, vigil, kerze, kerzen, geburtstag, feuer, kamin',
    '蜡烛, 生日, 蛋糕, 许愿, 火焰, 壁炉, 烛光',
    'شمعة*, شموع*, ميلاد*, كعك*, نار*',
  ],
  cup: [
    'coffee, tea, cup, kitchen, kettle, spoon, pan, soup, table, breakfast, cafe, café, bakery, baker, baking, cook, diner, restaurant, bread, kaffee, cooking, tee, tasse, küche, frühstück, bäckerei, suppe',
    '咖啡, !茶, 厨房, !锅, 杯, 早餐, 面包, !汤, 做饭, 餐厅, 饺子, !粥, 面馆',
    'قهوة*, شاي*, فنجان*, مطبخ*, ركوة*, مخبز*, خبز*',
  ],
  tent: [
    'tent, camp, camping, campfire, forest, constellation, woods, zelt, wald, *wald, wäldern, bäume, bäumen',
    '帐篷, 露营, 森林, 篝火, 树林',
    'خيمة*, غابة*, مخيم*',
  ],
  snow: [
    'snow, snowy, snowing, snowed, winter, frost, cold, glove, ice, icy, skate, skating, ski, christmas, schnee, schneit, schneien, eis, weihnachten',
    '!雪, 冬天, !冬, 滑冰, 圣诞',
    'ثلج*, شتاء*, جليد*',
  ],
  stairs: [
    'stair, staircase, step, door, doorway, gate, hallway, stairwell, escalator, lift, elevator, ladder, treppe, treppen, aufzug',
    '楼梯, 台阶, 门, !巷, 电梯',
    'درج*, سلم*, باب*, مصعد*',
  ],
  arches: [
    'arch, bridge, courtyard, market, temple, mosque, ruin, museum, palace, cathedral, theatre, theater, stadium, brücke, bogen, tempel',
    '拱, !桥, 院子, 集市, !寺, !庙, 博物馆, 宫殿, 剧院, 体育场',
    'جسر*, قوس*, سوق*, ساحة*, مسجد*, معبد*, متحف*',
  ],
  leaves: [
    'jungle, plant, garden, flower, tree, mint, green, greenhouse, rose, fern, allotment, park, garten, blume, blumen, pflanze, pflanzen',
    '!花, !树, 植物, 公园, 温室',
    'حديقة*, زهر*, زهور*, ورد*, ياسمين*, شجر*, نباتات*',
  ],
  leaf: [
    'autumn, leaf, chestnut, october, november, herbst, laub',
    '秋天, !秋, 落叶, 栗子',
    'خريف*',
  ],
  fruit: [
    'fruit, orange, lemon, apple, peach, juice, sweet, plum, mango, cherry, cherries, orchard, tomato, watermelon, obst, äpfel, zitrone',
    '水果, !橘, !橙, 柠檬, 西瓜, 糖, 苹果, 桃子, 芒果, 果园',
    'فاكهة*, برتقال*, ليمون*, رمان*, تفاح*',
  ],
  thread: [
    'thread, knot, string, ribbon, map, heartbeat, knit, knitting, sewing, needle, sweater, scarf, yarn, faden, nadel, strickt',
    '线, 结, 针, 毛衣, 围巾, 织',
    'خيط*, عقدة*, خريطة*, قلب*, إبرة*',
  ],
  balloon: [
    'balloon, circus, sky, skies, cloud, ballon, ballons, zirkus',
    '气球, 天空, 云, 派对, 马戏',
    'بالون*, منطاد*, سماء*, غيم*, سيرك*',
  ],
  kite: ['kite, wind, windy, breeze, drachen', '风筝, 风', 'ريح*, رياح*, نسيم*'],
  plane: [
    'plane, flight, airport, letter, postcard, abroad, aeroplane, suitcase, flugzeug, flughafen, koffer',
    '飞机, 机场, 登机, 信, 封信, 写信, 信件, 邮票, 航班, 行李',
    'طائرة*, مطار*, رسالة*, سفر*, حقيبة*',
  ],
  cat: ['cat, kitten, paw, katze, katzen, kater', '!猫, !貓', 'قطة*, قطط*, قطتي*, قط'],
  fish: [
    'fish, aquarium, whale, swim, swimming, swims, goldfish, pond, diver, diving, fisch, fische',
    '!鱼, 游泳, 水族',
    'سمك*, سمكة*, حوت*',
  ],
  radio: [
    'radio, static, signal, antenna, phone, telephone, voicemail, cassette, telefon, kassette',
    '收音机, 电台, 信号, 手机, 杂音, 电话, 磁带',
    'راديو*, مذياع*, هاتف*',
  ],
  record: [
    'record, vinyl, disco, dance, dancing, danced, party, song, turntable, schallplatte, tanzen',
    '唱片, 跳舞, !歌',
    'أسطوانة*, رقص*, أغنية*, أغاني*',
  ],
  keys: [
    'piano, keyboard, chord, melody, key, organ, klavier, orgel',
    '钢琴, !琴, 旋律',
    'بيانو*, لحن*',
  ],
  cactus: ['cactus, noon, heat, thorn, cacti, kaktus', '仙人掌, 中午, 炎热', 'صبار*, ظهيرة*'],
}

/**
 * A y after a consonant becomes "ies", and any other word gets an "s": "city" gives "cities", but
 * "valley" gives "valleys", since a vowel comes before its y. Plurals formed in another way, such
 * as "cacti", have to stand in the lists themselves.
 */
const pluralOf = (word: string) =>
  /[^aeiou]y$/.test(word) ? `${word.slice(0, -1)}ies` : `${word}s`

/** The words of each motif as the agent's word lists have them. */
export const sceneWords = Object.fromEntries(
  Object.entries(lists).map(([scene, [latin, chinese, arabic]]) => {
    // Only the Latin column gets plurals. The words themselves stay in the result through latin,
    // so this list holds nothing but the added forms.
    const plurals = listOf(latin).map(pluralOf)
    // whole words count before beginnings of words, and some of the agent's Arabic words begin with "the"
    const whole = listOf(arabic).map((word) => word.replace('*', ''))
    // The article goes in front, so a star at the end stays where it is. One starred Arabic entry
    // thus ends up in four forms: with and without the star, and each of these with and without
    // the article. An entry that has no star gives the same two forms twice.
    const withThe = [...listOf(arabic), ...whole].map((word) => `ال${word}`)
    // The three columns are still whole strings with commas inside, while the spread lists are
    // single words. Joining without an argument puts commas between them all, so the result is one
    // flat list in the same notation as the columns.
    return [scene, [latin, ...plurals, chinese, arabic, ...whole, ...withThe].join()]
  }),
) as Record<SceneName, string>

/**
 * Only themes matter here, so the other parts are empty. The cast through unknown turns off the
 * type check: if themesIn comes to need another part of Words, the compiler won't report it here,
 * and it has to be added by hand.
 */
const lexicon = { themes: sceneWords, frame: {}, numbers: {}, counts: {} } as unknown as Words

/** Motifs that a text names, the most frequent first. Equally frequent ones are in the order of the text. */
export function scenesNamed(text: string): SceneName[] {
  // Holds a motif once for each time the text names it, and the counting below depends on these
  // repeats. The names are the keys of sceneWords, which is why they can be cast to SceneName.
  const named = themesIn(text, lexicon) as string[] as SceneName[]
  // Goes through the whole list at each call, and the sort calls it twice for each comparison.
  // That suits short texts such as lyrics and wishes.
  const countOf = (scene: SceneName) => named.filter((one) => one === scene).length
  // The Set keeps the place where each motif came first, and the sort is stable, so motifs with
  // equal counts stay in that order. For snow, cat, cat, tide the Set gives snow, cat, tide with
  // the counts 1, 2, 1, and the result is cat, snow, tide. A text that names no motif gives an
  // empty list.
  return [...new Set(named)].toSorted((one, other) => countOf(other) - countOf(one))
}

/**
 * Looks at own keys only, so inherited names such as "toString" or "constructor" are refused,
 * which the "in" operator would accept. The spelling has to match exactly, capitals included.
 * Since lists has the same keys as scenes, a name that passes can be used to look up either of
 * them.
 */
export const isScene = (name: string): name is SceneName => Object.hasOwn(lists, name)
