/*
 * Tries fitElbow on two boxes in many positions, with each pair of sides as ends. The corners of
 * the line are worked out from the frame and adjust values it returns, so that a mistake in either
 * shows as a route that misses its ends or cuts through a box. Cases that fail are collected with
 * their placement, and the list has to be empty.
 */
import { expect, it } from "vitest"
import { type Box, type Point, runsThrough } from "../../diagram-router/routeGeometry.ts"
import { pointInFrame } from "./lineEnds.ts"
import { type ElbowLine, fitElbow } from "./placeLine.ts"

const WIDTH = 1_800_000
const HEIGHT = 900_000
/**
 * Wider than two of the stubs that a line runs before it turns, so a line fits between the boxes.
 */
const GAP = 700_000

/**
 * Top, left, bottom, right: "from" and "to" in a failed case count in this order.
 */
const sitesOf = ({ x, y, width, height }: Box) => [
  { x: x + width / 2, y },
  { x, y: y + height / 2 },
  { x: x + width / 2, y: y + height },
  { x: x + width, y: y + height / 2 }
]

/** Where its corners are on the slide, by the formulas of its preset. */
function cornersOf({ frame, geometry }: ElbowLine) {
  const { width, height, flipHorizontal, flipVertical, ...place } = frame
  const { adj1 = 50_000, adj2 = 50_000, adj3 = 50_000 } = geometry.adjustValues ?? {}
  // Adjust values are shares of 100000: 50000 of a width of 1800000 puts the corner at 900000.
  // They may lie outside of 0 to 100000, and the corner then outside of the frame.
  const [x1, y2, x3] = [(width * adj1) / 1e5, (height * adj2) / 1e5, (width * adj3) / 1e5]
  const paths: Readonly<Record<string, readonly (readonly [number, number])[]>> = {
    bentConnector2: [[width, 0]],
    bentConnector3: [
      [x1, 0],
      [x1, height]
    ],
    bentConnector4: [
      [x1, 0],
      [x1, y2],
      [width, y2]
    ],
    bentConnector5: [
      [x1, 0],
      [x1, y2],
      [x3, y2],
      [x3, height]
    ]
  }
  const turned = {
    ...place,
    width,
    height,
    ...(flipHorizontal && { flipHorizontal }),
    ...(flipVertical && { flipVertical })
  }
  return [[0, 0] as const, ...paths[geometry.preset]!, [width, height] as const].map(([x, y]) =>
    pointInFrame({ x, y }, turned)
  )
}

it("leads around both boxes, wherever they stand and whatever sides it is glued to", () => {
  const one = { x: 0, y: 0, width: WIDTH, height: HEIGHT }
  const steps = [-2, -1, -0.5, 0, 0.5, 1, 2]
  const placements = steps.flatMap((column) => steps.map((row) => ({ column, row })))
  const crossed = placements.flatMap(({ column, row }) => {
    // With less than a full step both ways the boxes would overlap, and no way would lead around
    // them.
    if (Math.abs(column) < 1 && Math.abs(row) < 1) return []
    // The extra 40000 keeps boxes of the same row from standing exactly level.
    const other = { ...one, x: column * (WIDTH + GAP), y: row * (HEIGHT + GAP) + 40_000 }
    return sitesOf(one).flatMap((start, from) =>
      sitesOf(other).flatMap((end, to) => {
        // Its corner is nowhere, so that it never stays as it is.
        const former = { preset: "bentConnector3", adjustValues: { adj1: -1 } }
        const elbow = fitElbow(former, 0, { start, end }, { start: one, end: other })!
        const route = cornersOf(elbow)
        const isFast = isNear(route[0]!, start) && isNear(route.at(-1)!, end)
        const isClear = [one, other].every((box) => !runsThrough(route, withoutEdge(box)))
        return isFast && isClear ? [] : { column, row, from, to, elbow }
      })
    )
  })
  expect(crossed).toEqual([])
})

/**
 * A frame that is too flat is widened to 12700, which can shift an end by as much; rounding adds a
 * little.
 */
const isNear = (one: Point, other: Point): boolean =>
  Math.hypot(one.x - other.x, one.y - other.y) < 13_000

/**
 * The line touches the edge where it is glued, which must not count as running through.
 */
const withoutEdge = ({ x, y, width, height }: Box): Box => ({
  x: x + 9000,
  y: y + 9000,
  width: width - 18_000,
  height: height - 18_000
})
