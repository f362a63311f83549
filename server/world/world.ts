/** The data that many areas share, made anew at every start and reset. */
import { hashPassword } from '../passwords'
import { demoAccount, people, personNames, type PersonName } from '../seed/people'
import { seedCredits } from './credits'
import { seedPlaylists } from './seedPlaylists'
import { seedSongs } from './seedSongs'
import type { Comment, Playlist, Song, User } from './types'

export const DAY = 86_400_000

export interface World {
  startedAt: number
  users: Map<number, User>
  songs: Map<number, Song>
  comments: Map<number, Comment>
  playlists: Map<number, Playlist>
  /** Who is signed in with which token. */
  tokens: Map<string, number>
  nextId: number
}

/** A fresh id, larger than any that the seed uses for the same kind of record. */
export function newId(world: World): number {
  return world.nextId++
}

/** One of those whom the world begins with. */
export function personNamed({ users }: World, name: PersonName): User {
  return [...users.values()].find(({ username }) => username === name)!
}

export function newUser(id: number, now: number, facts: Partial<User> = {}): User {
  return {
    id,
    username: `qova_${id}`,
    nickname: '',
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
    otherFollowers: 0,
    privacy: {},
    changedAt: {},
    ...facts,
  }
}

function seedUsers(now: number): Map<PersonName, User> {
  const users = personNames.map((name, index): [PersonName, User] => {
    const { joinedDaysAgo, ...facts } = people[name]
    const id = 1001 + index
    return [
      name,
      newUser(id, now - joinedDaysAgo * DAY, {
        ...facts,
        username: name,
        avatarUrl: `https://media.qova.example/avatars/${id}.svg`,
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
  // One who keeps much to herself.
  byName.get('clara')!.privacy = {
    playlists_visible: false,
    badge_wall_visible: false,
    following_visible: false,
  }
  return byName
}

export function createWorld(now: number): World {
  const users = seedUsers(now)
  const { songs, comments } = seedSongs(users, now)
  return {
    startedAt: now,
    users: new Map([...users.values()].map((user) => [user.id, user])),
    songs: new Map(songs.map((song) => [song.id, song])),
    comments: new Map(comments.map((comment) => [comment.id, comment])),
    playlists: new Map(seedPlaylists(users, songs, now).map((list) => [list.id, list])),
    tokens: new Map(),
    nextId: 30_000_000,
  }
}
