/*
 * Reads a path object: a header of 12 bytes, the points, then one type for each point. Relative
 * points vary in length, so the types can only be found from where the points ended.
 */
import type { PlusPath } from "../plus-objects/PlusPath.ts"
import { readPlusPoints } from "./readPlusPoints.ts"

const WINDING = 0x2000
const RUN_LENGTHS = 0x1000

/** The path object between two places, or null when it does not fit. */
export function parsePlusPath(view: DataView, off: number, end: number): PlusPath | null {
  if (off + 12 > end) return null
  const count = view.getUint32(off + 4, true)
  const flags = view.getUint32(off + 8, true)
  // Has to come before the types: it also refuses huge counts, and readTypeRuns allocates `count`
  // bytes at once.
  const read = readPlusPoints(view, off + 12, end, count, flags)
  if (!read) return null
  const types =
    flags & RUN_LENGTHS
      ? readTypeRuns(view, read.next, end, count)
      : readTypes(view, read.next, end, count)
  return (
    types && {
      kind: "plus-path",
      points: read.points,
      types,
      fillRule: flags & WINDING ? "nonzero" : "evenodd"
    }
  )
}

function readTypes(view: DataView, off: number, end: number, count: number): Uint8Array | null {
  // The slice makes a copy that no longer shares the record's buffer.
  return off + count <= end
    ? new Uint8Array(view.buffer, view.byteOffset + off, count).slice()
    : null
}

/** Pairs of a length and the type that so many points have. */
function readTypeRuns(view: DataView, off: number, end: number, count: number): Uint8Array | null {
  const types = new Uint8Array(count)
  for (let filled = 0, at = off; filled < count; at += 2) {
    const length = at + 2 <= end ? view.getUint8(at) & 0x3f : 0
    if (length === 0) return null
    // `fill` stops at the end of the array, so with 5 points, runs of 3 and 4 give 3 and 2 types.
    types.fill(view.getUint8(at + 1), filled, filled + length)
    filled += length
  }
  return types
}
