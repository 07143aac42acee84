/*
 * Turns writes, new folders and metadata changes into pending entries, leaving the disk untouched.
 * A change first expands copies above the key, then locates the entry and goes by what it finds: a
 * pending entry is changed further, one on disk is taken over with the state it was read in, and
 * new content for a missing file creates it. The checks run before `pending` is set, so a refused
 * change leaves no trace there. Creating goes through `requireFolder`, which transfers use too and
 * which remembers the folders that the disk has already allowed.
 */
import { posix } from "node:path"
import type { EntryTimes } from "#shared/desktop/files-layer/ChangeSet.ts"
import { rewriteCopy } from "./copies.ts"
import type { ChangeChecks, ChangeOperation } from "./createChangeChecks.ts"
import type { CopyExpansion } from "./createCopyExpansion.ts"
import type { PendingChanges } from "./createPendingChanges.ts"
import { statOf, type View } from "./createView.ts"
import { landNew } from "./landEntry.ts"
import { changeRefusal, fsError, refuseChangeOf } from "./layerErrors.ts"
import {
  append,
  fileFromDisk,
  folderFromDisk,
  newFile,
  newFolder,
  type PendingFile,
  type PendingFolder,
  type PendingMetadata,
  withBytes,
  withPermissions
} from "./PendingEntry.ts"

/** As programs make them on nearly every machine. */
const NEW_FILE_PERMISSIONS = 0o644
/**
 * The file permissions plus the execute bits, 0o644 + 0o111, without which a folder can't be
 * entered.
 */
const NEW_FOLDER_PERMISSIONS = 0o755

/** Everything that gives an entry new content or new metadata. By keys. */
export interface Writes {
  /**
   * Replaces the whole content, or makes the file. Its folder has to exist.
   */
  readonly writeBytes: (key: string, bytes: Uint8Array) => Promise<void>
  readonly appendBytes: (key: string, chunk: Uint8Array) => Promise<void>
  readonly makeFolder: (key: string, isRecursive: boolean) => Promise<void>
  /** Fails when an entry can't be put at the key for want of a folder, or of rights to it. */
  readonly requireFolder: (folder: string, operation: string, isMade: boolean) => Promise<void>
  readonly setPermissions: (key: string, permissions: number) => Promise<void>
  readonly setTimes: (key: string, times: EntryTimes) => Promise<void>
}

