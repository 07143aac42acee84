/*
 * Checks the outline and the places of the runs in a small frame. Its middle lies at x = 100, so a
 * point's lobe can be told from its x alone.
 */
import { expect, it } from "vitest"
import { CROSSING_GAP, loopPath, PATH_SAMPLES, pointOnLoop, runPositions } from "./loopGeometry.ts"

const frame = { width: 200, height: 100, inset: 10 }
const arc = Math.PI - 2 * CROSSING_GAP

it("draws a closed outline within its frame", () => {
  const path = loopPath(frame)
  expect(path).toMatch(/^M[^MLZ]+(L[^MLZ]+)+Z$/)
  const points = path.slice(1, -1).split("L")
  expect(points).toHaveLength(PATH_SAMPLES)
  const heights = points.map((point) => Number(point.split(" ")[1]))
  // A height of 100 with an inset of 10 leaves 10 to 90. The samples can miss the very top of a
  // lobe, so half a pixel of difference is allowed.
  expect(Math.min(...heights)).toBeCloseTo(10, 0)
  expect(Math.max(...heights)).toBeCloseTo(90, 0)
})

it.each([
  { count: -1, onFirst: 0, onSecond: 0 },
  { count: 0, onFirst: 0, onSecond: 0 },
  { count: 1, onFirst: 1, onSecond: 0 },
  { count: 3, onFirst: 3, onSecond: 0 },
  { count: 6, onFirst: 3, onSecond: 3 },
  // The one in the middle begins the second lobe.
  { count: 7, onFirst: 3, onSecond: 4 }
])("spreads $count runs over the lobes", ({ count, onFirst, onSecond }) => {
  const positions = runPositions(count, frame)
  expect(positions.filter(({ x }) => x > 100)).toHaveLength(onFirst)
  expect(positions.filter(({ x }) => x < 100)).toHaveLength(onSecond)
  // Half a step from the crossing.
  const step = (2 * arc) / Math.max(count, 6)
  // For a single run the step is 2 · 2.54 / 6 ≈ 0.85, which puts it at an angle of about 0.85.
  const first = pointOnLoop(Math.PI / 2 - CROSSING_GAP - step / 2, frame)
  expect(positions.slice(0, 1)).toEqual(count > 0 ? [first] : [])
})
