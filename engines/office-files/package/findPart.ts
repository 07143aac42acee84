/*
 * Finds a part's raw entry, bytes or media entry by its path.
 */
import { createFinder } from "../base/createFinder.ts"
import type { MediaPart, PackageGraph, PartPath, RawPart } from "./PackageGraph.ts"

export const findRawPart = createFinder<RawPart>(({ partPath }) => partPath)
const findMediaPart = createFinder<MediaPart>(({ partPath }) => partPath)

/** The bytes of a part as they were read. */
export function partBytesAt(graph: PackageGraph, partPath: PartPath): Uint8Array | undefined {
  // A graph may come without `rawParts`; that gives undefined, as does a part that is not binary.
  const part = findRawPart(graph.rawParts ?? [], partPath)
  return part?.kind === "binary" ? part.bytes : undefined
}

export function mediaPartAt(graph: PackageGraph, partPath: PartPath): MediaPart | undefined {
  return findMediaPart(graph.media, partPath)
}
