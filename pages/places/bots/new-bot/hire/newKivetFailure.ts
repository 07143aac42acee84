/*
 * Sorts an error from hiring into a few kinds of failure and picks the line that tells a person
 * about it. A stated reason is looked at first, then the error code, and what fits neither becomes
 * "failed". A taken name keeps the name that was asked for, so that the form can mark its blank.
 */
import { errorCodeOf } from "../../../../bots/procedures/index.ts"
import { extractProcedureErrorDetails } from "../../../../service/query/index.ts"
import type { NewKivetCopy } from "../useNewKivetCopy.ts"

/** Why nobody was hired. */
export type NewKivetFailure =
  | { readonly kind: "name_taken"; readonly name: string }
  | { readonly kind: "too_many_kivets" | "updating" | "start_failed" | "failed" }

const UPDATING: ReadonlySet<string | null> = new Set([
  "UNPROCESSABLE_CONTENT",
  "PRECONDITION_FAILED",
  "SERVICE_UNAVAILABLE"
])

/**
 * An error without a code gives false, as null isn't in the set.
 */
export const isUpdating = (error: unknown): boolean => UPDATING.has(errorCodeOf(error))

/** What the service says as its reason counts before the code of its refusal. */
export function newKivetFailureOf(error: unknown, name: string): NewKivetFailure {
  const reason = extractProcedureErrorDetails(error)?.reason
  if (reason === "name_taken") return { kind: reason, name }
  if (reason === "too_many_kivets") return { kind: reason }
  return { kind: isUpdating(error) ? "updating" : "failed" }
}

/** Null where the blank of the name says it. */
export function failureLineOf(
  failure: NewKivetFailure | null,
  maxKivets: number | null,
  chiefName: string,
  way: "hire" | "create",
  copy: NewKivetCopy
): string | null {
  switch (failure?.kind) {
    case undefined:
    case "name_taken":
      return null
    case "too_many_kivets":
      return copy.atCap(maxKivets, chiefName)
    case "updating":
      return copy.updating
    case "start_failed":
      return copy.startFailed(chiefName)
    case "failed":
      return way === "hire" ? copy.hireFailed : copy.failed
    // A new kind without a case of its own fails the type check here.
    default:
      return failure satisfies never
  }
}
