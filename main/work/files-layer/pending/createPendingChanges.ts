import { posix } from "node:path"
import {
  LOCAL_MOUNT_PATH,
  type NameFolding,
  NO_FOLDING
} from "#shared/desktop/files-layer/MountedRoot.ts"
import type { HandleStat } from "../../disk-access/index.ts"
import { checkMountPath, type RealNames, toFolderDiskPath } from "../../mount-paths/index.ts"
import { type ChangeSetLimits, createHoldings, type Holdings } from "./holdings.ts"
import { fsError } from "./layerErrors.ts"
import {
  append,
  type EntryOrigin,
  flatten,
  type GoneEntry,
  isFolderReference,
  isGone,
  newFile,
  newFolder,
  type PendingEntry,
  type PresentEntry,
  type RemovedEntry,
  unfold
} from "./PendingEntry.ts"
import {
  createPlace,
  findPlace,
  joinKey,
  keyOf,
  makePlace,
  namesIn,
  type PendingPlace,
  prune,
  putOn,
  spellingsOf,
  takeOff,
  walkPlaces
} from "./PendingTree.ts"

/** Longer ones reach nothing on any disk. In UTF-8. */
const MAX_NAME_BYTES = 255
const MAX_PATH_BYTES = 4096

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
  readonly foldingIn: (key: string) => NameFolding
  readonly diskPathOf: (key: string) => string
  readonly viewPathOf: (diskPath: string) => string
  /** The key of a folder path, in the names under which its entries stand. */
  readonly toKey: (path: string, operation: string) => string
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
  readonly newFile: typeof newFile
  readonly newFolder: typeof newFolder
  readonly append: typeof append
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
  const holdings = createHoldings(limits)
  /** By the disk key that a folder was moved from. */
  const movedFolders = new Map<string, PendingPlace>()
  const foldings = new Map<string, NameFolding>()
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
      const covering = findGoneSpelling(key) ?? findCoveringAt(key)
      if (covering?.kind === "file" || covering?.kind === "special") {
        throw fsError("ENOTDIR", operation, key)
      }
      return covering === null || isFolderReference(covering)
    },

    foldingIn: (key) => namesIn(key).reduce(enter, topLevel()).folding,

    diskPathOf(key) {
      return key === "/" ? key : joinKey(findDiskKey(posix.dirname(key)), posix.basename(key))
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

    toKey(path, operation) {
      const asked = posix.resolve("/", path)
      checkMountPath(LOCAL_MOUNT_PATH + asked, names.root)
      if (isLongerThan(asked, MAX_PATH_BYTES)) throw fsError("ENAMETOOLONG", operation, asked)
      let key = "/"
      let level = topLevel()
      for (const [index, name] of namesIn(asked).entries()) {
        if (isLongerThan(name, MAX_NAME_BYTES)) throw fsError("ENAMETOOLONG", operation, asked)
        if (index > 0) level = enter(level, posix.basename(key))
        key = joinKey(key, storedName(key, name, level.folding))
      }
      return key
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

    newFile,
    newFolder,
    append,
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

  function topLevel(): Level {
    return { place: root, diskKey: "/", folding: foldingOnDisk("/") }
  }

  function enter({ place, diskKey, folding }: Level, name: string): Level {
    const inner = place?.children.get(name)
    const entry = inner?.entry ?? null
    const isMoved = isFolderReference(entry) && entry.origin.type === "moved"
    const innerKey = isMoved ? entry.origin.key : joinKey(diskKey, name)
    // It will be made on the volume that holds its parent.
    const isMade = entry?.kind === "folder" && entry.onDisk === null && !isMoved
    return {
      place: inner,
      diskKey: innerKey,
      folding: isMade ? folding : foldingOnDisk(innerKey)
    }
  }

  function foldingOnDisk(diskKey: string): NameFolding {
    let folding = foldings.get(diskKey)
    if (folding === undefined) {
      const diskFolder = toFolderDiskPath(diskKey, names.root)
      folding = diskFolder === null ? NO_FOLDING : names.foldingIn(diskFolder)
      foldings.set(diskKey, folding)
    }
    return folding
  }

  /** Where the content of a folder lies on disk. */
  function findDiskKey(key: string): string {
    let diskKey = "/"
    let place: PendingPlace | undefined = root
    for (const name of namesIn(key)) {
      place = place?.children.get(name)
      const entry = place?.entry ?? null
      diskKey = isFolderReference(entry) ? entry.origin.key : joinKey(diskKey, name)
    }
    return diskKey
  }

  /** The nearest entry above that decides what stands at the key. A folder in its place leaves it to the disk. */
  function findCoveringAt(key: string): PendingEntry | null {
    let covering: PendingEntry | null = null
    let place: PendingPlace | undefined = root
    for (const name of namesIn(posix.dirname(key))) {
      place = place.children.get(name)
      if (place === undefined) break
      const { entry } = place
      const isInPlace = entry?.kind === "folder" && entry.onDisk !== null
      if (entry !== null && !isInPlace) covering = entry
    }
    return covering
  }

  /** The name under which an entry stands, however it is asked for. */
  function storedName(folder: string, name: string, folding: NameFolding): string {
    if (!isFolding(folding)) return name
    const place = findPlace(root, folder)
    const spellings = place === null ? [] : spellingsOf(place, name, folding)
    const present = spellings.find((spelling) => !isGone(pending.at(posix.join(folder, spelling))))
    if (present !== undefined) return present
    const covering = findCoveringAt(posix.join(folder, name))
    if (spellings.length > 0 || !(covering === null || isFolderReference(covering))) return name
    const diskFolder = toFolderDiskPath(findDiskKey(folder), names.root)
    return (diskFolder === null ? null : names.resolve(diskFolder, name)?.name) ?? name
  }

  /** The disk would still find a gone entry by another spelling of its name. */
  function findGoneSpelling(key: string): PendingEntry | null {
    const folder = posix.dirname(key)
    const place = findPlace(root, folder)
    if (place === null || key === "/") return null
    const folding = pending.foldingIn(folder)
    if (!isFolding(folding)) return null
    const [spelling] = spellingsOf(place, posix.basename(key), folding)
    const entry = spelling === undefined ? null : pending.at(posix.join(folder, spelling))
    return isGone(entry) ? entry : null
  }
}

/** A folder on the way to a key. */
interface Level {
  readonly place: PendingPlace | undefined
  /** Where it lies on disk, by the moves of the call. */
  readonly diskKey: string
  /** Of the names in it. */
  readonly folding: NameFolding
}

function isFolding({ isCaseFolded, isNormalizationFolded }: NameFolding): boolean {
  return isCaseFolded || isNormalizationFolded
}

function isLongerThan(text: string, maxBytes: number): boolean {
  // A unit of UTF-16 takes three bytes at most.
  return text.length * 3 > maxBytes && Buffer.byteLength(text) > maxBytes
}
