import { stat } from "node:fs/promises"
import type { FolderEntry } from "#shared/desktop/modules/index.ts"
import { isInsideFolder } from "../../../base/paths/index.ts"
import { findRealPath } from "../../../desktop/local-files/index.ts"

/** What a link in the workspace leads to. `real` takes the folders whose paths are known to have no links. */
export async function findTargetKind(
  root: string,
  link: string,
  real: Set<string>
): Promise<NonNullable<FolderEntry["targetKind"]>> {
  try {
    const target = await findRealPath(link, real)
    if (!isInsideFolder(root, target)) return "unavailable"
    const stats = await stat(target)
    if (stats.isFile()) return "file"
    return stats.isDirectory() ? "directory" : "other"
  } catch {
    return "unavailable"
  }
}
