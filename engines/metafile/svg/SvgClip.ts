import { SEGMENT, segmentLength } from "../geometry/PathBuilder.ts"
import type { FillRule } from "../geometry/PathTarget.ts"

/** A clip of an SVG surface: a path, and the clips that cut it in turn. */
export interface SvgClip extends ClipPath {
  /** The data of the path. */
  readonly d: string
  /** How many clips it stands for, with itself. */
  readonly depth: number
}

export interface ClipPath {
  readonly parent: SvgClip | null
  readonly segs: readonly number[]
  readonly rule: FillRule
  /** Of a path that is an upright rectangle. */
  readonly sides: Sides | null
  /** Nothing outside shows. */
  readonly reach: Sides
}

export interface Sides {
  readonly left: number
  readonly top: number
  readonly right: number
  readonly bottom: number
}

/**
 * What a path leaves of a clip, in as few paths as possible: a browser draws what lies under several slowly,
 * and under thousands not at all. Gives the clip itself when the path changes nothing.
 */
export function narrowClip(
  clip: SvgClip | null,
  segs: readonly number[],
  rule: FillRule,
  { width, height }: { readonly width: number; readonly height: number }
): SvgClip | ClipPath | null {
  // Beyond the edges of the picture, so that they stay sharp.
  const whole = { left: -1, top: -1, right: width + 1, bottom: height + 1 }
  const around = clip?.reach ?? whole
  const rectangle = rectangleOf(segs)
  if (!rectangle) {
    const bounds = boundsOf(segs)
    let parent = clip
    while (parent?.sides && covers(parent.sides, bounds)) parent = parent.parent
    return { parent, segs, rule, sides: null, reach: meeting(bounds, around) }
  }
  let sides = {
    left: rectangle.left <= 0 ? whole.left : rectangle.left,
    top: rectangle.top <= 0 ? whole.top : rectangle.top,
    right: rectangle.right >= width ? whole.right : rectangle.right,
    bottom: rectangle.bottom >= height ? whole.bottom : rectangle.bottom
  }
  if (covers(sides, around)) return clip
  let parent = clip
  for (; parent?.sides; parent = parent.parent) sides = meeting(sides, parent.sides)
  return { parent, segs: rectangleSegments(sides), rule, sides, reach: meeting(sides, around) }
}

export function rectangleSegments({ left, top, right, bottom }: Sides): readonly number[] {
  const { move, line, close } = SEGMENT
  return [move, left, top, line, right, top, line, right, bottom, line, left, bottom, close]
}

export function covers(one: Sides, other: Sides): boolean {
  return (
    one.left <= other.left &&
    one.top <= other.top &&
    one.right >= other.right &&
    one.bottom >= other.bottom
  )
}

export function meeting(one: Sides, other: Sides): Sides {
  const left = Math.max(one.left, other.left)
  const top = Math.max(one.top, other.top)
  return {
    left,
    top,
    right: Math.max(left, Math.min(one.right, other.right)),
    bottom: Math.max(top, Math.min(one.bottom, other.bottom))
  }
}

/** The box around all points of a path. */
export function boundsOf(segs: readonly number[]): Sides {
  let [left, top, right, bottom] = [Infinity, Infinity, -Infinity, -Infinity]
  for (let i = 0; i < segs.length;) {
    const next = i + segmentLength(segs[i])
    for (let at = i + 1; at < next; at += 2) {
      left = Math.min(left, segs[at]!)
      right = Math.max(right, segs[at]!)
      top = Math.min(top, segs[at + 1]!)
      bottom = Math.max(bottom, segs[at + 1]!)
    }
    i = next
  }
  return left <= right ? { left, top, right, bottom } : { left: 0, top: 0, right: 0, bottom: 0 }
}

/** The sides of a path that is one upright rectangle, or null for any other. */
export function rectangleOf(segs: readonly number[]): Sides | null {
  const { move, line, close } = SEGMENT
  const [a, ax = 0, ay = 0, b, bx = 0, by = 0, c, cx = 0, cy = 0, d, dx = 0, dy = 0, e, f] = segs
  const isFigure = a === move && b === line && c === line && d === line && e === close
  // A canvas ends each rectangle with a move.
  const isAlone = segs.length === 13 || (segs.length === 16 && f === move)
  const isFlat = ay === by && bx === cx && cy === dy && dx === ax
  const isSteep = ax === bx && by === cy && cx === dx && dy === ay
  if (!isFigure || !isAlone || !(isFlat || isSteep)) return null
  return {
    left: Math.min(ax, cx),
    top: Math.min(ay, cy),
    right: Math.max(ax, cx),
    bottom: Math.max(ay, cy)
  }
}
