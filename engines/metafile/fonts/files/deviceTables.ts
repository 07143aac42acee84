/*
 * Reads two optional tables of measures prepared for single pixel sizes: glyph widths by ppem, and
 * the reach of letters above and below the baseline. A missing or too short table gives an empty
 * map or null.
 */
import type { FontTable } from "./readTables.ts"

/** Widths in whole pixels, one byte a glyph, by pixels per em. */
export type DeviceWidths = ReadonlyMap<number, Uint8Array>

/** How far above and below the baseline the letters of one size reach, in pixels. */
export interface DeviceHeight {
  readonly ppem: number
  readonly yMax: number
  readonly yMin: number
}

export function readHdmx(
  view: DataView,
  table: FontTable | undefined,
  numGlyphs: number
): DeviceWidths {
  const widths = new Map<number, Uint8Array>()
  if (!table || table.length < 8) return widths
  const count = view.getInt16(table.offset + 2)
  const size = view.getInt32(table.offset + 4)
  for (let i = 0; i < count; i++) {
    const start = 8 + i * size
    // A negative record size would lead back into the header, so it ends the loop like a cut
    // record does.
    if (start < 8 || start + 2 + numGlyphs > table.length) break
    const at = table.offset + start
    // The byte after the ppem is skipped. The widths are a window on the file's buffer, not a
    // copy.
    widths.set(view.getUint8(at), new Uint8Array(view.buffer, view.byteOffset + at + 2, numGlyphs))
  }
  return widths
}

/** The heights for pixels as wide as high, or null. */
export function readVdmx(
  view: DataView,
  table: FontTable | undefined
): readonly DeviceHeight[] | null {
  if (!table || table.length < 6) return null
  const ratios = view.getUint16(table.offset + 4)
  for (let i = 0; i < ratios; i++) {
    const ratio = table.offset + 6 + i * 4
    if (view.getUint8(ratio) !== 1) continue
    const x = view.getUint8(ratio + 1)
    const yStart = view.getUint8(ratio + 2)
    const yEnd = view.getUint8(ratio + 3)
    const isCatchAll = x === 0 && yStart === 0 && yEnd === 0
    // Square pixels need x of 1 and a y range that holds 1, such as 0 to 2; all zeros fit any
    // ratio. The first match wins.
    if (!isCatchAll && !(x === 1 && yStart <= 1 && yEnd >= 1)) continue
    // Group offsets follow the whole list of ratios, in the same order, and count from the start
    // of the table.
    const groupOffset = view.getUint16(table.offset + 6 + ratios * 4 + i * 2)
    return readHeights(view, table.offset + groupOffset)
  }
  return null
}

function readHeights(view: DataView, group: number): readonly DeviceHeight[] | null {
  if (group + 4 > view.byteLength) return null
  return Array.from({ length: view.getUint16(group) }, (_, index) => {
    const at = group + 4 + index * 6
    return {
      ppem: view.getUint16(at),
      yMax: view.getInt16(at + 2),
      yMin: view.getInt16(at + 4)
    }
  })
}
