/** Words that call for a motif, in lyrics as in wishes: English, Chinese, Arabic. */
import type { SceneName } from './scenes'

const words: Record<SceneName, readonly [english: string, chinese: string, arabic: string]> = {
  hills: [
    'hill|meadow|field|valley|grass|countryside',
    '山丘|山坡|草地|草原|田野',
    'تلال|تلة|مرج|حقل|حقول',
  ],
  dune: ['dune|desert|sand|dust', '沙漠|沙丘|沙子|敦煌', 'صحراء|رمل|رمال'],
  peaks: ['mountain|peak|summit', '高山|雪山|山顶|群山|爬山', 'جبل|جبال|قمم'],
  tide: ['tide|sunset|beach|shore|coast|horizon', '夕阳|黄昏|落日|海滩|海边|沙滩', 'شاطئ|غروب|أفق'],
  wave: ['wave|surf|ocean|sea', '海浪|浪花|大海|海洋|看海', 'موج|أمواج|بحر'],
  lighthouse: ['lighthouse|harbou?r|pier|gull', '灯塔|港口|码头|海港', 'منارة|ميناء|مرفأ'],
  boat: ['boat|ship|sail|ferry|river|captain', '船|河', 'قارب|سفينة|مركب|نهر'],
  road: [
    'road|highway|driv(?:e|er|ing)|mile|bicycle|bike|motorbike|car',
    '公路|马路|上路|单车|汽车',
    'طريق|سيارة|دراجة',
  ],
  sunrays: [
    'sun|sunny|sunshine|sunrise|morning|dawn',
    '太阳|阳光|早晨|清晨|日出|天亮',
    'شمس|صباح|فجر',
  ],
  planet: [
    'planet|space|galaxy|satellite|universe|star|dream',
    '星球|宇宙|银河|星星|梦',
    'كوكب|فضاء|نجم|حلم|أحلام',
  ],
  eclipse: ['eclipse|moon|moonlight|midnight|shadow', '月亮|月光|明月|深夜|午夜', 'قمر|ليل'],
  house: [
    'house|home|cabin|porch|village|neighbou?r',
    '房子|小屋|回家|老家|村',
    'بيت|بيوت|قرية|جيران',
  ],
  roof: ['roof|rooftop', '屋顶|屋頂|屋檐|天台', 'سطح|سطوح'],
  window: ['window|room|curtain|glass|pane', '窗|房间|玻璃', 'شباك|شبابيك|نافذة|نوافذ|غرفة'],
  lanterns: ['lantern|festival|lamp|light', '灯(?!塔)|燈', 'فانوس|فوانيس|قنديل|مصباح'],
  umbrella: ['umbrella|rain|rainy|storm|puddle|drop', '雨|伞|傘', 'مطر|مظلة'],
  city: ['city|cities|street|neon|skyline|town|downtown|crowd', '城|街|霓虹', 'مدينة|شارع|شوارع'],
  train: [
    'train|tram|station|subway|metro|rail|bus|tunnel',
    '火车|电车|地铁|车站|隧道|列车',
    'قطار|محطة|حافلة',
  ],
  candle: ['candle|birthday|cake|wish', '蜡烛|生日|蛋糕|许愿', 'شمعة|شموع|ميلاد|كعك'],
  cup: [
    'coffee|tea|cup|kitchen|kettle|spoon|pan|soup|table|breakfast',
    '咖啡|茶|厨房|锅|杯',
    'قهوة|شاي|فنجان|مطبخ|ركوة',
  ],
  tent: [
    'tent|camp|camping|campfire|forest|constellation',
    '帐篷|露营|森林|篝火',
    'خيمة|غابة|مخيم',
  ],
  snow: ['snow|snowy|winter|frost|cold|glove', '雪(?!山)|冬', 'ثلج|شتاء'],
  stairs: ['stair|staircase|step|door|doorway|gate|hallway', '楼梯|台阶|门|巷', 'درج|سلم|باب'],
  arches: ['arch|bridge|courtyard|market', '拱|桥|院子|集市', 'جسر|قوس|سوق|ساحة'],
  leaves: [
    'jungle|plant|garden|flower|tree|mint|green',
    '花|树|植物',
    'حديقة|زهر|زهور|ورد|ياسمين|شجر',
  ],
  leaf: ['autumn|leaf|chestnut|october|november', '秋|落叶|栗子', 'خريف'],
  fruit: [
    'fruit|orange|lemon|apple|peach|juice|sweet',
    '水果|橘|橙|柠檬|西瓜|糖',
    'فاكهة|برتقال|ليمون|رمان|تفاح',
  ],
  thread: ['thread|knot|string|ribbon|map|heartbeat', '线|结|针', 'خيط|عقدة|خريطة|قلب'],
  balloon: ['balloon|circus|sky|skies|cloud', '气球|天空|云', 'بالون|منطاد|سماء|غيم'],
  kite: ['kite|wind|windy|breeze', '风筝|风', 'ريح|رياح|نسيم'],
  plane: [
    'plane|flight|airport|letter|postcard|abroad',
    '飞机|机场|登机|信(?!号)|邮票',
    'طائرة|مطار|رسالة|سفر',
  ],
  cat: ['cat|kitten|paw', '猫|貓', 'قطة|قطط|قطتي|قط(?!\\p{L})'],
  fish: ['fish|aquarium|whale|swim', '鱼|游泳', 'سمك|سمكة|حوت'],
  radio: ['radio|static|signal|antenna|phone', '收音机|电台|信号|手机|杂音', 'راديو|مذياع|هاتف'],
  record: [
    'record|vinyl|disco|dance|dancing|danced|party|song',
    '唱片|跳舞|歌',
    'أسطوانة|رقص|أغنية|أغاني',
  ],
  keys: ['piano|keyboard|chord|melody|key', '钢琴|琴|旋律', 'بيانو|لحن'],
  cactus: ['cactus|noon|heat|thorn', '仙人掌|中午|炎热', 'صبار|ظهيرة'],
}

const patterns = (Object.entries(words) as [SceneName, (typeof words)[SceneName]][]).map(
  ([scene, [english, chinese, arabic]]) =>
    [
      scene,
      new RegExp(
        `(?<!\\p{L})(?:(?:${english})(?:e?s|ed|ing)?(?!\\p{L})|[وفبلك]?(?:ال|ل)?(?:${arabic}))|${chinese}`,
        'giu',
      ),
    ] as const,
)

/** The motifs that a text names: the one named most often first, then in the order of the text. */
export function scenesNamed(text: string): SceneName[] {
  const plain = text.replace(/[\u064b-\u0652]/g, '')
  return patterns
    .map(([scene, pattern]) => ({
      scene,
      at: [...plain.matchAll(pattern)].map(({ index }) => index),
    }))
    .filter(({ at }) => at.length > 0)
    .toSorted((one, other) => other.at.length - one.at.length || one.at[0]! - other.at[0]!)
    .map(({ scene }) => scene)
}
