import type { SpreadsheetWorkbookChange } from "#engines/spreadsheet/index.ts"

export type DropReason =
  | "capture_failed"
  | "serialization_failed"
  | "edit_rejected"
  | "backend_workbook_updated"
  | "save_failed_before_remount"
  | "persistence_failed"
export type DropStage = "capture" | "apply_failure" | "after_apply" | "pending_queue"

/** What became of the edits of one save. */
export interface SpreadsheetEditBatchApplyResult {
  readonly totalChangeCount: number
  readonly appliedChangeCount: number
  readonly droppedChangeCount: number
  readonly failedChanges: readonly {
    readonly changeIndex: number
    readonly changeType: SpreadsheetWorkbookChange["type"]
  }[]
  readonly dropReason?: DropReason
  readonly dropStage?: DropStage
  readonly failureCode?: string
  readonly exportWorkerFallback?: string
}

export const droppedChangesResult = (
  dropReason: DropReason,
  dropStage: DropStage,
  changes: readonly SpreadsheetWorkbookChange[],
  failureCode?: string
): SpreadsheetEditBatchApplyResult => ({
  totalChangeCount: changes.length,
  appliedChangeCount: 0,
  droppedChangeCount: changes.length,
  failedChanges:
    failureCode === undefined
      ? []
      : changes.map(({ type: changeType }, changeIndex) => ({ changeIndex, changeType })),
  dropReason,
  dropStage,
  ...(failureCode !== undefined && { failureCode })
})

/** One state of one workbook. */
export interface WorkbookIdentity {
  readonly canvaId: string
  readonly canvaVersion: number
  readonly contentBase64: string
}

export interface SaveAttempt {
  /** What the save started from. */
  readonly base: WorkbookIdentity
  /** Absent when nothing was saved. */
  readonly saved?: WorkbookIdentity
  readonly edits: readonly SpreadsheetWorkbookChange[]
  readonly exporter: SpreadsheetExporter
  readonly exportDurationMs: number
  readonly startedAt: number
}

export type SpreadsheetExporter = "univer" | "legacy"

export interface EditBatchOrigin {
  /** Null for changes that never came to be written. */
  readonly attempt: SaveAttempt | null
  readonly canva: Pick<WorkbookIdentity, "canvaId" | "canvaVersion">
  readonly exporter: SpreadsheetExporter
}

export interface SavedWorkbooks {
  readonly baseWorkbookBase64: string
  readonly savedWorkbookBase64: string
  readonly edits: readonly SpreadsheetWorkbookChange[]
}

export interface EditBatchReport extends SpreadsheetEditBatchApplyResult {
  readonly canvaId: string
  readonly canvaVersion: number
  readonly exporter: SpreadsheetExporter
  readonly savedWorkbooks: SavedWorkbooks | null
  readonly saveMeasurements: {
    readonly decodedXlsxBytes: number
    readonly durationMs: number
    readonly exportDurationMs: number
  } | null
}

/** Why the service doesn't have a workbook that was handed on. It stays with the document, and is sent again. */
export type PersistRefusal =
  /** Somebody else has changed the document, and the person has to choose. */
  { readonly reason: "superseded" } | { readonly reason: "failed"; readonly code: string }
