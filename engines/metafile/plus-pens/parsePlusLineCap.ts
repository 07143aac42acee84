/*
 * Decodes a custom line cap from a range of bytes into paths to fill or stroke, with the settings
 * for drawing them. The type word at byte 4 chooses between two layouts: an arrow, whose path is
 * computed from its sizes, and a general cap, whose paths are read from the data. Either gives
 * null when its fixed part does not fit.
 */
import type { PlusPath } from "../plus-objects/PlusPath.ts"
import type { PlusLineCap } from "../plus-objects/PlusPen.ts"
import { parsePlusPath } from "../plus/parsePlusPath.ts"

const ARROW = 1
const HAS_FILL_PATH = 1
const HAS_STROKE_PATH = 2
const MITER = { strokeJoin: 0, strokeMiterLimit: 10 }

/** The custom line cap between two places, or null. */
export function parsePlusLineCap(view: DataView, off: number, end: number): PlusLineCap | null {
  if (off + 8 > end) return null
  const data = off + 8
  return view.getUint32(off + 4, true) === ARROW
    ? readArrow(view, data, end)
    : readPathCap(view, data, end)
}

function readArrow(view: DataView, data: number, end: number): PlusLineCap | null {
  if (data + 36 > end) return null
  const float = (offset: number) => view.getFloat32(data + offset, true)
  const isFilled = view.getUint32(data + 12, true) !== 0
  const path = arrowCapPath(float(0), float(4), float(8), isFilled)
  // A line is later shortened by `baseInset`, so that it ends inside a filled arrow: height 3 and
  // middle inset 1 give 2. An open arrow leaves its line at full length.
  return {
    fillPath: isFilled ? path : null,
    strokePath: isFilled ? null : path,
    baseCap: 0,
    baseInset: isFilled ? float(4) - float(8) : 0,
    strokeStartCap: view.getUint32(data + 16, true),
    strokeEndCap: view.getUint32(data + 20, true),
    ...MITER,
    widthScale: float(32)
  }
}

/** An arrow whose tip is the end of the line, which points up. */
export function arrowCapPath(
  width: number,
  height: number,
  middleInset: number,
  filled: boolean
): PlusPath {
  const points = [
    { x: width / 2, y: -height },
    { x: 0, y: 0 },
    { x: -width / 2, y: -height }
  ]
  // The notch goes in before the types are made, so that it gets one too. Height 3 and inset 1 put
  // it at y = -2, between base and tip.
  if (filled && middleInset !== 0) points.push({ x: 0, y: middleInset - height })
  const types = Uint8Array.from(points, (_, index) => (index === 0 ? 0 : 1))
  // The high bit on the last point closes the figure.
  if (filled) types[types.length - 1]! |= 0x80
  return { kind: "plus-path", points, types, fillRule: "nonzero" }
}

function readPathCap(view: DataView, data: number, end: number): PlusLineCap | null {
  if (data + 48 > end) return null
  const flags = view.getUint32(data, true)
  let at = data + 48
  // Both calls share `at`, so the fill path must be read before the stroke path. A clear flag
  // leaves `at` in place.
  const path = (flag: number): PlusPath | null => {
    if (!(flags & flag) || at + 4 > end) return null
    const size = view.getUint32(at, true)
    const start = at + 4
    at = Math.min(end, start + size)
    return parsePlusPath(view, start, at)
  }
  const fillPath = path(HAS_FILL_PATH)
  return {
    fillPath,
    strokePath: path(HAS_STROKE_PATH),
    baseCap: view.getUint32(data + 4, true),
    baseInset: view.getFloat32(data + 8, true),
    strokeStartCap: view.getUint32(data + 12, true),
    strokeEndCap: view.getUint32(data + 16, true),
    strokeJoin: view.getUint32(data + 20, true),
    strokeMiterLimit: view.getFloat32(data + 24, true),
    widthScale: view.getFloat32(data + 28, true)
  }
}
