import type { BuildEffect, Edge, FlyEdge, SlideBuild } from "./SlideBuild.ts"

const APPEAR: BuildEffect = { kind: "appear" }

// The subtypes are sums: 1 is the top, 2 the right, 4 the bottom, 8 the left; 16 goes in, 32 out.

const WIPE_EDGES: ReadonlyMap<string, Edge> = new Map([
  ["1", "top"],
  ["2", "right"],
  ["4", "bottom"],
  ["8", "left"]
])

const FLY_EDGES: ReadonlyMap<string, FlyEdge> = new Map<string, FlyEdge>([
  ...WIPE_EDGES,
  ["3", "top-right"],
  ["6", "bottom-right"],
  ["9", "top-left"],
  ["12", "bottom-left"]
])

const SPLITS: ReadonlyMap<string, BuildEffect> = new Map<string, BuildEffect>([
  ["21", { kind: "split", orientation: "vertical", direction: "in" }],
  ["26", { kind: "split", orientation: "horizontal", direction: "in" }],
  ["37", { kind: "split", orientation: "vertical", direction: "out" }],
  ["42", { kind: "split", orientation: "horizontal", direction: "out" }]
])

/** Presets without a reader only show or hide their target. */
export function readEffect(
  presetClass: SlideBuild["presetClass"],
  presetId = "",
  presetSubtype = ""
): BuildEffect {
  switch (presetId) {
    case "10":
      return { kind: "fade" }
    case "2": {
      const edge = FLY_EDGES.get(presetSubtype)
      return edge ? { kind: "fly", edge } : APPEAR
    }
    case "42":
      return { kind: "float", edge: "bottom" }
    case "47":
      return { kind: "float", edge: "top" }
    case "22": {
      const edge = WIPE_EDGES.get(presetSubtype)
      return edge ? { kind: "wipe", edge } : APPEAR
    }
    case "16":
      return SPLITS.get(presetSubtype) ?? APPEAR
    case "23":
      return readBasicZoom(presetClass, presetSubtype)
    case "53":
      return readFadedZoom(presetSubtype)
    default:
      return APPEAR
  }
}

/**
 * "In" makes a shape that enters grow from nothing, and one that leaves grow until it's out of sight;
 * "out" is the other way round.
 */
function readBasicZoom(presetClass: SlideBuild["presetClass"], presetSubtype: string): BuildEffect {
  const grows = presetClass !== "exit"
  switch (presetSubtype) {
    case "32":
      return zoom(grows ? 4 : 0, "shape")
    case "272":
      return zoom(grows ? 2 / 3 : 4 / 3, "shape")
    case "288":
      return zoom(grows ? 4 / 3 : 2 / 3, "shape")
    // To and from the middle of the slide.
    case "528":
    case "544":
      return zoom(0, "slide")
    // Past the lower end of the slide, eight times as large.
    case "20":
    case "36":
      return zoom(8, "slide-bottom")
    default:
      return zoom(grows ? 0 : 4, "shape")
  }
}

function zoom(from: number, origin: "shape" | "slide" | "slide-bottom"): BuildEffect {
  return { kind: "zoom", from, origin, fade: false }
}

function readFadedZoom(presetSubtype: string): BuildEffect {
  const isFromSlide = presetSubtype === "528" || presetSubtype === "544"
  return { kind: "zoom", from: 0, origin: isFromSlide ? "slide" : "shape", fade: true }
}
