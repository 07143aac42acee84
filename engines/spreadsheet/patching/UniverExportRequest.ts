import type { UniverPatchSnapshot } from "./UniverPatchSnapshot.ts"

export interface UniverExportRequest {
  readonly workbookBytes: Uint8Array<ArrayBuffer>
  readonly patchSnapshot: UniverPatchSnapshot
}

/** For the same worker. The answer is a `SpreadsheetFeatureCensus` or null, at the port that comes along. */
export interface SpreadsheetFeatureCountRequest {
  readonly countedWorkbook: Uint8Array<ArrayBuffer>
}

export type UniverExportAnswer =
  | { readonly status: "completed"; readonly data: ArrayBuffer }
  /** The file can't take the edits. `code` says why. */
  | { readonly status: "failed"; readonly code: string; readonly errorMessage: string }
  /** A fault of the program. Its message stays in the worker, for it may quote a cell. */
  | { readonly status: "broken"; readonly errorName: string }
