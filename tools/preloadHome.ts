/**
 * Names the first pages' code in the HTML, so that it comes beside the app's own and not after it. Its
 * styles are only fetched: as a part of the page they would hold back the splash.
 */
import type { HtmlTagDescriptor, Plugin } from 'vite'

export function preloadHome(chunkName: string): Plugin {
  let base = '/'
  return {
    name: 'qova-preload-home',
    apply: 'build',
    configResolved(config) {
      base = config.base
    },
    transformIndexHtml: {
      order: 'post',
      handler(_html, { bundle = {} }) {
        const home = Object.values(bundle).find(
          (file) => file.type === 'chunk' && file.name === chunkName,
        )
        if (home?.type !== 'chunk') throw new Error(`There is no chunk "${chunkName}" to preload.`)
        const link = (file: string, attributes: Record<string, string>): HtmlTagDescriptor => ({
          tag: 'link',
          attrs: { ...attributes, crossorigin: true, href: base + file },
          injectTo: 'head',
        })
        return [
          link(home.fileName, { rel: 'modulepreload' }),
          ...[...(home.viteMetadata?.importedCss ?? [])].map((file) =>
            link(file, { rel: 'preload', as: 'style' }),
          ),
        ]
      },
    },
  }
}
