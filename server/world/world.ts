/** All data of the local server, made anew at every start and reset. */
import { hashPassword } from '../passwords'
import { demoAccount, people, personNames, type PersonName } from '../seed/people'
import { seedPlaylists, seedNotifications } from './seedCollections'
import { seedSongs } from './seedSongs'
import type { Comment, Membership, Notification, Playlist, Song, User } from './types'

export const DAY = 86_400_000

export interface World {
  users: Map<number, User>
  songs: Map<number, Song>
  comments: Map<number, Comment>
  playlists: Map<number, Playlist>
  notifications: Notification[]
  memberships: Membership[]
  /** Who is signed in with which token. */
  tokens: Map<string, number>
  nextId: number
}

/** A fresh id, larger than any that the seed uses for the same kind of record. */
export function newId(world: World): number {
  return world.nextId++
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
  return new Map(users)
}

export function createWorld(now: number): World {
  const users = seedUsers(now)
  const { songs, comments } = seedSongs(users, now)
  const demo = users.get(demoAccount.person)!
  return {
    users: new Map([...users.values()].map((user) => [user.id, user])),
    songs: new Map(songs.map((song) => [song.id, song])),
    comments: new Map(comments.map((comment) => [comment.id, comment])),
    playlists: new Map(seedPlaylists(users, songs, now).map((list) => [list.id, list])),
    notifications: seedNotifications(users, songs, now),
    memberships: [
      {
        id: 1,
        userId: demo.id,
        productId: 2,
        startsAt: now - 20 * DAY,
        endsAt: now + 71 * DAY,
        autoRenew: true,
      },
    ],
    tokens: new Map(),
    nextId: 30_000_000,
  }
}
