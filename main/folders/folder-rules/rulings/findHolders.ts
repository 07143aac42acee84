import {
  type FoldedSegment,
  foldName,
  type FoldingIn,
  toFoldedSegments,
  toSegments
} from "../../mount-paths/index.ts"
import type { ChangedPath } from "./changedPaths.ts"

/** A folder of the disk, to be compared with many paths. */
export interface HoldingFolder {
  readonly segments: readonly FoldedSegment[]
}

/** Null for "/" and for what is no whole path: either would hold the whole computer. */
export function toHoldingFolder(folder: string, foldingIn: FoldingIn): HoldingFolder | null {
  const segments = toFoldedSegments(folder, foldingIn)
  return segments.length === 0 ? null : { segments }
}

/**
 * Whether the change happens in the folder. To make, remove or move an entry changes the folder above it,
 * so nobody who may work in a folder may remove it.
 */
export function holdsChange({ segments }: HoldingFolder, changed: ChangedPath): boolean {
  if (changed.diskPath === null) return false
  const path = toSegments(changed.diskPath)
  const depth = changed.isInPlace ? path.length : path.length - 1
  return (
    segments.length <= depth &&
    segments.every(({ folding, folded }, index) => foldName(path[index]!, folding) === folded)
  )
}
