/** Covers, drawn from a song's number and motif, so that they look the same at every start. */
import { mirrored, Paint } from './paint'
import { scenes, type SceneName } from './scenes'

/** A motif and one of its colour schemes. `variant` can be any number, because the schemes repeat. */
export interface CoverDesign {
  scene: SceneName
  variant: number
}

function schemeOf({ scene, variant }: CoverDesign): readonly string[] {
  const { schemes } = scenes[scene]
  return schemes[variant % schemes.length]!
}

/** The main colour of a cover, as "#rrggbb". */
export function coverColorOf(design: CoverDesign): string {
  return schemeOf(design)[0]!
}

export function drawCover(id: number, design: CoverDesign): string {
  const paint = new Paint(`cover ${id}`)
  const drawing = scenes[design.scene].draw(paint, schemeOf(design))
  return paint.finish(paint.random() < 0.3 ? mirrored(drawing) : drawing)
}
