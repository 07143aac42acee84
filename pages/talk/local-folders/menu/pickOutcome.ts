/*
 * Reduces the answer to a folder pick to an outcome without names or paths, and turns that into
 * telemetry fields. The same test of access serves the counts here and the rows of the menu, so
 * both agree on which folders are open.
 */
import type {
  FolderPick,
  FolderRefusal,
  ShownFolder
} from "#shared/desktop/computer-access/folderAccess.ts"
import type { TelemetryFields } from "#shared/desktop/telemetry/rpc.ts"

/** What came of picking a folder, without a word of which one it was. */
export type PickOutcome =
  | { readonly status: "picked"; readonly folderCount: number; readonly isInsideHome: boolean }
  | { readonly status: "cancelled" }
  | { readonly status: "refused"; readonly reason: FolderRefusal }
  | { readonly status: "failed"; readonly desktopErrorCode: string }

export function readPickOutcome(pick: FolderPick): PickOutcome {
  // Cancelled and refused picks already have the shape of an outcome. "failed" does not arise
  // here: it stands for a call that threw.
  if (pick.status !== "picked") return pick
  // The last folder without a source is taken for the one just picked. "~/Notes" and "~\Notes"
  // count as inside the home, "/mnt" does not.
  const added = pick.folders.findLast(({ source }) => source === undefined)
  return {
    status: "picked",
    folderCount: countAuthorizedFolders(pick.folders),
    isInsideHome: added !== undefined && /^~[\\/]/.test(added.displayPath)
  }
}

export function readPickDetails(outcome: PickOutcome): TelemetryFields {
  switch (outcome.status) {
    case "picked":
      return {
        status: "success",
        authorized_folder_count: outcome.folderCount,
        is_inside_home: outcome.isInsideHome
      }
    case "cancelled":
      return { status: "cancelled" }
    case "refused":
      return { status: "error", reason: outcome.reason }
    // Only "failed" is left here.
    default:
      return { status: "error", error_code: outcome.desktopErrorCode }
  }
}

/** Whether the assistant gets into a folder of the list. */
export const isAuthorized = ({ isAvailable, isExcluded, source }: ShownFolder): boolean =>
  isAvailable && !isExcluded && source !== "excluded"

export const countAuthorizedFolders = (folders: readonly ShownFolder[]): number =>
  folders.filter(isAuthorized).length
