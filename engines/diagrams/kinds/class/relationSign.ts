/*
 * Supplies the SVG signs at the ends of class relations. Each sign is described relative to the
 * tip of its edge, and `write` turns those points into places on the page from the tip and the
 * direction of the edge. The signs are built once in a table, and a relation end without a sign
 * yields undefined.
 */
import type { EdgeSign } from "../../layered/renderEdges.ts"
import type { EdgeEnd } from "../../layered/writeEdgePath.ts"
import { formatNumber as n } from "../../svg/formatNumber.ts"
import type { RelationEnd } from "./parseClassDiagram.ts"

/** A path whose points are given along the edge, back from its tip, and to its side. */
function write(end: EdgeEnd, points: readonly (readonly [back: number, side: number])[]): string {
  return points
    .map(([back, side]) => {
      // With the tip at 100, 50 and the direction 1, 0, the point 13 back and 7 to the side lands
      // at 87, 57.
      const x = end.x - end.directionX * back - end.directionY * side
      const y = end.y - end.directionY * back + end.directionX * side
      return `${n(x)} ${n(y)}`
    })
    .join("L")
}

/**
 * The room is the point farthest back from the tip: 13 for the triangle and 16 for the rhombus. A
 * shape that is not filled gets a colour variable of its own instead of the edge's colour.
 */
const outline = (points: readonly (readonly [number, number])[], isFilled: boolean): EdgeSign => ({
  room: points.reduce((most, [back]) => Math.max(most, back), 0),
  render: (end, color) => {
    const fill = isFilled ? color : "var(--_g)"
    return `<path class="tavrin-marker" fill="${fill}" d="M${write(end, points)}Z"/>`
  }
})

const triangle = [
  [0, 0],
  [13, 7],
  [13, -7]
] as const
const rhombus = [
  [0, 0],
  [8, 5],
  [16, 0],
  [8, -5]
] as const

const signs: Readonly<Record<RelationEnd, EdgeSign | undefined>> = {
  none: undefined,
  extension: outline(triangle, false),
  composition: outline(rhombus, true),
  aggregation: outline(rhombus, false),
  dependency: {
    room: 1,
    length: 9,
    // The path is not closed with a "Z", so the head stays two strokes that meet at the tip.
    render: (end) =>
      `<path class="tavrin-marker" d="M${write(end, [
        [9, 5],
        [0, 0],
        [9, -5]
      ])}"/>`
  },
  lollipop: {
    room: 12,
    render: ({ x, y, directionX, directionY }) => {
      // With its centre 6 behind the tip and a radius of 6, the circle touches the tip and reaches
      // 12 back, which is the room given above.
      const centre = `cx="${n(x - 6 * directionX)}" cy="${n(y - 6 * directionY)}"`
      return `<circle class="tavrin-marker" ${centre} r="6" fill="var(--_g)"/>`
    }
  }
}

export const relationSign = (end: RelationEnd): EdgeSign | undefined => signs[end]
