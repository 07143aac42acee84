import { isCanonicalPathAtOrUnder } from "../../mount-paths/index.ts"
import type { GrantableFolder, StoredFolder } from "./FolderGrant.ts"

/** A stored folder with what stands there now, or null when it isn't available. */
export interface CheckedFolder {
  readonly record: StoredFolder
  readonly folder: GrantableFolder | null
}

/** All folders that count for a chat. */
export interface EffectiveFolders {
  readonly chatFolders: readonly CheckedFolder[]
  readonly projectFolders: readonly CheckedFolder[]
  readonly settingsFolders: readonly CheckedFolder[]
  /** What the user has excluded in Settings. */
  readonly excludedFolders: readonly StoredFolder[]
}

/** A folder in the user's list. */
export interface ShownFolder {
  readonly folderId: string
  readonly displayPath: string
  readonly isAvailable: boolean
  /** The assistant doesn't get it, since it lies in an excluded one. */
  readonly isExcluded?: true
  /** Absent for a folder of the chat itself. */
  readonly source?: "project" | "settings" | "excluded"
}

export function toShownEffectiveFolders(folders: EffectiveFolders): readonly ShownFolder[] {
  const { chatFolders, projectFolders, settingsFolders, excludedFolders } = folders
  const from = (source: NonNullable<ShownFolder["source"]>) => (folder: ShownFolder) =>
    Object.assign(folder, { source })
  return [
    ...toShownFolders(chatFolders, excludedFolders),
    ...toShownFolders(projectFolders, excludedFolders).map(from("project")),
    ...toShownFolders(settingsFolders, []).map(from("settings")),
    ...excludedFolders.map(({ folderId, displayPath }): ShownFolder => ({
      folderId,
      displayPath,
      isAvailable: true,
      source: "excluded"
    }))
  ]
}

export function toShownFolders(
  folders: readonly CheckedFolder[],
  excluded: readonly StoredFolder[]
): readonly ShownFolder[] {
  return folders.map(({ record, folder }) => {
    const isExcluded =
      folder !== null &&
      excluded.some(({ absolutePath }) =>
        isCanonicalPathAtOrUnder(folder.absolutePath, absolutePath)
      )
    return {
      folderId: record.folderId,
      displayPath: folder?.displayPath ?? record.displayPath,
      isAvailable: folder !== null,
      ...(isExcluded && { isExcluded })
    }
  })
}
