/*
 * Finds the text position under a pointer among several drawn texts. Both searches convert the
 * pointer into each text's own coordinates, take the nearest line and let the caret code choose
 * the offset in it. One accepts the closest text however far away it is, the other needs the
 * pointer to be within a line's reach.
 */
import { nearestLine, offsetAtX, type TextPosition } from "./caret.ts"
import type { TextLayout } from "./readTextLayout.ts"

export interface TextHit<Layout extends TextLayout> extends TextPosition {
  readonly layout: Layout
}

/** In the coordinates of the drawn text. */
function localPointFrom({ host }: TextLayout, clientX: number, clientY: number): DOMPoint | null {
  // Null while the element has no screen matrix; both searches then skip that layout.
  const matrix = host.getScreenCTM()
  return matrix && new DOMPoint(clientX, clientY).matrixTransform(matrix.inverse())
}

/** The nearest place in any of the texts. */
export function hitTestLayouts<Layout extends TextLayout>(
  layouts: readonly Layout[],
  clientX: number,
  clientY: number
): TextHit<Layout> | null {
  let nearest: { readonly hit: TextHit<Layout>; readonly distance: number } | null = null
  for (const layout of layouts) {
    const point = localPointFrom(layout, clientX, clientY)
    if (!point) continue
    const line = nearestLine(layout, point.y)
    // Zero inside the line's reach. A point 3 below and 4 beside it is 5 away.
    const distance = Math.hypot(
      outside(point.y, line.y, line.height),
      outside(point.x, ...reachOf(line))
    )
    // At equal distance the earlier layout stays.
    if (nearest && nearest.distance <= distance) continue
    nearest = { hit: { ...offsetAtX(line, point.x), layout }, distance }
  }
  return nearest?.hit ?? null
}

/** Null where the pointer is on no letter and no empty line. */
export function hitTestTextRegions<Layout extends TextLayout>(
  layouts: readonly Layout[],
  clientX: number,
  clientY: number
): TextHit<Layout> | null {
  // The first layout that is hit wins, so their order decides where texts overlap.
  for (const layout of layouts) {
    const point = localPointFrom(layout, clientX, clientY)
    if (!point) continue
    const line = nearestLine(layout, point.y)
    const isOn =
      outside(point.y, line.y, line.height) === 0 && outside(point.x, ...reachOf(line)) === 0
    if (isOn) return { ...offsetAtX(line, point.x), layout }
  }
  return null
}

/**
 * How far a place lies beyond a stretch: with start 10 and size 20, 5 gives 5, 15 gives 0 and 33
 * gives 3.
 */
const outside = (at: number, start: number, size: number): number =>
  Math.max(start - at, at - start - size, 0)

/** An empty line has no letter that one could meet. */
const EMPTY_REACH = 40

function reachOf({ chars, emptyX }: TextLayout["lines"][number]): [start: number, size: number] {
  const boxes = chars()
  if (boxes.length === 0) return [emptyX - EMPTY_REACH, 2 * EMPTY_REACH]
  // The outermost edges are searched for, since the first character in the text needn't be the
  // leftmost one.
  const start = Math.min(...boxes.map(({ x }) => x))
  return [start, Math.max(...boxes.map(({ x, width }) => x + width)) - start]
}
