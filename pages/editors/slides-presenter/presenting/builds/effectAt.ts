import type { SlideBuild } from "#engines/presentation/index.ts"
import type { Tile } from "../transitions/tiles.ts"
import type { AnimatedState } from "./AnimatedState.ts"
import { flyDistance, type Geometry, transformBox } from "./geometry.ts"

/** How far below or above its place an element begins to float, as a share of the slide's height. */
const FLOAT = 0.1

/** A state while an element comes. `shown` goes from 0 to 1; an element that leaves goes the same way back. */
export function effectAt(
  state: AnimatedState,
  effect: SlideBuild["effect"],
  shown: number,
  geometry: Geometry | undefined
): AnimatedState {
  const isVisible = { ...state, visible: true }
  const missing = 1 - shown
  switch (effect.kind) {
    case "appear":
      return isVisible
    case "fade":
      return { ...isVisible, opacity: state.opacity * shown }
    case "fly": {
      if (!geometry) return isVisible
      const { x, y } = flyDistance(effect.edge, geometry)
      // Fast at first, so that it lands softly.
      const left = missing ** 2
      return {
        ...isVisible,
        x: state.x + (x / geometry.slideWidth) * left,
        y: state.y + (y / geometry.slideHeight) * left
      }
    }
    case "float":
      return {
        ...isVisible,
        opacity: state.opacity * shown,
        y: state.y + (effect.edge === "bottom" ? FLOAT : -FLOAT) * missing ** 2
      }
    case "wipe":
      return { ...isVisible, clip: [wiped(effect.edge, shown)] }
    case "split":
      return { ...isVisible, clip: parted(effect, shown) }
    default: {
      const scale = effect.from + (1 - effect.from) * shown
      const from = geometry ? originOf(effect.origin, geometry) : { x: 0, y: 0 }
      return {
        ...isVisible,
        opacity: effect.fade ? state.opacity * shown : state.opacity,
        scaleX: state.scaleX * scale,
        scaleY: state.scaleY * scale,
        x: state.x + from.x * missing,
        y: state.y + from.y * missing
      }
    }
  }
}

function wiped(edge: "left" | "right" | "top" | "bottom", shown: number): Tile {
  const whole = { left: 0, top: 0, right: 1, bottom: 1 }
  switch (edge) {
    case "left":
      return { ...whole, right: shown }
    case "right":
      return { ...whole, left: 1 - shown }
    case "top":
      return { ...whole, bottom: shown }
    default:
      return { ...whole, top: 1 - shown }
  }
}

/** From the middle outwards, or from both sides. "horizontal" is the line between the halves. */
function parted(
  { orientation, direction }: Extract<SlideBuild["effect"], { readonly kind: "split" }>,
  shown: number
): readonly Tile[] {
  const half = shown / 2
  const pieces =
    direction === "out"
      ? [[0.5 - half, 0.5 + half] as const]
      : [[0, half] as const, [1 - half, 1] as const]
  return pieces.map(([start, end]) =>
    orientation === "horizontal"
      ? { left: 0, right: 1, top: start, bottom: end }
      : { left: start, right: end, top: 0, bottom: 1 }
  )
}

/** Where an element grows from, counted from its own place in shares of the slide. */
function originOf(
  origin: "shape" | "slide" | "slide-bottom",
  geometry: Geometry
): { readonly x: number; readonly y: number } {
  if (origin === "shape") return { x: 0, y: 0 }
  const { slideWidth, slideHeight, toSlide } = geometry
  const box = transformBox(toSlide, geometry.box)
  const x = 0.5 - (box.x + box.width / 2) / slideWidth
  const y = (origin === "slide" ? 0.5 : 1) - (box.y + box.height / 2) / slideHeight
  return { x, y }
}
