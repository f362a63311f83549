/**
 * The shown conversation: the stored messages, the turns that are still running, and the progress of the
 * jobs.
 */
import { computed } from 'vue'
import type { VideoJob } from '@/services/videoAgentRecords'
import { keepEqualRows } from '@/utils/keepEqual'
import { asRecord } from '@/utils/serverFields'
import type { VideoDirectorMessage } from '../records'
import { createMessage } from './directorReply'
import type { DirectorState, DirectorTurn } from './directorState'
import { describeRequest, withRequestCard } from './requestCard'

const JOB_CARDS = new Set<string>(['video_asset_generation_jobs', 'video_generation_jobs'])

const questionId = ({ chatId }: DirectorTurn) => `said-${chatId}`
export const answerId = (chatId: string) => `answer-${chatId}`

/** Replaces the jobs on a card, which are as old as the message, by the project's current ones. */
function withJobs(message: VideoDirectorMessage, known: Map<string, VideoJob>) {
  const { template, templateData } = message
  if (!JOB_CARDS.has(template) || !Array.isArray(templateData.jobs)) return message
  const jobs = templateData.jobs.map((job) => known.get(String(asRecord(job).job_id)) ?? job)
  return { ...message, templateData: { ...templateData, jobs } }
}

const isQuestionOf = (turn: DirectorTurn) => (row: VideoDirectorMessage) =>
  row.role === 'user' && row.turn_id === turn.chatId

/** Inserts each turn into the stored messages at the place where the user sent it. */
function joinTurns(
  stored: VideoDirectorMessage[],
  turns: DirectorTurn[],
  card: VideoDirectorMessage[] = [],
): VideoDirectorMessage[] {
  const behind = new Map<number, VideoDirectorMessage[]>()
  for (const turn of turns) {
    const question = stored.findIndex(isQuestionOf(turn))
    const at = question < 0 ? stored.findIndex(({ id }) => id === turn.after) : question
    const { text, media, reply } = turn
    const said = createMessage({ id: questionId(turn), role: 'user', text, media })
    behind.set(at, [...(behind.get(at) ?? []), ...(question < 0 ? [said] : []), reply])
  }
  const last = stored.length - 1
  const after = (at: number) => behind.get(at) ?? []
  return [
    ...(last < 0 ? [] : after(-1)),
    ...stored.flatMap((row, at) => (at < last ? [row, ...after(at)] : [row])),
    ...card,
    ...after(last),
  ]
}

export function useConversation({ project, stored, turns }: DirectorState) {
  const isAnswering = computed(() => turns.value.some(({ phase }) => phase !== 'failed'))

  /** The director's open request. It stays the same during a turn, as the answer may settle it. */
  const request = computed<ReturnType<typeof describeRequest>>((before) =>
    isAnswering.value && before !== undefined
      ? before
      : describeRequest(project.value, turns.value.length > 0),
  )

  const messages = computed<VideoDirectorMessage[]>((before) => {
    const jobs = new Map(project.value?.generation_jobs?.map((job) => [String(job.job_id), job]))
    const rows = stored.value.map((message) => withJobs(message, jobs))
    const { messages: told, card } = withRequestCard(rows, request.value)
    return keepEqualRows(before, joinTurns(told, turns.value, card))
  })

  return messages
}

/**
 * Returns a function that takes over the server's messages. Messages that were shown before the server had
 * stored them keep their ids, so that they aren't drawn again.
 */
export function createArchive({ stored, turns }: DirectorState) {
  const shownAs = new Map<string, string>()

  /** `settled` contains the turns that were answered before `rows` were requested. */
  return function store(rows: VideoDirectorMessage[], settled: DirectorTurn[]): void {
    const isStored = (turn: DirectorTurn) => {
      const question = rows.find(isQuestionOf(turn))
      const answer = rows.find((row) => row.role !== 'user' && row.turn_id === turn.chatId)
      if (question) shownAs.set(question.id, questionId(turn))
      if (answer) shownAs.set(answer.id, answerId(turn.chatId))
      return turn.phase !== 'running' && Boolean(answer)
    }
    const unstored = turns.value.filter((turn) => !isStored(turn))
    const named = rows.map((row) => ({ ...row, id: shownAs.get(row.id) ?? row.id }))
    // The server may use other turn ids. Then a new last message shows that the settled turns are stored.
    const newest = named.at(-1)?.id
    const hasNews = newest !== undefined && stored.value.every(({ id }) => id !== newest)
    const waiting = hasNews ? unstored.filter((turn) => !settled.includes(turn)) : unstored
    stored.value = keepEqualRows(stored.value, named)
    if (waiting.length < turns.value.length) turns.value = waiting
  }
}
