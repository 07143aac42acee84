import { posix } from "node:path"
import {
  LOCAL_MOUNT_PATH,
  type NameFolding,
  NO_FOLDING
} from "#shared/desktop/files-layer/MountedRoot.ts"
import { checkMountPath, type RealNames, toFolderDiskPath } from "../../mount-paths/index.ts"
import { fsError } from "./layerErrors.ts"
import { isFolderReference, isGone, type PendingEntry } from "./PendingEntry.ts"
import {
  findCoveringAt,
  findDiskKey,
  findPlace,
  joinKey,
  namesIn,
  type PendingPlace,
  spellingsOf
} from "./PendingTree.ts"

/** Longer ones reach nothing on any disk. In UTF-8. */
const MAX_NAME_BYTES = 255
const MAX_PATH_BYTES = 4096

/** Under which names entries stand, by the disk and by what is pending. */
export interface PendingNames {
  readonly foldingIn: (key: string) => NameFolding
  /** The key of a folder path, in the names under which its entries stand. */
  readonly toKey: (path: string, operation: string) => string
  /** A gone entry that the disk would still find, by another spelling of its name. */
  readonly findGoneSpelling: (key: string) => PendingEntry | null
}

export function createPendingNames(
  root: PendingPlace,
  names: Pick<RealNames, "root" | "resolve" | "foldingIn">
): PendingNames {
  const foldings = new Map<string, NameFolding>()

  return {
    foldingIn,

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

    findGoneSpelling
  }

  function foldingIn(key: string): NameFolding {
    return namesIn(key).reduce(enter, topLevel()).folding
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

  /** The name under which an entry stands, however it is asked for. */
  function storedName(folder: string, name: string, folding: NameFolding): string {
    if (!isFolding(folding)) return name
    const place = findPlace(root, folder)
    const spellings = place === null ? [] : spellingsOf(place, name, folding)
    const present = spellings.find(
      (spelling) => !isGone(place?.children.get(spelling)?.entry ?? null)
    )
    if (present !== undefined) return present
    const covering = findCoveringAt(root, posix.join(folder, name))
    if (spellings.length > 0 || !(covering === null || isFolderReference(covering))) return name
    const diskFolder = toFolderDiskPath(findDiskKey(root, folder), names.root)
    return (diskFolder === null ? null : names.resolve(diskFolder, name)?.name) ?? name
  }

  function findGoneSpelling(key: string): PendingEntry | null {
    const folder = posix.dirname(key)
    const place = findPlace(root, folder)
    if (place === null || key === "/") return null
    const folding = foldingIn(folder)
    if (!isFolding(folding)) return null
    const [spelling] = spellingsOf(place, posix.basename(key), folding)
    const entry = spelling === undefined ? null : (place.children.get(spelling)?.entry ?? null)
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
