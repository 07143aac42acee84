import type { DecodedPicture } from "../codecs/DecodedPicture.ts"
import type { MonoBits } from "../codecs/decodeMonoBits.ts"
import type { ReplayContext } from "../replay/ReplayContext.ts"
import type { Box } from "./executeBlit.ts"
import { readMask } from "./readMask.ts"
import { readSource } from "./readSource.ts"

/** Destination of the records that begin like a blit. */
export function readDest(view: DataView, dataOff: number): Box {
  return {
    x: view.getInt32(dataOff + 16, true),
    y: view.getInt32(dataOff + 20, true),
    w: view.getInt32(dataOff + 24, true),
    h: view.getInt32(dataOff + 28, true)
  }
}

export function readSourceRect(view: DataView, dataOff: number, dest: Box, stretch: boolean): Box {
  return mappedSourceRect(
    view,
    dataOff + 44,
    view.getInt32(dataOff + 36, true),
    view.getInt32(dataOff + 40, true),
    stretch ? view.getInt32(dataOff + 92, true) : dest.w,
    stretch ? view.getInt32(dataOff + 96, true) : dest.h
  )
}

/** A source rectangle through the transform of its device context; one of zeros counts as none. */
export function mappedSourceRect(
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

export function readBltSource(
  rCtx: ReplayContext,
  dataOff: number,
  rawAlpha: boolean
): DecodedPicture | null {
  return readBitmapAt(rCtx, dataOff + 76, rCtx.view.getUint32(dataOff + 72, true), rawAlpha)
}

/** The bitmap whose four offsets and sizes stand at `fields`. */
export function readBitmapAt(
  rCtx: ReplayContext,
  fields: number,
  usage: number,
  rawAlpha: boolean
): DecodedPicture | null {
  const at = (index: number) => rCtx.view.getUint32(fields + index * 4, true)
  return readSource(rCtx, 0, at(0), at(1), at(2), at(3), usage, rawAlpha)
}

/** The mask whose four offsets and sizes stand at `fields`. */
export function readMaskAt(rCtx: ReplayContext, fields: number): MonoBits | null {
  const at = (index: number) => rCtx.view.getUint32(fields + index * 4, true)
  return readMask(rCtx, 0, at(0), at(1), at(2), at(3))
}
