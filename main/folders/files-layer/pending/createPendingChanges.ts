import { posix } from "node:path"
import type { HandleStat } from "../../disk-access/index.ts"
import type { RealNames } from "../../mount-paths/index.ts"
import { createPendingNames, type PendingNames } from "./createPendingNames.ts"
import { type ChangeSetLimits, createHoldings, type Holdings } from "./holdings.ts"
import { fsError } from "./layerErrors.ts"
import {
  type EntryOrigin,
  flatten,
  type GoneEntry,
  isFolderReference,
  isGone,
  type PendingEntry,
  type PresentEntry,
  type RemovedEntry,
  unfold
} from "./PendingEntry.ts"
import {
  createPlace,
  findCoveringAt,
  findDiskKey,
  findPlace,
  joinKey,
  keyOf,
  makePlace,
  type PendingPlace,
  prune,
  putOn,
  takeOff,
  walkPlaces
} from "./PendingTree.ts"

/**
 * What one call has changed so far, by folder path. A key is where an entry stands for the call; its disk
 * key is where its content lies on disk, which is another while a folder above it is moved.
 */
export interface PendingChanges {
  readonly entries: () => Iterable<readonly [key: string, entry: PendingEntry]>
  /** What is pending at the key itself. */
  readonly at: (key: string) => PendingEntry | null
  /** The names of what is pending directly in a folder, and of what leads to more. */
  readonly namesUnder: (key: string) => readonly string[]
  readonly set: (key: string, entry: PendingEntry) => void
  readonly drop: (key: string) => void
  /** Gives a place back what was gone from it before. */
  readonly putBack: (key: string, gone: GoneEntry | null) => void
  /** Null when the disk decides, at the disk key. */
  readonly findPending: (key: string, operation: string) => PresentEntry | null
  /** For a key at which nothing is pending: false when nothing stands there. */
  readonly isLeftToDisk: (key: string, operation: string) => boolean
  readonly foldingIn: PendingNames["foldingIn"]
  readonly diskPathOf: (key: string) => string
  readonly viewPathOf: (diskPath: string) => string
  readonly toKey: PendingNames["toKey"]
  /** Takes all that is pending at a key and below it out, to be put elsewhere as it is. */
  readonly detach: (key: string) => PendingPlace | null
  /** Puts what lay below a detached place under another key. */
  readonly attachUnder: (key: string, place: PendingPlace) => void
  /** Forgets all that is pending below a key. */
  readonly clearUnder: (key: string) => void
  /** What had been moved is removed, and so gone from where it came from. */
  readonly lose: (origin: EntryOrigin, removed: Omit<RemovedEntry, "onDisk">) => void
  /** A gone entry as it ended: moved away, or removed after that. */
  readonly settle: (gone: GoneEntry) => GoneEntry
  /** What is gone from a key, with all that is gone from below it. */
  readonly goneAt: (key: string) => GoneEntry | null
  /** From here on every change is refused. */
  readonly freeze: () => void
  readonly requireRoomFor: Holdings["requireRoomFor"]
  readonly requireWithinLimits: Holdings["requireWithinLimits"]
}

