/** Turns the Markdown of a rules page into HTML, with cards for prizes, rules and declarations. */
import { markdownToHtml, stripHtmlTags } from './markdown'

/**
 * Has to equal the whole heading, without its tags.
 */
const DECLARATION = '违规与声明'

/**
 * Needs an entry for each tag in the last pattern of `renderRulesMarkdown`; otherwise the class
 * would read "undefined".
 */
const CLASSES: Record<string, string> = {
  h2: 'rule-section-title',
  p: 'rule-paragraph',
  strong: 'rule-strong',
  em: 'rule-em',
  blockquote: 'rule-quote',
  ol: 'rule-list rule-list-ordered',
  ul: 'rule-list rule-list-unordered',
  li: 'rule-list-item',
}

/** Returns " top-1" to " top-3" for a single rank among the first three, else an empty text. */
function rankClass(heading: string): string {
  // The match can't be null, because `renderSection` has already found "top" and a digit. "TOP
  // 1-3" fills `last`, so a range gets no rank.
  const [, first, last] = /\btop\s*(\d+)(?:\s*[-–—]\s*(\d+))?/i.exec(heading)!
  return !last && ['1', '2', '3'].includes(first!) ? ` top-${first}` : ''
}

function renderSection(heading: string, body: string): string {
  const text = stripHtmlTags(heading)
  if (!/\btop\s*\d/i.test(text)) {
    return `<div class="rule-item"><div class="rule-item-head">${heading}</div><div class="rule-item-body">${body}</div></div>`
  }
  return `<div class="prize-card${rankClass(text)}"><div class="prize-header"><div class="prize-rank">${heading}</div></div><div class="prize-body">${body}</div></div>`
}

function renderDeclaration(body: string): string {
  // Counts across all lists of the section, whatever number each list starts with.
  let items = 0
  return body
    .replace('<ol>', '<ol class="declaration-list">')
    .replace(/<li>(?:<strong>(.*?)<\/strong>)?(.*?)<\/li>/g, (_, bold, rest) => {
      const index = `<span class="declaration-index">${++items}</span>`
      // Bold text at the start of an item becomes its title and the rest its body. Without it, the
      // whole item is the title.
      const title = bold === undefined ? rest : `<strong>${bold}</strong>`
      const text = bold === undefined ? '' : `<div class="declaration-body">${rest}</div>`
      return `<li class="declaration-item"><div class="declaration-title">${index}${title}</div>${text}</li>`
    })
    .replace(/<p>((?:(?!<p>).)*)<\/p>$/, '<p class="declaration-footer">$1</p>')
}

export function renderRulesMarkdown(text: string | undefined): string {
  // The order matters. Cards are built first, up to the next h2 or h3, then declarations. Classes
  // come last, because the earlier patterns look for bare tags; tags that already have a class are
  // left alone.
  return markdownToHtml(text)
    .replace(/<h3>(.*?)<\/h3>([^]*?)(?=<h[23]>|$)/g, (_, heading, body) =>
      renderSection(heading, body),
    )
    .replace(/<h2>(.*?)<\/h2>([^]*?)(?=<h2>|$)/g, (section, heading, body) =>
      stripHtmlTags(heading) === DECLARATION
        ? `<h2>${heading}</h2><div class="declaration-card">${renderDeclaration(body)}</div>`
        : section,
    )
    .replace(
      /<(h2|p|strong|em|blockquote|ol|ul|li)>/g,
      (_, tag) => `<${tag} class="${CLASSES[tag]}">`,
    )
}
