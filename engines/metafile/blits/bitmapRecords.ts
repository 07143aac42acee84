import type { DecodedPicture } from "../codecs/DecodedPicture.ts"
import { decodeDibToImageData, readDibHeader } from "../codecs/decodeDib.ts"
import { resolveColorRefRgb } from "../gdi-objects/colorRefs.ts"
import { paletteColors } from "../gdi-objects/paletteColors.ts"
import { mulMatrix, type Matrix } from "../geometry/Matrix.ts"
import { classifyRop3 } from "../pixels/rop3.ts"
import { EMR } from "../replay/emfRecordTypes.ts"
import { gdiDeviceMatrix } from "../replay/mapping.ts"
import { recordFamily } from "../replay/recordFamily.ts"
import type { ReplayContext } from "../replay/ReplayContext.ts"
import { drawPicture } from "../surface/drawPicture.ts"
import { drawSourceMapped, executeBlit, type Box } from "./executeBlit.ts"
import { readMask } from "./readMask.ts"
import { readSource } from "./readSource.ts"

const AC_SRC_ALPHA = 1
const DIB_PAL_COLORS = 1

/** The records that copy a bitmap under a raster operation. */
export const handleEmfGdiBitmapRecord = recordFamily({
  [EMR.bitBlt]: (rCtx, dataOff, recSize) => handleBlt(rCtx, dataOff, recSize, false),
  [EMR.stretchBlt]: (rCtx, dataOff, recSize) => handleBlt(rCtx, dataOff, recSize, true),
  [EMR.stretchDibits]: handleStretchDibits
})

/** The records that mix, mask or turn a bitmap. */
export const handleEmfGdiBlendBlitRecord = recordFamily({
  [EMR.alphaBlend]: handleAlphaBlend,
  [EMR.transparentBlt]: handleTransparentBlt,
  [EMR.maskBlt]: handleMaskBlt,
  [EMR.plgBlt]: handlePlgBlt,
  [EMR.setDibitsToDevice]: handleSetDibitsToDevice
})

