/** The song's style in the user's words, with tags from the catalogue. */
import { currentLocale } from '@/locales/translate'

export interface StyleOption {
  id: string
  label_zh: string
  label_en: string
  /** The text for the music model. */
  prompt_en?: string
}

/** The form of a style in drafts of earlier versions. */
export interface LegacyStyle {
  preset_ids?: string[]
  bpm?: number | null
  meter?: string | null
  custom_text?: string
}

export interface StyleCatalog {
  categories: { id: string; label_zh: string; label_en: string; options: StyleOption[] }[]
}

const SEPARATORS = /[,，;；\r\n]+/
const MOST_SUGGESTIONS = 3

const inChinese = () => currentLocale().startsWith('zh')

export const categoryLabel = ({ label_zh, label_en }: Pick<StyleOption, 'label_zh' | 'label_en'>) =>
  (inChinese() ? label_zh : label_en) || label_en || label_zh

/** Returns the text that the user reads and that is added to the style. */
export const styleLabel = (option: StyleOption): string =>
  (!inChinese() && option.prompt_en) || categoryLabel(option)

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

export function formatStyleSummary(style: LegacyStyle, catalog: StyleCatalog): string {
  const { preset_ids = [], bpm, meter, custom_text = '' } = style
  const options = catalog.categories.flatMap((category) => category.options)
  const presets = preset_ids.map((id) => {
    const option = options.find((one) => one.id === id)
    return option ? categoryLabel(option) : id
  })
  return [...presets, bpm && `${bpm} BPM`, meter, custom_text.trim()].filter(Boolean).join(', ')
}

/** Returns the styles that the text doesn't name in any language, in the catalogue's order. */
export function unnamedStyles(catalog: StyleCatalog | undefined, text: string): StyleOption[] {
  const named = new Set(partsOf(text))
  const all = new Map(
    (catalog?.categories ?? []).flatMap(({ options }) => options).map((one) => [one.id, one]),
  )
  return [...all.values()].filter((option) =>
    [option.label_zh, option.label_en, option.prompt_en ?? ''].every(
      (name) => !named.has(name.trim().toLowerCase()),
    ),
  )
}

export const suggestStyles = (catalog: StyleCatalog | undefined, text: string): StyleOption[] =>
  unnamedStyles(catalog, text).slice(0, MOST_SUGGESTIONS)
