/** Finds the user's own words in sentences that the app sends for them. */
import english from '@/locales/en/videoAgent'
import { appSentences } from '../appSentences'

const KEYS = [
  'use_this_reference',
  'preserve_action_audio',
  'visual_directions',
  'follow_previous_request',
  'plan_reference_remix',
  'plan_with_people_and_images',
  'plan_from_audio',
  'plan_from_reference_and_assets',
  'plan_from_reference',
  'continue_with_new_assets',
  'check_selected_assets',
  'continue_plan',
  // These two contain the user's own words.
  'use_named_reference',
  'named_design_feedback',
].map((name) => `video_agent.director.${name}`)
let patterns: RegExp[] | undefined

/** The app's own words on buttons of a request for a picture. */
const REQUEST_BUTTONS = {
  design: 'video_agent.director.design_for_me',
  skip: 'video_agent.director.skip_input',
}
let buttons: Record<keyof typeof REQUEST_BUTTONS, RegExp[]> | undefined

/** Tells which of these buttons a user has typed. */
export function requestButtonIn(said: string): keyof typeof REQUEST_BUTTONS | undefined {
  const patternsOf = (name: keyof typeof REQUEST_BUTTONS) =>
    appSentences('videoAgent', english, [REQUEST_BUTTONS[name]])
  buttons ??= { design: patternsOf('design'), skip: patternsOf('skip') }
  const words = said.trim().replace(/[\s.!。！]+$/u, '')
  const isTyped = (name: keyof typeof REQUEST_BUTTONS) =>
    buttons![name].some((pattern) => pattern.test(words))
  return isTyped('design') ? 'design' : isTyped('skip') ? 'skip' : undefined
}

export interface OwnWords {
  /** The user's own words. */
  text: string
  /** The part of the film that the words are about. */
  about?: string
}

export function ownWordsIn(said: string): OwnWords {
  patterns ??= appSentences('videoAgent', english, KEYS)
  for (const pattern of patterns) {
    const found = pattern.exec(said)
    if (!found) continue
    const { text = '', title } = found.groups ?? {}
    return { text: text.trim(), about: text ? title : undefined }
  }
  return { text: said }
}
