/** Drawn pictures as PNG files, for whoever saves them: a phone's gallery opens no SVG. */
import { readFile } from 'node:fs/promises'
import { createRequire } from 'node:module'
import { initWasm, Resvg } from '@resvg/resvg-wasm'

let ready: Promise<void> | undefined

/** Texts in it need the files of their fonts. */
export async function pngOf(
  svg: string,
  width = 1024,
  fontBuffers: Uint8Array[] = [],
): Promise<Uint8Array> {
  const { resolve } = createRequire(import.meta.url)
  await (ready ??= initWasm(readFile(resolve('@resvg/resvg-wasm/index_bg.wasm'))))
  const picture = new Resvg(svg, { fitTo: { mode: 'width', value: width }, font: { fontBuffers } })
  const image = picture.render()
  const png = image.asPng()
  image.free()
  picture.free()
  return png
}
