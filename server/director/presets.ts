/** Short films of the house, to lean a new one on. */
import { drawCover } from '../media/covers'
import type { SceneName } from '../media/scenes'

export interface Preset {
  id: number
  title: string
  scenes: SceneName[]
}

export const presets: readonly Preset[] = [
  { id: 1, title: 'Last train home', scenes: ['train', 'city', 'window', 'stairs'] },
  { id: 2, title: 'One cup, one window', scenes: ['cup', 'window', 'leaves', 'candle'] },
  { id: 3, title: 'Down to the sea', scenes: ['road', 'dune', 'wave', 'lighthouse'] },
  { id: 4, title: 'Everybody’s birthday', scenes: ['balloon', 'lanterns', 'fruit', 'candle'] },
  { id: 5, title: 'First snow', scenes: ['snow', 'house', 'peaks', 'umbrella'] },
  { id: 6, title: 'Radio in the yard', scenes: ['radio', 'cactus', 'roof', 'kite'] },
]

export const presetOf = (id: number): Preset | undefined =>
  presets.find((preset) => preset.id === id)

export const presetUrl = ({ id }: Preset, ending: 'mp4' | 'svg'): string =>
  `https://media.qova.example/director/presets/${id}.${ending}`

export const drawPreset = ({ id, scenes }: Preset): string =>
  drawCover(id, { scene: scenes[0]!, variant: id })

export const presetRecord = (preset: Preset) => ({
  id: preset.id,
  title: preset.title,
  cover_url: presetUrl(preset, 'svg'),
})
