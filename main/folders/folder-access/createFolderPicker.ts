/*
 * Turns a directory chosen in a dialog into a folder record or a refusal. The path passes the
 * grant check, then the rule for display paths, then the exclusions, and the first one to fail
 * gives the reason. The record comes without a `folderId`, which callers add before they store it.
 */
import type { AuthorizedFolder } from "#shared/desktop/computer-access/AuthorizedFolder.ts"
import type { FolderRefusal } from "#shared/desktop/computer-access/folderAccess.ts"
import { isLocalFolderDisplayPath } from "#shared/helpers/local-folders/index.ts"
import type { FolderGrants } from "../folder-rules/index.ts"
import { isExcluded } from "./effective/exclusions.ts"

export type PickedFolder =
  | { readonly status: "picked"; readonly folder: Omit<AuthorizedFolder, "folderId"> }
  | { readonly status: "cancelled" }
  | { readonly status: "refused"; readonly reason: FolderRefusal }

export interface FolderPickerOptions {
  /** Null when the person closes the dialog. */
  readonly pickDirectory: (
    overrideVariable: string,
    rules: Pick<PickRules, "isExclusion">
  ) => Promise<string | null>
  readonly grants: Pick<FolderGrants, "readFolderGrantInTime">
}

export interface PickRules {
  readonly excluded?: readonly AuthorizedFolder[]
  /** The person picks what the assistant shall not get. */
  readonly isExclusion?: boolean
}

/** Has the person pick a folder, and says whether it can be shared. Fails when it can't be looked at. */
export function createFolderPicker({ pickDirectory, grants }: FolderPickerOptions) {
  return async function pickGrantableFolder({
    excluded = [],
    isExclusion = false
  }: PickRules = {}): Promise<PickedFolder> {
    const picked = await pickDirectory("WNDD_LOCAL_FOLDER_PICKER_PATH", { isExclusion })
    if (picked === null) return { status: "cancelled" }
    const grant = await grants.readFolderGrantInTime(picked)
    if (grant.status !== "grantable") return refuse(grant.status)
    // Takes `status` off, so that what remains is the folder record alone.
    const { status: _, ...folder } = grant
    // An exclusion skips this test, so a folder whose display path rules out sharing can still be
    // kept from the assistant.
    if (!isExclusion && !isLocalFolderDisplayPath(folder.displayPath)) {
      return refuse("unsupported_path")
    }
    // Compares the `absolutePath` that the grant gives, not the path that came from the dialog.
    if (isExcluded(folder.absolutePath, excluded)) return refuse("excluded")
    return { status: "picked", folder }
  }
}

const refuse = (reason: FolderRefusal): PickedFolder => ({ status: "refused", reason })
