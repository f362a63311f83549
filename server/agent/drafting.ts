/** Writes the draft, changes it, and goes back to earlier versions. */
import type { LyricsDraft } from '@/utils/chat/types'
import { hashText } from '../random'
import { ofSound } from './changes'
import { newOffers } from './offers'
import { ownWords, revise } from './revise'
import { textOf } from './sheet'
import { styleOf } from './sounds'
import { talkIn } from './talk/talk'
import type { AgentMemory, AgentTurn, Answer, Idea, Recipe } from './types'
import { goBack, keepVersion } from './versions'
import type { Wishes } from './wishes'
import { draftOf, newRecipe } from './write'

export function write(memory: AgentMemory, idea: Idea, wanted?: string): Answer {
  const talk = talkIn(idea.language)
  const { lyrics, styles = '', fields } = memory.reference ?? {}
  const offer = memory.chosen ?? memory.offers.at(-3) ?? newOffers(memory, idea)[0]!
  const isInStyle =
    fields?.cover_type === 'style' && fields.lyrics_edit_mode !== 'preserve' && !!styles
  const isNew = !lyrics || isInStyle || fields?.cover_type === 'inspiration'
  const title = wanted ?? offer.plan.title!

  const sound = isInStyle ? { ...offer, style: styleOf(styles) } : offer
  const composed = newRecipe(idea, sound, title, memory.seed)
  const recipe = isNew ? composed : { ...composed, ...ownWords(lyrics) }
  const draft = { ...draftOf(recipe, idea, offer.plan.name), ...fields, ...memory.singer }
  if (isInStyle) draft.styles = styles
  const wishes = idea.wishes?.filter(({ kind }) => isNew || ofSound.has(kind)) ?? []
  const before = { ...memory, written: [{ lyrics: textOf(draft.lyrics), recipe }] }
  const first = wishes.length > 0 ? revise(before, idea, draft, wishes, '') : { draft, recipe }
  const words = isNew ? Object.values(recipe.named).flat() : []
  if (isNew && idea.facts.length > 0) words.push(talk.told)
  return {
    memory: remember({ ...memory, idea, chosen: offer }, first.draft, first.recipe),
    prose: talk.draft(title, words),
    card: first.draft,
    questions: talk.draftQuestions,
  }
}

const KEPT_DRAFTS = 20

function remember(memory: AgentMemory, draft: LyricsDraft, recipe: Recipe): AgentMemory {
  const versions = memory.draft ? keepVersion(memory.versions ?? [], memory.draft) : []
  const written = [...memory.written, { lyrics: textOf(draft.lyrics), recipe }].slice(-KEPT_DRAFTS)
  return {
    ...memory,
    draft,
    versions,
    written,
    titles: [...new Set([...memory.titles, recipe.title])],
  }
}

export function sameAgain(memory: AgentMemory, draft: LyricsDraft, prose: string): Answer {
  const card = { ...draft, ...memory.reference?.fields, tpl: 'lyrics_viewer' as const }
  return { memory: { ...memory, draft: card }, prose, card, questions: [] }
}

export function change(
  memory: AgentMemory,
  idea: Idea,
  draft: LyricsDraft,
  wishes: Wishes,
  turn: AgentTurn,
): Answer {
  const talk = talkIn(idea.language)
  const { sources, text } = turn
  if (wishes.version) return restore(memory, idea, wishes, turn)
  if (sources && sources.songs.length > 0) {
    return {
      memory: { ...memory, waiting: text },
      prose: talk.askSource,
      card: {
        tpl: 'creation_source_selector',
        pending_message: text,
        state_revision: sources.revision,
        choice_id: `choice-${hashText(`${memory.seed} ${sources.revision} ${text}`)}`,
        target_intent: 'revise',
        candidates: sources.songs,
        audio_candidates: sources.audios,
        melody_candidates: sources.melodies,
      },
    }
  }
  const { changes, open, unclear } = wishes
  const keepsWords = memory.reference?.fields.lyrics_edit_mode === 'preserve'
  const possible = keepsWords ? changes.filter(({ kind }) => ofSound.has(kind)) : changes
  if (keepsWords && possible.length === 0) return { memory, prose: talk.wordsStay, questions: [] }
  const revision = revise(memory, idea, draft, possible, text)
  const { not, named: sung } = revision.recipe
  const named = Object.values(sung).flat().length > 0 ? sung : idea.named
  const isChanged = revision.changes.length > 0
  const told = revision.changes.map((one) => `- ${talk.change(one)}`).join('\n')
  const notes = [
    ...revision.missing.map(talk.notFound),
    ...unclear.map(talk.unclear),
    ...(keepsWords && possible.length < changes.length ? [talk.wordsStay] : []),
    ...(open ? [talk.whichWords(open.said)] : []),
  ]
  const prose = [
    ...(isChanged ? [`${talk.changed}\n\n${told}`] : []),
    ...(isChanged || notes.length > 0 ? notes : [talk.nothingToChange]),
  ].join('\n\n')
  const asked = open ? { line: open } : undefined
  const questions = open ? [] : talk.draftQuestions
  if (!isChanged) return { memory: { ...memory, asked }, prose, questions }
  const after = { ...memory, asked, done: revision.changes, idea: { ...idea, not, named } }
  return {
    memory: remember(after, revision.draft, revision.recipe),
    prose,
    card: revision.draft,
    questions,
  }
}

/** Goes back to an earlier version, and then makes the other changes. */
function restore(memory: AgentMemory, idea: Idea, wishes: Wishes, turn: AgentTurn): Answer {
  const talk = talkIn(idea.language)
  const back = goBack(memory, wishes.version!)
  if (!back) return { memory, prose: talk.nothingBefore, questions: talk.draftQuestions }
  const card = { ...back.draft, tpl: 'lyrics_viewer' as const }
  const restored = { ...memory, draft: card, versions: back.versions }
  const prose = talk.restored(card.title ?? '', wishes.version!)
  const rest = { ...wishes, version: undefined }
  if (rest.changes.length === 0 && !rest.open) {
    return { memory: restored, prose, card, questions: talk.draftQuestions }
  }
  const answer = change(restored, idea, card, rest, { ...turn, sources: undefined })
  return { ...answer, card: answer.card ?? card, prose: `${prose} ${answer.prose}` }
}
