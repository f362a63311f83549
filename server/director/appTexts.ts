/** Sentences that the app says for its user, in every language: they ask for something, but tell no idea. */
import { readdirSync, readFileSync } from 'node:fs'
import english from '@/locales/en/videoAgent'

const NAMES = [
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
  // With the user's own words in them.
  'use_named_reference',
  'named_design_feedback',
]
const TRANSLATIONS = new URL('../../src/locales/translations/', import.meta.url)

type Texts = Record<string, string | undefined>

function loadTexts(): Texts[] {
  const translated = readdirSync(TRANSLATIONS).map((language) => {
    const file = new URL(`${language}/videoAgent.json`, TRANSLATIONS)
    return JSON.parse(readFileSync(file, 'utf8')) as Texts
  })
  return [english, ...translated]
}

function patternOf(text: string): RegExp {
  const parts = text.split(/(\{\w+\})/).map((part) => {
    const name = /^\{(\w+)\}$/.exec(part)?.[1]
    if (!name) return part.replace(/[.*+?^${}()|[\]\\]/g, '\\$&')
    return name === 'text' ? String.raw`(?<text>[\s\S]*)` : `(?<${name}>.+?)`
  })
  return new RegExp(`^${parts.join('')}$`, 'u')
}

let patterns: RegExp[] | undefined

const loadPatterns = () =>
  loadTexts().flatMap((texts) =>
    NAMES.flatMap((name) => {
      const text = texts[`video_agent.director.${name}`]
      return text ? patternOf(text) : []
    }),
  )

export interface OwnWords {
  /** What the user said themselves. */
  text: string
  /** The part of the film that it is about. */
  about?: string
}

export function ownWordsIn(said: string): OwnWords {
  patterns ??= loadPatterns()
  for (const pattern of patterns) {
    const found = pattern.exec(said)
    if (!found) continue
    const { text = '', title } = found.groups ?? {}
    return { text: text.trim(), about: text ? title : undefined }
  }
  return { text: said }
}
