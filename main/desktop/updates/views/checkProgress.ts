/*
 * Reduces the user's request and the updater's status to one progress value, on which both toCheck
 * and toDialog build their answers. They deal with a ready update beforehand, which is why the
 * parameter type leaves it out.
 */
import type { UpdateRequest, UpdateSnapshot } from "../UpdateSnapshot.ts"

export type CheckProgress =
  | { readonly status: "downloading"; readonly percent: number }
  | { readonly status: "failed"; readonly offline: boolean }
  | { readonly status: "recording" | "checking" | "disabled" | "no-update" }

/** A result counts once the user's check has begun: until then it is that of an earlier one. */
export function checkProgress(
  request: UpdateRequest,
  update: Exclude<UpdateSnapshot, { status: "ready" }>
): CheckProgress {
  switch (update.status) {
    // The version is found but no progress has been reported yet, so the download starts at 0.
    case "available":
      return { status: "downloading", percent: 0 }
    case "downloading":
      return { status: "downloading", percent: update.percent }
    case "deferred-during-recording":
      return { status: "recording" }
    case "checking":
    case "disabled":
      return { status: update.status }
    case "error":
      return request === "checking"
        ? { status: "failed", offline: update.kind === "offline" }
        : { status: "checking" }
    // Takes in "idle" and "up-to-date": after "checking" they mean that nothing was found, after
    // "requested" the answer is still to come.
    default:
      return { status: request === "checking" ? "no-update" : "checking" }
  }
}
