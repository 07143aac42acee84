import { wmfRecords } from "./wmfRecords.ts"
import { META } from "./wmfRecordTypes.ts"

export interface DrawnBounds {
  readonly left: number
  readonly top: number
  readonly right: number
  readonly bottom: number
}

/** Where records have the two corners of a box: bottom, right, top and left. */
const BOX_OFFSETS: ReadonlyMap<number, number> = new Map([
  [META.rectangle, 0],
  [META.ellipse, 0],
  [META.roundRect, 4],
  [META.arc, 8],
  [META.chord, 8],
  [META.pie, 8]
])

/** Where records have a height, a width and the top left corner. */
const AREA_OFFSETS: ReadonlyMap<number, number> = new Map([
  [META.patBlt, 4],
  [META.dibBitBlt, 8],
  [META.dibStretchBlt, 12],
  [META.stretchDib, 14]
])

/** The box around all lines, shapes and bitmaps of a picture, in its logical units; null when there are none. */
export function drawnBounds(view: DataView, start: number): DrawnBounds | null {
  const xs = { least: Infinity, most: -Infinity }
  const ys = { least: Infinity, most: -Infinity }
  const add = (range: typeof xs, value: number) => {
    range.least = Math.min(range.least, value)
    range.most = Math.max(range.most, value)
  }
  for (const { type, dataOff, recEnd } of wmfRecords(view, start)) {
    const word = (at: number) => view.getInt16(dataOff + at, true)
    const box = BOX_OFFSETS.get(type)
    const area = AREA_OFFSETS.get(type)
    const points = pointsOf(view, type, dataOff, recEnd)
    if (box !== undefined && dataOff + box + 8 <= recEnd) {
      for (const at of [box, box + 4]) {
        add(ys, word(at))
        add(xs, word(at + 2))
      }
    } else if (area !== undefined && dataOff + area + 8 <= recEnd) {
      const [height, width, top, left] = [0, 2, 4, 6].map((at) => word(area + at)) as [
        number,
        number,
        number,
        number
      ]
      for (const x of [left, left + width]) add(xs, x)
      for (const y of [top, top + height]) add(ys, y)
    } else if (type === META.lineTo || type === META.moveTo) {
      if (dataOff + 4 > recEnd) continue
      add(ys, word(0))
      add(xs, word(2))
    } else if (points) {
      for (let at = points.start; at + 4 <= points.end; at += 4) {
        add(xs, view.getInt16(at, true))
        add(ys, view.getInt16(at + 2, true))
      }
    }
  }
  const isDrawn = xs.most > xs.least && ys.most > ys.least
  return isDrawn ? { left: xs.least, top: ys.least, right: xs.most, bottom: ys.most } : null
}

/** Where the points of a polygon or line lie, or those of several polygons behind their counts. */
function pointsOf(
  view: DataView,
  type: number,
  dataOff: number,
  recEnd: number
): { readonly start: number; readonly end: number } | undefined {
  if (dataOff + 2 > recEnd) return undefined
  const count = view.getUint16(dataOff, true)
  if (type === META.polygon || type === META.polyline)
    return { start: dataOff + 2, end: Math.min(recEnd, dataOff + 2 + 4 * count) }
  return type === META.polyPolygon ? { start: dataOff + 2 + 2 * count, end: recEnd } : undefined
}
