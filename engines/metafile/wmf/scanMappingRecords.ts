import { wmfRecords } from "./wmfRecords.ts"
import { META } from "./wmfRecordTypes.ts"

const MOST_RECORDS = 1_000_000

interface Extent {
  readonly cx: number
  readonly cy: number
}

export interface ScannedMapping {
  readonly mode: number | null
  readonly winExt: Extent | null
  readonly vpExt: Extent | null
}

/** The first map mode and extents that a WMF sets, found ahead of playing it. */
export function scanMappingRecords(view: DataView, start: number): ScannedMapping {
  let mode: number | null = null
  let winExt: Extent | null = null
  let vpExt: Extent | null = null
  let count = 0
  for (const { type, dataOff, recEnd } of wmfRecords(view, start)) {
    if (++count > MOST_RECORDS) break
    if (type === META.setMapMode && dataOff + 2 <= recEnd) mode ??= view.getUint16(dataOff, true)
    if (dataOff + 4 > recEnd) continue
    const extent = () => ({
      cx: view.getInt16(dataOff + 2, true),
      cy: view.getInt16(dataOff, true)
    })
    if (type === META.setWindowExt) winExt ??= extent()
    if (type === META.setViewportExt) vpExt ??= extent()
  }
  return { mode, winExt, vpExt }
}

/** Records that draw, all of which come after the mapping for them. */
const drawing = new Set<number>([
  META.lineTo,
  META.polygon,
  META.polyline,
  META.polyPolygon,
  META.rectangle,
  META.roundRect,
  META.ellipse,
  META.arc,
  META.chord,
  META.pie,
  META.textOut,
  META.extTextOut,
  META.patBlt,
  META.dibBitBlt,
  META.dibStretchBlt,
  META.stretchDib,
  META.setDibToDev
])

/** The window extent for which the drawing begins: some pictures set one for the page around them first. */
export function drawnWindowExtent(view: DataView, start: number): Extent | null {
  let extent: Extent | null = null
  for (const { type, dataOff, recEnd } of wmfRecords(view, start)) {
    if (extent && drawing.has(type)) break
    if (type !== META.setWindowExt || dataOff + 4 > recEnd) continue
    extent = { cx: view.getInt16(dataOff + 2, true), cy: view.getInt16(dataOff, true) }
  }
  return extent
}
