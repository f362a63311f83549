/** Draws a turning medal into its view, for as long as the view is active. */
import type { Group } from 'three'
import { createCanvas, hasWebGl2 } from '@/runtime/drawing'
import { monotonicNow } from '@/runtime/device'
import { observeSize, onNextFrame } from '@/runtime/measure'
import type { RenderModule, RenderOwner } from '@/runtime/renderModule'
import { ArtworkError, createMedal, disposeMedal } from './medal'
import { createStudio, nextFrame, type Studio } from './studio'
import { createTurning } from './turning'
import type { BadgeRenderOptions, BadgeRenderState } from './types'

/** The options that need a new model. Any other change keeps the present one. */
const partsOf = (options: BadgeRenderOptions) =>
  JSON.stringify([
    options.ownerName,
    options.acquiredText,
    options.showOwnerEngraving,
    options.badgeLevel,
    options.badgeSeries,
    options.modelScale,
    options.frontTextureSrc,
    options.presentationConfig,
  ])

function setOpacity(element: HTMLElement | null, opacity: 0 | 1, fades = true): void {
  if (!element) return
  // An empty string removes the inline value, so that the style sheet's transition applies again.
  element.style.transition = fades ? '' : 'none'
  element.style.opacity = String(opacity)
}

/**
 * `updateOptions` drives everything: it starts, replaces or ends the medal. The work in between is
 * asynchronous, so after a wait it must check whether it still counts: `run` tells whether the
 * start has ended, `parts` whether other options are wanted by now. `studio` exists only between a
 * start and its end.
 */
