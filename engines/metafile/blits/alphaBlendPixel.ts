const OPAQUE = 255

/**
 * The colour that alpha blending leaves on `d`, or -1 for no change. `s` has its alpha in the top byte; with
 * `srcAlpha` its colours count as premultiplied. A channel that grows too large carries over into the next.
 */
export function alphaBlendPixel(s: number, d: number, sca: number, srcAlpha: boolean): number {
  const alpha = s >>> 24
  if (sca === 0) return -1
  if (!srcAlpha || (alpha === OPAQUE && sca < OPAQUE)) {
    const mixed = (shift: number) => {
      const below = (d >> shift) & 255
      return below + Math.round(((((s >> shift) & 255) - below) * sca) / 255)
    }
    return (mixed(16) << 16) | (mixed(8) << 8) | mixed(0)
  }
  if (alpha === 0) return -1
  const scaled = (value: number) => (sca < OPAQUE ? Math.round((value * sca) / 255) : value)
  const keep = 255 - scaled(alpha)
  const over = (shift: number) =>
    scaled((s >> shift) & 255) + Math.round((((d >> shift) & 255) * keep) / 255)
  const blue = over(0)
  const green = over(8) + (blue >> 8)
  const red = over(16) + (green >> 8)
  return ((red & 255) << 16) | ((green & 255) << 8) | (blue & 255)
}
