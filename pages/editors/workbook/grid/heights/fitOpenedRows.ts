import type { FUniver } from "@univerjs/presets"
import type { FWorkbook } from "@univerjs/sheets/facade"
import type { Disposable } from "../../univer/disposables.ts"
import { createRowFitter } from "./createRowFitter.ts"

interface OpenedRows {
  readonly api: FUniver
  readonly workbook: FWorkbook
  /** By the sheets' ids. */
  readonly rowsToFit: ReadonlyMap<string, readonly number[]>
}

/** Makes rows as high as their texts where the file says no height. */
export function fitOpenedRows({ api, workbook, rowsToFit }: OpenedRows): Disposable {
  // It is no edit, and nothing to undo.
  const fitter = createRowFitter(api, workbook, { onlyLocal: true })
  for (const [sheetId, rows] of rowsToFit) fitter.fit(sheetId, rows)
  return fitter
}
