/*
 * Works out which folders a person would have to open before a set of changes could go ahead.
 * Paths that lie outside the open folders are reduced to a set of folders, nested ones are merged
 * into their holders, and the result is offered as a whole or not at all.
 */
import { MAX_AUTHORIZED_FOLDERS_PER_CHAT } from "#shared/desktop/computer-access/AuthorizedFolder.ts"
import type { ChangeSetEntry } from "#shared/desktop/files-layer/ChangeSet.ts"
import { isTooBroadByPath, listChangedPaths } from "../../folder-rules/index.ts"
import { isWindowsDiskPath, rulesOf } from "../../mount-paths/index.ts"
import type { ChangesContext } from "./Change.ts"

/** The folders that would have to be open for these changes. Null when there are none, or none that may be. */
export function listFoldersToAuthorize({
  entries,
  mountedRoot,
  homeRealPath,
  isOutside
}: ChangesContext & {
  readonly entries: readonly ChangeSetEntry[]
  readonly homeRealPath: string
}): readonly string[] | null {
  const outside = new Set<string>()
  for (const entry of entries) {
    for (const changed of listChangedPaths(entry, mountedRoot)) {
      const { diskPath, isSource } = changed
      // One change without a disk path ends the whole offer, whatever was gathered before it.
      if (diskPath === null) return null
      if (!isOutside(changed)) continue
      const isNewFolder = !isSource && makesFolder(entry)
      // A new folder stands for itself, anything else for its parent: creating Work/new asks for
      // Work/new, creating Work/a.txt asks for Work.
      outside.add(isNewFolder ? diskPath : rulesOf(diskPath).dirname(diskPath))
    }
  }
  const folders = mergeNestedFolders([...outside])
  const areOffered =
    folders.length > 0 &&
    folders.length <= MAX_AUTHORIZED_FOLDERS_PER_CHAT &&
    !folders.some((folder) => isTooBroadByPath(folder, homeRealPath))
  return areOffered ? folders : null
}

function makesFolder(entry: ChangeSetEntry): boolean {
  if (entry.type === "moved" || entry.type === "copied") return entry.kind === "folder"
  return entry.type === "folder_created"
}

/** Without those that lie in others. */
export function mergeNestedFolders(folders: readonly string[]): readonly string[] {
  const sorted = folders
    .map((folder) => ({
      folder,
      names: folder.split(isWindowsDiskPath(folder) ? /[\\/]/ : "/").filter((name) => name !== "")
    }))
    .toSorted((one, other) => compareNames(one.names, other.names))
  const outermost: typeof sorted = []
  for (const each of sorted) {
    // Comparing with the last kept folder is enough, because the order puts a folder right before
    // everything it holds. An equal path counts as held too.
    const last = outermost.at(-1)
    const isHeld = last?.names.every((name, index) => name === each.names[index])
    if (!isHeld) outermost.push(each)
  }
  return outermost.map(({ folder }) => folder)
}

/** Name by name: "/a b" would else stand between "/a" and "/a/b". */
function compareNames(one: readonly string[], other: readonly string[]): number {
  const index = one.findIndex((name, place) => name !== other[place])
  // No name differs, so one path equals or holds the other, and the shorter goes first.
  if (index === -1) return one.length - other.length
  const name = other[index]
  return name === undefined || one[index]! > name ? 1 : -1
}
