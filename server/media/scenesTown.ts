/** Towns and homes: houses, windows, streets and trains. */
import { circle, line, shape } from './paint'
import { scene } from './scene'

/**
 * Builds SVG markup for each picture by joining strings of shapes. A scene pairs a list of
 * palettes with a drawing function, which takes its colours by position, so the palettes within
 * one scene must keep the same length and order. Every drawing function skips the first colour and
 * starts with a sky that fills the background. SVG paints in document order, so the order of the
 * joined strings is the depth: what comes later covers what came before. The coordinates assume a
 * canvas of 400 by 400, and random values from `p` vary positions and sizes.
 */
export const scenesTown = {
  house: scene(
    [
      ['#e59a6a', '#1c3a5c', '#477a93', '#f0a777', '#3a4a5e', '#0b1420', '#0a0f18', '#ffd98a'],
      ['#a56fb8', '#251a4a', '#7a5799', '#f3a9a0', '#45346b', '#1a1233', '#100b22', '#ffe39a'],
    ],
    (p, [, top, middle, low, hill, land, wall, lamp]) => {
      // Drawn once and added to the x of every part of the house, so walls, window, chimney and
      // smoke move together. At 200 the roof spans 186 to 306, at 230 it spans 216 to 336.
      const x = p.number(200, 230)
      // The glow lies under the lit window and the bars on top of it. The last strip of land has
      // to follow the house: the walls reach down to 330, while that strip's curve passes at about
      // 323 in the middle, so it hides their flat lower edge.
      return (
        p.sky(top, middle, low, low) +
        p.stars(12, 140) +
        p.ridge(306, 14, hill) +
        p.ridge(326, 8, land) +
        shape(
          wall,
          `M${x - 14} 254L${x + 46} 214 ${x + 106} 254 ${x + 100} 262H${x + 92}V330H${x}V262H${x - 8}z`,
        ) +
        p.glow(x + 22, 288, 76, lamp, 0.75) +
        shape(lamp, `M${x + 12} 274h20v28h-20z`) +
        line(wall, 2, `M${x + 22} 274v28M${x + 12} 288h20`) +
        line(wall, 3, `M${x + 72} 226v-22`) +
        line('#fff', 5, `M${x + 72} 196q-12-14 2-28t2-30`, 'opacity=".12"') +
        shape(land, 'M0 326Q200 318 400 328V400H0z')
      )
    },
  ),

  roof: scene(
    [
      ['#d94b2b', '#2f86d3', '#56a4e0', '#ffe155', '#db4b2c', '#b6371f', '#f3e6d2', '#fff'],
      ['#2e8f86', '#ffb38a', '#ffd9a8', '#fff4d0', '#2f9a8f', '#1f726c', '#fdf3e2', '#fff8ee'],
      ['#7d6bd0', '#ff9aa2', '#ffc9b0', '#fff1c4', '#7663c4', '#5646a0', '#f6e9ff', '#fff6f0'],
    ],
    (p, [, top, low, sun, a, b, edge, cloud]) => {
      // How much higher the roof is at the right edge than at the left. The slope, ribs, edge and
      // shadow line all use this one value, which keeps them parallel.
      const tilt = p.number(40, 80)
      let ribs = ''
      // Ribs are 22 wide and start every 44, so the base colour shows in equal gaps between them.
      // The tenth starts at 396 and runs past the canvas, where it does no harm.
      for (let x = 0; x < 400; x += 44) {
        // Height of the slope at `x`, by linear interpolation from 232 down to 232 - tilt. With a
        // tilt of 40, x = 220 gives 232 - 0.55 * 40 = 210, and the rib's right corner lies 2.2
        // higher, at 207.8.
        const y = 232 - (x / 400) * tilt
        ribs += `M${x} ${y}L${x + 22} ${y - (22 / 400) * tilt}V400H${x}z`
      }
      // The edge runs from -8 to 408 so that its ends stay out of sight. That is 416 units, 1.04
      // times the canvas, hence the factor on the tilt: without it the edge would be flatter than
      // the roof.
      return (
        p.sky(top, low) +
        circle(292, 108, 56, sun) +
        shape(cloud, 'M0 136q22-24 52-10q20-38 66-26q30-14 46 12q24 4 28 24z') +
        shape(a, `M0 232L400 ${232 - tilt}V400H0z`) +
        shape(b, ribs) +
        line(edge, 14, `M-8 ${226}L408 ${226 - tilt * 1.04}`) +
        line('#000', 2, `M0 ${240}L400 ${240 - tilt}`, 'opacity=".2"')
      )
    },
  ),

  window: scene(
    [
      ['#e0a458', '#23304f', '#2c3b60', '#ffd07a', '#f7ead0', '#3d7a5a', '#c7603f', '#12192c'],
      ['#7fb6c9', '#f1d9c9', '#ecc9b8', '#9fd4e6', '#fffaf2', '#4d8a57', '#d9694a', '#c89b86'],
      ['#c66a7c', '#3b1f3e', '#50294f', '#ff9f8d', '#fbe7dc', '#5b8c6e', '#e7b34f', '#241126'],
    ],
    (p, [, wall, wall2, glass, frame, plant, pot, shade]) =>
      p.sky(wall2, wall) +
      p.glow(200, 186, 230, glass, 0.35) +
      shape(frame, 'M98 70H302V300H98z') +
      shape(
        p.shade([glass, wall2], [1, 1]),
        'M110 82H194V180H110zM206 82H290V180H206zM110 192H194V288H110zM206 192H290V288H206z',
      ) +
      circle(250, 124, 18, frame, 'opacity=".9"') +
      shape('#fff', 'M110 150l60-68h22l-82 94zM206 258l62-66h20l-82 90z', 'opacity=".16"') +
      shape(frame, 'M80 298H320V316H80z') +
      shape(shade, 'M90 316H310V324H90z', 'opacity=".5"') +
      shape(pot, 'M128 258h46l-6 40h-34z') +
      line(plant, 5, 'M151 258V206M151 240q-22-4-28-26M151 230q20-6 26-26M151 216q-14-6-16-24') +
      shape(
        plant,
        'M123 216q-18-14-8-32q18 8 8 32zM177 206q0-22 18-28q8 20-18 28zM151 208q-14-20 0-38q14 18 0 38z',
      ) +
      shape(shade, 'M0 372H400V400H0z', 'opacity=".4"'),
  ),

  lanterns: scene(
    [
      ['#b3272d', '#3a0f18', '#85221f', '#ff7a3a', '#ffd58f', '#4a1210', '#f0a84a'],
      ['#d08a2e', '#101a3a', '#2a3d72', '#ffb13d', '#fff0b5', '#1b1330', '#7fb4e8'],
    ],
    (p, [, top, low, skin, light, cap, dots]) => {
      // `x` and `y` are the centre of the body, and nearly all other measures are multiples of
      // `size`, so a lantern scales as a whole. Its cord begins 2 sizes above the centre and its
      // tassel ends 2 sizes below: for y = 150 and size 54, from 42 to 258. The three ellipses
      // share one height and get narrower, which makes the body look round. The caps come after
      // them to cover their tips.
      const lantern = (x: number, y: number, size: number) =>
        line(cap, 3, `M${x} ${y - size * 2}V${y - size}`) +
        p.glow(x, y, size * 1.9, skin, 0.5) +
        `<ellipse cx="${x}" cy="${y}" rx="${size}" ry="${size * 1.06}" fill="${skin}"/>` +
        `<ellipse cx="${x}" cy="${y}" rx="${size * 0.62}" ry="${size * 1.06}" fill="${light}" opacity=".45"/>` +
        `<ellipse cx="${x}" cy="${y}" rx="${size * 0.24}" ry="${size * 1.06}" fill="${light}"/>` +
        shape(
          cap,
          `M${x - size * 0.44} ${y - size * 1.16}h${size * 0.88}v${size * 0.18}h${-size * 0.88}zM${x - size * 0.44} ${y + size}h${size * 0.88}v${size * 0.18}h${-size * 0.88}z`,
        ) +
        line(skin, 4, `M${x} ${y + size * 1.2}v${size * 0.8}`)
      // `Array.from` calls the function for each element, so every light gets its own place and
      // radius. Filling an array with one finished glow would stack twelve copies on the same
      // spot.
      const lights = Array.from({ length: 12 }, () =>
        p.glow(p.number(0, 400), p.number(0, 400), p.number(14, 40), dots, 0.55),
      )
      // The blurred lights go behind the lanterns. The ranges keep the lanterns apart: the large
      // one reaches at most x = 204 and the middle one starts at 227 or later, while the small
      // one's cord begins at y = 278, below the large one's tassel.
      return (
        p.sky(top, low) +
        lights.join('') +
        lantern(p.number(110, 150), 150, 54) +
        lantern(p.number(265, 300), p.number(235, 265), 38) +
        lantern(p.number(60, 90), 330, 26)
      )
    },
  ),

  umbrella: scene(
    [
      ['#1f5b57', '#20605a', '#103438', '#f6c632', '#c99a14', '#fdf8e8', '#dff2ee'],
      ['#5a6bb0', '#33417f', '#171f45', '#ef5f4c', '#b83a2e', '#fff6ef', '#c9d5ff'],
      ['#a4627a', '#7c4a66', '#37203a', '#7fd6c2', '#48a592', '#fffdf5', '#ffd9e2'],
    ],
    (p, [, top, low, cloth, seam, stick, rain]) => {
      let drops = ''
      // All drops are collected into one path. Its opacity then applies to the rain as a whole, so
      // crossing drops don't look denser, and the markup holds a single element instead of
      // seventy.
      for (let drop = 0; drop < 70; drop++) {
        // Used for both directions of the stroke, so long and short drops fall at the same slant:
        // a length of 20 moves 8.4 to the left and 20 down.
        const length = p.number(10, 34)
        // Starts reach beyond the top and right edges because the drops run down and to the left.
        // Otherwise those two edges would look emptier.
        drops += `M${p.number(0, 410)} ${p.number(-10, 390)}l${-length * 0.42} ${length}`
      }
      // The cloth follows the rain and the stick, so it hides the drops behind it and the upper
      // end of the shaft at 246. The tip above 146 stays visible.
      return (
        p.sky(top, low) +
        line(rain, 1.8, drops, 'opacity=".5"') +
        line(stick, 8, 'M200 138v-10M200 246V344Q200 372 222 370Q242 366 240 346') +
        shape(
          p.shade([cloth, cloth, seam], [1, 0.5]),
          'M92 254C96 182 144 146 200 146S304 182 308 254q-10-14-26-10q-14 12-28 0q-14-10-27 4q-14 12-27 0q-14 12-28 0q-14-12-27-2q-15 8-28-2q-15-6-25 10z',
        ) +
        line(seam, 3, 'M200 146C168 172 160 210 164 248M200 146C232 172 240 210 236 248')
      )
    },
  ),

  city: scene(
    [
      ['#3a3f95', '#0b1036', '#2b2f84', '#0c1740', '#15265f', '#ffdf8e', '#8fc3f2', '#fff1cf'],
      ['#c2497f', '#1d0d33', '#7b2a6b', '#1a0f33', '#34194f', '#ffb37a', '#ff86b8', '#ffe6d0'],
      ['#2c8c93', '#051f2e', '#0f5560', '#06202c', '#0d3946', '#ffe6a1', '#79e0cf', '#f4fff3'],
    ],
    (p, [, top, low, near, far, lit, cool, moon]) => {
      // The underscore only keeps this path apart from the colour `far`.
      let far_ = ''
      let houses = ''
      // Panes are gathered by colour while the houses are laid out, so that each colour becomes
      // one path, drawn after all houses.
      const windows = { warm: '', cool: '' }
      // Blocks 44 wide at every 46 units leave narrow slits of sky. Nine of them, from -10 to 402,
      // cover the full width.
      for (let x = -10; x < 400; x += 46) far_ += `M${x} 400V${p.number(150, 240)}h44V400z`
      // The step is missing from the header because each house has its own width: `x` moves on at
      // the end of the body.
      for (let x = 0; x < 400;) {
        // Whole columns of 16 plus 8 for the margins: 72, 88 or 104, which hold 3, 4 or 5 columns
        // of windows. The wall itself is drawn 4 narrower, as a gap to the next house.
        const width = 16 * Math.round(p.number(4, 6)) + 8
        const roof = p.number(110, 270)
        houses += `M${x} 400V${roof}h${width - 4}V400z`
        // Rows start 16 below the roof, so taller houses get more of them. A roof at 270 gives six
        // rows, from 286 to 386.
        for (let y = roof + 16; y < 396; y += 20) {
          for (let column = x + 10; column + 10 < x + width - 6; column += 16) {
            // One value decides both whether a window is lit and in which colour, so it must be
            // drawn once per window. Below 0.36 is warm, from there to 0.5 is cool, and the rest
            // stay dark without a pane: 0.2 is warm, 0.42 cool, 0.7 dark.
            const light = p.random()
            if (light < 0.5) windows[light < 0.36 ? 'warm' : 'cool'] += `M${column} ${y}h8v11h-8z`
          }
        }
        // Must come after the windows, which are still placed from the old `x`. The width is
        // always positive, so the loop ends.
        x += width
      }
      return (
        p.sky(top, low) +
        p.stars(20, 110) +
        p.inTheDark(
          p.glow(300, 76, 80, moon, 0.4) +
            shape(moon, 'M304 42a36 36 0 1 0 34 50a30 30 0 0 1-34-50z'),
        ) +
        shape(far, far_, 'opacity=".8"') +
        shape(near, houses) +
        shape(lit, windows.warm, 'opacity=".85"') +
        shape(cool, windows.cool, 'opacity=".75"')
      )
    },
  ),

  train: scene(
    [
      ['#f0b429', '#16263f', '#2c4b70', '#f3b52c', '#fbf2dc', '#b03a2e', '#0c1626', '#ffe9b0'],
      ['#d65a4a', '#f3d9c2', '#e8b9a0', '#d4553f', '#fff8ec', '#3c5a73', '#7a4a3f', '#8fc7d6'],
      ['#4fa58c', '#2b2150', '#57418b', '#4db395', '#f6f0ff', '#e7a23c', '#171030', '#fff0c0'],
      ['#5b8fd1', '#e6eef5', '#bcd3e6', '#4a82c9', '#ffffff', '#e4663f', '#5f7387', '#ffe3a3'],
    ],
    (p, [, top, low, body, cream, stripe, ground, lit]) => {
      // Moves the carriage with its panes, wheels, glow and the bracket on its roof. The wires,
      // ridge, ground and rail stay put. The nose lies at shift + 36, so between -4 and 46.
      const shift = p.number(-40, 10)
      // Panes are 48 wide with gaps of 16. Their height, 178 to 230, lies within the cream band
      // from 164 to 246.
      const panes = [0, 1, 2, 3, 4].map((pane) => `M${shift + 66 + pane * 64} 178h48v52h-48z`)
      // The two dark figures stand on the lower edge of the first and third pane, so their offsets
      // have to change along with the panes. The wheels come after the ground, which begins at 310
      // and would otherwise cover most of them.
      return (
        p.sky(top, low) +
        circle(p.number(250, 340), 84, 30, cream, 'opacity=".9"') +
        p.ridge(190, 22, ground) +
        line(ground, 3, 'M0 104H400M0 118H400') +
        line(
          ground,
          4,
          `M${shift + 200} 142L${shift + 176} 104M${shift + 200} 142L${shift + 224} 104`,
        ) +
        p.glow(shift + 200, 214, 210, lit, 0.3) +
        shape(
          body,
          `M${shift + 60} 142H${shift + 400}V310H${shift + 36}V180Q${shift + 38} 146 ${shift + 60} 142z`,
        ) +
        shape(cream, `M${shift + 36} 164H${shift + 400}V246H${shift + 36}z`) +
        shape(lit, panes.join('')) +
        shape(
          '#000',
          `M${shift + 78} 230q0-22 12-22t12 22zM${shift + 206} 230q0-24 13-24t13 24z`,
          'opacity=".45"',
        ) +
        shape(stripe, `M${shift + 36} 262H${shift + 400}v10H${shift + 36}z`) +
        circle(shift + 52, 290, 9, lit) +
        shape(ground, 'M0 310H400V400H0z') +
        circle(shift + 110, 314, 20, '#0008') +
        circle(shift + 160, 314, 20, '#0008') +
        circle(shift + 300, 314, 20, '#0008') +
        line(cream, 4, 'M0 340H400', 'opacity=".5"') +
        line(
          cream,
          3,
          'M20 340v18M80 340v18M140 340v18M200 340v18M260 340v18M320 340v18M380 340v18',
          'opacity=".3"',
        )
      )
    },
  ),

  candle: scene(
    [
      ['#e58fa0', '#f6c9c6', '#eea5a9', '#fff5ec', '#d8576b', '#8d2f4c', '#ffc648', '#fffbe6'],
      ['#c98f3d', '#17152e', '#322a55', '#f3e6d4', '#c96a4a', '#0d0b1e', '#ffb84a', '#fff6d6'],
    ],
    (p, [, top, low, cream, icing, plate, flame, core]) => {
      const candles = [140, 200, 260].map((x, index) => {
        const height = p.number(50, 76)
        // The top is derived from a fixed foot at 206, so candles differ in height but stand
        // level. A height of 60 puts the top at 146 and the flame between 106 and 144.
        const y = 206 - height
        return (
          shape(index % 2 ? icing : cream, `M${x - 7} ${y}h14v${height}h-14z`) +
          p.glow(x, y - 18, 62, flame, 0.5) +
          shape(flame, `M${x} ${y - 40}q18 24 0 38q-18-14 0-38z`) +
          shape(core, `M${x} ${y - 24}q8 12 0 20q-8-8 0-20z`)
        )
      })
      // Candles go first: the icing begins at 190 and covers their lowest 16 units, so they look
      // stuck into the cake.
      return (
        p.sky(top, low) +
        candles.join('') +
        shape(cream, 'M96 204H304V324H96z') +
        shape(
          icing,
          'M88 204Q88 190 104 190H296Q312 190 312 204V236q-12 26-26 0q-14-18-28 4q-14 34-30 2q-14-22-28 0q-16 26-30-2q-14-22-28 0q-16 22-28-2q-14-14-26 4z',
        ) +
        shape(plate, 'M56 322H344Q336 344 300 344H100Q64 344 56 322z') +
        line('#fff', 4, 'M120 262V300M150 276V304', 'opacity=".35"')
      )
    },
  ),

  cup: scene(
    [
      ['#b9774a', '#f1dcc3', '#e2bd98', '#fffaf0', '#6b3d24', '#c9483a', '#a8754f'],
      ['#3f7f79', '#d5ebe0', '#a6d3c6', '#fffdf5', '#5a3422', '#e08a3a', '#5c9c92'],
      ['#8b6fb3', '#2b2144', '#4a3a72', '#f5ecff', '#472a2a', '#f0b45a', '#1a132c'],
    ],
    (p, [, top, low, china, coffee, mark, table]) =>
      p.sky(top, low) +
      shape(table, 'M0 296H400V400H0z') +
      `<ellipse cx="200" cy="322" rx="140" ry="22" fill="#000" opacity=".16"/>` +
      `<ellipse cx="194" cy="312" rx="132" ry="20" fill="${china}"/>` +
      line(china, 15, 'M282 212q46-6 42 30t-62 36') +
      shape(
        p.shade([china, china, '#d8cfc4'], [1, 0]),
        'M102 180H286Q288 268 246 306H142Q100 268 102 180z',
      ) +
      `<ellipse cx="194" cy="180" rx="92" ry="18" fill="${china}"/>` +
      `<ellipse cx="194" cy="182" rx="80" ry="13" fill="${coffee}"/>` +
      shape(mark, 'M104 222H285Q284 234 281 246H107Q104 234 104 222z') +
      line(
        china,
        7,
        `M${p.number(150, 170)} 150q-20-22 0-44t0-44M${p.number(212, 232)} 144q-18-20 0-40t0-40`,
        'opacity=".6"',
      ),
  ),

  tent: scene(
    [
      ['#e8833a', '#0b1530', '#1d3a5f', '#f08a3c', '#ffd27a', '#07101f', '#12283d', '#fff'],
      ['#4ea69a', '#1a0f33', '#48306b', '#52b7a6', '#eaffd0', '#100823', '#2a1a47', '#fff0fb'],
    ],
    (p, [, top, low, cloth, lit, ground, trees, star]) =>
      p.sky(top, low) +
      p.stars(70, 250, star) +
      p.inTheDark(
        line(star, 1.4, 'M80 70L124 92 168 80 200 116 248 110 262 74 226 60', 'opacity=".5"') +
          circle(80, 70, 3.4, star) +
          circle(124, 92, 3, star) +
          circle(168, 80, 3.4, star) +
          circle(200, 116, 4, star) +
          circle(248, 110, 3, star) +
          circle(262, 74, 3.6, star) +
          circle(226, 60, 3, star),
      ) +
      [...Array(13)]
        .map((_, index) => {
          // The spread turns the empty slots of `Array(13)` into real elements, as `map` would
          // skip them. Trees stand 33 apart, from 0 to 396, and the shift of up to 8 breaks the
          // regular spacing.
          const x = index * 33 + p.number(-8, 8)
          const h = p.number(50, 110)
          // Draws from the tip to the right foot, then back along the base. The width follows the
          // height: h = 100 gives a tip at 220 and a base 48 wide. All feet are at 320, where the
          // ground drawn next hides them.
          return shape(trees, `M${x} ${320 - h}l${h * 0.24} ${h}h${-h * 0.48}z`)
        })
        .join('') +
      shape(ground, 'M0 312Q200 300 400 314V400H0z') +
      p.glow(200, 292, 130, cloth, 0.5) +
      shape(p.shade([cloth, lit], [0, 1]), 'M200 206L294 334H106z') +
      shape(ground, 'M200 236L226 334H174z', 'opacity=".75"') +
      line(ground, 3, 'M200 206L306 344M200 206L94 344'),
  ),

  snow: scene(
    [
      ['#6f86a8', '#1b2638', '#3f5675', '#e9eef6', '#ffdf9c', '#131b29', '#b9c7da'],
      ['#8a7fb5', '#241f3d', '#5a4f85', '#f0ecfa', '#ffc993', '#17132b', '#c2b8e2'],
    ],
    (p, [, top, low, snow, lamp, iron, ground]) => {
      let flakes = ''
      // Each flake is a line of zero length. SVG paints such a line as a dot only with round or
      // square caps, so the snow depends on the cap that `line` sets.
      for (let flake = 0; flake < 90; flake++)
        flakes += `M${p.number(0, 400)} ${p.number(0, 390)}h0`
      // The cone of light fades to nothing and lies under the ground, while the post comes after
      // it and so stands in the snow. Flakes come last, to fall in front of everything.
      return (
        p.sky(top, low) +
        shape(
          p.shade([
            [lamp, 0.65],
            [lamp, 0],
          ]),
          'M138 138H170L250 340H58z',
        ) +
        p.glow(154, 122, 84, lamp, 0.8) +
        shape(p.shade([snow, ground]), 'M0 326Q110 306 220 324T400 316V400H0z') +
        line(iron, 7, 'M154 148V334') +
        shape(iron, 'M132 96H176L168 146H140z') +
        shape(lamp, 'M140 104H168L162 140H146z') +
        shape(snow, 'M126 96Q154 74 182 96z') +
        shape(iron, 'M252 280h92v8h-92zM262 288h8v44h-8zM326 288h8v44h-8zM252 254h92v8h-92z') +
        shape(snow, 'M250 276Q298 264 346 276v6H250zM250 252Q298 242 346 252v5H250z') +
        line(snow, 4, flakes, 'opacity=".8"')
      )
    },
  ),

  stairs: scene(
    [
      ['#e5734f', '#f8d7b5', '#f3b48f', '#e0704c', '#b84b35', '#7d2c2c', '#2f7f86', '#fff8ea'],
      ['#4b70b5', '#dfe9f3', '#b4cbe4', '#4d74ba', '#34549a', '#21376f', '#ef9c4b', '#ffffff'],
    ],
    (p, [, top, low, a, b, c, door, sun]) => {
      let steps = ''
      let sides = ''
      for (let step = 0; step < 8; step++) {
        // Each step starts 34 further right and 28 higher, and all end at 360, where the wall
        // begins. The last one is at y = 360 - 7 * 28 = 164, exactly the foot of the door, so a
        // change to the count or the rise must move the door too.
        const x = 40 + step * 34
        const y = 360 - step * 28
        // The tread of 10 and the side of 18 add up to the rise of 28, so the bands meet without
        // gaps: the second step fills 332 to 360, where the first begins.
        steps += `M${x} ${y}h${360 - x}v10H${x}z`
        sides += `M${x} ${y + 10}h${360 - x}v18H${x}z`
      }
      return (
        p.sky(top, low) +
        circle(110, 110, p.number(38, 50), sun) +
        shape(b, sides) +
        shape(a, steps) +
        shape(c, 'M360 60H400V400H360z') +
        shape(door, 'M306 164V96Q306 64 332 64T358 96V164z') +
        circle(316, 122, 3.6, sun) +
        shape('#000', 'M0 388H400V400H0z', 'opacity=".2"')
      )
    },
  ),

  arches: scene(
    [
      ['#3f74b8', '#0c1738', '#23407c', '#2c5aa0', '#17336a', '#ffd98c', '#e8f1ff', '#c98b3f'],
      ['#c77b4a', '#2a1230', '#6d2f4f', '#c66f4b', '#7d3540', '#ffe2a0', '#fff3e2', '#3f8f8a'],
    ],
    (p, [, top, low, wall, shade, lamp, moon, tile]) =>
      p.sky(top, low) +
      p.stars(46, 200) +
      p.inTheDark(shape(moon, 'M206 48a44 44 0 1 0 44 58a38 38 0 0 1-44-58z')) +
      shape(
        shade,
        'M0 400V214H60V186Q90 150 120 186V214H290V190Q312 160 334 190V214H400V400z',
        'opacity=".9"',
      ) +
      shape(
        wall,
        'M0 250H400V400H338V322Q338 282 306 268Q274 282 274 322V400H232V322Q232 282 200 268Q168 282 168 322V400H126V322Q126 282 94 268Q62 282 62 322V400H0z',
      ) +
      p.glow(94, 330, 56, lamp, 0.55) +
      p.glow(306, 330, 56, lamp, 0.55) +
      p.glow(200, 330, 56, lamp, 0.55) +
      line(lamp, 2, 'M94 268V312M200 268V312M306 268V312') +
      shape(lamp, 'M86 312h16l-4 20h-8zM192 312h16l-4 20h-8zM298 312h16l-4 20h-8z') +
      line(
        tile,
        5,
        'M4 240l12-10 12 10 12-10 12 10 12-10 12 10 12-10 12 10 12-10 12 10 12-10 12 10 12-10 12 10 12-10 12 10 12-10 12 10 12-10 12 10 12-10 12 10 12-10 12 10 12-10 12 10 12-10 12 10 12-10 12 10 12-10 12 10',
      ),
  ),
}
