/*
 * Draws underline and strikethrough as SVG lines of their own, in the colour of the run or else
 * black.
 */
import type { RendererRunProperties } from "../../model/RendererText.ts"

/** The lines under and through a piece that has no letters to carry them. */
export function renderTextDecorations(
  x: number,
  y: number,
  segmentWidth: number,
  fontSizePx: number,
  { underline, strikethrough, color }: RendererRunProperties
): readonly string[] {
  const { hex, alpha } = color ?? { hex: "#000000", alpha: 1 }
  const opacity = alpha < 1 ? ` stroke-opacity="${alpha}"` : ""
  // A twentieth of the font size, but at least one pixel: 2 at 40 px, and 1 instead of 0.5 at 10
  // px.
  const thickness = Math.max(1, fontSizePx * 0.05).toFixed(2)
  const drawLine = (at: number) =>
    `<line x1="${x.toFixed(2)}" y1="${at.toFixed(2)}" x2="${(x + segmentWidth).toFixed(2)}" ` +
    `y2="${at.toFixed(2)}" stroke="${hex}" stroke-width="${thickness}"${opacity}/>`
  // At 20 px and a baseline of 100, the underline lies at 103 and the strikethrough at 94.
  return [
    ...(underline ? [drawLine(y + 0.15 * fontSizePx)] : []),
    ...(strikethrough ? [drawLine(y - 0.3 * fontSizePx)] : [])
  ]
}
