/*
 * Checks the way from a range of cells to a styled overlay: resolving it to a rectangle, cutting
 * that at its pane, and writing the style. A small made-up grid stands in for the real one, so
 * each expected number can be worked out from its cell sizes, scroll and scale. Comment bubbles
 * and turned drawings are checked on plain rectangles.
 */
import { describe, expect, it } from "vitest"
import { drawingAnchorInsets } from "./anchorInsets.ts"
import { getGridClippedDrawingStyle, getSpreadsheetCommentBubbleStyle } from "./overlayStyles.ts"
import { clipSpreadsheetRect, turnedSpill } from "./placedRect.ts"
import { createSpreadsheetRangeRectResolver } from "./rangeRectResolver.ts"

/** Cells of 100 by 20 pixels, in a grid whose scrolling pane begins at 46, 24 without frozen rows. */
const resolverFor = ({ frozenRows = 0, scrollY = 0, scale = 1 } = {}) =>
  createSpreadsheetRangeRectResolver({
    freeze: {
      columns: { count: 0, scrollStart: 0 },
      rows: { count: frozenRows, scrollStart: frozenRows }
    },
    getCellWithCoordByIndex: (row, column) => ({
      startX: column * 100,
      endX: column * 100 + 100,
      startY: row * 20,
      endY: row * 20 + 20
    }),
    mainGridRect: { left: 46, top: 24 + frozenRows * 20 * scale, width: 600, height: 400 },
    scaleX: scale,
    scaleY: scale,
    scrollX: 0,
    scrollY
  })
/**
 * Column 1 alone, which begins at 146 on the screen at full scale: 46 for the pane and 100 for
 * column 0.
 */
const rows = (startRow: number, endRow: number) => ({
  startRow,
  endRow,
  startColumn: 1,
  endColumn: 1
})

describe("what lies over the grid", () => {
  it("moves with its cells, is cut at the edge of its pane, and goes with it", () => {
    const resolve = resolverFor({ scrollY: 30 })
    // Scrolled by 30, the rows reach from -6 to 54. The pane begins at 24, so 30 pixels are left.
    expect(resolve(rows(0, 2))).toMatchObject({ left: 146, top: 24, width: 100, height: 30 })
    // Row 0 ends at 14, above the pane.
    expect(resolve(rows(0, 0))).toBeNull()
    expect(resolverFor({ scale: 2 })(rows(1, 1))).toMatchObject({ left: 246, top: 64, height: 40 })
  })

  it("stays with frozen rows, and ends where they do", () => {
    const resolve = resolverFor({ frozenRows: 2, scrollY: 60 })
    // Frozen rows ignore the scroll: both stay between 24 and the scrolling pane's start at 64.
    expect(resolve(rows(0, 1))).toMatchObject({ top: 24, height: 40 })
    // From the second frozen row to the seventh, which has scrolled up to the frozen ones.
    expect(resolve(rows(1, 6))).toMatchObject({ top: 44, height: 60 })
    // The fifth row is half under the frozen ones.
    expect(resolverFor({ frozenRows: 2, scrollY: 50 })(rows(4, 4))).toMatchObject({
      top: 64,
      height: 10
    })
  })

  it("begins and ends where its anchor says", () => {
    const anchor = { startRow: 1, startColumn: 0, endRow: 3, endColumn: 2 }
    const resolve = resolverFor()
    const place = (more: object) =>
      resolve(anchor, { insets: drawingAnchorInsets({ ...anchor, ...more }) })
    const startOffset = { x: 10, y: 5 }
    // An end offset of 0, 0 moves the marker to row 4 and column 3, whose start is where the last
    // cell ends. That gives 300 - 10 and 80 - 25.
    expect(place({ startOffset, endOffset: { x: 0, y: 0 } })).toMatchObject({
      left: 56,
      top: 49,
      width: 290,
      height: 55
    })
    // 30 into column 2 is 230, less the 10 at the start. The 900 is held to the row's 20, so the
    // height stays 55.
    expect(place({ startOffset, endOffset: { x: 30, y: 900 } })).toMatchObject({
      width: 220,
      height: 55
    })
    expect(place({ size: { width: 70, height: 33 } })).toMatchObject({ width: 70, height: 33 })
  })

  // At 90 degrees the frame already has the turned shape, so nothing spills. At 45 the body is
  // 84.85 pixels high in a frame of 20, and half of the rest goes to each side.
  it.each([
    [90, 0, 0],
    [45, 0, 32.43],
    [0, 0, 0]
  ])("reaches past its frame when it is turned by %i degrees", (degrees, x, y) => {
    const spill = turnedSpill({ width: 100, height: 20 }, degrees)
    expect(spill.x).toBeCloseTo(x, 1)
    expect(spill.y).toBeCloseTo(y, 1)
  })

  it("is outside when it only touches the pane, unless its turned body reaches in", () => {
    const pane = { left: 0, top: 0, width: 100, height: 100 }
    const rect = { left: -50, top: 10, width: 50, height: 10 }
    expect(clipSpreadsheetRect(rect, pane, { x: 0, y: 0 })).toBeNull()
    // The spill only decides whether it is seen. The cut frame itself has no width left, and is
    // given the least of 1.
    expect(clipSpreadsheetRect(rect, pane, { x: 5, y: 0 })).toMatchObject({ left: 0, width: 1 })
  })

  it("is drawn whole and cut at its pane, in its own pixels", () => {
    const placed = resolverFor({ scrollY: 30, scale: 2 })(rows(0, 2))!
    // On the screen it is 120 high from -36, and the style halves that to 60 before scaling. The
    // pane cuts 60 screen pixels from the top, so 30 of its own. Negative insets are sides where
    // the pane reaches further than the drawing.
    expect(getGridClippedDrawingStyle(placed)).toMatchObject({
      top: -36,
      height: 60,
      clipPath: "inset(30px -100px -170px -100px)"
    })
  })

  it("keeps the bubble of a comment within the grid", () => {
    const container = { left: 100, top: 50, width: 800, height: 600 }
    // 800 would be too far right: 900 less the bubble's 320 and the gap of 12 leaves 568. The top
    // is held 12 below the container's 50.
    expect(getSpreadsheetCommentBubbleStyle({ left: 700, top: 4 }, container)).toMatchObject({
      left: 568,
      top: 62
    })
    expect(getSpreadsheetCommentBubbleStyle({ left: 200, top: 300 }, container)).toMatchObject({
      left: 300,
      top: 338
    })
  })
})
