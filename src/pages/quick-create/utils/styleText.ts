/** A song's sound in the user's own words, with tags from the catalogue. */
import { currentLocale } from '@/locales/translate'

export interface StyleOption {
  id: string
  label_zh: string
  label_en: string
  /** What the music model reads. */
  prompt_en?: string
}

export interface StyleCatalog {
  categories: { id: string; label_zh: string; label_en: string; options: StyleOption[] }[]
}

const SEPARATORS = /[,，;；\r\n]+/
const MOST_SUGGESTIONS = 3

export const styleLabel = ({ label_zh, label_en }: Pick<StyleOption, 'label_zh' | 'label_en'>) =>
  (currentLocale().startsWith('zh') ? label_zh : label_en) || label_en || label_zh

export const normalizeStyleCommas = (text: string): string =>
  text.replaceAll(/[ \t\u00A0\u3000]*[,，][ \t\u00A0\u3000]*/g, ',')

const partsOf = (text: string): string[] =>
  text
    .split(SEPARATORS)
    .map((part) => part.trim().toLowerCase())
    .filter(Boolean)

export function appendStyleTag(text: string, tag: string): string {
  if (partsOf(text).includes(tag.toLowerCase())) return text
  if (!text.trim()) return tag
  return `${text}${/[,，;；\n]\s*$/.test(text) ? ' ' : ', '}${tag}`
}

export const addStyleOption = (text: string, option: StyleOption): string =>
  normalizeStyleCommas(appendStyleTag(text, styleLabel(option)))

/** What the text doesn't name yet. */
export function suggestStyles(catalog: StyleCatalog | undefined, text: string): StyleOption[] {
  const named = new Set(partsOf(text))
  const all = new Map(
    (catalog?.categories ?? []).flatMap(({ options }) => options).map((one) => [one.id, one]),
  )
  return [...all.values()]
    .filter((option) =>
      [option.label_zh, option.label_en, option.prompt_en ?? ''].every(
        (name) => !named.has(name.trim().toLowerCase()),
      ),
    )
    .slice(0, MOST_SUGGESTIONS)
}
