/** Things and creatures, close up. */
import { circle, line, mirrored, shape, turned } from './paint'
import { scene } from './scene'

/**
 * Draws an upright leaf with its stalk end at x, y and its tip length above that. Callers lean it
 * with turned. width sets the curve's control points, not the real size: the leaf bulges by about
 * 0.9 of it to each side, so a width of 70 gives a leaf some 126 wide.
 */
const leafShape = (
  x: number,
  y: number,
  length: number,
  width: number,
  fill: string,
  vein: string,
) => {
  // The middle vein ends at 86 percent of the length, so it doesn't reach the tip.
  let veins = `M${x} ${y}V${y - length * 0.86}`
  // Four pairs of side veins, at 0.2, 0.36, 0.52 and 0.68 of the length. The next step would be
  // 0.84, which is over the limit.
  for (let at = 0.2; at < 0.75; at += 0.16) {
    // The veins get shorter towards the tip, as the leaf narrows there. With a width of 70 the
    // lowest pair reaches about 37 to each side and the highest about 23.
    const reach = width * 0.62 * (1 - at * 0.7)
    // Moves back to the middle vein before the second stroke, because the first one ends out at
    // the side. The negative y makes both point upwards.
    veins += `M${x} ${y - length * at}l${-reach} ${-reach * 0.8}M${x} ${y - length * at}l${reach} ${-reach * 0.8}`
  }
  // The outline goes up the left side to the tip and down the right side with mirrored control
  // points, so both halves are equal. The veins come second, or the fill would hide them.
  return (
    shape(
      fill,
      `M${x} ${y}C${x - width * 1.4} ${y - length * 0.36} ${x - width} ${y - length * 0.8} ${x} ${y - length}C${x + width} ${y - length * 0.8} ${x + width * 1.4} ${y - length * 0.36} ${x} ${y}z`,
    ) + line(vein, 4, veins, 'opacity=".6"')
  )
}

/**
 * A colour's place in its scheme decides what it paints. In fruit, for example, the fourth colour
 * is the peel in all three schemes. The check in scene covers how many colours there are, not
 * their order, so two swapped colours in one scheme compile and show up only in the picture. A new
 * colour has to go into the same place in each scheme of the motif and in the parameter list of
 * its drawing.
 */
