/*
 * Decodes two little-endian brush fields, putting a default in place of values it can't use.
 */
import { IDENTITY, type Matrix } from "../geometry/Matrix.ts"
import type { WrapMode } from "../plus-objects/PlusBrush.ts"

/**
 * The index is the stored number, so the order must stay: 4 gives "clamp", 5 falls back to "tile".
 */
const wrapModes: readonly WrapMode[] = [
  "tile",
  "tile-flip-x",
  "tile-flip-y",
  "tile-flip-xy",
  "clamp"
]

export function readWrapMode(view: DataView, at: number): WrapMode {
  return wrapModes[view.getUint32(at, true)] ?? "tile"
}

export function readTransform(view: DataView, at: number): Matrix {
  const float = (index: number) => view.getFloat32(at + index * 4, true)
  const matrix: Matrix = [float(0), float(1), float(2), float(3), float(4), float(5)]
  return matrix.every((value) => Number.isFinite(value)) ? matrix : IDENTITY
}
