/*
 * Lays out small tables and compares cells, row heights, empty lines and borders with worked
 * numbers. Tables are built in model units from columns of 100 pixels and rows of 20. Places and
 * heights are read from `layoutTable`, while borders are read back out of the SVG that
 * `renderTable` writes, so those tests also depend on how a line is written there. The fixture
 * measurer keeps text at sizes that can be reckoned by hand.
 */
import { describe, expect, it } from "vitest"
import { createRendererContext } from "../../fonts/RendererContext.ts"
import { aParagraph, aRun, aTextBody, squareMeasurer } from "../../layout/fixtures/aTextBody.ts"
import type { RendererTable, RendererTableCell } from "../../model/RendererSlide.ts"
import { renderTable } from "../elements/renderTable.ts"
import { aFrame, anOutline } from "../fixtures/sampleSlides.ts"
import { cellTextBody, EMPTY_CELL_LINE_PT } from "./cellTextBody.ts"
import { layoutTable } from "./layoutTableCellText.ts"

/**
 * Model lengths count in this unit, so a width of 100 * PIXEL comes out as 100 below.
 */
const PIXEL = 9525
const context = createRendererContext({ textMeasurer: squareMeasurer })

/** Columns of 100 pixels, and rows of 20. */
function aTable(
  rows: readonly (readonly RendererTableCell[])[],
  given: Partial<RendererTable> = {}
): RendererTable {
  return {
    type: "table",
    transform: aFrame(0, 0, 0, 0),
    columns: rows[0]!.map(() => ({ width: 100 * PIXEL })),
    rows: rows.map((cells) => ({ height: 20 * PIXEL, cells })),
    ...given
  }
}
/** Lines of 10 pixels. */
const aCell = (text: string, given: Partial<RendererTableCell> = {}): RendererTableCell => ({
  textBody: aTextBody(text.split("\n").map((line) => aParagraph(line))),
  ...given
})

/**
 * Stands at a grid position that the cell to its left spans. It has to be there to keep the
 * columns in step, but gets no place of its own.
 */
const covered = { hMerge: true }

const placesOf = (table: RendererTable) =>
  layoutTable(table, context).cells.map(({ x, y, cellW, cellH }) => [x, y, cellW, cellH])

/** The ends and the width of each. */
const linesOf = (table: RendererTable) =>
  Array.from(
    renderTable(table, context).content.matchAll(
      /<line x1="([^"]+)" y1="([^"]+)" x2="([^"]+)" y2="([^"]+)"[^>]* stroke-width="(\d)"/g
    ),
    (match) => match.slice(1).map(Number)
  )

describe("the cells of a table", () => {
  it("cover their spans, from the right where the text runs so", () => {
    // Six grid positions, of which two are covered, so four places come out, row by row.
    const rows = [
      [aCell("wide", { gridSpan: 2 }), covered, aCell("high", { rowSpan: 2 })],
      [aCell("a"), aCell("b"), { vMerge: true }]
    ]
    expect(placesOf(aTable(rows))).toEqual([
      [0, 0, 200, 20],
      [200, 0, 100, 40],
      [0, 20, 100, 20],
      [100, 20, 100, 20]
    ])
    // Mirrored within the width of 300: x becomes 300 - x - width, so "wide" moves from 0 to 100
    // and "high" from 200 to 0. The order of the cells stays.
    expect(placesOf(aTable(rows, { rightToLeft: true }))).toEqual([
      [100, 0, 200, 20],
      [0, 0, 100, 40],
      [200, 20, 100, 20],
      [100, 20, 100, 20]
    ])
  })

  // Three lines need 30 pixels, so a row of 20 grows to 30. Five lines need 50 where two rows have
  // 40, and the last spanned row takes the missing 10.
  it.each([
    { when: "its own text", cells: [[aCell("1\n2\n3")], [aCell("a")]], heights: [30, 20] },
    {
      when: "one that spans it and the row above",
      cells: [[aCell("1\n2\n3\n4\n5", { rowSpan: 2 })], [{ vMerge: true }]],
      heights: [20, 30]
    }
  ])("make a row higher for $when", ({ cells, heights }) => {
    const rowHeights = layoutTable(aTable(cells), context).rowHeights.map(Math.round)
    expect(rowHeights).toEqual(heights)
  })

  it("keep their text in the middle of a row that grew", () => {
    const middle = aCell("a")
    const textBody = aTextBody(middle.textBody!.paragraphs, { anchor: "ctr" })
    const { texts } = layoutTable(aTable([[aCell("1\n2\n3"), { textBody }]]), context)
    const [first, second] = texts.map(({ layout }) => layout!.lines)
    // The row has grown to 30, so one centred line of 10 lies from 10 to 20, level with the second
    // of three. Centred in the 20 first given, it would sit 5 pixels higher.
    expect(second![0]!.baseline).toBeCloseTo(first![1]!.baseline, 6)
  })
})

