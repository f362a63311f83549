/** Converts simple Markdown in chat messages to HTML. The text is escaped first, so it can't add HTML of its own. */

const ESCAPES: Record<string, string> = {
  '&': '&amp;',
  '<': '&lt;',
  '>': '&gt;',
  '"': '&quot;',
  "'": '&#39;',
}

export const escapeHtml = (text: string): string =>
  text.replace(/[&<>"']/g, (char) => ESCAPES[char]!)

export const stripHtmlTags = (html: string): string => html.replace(/<[^>]*>/g, '').trim()

/** Returns the direction in which a block is read. Ignores quotations, because they may be in another script. */
export function directionOf(html: string): 'ltr' | 'rtl' | 'auto' {
  const words = stripHtmlTags(html).replace(/&[#\w]+;|[“„«][^”“»]*[”“»]?/gu, ' ')
  const [letter] = /\p{L}/u.exec(words) ?? []
  if (!letter) return 'auto'
  return /[\p{Script=Arabic}\p{Script=Hebrew}]/u.test(letter) ? 'rtl' : 'ltr'
}

/** The HTML of one line. */
export function renderInlineMarkdown(line: string): string {
  const finished: string[] = []
  /** Hides code and addresses from the replacements below, because they may contain marks such as "*". */
  const keep = (html: string) => `\0${finished.push(html) - 1}\0`

  return escapeHtml(line.replaceAll('\0', ''))
    .replace(/`([^`]+)`/g, (_, code) => keep(`<code>${code}</code>`))
    .replace(
      /\[([^[\]]+)\]\(((?:https?:\/\/|mailto:)[^\s)]{1,2000})\)/gi,
      (_, label, address) => `${keep(`<a href="${address}">`)}${label}</a>`,
    )
    .replace(/\*\*“([^”*]+)”\*\*/g, '“**$1**”') // puts quotation marks outside the bold text
    .replace(/\*\*([^*]+)\*\*/g, '<strong>$1</strong>')
    .replace(/__([^_]+)__/g, '<strong>$1</strong>')
    .replace(/~~([^~]+)~~/g, '<del>$1</del>')
    .replace(/(^|[^*])\*([^*]+)\*/g, '$1<em>$2</em>')
    .replace(/\0(\d+)\0/g, (_, position) => finished[position] ?? '')
}

export function renderCodeBlock(code: string, language = ''): string {
  const isJson = language.trim().toLowerCase() === 'json'
  return isJson
    ? `<div class="qova-json-block">${escapeHtml(code)}</div>`
    : `<pre><code>${escapeHtml(code)}</code></pre>`
}

const FENCE = /^\s*```\s*([\w-]*)\s*$/
const FENCE_END = /^\s*```\s*$/
const HEADING = /^\s*(#{1,6})\s+(.+)$/
const RULE = /^\s*(?:-{3,}|\*{3,}|_{3,})\s*$/
const BULLET = /^\s*[-+*]\s+(.+)$/
const NUMBERED = /^\s*\d+[.)]\s+(.+)$/
const QUOTE = /^\s*>\s?(.*)$/
const BLOCK_START = /^\s*(?:```|#{1,6}\s|[-+*]\s|\d+[.)]\s|>)/

/** Converts each block separately, so that only the last ones of a growing text change. */
export function markdownBlocks(text: string | undefined): string[] {
  const lines = String(text ?? '').split(/\r\n|\r|\n/)
  const blocks: string[] = []
  let at = 0

  /** Takes the next lines as long as they belong together, and returns the HTML of each. */
  const takeWhile = (read: (line: string) => string | undefined): string[] => {
    const taken: string[] = []
    for (; at < lines.length; at++) {
      const content = read(lines[at]!)
      if (content === undefined) break
      taken.push(renderInlineMarkdown(content))
    }
    return taken
  }
  const takeItems = (pattern: RegExp) =>
    takeWhile((line) => pattern.exec(line)?.[1])
      .map((item) => `<li>${item}</li>`)
      .join('')

  while (at < lines.length) {
    const line = lines[at]!
    const fence = FENCE.exec(line)
    const heading = HEADING.exec(line)
    if (fence) {
      const start = ++at
      while (at < lines.length && !FENCE_END.test(lines[at]!)) at++
      blocks.push(renderCodeBlock(lines.slice(start, at++).join('\n'), fence[1]))
    } else if (!line.trim()) at++
    else if (heading) {
      const level = heading[1]!.length
      blocks.push(`<h${level}>${renderInlineMarkdown(heading[2]!)}</h${level}>`)
      at++
    } else if (RULE.test(line)) {
      blocks.push('<hr/>')
      at++
    } else if (BULLET.test(line)) blocks.push(`<ul>${takeItems(BULLET)}</ul>`)
    else if (NUMBERED.test(line)) {
      // Keeps the first number, because a list may continue after a blank line or a note.
      const number = Number.parseInt(line)
      const start = number > 1 ? ` start="${number}"` : ''
      blocks.push(`<ol${start}>${takeItems(NUMBERED)}</ol>`)
    } else if (QUOTE.test(line)) {
      const quoted = takeWhile((line) => QUOTE.exec(line)?.[1])
      blocks.push(`<blockquote>${quoted.join('<br/>')}</blockquote>`)
    } else {
      const first = at
      const isPart = (line: string) => at === first || (line.trim() && !BLOCK_START.test(line))
      const paragraph = takeWhile((line) => (isPart(line) ? line : undefined))
      blocks.push(`<p>${paragraph.join('<br/>')}</p>`)
    }
  }
  return blocks
}

/**
 * Returns the length of the part of a growing text that won't change any more. This part ends at the last blank line.
 * In a text with code its length is 0, because code may contain blank lines.
 */
export const settledLength = (text: string): number =>
  text.includes('```') ? 0 : text.lastIndexOf('\n\n') + 1

/** Hides the marks of bold words that are still being written, and shows these words in bold already. */
export function completeBold(text: string): string {
  const start = text.lastIndexOf('\n') + 1
  const line = text.slice(start).replace(/(^|[^*])\*$/, '$1')
  const isOpen = line.split('**').length % 2 === 0
  const shown = isOpen ? (line.endsWith('**') ? line.slice(0, -2) : `${line}**`) : line
  return text.slice(0, start) + shown
}

export const markdownToHtml = (text: string | undefined): string => markdownBlocks(text).join('')
