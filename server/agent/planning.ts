/** Offers plans and titles, and takes the user's answers to them. */
import { isDeepStrictEqual } from 'node:util'
import { changesIn } from './changes'
import { isOrder } from './clauses'
import { withMore } from './ideas'
import { isAway } from './listen'
import { newOffers, titleOptions } from './offers'
import { asksOpenly, choosesByName, chosenFrom, isQuestion, smallTalk } from './phrases'
import { talkIn } from './talk/talk'
import type { AgentMemory, Answer, Idea, Language, Offer } from './types'

/** Adds suggestions for the idea to a reply, or asks for an idea if there is none yet. */
export function askOn(memory: AgentMemory, language: Language, prose: string): Answer {
  const { askIdea, ideaQuestions } = talkIn(language)
  if (memory.idea) return { memory, prose, questions: ideaQuestions(memory.idea.named) }
  const asked = [prose, askIdea.prose].filter(Boolean).join(' ')
  return { memory, prose: asked, questions: askIdea.answers }
}

export function offerPlans(memory: AgentMemory, idea: Idea, prose: string, request = ''): Answer {
  const offers = newOffers(memory, idea, request)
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
  const round = Math.floor(memory.offers.length / 3)
  return offerPlans(memory, idea, otherIdeas[(round - 1) % otherIdeas.length]!)
}

/**
 * Offers new plans after a further message about the idea. Small talk, and questions or orders that add nothing to the
 * idea, only get an answer.
 */
export function hearMore(memory: AgentMemory, idea: Idea, text: string): Answer {
  const talk = talkIn(idea.language)
  const more = withMore(idea, text)
  const known = new Set(Object.values(idea.named).flat())
  const fresh = Object.values(more.named)
    .flat()
    .filter((word) => !known.has(word))
  if (more.facts.length > idea.facts.length) fresh.push(talk.told)
  if (
    isDeepStrictEqual({ ...more, told: idea.told }, idea) &&
    (!isQuestion(text) || asksOpenly.test(text))
  ) {
    if (smallTalk(text)) return askOn(memory, idea.language, talk.whichIdea)
    if (!isQuestion(text) && !isOrder(text, idea.language)) return offerOthers(memory, idea)
    return askOn(memory, idea.language, isQuestion(text) ? talk.offSubject : talk.unclear(text))
  }
  return offerPlans(memory, more, talk.heardMore(fresh), text)
}

export function pickedOffer({ offers }: AgentMemory, text: string): Offer | undefined {
  const named = offers.findLast(({ plan }) => choosesByName(text, plan.name!))
  return named ?? chosenFrom(offers.slice(-3), text)
}

/** A title of the user's own, while titles are on offer. */
const ownTitle =
  /^(?:what|how) about ["“]?(?<asked>.+?)["”]?[?.!]*$|^.{0,12}[《“"„«](?<quoted>[^》”"“»]+)[》”"“»][吧.!。]*$/iu

export function pickedTitle({ titles, chosen }: AgentMemory, text: string): string | undefined {
  const known = titles.findLast((title) => choosesByName(text, title))
  if (known) return known
  const shown =
    chosen && (chosenFrom(titles.slice(-4), text) ?? ownTitle.exec(text)?.slice(1).find(Boolean))
  const [asked] = changesIn(text).flatMap((wish) => (wish.kind === 'title' && wish.title) || [])
  return asked ?? shown
}

export function offerTitles(memory: AgentMemory, idea: Idea, offer: Offer): Answer {
  const titles = titleOptions(memory, idea, offer.plan.title!)
  return {
    memory: {
      ...memory,
      draft: undefined,
      chosen: offer,
      titles: [...memory.titles, ...titles.map(({ title }) => title)],
    },
    prose: talkIn(idea.language).titles(offer),
    card: { tpl: 'title_selector', titles },
  }
}
