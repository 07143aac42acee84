/*
 * Checks the path helpers on small inputs with known results: the flat list of commands, the
 * flattening of arcs, and the search for the cluster around an edge.
 */
import { expect, it } from "vitest"
import { findContainingCluster } from "./findContainingCluster.ts"
import { flattenArc } from "./flattenArc.ts"
import { flattenPath } from "./flattenPath.ts"
import { parsePathData } from "./parsePathData.ts"

const [M, L] = ["M", "L"].map((letter) => letter.charCodeAt(0)) as [number, number]

it.each([
  ["M10,10L20,20", [M, 2, 10, 10, L, 2, 20, 20]],
  ["M1e3,5", [M, 2, 1000, 5]],
  ["M.5.5", [M, 2, 0.5, 0.5]],
  ["M0,0l5,5", [M, 4, 0, 0, 5, 5]],
  ["7 M1-2", [M, 2, 1, -2]],
  ["M12345678901234567890 1.5E-1", [M, 2, Number("12345678901234567890"), 0.15]]
])("reads the path %s", (path, list) => {
  expect(parsePathData(path)).toEqual(list)
})

it("flattens arcs, also those that cannot reach their end", () => {
  const points: number[] = []
  // A radius of 0 makes the arc a straight line, which adds only its end.
  flattenArc(points, { x: 0, y: 0 }, [0, 5], false, true, { x: 9, y: 9 })
  expect(points).toEqual([9, 9])
  const path = flattenPath("M0 0A1 1 0 0 1 20 0")
  expect(path).toHaveLength(2 + 16)
  expect(path.slice(-2)).toEqual([expect.closeTo(20), expect.closeTo(0)])
  // The radius of 1 grows to 10, so the half circle around 10 0 reaches y -10 at the fourth of its
  // eight steps.
  expect(Math.min(...path)).toBeCloseTo(-10)
})

it("finds the innermost cluster that holds an edge", () => {
  const outer = { box: [0, 0, 100, 100] } as const
  const inner = { box: [10, 10, 60, 60] } as const
  const find = (...points: readonly (readonly [number, number])[]) =>
    findContainingCluster({ points: points.map(([x, y]) => ({ x, y })) }, [], [outer, inner])
  // Both boxes hold this edge, and the smaller area wins: 2500 against 10000.
  expect(find([20, 20], [50, 50])).toBe(inner)
  expect(find([70, 70], [90, 90])).toBe(outer)
  // It starts inside both boxes but runs to x 150, past their right sides.
  expect(find([50, 50], [150, 50])).toBe("")
  expect(find([200, 200], [300, 300])).toBeUndefined()
})
