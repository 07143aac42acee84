import {
  type MountedRoot,
  NO_FOLDING,
  type NameFolding
} from "#shared/desktop/files-layer/MountedRoot.ts"
import { isCanonicalPathAtOrUnder, rulesOf } from "./diskPaths.ts"
import { namesOf, toFolderDiskPath, toLocalMountPath } from "./mountPaths.ts"
import { foldName, type FoldingIn, isSameName } from "./nameFolding.ts"

/** A name of a path, compared by the rules of the folder that holds it. */
export interface FoldedSegment {
  readonly name: string
  readonly folding: NameFolding
  readonly folded: string
}

/** Volumes may begin anywhere on the way, so each name has rules of its own. */
export function toFoldedSegments(folder: string, foldingIn: FoldingIn): readonly FoldedSegment[] {
  const rules = rulesOf(folder)
  const segments = toSegments(folder)
  const hasDrive = rules.sep === "\\"
  return segments.map((name, index) => {
    const holder = hasDrive
      ? rules.join(`${segments[0]}\\`, ...segments.slice(1, index))
      : `/${segments.slice(0, index).join("/")}`
    const folding = (hasDrive && index === 0 ? undefined : foldingIn(holder)) ?? NO_FOLDING
    return { name, folding, folded: foldName(name, folding) }
  })
}

/** The names of a disk path from the top; on Windows, the drive is the first. */
export function toSegments(diskPath: string): readonly string[] {
  const rules = rulesOf(diskPath)
  return rules
    .normalize(diskPath)
    .split(rules.sep)
    .filter((name) => name !== "")
    .map((name, index) => (index === 0 && rules.sep === "\\" ? name.toUpperCase() : name))
}

/** Where a disk folder stands below the mount; the mount itself has no names. Null outside of it. */
function toMountNames({
  diskRoot,
  folder
}: {
  readonly diskRoot: MountedRoot
  readonly folder: string
}): readonly string[] | null {
  const mountPath = toLocalMountPath(folder, diskRoot)
  if (mountPath !== null) return namesOf(mountPath)
  const isAboveMount =
    typeof diskRoot === "string" ? isCanonicalPathAtOrUnder(diskRoot, folder) : folder === "/"
  return isAboveMount ? [] : null
}

/** A name on the way to a folder. */
export interface FolderLevel {
  readonly name: string
  /** The disk folder that holds it; null for a drive, which nothing holds. */
  readonly holder: string | null
}

/** The way from the mount down to a disk folder. Null outside of the mount. */
export function toFolderLevels(folder: {
  readonly diskRoot: MountedRoot
  readonly folder: string
}): readonly FolderLevel[] | null {
  return (
    toMountNames(folder)?.map((name, index, names) => ({
      name,
      holder: toFolderDiskPath(`/${names.slice(0, index).join("/")}`, folder.diskRoot)
    })) ?? null
  )
}

/** Whether a path lies in one of the folders, and whether it leads to one. It can be both. */
export function matchFolders({
  names,
  folders,
  foldingIn
}: {
  /** From the top. */
  readonly names: readonly string[]
  readonly folders: readonly (readonly FolderLevel[])[]
  readonly foldingIn: FoldingIn
}): { readonly isWithin: boolean; readonly isAbove: boolean } {
  let candidates = folders
  for (const [index, name] of names.entries()) {
    if (candidates.some((levels) => levels.length <= index)) {
      return { isWithin: true, isAbove: false }
    }
    candidates = candidates.filter((levels) => isAtLevel(name, levels[index], foldingIn))
    if (candidates.length === 0) return { isWithin: false, isAbove: false }
  }
  return {
    isWithin: candidates.some((levels) => levels.length === names.length),
    isAbove: candidates.some((levels) => levels.length > names.length)
  }
}

export interface MountedFolders {
  /** A folder of the mount, by its folder path. */
  readonly isOneOf: (folderPath: string, foldingIn: FoldingIn) => boolean
}

/** Folders of the disk, held by their place under the mount. */
export function createMountedFolders({
  diskRoot,
  folders
}: {
  readonly diskRoot: MountedRoot
  readonly folders: readonly string[]
}): MountedFolders {
  const held = folders.flatMap((folder) => {
    const levels = toFolderLevels({ diskRoot, folder })
    return levels === null ? [] : [levels]
  })
  return {
    isOneOf(folderPath, foldingIn) {
      const names = folderPath.split("/").filter((name) => name !== "")
      return held.some(
        (levels) =>
          levels.length === names.length &&
          names.every((name, index) => isAtLevel(name, levels[index], foldingIn))
      )
    }
  }
}

function isAtLevel(name: string, level: FolderLevel | undefined, foldingIn: FoldingIn): boolean {
  if (level === undefined) return false
  const folding = level.holder === null ? undefined : foldingIn(level.holder)
  return isSameName(level.name, name, folding ?? NO_FOLDING)
}
