import type { Matrix } from "../../markup/matrix.ts"
import { round } from "../../markup/round.ts"

/** What an effect is sized by, in pixels. */
export interface EffectBox {
  readonly x?: number
  readonly y?: number
  readonly width: number
  readonly height: number
  /** How far the drawing may reach beyond the box. */
  readonly padding?: number
  /** Whether the drawing ends with its box. */
  readonly tight?: boolean
  /** Text reaches beyond its box, or fills but little of it. */
  readonly holdsText?: boolean
}

const DEFAULT_REGION = 'x="-50%" y="-50%" width="200%" height="200%"'

/** Not all geometries fill their boxes, and shares are those of what is drawn. */
const SPARE = 2

/**
 * The region attributes of a filter that reaches some pixels beyond what it draws. Its time goes into all that it
 * covers, so it is no larger than need be. A level or upright line
 * has an empty bounding box, and a share of that would be empty, too.
 */
export function filterRegion(box: EffectBox | undefined, reach: number): string {
  if (!box) return DEFAULT_REGION
  const { x = 0, y = 0, width, height, padding = 0, tight = false, holdsText } = box
  const pad = reach + padding
  const thickness = Math.min(width, height)
  if (!tight && thickness > 0 && thickness >= 2 * pad)
    return holdsText ? DEFAULT_REGION : shareRegion(pad, width, height)
  const padX = round(tight ? pad : Math.max(pad, width / 2))
  const padY = round(tight ? pad : Math.max(pad, height / 2))
  return [
    'filterUnits="userSpaceOnUse"',
    `x="${round(x - padX)}"`,
    `y="${round(y - padY)}"`,
    `width="${round(width + 2 * padX)}"`,
    `height="${round(height + 2 * padY)}"`
  ].join(" ")
}

function shareRegion(pad: number, width: number, height: number): string {
  const [x, y] = [width, height].map((length) =>
    Math.min(50, Math.ceil((100 * SPARE * pad) / length))
  ) as [number, number]
  return `x="-${x}%" y="-${y}%" width="${100 + 2 * x}%" height="${100 + 2 * y}%"`
}

/** The box around a box that a matrix moved. Its own place counts from the origin. */
export function transformedBox(
  { width, height, padding = 0 }: EffectBox,
  matrix: Matrix | readonly number[]
): Required<Omit<EffectBox, "tight" | "holdsText">> {
  const [a = 1, b = 0, c = 0, d = 1, e = 0, f = 0] = matrix
  const xs = [e, a * width + e, c * height + e, a * width + c * height + e]
  const ys = [f, b * width + f, d * height + f, b * width + d * height + f]
  const x = Math.min(...xs)
  const y = Math.min(...ys)
  return {
    x,
    y,
    width: Math.max(...xs) - x,
    height: Math.max(...ys) - y,
    padding: padding * Math.max(1, Math.hypot(a, b), Math.hypot(c, d))
  }
}
