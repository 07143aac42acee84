/*
 * Turns the WMF records that copy bitmaps or fill rectangles into EMF records built in memory and
 * hands these to playEmfRecord. A handler checks the record's length, reads its signed words, in
 * which the destination's x comes last, and gets a bitmap from readDib. playBlt and
 * playStretchDibits then fill in the new record, after startRecord has laid out the bitmap behind
 * the fixed fields. Destinations are mapped to device units first, under the picture's own
 * mapping; after that, onDevicePixels swaps in a mapping of plain device units while the record
 * plays.
 */
import { playEmfRecord } from "../emf/playEmfRecord.ts"
import { mapPoint } from "../geometry/Matrix.ts"
import { EMR } from "../replay/emfRecordTypes.ts"
import { gdiDeviceMatrix } from "../replay/mapping.ts"
import { monoAsDeviceColors, readDib, type Dib } from "./dibs.ts"
import { LAYOUT, type WmfPlayer } from "./WmfPlayer.ts"
import { wmfRecordTable } from "./wmfRecordFamily.ts"
import { META } from "./wmfRecordTypes.ts"

/** The records that copy bitmaps. Each is played as its EMF counterpart, in device units. */
export const wmfBitmapRecords = wmfRecordTable({
  // The 12 bytes are a raster operation of 4 bytes and four words: height, width, y and x. There
  // is no source, so its fields are passed as 0 and the bitmap as null.
  [META.patBlt]: (p, dataOff, recEnd) => {
    if (dataOff + 12 > recEnd) return
    const word = (index: number) => p.view.getInt16(dataOff + 4 + index * 2, true)
    const rop = p.view.getUint32(dataOff, true)
    playBlt(p, false, rop, word(3), word(2), word(1), word(0), 0, 0, 0, 0, null)
  },
  [META.bitBlt]: (p, dataOff, recEnd) => {
    if (!hasBitmap(META.bitBlt, dataOff, recEnd)) blit(p, dataOff, recEnd, false, false)
  },
  [META.stretchBlt]: (p, dataOff, recEnd) => {
    if (!hasBitmap(META.stretchBlt, dataOff, recEnd)) blit(p, dataOff, recEnd, true, false)
  },
  [META.dibBitBlt]: (p, dataOff, recEnd) =>
    blit(p, dataOff, recEnd, false, hasBitmap(META.dibBitBlt, dataOff, recEnd)),
  [META.dibStretchBlt]: (p, dataOff, recEnd) =>
    blit(p, dataOff, recEnd, true, hasBitmap(META.dibStretchBlt, dataOff, recEnd)),
  [META.stretchDib]: (p, dataOff, recEnd) => {
    if (dataOff + 22 > recEnd) return
    // Usage comes first, then height, width, y and x of the source, then the same four of the
    // destination. The destination goes through the mapping, while the source stays in pixels of
    // the bitmap.
    const word = (index: number) => p.view.getInt16(dataOff + 4 + index * 2, true)
    const dib = readDib(p, dataOff + 22, recEnd, word(0))
    if (!dib) return
    const rop = p.view.getUint32(dataOff, true)
    playStretchDibits(
      p,
      rop,
      ...deviceDest(p, word(8), word(7), word(6), word(5)),
      word(4),
      word(3),
      word(2),
      word(1),
      dib
    )
  },
  [META.setDibToDev]: (p, dataOff, recEnd) => {
    if (dataOff + 18 > recEnd) return
    const word = (index: number) => p.view.getInt16(dataOff + index * 2, true)
    const dib = readDib(p, dataOff + 18, recEnd, word(0))
    const [h, w] = [word(5), word(6)]
    // Just the corner is mapped. Width and height are taken as device units and serve as the
    // source size too, so the mapping does not scale the bitmap.
    const [dx, dy] = deviceDest(p, word(8), word(7), 0, 0)
    if (dib) playStretchDibits(p, SRCCOPY, dx, dy, w, h, word(4), word(3), w, h, dib)
  }
})

