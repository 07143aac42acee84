/*
 * Translates request and update into the check state sent to the pages. The order of the tests
 * matters, as the request about the download page outranks the update, and a ready update outranks
 * a missing request.
 */
import type { UpdateCheckState } from "#shared/desktop/updates/states.ts"
import type { UpdateRequest, UpdateSnapshot } from "../UpdateSnapshot.ts"
import { checkProgress } from "./checkProgress.ts"

export interface CheckInputs {
  readonly request: UpdateRequest
  readonly update: UpdateSnapshot
}

/** What a page says of the user's own check. */
export function toCheck({ request, update }: CheckInputs): UpdateCheckState {
  if (request === "download_opened" || request === "download_failed") {
    return { status: "unavailable", opened: request === "download_opened" }
  }
  // Comes before the test for "none", so a version that was found without being asked for shows as
  // well.
  if (update.status === "ready") return { status: "ready", version: update.version }
  if (request === "none") return { status: "idle" }
  const progress = checkProgress(request, update)
  // An updater that is switched off cannot give a result: here that is a failure, while toDialog
  // calls it "no-update".
  if (progress.status === "disabled") return { status: "failed", offline: false }
  if (progress.status === "downloading" || progress.status === "failed") return progress
  return { status: progress.status === "no-update" ? "up-to-date" : progress.status }
}
