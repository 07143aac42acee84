/*
 * Checks how edits wait for a save, how legacy batches join, how an incoming workbook is told from
 * the page's own saves, and how failures are named and reported. The grid is a stub with the same
 * content in each cell, so the tests turn on sizes, places and object identity and not on real
 * spreadsheet data.
 */
import { describe, expect, it } from "vitest"
import type {
  SpreadsheetWorkbookChange,
  WorkbookPatchSource,
  WorksheetPatchSource
} from "#engines/spreadsheet/index.ts"
import { classifyIncomingWorkbook } from "./incomingWorkbook.ts"
import { recordLegacyChanges, setsRichTextCellFont } from "./legacy/legacyTransactions.ts"
import {
  SpreadsheetCaptureError,
  SpreadsheetExportRefusalError,
  SpreadsheetExportWorkerError,
  spreadsheetSaveFailureCode,
  withoutFileContent
} from "./saveErrors.ts"
import { type AutosaveQueue, readLiveTransactionNow, recordUniverChanges } from "./transactions.ts"

/**
 * Each cell holds a plain 1 without `p`, so no cell of this sheet counts as rich text.
 */
const worksheet: WorksheetPatchSource = {
  getCellData: () => ({ v: 1 }),
  getCellStyle: () => null,
  getMergeData: () => [],
  getRowData: () => null,
  getColumnData: () => null,
  isGridlinesShown: () => true,
  getArrayFormulas: () => [],
  getAnnotatedRanges: () => []
}
const openGrid = (): WorkbookPatchSource => ({
  getDateSystem: () => "1900",
  getUnimplementedFunctions: () => [],
  getPartFormulas: () => [],
  getTableColumns: () => [],
  getWorksheet: () => worksheet
})
/**
 * The entries are `undefined` because only the size of the block matters to these tests. It starts
 * at the first cell, so two edits overlap, yet their cells are counted twice.
 */
const edit = (rows = 1, columns = 1): SpreadsheetWorkbookChange => ({
  type: "set-cell-content",
  sheetName: "Sheet1",
  startRow: 0,
  startColumn: 0,
  cells: Array.from({ length: rows }, () => Array.from({ length: columns }, () => undefined))
})
const modesOf = (queue: AutosaveQueue) => queue.map(({ exportMode }) => exportMode)

describe("edits that wait for their save", () => {
  it("go together while one save can hold them, and are read before the next one begins", () => {
    const grid = openGrid()
    const first = recordUniverChanges([], [edit(600, 1000)], grid)
    const second = recordUniverChanges(first.queue, [edit()], grid)
    // 600 × 1000 cells and one more make 600,001, which one save still holds.
    expect(second.queue).toMatchObject([{ changes: [{}, {}], representedCells: 600_001 }])
    // Another 600,000 would make 1,200,001. The waiting transaction is therefore captured, and the
    // new edit starts a live one.
    const third = recordUniverChanges(second.queue, [edit(600, 1000)], grid)
    expect(modesOf(third.queue)).toEqual(["univer-captured", "univer-live"])
    // A single edit of 1,001,000 cells is refused outright, even with an empty queue.
    expect(() => recordUniverChanges([], [edit(1001, 1000)], grid)).toThrow(RangeError)
  })

  it("are dropped with all that came later when their grid is gone", () => {
    const { queue } = recordUniverChanges([], [edit()], openGrid())
    const [transaction] = queue
    if (transaction?.exportMode !== "univer-live") throw new Error("nothing was recorded")
    // The grid handed in is another object than the one the edit was recorded with. The two
    // dropped changes are the recorded one and the later one passed as the last argument.
    const read = readLiveTransactionNow(queue, transaction, openGrid(), [edit()])
    expect(read.queue).toEqual([])
    expect(read.failure?.dropped).toHaveLength(2)
    expect(spreadsheetSaveFailureCode(read.failure?.error)).toBe("capture:GridUnavailableError")
  })
})

/**
 * The patch source is null here, so each cell that gets a font counts as one that may hold rich
 * text.
 */
const record = (queue: AutosaveQueue, change: SpreadsheetWorkbookChange, payloadBytes: number) =>
  recordLegacyChanges(queue, [change], payloadBytes, () => null)
