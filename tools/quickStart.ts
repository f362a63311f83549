/** Has the browser get code ready before it is needed, the first pages' beside the app's own. */
import type { HtmlTagDescriptor, Plugin, Rolldown } from 'vite'
import { CATALOG } from './textsAsJson.ts'

type Bundle = Rolldown.OutputBundle

const chunksOf = (bundle: Bundle) =>
  Object.values(bundle).filter((file): file is Rolldown.OutputChunk => file.type === 'chunk')

/** The chunk of the first pages; those that only lead there, one for each page; and what these need. */
function findHome(bundle: Bundle, name: string) {
  const chunks = chunksOf(bundle)
  const home = chunks.find((chunk) => chunk.name === name)
  if (!home) throw new Error(`There is no chunk "${name}" for the first pages.`)
  const doors = chunks.filter(
    ({ imports, moduleIds }) => moduleIds.length === 0 && imports.includes(home.fileName),
  )
  return { home, doors }
}

/** Where each language's texts are, for the page's head. */
const languagesOf = (bundle: Bundle, base: string) =>
  Object.fromEntries(
    Object.values(bundle).flatMap((file) => {
      const [name = ''] = file.type === 'asset' ? file.names : []
      return name.startsWith(CATALOG)
        ? [[name.slice(CATALOG.length, -'.json'.length), base + file.fileName]]
        : []
    }),
  )

/**
 * Tells the app where each language's texts are, and fetches those of the user's language beside the code that
 * will ask for them. A wrong guess costs a file; the app decides.
 */
const preloadLanguage = (files: Record<string, string>) =>
  `(files => {
    window.qovaCatalogs = files
    let chosen = 'system'
    try { chosen = JSON.parse(localStorage['qova/qova_locale_preference_v1']) } catch {}
    const phone = navigator.language
    const chinese = /hant|tw|hk|mo/i.test(phone) ? 'zh-Hant' : 'zh-Hans'
    const language = chosen !== 'system' ? chosen : /^zh/.test(phone) ? chinese : phone.split('-')[0]
    const link = document.createElement('link')
    Object.assign(link, { rel: 'preload', as: 'fetch', crossOrigin: '', href: files[language] })
    if (files[language]) document.head.append(link)
  })(${JSON.stringify(files)})`

export function quickStart(homeChunk: string): Plugin {
  let base = '/'
  return {
    name: 'qova-quick-start',
    apply: 'build',
    configResolved(config) {
      base = config.base
    },

    /** The styles stand below the splash, which they would hold back from above. */
    transformIndexHtml: {
      order: 'post',
      handler(_html, { bundle = {} }) {
        const { home, doors } = findHome(bundle, homeChunk)
        const link = (
          rel: string,
          file: string,
          injectTo: HtmlTagDescriptor['injectTo'],
        ): HtmlTagDescriptor => ({
          tag: 'link',
          attrs: { rel, crossorigin: true, href: base + file },
          injectTo,
        })
        return [
          {
            tag: 'script',
            children: preloadLanguage(languagesOf(bundle, base)),
            injectTo: 'head-prepend',
          },
          ...[home, ...doors].map(({ fileName }) => link('modulepreload', fileName, 'head')),
          ...[...(home.viteMetadata?.importedCss ?? [])].map((file) =>
            link('stylesheet', file, 'body'),
          ),
        ]
      },
    },

    /** Most of a page's code runs at once: compiled whole while it arrives, it holds up no frame later. */
    generateBundle: {
      order: 'post',
      handler(_options, bundle) {
        for (const chunk of chunksOf(bundle)) {
          chunk.code = `//# allFunctionsCalledOnLoad\n${chunk.code}`
        }
      },
    },
  }
}
