import { hasBrush } from "../gdi-objects/realizeBrush.ts"
import { rop2Paint } from "../pixels/rop2Paint.ts"
import type { DcState } from "../replay/DcState.ts"
import { cssFamily } from "../surface/cssFont.ts"
import type { DrawingSurface } from "../surface/DrawingSurface.ts"
import { faceMetrics } from "../surface/faceMetrics.ts"
import { cosmeticStyle } from "./penStyles.ts"

const CLEAR = "rgba(0,0,0,0)"
const NULL_PEN = 5

/** Sets colour, width, dash and composite operation of the pen. */
export function applyPen(surface: DrawingSurface, state: DcState): void {
  const { operation, color } = rop2Paint(state.rop2)
  surface.globalCompositeOperation = operation
  if ((state.penStyle & 15) === NULL_PEN) {
    surface.strokeStyle = CLEAR
    surface.lineWidth = 0
    surface.setLineDash([])
    return
  }
  surface.strokeStyle = color(state.penColor)
  surface.lineWidth = Math.max(1, state.penWidth)
  const dash = state.penWidth <= 1 ? cosmeticStyle(state.penStyle, state.penUserStyle) : null
  surface.setLineDash(dash ?? [])
}

/** Sets colour and composite operation of the brush. */
export function applyBrush(surface: DrawingSurface, state: DcState): void {
  const { operation, color } = rop2Paint(state.rop2)
  surface.globalCompositeOperation = operation
  surface.fillStyle = hasBrush(state) ? color(state.brushColor) : CLEAR
}

/** `scale` is surface pixels a logical unit. */
export function applyFont(surface: DrawingSurface, state: DcState, scale = 1): void {
  const style = state.fontItalic ? "italic " : ""
  const weight = cssWeight(state.fontWeight)
  surface.font = `${style}${weight ? `${weight} ` : ""}${fontSizePx(state, scale)}px ${cssFamilies(state)}`
}

/** Underline and strike-out of a run whose baseline starts at (x, y). */
export function drawTextDecorations(
  surface: DrawingSurface,
  state: DcState,
  x: number,
  y: number,
  width: number,
  scale = 1
): void {
  if (!state.fontUnderline && !state.fontStrikeOut) return
  const size = fontSizePx(state, scale)
  const thickness = Math.max(1, Math.round(size / 14))
  const before = surface.fillStyle
  surface.fillStyle = state.textColor
  if (state.fontUnderline) surface.fillRect(x, y + Math.round(size * 0.12), width, thickness)
  if (state.fontStrikeOut) surface.fillRect(x, y - Math.round(size * 0.3), width, thickness)
  surface.fillStyle = before
}

/** Whole hundreds, and nothing for the normal weight. */
function cssWeight(weight: number): string {
  const hundreds = Math.min(900, Math.max(100, Math.round(weight / 100) * 100))
  return weight <= 0 || hundreds === 400 ? "" : `${hundreds}`
}

const DEFAULT_HEIGHT = 12

/** The em of the font on the surface. A positive height is that of the cell, which is taller. */
export function fontSizePx({ fontHeight, fontFamily }: DcState, scale = 1): number {
  const { ascent, descent } = faceMetrics(fontFamily)
  const em = fontHeight > 0 ? fontHeight / (ascent + descent) : -fontHeight || DEFAULT_HEIGHT
  return Math.round(em * scale * 1000) / 1000
}

/** The face after the caller's map, and a kind of face to fall back to. */
function cssFamilies({ fontFamily, fontFamilyMap, fontDetails }: DcState): string {
  const face = fontFamily.replace(/^@/, "")
  const family = cssFamily(fontFamilyMap?.[face.trim().toLowerCase()] ?? face)
  if (!family.startsWith('"')) return family
  const kind = (fontDetails?.pitchAndFamily ?? 0) >> 4
  const isFixed = ((fontDetails?.pitchAndFamily ?? 0) & 3) === 1 || kind === 3
  const generic = isFixed ? "monospace" : kind === 1 ? "serif" : "sans-serif"
  return `${family}, ${generic}`
}