function handleBlt(rCtx: ReplayContext, dataOff: number, recSize: number, stretch: boolean): void {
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

/** Destination of the records that begin like a blit. */
function readDest(view: DataView, dataOff: number): Box {
  return {
    x: view.getInt32(dataOff + 16, true),
    y: view.getInt32(dataOff + 20, true),
    w: view.getInt32(dataOff + 24, true),
    h: view.getInt32(dataOff + 28, true)
  }
}

function readSourceRect(view: DataView, dataOff: number, dest: Box, stretch: boolean): Box {
  return mappedSourceRect(
    view,
    dataOff + 44,
    view.getInt32(dataOff + 36, true),
    view.getInt32(dataOff + 40, true),
    stretch ? view.getInt32(dataOff + 92, true) : dest.w,
    stretch ? view.getInt32(dataOff + 96, true) : dest.h
  )
}

/** A source that reaches beyond its bitmap counts as that part of it, which then fills the destination. */
function withinBitmap(view: DataView, dataOff: number, source: Box): Box {
  const header = readDibHeader(view, view.getUint32(dataOff + 76, true))
  if (!header || source.w <= 0 || source.h <= 0) return source
  const { x, y, w, h } = source
  const isOutside = x >= header.width || y >= header.height || x < 0 || y < 0
  return isOutside
    ? source
    : { x, y, w: Math.min(w, header.width - x), h: Math.min(h, header.height - y) }
}

/** A source rectangle through the transform of its device context; one of zeros counts as none. */
function mappedSourceRect(
  view: DataView,
  xformOff: number,
  xSrc: number,
  ySrc: number,
  cx: number,
  cy: number
): Box {
  const at = (index: number) => view.getFloat32(xformOff + index * 4, true)
  const [m11, m12, m21, m22] = [at(0), at(1), at(2), at(3)]
  if (m11 === 0 && m12 === 0 && m21 === 0 && m22 === 0) return { x: xSrc, y: ySrc, w: cx, h: cy }
  return {
    x: Math.round(m11 * xSrc + m21 * ySrc + at(4)),
    y: Math.round(m22 * ySrc + m12 * xSrc + at(5)),
    w: Math.round(m11 * cx),
    h: Math.round(m22 * cy)
  }
}

function readBltSource(
  rCtx: ReplayContext,
  dataOff: number,
  rawAlpha: boolean
): DecodedPicture | null {
  return readBitmapAt(rCtx, dataOff + 76, rCtx.view.getUint32(dataOff + 72, true), rawAlpha)
}

/** The bitmap whose four offsets and sizes stand at `fields`. */
function readBitmapAt(
  rCtx: ReplayContext,
  fields: number,
  usage: number,
  rawAlpha: boolean
): DecodedPicture | null {
  const at = (index: number) => rCtx.view.getUint32(fields + index * 4, true)
  return readSource(rCtx, 0, at(0), at(1), at(2), at(3), usage, rawAlpha)
}

function handleStretchDibits(rCtx: ReplayContext, dataOff: number, recSize: number): void {
  if (recSize < 80) return
  const at = (offset: number) => rCtx.view.getInt32(dataOff + offset, true)
  const picture = () => readBitmapAt(rCtx, dataOff + 40, at(56), false)
  // Counted from the bottom row of a bitmap that is stored bottom-up.
  const header = readDibHeader(rCtx.view, at(40))
  const isBottomUp = header !== null && !header.topDown
  const y = isBottomUp ? header.height - at(28) - at(36) : at(28)
  executeBlit(rCtx, {
    dest: { x: at(16), y: at(20), w: at(64), h: at(68) },
    source: { x: at(24), y, w: at(32), h: at(36) },
    plan: classifyRop3(at(60)),
    decodeSource: picture
  })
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
  const source = { x: at(24), y: height - at(28) - at(36) - top, w: at(32), h: at(36) }
  // One pixel of the bitmap is one of the device, whatever the mapping.
  const m = gdiDeviceMatrix(rCtx)
  const dest = {
    x: at(16),
    y: at(20),
    w: (source.w * rCtx.sx) / (Math.abs(m[0]) || 1),
    h: (source.h * rCtx.sy) / (Math.abs(m[3]) || 1)
  }
  drawSourceMapped(rCtx, rCtx.ctx, { dest, source }, band)
}

/** Some rows of a bitmap, whose header tells of all of them. */
function readBand(
  rCtx: ReplayContext,
  offBmi: number,
  cbBmi: number,
  offBits: number,
  cbBits: number,
  usage: number,
  scans: number
): DecodedPicture | null {
  const { view } = rCtx
  if (!(offBmi > 0 && cbBmi >= 40 && offBits > 0 && cbBits > 0 && scans > 0)) return null
  if (offBmi + cbBmi > view.byteLength || offBits + cbBits > view.byteLength) return null
  const bytes = new Uint8Array(view.buffer, view.byteOffset, view.byteLength)
  const joined = new Uint8Array(cbBmi + cbBits)
  joined.set(bytes.subarray(offBmi, offBmi + cbBmi))
  joined.set(bytes.subarray(offBits, offBits + cbBits), cbBmi)
  const copy = new DataView(joined.buffer)
  copy.setInt32(8, copy.getInt32(8, true) < 0 ? -scans : scans, true)
  const header = readDibHeader(copy, 0)
  if (!header || !rCtx.budget.takePixels(header.width * header.height)) return null
  const colors = usage === DIB_PAL_COLORS ? paletteColors(copy, 0, rCtx.state.palette) : null
  return decodeDibToImageData(copy, 0, cbBmi, cbBits, colors)
}

function handleAlphaBlend(rCtx: ReplayContext, dataOff: number, recSize: number): void {
  if (recSize < 108) return
  const { view, ctx } = rCtx
  const dest = readDest(view, dataOff)
  const constantAlpha = view.getUint8(dataOff + 34)
  const hasAlpha = (view.getUint8(dataOff + 35) & AC_SRC_ALPHA) !== 0
  const picture = readBltSource(rCtx, dataOff, hasAlpha)
  if (!picture || constantAlpha === 0) return
  const source = readSourceRect(view, dataOff, dest, true)
  ctx.globalAlpha = constantAlpha / 255
  drawSourceMapped(rCtx, ctx, { dest, source }, hasAlpha ? unpremultiplied(picture) : picture)
  ctx.globalAlpha = 1
}

function unpremultiplied(picture: DecodedPicture): DecodedPicture {
  const data = Uint8ClampedArray.from(picture.data)
  for (let i = 0; i < data.length; i += 4) {
    const alpha = data[i + 3]!
    if (alpha === 0 || alpha === 255) continue
    for (let channel = i; channel < i + 3; channel++) data[channel]! *= 255 / alpha
  }
  return { ...picture, data }
}

function handleTransparentBlt(rCtx: ReplayContext, dataOff: number, recSize: number): void {
  if (recSize < 108) return
  const { view, ctx, state } = rCtx
  const dest = readDest(view, dataOff)
  const key = resolveColorRefRgb(view.getUint32(dataOff + 32, true), state.palette?.entries)
  const picture = readBltSource(rCtx, dataOff, false)
  if (!picture) return
  const data = picture.data.slice()
  for (let i = 0; i < data.length; i += 4) {
    if (((data[i]! << 16) | (data[i + 1]! << 8) | data[i + 2]!) === key) data[i + 3] = 0
  }
  const source = readSourceRect(view, dataOff, dest, true)
  drawSourceMapped(rCtx, ctx, { dest, source }, { ...picture, data })
}

/** Where the mask has a bit, one raster operation holds, elsewhere another, which mostly does nothing. */
function handleMaskBlt(rCtx: ReplayContext, dataOff: number, recSize: number): void {
  if (recSize < 128) return
  const { view } = rCtx
  const dest = readDest(view, dataOff)
  const source = readSourceRect(view, dataOff, dest, false)
  const rop = view.getUint32(dataOff + 32, true)
  const mask = readMaskAt(rCtx, dataOff + 104)
  const maskAt = { x: view.getInt32(dataOff + 92, true), y: view.getInt32(dataOff + 96, true) }
  // GDI refuses a mask that does not cover all of the destination.
  if (mask && (maskAt.x + dest.w > mask.width || maskAt.y + dest.h > mask.height)) return
  for (const bit of mask ? [1, 0] : [1]) {
    executeBlit(rCtx, {
      dest,
      source,
      plan: classifyRop3(bit ? rop : rop >>> 8),
      decodeSource: () => {
        const picture = readBltSource(rCtx, dataOff, false)
        return picture && mask
          ? masked(picture, mask, maskAt.x - source.x, maskAt.y - source.y, bit)
          : picture
      }
    })
  }
}

function readMaskAt(rCtx: ReplayContext, fields: number) {
  const at = (index: number) => rCtx.view.getUint32(fields + index * 4, true)
  return readMask(rCtx, 0, at(0), at(1), at(2), at(3))
}

/** The picture with nothing where the mask has not the wanted bit. */
function masked(
  picture: DecodedPicture,
  mask: NonNullable<ReturnType<typeof readMask>>,
  dx: number,
  dy: number,
  bit: number
): DecodedPicture {
  const data = picture.data.slice()
  for (let y = 0; y < picture.height; y++) {
    for (let x = 0; x < picture.width; x++) {
      const [mx, my] = [x + dx, y + dy]
      const isInside = mx >= 0 && my >= 0 && mx < mask.width && my < mask.height
      const found = isInside ? mask.bits[my * mask.width + mx] : 0
      if (found !== bit) data[(y * picture.width + x) * 4 + 3] = 0
    }
  }
  return { ...picture, data }
}

/** The bitmap becomes the parallelogram of its top left, top right and bottom left corners. */
function handlePlgBlt(rCtx: ReplayContext, dataOff: number, recSize: number): void {
  if (recSize < 140) return
  const { view, ctx } = rCtx
  const at = (offset: number) => view.getInt32(dataOff + offset, true)
  const [ax, ay, bx, by, cx, cy] = [at(16), at(20), at(24), at(28), at(32), at(36)]
  const source = mappedSourceRect(view, dataOff + 56, at(40), at(44), at(48), at(52))
  const picture = readBitmapAt(rCtx, dataOff + 88, at(84), false)
  if (!picture || source.w === 0 || source.h === 0) return
  const mask = readMaskAt(rCtx, dataOff + 116)
  const shown = mask ? masked(picture, mask, at(104) - source.x, at(108) - source.y, 1) : picture
  const toLogical: Matrix = [
    (bx - ax) / source.w,
    (by - ay) / source.w,
    (cx - ax) / source.h,
    (cy - ay) / source.h,
    ax,
    ay
  ]
  ctx.setTransform(...mulMatrix(toLogical, gdiDeviceMatrix(rCtx)))
  drawPicture(ctx, shown, { x: 0, y: 0, w: source.w, h: source.h }, source)
  ctx.setTransform(1, 0, 0, 1, 0, 0)
}
