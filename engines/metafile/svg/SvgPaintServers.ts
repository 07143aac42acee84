/*
 * Turns a paint of the canvas into what an SVG attribute can hold: a colour, or `url(#id)` for a
 * gradient or pattern. The create methods only record what was asked for; the node is built when
 * `resolvePaint` meets the paint and passes a key to `define`. That key holds the user space too,
 * so one paint under two transforms has two keys. Patterns with the same picture share it through
 * `#tiles`.
 */
import { parseCssColor } from "../colour/parseCssColor.ts"
import { inv, isIdentity, mapPoint, mulMatrix, type Matrix } from "../geometry/Matrix.ts"
import type {
  DrawingSurface,
  PatternRepetition,
  SurfaceImage,
  SurfacePaint
} from "../surface/DrawingSurface.ts"
import { fmt, matrixAttr } from "./attributes.ts"
import { payloadOf, type ImagePayload } from "./ImagePayload.ts"
import { SvgGradient, SvgPattern } from "./paints.ts"
import { SvgDrawing } from "./SvgDrawing.ts"
import type { SvgNode } from "./SvgNode.ts"

export interface ResolvedPaint {
  readonly paint: string
  readonly opacity: number
}

/** An SVG drawing with the gradients and patterns that its shapes are filled with. */
export class SvgPaintServers extends SvgDrawing {
  /** The first pattern with each picture, by the picture or the shapes that show it. */
  readonly #tiles = new Map<ImagePayload | string, string>()

  /**
   * Gives null for a picture that is still encoded, since a pattern works on decoded pixels. An
   * absent repetition counts as "repeat".
   */
  createPattern(image: SurfaceImage, repetition: PatternRepetition): SvgPattern | null {
    const payload = payloadOf(image)
    if (!payload || payload.kind === "encoded") return null
    return new SvgPattern(payload, repetition || "repeat")
  }

  createLinearGradient(x0: number, y0: number, x1: number, y1: number): SvgGradient {
    return new SvgGradient("linear", [x0, y0, x1, y1])
  }

  createRadialGradient(...coords: Parameters<DrawingSurface["createRadialGradient"]>): SvgGradient {
    return new SvgGradient("radial", coords)
  }

  /** The paint in a user space, or null when nothing of it would show. */
  resolvePaint(paint: SurfacePaint, space: Matrix): ResolvedPaint | null {
    const { globalAlpha } = this.state
    if (typeof paint === "string") {
      const { color, opacity } = parseCssColor(paint)
      const seen = opacity * globalAlpha
      return seen > 0 ? { paint: color, opacity: seen } : null
    }
    // Asked before the paint server, so that an invisible shape does not call for a definition.
    if (globalAlpha <= 0) return null
    const id = this.#paintServer(paint, space)
    return id === null ? null : { paint: `url(#${id})`, opacity: globalAlpha }
  }

  #paintServer(paint: SurfacePaint, space: Matrix): string | null {
    if (paint instanceof SvgGradient) {
      if (paint.stops.length === 0) return null
      const key = `g${paint.key}:${space.join(",")}`
      return this.define(key, "g", (id) => gradientNode(paint, id, space))
    }
    if (!(paint instanceof SvgPattern)) return null
    const key = `p${paint.uid}:${paint.matrix.join(",")}:${space.join(",")}`
    return this.define(key, "p", (id) => this.patternNode(paint, id, space))
  }

  patternNode(pattern: SvgPattern, id: string, space: Matrix): SvgNode {
    const { repetition, payload, shapes } = pattern
    const { width, height } = payload
    const m = mulMatrix(pattern.matrix, space)
    let u = width
    let v = height
    // The canvas corners, taken back into pattern space, give the farthest coordinates that can be
    // seen. Without an inverse, the size of the picture has to do.
    const back = inv(m)
    if (back) {
      for (const x of [0, this.canvas.width]) {
        for (const y of [0, this.canvas.height]) {
          const corner = mapPoint(back, x, y)
          u = Math.max(u, Math.abs(corner.x))
          v = Math.max(v, Math.abs(corner.y))
        }
      }
    }
    // A tile that does not repeat is larger than all that can be seen.
    const repeatsX = repetition === "repeat" || repetition === "repeat-x"
    const repeatsY = repetition === "repeat" || repetition === "repeat-y"
    // Tiles also repeat to the left of and above the origin, so one has to outreach the farthest
    // coordinate on both sides. A picture 4 wide on a canvas 100 wide, with no transform, gets
    // ceil(2 * (100 + 4) + 1) = 209, and the copy before it ends at -205.
    const place = {
      patternUnits: "userSpaceOnUse",
      width: repeatsX ? width : Math.ceil(2 * (u + width) + 1),
      height: repeatsY ? height : Math.ceil(2 * (v + height) + 1)
    }
    // The picture stands in the document once, however many places it has.
    const key = shapes?.flatMap(({ attrs }) => Object.values(attrs)).join() ?? payload
    const same = this.#tiles.get(key)
    if (same !== undefined) {
      // A pattern takes the attributes it lacks from the one its `href` names. So the matrix is
      // written here even when it is the identity: else the transform of the first pattern would
      // apply.
      const attrs = { id, href: `#${same}`, ...place, patternTransform: matrixAttr(m) }
      return { tag: "pattern", attrs }
    }
    this.#tiles.set(key, id)
    return {
      tag: "pattern",
      attrs: { id, ...place, ...(!isIdentity(m) && { patternTransform: matrixAttr(m) }) },
      children: shapes ? [...shapes] : [this.imageNode(payload, 0, 0, width, height, false)]
    }
  }
}

/**
 * SVG raises an offset that is below the one before it, so the stops must be sorted. Sorting makes
 * a copy and keeps stops of equal offset in the order they were added, which decides how a hard
 * edge looks.
 */
function gradientNode(gradient: SvgGradient, id: string, space: Matrix): SvgNode {
  // A canvas names the start circle first, which is the focal one in SVG: 5, 5, 0, 5, 5, 9 becomes
  // fx=5, fy=5, fr=0, cx=5, cy=5, r=9.
  const names =
    gradient.type === "linear" ? ["x1", "y1", "x2", "y2"] : ["fx", "fy", "fr", "cx", "cy", "r"]
  const coords = names.map((name, index) => [name, fmt(gradient.coords[index] ?? 0)])
  return {
    tag: gradient.type === "linear" ? "linearGradient" : "radialGradient",
    attrs: {
      id,
      gradientUnits: "userSpaceOnUse",
      ...Object.fromEntries(coords),
      ...(!isIdentity(space) && { gradientTransform: matrixAttr(space) })
    },
    children: gradient.stops
      .toSorted((one, other) => one.offset - other.offset)
      .map(({ offset, color }) => {
        const { color: solid, opacity } = parseCssColor(color)
        return {
          tag: "stop",
          attrs: {
            offset: fmt(offset),
            "stop-color": solid,
            ...(opacity < 1 && { "stop-opacity": fmt(opacity) })
          }
        }
      })
  }
}
