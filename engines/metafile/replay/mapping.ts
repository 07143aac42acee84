import { mapPoint, type Matrix, type Point } from "../geometry/Matrix.ts"
import type { ReplayContext } from "./ReplayContext.ts"

export const MM = {
  text: 1,
  loMetric: 2,
  hiMetric: 3,
  loEnglish: 4,
  hiEnglish: 5,
  twips: 6,
  isotropic: 7,
  anisotropic: 8
} as const

/** Where a picture does not say what device it was made for. */
export const DEVICE_DPI = 96

const METRIC_UNITS_PER_INCH: Partial<Record<number, number>> = {
  [MM.loMetric]: 254,
  [MM.hiMetric]: 2540,
  [MM.loEnglish]: 100,
  [MM.hiEnglish]: 1000,
  [MM.twips]: 1440
}

interface Origin {
  x: number
  y: number
}

interface Extent {
  cx: number
  cy: number
}

/** The mapping fields of a replay context. */
export interface MappingInForce {
  /** False until a record sets a mapping. */
  useMappingMode: boolean
  windowOrg: Origin
  windowExt: Extent
  viewportOrg: Origin
  viewportExt: Extent
  /** True when the viewport is in device units of the picture, which the bounds place on the surface. */
  deviceToCanvas: boolean
  /** A mirrored layout, from right to left, is in force. */
  wmfLayoutRtl: boolean
}

/** The map mode with its window and viewport, as the mapping records leave them. */
export interface MappingRecord {
  mode: number
  winOrg: Origin
  winExt: Extent
  vpOrg: Origin
  vpExt: Extent
  /** Of the picture's device; `DEVICE_DPI` when absent. */
  dpi?: Point
}

export function defaultMapping(dpi?: Point): MappingRecord {
  return {
    mode: MM.text,
    winOrg: { x: 0, y: 0 },
    winExt: { cx: 1, cy: 1 },
    vpOrg: { x: 0, y: 0 },
    vpExt: { cx: 1, cy: 1 },
    ...(dpi && { dpi })
  }
}

export function copyMapping(m: MappingRecord): MappingRecord {
  return {
    ...m,
    winOrg: { ...m.winOrg },
    winExt: { ...m.winExt },
    vpOrg: { ...m.vpOrg },
    vpExt: { ...m.vpExt }
  }
}

/** A logical coordinate on the surface, as long as the world transform neither turns nor shears. */
export function gmx(rCtx: ReplayContext, x: number): number {
  const [a, , , , e] = rCtx.state.worldTransform
  const p = a * x + e
  if (!rCtx.useMappingMode) return (p - rCtx.bounds.left) * rCtx.sx
  const { windowOrg, windowExt, viewportOrg, viewportExt } = rCtx
  const d = ((p - windowOrg.x) / (windowExt.cx || 1)) * (viewportExt.cx || 1) + viewportOrg.x
  return rCtx.deviceToCanvas ? (d - rCtx.bounds.left) * rCtx.sx : d
}

export function gmy(rCtx: ReplayContext, y: number): number {
  const [, , , d, , f] = rCtx.state.worldTransform
  const p = d * y + f
  if (!rCtx.useMappingMode) return (p - rCtx.bounds.top) * rCtx.sy
  const { windowOrg, windowExt, viewportOrg, viewportExt } = rCtx
  const v = ((p - windowOrg.y) / (windowExt.cy || 1)) * (viewportExt.cy || 1) + viewportOrg.y
  return rCtx.deviceToCanvas ? (v - rCtx.bounds.top) * rCtx.sy : v
}

export function gmapPoint(rCtx: ReplayContext, x: number, y: number): Point {
  return mapPoint(gdiDeviceMatrix(rCtx), x, y)
}

/** From logical units to surface pixels. */
export function gdiDeviceMatrix(rCtx: ReplayContext): Matrix {
  const [a, b, c, d, e, f] = rCtx.state.worldTransform
  const { bounds, windowOrg, windowExt, viewportOrg, viewportExt } = rCtx
  if (!rCtx.useMappingMode) {
    const s = rCtx.sx || 1
    const t = rCtx.sy || 1
    return [a * s, b * t, c * s, d * t, (e - bounds.left) * s, (f - bounds.top) * t]
  }
  const kx = (viewportExt.cx || 1) / (windowExt.cx || 1)
  const ky = (viewportExt.cy || 1) / (windowExt.cy || 1)
  const onCanvas = rCtx.deviceToCanvas
  const cx = onCanvas ? rCtx.sx : 1
  const cy = onCanvas ? rCtx.sy : 1
  const ox = onCanvas ? bounds.left : 0
  const oy = onCanvas ? bounds.top : 0
  return [
    a * kx * cx,
    b * ky * cy,
    c * kx * cx,
    d * ky * cy,
    ((e - windowOrg.x) * kx + viewportOrg.x - ox) * cx,
    ((f - windowOrg.y) * ky + viewportOrg.y - oy) * cy
  ]
}

export function hasWorldRotation(rCtx: ReplayContext): boolean {
  const { worldTransform } = rCtx.state
  return worldTransform[1] !== 0 || worldTransform[2] !== 0
}

