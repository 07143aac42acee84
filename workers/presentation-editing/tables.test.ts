/*
 * Drives tables through a Page as a user would: a deck is written and opened, intents are applied,
 * and the projected table is read again. The helpers work on the first element of the first slide,
 * so each deck here has its table there. Cells are listed row by row, which is what the cell
 * numbers and the expected texts count on.
 */
import { expect, it } from "vitest"
import { table } from "#engines/presentation/fixtures/deckElements.ts"
import { writeDeck } from "#engines/presentation/fixtures/writeDeck.ts"
import type { SlideBounds } from "#shared/records/presentations/choices.ts"
import { Page } from "./fixtures/Page.ts"

const tableOf = (page: Page) => page.element(0).table!
/**
 * Just the first paragraph of each cell is read, so further lines of a cell don't show up here.
 */
const textsOf = (page: Page) =>
  tableOf(page).cells.map(({ textParagraphs: [paragraph] }) => paragraph!.text)

/**
 * A row is half as high as a column is wide, hence the division by two; parts adds attributes to
 * the table, such as its direction.
 */
async function opened(rows: readonly (readonly string[])[], parts?: string): Promise<Page> {
  const page = new Page()
  // Four columns are 96 units wide each, and rows 48 high.
  const at = [1, 1, rows[0]!.length, rows.length / 2] as const
  await page.open(writeDeck({ slides: [[table(rows, { at, ...(parts && { parts }) })]] }))
  return page
}

/**
 * The target is looked up anew at each call, because inserted or deleted rows change which cell
 * has a number.
 */
const type = (page: Page, cell: number, text: string) => {
  const { target } = tableOf(page).cells[cell]!.textParagraphs[0]!
  return page.apply({
    kind: "text.seedParagraph",
    target: { ...target, slideId: page.slideIds[0]!, slideNumber: 1 },
    text
  })
}

/**
 * Sides that aren't given keep their present values, so a test can change the height alone.
 */
const resize = (page: Page, transform: Partial<SlideBounds>) =>
  page.apply({
    kind: "shape.transform",
    transforms: [
      { target: page.target(0), transform: { ...page.element(0).bounds!, ...transform } }
    ]
  })

it("adds a table, writes into it, and keeps each word in its cell when rows come and go", async () => {
  const page = new Page()
  await page.open(writeDeck({ slides: [[]] }))
  const slideId = page.slideIds[0]!
  const bounds = { x: 10, y: 20, width: 300, height: 120 }
  await page.apply({ kind: "table.add", slideId, bounds, size: { rows: 2, columns: 2 } })
  expect(page.element(0)).toMatchObject({ kind: "table", bounds })
  const target = page.target(0)
  await type(page, 0, "One")
  await page.apply({ kind: "table.insert", target, axis: "row", index: 0 })
  await type(page, 0, "Two")
  // The new row pushes "One" from cell 0 to cell 2, and three rows of two columns make six cells.
  expect(textsOf(page)).toEqual(["Two", "", "One", "", "", ""])
  await page.apply({ kind: "table.delete", target, axis: "column", index: 1 })
  expect(textsOf(page)).toEqual(["Two", "One", ""])
  // Two rows shared a height of 120, so each had 60 and the third brings it to 180. The width
  // stays at 300 though a column went.
  expect(page.element(0).bounds).toEqual({ ...bounds, height: 180 })
  const saved = new Page()
  await saved.open(await page.save())
  expect(saved.slides).toEqual(page.slides)
  // A table of 76 rows is refused with an error code as the result, not with an exception.
  const huge = { rows: 76, columns: 1 }
  expect(await page.apply({ kind: "table.add", slideId, bounds, size: huge })).toBe("editor-failed")
})

it("formats cells, and says how its lines look", async () => {
  const page = await opened([
    ["a", "b"],
    ["c", "d"]
  ])
  const target = page.target(0)
  const fill = { kind: "solid", color: { kind: "srgb", hex: "C0FFEE" } } as const
  // The holes skip the second and third cell, which leaves two opposite corners of the two by two
  // table.
  const [first, , , last] = tableOf(page).cells.map(({ elementId }) => elementId)
  const cellIds = [first!, last!]
  const patch = { bold: true }
  await page.apply({ kind: "table.formatCells", target, cellIds, fill, patch })
  const changed = { fill, textParagraphs: [{ runs: [{ computed: patch }] }] }
  const { cells } = tableOf(page)
  expect([cells[0], cells[3]]).toMatchObject([changed, changed])
  // A neighbour that wasn't named must keep its empty fill.
  expect(cells[1]!.fill).toEqual({ kind: "none" })

  const border = { color: { kind: "srgb", hex: "FF0000" }, width: 2, dash: "sysDot" } as const
  const whole = { column: { from: 0, to: 2 }, row: { from: 0, to: 2 } }
  const draw = { kind: "table.borders", target, region: whole } as const
  await page.apply({ ...draw, lines: "outer", border })
  // Two columns have three lines: left edge, middle and right edge. Drawing the outer ones leaves
  // the middle at null, and the same holds for rows.
  const outer = [border, null, border]
  expect(tableOf(page).lines).toEqual({ columns: outer, rows: outer })
  // A null border takes a line away; the right edge must stay as it was drawn.
  await page.apply({ ...draw, lines: "left", border: null })
  expect(tableOf(page).lines.columns).toEqual([null, null, border])
  // A digit added to a real id gives one that no cell has, so the whole intent has to be refused
  // as stale.
  const gone = [`${first!}0`]
  expect(await page.apply({ kind: "table.formatCells", target, cellIds: gone, fill })).toBe(
    "stale-shape-target"
  )
})

