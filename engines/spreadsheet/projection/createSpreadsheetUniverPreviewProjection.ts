import type { IStyleData, IWorkbookData, IWorksheetData } from "@univerjs/core"
import { RELATIONSHIP_TYPES } from "../../office-files/index.ts"
import { readWorksheet } from "../cells/readWorksheet.ts"
import { scanXlsxPart } from "../package/scanXlsxPart.ts"
import type { XlsxModuleDefinition } from "../package/XlsxModuleRunner.ts"
import type { XlsxWorkbook } from "../package/XlsxWorkbook.ts"
import {
  EMPTY_PREVIEW_METRICS,
  type SpreadsheetPreviewMetrics
} from "../preview-limits/SpreadsheetPreviewMetrics.ts"
import { createWorksheetSnapshot, type WorksheetMetrics } from "../snapshot/WorksheetSnapshot.ts"
import { createReadTotals, XLSX_READ_LIMITS } from "../snapshot/XlsxReadLimits.ts"
import { readSharedStrings } from "../texts/SharedStrings.ts"

type SheetMetrics = Omit<SpreadsheetPreviewMetrics, "decodedBytes" | "uncompressedBytes">

/** A workbook as the grid opens it. */
export interface SpreadsheetUniverPreview {
  readonly workbookData: IWorkbookData
  readonly metrics: SheetMetrics
}

/** The label becomes the workbook's name in the grid. */
export function createSpreadsheetUniverPreviewProjection(
  label: string
): XlsxModuleDefinition<SpreadsheetUniverPreview> {
  return {
    failureMode: "required",
    createFallback: () => {
      throw new Error("There is no workbook without its sheets.")
    },
    async openSession(workbook) {
      const strings = await readSharedStrings(workbook)
      const { styles, styleIds } = await readNumberFormats(workbook)
      const totals = createReadTotals()
      const limits = XLSX_READ_LIMITS
      const sheets: IWorksheetData[] = []
      const allMetrics: WorksheetMetrics[] = []
      return {
        async readWorksheet(worksheet) {
          const hidden = { visible: 0, hidden: 1, veryHidden: 2 }[worksheet.state]
          const snapshot = createWorksheetSnapshot(worksheet.name, worksheet.place, { hidden })
          const context = { namespaceUri: workbook.namespaceUri, strings, styleIds, limits, totals }
          await readWorksheet(worksheet, snapshot, context)
          const { data, metrics } = snapshot
          data.rowCount = Math.max(limits.minimumRowCount, metrics.rowCount + limits.spareRowCount)
          data.columnCount = Math.max(
            limits.minimumColumnCount,
            metrics.columnCount + limits.spareColumnCount
          )
          sheets.push(data)
          allMetrics.push(metrics)
        },
        finish: () => ({
          workbookData: {
            id: "workbook",
            name: label,
            appVersion: "1.6.3",
            locale: "enUS" as IWorkbookData["locale"],
            styles,
            sheetOrder: sheets.map(({ id }) => id),
            sheets: Object.fromEntries(sheets.map((sheet) => [sheet.id, sheet])),
            resources: []
          },
          metrics: sumMetrics(allMetrics)
        })
      }
    }
  }
}

function sumMetrics(sheets: readonly WorksheetMetrics[]): SheetMetrics {
  const { decodedBytes: _, uncompressedBytes: __, ...empty } = EMPTY_PREVIEW_METRICS
  return sheets.reduce<SheetMetrics>(
    (sum, sheet) => ({
      sheetCount: sum.sheetCount + 1,
      maxRowCount: Math.max(sum.maxRowCount, sheet.rowCount),
      maxColumnCount: Math.max(sum.maxColumnCount, sheet.columnCount),
      maxNonEmptyCellsPerSheet: Math.max(sum.maxNonEmptyCellsPerSheet, sheet.nonEmptyCellCount),
      totalNonEmptyCells: sum.totalNonEmptyCells + sheet.nonEmptyCellCount,
      totalMergeRanges: sum.totalMergeRanges + sheet.mergeRangeCount,
      totalMergedCells: sum.totalMergedCells + sheet.mergedCellCount,
      maxMergedCellsPerRange: Math.max(sum.maxMergedCellsPerRange, sheet.maxMergedCellsPerRange)
    }),
    empty
  )
}

const BUILT_IN: Readonly<Record<number, string>> = { 14: "yyyy-mm-dd", 9: "0%", 10: "0.00%" }

async function readNumberFormats({ package: source, part, namespaceUri }: XlsxWorkbook) {
  const styles: Record<string, IStyleData> = {}
  const styleIds: (string | undefined)[] = []
  const [stylesPart] = await source.linkedParts(part.name, RELATIONSHIP_TYPES.styles)
  if (!stylesPart) return { styles, styleIds }
  const formats = new Map(Object.entries(BUILT_IN).map(([id, code]) => [Number(id), code]))
  let isInCells = false
  await scanXlsxPart(stylesPart, {
    open(scan) {
      if (scan.namespaceUri !== namespaceUri) return
      if (scan.localName === "cellXfs") isInCells = true
      if (scan.localName === "numFmt") {
        formats.set(scan.wholeAttribute("numFmtId") ?? 0, scan.attribute("formatCode") ?? "")
      }
      if (!isInCells || scan.localName !== "xf") return
      const pattern = formats.get(scan.wholeAttribute("numFmtId") ?? 0)
      const id = pattern === undefined ? undefined : `${styleIds.length}`
      if (id !== undefined) styles[id] = { n: { pattern: pattern! } }
      styleIds.push(id)
    },
    close(scan) {
      if (scan.localName === "cellXfs") isInCells = false
    }
  })
  return { styles, styleIds }
}
