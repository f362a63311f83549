/** Blurred colours in place of missing pictures. A seed always gives the same ones. */
import { between, randomFrom } from '../random'

export function drawPlaceholder(seed: string): string {
  const random = randomFrom(seed)
  // The hue is drawn first, then the two coordinates of the glow. Another order would change the
  // picture of every seed.
  const hue = Math.floor(between(random, 0, 360))
  // Wraps round the colour wheel: a hue of 340 turned by 50 becomes 30.
  const colour = (turn: number, light: number) => `hsl(${(hue + turn) % 360} 42% ${light}%)`
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 300 300">
<linearGradient id="ground" x2="0.4" y2="1"><stop stop-color="${colour(0, 38)}"/><stop offset="1" stop-color="${colour(50, 20)}"/></linearGradient>
<radialGradient id="glow"><stop stop-color="${colour(30, 70)}"/><stop offset="1" stop-color="${colour(30, 70)}" stop-opacity="0"/></radialGradient>
<rect width="300" height="300" fill="url(#ground)"/>
<circle cx="${Math.floor(between(random, 60, 240))}" cy="${Math.floor(between(random, 60, 200))}" r="150" fill="url(#glow)"/>
</svg>`
}
