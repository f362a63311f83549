/** Lets the browser fetch the first pages and the texts early, together with the app's own code. */
import type { HtmlTagDescriptor, Plugin, Rolldown } from 'vite'
import { catalogName } from './textsAsJson.ts'

type Bundle = Rolldown.OutputBundle

const chunksOf = (bundle: Bundle) =>
  Object.values(bundle).filter((file): file is Rolldown.OutputChunk => file.type === 'chunk')

/** Finds the chunk of the first pages, and the small chunks that only import it. */
function findHome(bundle: Bundle, name: string) {
  const chunks = chunksOf(bundle)
  const home = chunks.find((chunk) => chunk.name === name)
  if (!home) throw new Error(`There is no chunk "${name}" for the first pages.`)
  const doors = chunks.filter(
    ({ imports, moduleIds }) => moduleIds.length === 0 && imports.includes(home.fileName),
  )
  return { home, doors }
}

/** Addresses of all texts, for the page's head: `{ 'messages-de': '/assets/messages-de-….json' }`. */
const catalogsOf = (bundle: Bundle, base: string) =>
  Object.fromEntries(
    Object.values(bundle).flatMap((file) => {
      const [name = ''] = file.type === 'asset' ? file.names : []
      const catalog = catalogName.exec(name)?.[1]
      return catalog ? [[catalog, base + file.fileName]] : []
    }),
  )

/**
 * Tells the app where each language's texts are, and already fetches those of the user's language. The app decides
 * later: a wrong guess only costs a download.
 */
const preloadLanguage = (files: Record<string, string>) =>
  `(files => {
    window.qovaCatalogs = files
    let chosen = 'system'
    try { chosen = JSON.parse(localStorage['qova/qova_locale_preference_v1']) } catch {}
    const phone = navigator.language
    const chinese = /hant|tw|hk|mo/i.test(phone) ? 'zh-Hant' : 'zh-Hans'
    const language = chosen !== 'system' ? chosen : /^zh/.test(phone) ? chinese : phone.split('-')[0]
    const href = files['messages-' + language] ?? files['messages-en']
    const link = document.createElement('link')
    document.head.append(Object.assign(link, { rel: 'preload', as: 'fetch', crossOrigin: '', href }))
  })(${JSON.stringify(files)})`

export function quickStart(homeChunk: string): Plugin {
  let base = '/'
  return {
    name: 'qova-quick-start',
    apply: 'build',
    configResolved(config) {
      base = config.base
    },

    /** Puts the styles below the splash. Above it they would delay the splash. */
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
            children: preloadLanguage(catalogsOf(bundle, base)),
            injectTo: 'head-prepend',
          },
          ...[home, ...doors].map(({ fileName }) => link('modulepreload', fileName, 'head')),
          ...[...(home.viteMetadata?.importedCss ?? [])].map((file) =>
            link('stylesheet', file, 'body'),
          ),
        ]
      },
    },

    /**
     * Asks browsers to compile all functions while the code arrives, so that no frame has to wait for that later. Most
     * of a page's code runs at once anyway.
     */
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
