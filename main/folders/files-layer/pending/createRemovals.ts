/*
 * Takes entries out of what the call sees and notes what each removal leaves behind, without
 * deleting anything on disk here. A removal locates the entry, asks the change checks and hands
 * over to `clear`, which also serves callers that need a key to be free. `clear` gathers the
 * remains through `bury` and `buryContent`, which call each other down the tree and share one
 * `Finds`, and updates `pending` only after that. Trashing doesn't take this path: it records the
 * entry as a whole, with a count of the files in it.
 */
import { posix } from "node:path"
import { toMountPath } from "../../mount-paths/index.ts"
import type { ChangeChecks } from "./createChangeChecks.ts"
import type { PendingChanges } from "./createPendingChanges.ts"
import { type Place, statOf, type View, walkView } from "./createView.ts"
import { fsError, layerError, symlinkError } from "./layerErrors.ts"
import {
  type EntryOrigin,
  flatten,
  type GoneEntry,
  type HiddenEntry,
  type RemovedEntry
} from "./PendingEntry.ts"

export interface Removals {
  readonly remove: (removal: {
    readonly key: string
    readonly isRecursive: boolean
    readonly isForced: boolean
  }) => Promise<void>
  readonly trash: (key: string) => Promise<void>
  /** Takes away what stands at a key, so that another entry can land there. */
  readonly clear: (key: string, place: Place) => Promise<void>
}

/** What a removal has come across. */
interface Finds {
  /** Entries that had been moved, and go with the folder that they were moved into. */
  readonly lost: (readonly [origin: EntryOrigin, removed: Omit<RemovedEntry, "onDisk">])[]
  /**
   * Summed over all levels of one removal, so that the limit applies to the whole tree and not to
   * each folder.
   */
  entryCount: number
}

export function createRemovals({
  pending,
  view,
  checks,
  signal
}: {
  readonly pending: PendingChanges
  readonly view: View
  readonly checks: ChangeChecks
  readonly signal: AbortSignal
}): Removals {
  /**
   * What stays at a key when the entry there is removed: on disk there may be something else than the call
   * sees. All that is on disk below a removed folder is named, since the apply removes empty folders only.
   */
  async function bury(key: string, place: Place, finds: Finds): Promise<GoneEntry | null> {
    if (signal.aborted) throw fsError("ECANCELED", "rm", key)
    if (place.type === "removed") return pending.goneAt(key)
    if (place.type === "missing") return null
    // Goes down before this entry is judged, so that moved entries deeper in the tree reach
    // `finds.lost` even when nothing of this one is on disk.
    const hidden = statOf(place)?.isDirectory === true ? await buryContent(key, finds) : undefined
    const removed: Omit<RemovedEntry, "onDisk"> = {
      kind: "removed",
      checked: new Set(),
      ...(hidden === undefined || hidden.length === 0 ? {} : { hidden })
    }
    if (place.type === "disk") return { ...removed, onDisk: place.stat }
    const { entry } = place
    // An entry that the call has only changed is still on disk, and that state is kept. One with
    // `onDisk` null isn't, so its removal uncovers `replaced`.
    if (entry.kind !== "special" && entry.onDisk !== null) {
      return { ...removed, onDisk: entry.onDisk }
    }
    if (entry.origin?.type === "moved") finds.lost.push([entry.origin, removed])
    return entry.replaced
  }

  async function buryContent(folder: string, finds: Finds): Promise<HiddenEntry[]> {
    // A copy shows the content of another folder. None of that lies on disk below this key, so
    // only the call's own entries count here.
    const isOnDisk = view.contentKeyOf(folder) !== null && !view.isCopy(folder)
    const names = new Set(pending.namesUnder(folder))
    if (isOnDisk) for (const { name } of await view.list(folder)) names.add(name)
    finds.entryCount += names.size
    // Asked before the entries are looked up, so that too large a tree fails early. For a folder
    // of 3 names, one of them a folder of 4, it asks for 3 and then for 7.
    pending.requireRoomFor(finds.entryCount)
    const hidden: HiddenEntry[] = []
    const keys = [...names].map((name) => posix.join(folder, name))
    const places = await view.locateAll(keys, "rm")
    const [onDisk] = places.flatMap((place) => (place.type === "disk" ? [place.diskKey] : []))
    // The disk asks for rights to the folder, which are the same for all that it holds.
    if (onDisk !== undefined) await checks.firstChange(onDisk, "rm")
    for (const [index, key] of keys.entries()) {
      const gone = await bury(key, places[index] as Place, finds)
      if (gone === null) continue
      // What remains of `/a/b` is filed under `/b`, relative to the folder that holds it.
      for (const entry of flatten(`/${posix.basename(key)}`, gone)) hidden.push(entry)
    }
    return hidden
  }

  async function clear(key: string, place: Place): Promise<void> {
    const finds: Finds = { lost: [], entryCount: 0 }
    // Has to run before `clearUnder`, since it reads the pending entries below the key.
    const gone = await bury(key, place, finds)
    pending.clearUnder(key)
    if (gone === null) pending.drop(key)
    else pending.set(key, gone)
    for (const move of finds.lost) pending.lose(...move)
  }

  return {
    clear,

    async remove({ key, isRecursive, isForced }) {
      const place = await view.locateAsRead(key, "rm")
      const stat = statOf(place)
      if (stat === null) {
        // Comes before the mount check and the change checks: a forced removal of nothing is a
        // success.
        if (isForced) return
        throw fsError("ENOENT", "rm", key)
      }
      refuseMount(key)
      if (!isRecursive && stat.isDirectory && (await view.list(key)).length > 0) {
        throw fsError("ENOTEMPTY", "rm", key)
      }
      // `clear` asks only about what lies below the key, so the entry itself has to be checked
      // here.
      if (place.type === "disk") await checks.firstChange(place.diskKey, "rm")
      if (place.type === "pending") {
        await checks.laterChange({ key, entry: place.entry, operation: "rm" })
      }
      await clear(key, place)
    },

    async trash(key) {
      const place = await view.locateAsRead(key, "rm")
      // An entry that the call has made or changed is refused like a missing one.
      if (place.type !== "disk") throw fsError("ENOENT", "rm", key)
      refuseMount(key)
      const { stat, diskKey } = place
      if (stat.isSymbolicLink) throw symlinkError("rm", key)
      if (!stat.isFile && !stat.isDirectory) {
        throw layerError("EACCES", `cannot trash special file '${toMountPath(key)}'`)
      }
      const checked = await checks.firstChange(diskKey, "rm")
      let innerFileCount = 0
      if (stat.isDirectory) {
        await walkView({
          key,
          operation: "rm",
          lookups: view,
          listNames: view.listNames,
          signal,
          visit({ place: inner }) {
            // A folder with two files and a subfolder with one more gives 3: folders and links
            // aren't counted.
            if (statOf(inner)?.isFile === true) innerFileCount++
            return true
          }
        })
      }
      // Set after the walk, so that a cancelled count leaves the entry as it was.
      pending.set(key, { kind: "removed", onDisk: stat, checked, trashed: { innerFileCount } })
    }
  }
}

function refuseMount(key: string): void {
  if (key !== "/") return
  throw layerError("EBUSY", `mount point, cannot remove '${toMountPath(key)}'`)
}