const SRCCOPY = 0x00cc0020

/** A record as long as the high byte of its type says has no bitmap behind its fields. */
function hasBitmap(type: number, dataOff: number, recEnd: number): boolean {
  // Sizes count 16-bit words, and the 6 added bytes are the record's header. For bitBlt, type
  // 0x0922, the high byte is 9, and 9 + 3 = 12 words are 24 bytes: 6 of header, 4 of raster
  // operation and 7 words of fields.
  return (recEnd - dataOff + 6) / 2 !== (type >> 8) + 3
}

function blit(
  p: WmfPlayer,
  dataOff: number,
  recEnd: number,
  stretch: boolean,
  withDib: boolean
): void {
  // A plain copy has 6 words: y and x of the source, then height, width, y and x of the
  // destination. A stretched one has the source's height and width in front, which makes 8.
  const count = (stretch ? 8 : 6) + (withDib ? 0 : 1)
  const start = dataOff + 4
  if (start + count * 2 > recEnd) return
  const words = Array.from({ length: count }, (_, i) => p.view.getInt16(start + i * 2, true))
  // Without a bitmap, a reserved word stands between source and destination.
  if (!withDib) words.splice(stretch ? 4 : 2, 1)
  // The splice takes the source size off the front, so that both forms leave the same six words
  // for the next line. A plain copy borrows the destination's size: words[2] is the height and
  // words[3] the width.
  const [sh, sw] = stretch ? words.splice(0, 2) : [words[2], words[3]]
  const [sy = 0, sx = 0, dh = 0, dw = 0, dy = 0, dx = 0] = words
  const dib = withDib ? readDib(p, start + count * 2, recEnd, 0) : null
  // A bitmap that cannot be read ends the record here, since null further on stands for a copy
  // without a bitmap.
  if (withDib && !dib) return
  const rop = p.view.getUint32(dataOff, true)
  playBlt(
    p,
    stretch,
    rop,
    dx,
    dy,
    dw,
    dh,
    sx,
    sy,
    sw ?? dw,
    sh ?? dh,
    dib && monoAsDeviceColors(p, dib)
  )
}

/** A destination in whole device units. */
function deviceDest(
  { rCtx, kx, ky, origin }: WmfPlayer,
  x: number,
  y: number,
  w: number,
  h: number
): [x: number, y: number, w: number, h: number] {
  // Both corners are rounded and the size is their difference, so neighbours that share an edge
  // meet without a gap. With kx 0.5 and an origin of 0, edges at 10.2 and 15.4 become 20 and 31, a
  // width of 11. The current mapping is read here, so this must run before onDevicePixels replaces
  // it.
  const m = gdiDeviceMatrix(rCtx)
  const from = mapPoint(m, x, y)
  const to = mapPoint(m, x + w, y + h)
  const column = (x: number) => Math.floor((x - origin.x) / kx + 0.5)
  const row = (y: number) => Math.floor((y - origin.y) / ky + 0.5)
  const [left, right] = [column(from.x), column(to.x)]
  const top = row(from.y)
  const height = row(to.y) - top
  // From right to left, what is drawn lies between the same edges.
  const isTurned = rCtx.wmfLayoutRtl && right < left
  return isTurned ? [right, top, left - right, height] : [left, top, right - left, height]
}

/** Where a bitmap is read from. Written from right to left, it is mirrored, unless that was switched off. */
function sourceColumns(
  { rCtx, layout }: WmfPlayer,
  x: number,
  w: number
): readonly [x: number, w: number] {
  // Mirroring starts at the right edge and reads backwards: x 4 with width 10 becomes x 14 with
  // width -10.
  const isMirrored = rCtx.wmfLayoutRtl && (layout & LAYOUT.keepsBitmaps) === 0
  return isMirrored ? [x + w, -w] : [x, w]
}

