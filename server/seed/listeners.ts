/** Users who make no songs, but listen, follow and comment. */
import type { Look } from '../media/portraits'
import { hashText, pick, randomFrom } from '../random'
import type { PersonText } from './people'

/**
 * Turns a table of countries into listener accounts and their faces, once, when the module loads.
 * Each home supplies names, profile texts and colour ranges; its names become users in
 * `listeners`, and in the same pass each face is stored in `listenerLooks` under the same name.
 * What isn't in the table, such as the face and the days since joining, is derived from the name
 * rather than from chance at run time. Renaming a listener therefore changes the face, the join
 * date and the place in the list too.
 */
interface Home {
  country: string
  timezone: string
  language: string
  /**
   * Comes before `men` when the lists are joined, and `bios` are handed out by place in the joined
   * list. As each home has as many bios as women, the bios run out where the men begin.
   */
  women: string[]
  men: string[]
  /** Profile texts. Some users have none. */
  bios: string[]
  /**
   * Readonly, so that the shared `as const` palettes below can be passed without a copy. Homes
   * with a wider range spread two palettes into a new list.
   */
  skins: readonly string[]
  /**
   * If left out, `lookOf` uses `dark`.
   */
  hair?: readonly string[]
}

const fair = ['#f2cba8', '#e8b993'] as const
const warm = ['#e0ac82', '#c68a5f'] as const
const deep = ['#9a6240', '#6d4229'] as const
const dark = ['#1f1a1c', '#2b2b3a', '#2a1b1a'] as const
const mixed = ['#3a2620', '#6b3f26', '#b98a4a', '#1f1a1c'] as const

/**
 * Names must be unique across all homes, not just within one, because they become user names and
 * keys of `listenerLooks`. A repeated name would give two users but only one stored face, that of
 * the later home.
 */
