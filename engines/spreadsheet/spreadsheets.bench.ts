/*
 * Measures how long it takes to read and save large workbooks, how long reading blocks the thread
 * and how much memory it needs. The workbooks are built once, when the module loads, and the
 * measurements share them. Each entry of the exported list pairs a measurement with a limit, which
 * is either a fixed number or a multiple of a second measurement.
 */
import { execFileSync } from "node:child_process"
import { mkdtempSync, rmSync, writeFileSync } from "node:fs"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { fileURLToPath } from "node:url"
import { read, write } from "xlsx"
import { type Bench, timed } from "#scripts/measure.ts"
import { aColorfulWorkbook } from "./fixtures/aColorfulWorkbook.ts"
import { aLargeWorkbook } from "./fixtures/aLargeWorkbook.ts"
import { scanXlsxPart } from "./package/scanXlsxPart.ts"
import { validateXlsxPackage } from "./package/validateXlsxPackage.ts"
import { XlsxPackage } from "./package/XlsxPackage.ts"
import { createSpreadsheetUniverPreviewProjection } from "./projection/createSpreadsheetUniverPreviewProjection.ts"
import { executeUniverExportWorkerRequest } from "./rewriting/executeUniverExportWorkerRequest.ts"

const workbook = aLargeWorkbook({ rows: 50_000 })
const twiceAsLarge = aLargeWorkbook({ rows: 100_000 })
const colorful = aColorfulWorkbook({ rows: 10_000 })
const twiceAsColorful = aColorfulWorkbook({ rows: 20_000 })

/** From the file to its elements, texts and numbers. What readers make of them comes on top. */
async function lookThrough(bytes: Uint8Array): Promise<void> {
  for (const part of new XlsxPackage(bytes).parts) {
    // Each text is tried as a number first and taken as text only if that gives NaN, so both
    // attempts are within the time.
    await scanXlsxPart(part, {
      open: (scan) => scan.attribute("r"),
      text: (scan) => (Number.isNaN(scan.decimal()) ? scan.text() : undefined)
    })
  }
}

/** From the file to what the grid opens. */
async function readForGrid(bytes: Uint8Array): Promise<void> {
  const univer = createSpreadsheetUniverPreviewProjection("Spreadsheet", {
    isImplementedFunction: () => true,
    recordDynamicArrays: true
  })
  await validateXlsxPackage(bytes, { projections: { univer } })
}

/** How long others wait for the thread at most. */
async function longestStep(work: () => Promise<void>): Promise<number> {
  let longest = 0
  let last = performance.now()
  let isOver = false
  // Runs again in later turns of the event loop, so the gap between two calls shows how long the
  // thread was held. Promises that settle without leaving the turn don't end a step.
  const look = (): void => {
    const now = performance.now()
    longest = Math.max(longest, now - last)
    last = now
    if (!isOver) setImmediate(look)
  }
  look()
  await work()
  // Without this, `look` would schedule itself forever and keep the process alive.
  isOver = true
  // The step under way when the work ends counts as well: calls at 0, 3 and 45 ms and an end at 50
  // give 42.
  return Math.max(longest, performance.now() - last)
}

/**
 * Measures in a process of its own, so that what this one already holds doesn't count. The script
 * gets the file and, for a comparison, the name of a library; what it prints must be a number
 * alone, or the result is NaN.
 */
function measureMemory(...library: readonly string[]): number {
  const folder = mkdtempSync(join(tmpdir(), "workbook-"))
  const file = join(folder, "large.xlsx")
  writeFileSync(file, workbook)
  const script = fileURLToPath(new URL("fixtures/measureMemory.ts", import.meta.url))
  const printed = execFileSync(process.execPath, [script, file, ...library], { encoding: "utf8" })
  // The call above waits for the process to end, so it no longer needs the file.
  rmSync(folder, { recursive: true })
  return Number(printed)
}

/** One cell, from what a save reads of the grid to a file that can be opened again. */
async function changeOneCell(): Promise<void> {
  // Counted from 0, and the same cell as the one in `cells` below.
  const cell = { startRow: 10, startColumn: 1, endRow: 10, endColumn: 1 }
  // The bytes are copied, so the shared workbook stays as it is for the other measurements.
  const answer = await executeUniverExportWorkerRequest({
    workbookBytes: new Uint8Array(workbook),
    patchSnapshot: {
      dateSystem: "1900",
      unimplementedFunctions: [],
      worksheets: {
        Orders: {
          touched: {
            contents: [cell],
            styles: [],
            rows: [],
            columns: [],
            hasMerges: false,
            hasGridlines: false
          },
          cells: [{ row: 10, column: 1, data: { v: 7 }, style: null }],
          rows: [],
          columns: [],
          merges: [],
          isGridlinesShown: true,
          arrayFormulas: []
        }
      }
    }
  })
  // A save that failed early would otherwise pass as a fast one.
  if (answer.status !== "completed") throw new Error("The cell was not written")
}

export default [
  {
    name: "500,000 cells looked through, against xlsx reading them",
    measure: () => timed(() => lookThrough(workbook)),
    limit: { times: 0.25, of: () => timed(() => read(workbook, { dense: true })) }
  },
  {
    name: "Twice as many cells looked through",
    // Linear growth would give about 2 and quadratic growth about 4, so 2.5 leaves some room for
    // noise but none for a quadratic step that dominates.
    measure: () => timed(() => lookThrough(twiceAsLarge)),
    limit: { times: 2.5, of: () => timed(() => lookThrough(workbook)) }
  },
  {
    name: "500,000 cells read for the grid, against xlsx reading them",
    measure: () => timed(() => readForGrid(workbook)),
    limit: { times: 0.5, of: () => timed(() => read(workbook, { dense: true })) }
  },
  {
    name: "The longest step of it",
    // In milliseconds, and not relative to another measurement.
    measure: () => longestStep(() => readForGrid(workbook)),
    limit: 50
  },
  {
    name: "Memory for it, against xlsx",
    measure: () => measureMemory(),
    limit: { times: 0.5, of: () => measureMemory("xlsx") },
    unit: "bytes",
    runs: 3
  },
  {
    name: "Twice as many cells read for the grid",
    measure: () => timed(() => readForGrid(twiceAsLarge)),
    limit: { times: 2.5, of: () => timed(() => readForGrid(workbook)) }
  },
  {
    name: "Twice as many formats, merges and formulas that cells share or fill",
    measure: () => timed(() => readForGrid(twiceAsColorful)),
    limit: { times: 2.5, of: () => timed(() => readForGrid(colorful)) }
  },
  {
    name: "One changed cell in 500,000 saved, against xlsx reading and writing them",
    measure: () => timed(changeOneCell),
    limit: {
      times: 0.6,
      of: () => timed(() => write(read(workbook), { type: "buffer", compression: true }))
    }
  }
] satisfies readonly Bench[]
