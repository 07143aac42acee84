import type { Point } from "../geometry/Matrix.ts"
import { SEGMENT } from "../geometry/PathBuilder.ts"
import type { FigureTarget, PathTarget } from "../surface/DrawingSurface.ts"
import { replayEmfPlusPath } from "../plus-fill/replayEmfPlusPath.ts"
import type { PlusLineCap, PlusPen } from "./PlusPen.ts"

const ANCHOR = { square: 17, round: 18, diamond: 19, arrow: 20 } as const
const CUSTOM = 255

/** A shape over the end of a line, in the units of the line. */
export interface LineEnd {
  readonly isFilled: boolean
  readonly build: (target: PathTarget) => void
}

/** The end of an open figure: its point and the unit direction in which the line leaves it. */
interface End extends Point {
  readonly dx: number
  readonly dy: number
  /** Where the coordinates of the point stand among the segments. */
  readonly index: number
  /** Of its last piece, when that is straight. */
  readonly length: number
}

/**
 * The arrows and other shapes at the ends of a pen's lines. Where one covers the line, `segs` gets shorter,
 * so that the line does not show beside its tip.
 */
export function takeLineEnds(segs: number[], pen: PlusPen, width: number): readonly LineEnd[] {
  const { startCap = 0, endCap = 0 } = pen
  if (startCap <= 16 && endCap <= 16) return []
  return openFigures(segs).flatMap(({ start, end }) =>
    endOf(segs, start, startCap, pen.customStartCap, width).concat(
      endOf(segs, end, endCap, pen.customEndCap, width)
    )
  )
}

function endOf(
  segs: number[],
  end: End,
  cap: number,
  custom: PlusLineCap | undefined,
  width: number
): readonly LineEnd[] {
  const { x, y, dx, dy } = end
  /** A point beside and ahead of the end, in widths. */
  const at = (across: number, ahead: number, scale = width): Point => ({
    x: x + scale * (across * dy + ahead * dx),
    y: y + scale * (-across * dx + ahead * dy)
  })
  if (cap === CUSTOM && custom) {
    const scale = width * custom.widthScale
    retreat(segs, end, custom.baseInset * scale)
    return [custom.fillPath, custom.strokePath].flatMap((path) =>
      path
        ? [
            {
              isFilled: path === custom.fillPath,
              build: (target: FigureTarget) =>
                replayEmfPlusPath(target, {
                  ...path,
                  points: path.points.map((point) => at(point.x, point.y, scale))
                })
            }
          ]
        : []
    )
  }
  if (cap === ANCHOR.round) {
    return [
      { isFilled: true, build: (target) => target.ellipse(x, y, width, width, 0, 0, 2 * Math.PI) }
    ]
  }
  const corners = anchorCorners(cap)
  if (!corners) return []
  const points = corners.map(([across, ahead]) => at(across, ahead))
  if (cap === ANCHOR.arrow) retreat(segs, end, 2 * width)
  return [{ isFilled: true, build: (target) => addPolygon(target, points) }]
}

/** Across and ahead of the end, in widths. */
function anchorCorners(cap: number): readonly (readonly [number, number])[] | null {
  if (cap === ANCHOR.square) {
    const half = Math.SQRT1_2
    return [
      [-half, -half],
      [half, -half],
      [half, half],
      [-half, half]
    ]
  }
  if (cap === ANCHOR.diamond) {
    return [
      [0, 1],
      [1, 0],
      [0, -1],
      [-1, 0]
    ]
  }
  if (cap !== ANCHOR.arrow) return null
  const half = 2 / Math.sqrt(3)
  return [
    [0, 0],
    [half, -2],
    [-half, -2]
  ]
}

function addPolygon(target: FigureTarget, points: readonly Point[]): void {
  for (const [index, { x, y }] of points.entries()) {
    if (index === 0) target.moveTo(x, y)
    else target.lineTo(x, y)
  }
  target.closePath()
}

/** Moves the end of a straight piece back, as far as the piece goes. */
function retreat(segs: number[], { index, dx, dy, length }: End, distance: number): void {
  const back = Math.min(Math.max(0, distance), length)
  segs[index]! -= dx * back
  segs[index + 1]! -= dy * back
}

function openFigures(segs: readonly number[]): { readonly start: End; readonly end: End }[] {
  const figures: { start: End; end: End }[] = []
  let places: { readonly index: number; readonly isCurve: boolean }[] = []
  const finish = () => {
    if (places.length > 1) {
      figures.push({ start: endAt(segs, places), end: endAt(segs, places.toReversed()) })
    }
    places = []
  }
  for (let i = 0; i < segs.length;) {
    const kind = segs[i]
    if (kind === SEGMENT.close) {
      places = []
      i++
      continue
    }
    if (kind === SEGMENT.move) finish()
    const isCurve = kind === SEGMENT.curve
    for (let at = i + 1; at < i + (isCurve ? 7 : 3); at += 2) places.push({ index: at, isCurve })
    i += isCurve ? 7 : 3
  }
  finish()
  return figures
}

/** The first of some places, as the line runs from the next one that lies elsewhere. */
function endAt(
  segs: readonly number[],
  places: readonly { readonly index: number; readonly isCurve: boolean }[]
): End {
  const [first, second] = places
  const index = first!.index
  const [x, y] = [segs[index]!, segs[index + 1]!]
  const other = places.find((place) => segs[place.index] !== x || segs[place.index + 1] !== y)
  const [ox, oy] = other ? [segs[other.index]!, segs[other.index + 1]!] : [x - 1, y]
  const length = Math.hypot(x - ox, y - oy)
  const isStraight = !first!.isCurve && !second!.isCurve
  return {
    x,
    y,
    dx: (x - ox) / length,
    dy: (y - oy) / length,
    index,
    length: isStraight ? length : 0
  }
}
