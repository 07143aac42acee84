import type { Point } from "../geometry/Matrix.ts"
import type { GdiBrush, GdiObject, GdiPalette, GdiPen } from "../replay/GdiObject.ts"
import {
  applyWmfMapping,
  copyMapping,
  defaultMapping,
  MM,
  type MappingRecord
} from "../replay/mapping.ts"
import {
  createReplayContext,
  type ReplayContext,
  type ReplayOptions
} from "../replay/ReplayContext.ts"
import type { DrawingSurface } from "../surface/DrawingSurface.ts"
import { drawnBounds } from "./drawnBounds.ts"
import { drawnWindowExtent, scanMappingRecords } from "./scanMappingRecords.ts"
import type { WmfHeader } from "./wmfHeader.ts"

/** Plays one WMF: its replay context with what only WMF has. */
export interface WmfPlayer extends WmfState {
  readonly rCtx: ReplayContext
  /** The whole file. */
  readonly view: DataView
  readonly objects: (GdiObject | undefined)[]
  /** No slot before it is free. */
  firstFree: number
  /** For each save of the device context. */
  readonly saved: WmfState[]
  /** Surface pixels a device unit. */
  readonly kx: number
  readonly ky: number
  /** Where the picture begins on the surface. */
  readonly origin: Point
}

/** What the records of a WMF set beside the state that all device contexts have. */
export interface WmfState {
  palette: GdiPalette | null
  pen: GdiPen | null
  brush: GdiBrush | null
  /** Colours as their records gave them. */
  textColor: number
  bkColor: number
  /** Text spacing in logical units. */
  charExtra: number
  justifyExtra: number
  justifyCount: number
  /** Flags that turn the drawing round for writing from right to left. */
  layout: number
}

/** Bits of a layout. */
export const LAYOUT = { rightToLeft: 1, keepsBitmaps: 8 } as const

const PIXELS_PER_INCH = 96

/** The size of a WMF in device units, to which its viewport then refers. */
export function wmfDeviceSize(
  view: DataView,
  header: WmfHeader
): { readonly width: number; readonly height: number } {
  const { vpExt } = scanMappingRecords(view, header.headerSize)
  if (header.placeable) {
    const scale = PIXELS_PER_INCH / header.unitsPerInch
    const width = Math.abs(header.boundsRight - header.boundsLeft) * scale
    const height = Math.abs(header.boundsBottom - header.boundsTop) * scale
    if (width > 0 && height > 0) return { width, height }
  }
  for (const extent of [vpExt, drawnWindowExtent(view, header.headerSize)]) {
    // Without a placeable header, the extent is the picture.
    if (extent?.cx && extent.cy) return { width: Math.abs(extent.cx), height: Math.abs(extent.cy) }
  }
  const drawn = drawnBounds(view, header.headerSize)
  return drawn
    ? { width: drawn.right - drawn.left, height: drawn.bottom - drawn.top }
    : { width: 800, height: 600 }
}

export function createWmfPlayer(
  view: DataView,
  surface: DrawingSurface,
  header: WmfHeader,
  canvasW: number,
  canvasH: number,
  options: ReplayOptions
): WmfPlayer {
  const { width, height } = wmfDeviceSize(view, header)
  const bounds = { left: 0, top: 0, right: width, bottom: height }
  // A picture inside another one fills only a part of the surface, but clips and pixels lie on all of it.
  const rCtx: ReplayContext = {
    ...createReplayContext(surface, bounds, canvasW, canvasH, canvasW / width, options),
    canvasW: surface.canvas.width,
    canvasH: surface.canvas.height
  }
  const player: WmfPlayer = {
    rCtx,
    view,
    objects: [],
    firstFree: 0,
    saved: [],
    kx: canvasW / width,
    ky: canvasH / height,
    origin: options.placement ?? { x: 0, y: 0 },
    palette: null,
    pen: null,
    brush: null,
    textColor: 0x000000,
    bkColor: 0xffffff,
    charExtra: 0,
    justifyExtra: 0,
    justifyCount: 0,
    layout: 0
  }
  rCtx.mapping = startMapping(view, header, width, height)
  applyMapping(player)
  return player
}

/** Until the picture says otherwise, its bounds fill the device. */
function startMapping(
  view: DataView,
  header: WmfHeader,
  width: number,
  height: number
): MappingRecord {
  const winExt = drawnWindowExtent(view, header.headerSize)
  const { boundsLeft, boundsTop, boundsRight, boundsBottom, placeable } = header
  const mapping = {
    ...defaultMapping(),
    mode: MM.anisotropic,
    vpExt: { cx: width, cy: height }
  }
  if (placeable) {
    const winExt = { cx: boundsRight - boundsLeft, cy: boundsBottom - boundsTop }
    return { ...mapping, winOrg: { x: boundsLeft, y: boundsTop }, winExt }
  }
  if (winExt) return { ...mapping, winOrg: { x: 0, y: 0 }, winExt: { ...winExt } }
  const { vpExt } = scanMappingRecords(view, header.headerSize)
  const drawn = vpExt ? null : drawnBounds(view, header.headerSize)
  const { left, top } = drawn ?? { left: 0, top: 0 }
  return { ...mapping, winOrg: { x: left, y: top }, winExt: { cx: width, cy: height } }
}

export function applyMapping({ rCtx, kx, ky, origin, layout }: WmfPlayer): void {
  const mirrorWidth = layout & LAYOUT.rightToLeft ? rCtx.bounds.right : 0
  applyWmfMapping(rCtx, copyMapping(rCtx.mapping), kx, ky, mirrorWidth)
  rCtx.viewportOrg.x += origin.x
  rCtx.viewportOrg.y += origin.y
}
