/*
 * Chooses what a person is told when edits didn't reach the file. The drop reason gives the kind
 * of toast, and the failure code may then narrow it. A second table maps failure codes to reasons
 * that can be explained.
 */
import type { DropReason, EditBatchReport } from "./editBatch.ts"

export type SaveToastKind =
  | "save_error"
  | "reload_to_save"
  | "edit_reverted"
  | "conditional_format_reverted"

/**
 * The record must name each `DropReason`, so a new one doesn't compile until somebody decides on
 * its toast. `undefined` means that none is shown.
 */
const SAVE_TOAST_BY_DROP_REASON: Readonly<Record<DropReason, SaveToastKind | undefined>> = {
  capture_failed: "save_error",
  serialization_failed: "save_error",
  edit_rejected: "edit_reverted",
  save_failed_before_remount: "save_error",
  // The header says it, and all is there.
  persistence_failed: undefined,
  backend_workbook_updated: undefined
}

/** What the person is told of edits that didn't arrive. */
export function getSaveToast({
  dropReason,
  failureCode
}: Pick<EditBatchReport, "dropReason" | "failureCode">): SaveToastKind | undefined {
  const kind = dropReason && SAVE_TOAST_BY_DROP_REASON[dropReason]
  if (kind === "edit_reverted" && failureCode === "conditional-format-change") {
    return "conditional_format_reverted"
  }
  // `serialization_failed` with `worker:unavailable` first gives `save_error` and then
  // `reload_to_save`, as trying again in the same page would hardly help.
  return kind === "save_error" && failureCode === "worker:unavailable" ? "reload_to_save" : kind
}

/** Why the file can't hold an edit, where people can do something about it. */
export const getRefusalReason = (failureCode: string | undefined) =>
  REFUSAL_REASONS[failureCode ?? ""]

/**
 * Keys are whole failure codes and must match exactly; a code that isn't listed gives `undefined`.
 */
const REFUSAL_REASONS: Readonly<
  Record<
    string,
    | "table_head"
    | "table_merge"
    | "table_move"
    | "annotation_move"
    | "formula_part"
    | "too_long"
    | undefined
  >
> = {
  "merge-in-table": "table_merge",
  "table-move": "table_move",
  "annotation-move": "annotation_move",
  "refusal:table_merge": "table_merge",
  "refusal:table_head": "table_head",
  "refusal:array_formula_part": "formula_part",
  "refusal:cached_dynamic_array": "formula_part",
  "refusal:formula_length_exceeded": "too_long",
  "refusal:text_length_exceeded": "too_long"
}