const homes: Home[] = [
  {
    country: 'CN',
    timezone: 'Asia/Shanghai',
    language: 'zh-Hans',
    women: ['周雨桐', '沈知夏', '许念'],
    men: ['陈默然', '顾远舟'],
    bios: ['耳机是第二个家。', '下班路上听歌。', '收藏比衣服多。'],
    skins: fair,
  },
  {
    country: 'TW',
    timezone: 'Asia/Taipei',
    language: 'zh-Hant',
    women: ['蔡宜庭', '葉思妤', '簡語晴'],
    men: ['賴柏翰', '洪子軒'],
    bios: ['騎車、海風、一首歌。', '週末都在找新歌。', '雨天限定聽眾。'],
    skins: fair,
  },
  {
    country: 'JP',
    timezone: 'Asia/Tokyo',
    language: 'ja',
    women: ['小川みのり', '白石凪', '藤野さくら'],
    men: ['長谷川航', '三宅陽太'],
    bios: ['終電で聴いています。', '音楽と珈琲。', '歌詞を読むのが好き。'],
    skins: fair,
  },
  {
    country: 'KR',
    timezone: 'Asia/Seoul',
    language: 'ko',
    women: ['윤지아', '백하은', '송다인'],
    men: ['임도현', '조민재'],
    bios: ['새벽에 듣는 사람', '출근길 플레이리스트', '가사부터 읽어요.'],
    skins: fair,
  },
  {
    country: 'IN',
    timezone: 'Asia/Kolkata',
    language: 'hi',
    women: ['अनन्या जोशी', 'मीरा कुलकर्णी', 'काव्या शर्मा'],
    men: ['रोहन वर्मा', 'अर्जुन राव'],
    bios: ['चाय और गाने।', 'रात की ट्रेन, धीमा संगीत।', 'हर सुबह एक नया गीत।'],
    skins: deep,
  },
  {
    country: 'EG',
    timezone: 'Africa/Cairo',
    language: 'ar',
    women: ['سلمى فؤاد', 'ليلى منصور', 'مريم عادل'],
    men: ['كريم حسني', 'يوسف شاكر'],
    bios: ['قهوة وأغنية كل صباح.', 'أحب الكلمات قبل اللحن.', 'مستمع ليلي.'],
    skins: warm,
  },
  {
    country: 'TH',
    timezone: 'Asia/Bangkok',
    language: 'th',
    women: ['ณัฐธิดา ใจดี', 'พิมพ์ชนก แสงทอง', 'อรณิชา วงศ์ดี'],
    men: ['ธนกร สุขใจ', 'ภาคิน ศรีสุข'],
    bios: ['ฟังเพลงตอนรถติด', 'เพลงช้าและกาแฟเย็น', 'ชอบเพลงวันฝนตก'],
    skins: warm,
  },
  {
    country: 'KH',
    timezone: 'Asia/Phnom_Penh',
    language: 'km',
    women: ['សុខ សុភា', 'ចាន់ ស្រីពៅ'],
    men: ['ហេង វិសាល', 'លី រតនា'],
    bios: ['ខ្ញុំចូលចិត្តស្តាប់ចម្រៀង។', 'តន្ត្រីរាល់ថ្ងៃ។'],
    skins: warm,
  },
  {
    country: 'VN',
    timezone: 'Asia/Ho_Chi_Minh',
    language: 'vi',
    women: ['Nguyễn Thảo Vy', 'Trần Khánh Linh', 'Phạm Ngọc Hà'],
    men: ['Lê Minh Quân', 'Đỗ Gia Bảo'],
    bios: ['Cà phê sữa đá và nhạc chậm.', 'Nghe nhạc khi trời mưa.', 'Mỗi ngày một bài hát.'],
    skins: fair,
  },
  {
    country: 'UA',
    timezone: 'Europe/Kyiv',
    language: 'uk',
    women: ['Олена Гнатюк', 'Соломія Дудар', 'Марта Левчук'],
    men: ['Тарас Мельничук', 'Андрій Коваль'],
    bios: ['Слухаю в трамваї.', 'Спочатку слова, потім музика.', 'Чай, дощ, навушники.'],
    skins: fair,
    hair: mixed,
  },
  {
    country: 'GR',
    timezone: 'Europe/Athens',
    language: 'el',
    women: ['Ελένη Βασιλάκη', 'Δάφνη Ρήγα', 'Μυρτώ Σταθάκη'],
    men: ['Νίκος Καραμάνης', 'Πέτρος Λιάκος'],
    bios: ['Θάλασσα και ακουστικά.', 'Ένα τραγούδι τη μέρα.', 'Ακούω πιο πολύ απ’ όσο μιλάω.'],
    skins: warm,
    hair: mixed,
  },
  {
    country: 'BR',
    timezone: 'America/Sao_Paulo',
    language: 'pt',
    women: ['Júlia Sampaio', 'Thaís Moura', 'Beatriz Lacerda'],
    men: ['Caio Bittencourt', 'Renan Alves'],
    bios: ['Fone no ouvido, pé na areia.', 'Coleciono refrões.', 'Música no ônibus, sempre.'],
    skins: [...warm, ...deep],
  },
  {
    country: 'MX',
    timezone: 'America/Mexico_City',
    language: 'es',
    women: ['Ximena Robles', 'Valeria Ochoa', 'Itzel Navarro'],
    men: ['Emiliano Cruz', 'Diego Arriaga'],
    bios: ['Bailo en la cocina.', 'Una canción para cada parada.', 'Escucho primero la letra.'],
    skins: warm,
  },
  {
    country: 'FR',
    timezone: 'Europe/Paris',
    language: 'fr',
    women: ['Maëlle Garnier', 'Éloïse Perrin', 'Aïssatou Ba'],
    men: ['Théo Lemoine', 'Hugo Carrère'],
    bios: [
      'J’écoute en marchant.',
      'Les chansons du dimanche soir.',
      'Toujours un casque de trop.',
    ],
    skins: [...fair, ...deep],
    hair: mixed,
  },
  {
    country: 'DE',
    timezone: 'Europe/Berlin',
    language: 'de',
    women: ['Jördis Krämer', 'Anneke Böhm', 'Leonie Pfaff'],
    men: ['Malte Sieveking', 'Jonas Rieger'],
    bios: ['Hört beim Abwasch.', 'Erst der Text, dann der Rest.', 'Zugfenster und Kopfhörer.'],
    skins: fair,
    hair: mixed,
  },
  {
    country: 'TR',
    timezone: 'Europe/Istanbul',
    language: 'tr',
    women: ['Elif Karaca', 'Defne Aydın', 'Zeynep Uslu'],
    men: ['Emre Yıldırım', 'Kaan Doğan'],
    bios: ['Vapurda müzik dinlerim.', 'Çay, martı, şarkı.', 'Gece dinleyicisi.'],
    skins: warm,
    hair: mixed,
  },
  {
    country: 'NG',
    timezone: 'Africa/Lagos',
    language: 'en',
    women: ['Temilade Okoro', 'Ngozi Adeyemi', 'Halima Bello'],
    men: ['Seun Balogun', 'Ikenna Obi'],
    bios: ['I only skip adverts.', 'Traffic is my concert hall.', 'Here for the bass.'],
    skins: deep,
  },
  {
    country: 'GB',
    timezone: 'Europe/London',
    language: 'en',
    women: ['Maisie Thornbury', 'Priya Nair-Wells', 'Orla Fenwick'],
    men: ['Callum Reith', 'Joel Ashdown'],
    bios: ['Night bus, window seat.', 'Can’t sing. Sings.', 'Reads the lyrics first.'],
    skins: [...fair, ...warm],
    hair: mixed,
  },
  {
    country: 'US',
    timezone: 'America/Chicago',
    language: 'en',
    women: ['Dolores Whitlock', 'June Castellano'],
    men: ['Wendell Pryor', 'Marcus Tate'],
    bios: ['Long drives, short songs.', 'One more, then bed.'],
    skins: [...fair, ...deep],
    hair: mixed,
  },
]