export function createPlaysBadge3d(): RenderModule<BadgeRenderOptions> {
  let options: BadgeRenderOptions
  let owner: RenderOwner
  let root: HTMLElement
  let studio: Studio | undefined
  let canvas: HTMLCanvasElement | undefined
  let medal: Group | undefined
  /** The options (see `partsOf`) from which the present medal was built, or is being built. */
  let parts = ''
  /** Goes up with each start and end, so that the work of an earlier start stops. */
  let run = 0
  // Never reset, so the first drag is reported once, even if the view is started again later.
  let wasDragged = false
  let stopLoop = () => {}
  let stopWatching = () => {}
  const turning = createTurning(monotonicNow)

  const part = (name: string) => root.querySelector<HTMLElement>(`.plays-badge-3d__${name}`)
  const report = (state: BadgeRenderState) => owner.callMethod('handleRenderState', state)

  function destroy(): void {
    // Comes before all else, so that work still waiting finds itself outdated. The return below
    // also covers an unmount before any options arrived, when `root` is not set yet.
    run += 1
    stopLoop()
    stopWatching()
    if (!studio) return
    setOpacity(part('first-frame-cover'), 1, false)
    setOpacity(part('fallback'), 1)
    canvas?.remove()
    studio.dispose(medal)
    studio = canvas = medal = undefined
  }

  function giveUp(reason: Extract<BadgeRenderState, { state: 'fallback' }>['reason']): void {
    destroy()
    // If the studio could not be created, `destroy` returns early and leaves the canvas behind.
    canvas?.remove()
    canvas = undefined
    setOpacity(part('fallback'), 1, false)
    setOpacity(part('first-frame-cover'), 0)
    report({ state: 'fallback', reason })
  }

  function listen(element: HTMLCanvasElement): void {
    let pointer: number | undefined
    let [x, y] = [0, 0]
    // Only the pointer that went down first turns the medal; further fingers are ignored until it
    // is released.
    const follows = (event: PointerEvent) => event.pointerId === pointer
    const release = (event: PointerEvent) => {
      if (!follows(event)) return
      // A release may arrive as several of the events below. Clearing the pointer makes the later
      // ones fail the check above.
      pointer = undefined
      turning.release()
    }
    element.addEventListener('pointerdown', (event) => {
      event.preventDefault()
      if (pointer !== undefined) return
      pointer = event.pointerId
      ;[x, y] = [event.clientX, event.clientY]
      turning.hold()
      if (!wasDragged) report({ state: 'first_drag' })
      wasDragged = true
      // Keeps the moves coming when the finger leaves the canvas.
      element.setPointerCapture(event.pointerId)
    })
    element.addEventListener('pointermove', (event) => {
      if (!follows(event)) return
      event.preventDefault()
      // Passes on the distance since the last event, not since the start: moving from 100 to 110
      // to 115 gives 10, then 5.
      turning.drag(event.clientX - x, event.clientY - y)
      ;[x, y] = [event.clientX, event.clientY]
    })
    for (const end of ['pointerup', 'pointercancel', 'lostpointercapture'] as const) {
      element.addEventListener(end, release)
    }
    // The system may take the graphics context from an app in the background.
    element.addEventListener('webglcontextlost', () => {
      // `destroy` forces a context loss as well, but has cleared `canvas` by the time the event
      // arrives, so only a loss during use counts.
      if (element === canvas) giveUp('initialization_failed')
    })
  }

  function draw(time: number): void {
    if (!studio || !medal) return
    turning.step(time, options.autoRotate)
    const seconds = time / 1_000
    studio.turntable.rotation.set(turning.current.x, turning.current.y, 0)
    // Floats between 0.095 and 0.145, once in about 5 seconds. The tilt below takes about 7.4
    // seconds, so the two drift apart and the motion looks less mechanical.
    medal.position.y = 0.12 + 0.025 * Math.sin(1.25 * seconds)
    medal.rotation.z = 0.018 * Math.sin(0.85 * seconds)
    studio.render()
    // Each frame orders the next, so `stopLoop` must be renewed each time to cancel the one that
    // is pending.
    stopLoop = onNextFrame(draw)
  }

  async function start(): Promise<void> {
    const stage = part('stage')
    if (!stage || studio) return
    const own = ++run
    const isOver = () => own !== run
    const cover = part('first-frame-cover')
    setOpacity(cover, 1, false)
    if (options.hideFallbackUntilReady) setOpacity(part('fallback'), 0, false)
    if (!hasWebGl2()) return giveUp('webgl2_unavailable')
    parts = partsOf(options)
    // Begins before the studio is set up, so that the model is built while the canvas is being
    // prepared.
    const made = createMedal(options)
    made.catch(() => {}) // the `await` below handles a failure
    try {
      await nextFrame() // each heavy step gets a frame of its own
      if (isOver()) return
      canvas = createCanvas(1, 1)
      canvas.className = 'plays-badge-3d__canvas'
      const opened = createStudio(canvas, options.firstFrameBackground, options.quality === 'low')
      studio = opened
      listen(canvas)
      const resize = () => {
        const { width, height } = stage.getBoundingClientRect()
        // A stage without a size would otherwise give the camera an aspect of 0 / 0.
        opened.resize(Math.max(1, Math.round(width)), Math.max(1, Math.round(height)))
      }
      resize()
      stopWatching = observeSize([stage], resize)
      stage.append(canvas)
      const built = await made
      await nextFrame()
      // `destroy` frees only what is in `medal`, so until the assignment below a finished model
      // must be disposed of here.
      if (isOver()) return disposeMedal(built)
      await opened.place(built)
      if (isOver()) return disposeMedal(built)
      medal = built
      opened.turntable.add(built)
      opened.turntable.rotation.set(turning.current.x, turning.current.y, 0)
      opened.render()
      await nextFrame()
      if (isOver()) return
      setOpacity(canvas, 1)
      setOpacity(part('fallback'), 0)
      const time = await nextFrame()
      if (isOver()) return
      // Until now the canvas was cleared with the opaque background. From here on it is
      // transparent around the medal, while the cover fades.
      opened.renderer.setClearColor(0, 0)
      setOpacity(cover, 0)
      turning.begin(options.playIntroMotion)
      report({ state: 'ready' })
      draw(time)
      // `updateOptions` does not replace anything while `medal` is unset, so changes from that
      // time are caught up on here.
      if (parts !== partsOf(options)) void replace() // the options have changed meanwhile
    } catch (error) {
      if (isOver()) return
      console.warn('[Badge3DViewer] WebGL initialization failed', error)
      giveUp(error instanceof ArtworkError ? 'artwork_loading_failed' : 'initialization_failed')
    }
  }

  /** Replaces the medal. The old one keeps turning until the new one is ready, and stays if that fails. */
  async function replace(): Promise<void> {
    // Leaves `run` as it is, since raising it would mark the present start as over. A newer
    // replacement makes this one outdated by changing `parts`.
    const own = run
    const wanted = (parts = partsOf(options))
    const isOver = () => own !== run || wanted !== parts
    let built: Group | undefined
    try {
      built = await createMedal(options)
      if (!isOver()) await studio?.place(built)
      if (isOver() || !studio) return disposeMedal(built)
      // No wait occurs between here and the removal of the old medal, so no frame shows both or
      // neither.
      const before = medal
      medal = built
      studio.turntable.add(built)
      if (!before) return
      studio.turntable.remove(before)
      disposeMedal(before)
    } catch (error) {
      // `parts` keeps the new value, so the same options are not tried again; only a further
      // change builds another model.
      console.warn('[Badge3DViewer] Model replacement failed', error)
      // Once `built` has become the shown medal, it must not be disposed of.
      if (built && built !== medal) disposeMedal(built)
    }
  }

  return {
    updateOptions(now, _before, newOwner, newRoot) {
      options = now
      owner = newOwner
      root = newRoot
      // Runs on each change of the options. After a fallback there is no studio, so the next
      // change tries a fresh start.
      if (!now.active) destroy()
      else if (!studio) void start()
      else if (medal && partsOf(now) !== parts) void replace()
    },
    beforeUnmount: destroy,
  }
}
