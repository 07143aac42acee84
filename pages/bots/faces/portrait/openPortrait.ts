import { PerspectiveCamera, WebGLRenderer } from "three"
import type { KivetLook } from "../looks/looks.ts"
import type { ChonkState } from "../states/chonkState.ts"
import { AvatarModel } from "./AvatarModel.ts"

export interface Portrait {
  readonly model: Pick<AvatarModel, "turnBy" | "resetOrientation">
  readonly want: (look: KivetLook, state: ChonkState) => void
  /** Draws on, after something has changed. */
  readonly wake: () => void
  readonly close: () => void
}

interface PortraitOptions {
  readonly canvas: HTMLCanvasElement
  readonly look: KivetLook
  readonly state: ChonkState
  /** False draws it also without a graphics card, for pictures. */
  readonly needsGraphicsCard: boolean
  readonly onFirstFrame: () => void
  /** The graphics card is gone, or another portrait takes the place of this one. */
  readonly onEnd: () => void
}

/** Only one is alive at a time. */
let endLast: (() => void) | null = null

/** Null where it would be slow, or can't be drawn. */
export function openPortrait(options: PortraitOptions): Portrait | null {
  const { canvas, look, state, needsGraphicsCard, onFirstFrame, onEnd } = options
  const context = canvas.getContext("webgl2", { alpha: true, antialias: true })
  if (!context || (needsGraphicsCard && isDrawnByProcessor(context))) return null
  const renderer = new WebGLRenderer({ canvas, context, alpha: true })
  renderer.setPixelRatio(Math.min(devicePixelRatio, 2))
  renderer.setSize(canvas.clientWidth, canvas.clientHeight, false)
  // Far away, so that a turned figure keeps its proportions. Seen from there it is as large as the flat face.
  const camera = new PerspectiveCamera(22, 1, 1, 200)
  camera.position.z = 64
  const model = new AvatarModel(look, state)

  let frame = 0
  let timer: ReturnType<typeof setTimeout> | undefined
  let last = 0
  let isInSight = true
  let hasDrawn = false
  const draw = (ms: number): void => {
    frame = 0
    const now = ms / 1000
    // Whatever happened while it slept took no time.
    const seconds = last === 0 ? 1 / 60 : now - last
    const moves = model.frame(now, seconds)
    renderer.render(model.scene, camera)
    last = moves ? now : 0
    if (!hasDrawn) onFirstFrame()
    hasDrawn = true
    if (moves) wake()
    else if (model.nextAt < Infinity) timer = setTimeout(wake, (model.nextAt - now) * 1000)
  }
  const wake = (): void => {
    clearTimeout(timer)
    if (isInSight && !document.hidden) frame ||= requestAnimationFrame(draw)
  }
  const sight = new IntersectionObserver(([entry]) => {
    isInSight = entry!.isIntersecting
    wake()
  })
  const look3d = ({ clientX, clientY }: PointerEvent): void => {
    const { left, top, width, height } = canvas.getBoundingClientRect()
    const x = (clientX - left - width / 2) / (innerWidth / 2)
    const y = (clientY - top - height / 2) / (innerHeight / 2)
    model.lookAt(x, y)
    wake()
  }

  const close = (): void => {
    if (endLast === end) endLast = null
    cancelAnimationFrame(frame)
    clearTimeout(timer)
    sight.disconnect()
    window.removeEventListener("pointermove", look3d)
    document.removeEventListener("visibilitychange", wake)
    canvas.removeEventListener("webglcontextlost", end)
    model.dispose()
    renderer.dispose()
    renderer.forceContextLoss()
  }
  const end = (): void => {
    close()
    onEnd()
  }
  endLast?.()
  endLast = end
  sight.observe(canvas)
  window.addEventListener("pointermove", look3d, { passive: true })
  document.addEventListener("visibilitychange", wake)
  canvas.addEventListener("webglcontextlost", end)
  wake()
  return {
    model,
    wake,
    close,
    want(nextLook, nextState) {
      model.want(nextLook, nextState)
      wake()
    }
  }
}

/** Each frame would take as long as several should. */
function isDrawnByProcessor(context: WebGL2RenderingContext): boolean {
  const names = context.getExtension("WEBGL_debug_renderer_info")
  const name = String(context.getParameter(names?.UNMASKED_RENDERER_WEBGL ?? context.RENDERER))
  return /swiftshader|llvmpipe|softpipe|software|basic render/i.test(name)
}
