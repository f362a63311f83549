/** What the tasks centre asks for, and how far the demo account has come at the start. */
export interface TaskReward {
  type: 'credit' | 'evidence' | 'badge'
  amount: number
  /** Of a badge: its code. */
  badge?: string
}

export interface TaskText {
  code: string
  category: 'daily' | 'newbie' | 'weekly' | 'milestone' | 'commercial' | 'festival'
  /** What moves it on. */
  action: string
  title: string
  description: string
  target: number
  rewards: TaskReward[]
  /** Where it is done; without one the app has nothing to open. */
  destination?: {
    code: string
    url: string
    mode: 'switchTab' | 'navigateTo' | 'redirectTo'
    requires_backend_call?: boolean
    friendly_message?: string
    friendly_action?: string
  }
  /** Counts only what is done in a session that the centre has started. */
  isAttributed?: boolean
  /** The task whose reward must have been taken before. */
  after?: string
  /** What the demo account starts with: steps done, and whether the reward was taken. */
  start?: { progress: number; isClaimed?: boolean }
}

const credits = (amount: number): TaskReward[] => [{ type: 'credit', amount }]
const discover = { code: 'discover', url: '/pages/discover/index', mode: 'switchTab' } as const
const create = { code: 'create', url: '/pages/index/index', mode: 'switchTab' } as const
const mine = { code: 'mine', url: '/pages/mine/index', mode: 'switchTab' } as const

export const CHECK_IN = 'daily_check_in'
export const CHECK_IN_DAYS = 7
export const checkInRewards = credits(70)

