/** Covers and portraits, drawn from a song's or a person's number: the same ones at every start. */
import { pick, randomFrom } from '../random'
import { circle, line, mirrored, Paint, shape } from './paint'
import { scenes, type SceneName } from './scenes'

/** A motif and which of its colour schemes; songs with the same motif take different ones. */
export interface CoverDesign {
  scene: SceneName
  variant: number
}

function schemeOf({ scene, variant }: CoverDesign): readonly string[] {
  const { schemes } = scenes[scene]
  return schemes[variant % schemes.length]!
}

/** The colour that stands for a cover, as "#rrggbb". */
export function coverColorOf(design: CoverDesign): string {
  return schemeOf(design)[0]!
}

export function drawCover(id: number, design: CoverDesign): string {
  const paint = new Paint(`cover ${id}`)
  const drawing = scenes[design.scene].draw(paint, schemeOf(design))
  return paint.finish(paint.random() < 0.3 ? mirrored(drawing) : drawing)
}

const grounds = [
  '#e0694b',
  '#4f8f73',
  '#a9c1d6',
  '#7a68c4',
  '#e2b04a',
  '#c95f86',
  '#3f8fa3',
  '#8f9a4b',
]
const skins = ['#f2cba8', '#e0ac82', '#c68a5f', '#9a6240', '#6d4229']
const hairs = ['#1f1a1c', '#3a2620', '#6b3f26', '#a8723f', '#2b2b3a', '#8f8a88']
const clothes = ['#f4e7d0', '#d9503f', '#2f4f7f', '#f0b648', '#3f7f6b', '#54407f']

const hairCuts = [
  'M128 190C120 96 160 72 204 74S284 104 274 190C262 150 240 136 200 136S140 150 128 190z',
  'M118 290C104 120 140 70 202 70S298 120 284 290L262 282C276 190 258 146 200 146S126 190 140 282z',
  'M126 186C110 100 170 50 220 76C276 72 292 130 274 186C266 160 250 150 232 146C200 156 160 142 126 186z',
  'M132 176C128 100 160 84 200 84S272 100 268 176C256 140 240 128 200 128S144 140 132 176z',
]

export function drawAvatar(id: number): string {
  const paint = new Paint(`avatar ${id}`)
  const random = randomFrom(`person ${id}`)
  // Neighbouring numbers get different colours, so that a list of people is told apart at a glance.
  const ground = grounds[id % grounds.length]!
  const skin = pick(random, skins)
  const hair = pick(random, hairs)
  const cloth = pick(
    random,
    clothes.filter((colour) => colour !== ground),
  )
  const cut = hairCuts[(id >> 1) % hairCuts.length]!
  return paint.finish(
    paint.sky(ground, ground) +
      circle(200, 190, 150, '#fff', 'opacity=".12"') +
      (cut.includes('290') ? shape(hair, 'M118 320C100 120 150 70 202 70S304 120 284 320z') : '') +
      shape(cloth, 'M56 400C66 326 128 300 200 300S334 326 344 400z') +
      shape(skin, 'M172 240H228V300Q200 330 172 300z') +
      shape('#000', 'M172 262Q200 284 228 262V274Q200 296 172 274z', 'opacity=".12"') +
      `<ellipse cx="200" cy="190" rx="66" ry="78" fill="${skin}"/>` +
      shape(hair, cut) +
      line('#2a1c1a', 9, 'M170 196h.1M230 196h.1') +
      line('#2a1c1a', 4, 'M180 232q20 14 40 0', 'opacity=".75"'),
  )
}

/** The maker of the app itself has a mark in place of a face. */
export function drawStudioMark(): string {
  const paint = new Paint('studio')
  return paint.finish(
    paint.sky('#ffffff', '#eceaf2') +
      circle(196, 196, 92, 'none', 'stroke="#111014" stroke-width="40"') +
      line('#111014', 40, 'M236 236L296 296'),
  )
}
