import { checkSum } from "../files/checkSum.ts"
import { readFontTables, viewOf } from "../files/fontTables.ts"
import { writeFontFile } from "../files/writeFontFile.ts"

const HEAD = { unitsPerEm: 18, hasLongOffsets: 50 } as const
const POINTS = 8
const BOX_BYTES = 16 + POINTS + 4 * POINTS
const MOST_SHORT = 0xffff

/**
 * Some fonts have nothing to draw for a letter that they lack, and browsers ask the first font of a text for it.
 * A text that no font on the machine can draw would be just not there, so such a font gets the usual box.
 */
export function withMissingLetterBox(font: Uint8Array): Uint8Array {
  const view = viewOf(font)
  const tables = readFontTables(view)
  const [head, metrics, places, outlines] = ["head", "hmtx", "loca", "glyf"].map((tag) =>
    tables.get(tag)
  )
  if (!head || !metrics || !places || !outlines) return font
  const isLong = view.getInt16(head.offset + HEAD.hasLongOffsets) === 1
  const size = isLong ? 4 : 2
  const placeAt = (at: number) => (isLong ? view.getUint32(at) : view.getUint16(at))
  const last = placeAt(places.offset + places.length - size)
  const moved = isLong ? BOX_BYTES : BOX_BYTES / 2
  const isEmpty = placeAt(places.offset) === placeAt(places.offset + size)
  if (!isEmpty || (!isLong && last + moved > MOST_SHORT)) return font

  const newOutlines = new Uint8Array(BOX_BYTES + outlines.length)
  const unitsPerEm = view.getUint16(head.offset + HEAD.unitsPerEm)
  newOutlines.set(drawBox(view.getUint16(metrics.offset), unitsPerEm))
  newOutlines.set(contentOf(font, outlines), BOX_BYTES)
  const newPlaces = contentOf(font, places).slice()
  const placesView = viewOf(newPlaces)
  for (let at = size; at < newPlaces.length; at += size) {
    if (isLong) placesView.setUint32(at, placesView.getUint32(at) + moved)
    else placesView.setUint16(at, placesView.getUint16(at) + moved)
  }
  const changed = new Map([
    ["glyf", newOutlines],
    ["loca", newPlaces]
  ])
  return writeFontFile(
    view.getUint32(0),
    Array.from(tables, ([tag, table]) => {
      const bytes = changed.get(tag) ?? contentOf(font, table)
      return { tag, bytes, checkSum: checkSum(viewOf(bytes), 0, bytes.length) }
    })
  )
}

const contentOf = (font: Uint8Array, { offset, length }: { offset: number; length: number }) =>
  font.subarray(offset, offset + length)

/** An outline of two rectangles, the inner one the other way round, so that it stays empty. */
function drawBox(width: number, unitsPerEm: number): Uint8Array {
  const line = Math.round(unitsPerEm / 20)
  const [left, right, top] = [line, Math.max(4 * line, width - line), Math.round(0.7 * unitsPerEm)]
  const outer = [left, 0, left, top, right, top, right, 0]
  const [innerLeft, innerRight, innerTop] = [left + line, right - line, top - line]
  const inner = [innerLeft, line, innerRight, line, innerRight, innerTop, innerLeft, innerTop]
  const points = [...outer, ...inner]
  const view = new DataView(new ArrayBuffer(BOX_BYTES))
  // Two contours, their bounds, the last point of each, and no instructions.
  for (const [i, value] of [2, left, 0, right, top, 3, 7, 0].entries()) view.setInt16(2 * i, value)
  for (let point = 0; point < POINTS; point++) {
    const [onCurve, x, y] = [1, points[2 * point]!, points[2 * point + 1]!]
    const [lastX, lastY] = point === 0 ? [0, 0] : [points[2 * point - 2]!, points[2 * point - 1]!]
    view.setUint8(16 + point, onCurve)
    view.setInt16(16 + POINTS + 2 * point, x - lastX)
    view.setInt16(16 + 3 * POINTS + 2 * point, y - lastY)
  }
  return new Uint8Array(view.buffer)
}
