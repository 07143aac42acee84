import { unpremultiply } from "../plus-brushes/rampTable.ts"

/** Partly covered pixels are blended in so many steps. */
const LEVELS = 32

function levelOf(coverage: number): number {
  return coverage === 255 ? LEVELS : Math.round((coverage * LEVELS) / 255)
}

/** v / 255, to the nearest whole number. */
function div255(v: number): number {
  return Math.round(v / 255)
}

/**
 * Blends straight pixels over those of a destination, in place. Over pixels that are not opaque they only
 * get their share of alpha, and the answer is false: then the surface has to blend them.
 */
export function gdiplusBlendPixels(
  data: Uint8ClampedArray,
  dst: Uint8ClampedArray,
  coverage: Uint8Array
): boolean {
  let isExact = true
  for (let i = 0, at = 0; i < coverage.length; i++, at += 4) {
    const covered = coverage[i]!
    const alpha = data[at + 3]!
    if (covered === 0 || alpha === 0) {
      data[at + 3] = 0
      continue
    }
    if (dst[at + 3]! < 255) {
      data[at + 3] = Math.floor((alpha * covered + 127) / 255)
      isExact = false
      continue
    }
    const level = levelOf(covered)
    const seen = Math.round((alpha * level) / LEVELS)
    for (let channel = at; channel < at + 3; channel++) {
      const source = Math.round((div255(data[channel]! * alpha) * level) / LEVELS)
      data[channel] = Math.min(255, source + div255(dst[channel]! * (255 - seen)))
    }
    data[at + 3] = 255
  }
  return isExact
}

/** Gives straight pixels the colour and alpha that a partly covered one keeps when it replaces another. */
export function sourceCopyPixels(data: Uint8ClampedArray, coverage: Uint8Array): void {
  for (let i = 0, at = 0; i < coverage.length; i++, at += 4) {
    const covered = coverage[i]!
    if (covered === 255) continue
    const alpha = data[at + 3]!
    const level = levelOf(covered)
    const seen = Math.round((alpha * level) / LEVELS)
    if (seen > 0 && seen < 255) {
      for (let channel = at; channel < at + 3; channel++) {
        const source = Math.round((div255(data[channel]! * alpha) * level) / LEVELS)
        data[channel] = unpremultiply(source, seen)
      }
    }
    data[at + 3] = seen
  }
}
