/**
 * Describes the starting accounts as constant data and derives the list and type of their names
 * from it. The keys of `people` are the source: `PersonName` and `personNames` follow them, and
 * the two demo accounts refer to them, so a misspelt or removed name fails to compile. `satisfies`
 * checks each entry against this shape while `as const` keeps the exact values.
 */
export interface PersonText {
  nickname: string
  /**
   * Chosen apart from the key in `people`, and often different: `noor` has `noorsings`. Don't use
   * one in place of the other.
   */
  qovaNo: string
  bio: string
  country: string
  timezone: string
  /**
   * Usually a language tag, but `system` also occurs, so code that expects a tag has to handle it.
   */
  language: string
  /**
   * 1 and 2 are used as for the listeners, where 2 marks women; the studio account has 0.
   */
  gender: number
  /**
   * A string of digits, different for each person here. Keep new ones unique, so that a number
   * leads to one account.
   */
  phone: string
  /**
   * A distance in days rather than a date, so the accounts don't grow older as the calendar moves
   * on.
   */
  joinedDaysAgo: number
}

/** The users that the server starts with. Those who only listen are in `listeners.ts`. */
export const people = {
  noor: {
    nickname: 'Noor Haddad',
    qovaNo: 'noorsings',
    bio: 'Words first, melody after coffee.',
    country: 'LB',
    timezone: 'Asia/Beirut',
    language: 'system',
    gender: 2,
    phone: '13800001111',
    joinedDaysAgo: 212,
  },
  ines: {
    nickname: 'Inês Falcão',
    qovaNo: 'inesfalcao',
    bio: 'Lisbon. Songs with salt on them.',
    country: 'PT',
    timezone: 'Europe/Lisbon',
    language: 'pt',
    gender: 2,
    phone: '13800001112',
    joinedDaysAgo: 530,
  },
  teo: {
    nickname: 'Teo Marín',
    qovaNo: 'teomarin',
    bio: 'Guitarra, furgoneta, mar.',
    country: 'ES',
    timezone: 'Europe/Madrid',
    language: 'es',
    gender: 1,
    phone: '13800001113',
    joinedDaysAgo: 402,
  },
  ravi: {
    nickname: 'Ravi Menon',
    qovaNo: 'monsoonravi',
    bio: 'Lo-fi from a loud kitchen.',
    country: 'IN',
    timezone: 'Asia/Kolkata',
    language: 'en',
    gender: 1,
    phone: '13800001114',
    joinedDaysAgo: 377,
  },
  xiaoman: {
    nickname: '林小满',
    qovaNo: 'xiaoman',
    bio: '写歌，养猫，等风来。',
    country: 'CN',
    timezone: 'Asia/Shanghai',
    language: 'zh-Hans',
    gender: 2,
    phone: '13800001115',
    joinedDaysAgo: 610,
  },
  studio: {
    nickname: 'QOVA Studio',
    qovaNo: 'qova',
    bio: 'Song weeks, stories and small experiments from the team.',
    country: 'CN',
    timezone: 'Asia/Shanghai',
    language: 'en',
    gender: 0,
    phone: '13800001116',
    joinedDaysAgo: 700,
  },
  haruka: {
    nickname: '森はるか',
    qovaNo: 'haruka_m',
    bio: '雨の日に曲ができます。',
    country: 'JP',
    timezone: 'Asia/Tokyo',
    language: 'ja',
    gender: 2,
    phone: '13800001117',
    joinedDaysAgo: 455,
  },
  seoyun: {
    nickname: '한서윤',
    qovaNo: 'seoyun',
    bio: '옥상에서 만든 노래들',
    country: 'KR',
    timezone: 'Asia/Seoul',
    language: 'ko',
    gender: 2,
    phone: '13800001118',
    joinedDaysAgo: 298,
  },
  clara: {
    nickname: 'Clara Vogt',
    qovaNo: 'claravogt',
    bio: 'Trams, chestnuts, felt piano.',
    country: 'DE',
    timezone: 'Europe/Berlin',
    language: 'de',
    gender: 2,
    phone: '13800001119',
    joinedDaysAgo: 340,
  },
  amadou: {
    nickname: 'Amadou Sy',
    qovaNo: 'amadousy',
    bio: 'Dakar ↔ Montréal, une chanson par trajet.',
    country: 'CA',
    timezone: 'America/Toronto',
    language: 'fr',
    gender: 1,
    phone: '13800001120',
    joinedDaysAgo: 261,
  },
  giulia: {
    nickname: 'Giulia Conti',
    qovaNo: 'giuliaconti',
    bio: 'Pianoforte in cucina, sempre.',
    country: 'IT',
    timezone: 'Europe/Rome',
    language: 'it',
    gender: 2,
    phone: '13800001121',
    joinedDaysAgo: 190,
  },
  chidi: {
    nickname: 'Chidi Eze',
    qovaNo: 'chidieze',
    bio: 'Songs for people who are working while you sleep.',
    country: 'NG',
    timezone: 'Africa/Lagos',
    language: 'en',
    gender: 1,
    phone: '13800001122',
    joinedDaysAgo: 488,
  },
  luz: {
    nickname: 'Luz Reyes',
    qovaNo: 'luzreyes',
    bio: 'Teacher by day, lullabies by night.',
    country: 'PH',
    timezone: 'Asia/Manila',
    language: 'fil',
    gender: 2,
    phone: '13800001123',
    joinedDaysAgo: 233,
  },
} as const satisfies Record<string, PersonText>

/**
 * Grows with each new key in `people`; there is no second list to maintain.
 */
export type PersonName = keyof typeof people
/**
 * `Object.keys` is typed as `string[]`, hence the cast. The names come in the order in which they
 * are written above, and include `studio`.
 */
export const personNames = Object.keys(people) as PersonName[]

/** The account that is printed at start, for people and tests to sign in with. */
export const demoAccount = {
  person: 'noor',
  email: 'noor@qova.example',
  password: 'first-light',
  phone: people.noor.phone,
} as const satisfies { person: PersonName; email: string; password: string; phone: string }

/** A second account, for tests in which two users meet. */
export const otherDemoPerson: PersonName = 'ravi'