it("follows its frame, but no row becomes too low for its text", async () => {
  const page = await opened([
    ["a", "b"],
    ["c\nd\ne\nf\ng", "h"],
    ["i", "j"]
  ])
  // The third row has one line like the first, so its height is taken to be the same and isn't
  // read.
  const [row, high] = tableOf(page).rows as [number, number]
  // The text needs more than its file says.
  expect(high).toBeGreaterThan(100)
  expect(page.element(0).bounds!.height).toBeCloseTo(2 * row + high)
  // A move alone must not write new heights, so they are compared exactly.
  await resize(page, { x: 0 })
  expect(tableOf(page).rows).toEqual([row, high, row])
  // The middle row can't shrink below its text, so the two others share the 80 that are left, 40
  // each. Both columns had the same width and get 200 of the 400.
  await resize(page, { width: 400, height: high + 80 })
  expect(tableOf(page).columns).toEqual([200, 200])
  expect(tableOf(page).rows.map(Math.round)).toEqual([40, Math.round(high), 40])
  // Twice the height doubles each row, so the first goes from 40 to about 80.
  await resize(page, { height: 2 * (high + 80) })
  expect(tableOf(page).rows[0]).toBeCloseTo(80, 0)
  // A height of 1 can't be met: each row stops at what its text needs, 38 for a single line.
  await resize(page, { height: 1 })
  expect(tableOf(page).rows.map(Math.round)).toEqual([38, Math.round(high), 38])
})

it("resizes single rows and columns, and leaves the others as their file has them", async () => {
  const page = await opened([
    ["a\nb\nc", "d"],
    ["e", "f"]
  ])
  const target = page.target(0)
  const [high] = tableOf(page).rows as [number]
  // The first row is given the height it already shows, which must not be stored as a wish of its
  // own; the check after the text is shortened depends on that.
  await page.apply({ kind: "table.resize", target, rows: [high, 100] })
  await page.apply({ kind: "table.resize", target, columns: [50, 142] })
  expect(tableOf(page)).toMatchObject({ rows: [high, 100], columns: [50, 142] })
  const { target: text } = tableOf(page).cells[0]!.textParagraphs[0]!
  await page.apply({
    kind: "text.replaceRuns",
    target: { ...text, slideId: page.slideIds[0]!, slideNumber: 1 },
    paragraphCount: 3,
    runs: [{ fromRunIndex: 0, text: "a" }]
  })
  // With one line left, the first row falls back to the 48 of its file, while the resized second
  // row keeps its 100.
  expect(tableOf(page).rows).toEqual([48, 100])
  // Two columns need two widths, so a list of one is refused.
  expect(await page.apply({ kind: "table.resize", target, columns: [192] })).toBe("editor-failed")
})

it("counts columns as people see them where a table begins on the right", async () => {
  const page = await opened([["a", "b", "c"]], `rtl="1"`)
  const target = page.target(0)
  // Sorting by x gives the cells from left to right, to be compared with the column number each
  // one reports.
  const seen = () =>
    tableOf(page)
      .cells.toSorted((one, other) => one.bounds!.x - other.bounds!.x)
      .map(({ tableRegion, textParagraphs }) => [tableRegion.column.from, textParagraphs[0]!.text])
  expect(seen()).toEqual([
    [0, "c"],
    [1, "b"],
    [2, "a"]
  ])
  await page.apply({ kind: "table.resize", target, columns: [48, 96, 144] })
  await page.apply({ kind: "table.delete", target, axis: "column", index: 1 })
  // Without the middle 96, the widths 48 and 144 make 192. They are stretched to the former 288,
  // so by 1.5, to 72 and 216.
  expect(tableOf(page).columns).toEqual([72, 216])
  // Index 0 means the left edge as seen, though the file's own order begins at the right.
  await page.apply({ kind: "table.insert", target, axis: "column", index: 0 })
  expect(seen()).toEqual([
    [0, ""],
    [1, "c"],
    [2, "a"]
  ])
  const border = { color: { kind: "srgb", hex: "FF0000" }, width: 2, dash: "solid" } as const
  const region = { column: { from: 0, to: 1 }, row: { from: 0, to: 1 } }
  await page.apply({ kind: "table.borders", target, region, lines: "left", border })
  // Three columns have four lines, and the left one as seen comes first.
  expect(tableOf(page).lines.columns).toEqual([border, null, null, null])
})
