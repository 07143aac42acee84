import { createPlatformCanvas } from "../host.ts"
import { parseFont } from "./cssFont.ts"
import type { DrawingSurface, SurfaceTextMetrics } from "./DrawingSurface.ts"

/** Null where the platform has none. */
let ruler: DrawingSurface | null | undefined

/** Measures with the platform's fonts, or by a fixed model of widths where it has no canvas. */
export function measureText(text: string, font: string): SurfaceTextMetrics {
  if (ruler === undefined) ruler = createPlatformCanvas(1, 1)
  if (ruler) {
    ruler.font = font
    return ruler.measureText(text)
  }
  const { size } = parseFont(font)
  return {
    width: estimateTextWidth(text, size),
    fontBoundingBoxAscent: 0.9 * size,
    fontBoundingBoxDescent: 0.25 * size
  }
}

/** The width that a common sans-serif face would give, from widths in em by kind of character. */
export function estimateTextWidth(text: string, size: number): number {
  let ems = 0
  for (const character of text) ems += emWidth(character)
  return ems * size
}

function emWidth(character: string): number {
  if ("ilj.,;:'!| ".includes(character)) return 0.28
  if ("mwMW@".includes(character)) return 0.83
  if (/[A-Z0-9]/.test(character)) return 0.64
  // Chinese, Japanese and Korean letters fill a square.
  return character.charCodeAt(0) > 11_903 ? 1 : 0.52
}
