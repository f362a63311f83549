/** Marks that the owner of a work sees beside it: its place on this week's chart, and its proof of creation. */
import { shallowReactive } from 'vue'
import { appEvents } from '@/runtime/events'
import { unwrap } from '@/services/base/unwrap'
import { evidenceRecordApi } from '@/services/evidenceApi'
import { mapRankingData, type SongRankingData } from '@/services/songMapper'
import { songService } from '@/services/songService'
import { asSameUser } from '@/utils/authToken'
import { keepEqual } from '@/utils/keepEqual'
import { collectFailed } from '@/utils/keepTrying'
import { onLogout } from '../useAuth'

declare module '@/runtime/events' {
  interface AppEvents {
    /** A proof of creation was paid for or has arrived. Without a payload, it may belong to any song. */
    'evidence-data-changed': { songId: number } | { batchId: number; songIds: number[] } | undefined
  }
}

export interface WorkMark {
  ranking?: SongRankingData
  proof?: 'generated' | 'generating'
}

const PROOFS: Record<string, WorkMark['proof']> = {
  completed: 'generated',
  pending: 'generating',
  cert_pending: 'generating',
}
const MOST_AT_ONCE = 100
/** Time in ms for which marks aren't requested again, e.g. when a list is only sorted differently. */
const FRESH_FOR = 60_000
const NONE: WorkMark = {}

const marks = shallowReactive(new Map<number, WorkMark>())
const freshUntil = new Map<number, number>()

onLogout(() => {
  marks.clear()
  freshUntil.clear()
})

const markOf = (songId: number): WorkMark => marks.get(songId) ?? NONE

/** Writes only changed fields, so that unchanged rows aren't drawn again. */
function mark(songId: number, facts: WorkMark): void {
  const known = markOf(songId)
  const now = keepEqual(known, { ...known, ...facts })
  if (now !== known) marks.set(songId, now)
}

async function loadPlaces(songIds: number[]): Promise<void> {
  const isSameUser = asSameUser()
  const places = unwrap(await songService.getBatchRanking(songIds))
  if (!isSameUser()) return
  for (const id of songIds) mark(id, { ranking: mapRankingData(places?.[id]) })
}

async function loadProofs(songIds: number[]): Promise<void> {
  const isSameUser = asSameUser()
  const proofs = unwrap(await evidenceRecordApi.getBatchRecordsBySongs(songIds))
  if (!isSameUser()) return
  for (const id of songIds) mark(id, { proof: PROOFS[String(proofs?.records?.[id]?.status)] })
}

const loadAgain = collectFailed((ids) => load(ids))

/** Asks for a limited number of songs at a time. Returns false if a request throws; the known marks stay. */
async function inTurns(songIds: number[], ask: (ids: number[]) => Promise<void>): Promise<boolean> {
  try {
    for (let start = 0; start < songIds.length; start += MOST_AT_ONCE) {
      await ask(songIds.slice(start, start + MOST_AT_ONCE))
    }
    return true
  } catch (error) {
    console.warn('[WorkMarks] nothing new:', error)
    loadAgain(songIds)
    return false
  }
}

async function load(songIds: number[]): Promise<void> {
  const now = Date.now()
  const ids = songIds.filter((id) => id > 0 && now >= (freshUntil.get(id) ?? 0))
  const come = await Promise.all([inTurns(ids, loadPlaces), inTurns(ids, loadProofs)])
  if (come.every(Boolean)) for (const id of ids) freshUntil.set(id, now + FRESH_FOR)
}

appEvents.on('evidence-data-changed', (change) => {
  const told = change && ('songIds' in change ? change.songIds : [change.songId])
  void inTurns(told ?? [...freshUntil.keys()], loadProofs)
})

const workMarks = { markOf, load }

export const useWorkMarks = () => workMarks
