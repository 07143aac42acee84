/*
 * Plans moves and copies as pending entries that refer to content on disk instead of holding it.
 * Both first settle whether the transfer is allowed, for the entry and for what comes along in a
 * folder, and then free the target and land the new entry. A move detaches the source with its
 * pending changes and puts back what has to stay at the old key. A copy leaves the source alone:
 * an unchanged folder lands as one reference, while a changed one is copied entry by entry. The
 * order matters, since clearing and expanding change the `pending` state that later steps read.
 */
import { posix } from "node:path"
import { isSameName, toMountPath } from "../../mount-paths/index.ts"
import { COPIED_MODE_BITS, copyMetadata, findCopyOrigin } from "./copies.ts"
import type { ChangeChecks } from "./createChangeChecks.ts"
import type { CopyExpansion } from "./createCopyExpansion.ts"
import type { PendingChanges } from "./createPendingChanges.ts"
import type { Removals } from "./createRemovals.ts"
import { type Place, statOf, type View, walkView } from "./createView.ts"
import type { Writes } from "./createWrites.ts"
import { landNew, landReference } from "./landEntry.ts"
import type { LayerDisk } from "./LayerDisk.ts"
import { fsError, layerError, symlinkError } from "./layerErrors.ts"
import {
  type EntryOrigin,
  folderFromDisk,
  joinBytes,
  newFile,
  newFolder,
  permissionsOf,
  type ViewStat
} from "./PendingEntry.ts"
import { refuseTarget } from "./placeReference.ts"
import { takeOut, type TakeOut, takeOutFolder } from "./takeOut.ts"

/** Moves and copies, which read no byte of what is on disk. By keys. */
export interface Transfers {
  /**
   * Does nothing when both keys are the same and the source exists.
   */
  readonly move: (sourceKey: string, targetKey: string) => Promise<void>
  /**
   * Fails when both keys are the same. A folder needs `isRecursive`, and is merged into a folder
   * that stands at the target.
   */
  readonly copy: (sourceKey: string, targetKey: string, isRecursive: boolean) => Promise<void>
}

