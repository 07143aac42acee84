/*
 * Replays the bitmap records that need more than one raster operation: blending, a transparent
 * colour, a mask, a parallelogram or a band of rows. A handler checks the record length, reads
 * destination and source, decodes the bitmap and then draws it. Transparent colours and masks are
 * mostly turned into alpha 0 on a copy of the picture, so that ordinary drawing leaves those
 * places alone. Blending and mixed raster operations can instead compute pixels one by one.
 */
import { readDibHeader } from "../codecs/decodeDib.ts"
import type { DecodedPicture } from "../codecs/DecodedPicture.ts"
import type { MonoBits } from "../codecs/decodeMonoBits.ts"
import { resolveColorRefRgb } from "../gdi-objects/colorRefs.ts"
import { mulMatrix, type Matrix } from "../geometry/Matrix.ts"
import { classifyRop3 } from "../pixels/rop3.ts"
import { writePixels } from "../pixels/writePixels.ts"
import { EMR } from "../replay/emfRecordTypes.ts"
import { gdiDeviceMatrix } from "../replay/mapping.ts"
import { recordFamily } from "../replay/recordFamily.ts"
import type { ReplayContext } from "../replay/ReplayContext.ts"
import { drawPicture } from "../software-canvas/drawPicture.ts"
import { alphaBlendPixel } from "./alphaBlendPixel.ts"
import { axisMap, placementOf } from "./axisMap.ts"
import { combinePixels, texelAt } from "./combinePixels.ts"
import { drawSourceMapped, setsOwnPixels } from "./drawSourceMapped.ts"
import { executeBlit, type Box } from "./executeBlit.ts"
import { readBand } from "./readBand.ts"
import {
  mappedSourceRect,
  readBitmapAt,
  readBltSource,
  readDest,
  readMaskAt,
  readSourceRect
} from "./recordFields.ts"
import { STRETCH } from "./stretching/stretchBitmap.ts"

const AC_SRC_ALPHA = 1
const SRCCOPY = 0xcc
/**
 * The raster operation whose result is the destination itself.
 */
const KEEP = 0xaa

/** The records that mix, mask or turn a bitmap. */
export const handleEmfGdiBlendBlitRecord = recordFamily({
  [EMR.alphaBlend]: handleAlphaBlend,
  [EMR.transparentBlt]: handleTransparentBlt,
  [EMR.maskBlt]: handleMaskBlt,
  [EMR.plgBlt]: handlePlgBlt,
  [EMR.setDibitsToDevice]: handleSetDibitsToDevice
})

function handleAlphaBlend(rCtx: ReplayContext, dataOff: number, recSize: number): void {
  if (recSize < 108) return
  const { view, ctx } = rCtx
  const dest = readDest(view, dataOff)
  const constantAlpha = view.getUint8(dataOff + 34)
  const hasAlpha = (view.getUint8(dataOff + 35) & AC_SRC_ALPHA) !== 0
  const picture = readBltSource(rCtx, dataOff, hasAlpha)
  if (!picture || constantAlpha === 0) return
  const source = readSourceRect(view, dataOff, dest, true)
  // Where the replay sets its own pixels, blending is computed per pixel; otherwise the canvas
  // blends through globalAlpha, which must go back to 1 afterwards or later drawing would be faint
  // too.
  if (setsOwnPixels(rCtx)) {
    blendPixels(rCtx, dest, source, picture, constantAlpha, hasAlpha)
    return
  }
  ctx.globalAlpha = constantAlpha / 255
  // Alpha blending in GDI takes premultiplied colours, while canvas pixel data holds straight
  // ones.
  drawSourceMapped(rCtx, { dest, source }, hasAlpha ? unpremultiplied(picture) : picture)
  ctx.globalAlpha = 1
}

function blendPixels(
  rCtx: ReplayContext,
  dest: Box,
  source: Box,
  picture: DecodedPicture,
  constantAlpha: number,
  hasAlpha: boolean
): void {
  const place = placementOf(rCtx, dest, source)
  if (!place) return
  const { box, col, row } = axisMap(place, source)
  writePixels(rCtx, box, (x, y, destination) => {
    // x and y are surface positions, but the maps start at the corner of the box.
    const [column, line] = [col[x - box.x]!, row[y - box.y]!]
    const rgb = texelAt(picture, column, line)
    // This has to come before the alpha is merged in: -1 with any alpha bits stays -1, which would
    // blend as opaque white.
    if (rgb < 0) return -1
    const alpha = picture.data[(line * picture.width + column) * 4 + 3]!
    return alphaBlendPixel((alpha << 24) | rgb, destination, constantAlpha, hasAlpha)
  })
}

