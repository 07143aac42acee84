import type { HintedGlyph } from "../hinting/HintedSize.ts"
import { scanGlyph, type GlyphBitmap } from "./scanGlyph.ts"

/** Samples that a pixel has from left to right: two for each of its red, green and blue parts. */
const SAMPLES = 6
/** Each part also shows what its neighbours hold, or letters would have colours. */
const PARTS_BESIDE = 1
/** Half covered looks more than half dark, so that thin letters are not too pale. */
const CONTRAST = 0.83

const covered = Uint8Array.from({ length: SAMPLES + 1 }, (_, samples) =>
  Math.round(255 * (1 - (1 - samples / SAMPLES) ** CONTRAST))
)

/**
 * How much of the red, green and blue part of each pixel a glyph covers, 0 to 255: three values a pixel.
 * Only edges between left and right are smoothed.
 */
export function scanSubpixels(glyph: HintedGlyph): GlyphBitmap | null {
  // GDI takes them at their left edges, which moves the glyph by half of one.
  const xs = Array.from(glyph.xs, (x) => x * SAMPLES + 32)
  const samples = scanGlyph({ ...glyph, xs }, true)
  if (!samples) return null
  const left = Math.floor((samples.left - 2 * PARTS_BESIDE) / SAMPLES)
  const width = Math.ceil((samples.left + samples.width + 2 * PARTS_BESIDE) / SAMPLES) - left
  const parts = width * 3
  const data = new Uint8Array(parts * samples.height)
  const shift = samples.left - left * SAMPLES
  for (let row = 0; row < samples.height; row++) {
    for (let x = 0; x < samples.width; x++) {
      if (samples.data[row * samples.width + x] === 0) continue
      const part = Math.floor((x + shift) / 2)
      for (let beside = -PARTS_BESIDE; beside <= PARTS_BESIDE; beside++) {
        data[row * parts + part + beside]!++
      }
    }
  }
  return {
    width,
    height: samples.height,
    left,
    top: samples.top,
    data: data.map((count) => covered[count]!)
  }
}
