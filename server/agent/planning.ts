/** Offers plans and titles. */
import { isAway } from './listen'
import { newOffers, titleOptions } from './offers'
import { talkIn } from './talk/talk'
import type { AgentMemory, Answer, Idea, Language, Offer } from './types'

/** Adds suggestions for the idea to a reply, or asks for an idea if there is none yet. */
export function askOn(memory: AgentMemory, language: Language, prose: string): Answer {
  const { askIdea, ideaQuestions } = talkIn(language)
  if (memory.idea) return { memory, prose, questions: ideaQuestions(memory.idea.named) }
  // The filter drops an empty `prose`, so the reply doesn't begin with a space.
  const asked = [prose, askIdea.prose].filter(Boolean).join(' ')
  return { memory, prose: asked, questions: askIdea.answers }
}

/**
 * Starts a new round and returns a new memory, leaving the given one unchanged. Draft and choice
 * belong to the old round and are cleared. Offers and titles are added to the earlier ones,
 * because `newOffers` and `freshTitles` use them to avoid repeats.
 */
export function offerPlans(memory: AgentMemory, idea: Idea, prose: string): Answer {
  const offers = newOffers(memory, idea)
  const plans = offers.map(({ plan }) => plan)
  return {
    memory: {
      ...memory,
      idea,
      draft: undefined,
      chosen: undefined,
      offers: [...memory.offers, ...offers],
      titles: [...memory.titles, ...plans.map(({ title }) => title!)],
    },
    prose,
    card: { tpl: 'plan_selector', plans },
    questions: talkIn(idea.language).ideaQuestions(
      isAway(idea.theme) ? { ...idea.named, who: [] } : idea.named,
    ),
  }
}

export function offerOthers(memory: AgentMemory, idea: Idea): Answer {
  const { otherIdeas } = talkIn(idea.language)
  // With three offers per round, 3 earlier offers give the first sentence and 6 the second. After
  // the last sentence it starts again, and 0 offers also give the first.
  const round = Math.floor(memory.offers.length / 3)
  return offerPlans(memory, idea, otherIdeas[Math.max(0, round - 1) % otherIdeas.length]!)
}

export function offerTitles(memory: AgentMemory, idea: Idea, offer: Offer): Answer {
  const titles = titleOptions(memory, idea, offer.plan.title!)
  const names = titles.map(({ title }) => title)
  // True if this very offer object was chosen already and nothing has been written since. It reads
  // the old memory, before `chosen` and `draft` are replaced below.
  const isAgain = memory.chosen === offer && !memory.draft
  // Links each title to its offer. If a title was linked to another offer before, the new link
  // wins.
  const titled = Object.fromEntries(names.map((title) => [title, offer]))
  return {
    memory: {
      ...memory,
      idea,
      draft: undefined,
      chosen: offer,
      titles: [...memory.titles, ...names],
      titled: { ...memory.titled, ...titled },
    },
    prose: isAgain ? talkIn(idea.language).otherTitles : talkIn(idea.language).titles(offer),
    card: { tpl: 'title_selector', titles },
  }
}
