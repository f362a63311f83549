/** Turns drawings into pixels, or into PNG files for saving: phone galleries don't open SVG. */
import { readFile } from 'node:fs/promises'
import { createRequire } from 'node:module'
import { initWasm, Resvg } from '@resvg/resvg-wasm'

let ready: Promise<void> | undefined

async function draw<T>(
  svg: string,
  width: number,
  read: (image: ReturnType<InstanceType<typeof Resvg>['render']>) => T,
): Promise<T> {
  const { resolve } = createRequire(import.meta.url)
  await (ready ??= initWasm(readFile(resolve('@resvg/resvg-wasm/index_bg.wasm'))))
  const picture = new Resvg(svg, { fitTo: { mode: 'width', value: width } })
  const image = picture.render()
  const result = read(image)
  image.free()
  picture.free()
  return result
}

export const pngOf = (svg: string, width = 1024): Promise<Uint8Array> =>
  draw(svg, width, (image) => image.asPng())

export interface Pixels {
  width: number
  height: number
  /** Red, green, blue and opacity of each pixel, with the colours multiplied by the opacity. */
  data: Uint8Array
}

export const pixelsOf = (svg: string, width: number): Promise<Pixels> =>
  draw(svg, width, (image) => ({
    width: image.width,
    height: image.height,
    data: image.pixels,
  }))
