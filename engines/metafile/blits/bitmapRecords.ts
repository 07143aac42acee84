/*
 * Turns bit block records into calls of executeBlit: a destination, a source rectangle, a
 * classified raster operation and a function that decodes the bitmap when called. Before that,
 * source rectangles are fitted to the bitmap or converted to rows counted from the top.
 */
import { readDibHeader } from "../codecs/decodeDib.ts"
import { classifyRop3 } from "../pixels/rop3.ts"
import { EMR } from "../replay/emfRecordTypes.ts"
import { recordFamily } from "../replay/recordFamily.ts"
import type { ReplayContext } from "../replay/ReplayContext.ts"
import { executeBlit, type Box } from "./executeBlit.ts"
import { readBitmapAt, readBltSource, readDest, readSourceRect } from "./recordFields.ts"

/** The records that copy a bitmap under a raster operation. */
export const handleEmfGdiBitmapRecord = recordFamily({
  [EMR.bitBlt]: (rCtx, dataOff, recSize) => handleBlt(rCtx, dataOff, recSize, false),
  [EMR.stretchBlt]: (rCtx, dataOff, recSize) => handleBlt(rCtx, dataOff, recSize, true),
  [EMR.stretchDibits]: handleStretchDibits
})

function handleBlt(rCtx: ReplayContext, dataOff: number, recSize: number, stretch: boolean): void {
  // A stretching record is 8 bytes longer; a record too short for its fields is dropped before
  // anything is read.
  if (recSize < (stretch ? 108 : 100)) return
  const { view } = rCtx
  const dest = readDest(view, dataOff)
  executeBlit(rCtx, {
    dest,
    source: withinBitmap(view, dataOff, readSourceRect(view, dataOff, dest, stretch)),
    plan: classifyRop3(view.getUint32(dataOff + 32, true)),
    decodeSource: () => readBltSource(rCtx, dataOff, false)
  })
}

/** A source that reaches beyond its bitmap counts as that part of it, which then fills the destination. */
function withinBitmap(view: DataView, dataOff: number, source: Box): Box {
  const header = readDibHeader(view, view.getUint32(dataOff + 76, true))
  if (!header || source.w <= 0 || source.h <= 0) return source
  const { x, y, w, h } = source
  // A source that starts outside is passed on unclipped. One that starts inside is cut: x 10 and w
  // 50 in a bitmap 40 wide give w 30.
  const isOutside = x >= header.width || y >= header.height || x < 0 || y < 0
  return isOutside
    ? source
    : { x, y, w: Math.min(w, header.width - x), h: Math.min(h, header.height - y) }
}

function handleStretchDibits(rCtx: ReplayContext, dataOff: number, recSize: number): void {
  if (recSize < 80) return
  const at = (offset: number) => rCtx.view.getInt32(dataOff + offset, true)
  const picture = () => readBitmapAt(rCtx, dataOff + 40, at(56), false)
  // Counted from the bottom row of a bitmap that is stored bottom-up.
  const header = readDibHeader(rCtx.view, at(40))
  const isBottomUp = header !== null && !header.topDown
  // With height 100, a source of 20 rows at 0 gives 100 - 0 - 20 = 80, the lowest rows of the
  // picture.
  const y = isBottomUp ? header.height - at(28) - at(36) : at(28)
  executeBlit(rCtx, {
    dest: { x: at(16), y: at(20), w: at(64), h: at(68) },
    source: { x: at(24), y, w: at(32), h: at(36) },
    plan: classifyRop3(at(60)),
    decodeSource: picture
  })
}
