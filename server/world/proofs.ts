/** Certified songs, and songs that are being certified. */
import { randomBytes } from 'node:crypto'
import { areaState } from '../areaState'
import type { Papers } from './papers'
import type { Song } from './types'
import { newId, personNamed, type World } from './world'

const MINUTE = 60_000

export interface Proof {
  id: number
  songId: number
  userId: number
  status: 'pending' | 'cert_pending' | 'completed' | 'failed'
  /** "zbl" is the slower one. */
  provider: 'qova' | 'zbl'
  /** `title` and `holder` are printed on the certificate as they were at the request. */
  title: string
  holder: Papers
  createdAt: number
  /** Later than `createdAt` in a batch, whose songs follow one another. */
  beginsAt: number
  /** Set in advance, as the time at which the certificate will be ready. */
  certifiedAt: number
  /** Part of the certificate's address. Anybody who knows it can see the certificate. */
  secret: string
  batchId?: number
}

/** Each song's proof, by the song's id. */
export const proofs = areaState(firstProofs)

export function newProof(
  world: World,
  song: Song,
  facts: Pick<Proof, 'holder' | 'createdAt'> & Partial<Proof>,
): Proof {
  const id = newId(world)
  return {
    id,
    songId: song.id,
    userId: song.userId,
    status: 'pending',
    provider: id % 3 === 0 ? 'zbl' : 'qova',
    title: song.title,
    beginsAt: facts.createdAt,
    certifiedAt: facts.createdAt + MINUTE,
    secret: randomBytes(24).toString('hex'),
    ...facts,
  }
}

/** The demo account's songs, newest first, as a batch lists them. */
export const demoWorks = (world: World): Song[] => {
  const { id } = personNamed(world, 'noor')
  return [...world.songs.values()]
    .filter((song) => song.userId === id && !song.deletedAt)
    .toSorted((a, b) => b.createdAt - a.createdAt)
}

/** Three of the demo account's songs are certified, one will be in some minutes, and one has failed. */
function firstProofs(world: World): Map<number, Proof> {
  const holder: Papers = {
    realName: 'Noor Haddad',
    type: 'passport',
    maskedNumber: 'QV****67',
    documentName: '',
  }
  const at = world.startedAt
  const own = demoWorks(world).filter(({ isPublic, madeAsMember }) => isPublic && madeAsMember)
  const given = [
    { status: 'completed', createdAt: at - 2 * 1440 * MINUTE },
    { status: 'pending', createdAt: at, certifiedAt: at + 3 * MINUTE },
    { status: 'completed', createdAt: at - 9 * 1440 * MINUTE },
    { status: 'failed', createdAt: at - 11 * 1440 * MINUTE },
    { status: 'completed', createdAt: at - 16 * 1440 * MINUTE },
  ] as const
  return new Map(
    given.map((facts, place) => {
      const song = own[place === 0 ? 0 : place * 3]!
      const provider = 'qova'
      return [song.id, newProof(world, song, { holder, provider, ...facts })]
    }),
  )
}
