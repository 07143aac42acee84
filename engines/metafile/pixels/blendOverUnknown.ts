/** The new channel value from those of source and destination. */
export type ChannelBlend = (source: number, destination: number, channel: number) => number

/**
 * Writes the colour and alpha that stand for a blend when nobody knows what is below: over white they
 * show the blend over white.
 */
export function blendOverUnknown(
  out: Uint8Array | Uint8ClampedArray,
  o: number,
  rgb: readonly [number, number, number],
  blend: ChannelBlend
): void {
  const overWhite = rgb.map((source, channel) => blend(source, 255, channel))
  const overBlack = rgb.map((source, channel) => blend(source, 0, channel))
  const coverages = overWhite.map((white, channel) => 1 - (white - overBlack[channel]!) / 255)
  const mean = coverages.reduce((sum, coverage) => sum + coverage, 0) / 3
  const a = Math.min(1, Math.max(mean, 1 - Math.min(...overWhite) / 255))
  if (a <= 0) return
  for (const [channel, white] of overWhite.entries()) {
    out[o + channel] = Math.round((white - 255 * (1 - a)) / a)
  }
  out[o + 3] = Math.round(a * 255)
}
