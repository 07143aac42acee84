import type { FolderAccessOwner } from "#shared/desktop/computer-access/FolderAccessOwner.ts"
import type { AuthorizedFolders } from "../../folder-access/index.ts"
import { type TieredFolder, windowsFolderDescriptorPath } from "../../folder-rules/index.ts"

/** What a person has set for their folders, by the paths at which these stand. */
export function readTieredFolders(
  store: Pick<AuthorizedFolders, "readSettingsFolders">,
  owner: FolderAccessOwner
): readonly TieredFolder[] {
  return store
    .readSettingsFolders(owner)
    .allowed.map(({ absolutePath, windowsDescriptor, tier }) => ({
      folder: windowsDescriptor ? windowsFolderDescriptorPath(windowsDescriptor) : absolutePath,
      tier
    }))
}
