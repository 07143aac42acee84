import type { SlideTransition } from "#engines/presentation/index.ts"
import { revealStops } from "./revealStops.ts"

type OpeningTransition = SlideTransition & {
  readonly kind: "circle" | "diamond" | "plus" | "zoom" | "wedge" | "wheel"
}

export const isOpening = (transition: SlideTransition): transition is OpeningTransition =>
  ["circle", "diamond", "plus", "zoom", "wedge", "wheel"].includes(transition.kind)

/** Shares of the slide's size. */
const SOFTNESS = 0.08

/** The mask of a slide that shows around its centre, by how far it is open (0 to 1). */
export function openingMask(transition: OpeningTransition, opened: number): Keyframe {
  switch (transition.kind) {
    case "circle": {
      const edge = opened * (100 + 100 * SOFTNESS)
      const inner = Math.max(edge - 100 * SOFTNESS, 0)
      return { maskImage: `radial-gradient(circle, #000 ${inner}%, transparent ${edge}%)` }
    }
    case "wedge": {
      const half = 180 * opened
      return {
        maskImage: `conic-gradient(#000 ${half}deg, transparent ${half}deg ${360 - half}deg, #000 ${360 - half}deg)`
      }
    }
    case "wheel": {
      const spoke = 360 / Math.max(transition.spokes, 1)
      return {
        maskImage: `repeating-conic-gradient(#000 0deg ${spoke * opened}deg, transparent ${spoke * opened}deg ${spoke}deg)`
      }
    }
    case "diamond":
      // Between two opposite corners each strip covers half of the way when the diamond fills the slide.
      return strips(["to bottom right", "to top right"], opened, "intersect")
    case "plus":
      return strips(["to right", "to bottom"], opened, "add")
    default:
      return strips(["to right", "to bottom"], opened, "intersect")
  }
}

function strips(
  sides: readonly string[],
  opened: number,
  maskComposite: "add" | "intersect"
): Keyframe {
  // From just hidden to just whole, soft edge included.
  const edge = { at: opened * (0.5 + SOFTNESS) - SOFTNESS / 2, soft: SOFTNESS }
  const stops = revealStops(0, 1, 0.5, edge)
    .map(({ at, opacity }) => `rgb(0 0 0 / ${opacity}) ${at * 100}%`)
    .join(", ")
  return {
    maskImage: sides.map((side) => `linear-gradient(${side}, ${stops})`).join(", "),
    maskComposite
  }
}