export const scenesThings = {
  leaves: scene(
    [
      ['#4f9a52', '#f3e27a', '#9fce6a', '#2f8f4e', '#1f6640', '#7fc060', '#e8584a', '#bfe8a0'],
      ['#2f8f97', '#fbd9c4', '#8fd0c0', '#1f7f86', '#155560', '#5bb8a2', '#f0a03c', '#c8f2e2'],
    ],
    (p, [, top, low, a, b, c, mark, vein]) =>
      p.sky(top, low) +
      turned(-28, 40, 420, leafShape(30, 420, 260, 62, b, vein)) +
      turned(28, 360, 420, leafShape(370, 420, 260, 62, b, vein)) +
      leafShape(200, 420, p.number(270, 310), 70, a, vein) +
      turned(-17, 150, 420, leafShape(160, 420, 170, 42, c, vein)) +
      turned(19, 250, 420, leafShape(244, 420, 160, 38, mark, vein)),
  ),

  leaf: scene(
    [
      ['#c9682f', '#f2e3c8', '#e6c390', '#cf6a2c', '#8f3d1f', '#7a4a2a', '#5b2f1c', '#fff6df'],
      ['#b23a48', '#d5e3e6', '#a9c4cc', '#b8404a', '#d99a2b', '#6e4a34', '#4a2e22', '#fff1e0'],
    ],
    (p, [, top, low, a, b, nut, dark, light]) =>
      p.sky(top, low) +
      turned(-32, 190, 250, leafShape(190, 330, 240, 76, a, light)) +
      turned(38, 250, 290, leafShape(268, 340, 150, 46, b, light)) +
      `<ellipse cx="132" cy="326" rx="58" ry="14" fill="#000" opacity=".18"/>` +
      shape(p.shade([nut, dark], [1, 1]), 'M78 288q6-44 54-42t54 46q-4 36-56 36T78 288z') +
      shape(light, 'M92 304q40 22 80 0q-12 24-42 24t-38-24z', 'opacity=".75"') +
      line(light, 5, 'M104 272q8-12 22-13', 'opacity=".7"'),
  ),

  fruit: scene(
    [
      ['#f08a2c', '#f4b9b4', '#f2aaa6', '#f07d1d', '#ffe3b0', '#ff9c33', '#2e8a55', '#d98a88'],
      ['#d4476a', '#f6e3a6', '#f1d384', '#c93a5f', '#ffe0e2', '#e96683', '#3d8f5c', '#d7b566'],
      ['#9dbf3b', '#bfe4e0', '#a4d6d3', '#7fa82c', '#f6ffd8', '#b7d84f', '#2f7a56', '#82b8b6'],
    ],
    (p, [, top, low, peel, pith, flesh, leaf, shadow]) => {
      // One tilt for all the walls between the cells. It turns them together, so they stay evenly
      // spaced.
      const tilt = p.number(-20, 20)
      // Gathers the ten walls in one path, which is drawn in the colour of the pith.
      let cells = ''
      // Ten walls, 36 degrees apart, each a line from the centre outwards.
      for (let cell = 0; cell < 10; cell++) {
        const angle = (cell / 10) * Math.PI * 2 + tilt
        // The walls are 98 long and the flesh has a radius of 102, so they end just before the
        // ring of pith, which goes on to 114.
        cells += `M200 200L${200 + Math.cos(angle) * 98} ${200 + Math.sin(angle) * 98}`
      }
      // The discs lie on each other from big to small, and the part of each that stays visible
      // makes a ring: 12 of peel, then 12 of pith, then the flesh. The shadow comes first, moved
      // by 26 and 32 to the lower right. The small disc at the end covers the point where the
      // walls meet.
      return (
        p.sky(top, low) +
        circle(226, 232, 126, shadow) +
        circle(200, 200, 126, peel) +
        circle(200, 200, 114, pith) +
        circle(200, 200, 102, flesh) +
        line(pith, 7, cells) +
        circle(200, 200, 11, pith) +
        shape(leaf, 'M262 74Q294 28 354 44Q330 92 262 74z') +
        line(pith, 2, 'M268 72q36-8 74-24', 'opacity=".5"')
      )
    },
  ),

  thread: scene(
    [
      ['#d6382f', '#eef2f6', '#b9c7d3', '#f7fafc', '#90a5b7', '#d93630'],
      ['#3f6ed1', '#fbeede', '#e9c9a8', '#fff9f0', '#cf9f78', '#2f62cf'],
    ],
    (p, [, top, low, a, b, thread]) =>
      p.sky(top, low) +
      circle(p.number(130, 170), 176, 92, a, 'opacity=".9"') +
      circle(p.number(240, 270), 246, 76, b, 'opacity=".85"') +
      line(
        '#000',
        7,
        'M-10 296C80 190 110 148 150 168S168 310 196 304 250 150 300 158 330 220 410 206',
        'opacity=".1"',
      ) +
      line(
        thread,
        7,
        'M-10 290C80 184 110 142 150 162S168 304 196 298 250 144 300 152 330 214 410 200',
      ),
  ),

  balloon: scene(
    [
      ['#f0c53b', '#bfe5f2', '#f8f1d8', '#f2c230', '#e4593f', '#8a5a34', '#fff', '#7fb26a'],
      ['#7b6fd0', '#ffd8c6', '#fff0da', '#7468cc', '#f58f7c', '#5c3f63', '#fff', '#c98fa8'],
    ],
    (p, [, top, low, a, b, basket, cloud, land]) => {
      // The balloon, the ropes and the basket are all placed relative to this x, so they move as
      // one, while clouds and land stay put. The control points go 120 to each side, from 55 at
      // the least to 345 at the most, so the balloon always fits on the canvas.
      const x = p.number(175, 225)
      // Three shapes of falling width, in the colours a, b, a, lie on each other and make the
      // stripes. At the bottom the widest ends 26 from the middle, which is where the outer ropes
      // start. They run in to 15, so they meet the basket, whose rim reaches 18 to each side.
      return (
        p.sky(top, low) +
        shape(
          cloud,
          'M20 130q20-26 50-12q22-30 56-10q34-4 36 22zM262 214q18-22 44-10q20-24 48-8q30 0 32 18z',
          'opacity=".85"',
        ) +
        shape(
          a,
          `M${x} 60C${x - 110} 60 ${x - 120} 190 ${x - 26} 264H${x + 26}C${x + 120} 190 ${x + 110} 60 ${x} 60z`,
        ) +
        shape(
          b,
          `M${x} 60C${x - 62} 70 ${x - 66} 190 ${x - 15} 264H${x + 15}C${x + 66} 190 ${x + 62} 70 ${x} 60z`,
        ) +
        shape(
          a,
          `M${x} 60C${x - 24} 80 ${x - 24} 190 ${x - 5} 264H${x + 5}C${x + 24} 190 ${x + 24} 80 ${x} 60z`,
        ) +
        line(basket, 2.4, `M${x - 26} 264L${x - 15} 298M${x + 26} 264L${x + 15} 298M${x} 264V298`) +
        shape(basket, `M${x - 18} 298h36l-4 26h-28z`) +
        p.ridge(356, 12, land)
      )
    },
  ),

  kite: scene(
    [
      ['#e0713f', '#16204a', '#4b3f80', '#f07f3f', '#ffd061', '#fff3cf', '#0d1431'],
      ['#3b9bbf', '#fdebc8', '#f6c89c', '#3797bd', '#f0604d', '#fff8e8', '#a8674a'],
    ],
    (p, [, top, low, a, b, moon, roofs]) => {
      // The kite, its string and the bows of the tail hang on this x, while the moon is fixed. The
      // right corner of the kite comes to 236 at the most and the moon starts at 242, so they
      // don't overlap.
      const x = p.number(130, 180)
      // The two sail shapes and the spars are turned as one group, so they keep fitting together.
      // The string and the bows are outside that group and only follow x. The roofs come last and
      // cover the bottom edge.
      return (
        p.sky(top, low) +
        p.stars(26, 220) +
        p.glow(292, 112, 110, moon, 0.5) +
        circle(292, 112, 50, moon) +
        line(moon, 2, `M${x} 250C${x + 10} 300 ${x + 90} 310 ${x + 120} 372`, 'opacity=".7"') +
        turned(
          18,
          x,
          180,
          shape(a, `M${x} 100L${x + 56} 172 ${x} 262 ${x - 56} 172z`) +
            shape(b, `M${x} 100L${x + 56} 172H${x}zM${x} 262L${x - 56} 172H${x}z`) +
            line(roofs, 2, `M${x} 100V262M${x - 56} 172H${x + 56}`),
        ) +
        shape(b, `M${x - 26} 262l16-8-2 18zM${x - 8} 292l16-4-6 16zM${x + 24} 312l16 2-10 13z`) +
        shape(roofs, 'M0 352h60v-18h48v18h70v-26h54v26h60v-14h50v14h58v48H0z')
      )
    },
  ),

  plane: scene(
    [
      ['#3f8f6b', '#2f7f63', '#1f5a4c', '#fffdf4', '#d5dfd6', '#f6c445'],
      ['#e07a55', '#f9d9b8', '#f1ad86', '#ffffff', '#e3d6cc', '#3f6fb0'],
      ['#5a6fc7', '#232a5e', '#4b4f9d', '#fdfbff', '#c9c9ea', '#ffb36b'],
    ],
    (p, [, top, low, paper, fold, mark]) =>
      p.sky(top, low) +
      line(
        paper,
        3,
        'M-10 344C70 350 96 300 70 276S20 300 62 322 156 300 182 262',
        'opacity=".7" stroke-dasharray="3 11"',
      ) +
      shape('#000', 'M150 286L330 206 236 330z', 'opacity=".12"') +
      shape(paper, 'M112 196L346 84 214 262z') +
      shape(fold, 'M346 84L178 232 186 296z') +
      shape(paper, 'M346 84L178 232 112 196z') +
      shape(mark, 'M346 84L214 262 186 296 200 244z', 'opacity=".85"') +
      Array.from({ length: 4 }, () =>
        circle(p.number(20, 380), p.number(30, 370), p.number(3, 7), mark, 'opacity=".6"'),
      ).join(''),
  ),

  cat: scene(
    [
      ['#e8a13a', '#f6cf62', '#f0ae3e', '#2a2230', '#fff6dc', '#d2503f'],
      ['#6a8fb5', '#a9c4d8', '#5f83a8', '#1d2433', '#fff3c9', '#f0a24a'],
      ['#b86f9a', '#f3c3cc', '#d98aa8', '#3a1f3c', '#fff3e0', '#4fa39b'],
    ],
    (p, [, top, low, fur, eye, mark]) => {
      // Both pupils move by the same amount, so the cat doesn't squint. A pupil reaches 5 to each
      // side and moves by 5 at the most, which keeps it well inside the eye with its 19.
      const look = p.number(-5, 5)
      // The tail comes before the body, which covers the place where it starts. Pupils go on the
      // eyes, and then two lids in the colour of the fur cover the upper edge of both, which gives
      // the cat its calm look. The collar and its bell are drawn over the chest at the end.
      return (
        p.sky(top, low) +
        circle(200, 196, 150, eye, 'opacity=".25"') +
        line(fur, 26, 'M282 372C366 372 372 288 330 268') +
        shape(
          fur,
          'M98 400C92 300 120 262 132 236C112 196 112 150 118 96L164 132Q200 122 236 132L282 96C288 150 288 196 268 236C284 262 312 300 302 400z',
        ) +
        `<ellipse cx="162" cy="186" rx="19" ry="17" fill="${eye}"/><ellipse cx="238" cy="186" rx="19" ry="17" fill="${eye}"/>` +
        `<ellipse cx="${162 + look}" cy="187" rx="5" ry="13" fill="${fur}"/><ellipse cx="${238 + look}" cy="187" rx="5" ry="13" fill="${fur}"/>` +
        shape(fur, 'M140 164h44v14q-22-8-44 2zM216 164h44v16q-22-10-44-2z') +
        shape(mark, 'M192 212h16l-8 9z') +
        line(
          eye,
          2.4,
          'M200 221v8q-10 10-20 4M200 229q10 10 20 4M150 216l-44-6M150 224l-42 6M250 216l44-6M250 224l42 6',
          'opacity=".75"',
        ) +
        shape(mark, 'M136 250Q200 282 264 250L268 266Q200 300 132 266z') +
        circle(200, 288, 9, eye)
      )
    },
  ),

  fish: scene(
    [
      ['#e2558f', '#1a0f3d', '#3c1c6e', '#ff6fa8', '#6fe3ff', '#ffd26f', '#8f5cff'],
      ['#f0854a', '#0f5b78', '#0a3a5a', '#ff8f4f', '#ffe7a8', '#8ff0dd', '#2f96ae'],
    ],
    (p, [, top, low, a, b, c, weed]) => {
      // Draws a fish that looks to the right, with its middle at x, y. All measures are multiples
      // of size, the stripes' thickness included, so small fish keep the same proportions. The
      // body reaches size to each side and the tail 1.6 times size to the left. For a size of 74
      // the tail ends about 118 behind the middle, and the body is about 67 high, because the
      // curve gets only half as far as its control points.
      const fish = (x: number, y: number, size: number, fill: string, stripe: string) =>
        shape(
          fill,
          `M${x - size} ${y}Q${x} ${y - size * 0.9} ${x + size} ${y}Q${x} ${y + size * 0.9} ${x - size} ${y}zM${x - size * 0.8} ${y}L${x - size * 1.6} ${y - size * 0.5}Q${x - size * 1.3} ${y} ${x - size * 1.6} ${y + size * 0.5}z`,
        ) +
        line(
          stripe,
          size * 0.12,
          `M${x - size * 0.1} ${y - size * 0.34}q${size * 0.16} ${size * 0.34} 0 ${size * 0.68}M${x - size * 0.42} ${y - size * 0.24}q${size * 0.12} ${size * 0.24} 0 ${size * 0.48}`,
        ) +
        circle(x + size * 0.52, y - size * 0.1, size * 0.1, '#fff') +
        circle(x + size * 0.55, y - size * 0.1, size * 0.05, '#111')
      // The weed lies behind the fish and the bubbles in front of them. The middle fish goes
      // through mirrored and so swims against the other two. The three sizes, 74, 42 and 26, make
      // them seem to be at different distances.
      return (
        p.sky(top, low) +
        p.glow(200, 180, 230, weed, 0.5) +
        line(
          weed,
          9,
          'M50 400q-20-50 4-90t-4-84M92 400q20-40 0-76t6-60M346 400q22-50-2-96t6-80',
          'opacity=".7"',
        ) +
        fish(p.number(200, 230), 160, 74, a, b) +
        mirrored(fish(p.number(250, 290), 266, 42, c, a)) +
        fish(p.number(250, 310), 318, 26, b, c) +
        Array.from({ length: 12 }, () =>
          circle(
            p.number(20, 380),
            p.number(20, 330),
            p.number(2, 8),
            'none',
            `stroke="${b}" stroke-width="2" opacity=".6"`,
          ),
        ).join('')
      )
    },
  ),

  radio: scene(
    [
      ['#cf5b3a', '#f5d9a8', '#ebbf7f', '#c9543a', '#8c3427', '#fff3d9', '#3a2320', '#4f9c90'],
      ['#3d8a80', '#f6d5cc', '#eeb3ab', '#3b8f84', '#25605a', '#fff8e8', '#1d3a3a', '#f0ae3f'],
    ],
    (p, [, top, low, body, side, cream, dark, dial]) =>
      p.sky(top, low) +
      `<ellipse cx="204" cy="330" rx="156" ry="16" fill="#000" opacity=".18"/>` +
      line(dark, 5, `M286 150L${p.number(330, 356)} 52`) +
      line(side, 12, 'M116 152Q120 104 200 104T284 152') +
      `<rect x="58" y="146" width="284" height="180" rx="26" fill="${side}"/>` +
      `<rect x="58" y="142" width="284" height="174" rx="26" fill="${body}"/>` +
      circle(138, 228, 60, cream) +
      circle(138, 228, 50, dark) +
      line(cream, 2.6, 'M96 208h84M90 220h96M88 232h100M92 244h92M100 256h76', 'opacity=".5"') +
      `<rect x="216" y="172" width="104" height="46" rx="8" fill="${cream}"/>` +
      line(
        dark,
        2,
        'M226 204v-10M238 204v-6M250 204v-10M262 204v-6M274 204v-10M286 204v-6M298 204v-10M310 204v-6',
      ) +
      line(dial, 4, `M${p.number(236, 300)} 178v34`) +
      circle(240, 264, 20, cream) +
      circle(296, 264, 20, cream) +
      line(dark, 4, 'M240 264l9-11M296 264l-12-8'),
  ),

  record: scene(
    [
      ['#e06f4f', '#f2e6d8', '#dcc7b0', '#17171b', '#e0694a', '#ffe9c9', '#8f7a66'],
      ['#4f8fa8', '#22313f', '#3d5a6e', '#0b0d12', '#f0b04f', '#fff4d8', '#131c26'],
    ],
    (p, [, top, low, vinyl, label, light, arm]) =>
      p.sky(top, low) +
      circle(200, 216, 146, '#000', 'opacity=".16"') +
      circle(190, 204, 144, vinyl) +
      [130, 116, 102, 88, 74]
        .map((r) => circle(190, 204, r, 'none', 'stroke="#fff" stroke-width="1.4" opacity=".14"'))
        .join('') +
      shape(
        '#fff',
        'M190 204L100 92A144 144 0 0 1 150 66zM190 204L280 316A144 144 0 0 1 230 342z',
        'opacity=".13"',
      ) +
      circle(190, 204, 52, label) +
      line(light, 5, `M${p.number(160, 170)} 190h40M164 206h50M172 222h28`, 'opacity=".8"') +
      circle(190, 204, 6, light) +
      line(arm, 9, 'M352 60L346 190 278 262') +
      circle(352, 60, 22, arm) +
      shape(light, 'M268 254l20 14-14 18-18-14z'),
  ),

  keys: scene(
    [
      ['#c4574d', '#251a26', '#4d2f3f', '#fbf4ea', '#151019', '#d4a35a', '#d9d0c6'],
      ['#5c9c8e', '#123235', '#2b6460', '#fbfff7', '#0b1a1c', '#f0c46a', '#cfdcd5'],
    ],
    (p, [, top, low, white, black, light, edge]) => {
      // The number of the white key that is held down. It starts at 1 and stays below 7, so it is
      // never the first or the last key, which the edges of the canvas cut into. The glow below
      // uses it too.
      const pressed = Math.floor(p.number(1, 6))
      // Keys are 49 wide and start every 52, which leaves gaps of 3. The first starts at -6 and
      // the last ends at 407, so the row passes both edges.
      const whites = Array.from({ length: 8 }, (_, key) => {
        // A pressed key is drawn 14 longer, so its front edge is at 352 and not at 338 like the
        // others.
        const drop = key === pressed ? 14 : 0
        // The straight part of the front edge is 33, and the two round corners add 8 each, which
        // makes up the full width of 49.
        return shape(
          p.shade([white, white, edge]),
          `M${key * 52 - 6} 150h49v${180 + drop}q0 8-8 8h-33q-8 0-8-8z`,
        )
      })
      // Each number is the white key to the left of a black one. 2 and 6 are left out, because a
      // piano has no black key between E and F or between B and C, and this gives the usual groups
      // of two and three. For key 0 the black key spans 28 to 58, over the gap between the white
      // ones at 43 to 46.
      const blacks = [0, 1, 3, 4, 5, 7].map(
        (key) =>
          shape(black, `M${key * 52 + 28} 146h30v112q0 7-7 7h-16q-7 0-7-7z`) +
          shape('#fff', `M${key * 52 + 33} 150h5v100h-5z`, 'opacity=".2"'),
      )
      // The glow is centred on the pressed key, whose middle is at about 52 times its number plus
      // 19, and lies behind the keyboard. The black keys follow the white ones, so they lie on
      // top. Both are turned as one group, or they would no longer fit each other.
      return (
        p.sky(top, low) +
        p.glow(pressed * 52 + 20, 210, 200, light, 0.6) +
        turned(-9, 200, 220, whites.join('') + blacks.join('')) +
        circle(320, 72, 34, light) +
        shape(black, 'M0 376H400V400H0z', 'opacity=".4"')
      )
    },
  ),

  cactus: scene(
    [
      ['#e58a6a', '#fbd3a8', '#f6a583', '#3d8f68', '#2a6a50', '#c8553f', '#f2618a', '#fff3d6'],
      ['#3f9a8f', '#33275c', '#8a4f86', '#4cae94', '#2b7a70', '#e8a14a', '#ff8fb0', '#ffe7c2'],
    ],
    (p, [, top, low, a, b, pot, flower, sun]) =>
      p.sky(top, low) +
      circle(p.number(270, 310), 110, 52, sun) +
      `<ellipse cx="200" cy="356" rx="104" ry="12" fill="#000" opacity=".18"/>` +
      line(a, 42, 'M122 190V216Q122 238 148 238H190M278 160V196Q278 218 252 218H210') +
      `<rect x="164" y="86" width="72" height="210" rx="36" fill="${a}"/>` +
      line(b, 4, 'M184 108V284M200 100V284M216 108V284M122 196v14M278 168v20') +
      shape(
        flower,
        'M200 88q-26-4-20-30q14 2 20 14q6-12 20-14q6 26-20 30zM278 142q-18-3-14-22q10 2 14 10q4-8 14-10q4 19-14 22z',
      ) +
      shape(pot, 'M138 276H262L248 356H152z') +
      shape('#000', 'M138 276H262L259 294H141z', 'opacity=".16"'),
  ),
}
