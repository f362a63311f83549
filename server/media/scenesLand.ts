/** Landscapes: hills, coasts, roads and skies. */
import { circle, line, shape, SIZE } from './paint'
import { scene } from './scene'

/**
 * Each drawing is a string of SVG elements in which later ones cover earlier ones, so the order of
 * the terms goes from the far background to the front. Paths are written for a canvas of 400 by
 * 400, and some run to -10 or 410 so that no gap shows at the edge. The drawings skip the first
 * colour of a scheme, which is its main colour and not part of the picture. The keys become part
 * of SceneName, so renaming one also affects the word lists.
 */
export const scenesLand = {
  hills: scene(
    [
      ['#6f9f9a', '#dcebe0', '#a9cbc0', '#8fb5ae', '#5a8f8d', '#2b6267', '#143f47', '#fbf5df'],
      ['#c98a9b', '#ffe3cf', '#f7b7a3', '#e295a0', '#b8688c', '#7b4677', '#432a55', '#fff6e6'],
      ['#7d8fc9', '#e9e4f7', '#b9b8e2', '#9a9fd3', '#6d79b8', '#434f8f', '#232a5c', '#fff7dc'],
    ],
    (p, [, top, low, a, b, c, d, sun]) =>
      p.sky(top, low) +
      p.glow(285, p.number(60, 100), 110, sun, 0.7) +
      circle(285, 80, p.number(30, 42), sun) +
      p.ridge(190, 26, a) +
      p.ridge(235, 26, b) +
      p.ridge(290, 24, c) +
      p.ridge(345, 16, d) +
      line(c, 3, 'M60 128q12-12 24 0q12-12 24 0') +
      line(c, 2.4, 'M112 108q8-8 16 0q8-8 16 0'),
  ),

  dune: scene(
    [
      ['#dc8a54', '#f7dcbb', '#f0b98a', '#e8955a', '#d0703c', '#7c2f20', '#551a17', '#fffaea'],
      ['#b56d8e', '#4a2f63', '#d3728a', '#e08f8a', '#a9577f', '#4d2a58', '#2a1a3d', '#ffe9c9'],
      ['#d9b25c', '#bfe3df', '#f3e4b6', '#efc876', '#d49c45', '#86602f', '#54401f', '#fffbe8'],
    ],
    (p, [, top, low, a, b, c, d, sun]) => {
      // Taken once, because the glow and the disc must have the same centre. The sun reaches to x
      // 178 and y 124 at the most, so it stays clear of the dunes, whose outlines lie below y 160.
      const x = p.number(90, 150)
      return (
        p.sky(top, low) +
        p.glow(x, 96, 90, sun, 0.7) +
        circle(x, 96, 28, sun) +
        shape(p.shade([a, b]), 'M0 210C90 160 170 170 250 195S370 190 410 165V400H0z') +
        shape(
          p.shade([c, d], [1, 1]),
          'M250 195C200 230 200 270 216 300S196 370 250 400H410V165C370 190 320 205 250 195z',
        ) +
        shape(p.shade([a, '#f6b879']), 'M0 312C60 280 120 300 180 340S270 392 330 400H0z') +
        line(low, 1.6, 'M20 340q60-22 120 20M6 366q50-12 90 18', 'opacity=".5"')
      )
    },
  ),

  peaks: scene(
    [
      ['#6d8fbd', '#101c3d', '#5c7fb5', '#dfe9f7', '#8ba9d1', '#3d5788', '#1c2c54', '#9ff0cf'],
      ['#a98bc0', '#2c1d4d', '#c77fa3', '#fbe3e6', '#b994c4', '#6a4c8c', '#33235a', '#ffd1a8'],
    ],
    (p, [, top, low, snow, a, b, c, veil]) =>
      p.sky(top, low) +
      p.stars(34, 170) +
      shape(
        p.shade([
          [veil, 0],
          [veil, 0.5],
          [veil, 0],
        ]),
        'M-10 60C70 10 140 120 230 70S350 20 410 60V150C340 110 290 170 210 160S80 100-10 160z',
      ) +
      shape(a, 'M-10 300L70 190 130 250 210 130 300 250 350 205 410 270V400H-10z') +
      shape(
        snow,
        'M210 130L247 180 226 172 214 190 198 170 178 178zM70 190L92 213 76 209 64 218 52 210z',
      ) +
      shape(
        b,
        'M210 130L300 250 350 205 410 270V400H230C250 320 190 260 210 130z',
        'opacity=".45"',
      ) +
      p.ridge(318, 16, b) +
      p.ridge(358, 10, c) +
      Array.from({ length: 9 }, () => {
        // Each of the nine trees takes its own place. The results are joined with an empty string,
        // because an array added to a string would bring commas into the SVG.
        const x = p.number(10, 390)
        // The foot of the tree. It lies close to the front ridge, which has the same colour, so
        // the two merge and the trees seem to grow out of it.
        const y = p.number(352, 372)
        // Starts at the tip, 44 above the foot, and goes round two tiers: the upper one is 22
        // wide, the lower one 28. A tree at x 10 therefore passes the left edge by 4, which the
        // canvas cuts off.
        return shape(c, `M${x} ${y - 44}l11 24h-6l9 20h-28l9-20h-6z`)
      }).join(''),
  ),

  tide: scene(
    [
      ['#e2674a', '#e9583f', '#f7a35c', '#b8443f', '#33173b', '#fff0c9'],
      ['#4f9aa8', '#7fd0cf', '#fbe3b0', '#2f8195', '#123a55', '#fffbe4'],
      ['#9a5ba5', '#3f2a72', '#f08a8f', '#75408b', '#221544', '#ffe2bd'],
    ],
    (p, [, top, low, sea, deep, sun]) => {
      // The glow, the sun and its reflection all use this x, so the strokes on the water stay
      // below the sun.
      const x = p.number(150, 250)
      // The reflection starts from the same radius, so a bigger sun also gets a wider reflection.
      const r = p.number(68, 86)
      // Gathers all strokes in one path, so that a single call draws them with the same width and
      // opacity.
      let path = ''
      // Makes 12 strokes, at y 232 to 364. width is half the length of a stroke and shrinks by 12
      // percent each time: with a radius of 80 it goes from 76 down to about 19, so the reflection
      // narrows towards the viewer.
      for (let y = 232, width = r * 0.95; y < 372; y += 12, width *= 0.88) {
        // Added to both ends of the stroke, so it moves sideways by up to 14 and keeps its length.
        // This makes the water look restless.
        const shift = p.number(-14, 14)
        path += `M${x - width + shift} ${y}H${x + width + shift}`
      }
      // The sun's centre lies on the horizon at y 222. The sea has to come after it to hide the
      // lower half, and the reflection after the sea, or the water would cover it.
      return (
        p.sky(top, low) +
        p.glow(x, 220, 190, sun, 0.5) +
        circle(x, 222, r, sun) +
        shape(p.shade([sea, deep]), `M0 222H${SIZE}V${SIZE}H0z`) +
        line(sun, 5, path, 'opacity=".85"')
      )
    },
  ),

  wave: scene(
    [
      ['#3f83b8', '#f6ead0', '#f2c9a0', '#1f5f99', '#2f7fb6', '#8cc4dd', '#f7fbf6', '#e8573f'],
      ['#3aa093', '#fdf0dc', '#f7cfb6', '#176b6a', '#2b9487', '#8fd6c4', '#fbfff6', '#f2a13b'],
      ['#6276c6', '#241f4f', '#7d5a9b', '#2c3d92', '#4a62bd', '#9db2ea', '#f4f2ff', '#ffd98a'],
    ],
    (p, [, top, low, a, b, c, foam, sun]) =>
      p.sky(top, low) +
      circle(p.number(270, 320), p.number(80, 110), 40, sun) +
      shape(c, 'M0 260Q60 236 120 258T240 256 360 252T420 250V400H0z') +
      shape(
        p.shade([b, a]),
        'M0 400V250C40 130 150 92 222 138C266 168 262 214 226 222C236 196 214 176 188 184C150 196 160 262 222 286C290 310 350 290 410 300V400z',
      ) +
      line(foam, 9, 'M6 246C46 134 150 98 219 142C258 170 256 208 228 220') +
      line(
        foam,
        4,
        'M26 290C60 190 110 150 168 156M52 320C80 230 116 196 150 190M86 344C108 272 128 240 150 224',
        'opacity=".55"',
      ) +
      [...Array(11)]
        .map(() => circle(p.number(200, 290), p.number(120, 250), p.number(2, 6), foam))
        .join('') +
      shape(a, 'M0 352Q50 332 100 350T200 348 300 350 410 342V400H0z'),
  ),

  lighthouse: scene(
    [
      ['#2f6d92', '#12304f', '#4f9bb0', '#f6efe2', '#d8463c', '#0e2338', '#1d4d6b', '#ffe9a8'],
      ['#c0647a', '#43285f', '#ef8f7d', '#fbeee0', '#5b2e63', '#2a1840', '#71406f', '#fff0b8'],
    ],
    (p, [, top, low, wall, stripe, rock, sea, lamp]) =>
      p.sky(top, low) +
      p.stars(22, 150) +
      shape(
        p.shade(
          [
            [lamp, 0],
            [lamp, 0.6],
          ],
          [1, 0],
        ),
        'M0 40L242 122V136L0 176z',
      ) +
      shape(
        p.shade(
          [
            [lamp, 0.6],
            [lamp, 0],
          ],
          [1, 0],
        ),
        'M262 122L400 84V176L262 136z',
      ) +
      shape(sea, 'M0 312H400V400H0z') +
      shape(wall, 'M234 152H270L284 322H220z') +
      shape(stripe, 'M231 186h42l3 34h-48zM225 254h54l3 34h-60z') +
      shape(rock, 'M226 142h52v10h-52zM234 108l18-18 18 18z') +
      shape(lamp, 'M238 110h28v32h-28z') +
      p.glow(252, 126, 70, lamp, 0.8) +
      shape(rock, 'M150 400C168 330 206 314 252 316S340 330 372 400z') +
      line(wall, 3, 'M20 344h60M110 366h50M30 384h40M330 340h40', 'opacity=".45"'),
  ),

  boat: scene(
    [
      ['#4aa3a0', '#cfeee2', '#8fd0c4', '#2c7f86', '#17545f', '#fffdf3', '#ef6b4b'],
      ['#5a78c2', '#f8dfd3', '#c7b6de', '#4763ad', '#273a78', '#fffaf0', '#f2b441'],
      ['#c2873f', '#fbeecb', '#f3cf8d', '#b87a3a', '#6d4524', '#fffdf4', '#3f7f8c'],
    ],
    (p, [, top, low, water, deep, paper, mark]) =>
      p.sky(top, low) +
      shape(p.shade([water, deep]), 'M0 250Q50 240 100 250T200 250 300 250 410 250V400H0z') +
      shape('#000', 'M112 292Q200 322 292 290L276 304Q200 326 126 304z', 'opacity=".18"') +
      shape(paper, 'M96 232H308L270 294H136z') +
      shape(p.shade(['#fff', '#d9dfe0'], [1, 0]), 'M202 122L268 232H202z') +
      shape(p.shade(['#e9edea', '#c3cdcf'], [1, 0]), 'M202 122L136 232H202z') +
      shape(mark, 'M202 122v-20l26 9z') +
      line('#9fb0b4', 2, 'M96 232L202 262 308 232') +
      line(
        paper,
        4,
        'M30 300q20-9 40 0M318 326q20-9 40 0M60 352q20-9 40 0M214 366q24-9 48 0',
        'opacity=".5"',
      ),
  ),

  road: scene(
    [
      ['#7bb04a', '#7cc7ea', '#dff3ec', '#8bc34f', '#5c9440', '#4a4f5a', '#fff5c4', '#ffcf3d'],
      ['#c56b52', '#f8a06b', '#fde1b0', '#b5694a', '#7a3f39', '#3a2b3f', '#ffe2ac', '#fff3d1'],
      ['#4f5fa5', '#1b1f4b', '#8a5b9f', '#353c7d', '#20244f', '#12142d', '#ffd6f2', '#ffe7a3'],
    ],
    (p, [, top, low, near, far, tar, dash, sun]) =>
      p.sky(top, low) +
      p.glow(200, 190, 170, sun, 0.6) +
      circle(200, 178, 44, sun) +
      p.ridge(205, 16, far) +
      shape(p.shade([near, far]), 'M0 232Q200 206 400 232V400H0z') +
      shape(
        tar,
        'M194 221C190 250 250 270 226 300S120 340 96 400H330C326 350 296 330 290 300S232 250 208 221z',
      ) +
      line(dash, 5, 'M205 246q14 10 22 22M236 290q0 16-12 26M206 336q-12 14-14 40') +
      [...Array(7)]
        .map(() => {
          // Picks the left or the right side with equal chance. At its foot the road spans x 96 to
          // 330, so the middle of a bush never lies on it. The array is spread before map, because
          // map would skip the empty slots of Array(7).
          const x = p.random() < 0.5 ? p.number(10, 90) : p.number(330, 390)
          // The meadow's edge lies at y 232 or higher up, so every bush stands on the ground and
          // not in the sky.
          const y = p.number(236, 330)
          // Bushes further down are nearer and therefore bigger: the radius is about 13 at y 236
          // and 18 at y 330. The second circle is smaller, lies on the first and is shifted to the
          // lower right, so that a darker or lighter rim remains at the upper left.
          return circle(x, y, y / 18, far) + circle(x + 7, y + 4, y / 24, near)
        })
        .join(''),
  ),

  sunrays: scene(
    [
      ['#f0a52e', '#f6b73c', '#e9632f', '#c43a34', '#fff0c0', '#5b1c36'],
      ['#e05a7a', '#f27e93', '#d0446f', '#7f2a62', '#ffe3cf', '#3a1540'],
      ['#4aa79a', '#7cc9b4', '#2f8c88', '#195c66', '#fdf3c9', '#0f3440'],
    ],
    (p, [, a, b, c, sun, ground]) => {
      // All rays go into one path, so one call can draw them with a common opacity.
      let rays = ''
      for (let ray = 0; ray < 12; ray++) {
        // Goes from half a turn towards a full one. As y points down in SVG, these angles lie
        // above the horizon. The rays start 15 degrees apart.
        const angle = Math.PI + (ray / 12) * Math.PI
        // A ray is 7.5 degrees wide, half the distance to the next one, so rays and gaps are
        // equally wide.
        const next = angle + Math.PI / 24
        // The upper corners of the canvas are about 330 away from the sun's centre. With a length
        // of 420 the rays pass the edges, and their outer ends don't show.
        const at = (turn: number) => `${200 + Math.cos(turn) * 420} ${262 + Math.sin(turn) * 420}`
        rays += `M200 262L${at(angle)}L${at(next)}z`
      }
      // Rays and discs share the centre 200, 262. The discs go from big to small, since each
      // covers the middle of the one before. The ground starts at the same height and hides their
      // lower halves, and only then come the stripes.
      return (
        p.sky(a, b) +
        shape(sun, rays, 'opacity=".28"') +
        circle(200, 262, 104, c) +
        circle(200, 262, 82, b) +
        circle(200, 262, 60, sun) +
        shape(ground, 'M0 262H400V400H0z') +
        line(a, 4, 'M60 292H340M90 314H310M124 336H276M156 358H244', 'opacity=".7"')
      )
    },
  ),

  planet: scene(
    [
      ['#6a5acb', '#0c0d2a', '#2c2466', '#ff9e7a', '#8d4bb8', '#ffd9a1', '#eaf1ff'],
      ['#3b9fb5', '#06192b', '#12466a', '#8fe6cf', '#2a7fa8', '#f9f3c2', '#eaf9ff'],
    ],
    (p, [, top, low, light, dark, ring, thing]) =>
      p.sky(top, low) +
      p.stars(60, 380) +
      p.glow(190, 215, 180, light, 0.35) +
      line(ring, 9, 'M66 262C20 300 60 306 150 276', 'opacity=".85"') +
      circle(190, 215, 92, p.shade([light, dark], [1, 1])) +
      line(
        '#fff',
        7,
        'M112 188q60 16 150-6M102 224q80 20 176-6M122 262q60 10 130-8',
        'opacity=".16"',
      ) +
      line(ring, 9, 'M150 276C240 246 372 176 330 160C316 155 296 160 276 168') +
      shape(thing, 'M316 84l14-8 10 18-14 8zM296 98l18-10 6 11-18 10zM342 72l18-10 6 11-18 10z') +
      line(thing, 2, 'M334 104q-2 12-12 18', 'opacity=".8"'),
  ),

  eclipse: scene(
    [
      ['#8f93a3', '#1a1c20', '#2f3037', '#fff', '#0d0e11'],
      ['#5f7fc4', '#0a1330', '#23386f', '#dfeaff', '#070b1c'],
      ['#c98a5a', '#25130f', '#4d2a22', '#ffe3bd', '#120a08'],
    ],
    (p, [, top, low, light, dark]) => {
      // Moves the dark disc to the lower right, by less downwards than sideways. The light then
      // shows as a crescent at the upper left, about 7 wide for a shift of 4 and about 17 for 12.
      // Without a shift there would be an even ring of 2.
      const shift = p.number(4, 12)
      // The dark disc has to follow the light one, because the crescent is just what it leaves
      // uncovered.
      return (
        p.sky(top, low) +
        p.stars(18, 380) +
        p.glow(200, 200, 190, light, 0.55) +
        circle(200, 200, 108, light) +
        circle(200 + shift, 200 + shift * 0.7, 106, dark) +
        line(light, 1.5, 'M60 352q140 26 280 0M90 372q110 16 220 0', 'opacity=".25"')
      )
    },
  ),
}