export function createTransfers({
  disk,
  pending,
  view,
  checks,
  expansion,
  removals,
  writes,
  signal
}: {
  readonly disk: Pick<LayerDisk, "checkExcludedTransfer" | "checkReadScope">
  readonly pending: PendingChanges
  readonly view: View
  readonly checks: ChangeChecks
  readonly expansion: CopyExpansion
  readonly removals: Removals
  readonly writes: Writes
  readonly signal: AbortSignal
}): Transfers {
  /** Gives a check for all that comes along with a folder. */
  function checkTransfer(sourceKey: string, targetKey: string, { isDirectory }: ViewStat) {
    // The entry itself is checked at once, and only what lies below it waits for the returned
    // visitor.
    disk.checkExcludedTransfer({ sourcePath: sourceKey, targetPath: targetKey, isDirectory })
    return ({ key, place }: { readonly key: string; readonly place: Place }) => {
      const stat = statOf(place)
      if (stat === null) return true
      // Going from `/a` to `/b`, the inner key `/a/x/y` is checked against `/b/x/y`. A refusal is
      // thrown, so the visitor answers true in every other case and the walk goes on.
      disk.checkExcludedTransfer({
        sourcePath: key,
        targetPath: posix.join(targetKey, posix.relative(sourceKey, key)),
        isDirectory: stat.isDirectory,
        isTakenAlong: true
      })
      return true
    }
  }

  function takeOutEntry(key: string, place: Place): TakeOut {
    const diskPath = pending.diskPathOf(key)
    if (place.type === "pending" && place.entry.kind === "folder") {
      return takeOutFolder(place.entry, diskPath)
    }
    // A folder still untouched on disk is first wrapped as a pending one with no checks noted, so
    // that both kinds of folder go the same way.
    return place.type === "disk" && place.stat.isDirectory
      ? takeOutFolder(folderFromDisk(place.stat, new Set()), place.diskKey)
      : takeOut({ key, place, diskPath })
  }

  // Copies by reference where the source has content on disk, and by bytes where it exists only in
  // `pending`. A file at the target keeps all its permission bits, while a new one gets those of
  // the source within `COPIED_MODE_BITS`.
  async function copyFile(sourceKey: string, targetKey: string): Promise<void> {
    const source = await view.locateAsRead(sourceKey, "cp")
    const stat = statOf(source)
    if (stat === null) throw fsError("ENOENT", "cp", sourceKey)
    const target = await view.locateAsRead(targetKey, "cp")
    const targetStat = statOf(target)
    if (targetStat !== null) {
      refuseTarget({ stat: targetStat, sourceKey, targetKey, operation: "cp" })
    }
    // With `isMade` false a missing parent is an error, so a copy doesn't create the folders above
    // its target.
    await writes.requireFolder(posix.dirname(targetKey), "cp", false)
    if (target.type === "disk") await checks.firstChange(target.diskKey, "write")
    if (target.type === "pending") {
      await checks.laterChange({ key: targetKey, entry: target.entry, operation: "write" })
    }

    // A copy writes into the file that stands there, which keeps its permissions.
    const permissions = permissionsOf(targetStat ?? stat) & (targetStat ? ~0 : COPIED_MODE_BITS)
    const diskPath = pending.diskPathOf(sourceKey)
    const originKey = findCopyOrigin({ place: source, diskPath })
    const entry = source.type === "pending" && source.entry.kind === "file" ? source.entry : null
    // For a file that was itself moved or copied, the state of its origin counts, since that is
    // where the bytes lie. Otherwise it is the file's own state on disk.
    const onDisk = source.type === "disk" ? source.stat : (entry?.origin ?? entry)?.onDisk
    // What may not be read here could be read as a copy elsewhere.
    if (originKey !== null) disk.checkReadScope(originKey)
    // The source's origin and state are held in variables by now, and the checks on the target
    // have passed.
    if (targetStat !== null) await removals.clear(targetKey, target)
    // The loose comparison also catches undefined, which is what a pending entry other than a file
    // gives.
    if (originKey === null || onDisk == null) {
      const bytes = joinBytes([entry?.base ?? new Uint8Array(), ...(entry?.appended ?? [])])
      landNew(pending, targetKey, {
        ...newFile(bytes, permissions),
        metadata: { mode: permissions }
      })
      return
    }
    const copy = newFile(new Uint8Array(), permissions)
    // A source with 100 bytes on disk and 20 appended lands with size 120, `base` null and the
    // same appended chunks. A reader takes the size less the appended bytes, 120 - 20 = 100, as
    // the part to fetch from disk, so both have to be carried over together.
    landReference(pending, targetKey, {
      ...copy,
      stat: { ...copy.stat, size: stat.size },
      base: null,
      appended: entry?.appended ?? [],
      origin: { type: "copied", key: originKey, onDisk }
    })
  }

  // Calls itself for each subfolder. `measure` is a function because the size is needed only when
  // the folder lands as a single reference.
  async function copyFolder(
    sourceKey: string,
    targetKey: string,
    measure: () => Promise<number>
  ): Promise<void> {
    const source = await view.locateAsRead(sourceKey, "cp")
    const stat = statOf(source)
    if (stat === null) throw fsError("ENOENT", "cp", sourceKey)
    const targetStat = statOf(await view.locate(targetKey, "cp"))
    // A folder at the target is merged into, but anything else there stops the copy.
    if (targetStat !== null && !targetStat.isDirectory) throw fsError("ENOTDIR", "cp", targetKey)
    if (targetStat === null) {
      await writes.requireFolder(posix.dirname(targetKey), "cp", false)
      // Null here means that no single place on disk stands for the folder, so it is made new and
      // filled below.
      const origin = findFolderOrigin(sourceKey, source)
      const folder = newFolder(permissionsOf(stat) & COPIED_MODE_BITS)
      // What comes back to its own place is compared there entry by entry.
      if (origin !== null && origin.key !== pending.diskPathOf(targetKey)) {
        const copy = { ...folder, origin: { ...origin, treeBytes: await measure() } }
        const metadata = copyMetadata({ copy, origin, gone: null })
        landReference(pending, targetKey, { ...copy, metadata })
        return
      }
      landNew(pending, targetKey, folder)
    }
    await expansion.expandAt(targetKey)
    // Goes by the source's names only, so what the target alone holds stays. With `x` and `y` in
    // the source and `y` and `z` in the target, the target ends up with all three, `y` being the
    // source's.
    for (const { name, isDirectory } of await view.list(sourceKey)) {
      const [from, to] = [posix.join(sourceKey, name), posix.join(targetKey, name)]
      if (isDirectory) await copyFolder(from, to, () => expansion.measure(from))
      else await copyFile(from, to)
    }
  }

  /** Null for a folder that the call has changed: its copy is made of the entries as they are now. */
  function findFolderOrigin(key: string, place: Place): EntryOrigin | null {
    if (pending.namesUnder(key).length > 0) return null
    if (place.type === "disk") return { type: "copied", key: place.diskKey, onDisk: place.stat }
    if (place.type !== "pending" || place.entry.kind !== "folder") return null
    const { origin, onDisk } = place.entry
    // A copy of a copy points straight at the first origin: after `/a` to `/b`, copying `/b` to
    // `/c` refers to the disk key of `/a`. A moved folder's origin becomes a copied one in the
    // same way.
    if (origin !== null) return { type: "copied", key: origin.key, onDisk: origin.onDisk }
    // A folder that the call has made has `onDisk` null, which is passed on as the answer.
    return onDisk && { type: "copied", key: pending.diskPathOf(key), onDisk }
  }

  return {
    async move(sourceKey, targetKey) {
      // Expanded before anything is located, so that the lookups below see the outcome.
      await expansion.expandAbove(sourceKey)
      await expansion.expandAbove(targetKey)
      const source = await view.locateAsRead(sourceKey, "mv")
      const stat = statOf(source)
      if (stat === null) throw fsError("ENOENT", "mv", sourceKey)
      // Stands after the existence check, so moving a missing entry onto itself still fails.
      if (sourceKey === targetKey) return
      refuseIntoItself("mv", sourceKey, targetKey)
      // Another spelling of its own name finds the entry itself.
      const target: Place = isRespelling(pending, sourceKey, targetKey)
        ? { type: "missing" }
        : await view.locateAsRead(targetKey, "mv")
      const targetStat = statOf(target)
      if (targetStat !== null) {
        refuseTarget({ stat: targetStat, sourceKey, targetKey, operation: "mv" })
        // A folder replaces nothing that stands at the target, not even a file.
        if (stat.isDirectory) throw fsError("ENOTDIR", "mv", targetKey)
      }
      await writes.requireFolder(posix.dirname(targetKey), "mv", false)
      const checkInner = checkTransfer(sourceKey, targetKey, stat)
      if (stat.isDirectory) {
        // Runs to its end before the target is cleared, so that a refusal deep in the folder comes
        // while source and target are still in place.
        await walkView({
          key: sourceKey,
          operation: "mv",
          lookups: view,
          listNames: view.listNames,
          signal,
          visit: checkInner
        })
      }
      // Taken out only to learn which folder on disk loses an entry. The result is otherwise
      // dropped, and the real one is made below.
      const { folderOnDisk } = takeOutEntry(sourceKey, source)
      // The disk judges a removal by the folder that holds the entry, so `old` is just a name to
      // ask with.
      if (folderOnDisk !== null) await checks.firstChange(posix.join(folderOnDisk, "old"), "rm")

      if (targetStat !== null) await removals.clear(targetKey, target)
      // The folder lands where something on disk has been removed, so it may be coming back to its
      // own place.
      if (stat.isDirectory && pending.at(targetKey)?.kind === "removed") {
        await expansion.expandReturning(sourceKey, pending.diskPathOf(targetKey))
      }
      // Located and taken out again, because clearing and expanding have run since the first time.
      const { moving, left } = takeOutEntry(sourceKey, await view.locateAsRead(sourceKey, "mv"))
      // What is pending below the source is picked up before the old key is filled with `left`,
      // and then lands together with the folder.
      const below = pending.detach(sourceKey)
      pending.putBack(sourceKey, left)
      landReference(pending, targetKey, moving, below)
    },

    async copy(sourceKey, targetKey, isRecursive) {
      if (sourceKey === targetKey) {
        throw layerError(
          "EINVAL",
          `the source and the target are one, cp '${toMountPath(sourceKey)}'`
        )
      }
      await expansion.expandAbove(targetKey)
      // The links and special files refused below are refused only as the source itself.
      const stat = statOf(await view.locate(sourceKey, "cp"))
      if (stat === null) throw fsError("ENOENT", "cp", sourceKey)
      if (stat.isSymbolicLink) throw symlinkError("cp", sourceKey)
      const checkInner = checkTransfer(sourceKey, targetKey, stat)
      if (!stat.isDirectory) {
        if (!stat.isFile) {
          throw layerError("EINVAL", `unsupported file type, cp '${toMountPath(sourceKey)}'`)
        }
        await copyFile(sourceKey, targetKey)
        return
      }
      if (!isRecursive) {
        throw layerError("EISDIR", `is a directory, cp '${toMountPath(sourceKey)}'`)
      }
      refuseIntoItself("cp", sourceKey, targetKey)
      // `checkInner` goes along with the measuring, before the first entry lands. The size is then
      // handed down as a ready value, so the top folder isn't measured twice.
      const treeBytes = await expansion.measure(sourceKey, checkInner)
      await copyFolder(sourceKey, targetKey, async () => treeBytes)
    }
  }
}

function refuseIntoItself(operation: string, sourceKey: string, targetKey: string): void {
  // The slash at the end keeps siblings apart: from `/a`, the target `/a/b` is refused and `/ab`
  // is not. The root needs its own case, since `//` would match no key. Equal keys pass, and both
  // callers deal with them earlier.
  const below = sourceKey === "/" ? "/" : `${sourceKey}/`
  if (!targetKey.startsWith(below)) return
  throw layerError(
    "EINVAL",
    `a folder can't go into itself, ${operation} '${toMountPath(sourceKey)}'`
  )
}

/**
 * True when both keys lie in one folder whose folding takes the two names for the same, as
 * `Readme` and `README` where case doesn't count.
 */
function isRespelling(pending: PendingChanges, sourceKey: string, targetKey: string): boolean {
  const folder = posix.dirname(sourceKey)
  return (
    folder === posix.dirname(targetKey) &&
    isSameName(posix.basename(sourceKey), posix.basename(targetKey), pending.foldingIn(folder))
  )
}