/**
 * The same colours as the first seven handmade faces in `looks.ts`, so listeners don't stand out
 * from them. Changing the length or order of a palette can change the faces of all listeners.
 */
const grounds = ['#7a68c4', '#e2b04a', '#d9654a', '#4f8f73', '#a9c1d6', '#c95f86', '#3f8fa3']
const cloths = ['#f4e7d0', '#2f4f7f', '#f0b648', '#d9503f', '#3f7f6b', '#54407f']
const longCuts = ['long', 'bob', 'bun', 'curls'] as const
/**
 * Shares `curls` with the long cuts; the other cuts belong to one list only. `as const` keeps the
 * exact names, which a plain `string[]` would lose.
 */
const shortCuts = ['crop', 'swept', 'buzz', 'curls'] as const

/**
 * Draws each feature in turn from one generator that is made from the name. Properties are
 * evaluated from top to bottom, so a draw added or moved shifts the ones after it. The beard comes
 * last for this reason: `&&` skips its draw for women, and no later feature depends on it. About a
 * quarter get glasses, and about 40% of the men a beard.
 */
function lookOf({ skins, hair = dark }: Home, name: string, isWoman: boolean): Look {
  const random = randomFrom(`face of ${name}`)
  return {
    ground: pick(random, grounds),
    skin: pick(random, skins),
    hair: pick(random, hair),
    cloth: pick(random, cloths),
    cut: pick(random, isWoman ? longCuts : shortCuts),
    glasses: random() < 0.25,
    beard: !isWoman && random() < 0.4,
  }
}

/** Listeners never sign in, so they have no phone number, and no QOVA number that they chose themselves. */
export interface Listener extends Omit<PersonText, 'qovaNo' | 'phone'> {
  /**
   * Equal to the nickname for listeners, unlike the people in `people.ts`, whose short keys differ
   * from their nicknames.
   */
  username: string
}

/**
 * Filled as a side effect of building `listeners`, so it has to be declared first: that code runs
 * at load and would fail on a constant not yet initialised. It is complete once this module has
 * loaded.
 */
export const listenerLooks: Record<string, Look> = {}

/**
 * The order comes from the hash of the nickname, so it doesn't depend on the order of `homes`,
 * except that equal hashes keep it. `toSorted` returns a new array.
 */
export const listeners: Listener[] = homes
  .flatMap((home) =>
    [...home.women, ...home.men].map((nickname, place): Listener => {
      // Relies on the women being spread first: with 3 women and 2 men, places 0 to 2 are women,
      // and 3 and 4 are men.
      const isWoman = place < home.women.length
      listenerLooks[nickname] = lookOf(home, nickname, isWoman)
      // The remainder keeps the join date within 400 days: a hash of 1,234 leaves 34, which gives
      // 35 days. Adding 1 means that a remainder of 0 still gives yesterday, not today.
      return {
        username: nickname,
        nickname,
        bio: home.bios[place] ?? '',
        country: home.country,
        timezone: home.timezone,
        language: home.language,
        gender: isWoman ? 2 : 1,
        joinedDaysAgo: 1 + (hashText(nickname) % 400),
      }
    }),
  )
  .toSorted((a, b) => hashText(a.nickname) - hashText(b.nickname)) // mixes the countries
