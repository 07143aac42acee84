/*
 * Turns the outcome of a save into reports for `onReport`, and into telemetry where something
 * failed. `beginAttempt` starts the clock and gives a function that makes the origin, which the
 * report functions then take. Failures run through `reportDroppedChanges`, which strips file
 * content from the error before it is captured. A save that went through, and one that was
 * superseded, are reported without capturing an exception.
 */
import type { SpreadsheetWorkbookChange } from "#engines/spreadsheet/index.ts"
import { captureException, logFailure } from "../../../base/telemetry/index.ts"
import { buildEditBatchReport } from "./buildEditBatchReport.ts"
import {
  type DropReason,
  type DropStage,
  droppedChangesResult,
  type EditBatchOrigin,
  type EditBatchReport,
  type PersistRefusal,
  type SpreadsheetExporter,
  type WorkbookIdentity
} from "./editBatch.ts"
import {
  describeSpreadsheetSaveFailure,
  SpreadsheetCaptureError,
  SpreadsheetFolderPersistenceError,
  spreadsheetSaveFailureCode,
  withoutFileContent
} from "./saveErrors.ts"
import type { CapturedTransaction, LegacyTransaction } from "./transactions.ts"

type OnReport = (report: EditBatchReport) => void

interface DroppedChanges {
  readonly reason: DropReason
  readonly stage: DropStage
  readonly changes: readonly SpreadsheetWorkbookChange[]
  readonly error: unknown
}

/** Gives what reports say of a save, as it stands when they are written. `saved` is there once it has succeeded. */
export function beginAttempt(
  base: WorkbookIdentity,
  { exportMode, changes: edits }: CapturedTransaction | LegacyTransaction
): (saved?: WorkbookIdentity) => EditBatchOrigin {
  const startedAt = performance.now()
  const exporter: SpreadsheetExporter = exportMode === "legacy" ? "legacy" : "univer"
  // The duration is measured anew at each call, so call this when the export has ended and not
  // later. Without `saved` the attempt has no such key at all.
  return (saved) => {
    const exportDurationMs = performance.now() - startedAt
    const attempt = { base, edits, exporter, startedAt, exportDurationMs, ...(saved && { saved }) }
    return { attempt, canva: base, exporter }
  }
}

/** Edits that are in no file, and why. */
export function reportDroppedChanges(
  onReport: OnReport,
  { reason, stage, changes, error }: DroppedChanges,
  origin: EditBatchOrigin
): void {
  // The code is taken from the original error, because the cleaned copy is a plain `Error` that no
  // longer matches the error classes.
  const code = spreadsheetSaveFailureCode(error)
  captureException(withoutFileContent(error, code), {
    tags: { code, changes: String(changes.length) }
  })
  const result = droppedChangesResult(reason, stage, changes, code)
  // The document has them, and sends them again.
  const isDropped = reason !== "persistence_failed"
  // For a failed persistence the reason, stage and code stay in the report, but the count becomes
  // 0, since these edits aren't lost.
  onReport(buildEditBatchReport(isDropped ? result : { ...result, droppedChangeCount: 0 }, origin))
}

/** Edits that the file can't take, or that nobody could read. */
export function reportUnsavable(
  onReport: OnReport,
  error: unknown,
  changes: readonly SpreadsheetWorkbookChange[],
  origin: EditBatchOrigin
): void {
  const isCapture = error instanceof SpreadsheetCaptureError
  logFailure(
    isCapture
      ? "Reading the spreadsheet edits from the grid failed."
      : "Spreadsheet workbook autosave failed.",
    { failure: describeSpreadsheetSaveFailure(error) }
  )
  // Only the capture error class tells the two cases apart: any other error counts as a failed
  // serialization.
  const why = isCapture
    ? ({ reason: "capture_failed", stage: "capture" } as const)
    : ({ reason: "serialization_failed", stage: "apply_failure" } as const)
  reportDroppedChanges(onReport, { ...why, changes, error }, origin)
}

/** Nothing counts as saved before the service has it. `saved` is for the case that it takes it. */
export async function reportOnceAnswered(
  onReport: OnReport,
  saved: EditBatchReport,
  answer: Promise<PersistRefusal | null>,
  origin: EditBatchOrigin
): Promise<void> {
  // If `answer` rejects, nothing is reported here and the rejection goes on to the caller.
  const refusal = await answer
  const changes = origin.attempt?.edits ?? []
  if (!refusal) onReport(saved)
  else if (refusal.reason === "superseded") {
    // Another workbook took the place of this one, which is no failure: there is no error to
    // capture and no failure code in the result.
    const result = droppedChangesResult("backend_workbook_updated", "after_apply", changes)
    onReport(buildEditBatchReport(result, origin))
  } else {
    const error = new SpreadsheetFolderPersistenceError(
      refusal.code,
      "The service hasn't taken the patched workbook."
    )
    const dropped = { reason: "persistence_failed", stage: "after_apply", changes, error } as const
    reportDroppedChanges(onReport, dropped, origin)
  }
}
