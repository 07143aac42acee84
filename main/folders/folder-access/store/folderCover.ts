import type { AuthorizedFolder } from "#shared/desktop/computer-access/AuthorizedFolder.ts"
import { sameWindowsFolderDescriptor } from "../../folder-rules/index.ts"
import { isCanonicalPathAtOrUnder } from "../../mount-paths/index.ts"

type Place = Pick<AuthorizedFolder, "absolutePath" | "windowsDescriptor">

/** Whether who has the first folder has the second one, too. */
export function coversFolder(holder: Place, folder: Place): boolean {
  if (!isCanonicalPathAtOrUnder(folder.absolutePath, holder.absolutePath)) return false
  const [outer, inner] = [holder.windowsDescriptor, folder.windowsDescriptor]
  if (outer === undefined || inner === undefined) return true
  // Another folder may stand at the holder's path by now, and it isn't the shared one.
  const components = inner.components.slice(0, outer.components.length)
  return sameWindowsFolderDescriptor(outer, { ...inner, components })
}

export const isCovered = (folder: Place, holders: readonly Place[]): boolean =>
  holders.some((holder) => coversFolder(holder, folder))
