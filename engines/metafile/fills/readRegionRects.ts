const HEADER_SIZE = 32

export type RegionRect = readonly [left: number, top: number, right: number, bottom: number]

/** The rectangles of a region's data, up to the first that the data does not hold. */
export function readRegionRects(
  view: DataView,
  rgnOff: number,
  cbRgnData: number
): readonly RegionRect[] {
  const end = Math.min(view.byteLength, rgnOff + cbRgnData)
  if (cbRgnData < HEADER_SIZE || rgnOff + HEADER_SIZE > view.byteLength) return []
  const count = view.getUint32(rgnOff + 8, true)
  const rects: RegionRect[] = []
  for (let at = rgnOff + HEADER_SIZE; rects.length < count && at + 16 <= end; at += 16) {
    rects.push([
      view.getInt32(at, true),
      view.getInt32(at + 4, true),
      view.getInt32(at + 8, true),
      view.getInt32(at + 12, true)
    ])
  }
  return rects
}
