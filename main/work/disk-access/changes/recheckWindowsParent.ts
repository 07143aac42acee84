/*
 * Climbs from an entry's path to its nearest existing ancestor and compares the identity seen
 * through the folder, before and after, with that of the real path on disk.
 */
import { lstat, realpath } from "node:fs/promises"
import { posix } from "node:path"
import { diskError } from "../diskErrors.ts"
import { toHandleStat } from "../HandleStat.ts"
import type { SafeDisk } from "../SafeDisk.ts"

/** Makes sure that the folder which will take an entry is still the one that its path named. */
export async function recheckWindowsParent(
  folder: Pick<SafeDisk, "lstat">,
  filePath: string,
  toDisk: (folderPath: string) => string
): Promise<void> {
  for (let path = filePath; path !== "/";) {
    path = posix.dirname(path)
    const entry = await folder.lstat(path)
    // With no /a/b, an entry at /a/b/c.txt is checked against /a.
    if (entry === null) continue
    if (!entry.isDirectory) {
      throw diskError("EACCES", "parent is not a directory", filePath)
    }
    const real = toHandleStat(await lstat(await realpath(toDisk(path)), { bigint: true }))
    // A second look, since the folder may be swapped while its real path is resolved.
    const again = await folder.lstat(path)
    if (real.identity !== entry.identity || again?.identity !== entry.identity) {
      throw diskError("EACCES", "parent identity changed", filePath)
    }
    return
  }
  throw diskError("ENOENT", "parent is unavailable", filePath)
}
