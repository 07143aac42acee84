import type { Point } from "../geometry/Matrix.ts"
import type { PlusRect } from "./plusMatrices.ts"

const COMPRESSED = 0x4000
const RELATIVE = 0x0800
const MOST_POINTS = 1_000_000

/** A rectangle of four 16-bit whole numbers, or of four floats. */
export function readRectFromView(view: DataView, offset: number, compressed: boolean): PlusRect {
  const at = (index: number) =>
    compressed ? view.getInt16(offset + index * 2, true) : view.getFloat32(offset + index * 4, true)
  return { x: at(0), y: at(1), w: at(2), h: at(3) }
}

/** One coordinate of a relative point, with the one or two bytes that it takes; null past the end. */
export function readPointRCoord(
  view: DataView,
  offset: number,
  end: number
): { readonly value: number; readonly size: 1 | 2 } | null {
  if (offset >= end) return null
  const first = view.getUint8(offset)
  if (first & 0x80) return { value: ((first & 0x7f) << 25) >> 25, size: 1 }
  if (offset + 2 > end) return null
  return { value: (((first << 8) | view.getUint8(offset + 1)) << 17) >> 17, size: 2 }
}

/** An array of points with the place behind it, or null when it does not fit. */
export function readPlusPoints(
  view: DataView,
  offset: number,
  end: number,
  count: number,
  flags: number
): { readonly points: readonly Point[]; readonly next: number } | null {
  if (!(count >= 0 && count <= MOST_POINTS)) return null
  if (flags & RELATIVE) return readRelative(view, offset, end, count)
  const size = flags & COMPRESSED ? 4 : 8
  if (offset + count * size > end) return null
  return { points: readPlain(view, offset, count, size), next: offset + count * size }
}

/** The points of a drawing record: as many as fit, where they are not relative. */
export function readRecordPoints(
  view: DataView,
  offset: number,
  end: number,
  count: number,
  flags: number
): readonly Point[] {
  if (flags & RELATIVE) return readPlusPoints(view, offset, end, count, flags)?.points ?? []
  const size = flags & COMPRESSED ? 4 : 8
  const fits = Math.max(0, Math.min(count, Math.floor((end - offset) / size)))
  return readPlain(view, offset, fits, size)
}

function readPlain(view: DataView, offset: number, count: number, size: 4 | 8): readonly Point[] {
  return Array.from({ length: count }, (_, index) => {
    const at = offset + index * size
    return size === 4
      ? { x: view.getInt16(at, true), y: view.getInt16(at + 2, true) }
      : { x: view.getFloat32(at, true), y: view.getFloat32(at + 4, true) }
  })
}

function readRelative(
  view: DataView,
  offset: number,
  end: number,
  count: number
): ReturnType<typeof readPlusPoints> {
  const points: Point[] = []
  let next = offset
  let x = 0
  let y = 0
  for (let i = 0; i < count; i++) {
    const dx = readPointRCoord(view, next, end)
    const dy = dx && readPointRCoord(view, next + dx.size, end)
    if (!dy) return null
    x += dx.value
    y += dy.value
    next += dx.size + dy.size
    points.push({ x, y })
  }
  return { points, next }
}