function unpremultiplied(picture: DecodedPicture): DecodedPicture {
  const data = Uint8ClampedArray.from(picture.data)
  for (let i = 0; i < data.length; i += 4) {
    const alpha = data[i + 3]!
    // Alpha 0 would divide by zero, and 255 changes nothing.
    if (alpha === 0 || alpha === 255) continue
    // A premultiplied 64 at alpha 128 becomes 127.5, stored as 128. A colour larger than its alpha
    // is clamped to 255 by the array.
    for (let channel = i; channel < i + 3; channel++) data[channel]! *= 255 / alpha
  }
  return { ...picture, data }
}

function handleTransparentBlt(rCtx: ReplayContext, dataOff: number, recSize: number): void {
  if (recSize < 108) return
  const { view, state } = rCtx
  const dest = readDest(view, dataOff)
  const key = resolveColorRefRgb(view.getUint32(dataOff + 32, true), state.palette?.entries)
  const picture = readBltSource(rCtx, dataOff, false)
  if (!picture) return
  const data = picture.data.slice()
  for (let i = 0; i < data.length; i += 4) {
    // The key is compared with source pixels before any stretching, and all three channels must
    // match exactly.
    if (((data[i]! << 16) | (data[i + 1]! << 8) | data[i + 2]!) === key) data[i + 3] = 0
  }
  const source = readSourceRect(view, dataOff, dest, true)
  // This mode takes whole pixels; averaging would mix the key colour into the edges of what
  // remains.
  drawSourceMapped(rCtx, { dest, source }, { ...picture, data }, STRETCH.colorOnColor)
}

/** Where the mask has a bit, one raster operation holds, elsewhere another, which mostly does nothing. */
function handleMaskBlt(rCtx: ReplayContext, dataOff: number, recSize: number): void {
  if (recSize < 128) return
  const { view } = rCtx
  const dest = readDest(view, dataOff)
  const source = readSourceRect(view, dataOff, dest, false)
  const rop = view.getUint32(dataOff + 32, true)
  const decodeSource = () => readBltSource(rCtx, dataOff, false)
  const mask = readMaskAt(rCtx, dataOff + 104)
  // Without a mask the record is a plain blit under its raster operation.
  if (!mask) {
    executeBlit(rCtx, { dest, source, plan: classifyRop3(rop), decodeSource })
    return
  }
  const [dx, dy] = [view.getInt32(dataOff + 92, true), view.getInt32(dataOff + 96, true)]
  // GDI refuses a mask that does not cover all of the destination.
  if (dx + dest.w > mask.width || dy + dest.h > mask.height) return
  // The top byte holds for clear mask bits, the next one for set bits: 0xAACC0020 gives where 0xcc
  // and elsewhere 0xaa.
  const [where, elsewhere] = [(rop >>> 16) & 255, rop >>> 24]
  const picture = decodeSource()
  // bitAt is asked in source coordinates. With source.x 10 and a mask offset of 3, column 10 reads
  // mask column 10 + (3 - 10) = 3.
  const bitAt = maskAt(mask, dx - source.x, dy - source.y)
  // Copying under set bits and keeping the rest is the same as drawing a picture that is
  // transparent where the bits are clear.
  if (where === SRCCOPY && elsewhere === KEEP) {
    if (picture) drawSourceMapped(rCtx, { dest, source }, masked(picture, bitAt))
    return
  }
  // Other pairs choose the operation pixel by pixel. The picture may be null here and is passed on
  // as such.
  combinePixels(rCtx, { dest, source }, picture, (x, y) => (bitAt(x, y) === 1 ? where : elsewhere))
}

/** The bit for each pixel of a source; 0 beside the mask. */
type BitAt = (x: number, y: number) => number