/** Plays something whose coordinates are device units. */
function onDevicePixels({ rCtx, kx, ky, origin }: WmfPlayer, play: () => void): void {
  const { windowOrg, windowExt, viewportOrg, viewportExt } = rCtx
  rCtx.windowOrg = { x: 0, y: 0 }
  rCtx.windowExt = { cx: 1, cy: 1 }
  rCtx.viewportOrg = { ...origin }
  rCtx.viewportExt = { cx: kx, cy: ky }
  try {
    play()
  } finally {
    // Runs even if playing throws; otherwise later records would be placed by the device mapping.
    Object.assign(rCtx, { windowOrg, windowExt, viewportOrg, viewportExt })
  }
}

function playBlt(
  p: WmfPlayer,
  stretch: boolean,
  rop: number,
  dx: number,
  dy: number,
  dw: number,
  dh: number,
  sx: number,
  sy: number,
  sw: number,
  sh: number,
  dib: Dib | null
): void {
  const [fromX, fromWidth] = dib ? sourceColumns(p, sx, sw) : [sx, sw]
  // A plain EMF copy has no field for a source width, so a mirrored source, whose width has
  // changed its sign, must be sent as a stretched copy.
  const isStretched = stretch || fromWidth !== sw
  const fixed = isStretched ? 108 : 100
  const { record, offsets } = startRecord(isStretched ? EMR.stretchBlt : EMR.bitBlt, fixed, dib)
  const dest = deviceDest(p, dx, dy, dw, dh)
  for (const [index, value] of dest.entries()) record.setInt32(24 + index * 4, value, true)
  record.setUint32(40, rop, true)
  record.setInt32(44, fromX, true)
  record.setInt32(48, sy, true)
  record.setFloat32(52, 1, true)
  record.setFloat32(64, 1, true)
  for (const [index, value] of offsets.entries()) record.setUint32(84 + index * 4, value, true)
  if (isStretched) {
    record.setInt32(100, fromWidth, true)
    record.setInt32(104, sh, true)
  }
  onDevicePixels(p, () => playEmfRecord(p.rCtx, record))
}

function playStretchDibits(
  p: WmfPlayer,
  rop: number,
  dx: number,
  dy: number,
  dw: number,
  dh: number,
  sx: number,
  sy: number,
  sw: number,
  sh: number,
  dib: Dib
): void {
  const { record, offsets } = startRecord(EMR.stretchDibits, 80, dib)
  const [fromX, fromWidth] = sourceColumns(p, sx, sw)
  for (const [index, value] of [dx, dy, fromX, sy, fromWidth, sh].entries()) {
    record.setInt32(24 + index * 4, value, true)
  }
  // The usage field at 64 stays 0, for plain colours, because readDib has already replaced palette
  // indexes by their colours.
  for (const [index, value] of offsets.entries()) record.setUint32(48 + index * 4, value, true)
  record.setUint32(68, rop, true)
  record.setInt32(72, dw, true)
  record.setInt32(76, dh, true)
  onDevicePixels(p, () => playEmfRecord(p.rCtx, record))
}

/** A record with its bitmap behind the fixed part, and the four numbers that say where that lies. */
function startRecord(
  type: number,
  fixed: number,
  dib: Dib | null
): { readonly record: DataView; readonly offsets: readonly number[] } {
  // Both parts start at multiples of 4. With fixed 100, a header of 48 bytes and 10 bytes of
  // pixels, the pixels start at 148 and the record is 160 bytes long.
  const bits = fixed + (dib ? (dib.bmi.length + 3) & ~3 : 0)
  const size = (bits + (dib?.bits.length ?? 0) + 3) & ~3
  const bytes = new Uint8Array(size)
  if (dib) {
    bytes.set(dib.bmi, fixed)
    bytes.set(dib.bits, bits)
  }
  const record = new DataView(bytes.buffer)
  record.setUint32(0, type, true)
  record.setUint32(4, size, true)
  for (const [index, value] of [0, 0, -1, -1].entries()) record.setInt32(8 + index * 4, value, true)
  return {
    record,
    offsets: dib ? [fixed, dib.bmi.length, bits, dib.bits.length] : [0, 0, 0, 0]
  }
}
