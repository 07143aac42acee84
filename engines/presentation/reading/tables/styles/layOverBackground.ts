/*
 * Merges a cell's fill with the table's background into a single fill. Only a translucent solid
 * colour is really mixed, with a solid background or with each stop of a gradient. Otherwise one
 * of the two is returned unchanged: the background if the cell has no fill, else the cell's own.
 */
import { hexToRgb, type ResolvedColor, type Rgb, rgbToHex } from "../../../../office-files/index.ts"
import type { ComputedFill } from "../../inherited/ComputedPaint.ts"

/** One fill that looks like a cell's own over that of the whole table. */
export function layOverBackground(
  fill: ComputedFill | undefined,
  background: ComputedFill | undefined
): ComputedFill | undefined {
  if (!background || background.kind === "none") return fill
  if (!fill || fill.kind === "none") return background
  if (fill.kind !== "solid" || !fill.color || fill.color.alpha >= 1) return fill
  const { color } = fill
  if (background.kind === "solid" && background.color)
    return { ...background, color: blend(color, background.color) }
  if (background.kind !== "gradient") return fill
  return {
    ...background,
    stops: background.stops.map((stop) => ({ ...stop, color: blend(color, stop.color) }))
  }
}

function blend({ hex, alpha }: ResolvedColor, below: ResolvedColor): ResolvedColor {
  // White at alpha 0.2 over #ED7D31 gives red 255 * 0.2 + 237 * 0.8 = 240.6, which is F1. Over an
  // opaque colour the alpha comes to 0.2 + 1 * 0.8 = 1.
  const other = hexToRgb(below.hex)
  const mixed = hexToRgb(hex).map((byte, channel) => byte * alpha + other[channel]! * (1 - alpha))
  return { hex: rgbToHex(mixed as [...Rgb]), alpha: alpha + below.alpha * (1 - alpha) }
}
