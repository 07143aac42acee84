/*
 * The tests build small workbooks in memory as zipped XML, encode them as base64 and give the
 * checker one from before a save and one from after it. The checker gets its counting function
 * passed in, here one that decodes the base64 first. One table of cases fixes which losses count
 * once the edits made in between are known, a single test covers input that can't be read, and a
 * last table derives the status of a batch from its counts.
 */
import { strToU8, zipSync } from "fflate"
import { expect, it } from "vitest"
import {
  countSpreadsheetFeatures,
  type SpreadsheetWorkbookChange
} from "#engines/spreadsheet/index.ts"
import { base64ToBytes, bytesToBase64 } from "../../../base/desktop-api/index.ts"
import {
  countFailedSpreadsheetEditsByKind,
  getSpreadsheetEditBatchApplyStatus
} from "./batchOutcome.ts"
import { createSpreadsheetFeatureChecker } from "./createSpreadsheetFeatureCheckReporter.ts"

const countFeatures = async (workbook: string) => countSpreadsheetFeatures(base64ToBytes(workbook))

/** With what stands behind its cells. */
const aWorkbook = (features: string, others: Readonly<Record<string, string>> = {}): string => {
  // Parts in `others` come last and so replace a default of the same path. The sheet's
  // relationships name `table1.xml` even when no such part is passed, which is how a case loses
  // its table.
  const parts = {
    "xl/workbook.xml": `<workbook><sheets><sheet name="Q1 &amp; Q2" sheetId="1" r:id="rId7"/></sheets></workbook>`,
    "xl/_rels/workbook.xml.rels": `<Relationships><Relationship Id="rId7" Target="worksheets/first.xml"/></Relationships>`,
    "xl/worksheets/first.xml": `<worksheet><sheetData/>${features}</worksheet>`,
    "xl/worksheets/_rels/first.xml.rels": `<Relationships><Relationship Id="a" Target="../tables/table1.xml"/><Relationship Id="b" Target="https://example.com/x.xml" TargetMode="External"/></Relationships>`,
    ...others
  }
  const zip = zipSync(
    Object.fromEntries(Object.entries(parts).map(([path, xml]) => [path, strToU8(xml)]))
  )
  return bytesToBase64(zip)
}

/**
 * Both links have the same cells on purpose: a check that only compared distinct references would
 * miss that one of them has gone.
 */
const links = `<hyperlinks><hyperlink ref="B2:C3"/><hyperlink ref="B2:C3"/></hyperlinks>`
const table = { "xl/tables/table1.xml": `<table id="1" ref="A1:B9"><autoFilter/></table>` }
/**
 * Zero-based, with both ends included: `range(0, 0, 5, 5)` is A1:F6, which holds the links at
 * B2:C3, while `range(7, 0, 7, 1)` is A8:B8 and leaves them alone.
 */
const range = (startRow: number, startColumn: number, endRow: number, endColumn: number) => ({
  startRow,
  startColumn,
  endRow,
  endColumn
})
/**
 * Edits name the sheet as people read it, so this is the text that `Q1 &amp; Q2` in the XML stands
 * for.
 */
const sheetName = "Q1 & Q2"

it.each<{
  when: string
  edits?: readonly SpreadsheetWorkbookChange[]
  after: string
  lost: readonly string[]
  count: number
}>([
  { when: "all is there", after: aWorkbook(links, table), lost: [], count: 0 },
  {
    when: "one of two equal links has gone",
    after: aWorkbook(`<hyperlink ref="B2:C3"/>`, table),
    lost: ["hyperlink"],
    count: 1
  },
  {
    when: "somebody emptied the cells with the links",
    edits: [{ type: "clear-all", sheetName, ranges: [range(0, 0, 5, 5)] }],
    after: aWorkbook("", table),
    lost: [],
    count: 0
  },
  {
    when: "somebody moved other cells, and the table has gone too",
    edits: [
      {
        type: "move-range",
        sheetName,
        from: range(7, 0, 7, 1),
        toSheetName: sheetName,
        to: range(8, 0, 8, 1)
      }
    ],
    after: aWorkbook(""),
    lost: ["hyperlink", "table"],
    count: 3
  }
])("counts what a save has lost when $when", async ({ edits = [], after, lost, count }) => {
  const check = createSpreadsheetFeatureChecker(countFeatures)
  const baseWorkbookBase64 = aWorkbook(links, table)
  // The count is of single features and the kinds are listed once each: two links and a table make
  // 3, but only two kinds.
  expect(await check({ baseWorkbookBase64, savedWorkbookBase64: after, edits })).toEqual({
    features_checked: true,
    features_present: ["hyperlink", "table", "sheet"],
    lost_feature_count: count,
    lost_feature_kinds: lost
  })
})

it("says so when a file can't be read", async () => {
  const check = createSpreadsheetFeatureChecker(countFeatures)
  // "AAAA" is valid base64 for three bytes that are no zip file, so decoding works and reading
  // fails.
  const saved = { baseWorkbookBase64: aWorkbook(""), savedWorkbookBase64: "AAAA", edits: [] }
  expect(await check(saved)).toEqual({ features_checked: false })
})

it.each([
  { applied: 3, failed: 1, dropped: 0, status: "partial_failure" },
  { applied: 0, failed: 1, dropped: 0, status: "failure" },
  { applied: 2, failed: 0, dropped: 1, status: "dropped" },
  { applied: 2, failed: 0, dropped: 0, status: "success" }
])("names the outcome: $status", ({ applied, failed, dropped, status }) => {
  const failedChanges = Array.from({ length: failed }, (_, changeIndex) => ({
    changeIndex,
    changeType: "set-row-height" as const
  }))
  const outcome = { appliedChangeCount: applied, droppedChangeCount: dropped, failedChanges }
  expect(getSpreadsheetEditBatchApplyStatus(outcome)).toBe(status)
  // Row heights have no counter of their own, so each failure has to turn up under the others, and
  // none when nothing failed.
  expect(countFailedSpreadsheetEditsByKind(failedChanges).failed_other_change_count).toBe(failed)
})
