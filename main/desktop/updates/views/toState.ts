/*
 * Decides whether the dialog over the app appears, for what reason and with which status. toState
 * picks the reason, and toDialog fills in how far the user's own check has come. An outdated app
 * takes precedence over a failed download, so with both the reason is "outdated".
 */
import type { DialogStatus, MinimumVersionState } from "#shared/desktop/updates/states.ts"
import { isBelowMinimum } from "../isBelowMinimum.ts"
import type { UpdateSnapshot } from "../UpdateSnapshot.ts"
import { checkProgress } from "./checkProgress.ts"
import type { CheckInputs } from "./toCheck.ts"

export interface DialogInputs extends CheckInputs {
  readonly open: boolean
  readonly downloadFailed: boolean
  /** The oldest version that the service answers; null when any will do. */
  readonly minimumVersion: string | null
  readonly appVersion: string
  readonly canUpdate: boolean
}

/** What the dialog over the app says, or null when there is none. */
export function toState(current: DialogInputs): MinimumVersionState {
  const { open, appVersion, minimumVersion, canUpdate, downloadFailed } = current
  if (!open) return null
  if (minimumVersion !== null && isBelowMinimum(appVersion, minimumVersion)) {
    // An app that cannot update itself gets "managed" whatever the request or update says.
    const dialog = canUpdate
      ? toDialog(current, { status: "outdated" })
      : ({ status: "managed" } as const)
    return { reason: "outdated", currentVersion: appVersion, minimumVersion, dialog }
  }
  // Reached when the version will do or no minimum is known; an open dialog then still needs a
  // failed download to have something to say.
  if (!downloadFailed) return null
  const dialog = toDialog(current, { status: "failed", download: true })
  return { reason: "download-failed", dialog }
}

/**
 * `idle` is what the dialog says while no check by the user is under way: "outdated" or "failed",
 * depending on the reason that toState found.
 */
export function toDialog({ update, request }: CheckInputs, idle: DialogStatus): DialogStatus {
  if (update.status === "ready") return { status: "ready" }
  if (request === "none" || request === "installing") return idle
  const progress = checkProgress(request, update)
  if (progress.status === "failed") {
    // Tells a failed download from a failed check: an update error of kind "offline" gives
    // `download: false`.
    return { status: "failed", download: isDownloadFailure(update) }
  }
  if (progress.status === "downloading") return progress
  // The dialog has no status for a disabled updater and shows it as nothing found.
  return { status: progress.status === "disabled" ? "no-update" : progress.status }
}

export const isDownloadFailure = (update: UpdateSnapshot): boolean =>
  update.status === "error" && update.kind === "download"
