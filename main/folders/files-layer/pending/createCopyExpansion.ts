import { posix } from "node:path"
import type { HandleStat } from "../../disk-access/index.ts"
import { COPIED_MODE_BITS, createCopyCheck } from "./copies.ts"
import type { PendingChanges } from "./createPendingChanges.ts"
import { type View, walkView } from "./createView.ts"
import type { LayerDisk } from "./LayerDisk.ts"
import {
  type EntryOrigin,
  isFolderReference,
  isMadeFolder,
  newFile,
  newFolder,
  type PendingEntry,
  type PendingFile,
  type PendingFolder,
  permissionsOf
} from "./PendingEntry.ts"
import { namesIn } from "./PendingTree.ts"

/** A copied folder is one entry until something in it changes; then each of its entries is one of its own. */
export interface CopyExpansion {
  readonly expandAbove: (key: string) => Promise<void>
  /** The same for what is about to change in a folder. */
  readonly expandAt: (folder: string) => Promise<void>
  /**
   * A copy that comes back to the place of its source, which was removed, would be read and replaced at once.
   * Entry by entry, most of it has never been away.
   */
  readonly expandReturning: (key: string, targetDiskPath: string) => Promise<void>
  /** The size of all files in a folder. Fails when it holds what can't be copied. */
  readonly measure: (key: string, visit?: Visit) => Promise<number>
}
type Visit = Parameters<typeof walkView>[0]["visit"]

export function createCopyExpansion({
  disk,
  pending,
  view,
  signal
}: {
  readonly disk: Pick<LayerDisk, "list" | "lstat">
  readonly pending: PendingChanges
  readonly view: View
  readonly signal: AbortSignal
}): CopyExpansion {
  async function expand(key: string, entry: PendingFolder & { readonly origin: EntryOrigin }) {
    const content: [key: string, entry: PendingFile | PendingFolder][] = []
    for (const { name } of await disk.list(entry.origin.key)) {
      const child = posix.join(key, name)
      const diskKey = posix.join(entry.origin.key, name)
      const stat = await disk.lstat(diskKey)
      if (stat === null) continue
      const check = createCopyCheck()
      check.visit({ key: child, place: { type: "disk", stat, diskKey } })
      check.finish()
      const treeBytes = stat.isDirectory ? await measure(child) : 0
      content.push([child, copyOfDisk({ diskKey, stat, treeBytes })])
    }
    pending.set(key, { ...newFolder(permissionsOf(entry.stat)), replaced: entry.replaced })
    for (const [child, copy] of content) pending.set(child, copy)
  }

  async function measure(key: string, visit: Visit = () => true): Promise<number> {
    const check = createCopyCheck()
    await walkView({
      key,
      operation: "cp",
      lookups: view,
      listNames: async (folder) => (await view.list(folder)).map(({ name }) => name),
      signal,
      visit: (entry) => check.visit(entry) && visit(entry)
    })
    return check.finish()
  }

  async function expandReturning(key: string, targetDiskPath: string): Promise<void> {
    const entry = pending.at(key)
    if (isCopiedFolder(entry) && entry.origin.key === targetDiskPath) await expand(key, entry)
    if (!isMadeFolder(pending.at(key))) return
    for (const name of pending.namesUnder(key)) {
      await expandReturning(posix.join(key, name), posix.join(targetDiskPath, name))
    }
  }

  return {
    measure,
    expandReturning,
    expandAt,
    expandAbove: (key) => expandAt(posix.dirname(key))
  }

  async function expandAt(folder: string): Promise<void> {
    let key = "/"
    for (const name of namesIn(folder)) {
      key = posix.join(key, name)
      const entry = pending.at(key)
      if (isCopiedFolder(entry)) await expand(key, entry)
    }
  }
}

/** A copy of an entry that is on disk, and unchanged there. */
function copyOfDisk({
  diskKey,
  stat,
  treeBytes
}: {
  readonly diskKey: string
  readonly stat: HandleStat
  /** Of a folder. */
  readonly treeBytes: number
}): PendingFile | PendingFolder {
  const permissions = stat.mode & COPIED_MODE_BITS
  const origin: EntryOrigin = { type: "copied", key: diskKey, onDisk: stat }
  if (stat.isDirectory) return { ...newFolder(permissions), origin: { ...origin, treeBytes } }
  const copy = newFile(new Uint8Array(), permissions)
  return { ...copy, stat: { ...copy.stat, size: stat.size }, base: null, origin }
}

function isCopiedFolder(
  entry: PendingEntry | null
): entry is PendingFolder & { readonly origin: EntryOrigin } {
  return isFolderReference(entry) && entry.origin.type === "copied"
}