const setsFont = (queue: AutosaveQueue) =>
  queue.map((batch) => batch.exportMode === "legacy" && setsRichTextCellFont(batch))

describe("edits that say what is in the cells", () => {
  it("go together while one save can hold them", () => {
    const first = record([], edit(), 10)
    const second = record(first, edit(), 20)
    // 10 + 20 − 1 = 29 bytes: `[a]` and `[b]` become `[a,b]`, which loses two brackets and gains a
    // comma.
    expect(second).toMatchObject([{ payloadBytes: 29, representedCells: 2, changes: [{}, {}] }])
    // Two limits are passed in turn: the bytes with 29 + 32,000,000 − 1 = 32,000,028, and the
    // cells with 2 + 1,000,000 = 1,000,002.
    expect(record(second, edit(), 32_000_000)).toHaveLength(2)
    expect(record(second, edit(1000, 1000), 10)).toHaveLength(2)
  })

  it("can't change the font of a text with several looks unless they bring the text", () => {
    const place = { sheetName: "Sheet1", startRow: 0, startColumn: 0 }
    const style: SpreadsheetWorkbookChange = {
      type: "set-cell-style",
      ...place,
      cells: [[{ bold: true }]]
    }
    const styled = record([], style, 10)
    expect(setsFont(styled)).toEqual([true])
    // The content edit covers the same cell and joins the batch, so the text comes along with its
    // new font.
    expect(setsFont(record(styled, edit(), 10))).toEqual([false])
    // With a grid to ask, the cell turns out to be plain, and the style alone is enough.
    expect(setsFont(recordLegacyChanges([], [style], 10, openGrid))).toEqual([false])
  })
})

it("knows its own saves among the workbooks that a document brings", () => {
  // The three differ in content alone. The cast to `never` lets them stand where a fuller workbook
  // type is expected.
  const [one, two, three] = ["1", "2", "3"].map((contentBase64) => ({
    canvaId: "c",
    canvaVersion: 1,
    contentBase64
  })) as [never, never, never]
  const known = {
    acknowledged: [{ saved: two, superseded: one }],
    displayed: two,
    pendingSave: null
  }
  // `two` is both displayed and acknowledged, and the acknowledgement wins. Only without it, as in
  // the third case, does it count as displayed.
  expect(classifyIncomingWorkbook(known, two)).toEqual({ kind: "acknowledged", acknowledged: [] })
  expect(classifyIncomingWorkbook(known, one)).toEqual({ kind: "unacknowledged" })
  expect(classifyIncomingWorkbook({ ...known, acknowledged: [] }, two)).toEqual({
    kind: "displayed"
  })
  expect(classifyIncomingWorkbook(known, three)).toEqual({ kind: "new" })
})

// The first row shows that a refusal code with a colon of its own is kept whole. In the third, the
// cause is a plain `Error`, whose name says nothing, hence `unknown`.
it.each([
  [
    new SpreadsheetExportRefusalError("preview:row_count_exceeded", "x"),
    "refusal:preview:row_count_exceeded"
  ],
  [new SpreadsheetExportWorkerError("unavailable", "x"), "worker:unavailable"],
  [
    new SpreadsheetCaptureError("snapshot-failed", "x", { cause: new Error("x") }),
    "capture:unknown"
  ],
  [new TypeError("x"), "export:TypeError"]
])("names %s %s", (error, code) => {
  expect(spreadsheetSaveFailureCode(error)).toBe(code)
})

it("reports a failure without what stood in the cells", () => {
  const cause = new Error("Salary of Birgit: 4200")
  // The figure stands in the message of the error and of its cause. A stack usually begins with
  // the message too, so both stacks are checked as well.
  const reported = withoutFileContent(new TypeError("Salary: 4200", { cause }), "export:TypeError")
  expect(reported).toMatchObject({
    name: "TypeError",
    message: "Spreadsheet save failed: export:TypeError",
    cause: { message: "Spreadsheet save failed: Error" }
  })
  expect(`${reported.stack}${(reported.cause as Error).stack}`).not.toContain("4200")
})
