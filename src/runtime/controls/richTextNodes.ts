/*
 * Turns HTML text into Vue virtual nodes by parsing it into a separate document and rebuilding
 * from that only what the lists here name. The walk goes depth first, and each node yields a list:
 * itself, just its converted children, or nothing. Flattening these lists lets content move up
 * into the place of an element that is left out. Clicks on links go to the caller's callback.
 */
import { h, type VNodeChild } from 'vue'
import { resolveAddress } from '../http'

const allowedTags = new Set(
  (
    'a abbr b blockquote br code del div em h1 h2 h3 h4 h5 h6 hr i img ins li mark ol p pre ' +
    's section small span strong sub sup table tbody td th thead tr u ul'
  ).split(' '),
)
/** Elements that are removed with their content. Of other unknown elements, the content stays. */
const droppedTags = new Set(
  'script style template noscript iframe object embed svg math title textarea select'.split(' '),
)
/**
 * The names under `*` apply to each kept element. `src` and `href` are missing because `convert`
 * tests their values first.
 */
const allowedAttributes: Record<string, string[]> = {
  '*': ['class', 'lang', 'dir', 'title'],
  img: ['alt', 'width', 'height'],
  ol: ['start'],
  td: ['colspan', 'rowspan'],
  th: ['colspan', 'rowspan'],
}

/** Turns an HTML text into virtual nodes. Only the elements in `allowedTags` are kept. */
export function toRichNodes(html: string, openLink: (href: string) => void): VNodeChild[] {
  const { body } = new DOMParser().parseFromString(html, 'text/html')
  return [...body.childNodes].flatMap(convert)

  function convert(node: Node): VNodeChild[] {
    if (node.nodeType === Node.TEXT_NODE) return [node.nodeValue]
    // Comments end here, as they are neither text nor elements.
    if (!(node instanceof Element)) return []
    const tag = node.localName
    if (droppedTags.has(tag)) return []
    // Converted before the tag is judged, because an unknown element or a link with a refused
    // address is replaced by these children.
    const children = [...node.childNodes].flatMap(convert)
    if (!allowedTags.has(tag)) return children

    const attributes: Record<string, unknown> = {}
    for (const name of [...allowedAttributes['*'], ...(allowedAttributes[tag] ?? [])]) {
      const value = node.getAttribute(name)
      if (value !== null) attributes[name] = value
    }
    if (tag === 'img') {
      const src = node.getAttribute('src') ?? ''
      // A missing `src` becomes an empty text, which fails the test too, so the image is dropped.
      if (!/^(https?:\/\/|_\w+\/|\/|data:image\/)/i.test(src)) return []
      return [h('img', { ...attributes, src: resolveAddress(src), loading: 'lazy' })]
    }
    if (tag === 'a') {
      const href = node.getAttribute('href')?.trim() ?? ''
      if (!/^(https?:|mailto:|tel:)/i.test(href)) return children
      attributes.href = href
      attributes.rel = 'noopener noreferrer'
      attributes.onClick = (event: Event) => {
        event.preventDefault()
        openLink(href)
      }
    }
    return [h(tag, attributes, children)]
  }
}
