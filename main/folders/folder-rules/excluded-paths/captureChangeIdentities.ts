import { posix } from "node:path"
import type { ChangeSet, ChangeSetEntry } from "#shared/desktop/files-layer/ChangeSet.ts"
import { isLocalMountPath, toFolderPath, toMountPath } from "../../mount-paths/index.ts"

/** What tells one entry of the disk from another. */
export interface EntryIdentity {
  readonly dev: bigint
  readonly ino: bigint
  readonly isSymbolicLink: boolean
}

/** The disk by folder paths. */
export interface IdentityFolder {
  readonly lstat: (folderPath: string) => Promise<EntryIdentity | null>
}

/**
 * Notes what stands at the paths of a change set and on the way to them, before anybody rules on it. What
 * it gives looks again, and tells the mount path of the first entry that is another by now, or null.
 */
export async function captureChangeIdentities(
  folder: IdentityFolder,
  changeSet: ChangeSet
): Promise<() => Promise<string | null>> {
  const captured = new Map<string, EntryIdentity | null>()
  for (const mountPath of changeSet.entries.flatMap(readEntryPaths)) {
    let path = toFolderPath(mountPath)
    while (path !== "/" && !captured.has(path)) {
      captured.set(path, await lstatOrNull(folder, path))
      path = posix.dirname(path)
    }
  }
  return async () => {
    for (const [path, before] of captured) {
      if (before === null) continue
      const now = await lstatOrNull(folder, path)
      if (now === null || !isSameEntry(before, now)) return toMountPath(path)
    }
    return null
  }
}

/** The mount paths that an entry changes or takes from. */
export function readEntryPaths(entry: ChangeSetEntry): readonly string[] {
  const paths = "from" in entry ? [entry.path, entry.from] : [entry.path]
  return paths.filter(isLocalMountPath)
}

/** What can't be looked at, such as a path through a link, doesn't stand where it says. */
async function lstatOrNull(folder: IdentityFolder, path: string): Promise<EntryIdentity | null> {
  return folder.lstat(path).catch(() => null)
}

function isSameEntry(left: EntryIdentity, right: EntryIdentity): boolean {
  return (
    left.dev === right.dev && left.ino === right.ino && left.isSymbolicLink === right.isSymbolicLink
  )
}
