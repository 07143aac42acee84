/*
 * Reads a region object into a tree of nodes, depth first. After a header of 8 bytes, each node is
 * a type word followed by its data, or by its left and then its right child. Nodes have no common
 * length, so each read returns the place behind it, and one failure makes the whole object null.
 */
import type { PlusRegion, PlusRegionNode } from "../plus-objects/PlusRegion.ts"
import { parsePlusPath } from "./parsePlusPath.ts"
import { readRectFromView } from "./readPlusPoints.ts"

const MOST_NODES = 100_000
/** No picture nests regions so deep; following one that does would cost all of it. */
const MAX_DEPTH = 512

const NODE = { rect: 0x10000000, path: 0x10000001, empty: 0x10000002, infinite: 0x10000003 }

/** The region object, or null when it does not parse within its length. */
export function parseEmfPlusRegionObject(
  view: DataView,
  offset: number,
  length: number
): PlusRegion | null {
  // The length is tested first, as the count at offset 4 may only be read if it lies inside.
  if (length < 8 || view.getUint32(offset + 4, true) > MOST_NODES) return null
  const read = readNode(view, offset + 8, offset + length, 0)
  return read && { kind: "plus-region", root: read.node }
}

function readNode(
  view: DataView,
  at: number,
  end: number,
  depth: number
): { readonly node: PlusRegionNode; readonly next: number } | null {
  if (at + 4 > end || depth > MAX_DEPTH) return null
  const type = view.getUint32(at, true)
  const data = at + 4
  if (type === NODE.empty) return { node: { type: "empty" }, next: data }
  if (type === NODE.infinite) return { node: { type: "infinite" }, next: data }
  if (type === NODE.rect) {
    if (data + 16 > end) return null
    const { x, y, w, h } = readRectFromView(view, data, false)
    return { node: { type: "rect", x, y, width: w, height: h }, next: data + 16 }
  }
  if (type === NODE.path) {
    // Infinity makes the next check fail when not even the size fits.
    const size = data + 4 <= end ? view.getUint32(data, true) : Infinity
    const path = data + 4 + size <= end ? parsePlusPath(view, data + 4, data + 4 + size) : null
    // Goes on behind the stated size, wherever the path's own data ended.
    return path && { node: { type: "path", path }, next: data + 4 + size }
  }
  // For a combine node the type itself, 1 to 5, is the combine mode.
  if (type < 1 || type > 5) return null
  const left = readNode(view, data, end, depth + 1)
  const right = left && readNode(view, left.next, end, depth + 1)
  if (!left || !right) return null
  const node = { type: "combine", combineMode: type, left: left.node, right: right.node } as const
  return { node, next: right.next }
}
