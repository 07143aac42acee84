import type { Point } from "../geometry/Matrix.ts"
import { EMR } from "./emfRecordTypes.ts"
import type { Bounds } from "./ReplayContext.ts"

const HEADER_SIZE = 88

export interface EmfHeader {
  /** In device units, its last column and row included. */
  readonly bounds: Bounds
  /** In hundredths of a millimetre. */
  readonly frameW: number
  readonly frameH: number
}

/** Null for data that is no EMF. */
export function parseEmfHeader(view: DataView): EmfHeader | null {
  if (view.byteLength < HEADER_SIZE || view.getUint32(0, true) !== EMR.header) return null
  const field = (offset: number) => view.getInt32(offset, true)
  return {
    bounds: { left: field(8), top: field(12), right: field(16), bottom: field(20) },
    frameW: field(32) - field(24),
    frameH: field(36) - field(28)
  }
}

/** The area that the whole surface shows, or null when the header names none. */
export function getRenderableEmfBounds({ bounds, frameW, frameH }: EmfHeader): Bounds | null {
  const { left, top, right, bottom } = bounds
  if (right - left + 1 > 0 && bottom - top + 1 > 0) {
    return { left, top, right: right + 1, bottom: bottom + 1 }
  }
  return frameW > 0 && frameH > 0 ? { left: 0, top: 0, right: frameW, bottom: frameH } : null
}

/** Dots per inch of the device that the picture was made for. */
export function emfDeviceDpi(view: DataView): Point | undefined {
  if (view.byteLength < HEADER_SIZE || view.getUint32(0, true) !== EMR.header) return undefined
  const [width = 0, height = 0, mmWidth = 0, mmHeight = 0] = [72, 76, 80, 84].map((offset) =>
    view.getInt32(offset, true)
  )
  if (!(width > 0 && height > 0 && mmWidth > 0 && mmHeight > 0)) return undefined
  return { x: (width * 25.4) / mmWidth, y: (height * 25.4) / mmHeight }
}
