/** Finds the words of a text. Chinese has no gaps between them, so that only a dictionary tells where they end. */
import { createRequire } from 'node:module'
import type { Jieba } from '@node-rs/jieba'
import { chinese } from './hearing/chinese'
import { listOf } from './hearing/lists'
import type { Language } from './types'

const load = createRequire(import.meta.url)

export interface Token {
  word: string
  /** The kind of word, in the dictionary's own letters: "n" is a noun. */
  tag: string
}

let jieba: Jieba | undefined

/** Loads the dictionary on the first use: it is large, and would delay the server's start. */
export function chineseWords(text: string): Token[] {
  if (!jieba) {
    const library = load('@node-rs/jieba') as typeof import('@node-rs/jieba')
    const { dict } = load('@node-rs/jieba/dict.js') as typeof import('@node-rs/jieba/dict.js')
    jieba = library.Jieba.withDict(dict)
    // 侄女 would be cut in 侄女子涵
    const relatives = listOf(`${chinese.kin}, ${chinese.friend}`).filter(
      (word) => word.length > 1 && !/^[我俺]/u.test(word),
    )
    jieba.loadDict(Buffer.from(relatives.map((word) => `${word} 99999 n`).join('\n')))
  }
  return jieba.tag(text).map(({ word, tag }) => ({ word, tag }))
}

/** Chinese numbers with the word that is counted: 二十三年, 306室. */
export const quantitiesIn = (text: string): string[] =>
  text.match(
    /(?:\d+|[〇零一二两三四五六七八九十百千万半]+)[年月日号天周岁个口斤公里次遍点楼层路届班级分块元杯碗位人]/gu,
  ) ?? []

/** Positions of Chinese words of one character, also of those that the dictionary joins to a number: 两句, 三段. */
export function singlesIn(text: string): Set<number> {
  return new Set(
    segmentsOf(text, 'zh').flatMap(({ tag, at, end }) =>
      end - at === 1 ? at : end - at === 2 && tag === 'm' ? [at, at + 1] : [],
    ),
  )
}

export interface Segment {
  text: string
  /** The kind of a Chinese word. */
  tag?: string
  at: number
  end: number
}

/** The words and marks of a text, with their positions. */
export function segmentsOf(text: string, language: Language): Segment[] {
  if (language !== 'zh') {
    const segmenter = new Intl.Segmenter(language, { granularity: 'word' })
    return Array.from(segmenter.segment(text), ({ segment, index }) => {
      return { text: segment, at: index, end: index + segment.length }
    })
  }
  let at = 0
  return chineseWords(text).map(({ word, tag }) => {
    const found = { text: word, tag, at, end: at + word.length }
    at = found.end
    return found
  })
}
