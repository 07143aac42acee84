import { applyFont, drawTextDecorations, fontSizePx } from "../pens/applyState.ts"
import type { DcState } from "../replay/DcState.ts"
import type { DrawingSurface } from "../surface/DrawingSurface.ts"

export type RunAlign = "left" | "right" | "center"

const OPAQUE = 2

/**
 * Draws one run with the surface's own text and gives a function for its width, which few ask for. With advances each character has its own
 * place; characters without one are left out.
 */
export function paintRun(
  ctx: DrawingSurface,
  state: DcState,
  characters: readonly string[],
  dxDevice: readonly number[] | null,
  startX: number,
  y: number,
  align: RunAlign,
  fontScale: number,
  dyDevice: readonly number[] | null
): () => number {
  applyFont(ctx, state, fontScale)
  const text = characters.join("")
  const width = () => (dxDevice ? totalGlyphAdvance(dxDevice) : ctx.measureText(text).width)
  const left = align === "left" ? startX : startX + alignmentStartOffset(align, width())
  if (state.bkMode === OPAQUE) {
    const size = fontSizePx(state, fontScale)
    ctx.fillStyle = state.bkColor
    ctx.fillRect(left, y - size, width(), size)
  }
  ctx.fillStyle = state.textColor
  ctx.textBaseline = "alphabetic"
  ctx.textAlign = dxDevice ? "left" : align
  if (dxDevice) {
    let x = left
    let down = y
    for (let i = 0; i < characters.length && i < dxDevice.length; i++) {
      ctx.fillText(characters[i]!, x, down)
      x += dxDevice[i]!
      down += dyDevice?.[i] ?? 0
    }
  } else {
    ctx.fillText(text, startX, y)
  }
  if (state.fontUnderline || state.fontStrikeOut) {
    drawTextDecorations(ctx, state, left, y, width(), fontScale)
  }
  return width
}

export function totalGlyphAdvance(advances: readonly number[]): number {
  return advances.reduce((total, advance) => total + advance, 0)
}

/** How far a run moves from its reference point. */
export function alignmentStartOffset(align: "right" | "center", width: number): number {
  return align === "right" ? -width : -width / 2
}
