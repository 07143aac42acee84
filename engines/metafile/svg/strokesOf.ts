import { inv, type Matrix } from "../geometry/Matrix.ts"
import type { SurfaceState } from "../surface/SurfaceWithState.ts"
import { fmt } from "./attributes.ts"
import type { SvgNode } from "./SvgNode.ts"
import type { ResolvedPaint } from "./SvgPaintServers.ts"

/** How a path shows a pen. */
export interface SvgStroke {
  readonly attrs: SvgNode["attrs"]
  /** For a pen that the transform turns into an ellipse: back to user space, where path and pen must lie. */
  readonly back: Matrix | null
}

/** Pens so thin have no width of their own. */
const COSMETIC = 0.01
/** Lines narrower than half a pixel would hardly show, */
const HAIRLINE = 0.5
/** nor would others, where the picture is shown with its longer side so small. */
const SMALLEST = 800

/**
 * The strokes that together show the pen of a state: none, one, or two for a thin line. `side` is the longer
 * one of the picture.
 */
export function strokesOf(
  state: SurfaceState<unknown>,
  { paint, opacity }: ResolvedPaint,
  side: number
): readonly SvgStroke[] {
  const { transform, lineWidth } = state
  const width = lineWidth * largestScale(transform)
  if (width <= COSMETIC) return [hairline(state, paint, opacity)]
  const scale = uniformScale(transform)
  const back = scale === null ? inv(transform) : null
  if (scale === null && !back) return []
  const stroke = { attrs: penAttributes(state, paint, opacity, scale ?? 1), back }
  if (width >= Math.max(HAIRLINE, side / SMALLEST)) return [stroke]
  const thin = hairline(state, paint, opacity)
  // Dashes of both would only meet while the picture has its own size.
  if (hasDashes(state)) return width <= 1 ? [thin] : [stroke]
  // At first the line would be hardly there, and further up it is as wide as it should be.
  return opacity === 1 ? [stroke, thin] : [stroke]
}

function penAttributes(
  state: SurfaceState<unknown>,
  paint: string,
  opacity: number,
  scale: number
): SvgNode["attrs"] {
  const { lineWidth, lineCap, lineJoin, miterLimit } = state
  const attrs: SvgNode["attrs"] = { stroke: paint, "stroke-width": fmt(lineWidth * scale) }
  if (opacity < 1) attrs["stroke-opacity"] = fmt(opacity)
  if (lineCap !== "butt") attrs["stroke-linecap"] = lineCap
  if (lineJoin !== "miter") attrs["stroke-linejoin"] = lineJoin
  else if (miterLimit !== 4) attrs["stroke-miterlimit"] = fmt(miterLimit)
  addDashes(attrs, state, scale)
  return attrs
}

/** One pixel of the screen, however large the picture is shown. */
function hairline(state: SurfaceState<unknown>, paint: string, opacity: number): SvgStroke {
  const attrs: SvgNode["attrs"] = { stroke: paint }
  if (opacity < 1) attrs["stroke-opacity"] = fmt(opacity)
  addDashes(attrs, state, Math.max(1, largestScale(state.transform)))
  attrs["vector-effect"] = "non-scaling-stroke"
  return { attrs, back: null }
}

function addDashes(
  attrs: SvgNode["attrs"],
  { lineDash, lineDashOffset }: SurfaceState<unknown>,
  scale: number
): void {
  if (!hasDashes({ lineDash })) return
  attrs["stroke-dasharray"] = lineDash.map((length) => fmt(length * scale)).join(" ")
  if (lineDashOffset) attrs["stroke-dashoffset"] = fmt(lineDashOffset * scale)
}

function hasDashes({ lineDash }: Pick<SurfaceState<unknown>, "lineDash">): boolean {
  return lineDash.some((length) => length > 0)
}

function largestScale([a, b, c, d]: Matrix): number {
  return Math.max(Math.hypot(a, b), Math.hypot(c, d))
}

/** How much a transform enlarges in every direction, or null when that depends on the direction. */
function uniformScale([a, b, c, d]: Matrix): number | null {
  const x = Math.hypot(a, b)
  const y = Math.hypot(c, d)
  const even = Math.abs(x - y) <= 1e-6 * x && Math.abs(a * c + b * d) <= 1e-6 * x * y
  return even && x > 0 ? x : null
}
