import type { WidenOptions } from "../pens/Outliner.ts"
import { cosmeticStyle, geometricStyle } from "../pens/penStyles.ts"
import { gdiDeviceMatrix } from "../replay/mapping.ts"
import type { ReplayContext } from "../replay/ReplayContext.ts"
import type { DrawingSurface } from "../surface/DrawingSurface.ts"

const PS_GEOMETRIC = 0x10000

/** Surface pixels a unit of the pen's width. */
export function penScale(rCtx: ReplayContext): number {
  const [a, b, c, d] = gdiDeviceMatrix(rCtx)
  return Math.sqrt(Math.abs(a * d - b * c))
}

/**
 * A cosmetic pen is one device pixel wide, whatever the mapping. Any other pen that comes out so thin is
 * drawn like one, unless its surface may be enlarged later.
 */
export function penIsCosmetic(rCtx: ReplayContext): boolean {
  const { penExtended, penFlags, penWidth } = rCtx.state
  // Nobody has selected a pen yet, and the one of the device is cosmetic.
  if (penFlags === undefined) return true
  if (penExtended) return (penFlags & PS_GEOMETRIC) === 0
  return penWidth === 0 || (!rCtx.ctx.keepsThinLines && penWidth * penScale(rCtx) <= 1)
}

export function penLineWidth(rCtx: ReplayContext): number {
  return penIsCosmetic(rCtx) ? 1 : Math.max(1, rCtx.state.penWidth * penScale(rCtx))
}

/** For surfaces that make a line of one pixel of it, whatever their size. */
const NO_WIDTH = 0.001

function lineWidthOn(ctx: DrawingSurface, rCtx: ReplayContext): number {
  const width = rCtx.state.penWidth * penScale(rCtx)
  return ctx.keepsThinLines ? Math.max(NO_WIDTH, width) : Math.max(1, width)
}

/** Up to here, in device pixels, GDI draws a pen as if it had a single one. */
const THIN = 1.5

/** Dashes and gaps of the pen in surface pixels, or null for a solid line. */
export function penDash(rCtx: ReplayContext): readonly number[] | null {
  const { penExtended, penFlags = 0, penStyle, penUserStyle, penWidth } = rCtx.state
  if (penIsCosmetic(rCtx)) return cosmeticStyle(penStyle, penUserStyle)
  if (penExtended) {
    const unit = lineWidthOn(rCtx.ctx, rCtx) / Math.max(1, penWidth)
    return scaled(geometricStyle(penFlags, penWidth, penUserStyle), unit)
  }
  // Wider pens of this kind are solid, whatever their style.
  const pixel = Math.sqrt(rCtx.sx * rCtx.sy)
  return penWidth * penScale(rCtx) < THIN * pixel ? scaled(cosmeticStyle(penStyle), pixel) : null
}

function scaled(dash: readonly number[] | null, by: number): readonly number[] | null {
  return dash?.map((length) => length * by) ?? null
}

/** How a geometric pen widens a path that lies in sixteenths of a surface pixel. */
export function penWidenOptions(rCtx: ReplayContext): WidenOptions {
  const { penExtended, penFlags = 0, penWidth, miterLimit = 10 } = rCtx.state
  const [a, b, c, d] = gdiDeviceMatrix(rCtx)
  const width = Math.max(16, Math.round(penWidth * Math.hypot(a, b) * 16))
  const height = Math.max(16, Math.round(penWidth * Math.hypot(c, d) * 16))
  // A pen that only rounding makes uneven stays round.
  const size = { width, height: Math.abs(width - height) > 1 ? height : width, miterLimit }
  if (penIsCosmetic(rCtx)) return { ...size, width: 16, height: 16, cap: "round", join: "round" }
  const dash = scaled(penDash(rCtx), 16)
  // Round ends would close the gaps between dots.
  if (!penExtended) return { ...size, cap: dash ? "flat" : "round", join: "round", dash }
  return { ...size, cap: extendedCap(penFlags), join: extendedJoin(penFlags), dash }
}

function extendedCap(flags: number): WidenOptions["cap"] {
  const cap = flags & 0x0f00
  return cap === 0x100 ? "square" : cap === 0x200 ? "flat" : "round"
}

function extendedJoin(flags: number): WidenOptions["join"] {
  const join = flags & 0xf000
  return join === 0x1000 ? "bevel" : join === 0x2000 ? "miter" : "round"
}

/** How far a stroke moves right and down, so that a line of odd width fills whole pixels. */
export function gdiStrokeAlign(rCtx: ReplayContext): number {
  return Math.round(penLineWidth(rCtx)) % 2 === 1 ? 0.5 : 0
}

/** Puts width, caps, joins and dash of the pen on the surface. */
export function applyGdiPenGeometry(ctx: DrawingSurface, rCtx: ReplayContext): void {
  const { penExtended, penFlags, penStyle, miterLimit = 10 } = rCtx.state
  const isCosmetic = penIsCosmetic(rCtx)
  const dash = penDash(rCtx)
  ctx.lineWidth = isCosmetic && ctx.keepsThinLines ? NO_WIDTH : lineWidthOn(ctx, rCtx)
  ctx.setLineDash(dash ?? [])
  if (isCosmetic) {
    ctx.lineCap = "butt"
    ctx.lineJoin = "miter"
    ctx.miterLimit = 10
  } else if (!penExtended) {
    ctx.lineCap = dash ? "butt" : "round"
    ctx.lineJoin = "round"
  } else {
    const flags = penFlags ?? penStyle
    const cap = extendedCap(flags)
    ctx.lineCap = cap === "flat" ? "butt" : cap
    ctx.lineJoin = extendedJoin(flags)
    ctx.miterLimit = miterLimit
  }
}
