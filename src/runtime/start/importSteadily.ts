/**
 * Loads more code of the built app. Browsers never request a module again that failed once, so the files are
 * fetched before the import, and missing ones are fetched again the next time.
 */
import { codeGone } from '../missingCode'

const arrivals = new Map<string, Promise<void>>()

const isInHtml = (href: string) =>
  document.querySelector(
    `script[src="${href}"], link[rel="modulepreload"][href="${href}"], link[rel="stylesheet"][href="${href}"]`,
  ) !== null

function fetchStyles(href: string): Promise<void> {
  const link = document.createElement('link')
  Object.assign(link, { rel: 'stylesheet', crossOrigin: '', href })
  return new Promise((resolve, reject) => {
    link.addEventListener('load', () => resolve())
    link.addEventListener('error', () => {
      link.remove()
      // The event doesn't say why.
      fetchScript(href).then(() => reject(new Error(`${href} did not arrive`)), reject)
    })
    // Added to the body, below the styles of the first pages, so that a page can override those of its parts.
    document.body.append(link)
  })
}

/** Loads a script into the browser's cache, from which the import takes it. */
async function fetchScript(href: string): Promise<void> {
  const response = await fetch(href)
  // Some sites send their first page instead of a missing file.
  const isPage = response.headers.get('Content-Type')?.startsWith('text/html')
  if (response.status === 404 || isPage) throw codeGone(href)
  if (!response.ok) throw new Error(`${href} did not arrive: ${response.status}`)
  await response.arrayBuffer() // the connection may still break off
}

async function arrive(file: string): Promise<void> {
  const href = import.meta.env.BASE_URL + file
  if (!arrivals.has(file) && !isInHtml(href)) {
    arrivals.set(file, file.endsWith('.css') ? fetchStyles(href) : fetchScript(href))
  }
  try {
    await arrivals.get(file)
  } catch (error) {
    arrivals.delete(file)
    throw error
  }
}

/** The build calls this for every dynamic import, with the files that it needs. */
export async function __vitePreload<Module>(
  load: () => Promise<Module>,
  files: string[] = [],
): Promise<Module> {
  await Promise.all(files.map(arrive))
  return load()
}
