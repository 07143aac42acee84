import type { WindowsFolderDescriptor } from "#shared/desktop/files-layer/WindowsFolderDescriptor.ts"
import {
  hasSameRoot,
  windowsFolderDescriptorPath,
  type WindowsRootBinding
} from "../../folder-rules/index.ts"

/** What a connection to a workspace was given. */
export interface SessionFolders {
  readonly authorizedFolders: readonly string[]
  /** Counts on Windows. */
  readonly windowsAuthorizedFolders: readonly WindowsFolderDescriptor[]
}

/**
 * The folders by the drives that the files layer sees now. Null when another volume stands behind a letter:
 * then nobody can tell what the changes are about.
 */
export function readSessionFolders(
  { authorizedFolders, windowsAuthorizedFolders }: SessionFolders,
  windowsRootBindings: readonly WindowsRootBinding[],
  platform: NodeJS.Platform = process.platform
): readonly string[] | null {
  if (platform !== "win32") return [...authorizedFolders]
  const bindingOf = ({ drive }: WindowsFolderDescriptor) =>
    windowsRootBindings.find((binding) => binding.drive === drive)
  const present = windowsAuthorizedFolders.filter((folder) => bindingOf(folder) !== undefined)
  const isSame = present.every((folder) => hasSameRoot(bindingOf(folder)!, folder))
  return isSame ? present.map(windowsFolderDescriptorPath) : null
}
