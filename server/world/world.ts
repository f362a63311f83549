/** Data shared by many areas, created at every start and reset. */
import { hashPassword } from '../passwords'
import type { SceneName } from '../media/scenes'
import { between, randomFrom } from '../random'
import { listeners } from '../seed/listeners'
import { demoAccount, people, personNames, type PersonName } from '../seed/people'
import { seedCredits } from './credits'
import { seedPlaylists } from './seedPlaylists'
import { seedSongs } from './seedSongs'
import type { Comment, Playlist, Song, User } from './types'

export const DAY = 86_400_000
const FIRST_LISTENER_ID = 1101

export interface World {
  startedAt: number
  users: Map<number, User>
  songs: Map<number, Song>
  comments: Map<number, Comment>
  playlists: Map<number, Playlist>
  /** User ids by token. */
  tokens: Map<string, number>
  nextId: number
}

/** Returns a new id, larger than any that the seed uses for the same kind of record. */
export function newId(world: World): number {
  return world.nextId++
}

/** Returns a user from `seed/people.ts`. */
export function personNamed({ users }: World, name: PersonName): User {
  return [...users.values()].find(({ username }) => username === name)!
}

/** Returns the first song with this scene on its cover. Unlike the title, users can't change the scene. */
export function songWithScene({ songs }: World, scene: SceneName): Song {
  return [...songs.values()].find(({ cover }) => cover.scene === scene)!
}

export function newUser(id: number, now: number, facts: Partial<User> = {}): User {
  return {
    id,
    username: `qova_${id}`,
    nickname: `Zova${id}`,
    qovaNo: `q${id}`,
    bio: '',
    gender: 0,
    phone: '',
    countryCode: '86',
    email: '',
    passwordHash: '',
    avatarUrl: '',
    country: '',
    timezone: '',
    language: 'system',
    region: 'domestic',
    credit: 100,
    createdAt: now,
    following: new Set(),
    blocked: new Set(),
    privacy: {},
    changedAt: {},
    ...facts,
  }
}

const avatarOf = (id: number) => `https://media.qova.example/avatars/${id}.png`

function seedUsers(now: number): Map<PersonName, User> {
  const users = personNames.map((name, index): [PersonName, User] => {
    const { joinedDaysAgo, ...facts } = people[name]
    const id = 1001 + index
    return [
      name,
      newUser(id, now - joinedDaysAgo * DAY, {
        ...facts,
        username: name,
        avatarUrl: avatarOf(id),
        credit: 240,
      }),
    ]
  })
  for (const [index, [, user]] of users.entries()) {
    for (const step of [1, 2, 5, 12])
      user.following.add(users[(index + step) % users.length]![1].id)
  }
  const demo = users.find(([name]) => name === demoAccount.person)![1]
  demo.email = demoAccount.email
  demo.passwordHash = hashPassword(demoAccount.password)
  seedCredits(demo, now)
  const byName = new Map(users)
  byName.get('teo')!.credit = 4000
  // Clara hides most of her profile.
  byName.get('clara')!.privacy = {
    playlists_visible: false,
    badge_wall_visible: false,
    following_visible: false,
  }
  byName.get('giulia')!.privacy = { followers_visible: false }
  return byName
}

/**
 * Creates users who only listen. They follow each other and some users from `seed/people.ts`. The demo account follows
 * many of them.
 */
function seedListeners(people: User[], now: number): User[] {
  const users = listeners.map(({ joinedDaysAgo, ...facts }, index) => {
    const id = FIRST_LISTENER_ID + index
    return newUser(id, now - joinedDaysAgo * DAY, { ...facts, avatarUrl: avatarOf(id) })
  })
  for (const person of people) {
    const random = randomFrom(`fans of ${person.username}`)
    const fame = between(random, 0.3, 0.95)
    for (const user of users) if (random() < fame) user.following.add(person.id)
  }
  for (const user of users) {
    const random = randomFrom(`friends of ${user.username}`)
    for (const other of users) if (other !== user && random() < 0.06) user.following.add(other.id)
  }
  const demo = people.find(({ username }) => username === demoAccount.person)!
  const random = randomFrom('friends of the demo account')
  const friends = users.filter(() => random() < 0.35).map(({ id }) => id)
  demo.following = new Set([...friends, ...demo.following]) // lists begin with the users from `seed/people.ts`
  return users
}

export function createWorld(now: number): World {
  const users = seedUsers(now)
  const listeners = seedListeners([...users.values()], now)
  const { songs, comments } = seedSongs(users, listeners, now)
  return {
    startedAt: now,
    users: new Map([...users.values(), ...listeners].map((user) => [user.id, user])),
    songs: new Map(songs.map((song) => [song.id, song])),
    comments: new Map(comments.map((comment) => [comment.id, comment])),
    playlists: new Map(seedPlaylists(users, songs, now).map((list) => [list.id, list])),
    tokens: new Map(),
    nextId: 30_000_000,
  }
}
