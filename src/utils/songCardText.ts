/** The short texts on a card: its tags and its counts. */
import { currentLocale, numberFormat } from '@/locales/translate'
import { parseJson } from './serverFields'

const CHINESE = /[\u4e00-\u9fa5]/
const REMARK = /\s*(\([^()]*\)|（[^（）]*）)/g

/** Trims tags and removes repeated ones, whatever their letter case. Chinese tags lose remarks in brackets. */
export function distinctTags(tags: readonly unknown[]): string[] {
  const found = new Map<string, string>()
  for (const tag of tags) {
    const text = String(tag ?? '')
    const short = (CHINESE.test(text) ? text.replace(REMARK, '') : text).trim()
    const key = short.toLowerCase()
    if (short && !found.has(key)) found.set(key, short)
  }
  return [...found.values()]
}

/** Splits a text at its commas, as tags may contain spaces. Without commas, splits it at spaces. */
const wordsOf = (text?: string) => (text ?? '').split(/[,，]/.test(text ?? '') ? /[,，]/ : /\s+/)

interface TaggedCard {
  tags: string[]
  songData: { recommendTags?: string[]; styles: string; tags: string }
}

export function cardTagsOf({ tags, songData }: TaggedCard): string[] {
  const { recommendTags = [], styles, tags: ownTags } = songData
  return distinctTags([...recommendTags, ...tags, ...wordsOf(styles), ...wordsOf(ownTags)])
}

/** Writes 12,000 as "1.2w". The "w" stands for ten thousand. */
export function formatTenThousands(count: number, below: 'plain' | 'grouped'): string {
  if (count >= 10_000) return `${(count / 10_000).toFixed(1)}w`
  return below === 'grouped'
    ? numberFormat(currentLocale()).format(count)
    : String(Math.floor(count))
}

interface TaggedSong {
  recommendTags?: string[]
  tags: string
  styles: string
}

/** Reads tags from a text, a list, or a list written as text. Some begin with "#". */
function tagsIn(value: unknown): string[] {
  if (Array.isArray(value)) return value.flatMap(tagsIn)
  const text = String(value ?? '').trim()
  const list = text.startsWith('[') ? parseJson(text) : undefined
  if (Array.isArray(list)) return tagsIn(list)
  return text.split(/[,，、;；|\r\n]/).map((tag) => tag.trim().replace(/^#+/, ''))
}

/** Returns up to three tags: recommended ones, or else the song's own, or else its styles. */
export function songTagsOf({ recommendTags = [], tags, styles }: TaggedSong): string[] {
  const sources = [recommendTags, tags, styles].map((source) => distinctTags(tagsIn(source)))
  return (sources.find((words) => words.length > 0) ?? []).slice(0, 3)
}
