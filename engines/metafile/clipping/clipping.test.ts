/*
 * Checks how regions combine: the exact rectangles that each operation leaves on whole pixels,
 * whether a result without bounds is reported, and that repeated narrowing doesn't make a region
 * grow.
 */
import { expect, it } from "vitest"
import type { ClipRegion } from "../geometry/ClipRegion.ts"
import { rectClipShape } from "./clipShapes.ts"
import { combineClipRegions } from "./combineClipRegions.ts"
import { scanlineCombine, type CombineOp } from "./scanlineRegions.ts"

const square = (x: number, y: number, side = 10): ClipRegion => [rectClipShape(x, y, side, side)]
const domain = { x: 0, y: 0, w: 20, h: 20 }

// Null stands for everything, so the exclusion from it is bounded by `domain`: 20 less 19 leaves a
// strip one pixel wide on two sides. In the last case, rows 1 and 2 have their middles, 1.5 and
// 2.5, between 0.6 and 2.6.
it.each<{
  op: CombineOp
  a: ClipRegion | null
  b: ClipRegion | null
  rects: readonly (readonly [number, number, number, number])[]
}>([
  { op: "intersect", a: square(0, 0), b: square(5, 5), rects: [[5, 5, 5, 5]] },
  { op: "union", a: square(0, 0), b: square(10, 0), rects: [[0, 0, 20, 10]] },
  { op: "xor", a: square(3, 3), b: square(3, 3), rects: [] },
  { op: "complement", a: square(0, 0), b: square(0, 5), rects: [[0, 10, 10, 5]] },
  {
    op: "exclude",
    a: null,
    b: square(0, 0, 19),
    rects: [
      [19, 0, 1, 19],
      [0, 19, 20, 1]
    ]
  },
  // The pixels whose centres lie inside.
  { op: "replace", a: null, b: square(0.5, 0.6, 2), rects: [[0, 1, 2, 2]] }
])("combines regions on whole pixels: $op", ({ op, a, b, rects }) => {
  const { region } = scanlineCombine(a, b, op, domain)
  expect(
    region?.flatMap(({ cmds }) =>
      cmds.map((cmd) => cmd.op === "rect" && [cmd.x, cmd.y, cmd.w, cmd.h])
    )
  ).toEqual(rects)
})

it("says when a region has no end", () => {
  expect(scanlineCombine(null, square(0, 0), "exclude")).toMatchObject({ exact: false })
  expect(scanlineCombine(square(0, 0), square(5, 5), "union")).toMatchObject({ exact: true })
})

it("keeps one rectangle of a thousand that narrow each other", () => {
  let region: ClipRegion | null = null
  // Each square moves the left edge by a thousandth, so each step replaces the rectangle held so
  // far; appending would leave a thousand shapes.
  for (let i = 0; i < 1000; i++) {
    region = combineClipRegions(region, square(i / 1000, 0), "intersect").region
  }
  expect(region).toHaveLength(1)
})