export const taskTexts: TaskText[] = [
  {
    code: 'daily_login',
    category: 'daily',
    action: 'daily_login',
    title: 'Come by',
    description: 'Open QOVA today',
    target: 1,
    rewards: credits(5),
  },
  {
    code: 'like_song',
    category: 'daily',
    action: 'song_liked',
    title: 'Like a song',
    description: 'Give a heart to a song that deserves it',
    target: 1,
    rewards: credits(5),
    destination: discover,
    isAttributed: true,
  },
  {
    code: 'hear_three',
    category: 'daily',
    action: 'song_play_qualified',
    title: 'Hear three songs',
    description: 'Listen around, the whole song counts',
    target: 3,
    rewards: credits(10),
    destination: discover,
    start: { progress: 1 },
  },
  {
    code: 'daily_comment',
    category: 'daily',
    action: 'comment_created',
    title: 'Say something nice',
    description: 'Write a comment below a song',
    target: 1,
    rewards: credits(5),
    destination: discover,
    start: { progress: 1, isClaimed: true },
  },
  {
    code: 'share_effective',
    category: 'daily',
    action: 'share_effective',
    title: 'Send a song to a friend',
    description: 'Counts once they have opened it',
    target: 1,
    rewards: credits(20),
    destination: discover,
  },
  {
    code: 'daily_song',
    category: 'daily',
    action: 'song_created',
    title: 'A song a day',
    description: 'Make a song today',
    target: 1,
    rewards: credits(15),
    destination: create,
    after: 'hear_three',
  },
  {
    code: 'first_song',
    category: 'newbie',
    action: 'song_created',
    title: 'Your first song',
    description: 'A line is enough to begin with',
    target: 1,
    rewards: credits(30),
    destination: create,
    start: { progress: 1, isClaimed: true },
  },
  {
    code: 'first_playlist',
    category: 'newbie',
    action: 'playlist_song_added',
    title: 'Start a collection',
    description: 'Put a song into a playlist',
    target: 1,
    rewards: credits(10),
    destination: discover,
    start: { progress: 1 },
  },
  {
    code: 'follow_three',
    category: 'newbie',
    action: 'creator_followed',
    title: 'Find your people',
    description: 'Follow three songwriters',
    target: 3,
    rewards: credits(15),
    destination: discover,
    start: { progress: 1 },
  },
  {
    code: 'first_words',
    category: 'newbie',
    action: 'qualified_comment_created',
    title: 'Say why',
    description: 'Write a comment of ten words',
    target: 1,
    rewards: credits(10),
    destination: discover,
    after: 'follow_three',
  },
  {
    code: 'week_songs',
    category: 'weekly',
    action: 'song_created',
    title: 'Three songs this week',
    description: 'Sketches count too',
    target: 3,
    rewards: credits(60),
    destination: create,
    start: { progress: 1 },
  },
  {
    code: 'week_talk',
    category: 'weekly',
    action: 'social_interaction',
    title: 'Be around',
    description: 'Like, comment or follow ten times',
    target: 10,
    rewards: credits(20),
    destination: discover,
    start: { progress: 10 },
  },
  {
    code: 'week_share',
    category: 'weekly',
    action: 'song_shared',
    title: 'Pass it on',
    description: 'Share two songs',
    target: 2,
    rewards: credits(20),
    destination: discover,
    start: { progress: 2, isClaimed: true },
  },
  {
    code: 'week_publish',
    category: 'weekly',
    action: 'song_published',
    title: 'Let it be heard',
    description: 'Make one of your songs public',
    target: 1,
    rewards: credits(20),
    destination: mine,
    after: 'week_songs',
  },
  {
    code: 'ten_songs',
    category: 'milestone',
    action: 'song_created',
    title: 'Ten songs',
    description: 'A whole record, and more',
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
    title: 'Good company',
    description: 'Like, comment or follow fifty times',
    target: 50,
    rewards: [{ type: 'badge', amount: 1, badge: 'task_company_1' }],
    destination: discover,
    start: { progress: 50 },
  },
  {
    code: 'first_public',
    category: 'milestone',
    action: 'song_published',
    title: 'Out in the open',
    description: 'Make your first song public',
    target: 1,
    rewards: credits(30),
    destination: mine,
    start: { progress: 1, isClaimed: true },
  },
  {
    code: 'fifty_songs',
    category: 'milestone',
    action: 'song_created',
    title: 'Fifty songs',
    description: 'Nobody can call it a phase any more',
    target: 50,
    rewards: credits(500),
    destination: create,
    after: 'ten_songs',
  },
  {
    code: 'look_at_plans',
    category: 'commercial',
    action: 'page_dwell',
    title: 'Look at the memberships',
    description: 'Stay on the page for 15 seconds',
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
    title: 'See how a song is proved yours',
    description: 'Stay on the page for 15 seconds',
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
    title: 'Bring a friend',
    description: 'Write better songs together',
    target: 1,
    rewards: credits(100),
    destination: {
      code: 'invite',
      url: '/pages/referral/dashboard',
      mode: 'navigateTo',
      friendly_message: 'Your friend signs up with your link, and both of you get credits.',
      friendly_action: 'Show my link',
    },
  },
  {
    code: 'member',
    category: 'commercial',
    action: 'membership_paid',
    title: 'Become a member',
    description: 'More songs every month',
    target: 1,
    rewards: [{ type: 'evidence', amount: 1 }],
    destination: { code: 'membership', url: '/pages/features/membership', mode: 'navigateTo' },
    start: { progress: 1 },
  },
  {
    code: 'first_proof',
    category: 'commercial',
    action: 'evidence_paid',
    title: 'Prove your first song',
    description: 'So that nobody can doubt whose it is',
    target: 1,
    rewards: credits(30),
    destination: { code: 'evidence', url: '/pages/song-extra/cert-pay', mode: 'navigateTo' },
    start: { progress: 1, isClaimed: true },
  },
  {
    code: 'second_proof',
    category: 'commercial',
    action: 'evidence_paid',
    title: 'Prove three more',
    description: 'An album in safe hands',
    target: 3,
    rewards: credits(60),
    destination: { code: 'evidence', url: '/pages/song-extra/cert-pay', mode: 'navigateTo' },
    after: 'member',
  },
  {
    code: 'festival_moon',
    category: 'festival',
    action: 'song_play_qualified',
    title: 'Songs for the full moon',
    description: 'Listen to a song while the moon is round',
    target: 1,
    rewards: [{ type: 'badge', amount: 1, badge: 'festival_mid_autumn_2026_1' }],
    destination: discover,
    start: { progress: 1 },
  },
]