export function createPendingChanges({
  names,
  limits
}: {
  readonly names: Pick<RealNames, "root" | "resolve" | "foldingIn">
  readonly limits?: ChangeSetLimits
}): PendingChanges {
  const root = createPlace("")
  const { foldingIn, toKey, findGoneSpelling } = createPendingNames(root, names)
  const holdings = createHoldings(limits)
  /** By the disk key that a folder was moved from. */
  const movedFolders = new Map<string, PendingPlace>()
  /** What was moved first and removed then. Both ends of a move hold the same stat of the entry. */
  const lost = new WeakMap<HandleStat, RemovedEntry>()
  let isFrozen = false

  const pending: PendingChanges = {
    entries: () => walkPlaces(root, "/"),
    at: (key) => findPlace(root, key)?.entry ?? null,
    namesUnder: (key) => [...(findPlace(root, key)?.children.keys() ?? [])],

    set(key, entry) {
      refuseOnceFrozen("write", key)
      holdings.replace(pending.at(key), entry)
      const place = makePlace(root, key)
      place.entry = entry
      if (isFolderReference(entry) && entry.origin.type === "moved") {
        movedFolders.set(entry.origin.key, place)
      }
    },

    drop(key) {
      refuseOnceFrozen("rm", key)
      const place = findPlace(root, key)
      if (place === null) return
      holdings.replace(place.entry, null)
      place.entry = null
      prune(place)
    },

    putBack(key, gone) {
      if (gone === null) {
        pending.drop(key)
        return
      }
      const { entry, hidden } = unfold(gone)
      pending.set(key, entry)
      for (const [path, inner] of hidden) pending.set(posix.join(key, path), inner)
    },

    findPending(key, operation) {
      const own = pending.at(key)
      if (own !== null && !isGone(own)) return own
      if (own === null && pending.isLeftToDisk(key, operation)) return null
      throw fsError("ENOENT", operation, key)
    },

    isLeftToDisk(key, operation) {
      const covering = findGoneSpelling(key) ?? findCoveringAt(root, key)
      if (covering?.kind === "file" || covering?.kind === "special") {
        throw fsError("ENOTDIR", operation, key)
      }
      return covering === null || isFolderReference(covering)
    },

    foldingIn,
    toKey,

    diskPathOf(key) {
      return key === "/" ? key : joinKey(findDiskKey(root, posix.dirname(key)), posix.basename(key))
    },

    viewPathOf(diskPath) {
      let folder = diskPath
      while (folder !== "/") {
        folder = posix.dirname(folder)
        const place = movedFolders.get(folder)
        const { entry = null } = place ?? {}
        const isThere = isFolderReference(entry) && entry.origin.key === folder
        const key = place !== undefined && isThere ? keyOf(place, root) : null
        if (key !== null) return posix.join(key, posix.relative(folder, diskPath))
      }
      return diskPath
    },

    detach(key) {
      refuseOnceFrozen("mv", key)
      const place = findPlace(root, key)
      if (place === null) return null
      for (const [, entry] of walkPlaces(place, key)) holdings.replace(entry, null)
      takeOff(place)
      return place
    },

    attachUnder(key, place) {
      if (place.children.size === 0) return
      const target = makePlace(root, key)
      for (const child of place.children.values()) {
        for (const [, entry] of walkPlaces(child, key)) holdings.replace(null, entry)
        putOn(target, child)
      }
    },

    clearUnder(key) {
      const place = findPlace(root, key)
      if (place === null) return
      for (const child of place.children.values()) {
        for (const [, entry] of walkPlaces(child, key)) holdings.replace(entry, null)
      }
      place.children.clear()
      place.spellings = null
      prune(place)
    },

    lose(origin, removed) {
      // A stat of its own: the entry may come back to its place, and move again.
      const entry = { ...removed, onDisk: { ...origin.onDisk } }
      holdings.replace(null, entry)
      lost.set(origin.onDisk, entry)
    },
    settle: (gone) => (gone.kind === "moved_away" ? (lost.get(gone.onDisk) ?? gone) : gone),

    goneAt(key) {
      const place = findPlace(root, key)
      if (place === null || !isGone(place.entry)) return null
      const gone = pending.settle(place.entry)
      if (gone.kind === "moved_away" || place.children.size === 0) return gone
      const hidden = [...(gone.hidden ?? [])]
      for (const [path, inner] of walkPlaces(place, "/")) {
        if (path === "/" || !isGone(inner)) continue
        for (const entry of flatten(path, inner)) hidden.push(entry)
      }
      return { ...gone, hidden }
    },

    freeze() {
      isFrozen = true
    },
    requireRoomFor: holdings.requireRoomFor,
    requireWithinLimits: holdings.requireWithinLimits
  }
  return pending

  function refuseOnceFrozen(operation: string, key: string) {
    if (isFrozen) throw fsError("EACCES", operation, key)
  }
}
