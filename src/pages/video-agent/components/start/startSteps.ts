/**
 * The steps of the start screen. It sends each choice to the server, and moves on when the project shows it.
 */
import type { VideoProject } from '@/services/videoAgentRecords'
import type { SongClip } from '@/utils/songClips'
import { type AudioScope, isSameClip, type StartSources, usedClip } from './startSources'

export type StartStep = 'entry' | 'music' | 'reference' | 'intent' | 'idea' | 'brief'
export type CreativeMode = NonNullable<VideoProject['creative_mode']>

/** Requested changes that the project doesn't show yet. */
interface Awaited {
  songId?: string
  mode?: CreativeMode
  /** The director starts with proposals once the mode is set. */
  ideas?: boolean
  /** The film keeps its reference's own sound. */
  ownSound?: boolean
  clip?: SongClip
  /** Music replaces the reference's own sound again. */
  music?: boolean
}

export interface StartState {
  step: StartStep
  /** Shows the songs although one is chosen. */
  isChangingSong: boolean
  isTuning: boolean
  awaited: Awaited
}

/** The page's data for the screen. */
export interface StartFacts {
  project?: VideoProject | null
  sources: StartSources
  /** Opens this step at once. */
  startScreen?: StartStep | null
  /** Continues the conversation as soon as the sound is chosen. */
  continueAfterMusic?: boolean
  busy?: boolean
  error?: string
}

/** Requests that the screen sends by itself. */
export type StartRequest =
  | { ask: 'scope'; scope: AudioScope; clip: SongClip }
  | { ask: 'start'; directions: boolean }

export interface StartMove {
  state: StartState
  requests: StartRequest[]
}

export const firstState: StartState = {
  step: 'entry',
  isChangingSong: false,
  isTuning: false,
  awaited: {},
}

const stepAfter = (mode: CreativeMode, { hasMusic, hasOwnSound }: StartSources): StartStep =>
  mode === 'faithful' || (hasMusic && !hasOwnSound) ? 'brief' : 'music'

function stepOf({ project, sources }: StartFacts): StartStep {
  if (project?.creative_mode) return 'brief'
  if (project?.reference_asset?.asset_id) return 'intent'
  return sources.hasMusic ? 'music' : 'entry'
}

function advance({ state, requests }: StartMove, facts: StartFacts): void {
  const { project, continueAfterMusic } = facts
  if (continueAfterMusic) requests.push({ ask: 'start', directions: false })
  else if (project?.creative_mode) state.step = 'brief'
  else state.step = project?.reference_asset?.asset_id ? 'intent' : 'idea'
}

function finishClip(move: StartMove, facts: StartFacts): void {
  const { project, sources } = facts
  move.state.isChangingSong = false
  if (!sources.hasOwnSound) return advance(move, facts)
  move.state.awaited.music = true
  const clip = usedClip(project, sources.songLength)
  move.requests.push({ ask: 'scope', scope: project?.audio_scope ?? 'full', clip })
}

/** Moves on for each requested change that the project now shows. */
function settle(move: StartMove, facts: StartFacts): void {
  const { project, sources, continueAfterMusic } = facts
  const { state, requests } = move
  const { awaited } = state
  if (awaited.songId && awaited.songId === String(project?.source_song_id)) {
    delete awaited.songId
    state.isChangingSong = false
  }
  if (awaited.clip && isSameClip(awaited.clip, usedClip(project, -1))) {
    delete awaited.clip
    state.isTuning = false
    finishClip(move, facts)
  }
  if (awaited.music && project?.audio_source === 'selected_audio') {
    delete awaited.music
    advance(move, facts)
  }
  const isModeSet = awaited.mode && awaited.mode === project?.creative_mode
  if (isModeSet && (!awaited.ownSound || sources.hasOwnSound)) {
    state.step = stepAfter(awaited.mode!, sources)
    if (awaited.ownSound && continueAfterMusic) requests.push({ ask: 'start', directions: false })
    delete awaited.mode
    delete awaited.ownSound
  }
  if (awaited.ideas && project?.creative_mode === 'original' && sources.canStart) {
    delete awaited.ideas
    requests.push({ ask: 'start', directions: true })
  }
}

const moveFrom = (state: StartState): StartMove => ({
  state: { ...state, awaited: { ...state.awaited } },
  requests: [],
})

/**
 * Returns the next state after a change of the project or the page's data. Call it without `before` to open
 * the screen.
 */
export function followProject(
  from: StartState,
  before: StartFacts | undefined,
  now: StartFacts,
): StartMove {
  const move = moveFrom(from)
  const { state } = move
  const { project, startScreen, continueAfterMusic, busy, error } = now
  const old = before?.project
  const isNew = (value: unknown, known: unknown) => !!value && value !== known
  const mode = project?.creative_mode

  if (isNew(project?.audio_selection?.asset_id, old?.audio_selection?.asset_id)) {
    state.isChangingSong = false
    state.step = 'music'
  }
  const hasReference = isNew(project?.reference_asset?.asset_id, old?.reference_asset?.asset_id)
  if (hasReference) {
    state.step = continueAfterMusic && mode ? 'brief' : 'intent'
  }
  if (mode && mode !== old?.creative_mode && state.step === 'entry') {
    state.step = stepAfter(mode, now.sources)
  }
  // Must come before `settle`: a refused value that the project had already would look saved.
  if (isNew(error, before?.error)) state.awaited = {}
  const hasNews = project?.current_revision !== old?.current_revision || busy !== before?.busy
  if (hasNews && !busy) settle(move, now)
  if (isNew(project?.project_id, old?.project_id)) state.step = stepOf(now)
  // When a reference is attached, the page asks for the reference step, which is done by then.
  const isAnswered = before && hasReference && startScreen === 'reference'
  if (startScreen && startScreen !== before?.startScreen && !isAnswered) state.step = startScreen
  return move
}

/** Handles "Use this part". An adjusted clip is saved first. */
export function confirmClip(from: StartState, tuned: SongClip, facts: StartFacts): StartMove {
  const move = moveFrom(from)
  const { state, requests } = move
  if (state.isTuning && !isSameClip(tuned, usedClip(facts.project, facts.sources.songLength))) {
    state.awaited.clip = tuned
    requests.push({ ask: 'scope', scope: 'custom', clip: tuned })
  } else {
    state.isTuning = false
    finishClip(move, facts)
  }
  return move
}

/** Handles "Change the starting point". */
export function goBack(from: StartState, { project }: StartFacts): StartState {
  const isFirst = from.step === 'music' || from.step === 'reference'
  if (isFirst) return { ...from, step: 'entry', isChangingSong: false, awaited: {} }
  return { ...from, step: project?.reference_asset?.asset_id ? 'reference' : 'music', awaited: {} }
}
