/** The camera, the light and the turntable on which a medal stands. */
import {
  DirectionalLight,
  Group,
  HemisphereLight,
  type Light,
  NeutralToneMapping,
  PerspectiveCamera,
  PMREMGenerator,
  PointLight,
  Scene,
  SpotLight,
  type Texture,
  WebGLRenderer,
  WebGLRenderTarget,
} from 'three'
import { RoomEnvironment } from 'three/addons/environments/RoomEnvironment.js'
import { pixelRatio } from '@/runtime/drawing'
import { onNextFrame } from '@/runtime/measure'
import { disposeMedal, meshesOf, texturesOf } from './medal'

const AMBIENCE = 0.3

export const nextFrame = () => new Promise<number>((resolve) => void onNextFrame(resolve))

function lights(): Light[] {
  const spot = new SpotLight('#F5F9FF', 28, 12, Math.PI / 5.5, 0.72, 1.4)
  spot.position.set(-0.45, 4.8, 5.2)
  spot.target.position.set(0, 0.1, 0)
  spot.target.updateMatrixWorld()
  const front = new DirectionalLight('#A8C9FF', 0.52)
  front.position.set(0, 0.4, 5)
  const side = new DirectionalLight('#42CFFF', 0.32)
  side.position.set(4.8, 1.2, 2.2)
  const below = new PointLight('#8D5CFF', 0.65, 8, 2)
  below.position.set(-2.4, -1.6, 3.4)
  return [new HemisphereLight('#D9ECFF', '#21134F', 0.68), spot, front, side, below]
}

/** Draws the surroundings that the metal mirrors. */
async function drawSurroundings(renderer: WebGLRenderer): Promise<Texture> {
  const generator = new PMREMGenerator(renderer)
  const room = new RoomEnvironment()
  const target = new WebGLRenderTarget(1, 1) // shaders for a texture differ from those for the screen
  renderer.setRenderTarget(target)
  const compiled = renderer.compileAsync(room, new PerspectiveCamera())
  renderer.setRenderTarget(null)
  await compiled
  await nextFrame()
  const { texture } = generator.fromScene(room, 0.04)
  target.dispose()
  room.dispose()
  generator.dispose()
  return texture
}

export function createStudio(canvas: HTMLCanvasElement, ground: string, isCoarse: boolean) {
  const renderer = new WebGLRenderer({
    canvas,
    alpha: true,
    antialias: !isCoarse,
    powerPreference: 'high-performance',
  })
  renderer.toneMapping = NeutralToneMapping
  renderer.toneMappingExposure = 0.96
  renderer.setClearColor(ground, 1)
  renderer.debug.checkShaderErrors = false // checking blocks the page until each shader is ready

  const scene = new Scene()
  scene.add(...lights())
  const camera = new PerspectiveCamera(31, 1, 0.1, 100)
  camera.position.set(0, -0.08, 5.65)
  const turntable = new Group()
  scene.add(turntable)

  let surroundings: Texture | undefined

  /** Sends the medal to the graphics card part by part. Drawing a single pixel of each is enough for that. */
  async function upload(medal: Group): Promise<void> {
    for (const texture of texturesOf(medal)) {
      await nextFrame()
      renderer.initTexture(texture)
    }
    const rehearsal = new Scene()
    rehearsal.add(...lights(), medal) // shaders depend on the number of lights
    const parts = meshesOf(medal)
    for (const part of parts) {
      await nextFrame()
      for (const other of parts) other.visible = other === part
      renderer.setScissor(0, 0, 1, 1)
      renderer.setScissorTest(true)
      renderer.render(rehearsal, camera)
      renderer.setScissorTest(false)
    }
    for (const part of parts) part.visible = true
    rehearsal.remove(medal)
  }

  return {
    renderer,
    turntable,
    /** Prepares a medal for being shown. Each heavy step gets a frame of its own, to keep the page smooth. */
    async place(medal: Group): Promise<void> {
      if (!surroundings) {
        await nextFrame()
        surroundings = await drawSurroundings(renderer)
        await nextFrame()
      }
      for (const { material } of meshesOf(medal)) {
        if (!('envMapIntensity' in material)) continue
        Object.assign(material, {
          envMap: surroundings,
          envMapIntensity: AMBIENCE * Number(material.envMapIntensity),
        })
      }
      await renderer.compileAsync(medal, camera, scene)
      await upload(medal)
    },
    render: () => renderer.render(scene, camera),
    resize(width: number, height: number) {
      renderer.setPixelRatio(Math.min(pixelRatio(), isCoarse ? 1 : 1.5))
      renderer.setSize(width, height, false)
      camera.aspect = width / height
      camera.updateProjectionMatrix()
    },
    dispose(medal: Group | undefined) {
      if (medal) disposeMedal(medal)
      surroundings?.dispose()
      renderer.dispose()
      renderer.forceContextLoss()
    },
  }
}

export type Studio = ReturnType<typeof createStudio>
