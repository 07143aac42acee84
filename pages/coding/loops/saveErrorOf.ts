/*
 * Sorts a failed save into four kinds by testing the refusal in order, with "failed" for whatever
 * no test recognises.
 */
import { getBadRequestMessage, hasReason, readRefusal } from "../failures/index.ts"

export type LoopSaveError =
  /** The session has such a loop already, or it has changed meanwhile. */
  | { readonly kind: "conflict" }
  | { readonly kind: "not_found" }
  | { readonly kind: "refused"; readonly reason: string }
  | { readonly kind: "failed" }

export function saveErrorOf(error: unknown, isEdit: boolean): LoopSaveError {
  if (readRefusal(error)["code"] === "CONFLICT" && !hasReason(error, "session_busy")) {
    return { kind: "conflict" }
  }
  // A new loop has no predecessor that could be missing, so without `isEdit` this reason is passed
  // over.
  if (isEdit && hasReason(error, "loop_not_found")) return { kind: "not_found" }
  const reason = getBadRequestMessage(error)
  return reason === null ? { kind: "failed" } : { kind: "refused", reason }
}
