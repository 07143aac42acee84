/*
 * Checks where an inserted box lands on a slide of 1000 by 500. The table of cases runs
 * insertBounds with clicks, which have no size, and with a drag that is flat in one direction; the
 * last test feeds regionBetween corners in mixed order that lie beyond the slide.
 */
import { expect, it } from "vitest"
import { insertBounds, regionBetween, type BoxTool } from "./insertGeometry.ts"

/**
 * The sides differ so that a ratio taken of the wrong one shows: a shape's side is 500 * 0.25 =
 * 125, not 250.
 */
const slide = { width: 1000, height: 500 }
const click = (x: number, y: number) => ({ x, y, width: 0, height: 0 })

it.each<{ what: string; tool: BoxTool; region: object; bounds: object }>([
  {
    what: "a text in the far corner",
    tool: { kind: "text" },
    region: click(1000, 500),
    bounds: { x: 600, y: 450, width: 400, height: 50 }
  },
  {
    what: "a shape where one clicks",
    tool: { kind: "shape", shape: "rect" },
    region: click(10, 20),
    bounds: { x: 10, y: 20, width: 125, height: 125 }
  },
  {
    what: "a table with more rows than there is room for",
    tool: { kind: "table", size: { rows: 20, columns: 2 } },
    region: click(0, 100),
    bounds: { x: 0, y: 0, width: 600, height: 500 }
  },
  {
    what: "a wide box that was hardly dragged down",
    tool: { kind: "text" },
    region: { x: 100, y: 100, width: 700, height: 1 },
    bounds: { x: 100, y: 100, width: 700, height: 50 }
  }
])("puts $what", ({ tool, region, bounds }) => {
  expect(insertBounds(region as ReturnType<typeof click>, slide, tool)).toEqual(bounds)
})

it("draws a box from any corner to any other, as far as the slide goes", () => {
  // The y values are clamped from -20 and 700 to 0 and 500, and the x values sorted to 100 and
  // 300.
  expect(regionBetween({ x: 300, y: -20 }, { x: 100, y: 700 }, slide)).toEqual({
    x: 100,
    y: 0,
    width: 200,
    height: 500
  })
})
