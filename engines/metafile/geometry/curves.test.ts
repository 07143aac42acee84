/*
 * Checks the curve and arc helpers against values worked out by hand: where arcs are cut, how
 * closely flattened curves follow, the table-based trigonometry and the diamond test for pixels.
 * Each test calls the functions directly and shares no state with the others; `farthest` measures
 * the error for the flattening test.
 */
import { expect, it } from "vitest"
import { angleArcPieces, circularArcBezier } from "./angleArcs.ts"
import { flattenBezier } from "./flattenBezier.ts"
import { inDiamond } from "./inDiamond.ts"
import { approximateArcAngle, polygonTrig } from "./polygonTrig.ts"

// From 0 to 180 there is one cut inside, at 90, but three quarters are counted, so an empty piece
// [180, 180] fills up the list. For -450 the remainder of -90 comes first, then the whole turn in
// two arcs, from -90 to -360 and on to -450.
it.each([
  { start: 0, sweep: 45, pieces: [[0, 45]] },
  {
    start: 10,
    sweep: 100,
    pieces: [
      [10, 90],
      [90, 110]
    ]
  },
  {
    start: 0,
    sweep: 180,
    pieces: [
      [0, 90],
      [90, 180],
      [180, 180]
    ]
  },
  {
    start: 0,
    sweep: -450,
    pieces: [
      [0, -90],
      [-90, -90],
      [-90, -180],
      [-180, -270],
      [-270, -360],
      [-360, -360],
      [-360, -450],
      [-450, -450]
    ]
  }
])("cuts an arc of $sweep degrees from $start on at the quarters", ({ start, sweep, pieces }) => {
  expect(angleArcPieces(start, sweep).map(({ from, to }) => [from, to])).toEqual(pieces)
})

it("follows a curve closely, with fewer pieces where it is straight", () => {
  const control = [0, 0, 0, 400, 800, 400, 800, 0] as const
  const points: number[] = []
  flattenBezier(...control, points)
  expect(points.slice(-2)).toEqual([800, 0])
  // The start is put back in front, since `flattenBezier` leaves it out.
  expect(farthest(control, [0, 0, ...points])).toBeLessThan(1)
  const straight: number[] = []
  // Evenly spaced control points make both bends 0, so a single step reaches the end.
  flattenBezier(0, 0, 100, 100, 200, 200, 300, 300, straight)
  expect(straight).toEqual([300, 300])
})

/** How far the middle between two points lies from the nearest point of the curve. */
function farthest(p: readonly number[], points: readonly number[]): number {
  // Neighbouring samples of the curve tested here are at most 0.3 apart, and a sample is never
  // nearer than the curve itself, so the result errs on the high side.
  const curve = Array.from({ length: 4001 }, (_, i) => {
    const [t, u] = [i / 4000, 1 - i / 4000]
    const at = (k: 0 | 1) =>
      u ** 3 * p[k]! + 3 * u * u * t * p[k + 2]! + 3 * u * t * t * p[k + 4]! + t ** 3 * p[k + 6]!
    return [at(0), at(1)] as const
  })
  let most = 0
  for (let i = 0; i + 3 < points.length; i += 2) {
    const x = (points[i]! + points[i + 2]!) / 2
    const y = (points[i + 1]! + points[i + 3]!) / 2
    most = Math.max(most, Math.min(...curve.map(([cx, cy]) => Math.hypot(cx - x, cy - y))))
  }
  return most
}

it("has whole values at the quarters of a turn", () => {
  // `toEqual` tells 0 from -0, so the sign of a zero counts here, too.
  expect(polygonTrig(Math.PI / 2)).toEqual({ cos: 0, sin: 1 })
  expect(polygonTrig(-Math.PI / 2)).toEqual({ cos: 0, sin: -1 })
  expect(approximateArcAngle(-1, 0)).toBe(Math.PI)
  expect(approximateArcAngle(1, -1)).toBeCloseTo(1.75 * Math.PI)
  expect(circularArcBezier(0, 0, 10, 10, 0, 90).slice(4)).toEqual([0, -10])
})

it("counts the boundary of a pixel's diamond as the rule says", () => {
  // The first two offsets lie on the boundary, as 4 + 4 equals 8, in the upper right part, whose
  // bit is 32. The third adds up to 7 and is inside under any rule.
  expect([inDiamond(4, -4, 1, 16), inDiamond(4, -4, 1, 32), inDiamond(4, -3, 1, 0)]).toEqual([
    false,
    true,
    true
  ])
})