export function createWrites({
  pending,
  view,
  checks,
  expansion
}: {
  readonly pending: PendingChanges
  readonly view: View
  readonly checks: ChangeChecks
  readonly expansion: CopyExpansion
}): Writes {
  /** By disk key: folders in which the disk lets us make names. */
  const writableFolders = new Set<string>()

  // With `isMade`, this and `create` call each other upwards until a folder stands. If only `/a`
  // exists, asking for `/a/b/c` lands `/a/b` first and then `/a/b/c`.
  async function requireFolder(folder: string, operation: string, isMade: boolean): Promise<void> {
    const place = await view.locate(folder, operation)
    const stat = statOf(place)
    if (stat === null) {
      if (!isMade) throw fsError("ENOENT", operation, folder)
      await create(folder, newFolder(NEW_FOLDER_PERMISSIONS), { operation, isRecursive: true })
      return
    }
    if (!stat.isDirectory) throw fsError("ENOTDIR", operation, folder)
    // Null for a copy and for a folder that the call has made: neither has a folder of its own on
    // disk whose rights could be asked.
    const diskKey = view.isCopy(folder) ? null : view.contentKeyOf(folder)
    if (diskKey === null || writableFolders.has(diskKey)) return
    // The disk judges a removal by the folder that holds the entry, whatever its name is.
    await checks.firstChange(posix.join(diskKey, "new"), "rm")
    // Reached only when the check hasn't thrown, so a refused folder is asked about again the next
    // time.
    writableFolders.add(diskKey)
  }

  /** Where nothing stands. */
  async function create(
    key: string,
    entry: PendingFile | PendingFolder,
    { operation, isRecursive }: { readonly operation: string; readonly isRecursive: boolean }
  ): Promise<void> {
    // The parent comes first, so that no entry lands below a key where no folder stands.
    await requireFolder(posix.dirname(key), operation, isRecursive)
    landNew(pending, key, entry)
  }

  // `change` works on a file that exists, while `bytes` is the full content of one that doesn't.
  // Callers have to pass both, since only the lookup here tells which is needed.
  async function changeContent(
    key: string,
    operation: "write" | "append",
    change: (file: PendingFile) => PendingFile,
    bytes: Uint8Array
  ): Promise<void> {
    await expansion.expandAbove(key)
    const place = await view.locateAsRead(key, operation)
    if (place.type === "pending") {
      const { entry } = place
      if (entry.kind !== "file") throw changeRefusal(entry.stat, operation, key)
      await checks.laterChange({ key, entry, operation })
      pending.set(key, withoutTimes(change(entry)))
    } else if (place.type === "disk") {
      refuseChangeOf(place.stat, operation, key)
      // The outcome is kept in the entry that is set next. Later changes find that entry pending
      // and go through `laterChange` instead.
      const checked = await checks.firstChange(place.diskKey, operation)
      pending.set(key, change(fileFromDisk(place.stat, checked)))
    } else {
      // Missing and removed files both end here, so writing to a removed file starts a new one.
      const file = newFile(bytes, NEW_FILE_PERMISSIONS)
      await create(key, file, { operation, isRecursive: false })
    }
  }

  /** Gives an entry new metadata, wherever it comes from. */
  async function changeMetadata(
    key: string,
    operation: ChangeOperation,
    change: <Entry extends PendingFile | PendingFolder>(entry: Entry) => Entry
  ): Promise<void> {
    await expansion.expandAbove(key)
    const place = await view.locateAsRead(key, operation)
    if (place.type === "pending") {
      const { entry } = place
      if (entry.kind === "special") throw changeRefusal(entry.stat, operation, key)
      await checks.laterChange({ key, entry, operation })
      pending.set(key, change(entry))
      return
    }
    // Unlike a write, a metadata change creates nothing: missing and removed entries are both an
    // error.
    if (place.type !== "disk") throw fsError("ENOENT", operation, key)
    const { stat, diskKey } = place
    // Leaves out links and special files, so the choice between file and folder below covers what
    // remains.
    if (!stat.isFile && !stat.isDirectory) throw changeRefusal(stat, operation, key)
    const checked = await checks.firstChange(diskKey, operation)
    pending.set(
      key,
      change(stat.isFile ? fileFromDisk(stat, checked) : folderFromDisk(stat, checked))
    )
  }

  return {
    requireFolder,

    // A copied file takes its own way, because it still refers to the content of its origin.
    writeBytes: (key, bytes) =>
      changeContent(
        key,
        "write",
        (file) =>
          file.origin?.type === "copied" ? rewriteCopy(file, bytes) : withBytes(file, bytes),
        bytes
      ),

    // The chunk is passed twice: added to a file that exists, or taken as the whole content of a
    // new one.
    appendBytes: (key, chunk) => changeContent(key, "append", (file) => append(file, chunk), chunk),

    async makeFolder(key, isRecursive) {
      await expansion.expandAbove(key)
      const stat = statOf(await view.locate(key, "mkdir"))
      if (stat?.isDirectory === true && isRecursive) return
      // A file in the way fails even with `isRecursive`, which forgives only a folder that already
      // stands.
      if (stat !== null) throw fsError("EEXIST", "mkdir", key)
      const folder = newFolder(NEW_FOLDER_PERMISSIONS)
      await create(key, folder, { operation: "mkdir", isRecursive })
    },

    // The mode goes into the stat, which later lookups of the call show, and into `metadata`, next
    // to any times set before.
    setPermissions: (key, permissions) =>
      changeMetadata(key, "chmod", (entry) => ({
        ...withPermissions(entry, permissions),
        metadata: { ...entry.metadata, mode: permissions }
      })),

    // The view shows only the modification time, so an `mtimeMs` of 1000 reads as one second after
    // the epoch. `metadata` keeps all the times given.
    setTimes: (key, times) =>
      changeMetadata(key, "utimes", (entry) => ({
        ...entry,
        stat: { ...entry.stat, mtime: new Date(times.mtimeMs) },
        metadata: { ...entry.metadata, times }
      }))
  }
}

/** New content has a new time. */
function withoutTimes(file: PendingFile): PendingFile {
  // Drops only the times: `{ mode, times }` becomes `{ mode }`. Otherwise times set before a write
  // would stick to the content written after them.
  const { times: _, ...metadata } = file.metadata
  return { ...file, metadata: metadata satisfies PendingMetadata }
}