/** The surface ellipse, its rotation in radians, that an upright logical one becomes. */
export function gdiEllipseParams(
  rCtx: ReplayContext,
  cx: number,
  cy: number,
  rx: number,
  ry: number
): {
  readonly cx: number
  readonly cy: number
  readonly rx: number
  readonly ry: number
  readonly rotation: number
} {
  const m = gdiDeviceMatrix(rCtx)
  const centre = mapPoint(m, cx, cy)
  const [a11, a21, a12, a22] = [m[0] * rx, m[1] * rx, m[2] * ry, m[3] * ry]
  const p = a11 * a11 + a12 * a12
  const q = a11 * a21 + a12 * a22
  const s = a21 * a21 + a22 * a22
  const mid = (p + s) / 2
  const spread = Math.sqrt(Math.max(0, ((p - s) / 2) ** 2 + q * q))
  return {
    cx: centre.x,
    cy: centre.y,
    rx: Math.sqrt(Math.max(0, mid + spread)),
    ry: Math.sqrt(Math.max(0, mid - spread)),
    rotation: Math.atan2(2 * q, p - s) / 2
  }
}

export function setMapMode(m: MappingRecord, mode: number): void {
  if (mode < MM.text || mode > MM.anisotropic) return
  const metric = METRIC_UNITS_PER_INCH[mode]
  if (mode === MM.text) {
    m.winExt = { cx: 1, cy: 1 }
    m.vpExt = { cx: 1, cy: 1 }
  } else if (metric !== undefined) {
    setMetricExtents(m, metric)
  } else if (mode === MM.isotropic && m.mode !== MM.isotropic) {
    setMetricExtents(m, METRIC_UNITS_PER_INCH[MM.loMetric]!)
  }
  m.mode = mode
}

/** Upwards is positive in these modes. */
function setMetricExtents(m: MappingRecord, unitsPerInch: number): void {
  const dpi = dpiOf(m)
  m.winExt = { cx: unitsPerInch, cy: unitsPerInch }
  m.vpExt = { cx: dpi.x, cy: -dpi.y }
}

function dpiOf(m: MappingRecord): Point {
  return m.dpi ?? { x: DEVICE_DPI, y: DEVICE_DPI }
}

export function canSetExtents(m: MappingRecord): boolean {
  return m.mode === MM.isotropic || m.mode === MM.anisotropic
}

/** Shrinks the viewport on one axis until both have the same scale. */
export function fixIsotropic(m: MappingRecord): void {
  if (m.mode !== MM.isotropic || m.winExt.cx === 0 || m.winExt.cy === 0) return
  const dpi = dpiOf(m)
  const xdim = Math.abs(m.vpExt.cx / m.winExt.cx) / dpi.x
  const ydim = Math.abs(m.vpExt.cy / m.winExt.cy) / dpi.y
  if (xdim > ydim) m.vpExt = { cx: shrunk(m.vpExt.cx, ydim / xdim), cy: m.vpExt.cy }
  if (ydim > xdim) m.vpExt = { cx: m.vpExt.cx, cy: shrunk(m.vpExt.cy, xdim / ydim) }
}

function shrunk(extent: number, by: number): number {
  return Math.floor(extent * by + 0.5) || (extent >= 0 ? 1 : -1)
}

/** Puts the mapping record of an EMF into force. */
export function applyEmfMapping(rCtx: ReplayContext): void {
  const m = rCtx.mapping
  rCtx.useMappingMode = true
  rCtx.deviceToCanvas = true
  rCtx.windowOrg = { ...m.winOrg }
  rCtx.windowExt = { ...m.winExt }
  rCtx.viewportOrg = { ...m.vpOrg }
  rCtx.viewportExt = { ...m.vpExt }
}

/** For the records that scale an extent by fractions. */
export function scaleExtent(
  rCtx: ReplayContext,
  viewport: boolean,
  xNum: number,
  xDenom: number,
  yNum: number,
  yDenom: number
): void {
  const m = rCtx.mapping
  if (!canSetExtents(m) || xDenom === 0 || yDenom === 0) return
  const extent = viewport ? m.vpExt : m.winExt
  const scaled = {
    cx: Math.trunc((extent.cx * xNum) / xDenom),
    cy: Math.trunc((extent.cy * yNum) / yDenom)
  }
  if (viewport) m.vpExt = scaled
  else m.winExt = scaled
  fixIsotropic(m)
  const isInForce =
    rCtx.useMappingMode &&
    sameExtent(rCtx.windowExt, m.winExt) &&
    sameExtent(rCtx.viewportExt, m.vpExt)
  if (!isInForce) applyEmfMapping(rCtx)
}

function sameExtent(one: Extent, other: Extent): boolean {
  return one.cx === other.cx && one.cy === other.cy
}

/** `kx` and `ky` are surface pixels a device unit of the WMF; a mirror width turns the layout round. */
export function applyWmfMapping(
  rCtx: ReplayContext,
  m: MappingRecord,
  kx: number,
  ky: number,
  mirrorWidth = 0
): void {
  rCtx.wmfLayoutRtl = mirrorWidth > 0
  rCtx.useMappingMode = true
  rCtx.deviceToCanvas = false
  rCtx.windowOrg = { ...m.winOrg }
  rCtx.windowExt = { cx: m.winExt.cx || 1, cy: m.winExt.cy || 1 }
  rCtx.viewportOrg = { x: m.vpOrg.x * kx, y: m.vpOrg.y * ky }
  rCtx.viewportExt = { cx: (m.vpExt.cx || 1) * kx, cy: (m.vpExt.cy || 1) * ky }
  if (mirrorWidth > 0) {
    rCtx.viewportOrg.x = mirrorWidth * kx - rCtx.viewportOrg.x
    rCtx.viewportExt.cx *= -1
  }
}