// The size of the paragraph's end mark counts where there is no run at all. A run without text is
// enough to bring the default back.
it.each([
  { when: "has a run without text", runs: [aRun("")], size: 40, drawn: EMPTY_CELL_LINE_PT },
  { when: "has no run", runs: [], size: 40, drawn: 40 },
  { when: "has no size either", runs: [], size: undefined, drawn: EMPTY_CELL_LINE_PT }
])("gives an empty cell a line of $drawn points when it $when", ({ runs, size, drawn }) => {
  const mark =
    size === undefined ? {} : { endParaRunProperties: aRun("", { fontSize: size }).properties }
  const body = cellTextBody(aTextBody([{ ...aParagraph(runs), ...mark }]))
  expect(body.paragraphs[0]!.endParaRunProperties?.fontSize).toBe(drawn)
})

describe("the borders of a table", () => {
  const thin = anOutline({ width: PIXEL })
  const thick = anOutline({ width: 4 * PIXEL })

  it("are drawn once between neighbours, as the wider one, and as long as they look the same", () => {
    const table = aTable([
      [{ borders: { bottom: thick } }, { borders: { bottom: thick, right: thin } }],
      [{ borders: { top: thin } }, { borders: { top: thin, left: thin } }]
    ])
    // The thick line wins at y = 20 and runs through both columns as one. Where lines meet at a
    // corner, they reach half the other's width further: 200 + 1/2 across, and 20 + 4/2 down.
    expect(linesOf(table)).toEqual([
      // Goes on into the corner that it makes with the line on the right.
      [0, 20, 200.5, 20, 4],
      [100, 20, 100, 40, 1],
      [200, 0, 200, 22, 1]
    ])
  })

  it("of the style fill the gaps that a neighbour leaves", () => {
    // Track 1 up to track 2 is the second column alone, from 100 to 200, although the cell spans
    // both.
    const borderSegments = { bottom: [{ startTrack: 1, endTrack: 2, outline: thin }] }
    const table = aTable([
      [{ gridSpan: 2, borderSegments }, covered],
      [{ borders: { top: thick } }, {}]
    ])
    const lines = [
      [0, 20, 100, 20, 4],
      [100, 20, 200, 20, 1]
    ]
    expect(linesOf(table)).toEqual(lines)
    // Each x becomes 200 - x, and the ends swap so that the smaller still comes first. Lines are
    // expected from left to right, hence the reversed list.
    const mirrored = lines.map(([from, y, to, , width]) => [200 - to!, y, 200 - from!, y, width])
    expect(linesOf({ ...table, rightToLeft: true })).toEqual(mirrored.toReversed())
  })

  it("cost nothing where there are none: 50,000 columns and rows, and a border in each", () => {
    // The grid has 2.5 billion positions but one cell in each row. Work that visits them all would
    // not end in time.
    const columns = Array.from({ length: 50_000 }, () => ({ width: PIXEL }))
    const rows = columns.map(() => ({ height: PIXEL, cells: [{ borders: { top: thin } }] }))
    expect(linesOf({ ...aTable([[]]), columns, rows })).toHaveLength(50_000)
  })
})
