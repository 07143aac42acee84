/*
 * Changes the stored lists of folders that the settings hold: it takes a folder off the allowed or
 * the excluded list, or sets the tier of an allowed one. Allowed folders belong to an account, so
 * an owner is found before they are read or saved; exclusions are stored without one. A list is
 * saved whole, built from what was read just before, with no await in between that could let
 * another change slip in.
 */
import { DesktopFolderAccessError } from "#shared/desktop/computer-access/folderAccess.ts"
import type { FolderAccessOwner } from "#shared/desktop/computer-access/FolderAccessOwner.ts"
import type { FolderTier } from "#shared/desktop/files-layer/approvals.ts"
import type { Logger } from "../../base/telemetry/index.ts"
import { isExcluded } from "./effective/exclusions.ts"
import type { AuthorizedFolders } from "./store/AuthorizedFolders.ts"
import type { OwnerReads } from "./toOwnerReads.ts"

export interface SettingsFolderEdits {
  /** `narrows` when the assistant reaches less than before. */
  readonly removeSettingsFolder: (
    list: "allowed" | "excluded",
    folderId: string
  ) => Promise<{ readonly narrows: boolean }>
  readonly setSettingsFolderTier: (folderId: string, tier: FolderTier) => Promise<void>
}

/** What people change of the folders that are shared with every chat, or with none. */
export function createSettingsFolders({
  store,
  owners,
  log
}: {
  readonly store: AuthorizedFolders
  readonly owners: OwnerReads
  readonly log: Logger
}): SettingsFolderEdits {
  return {
    async removeSettingsFolder(list, folderId) {
      // Exclusions need no account, so one can be taken away while nobody is signed in.
      const owner = list === "allowed" ? await requireOwner(owners) : null
      const stored = store.readSettingsFolders(owner)
      const removed = stored[list].find((folder) => folder.folderId === folderId)
      if (removed === undefined) return { narrows: false }
      const isKept = (folder: { readonly folderId: string }) => folder.folderId !== folderId
      if (owner === null) {
        store.saveExcludedSettingsFolders(stored.excluded.filter(isKept))
        // Without an exclusion the assistant can only reach more.
        return { narrows: false }
      }
      store.saveAllowedSettingsFolders(owner, stored.allowed.filter(isKept))
      // A folder at or under an excluded path was out of reach already: with /a excluded, taking
      // /a/b off the allowed list narrows nothing.
      return { narrows: !isExcluded(removed.absolutePath, stored.excluded) }
    },

    async setSettingsFolderTier(folderId, tier) {
      // Unlike a removal, this doesn't fall back on the last named owner: without an answer from
      // the service it fails as signed out.
      const owner = await owners.readDesktopFolderAccessOwner()
      if (owner === null) throw signedOut()
      const { allowed } = store.readSettingsFolders(owner)
      const known = allowed.find((folder) => folder.folderId === folderId)
      if (known === undefined) return
      const changed = { ...known, tier }
      store.saveAllowedSettingsFolders(
        owner,
        allowed.map((folder) => (folder === known ? changed : folder))
      )
      log.info("local_folder_settings_tier_set", { tier })
    }
  }
}

/** Who is signed in or, while the service is away, who was when it last answered. */
export async function requireOwner(owners: OwnerReads): Promise<FolderAccessOwner> {
  const owner = await owners.readDesktopFolderAccessOwner()
  const known = owner ?? owners.readLastNamedDesktopFolderAccessOwner()
  if (known === null) throw signedOut()
  return known
}

const signedOut = () => new DesktopFolderAccessError({ code: "signed_out" })