function maskAt({ bits, width, height }: MonoBits, dx: number, dy: number): BitAt {
  return (x, y) => {
    const [column, row] = [x + dx, y + dy]
    // The column needs its own check: one at the width would otherwise read the first bit of the
    // next row.
    const isInside = column >= 0 && row >= 0 && column < width && row < height
    return isInside ? bits[row * width + column]! : 0
  }
}

/** The picture with nothing where the mask has no bit. */
function masked(picture: DecodedPicture, bitAt: BitAt): DecodedPicture {
  // Only the copy loses alpha; the decoded picture keeps its pixels.
  const data = picture.data.slice()
  for (let y = 0; y < picture.height; y++) {
    for (let x = 0; x < picture.width; x++) {
      if (bitAt(x, y) === 0) data[(y * picture.width + x) * 4 + 3] = 0
    }
  }
  return { ...picture, data }
}

/** The bitmap becomes the parallelogram of its top left, top right and bottom left corners. */
function handlePlgBlt(rCtx: ReplayContext, dataOff: number, recSize: number): void {
  if (recSize < 140) return
  const { view, ctx, state } = rCtx
  const at = (offset: number) => view.getInt32(dataOff + offset, true)
  const [ax, ay, bx, by, cx, cy] = [at(16), at(20), at(24), at(28), at(32), at(36)]
  const source = mappedSourceRect(view, dataOff + 56, at(40), at(44), at(48), at(52))
  const picture = readBitmapAt(rCtx, dataOff + 88, at(84), false)
  // The matrix below divides by both extents, so an empty source has to stop here.
  if (!picture || source.w === 0 || source.h === 0) return
  const mask = readMaskAt(rCtx, dataOff + 116)
  const shown = mask
    ? masked(picture, maskAt(mask, at(104) - source.x, at(108) - source.y))
    : picture
  // Maps source-sized coordinates to the parallelogram. With ax 10, bx 60 and a source 100 wide,
  // the first entry is 0.5, so x 100 lands on 10 + 50 = 60.
  const toLogical: Matrix = [
    (bx - ax) / source.w,
    (by - ay) / source.w,
    (cx - ax) / source.h,
    (cy - ay) / source.h,
    ax,
    ay
  ]
  // Smoothing is off only when the replay sets its own pixels and the stretch mode is not
  // halftone.
  ctx.imageSmoothingEnabled = !setsOwnPixels(rCtx) || state.stretchBltMode === STRETCH.halftone
  ctx.setTransform(...mulMatrix(toLogical, gdiDeviceMatrix(rCtx)))
  drawPicture(ctx, shown, { x: 0, y: 0, w: source.w, h: source.h }, source)
  // Back to the identity, or whatever is drawn next would be skewed as well.
  ctx.setTransform(1, 0, 0, 1, 0, 0)
}

function handleSetDibitsToDevice(rCtx: ReplayContext, dataOff: number, recSize: number): void {
  if (recSize < 76) return
  const { view } = rCtx
  const at = (offset: number) => view.getInt32(dataOff + offset, true)
  const [startScan, scans] = [at(60), at(64)]
  const band = readBand(rCtx, at(40), at(44), at(48), at(52), at(56), scans)
  if (!band) return
  const height = readDibHeader(view, at(40))?.height ?? band.height
  // The band holds some of the rows, counted from the bottom of the whole bitmap.
  const top = height - startScan - band.height
  // Converts a row counted from the bottom into one counted from the top of the band. For height
  // 100, startScan 20 and a band of 30 rows, top is 50; a source of 30 rows at 20 then starts at
  // 100 - 20 - 30 - 50 = 0.
  const source = { x: at(24), y: height - at(28) - at(36) - top, w: at(32), h: at(36) }
  // One pixel of the bitmap is one of the device, whatever the mapping.
  const m = gdiDeviceMatrix(rCtx)
  // The size is divided by the scale that the mapping will apply later, so the two cancel out. A
  // width of 100 with sx 2 and m[0] 0.5 becomes 400 logical units, which map to 200 surface
  // pixels. A scale of 0 counts as 1 to avoid dividing by zero.
  const dest = {
    x: at(16),
    y: at(20),
    w: (source.w * rCtx.sx) / (Math.abs(m[0]) || 1),
    h: (source.h * rCtx.sy) / (Math.abs(m[3]) || 1)
  }
  drawSourceMapped(rCtx, { dest, source }, band)
}
