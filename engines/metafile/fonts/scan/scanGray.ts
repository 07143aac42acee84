import type { HintedGlyph } from "../hinting/HintedSize.ts"
import { scanGlyph, type GlyphBitmap } from "./scanGlyph.ts"

/** Samples of a pixel in each direction. */
const SAMPLES = 4
export const FULL_GRAY = SAMPLES * SAMPLES

/** How many of its samples each pixel has inside the glyph, 0 to 16. */
export function scanGray(glyph: HintedGlyph): GlyphBitmap | null {
  return countSamples(glyph, 0)
}

/** The same for Courier, whose strokes are so thin that each sample also counts for the one to its right. */
export function rasterizeCourierGray(glyph: HintedGlyph): GlyphBitmap | null {
  return countSamples(glyph, 1)
}

function countSamples(glyph: HintedGlyph, widening: 0 | 1): GlyphBitmap | null {
  const samples = scanGlyph({
    ...glyph,
    xs: Array.from(glyph.xs, (x) => x * SAMPLES),
    ys: Array.from(glyph.ys, (y) => y * SAMPLES)
  })
  if (!samples) return null
  const left = Math.floor(samples.left / SAMPLES)
  const top = Math.ceil(samples.top / SAMPLES)
  const width = Math.ceil((samples.left + samples.width + widening) / SAMPLES) - left
  const height = top - Math.floor((samples.top - samples.height) / SAMPLES)
  const data = new Uint8Array(width * height)
  const shiftX = samples.left - left * SAMPLES
  const shiftY = top * SAMPLES - samples.top
  for (let row = 0; row < samples.height; row++) {
    const isOn = (x: number) =>
      x >= 0 && x < samples.width && samples.data[row * samples.width + x] !== 0
    const line = Math.floor((row + shiftY) / SAMPLES) * width
    for (let x = 0; x < samples.width + widening; x++) {
      if (isOn(x) || (widening && isOn(x - 1))) data[line + Math.floor((x + shiftX) / SAMPLES)]!++
    }
  }
  return { width, height, left, top, data }
}
