import type { ImageEdge } from "./ResampleSpec.ts"

export const OUTSIDE_TRANSPARENT = -1
export const OUTSIDE_CLAMP = -2

/** The pixel that stands at `t` when an image lies from `lo` to `hi`, or one of the markers for none. */
export function wrapTap(
  t: number,
  lo: number,
  hi: number,
  mirror: boolean,
  edge: ImageEdge | undefined
): number {
  if (t >= lo && t < hi) return t
  if (!edge) return OUTSIDE_TRANSPARENT
  if (edge.wrap === "clamp") return OUTSIDE_CLAMP
  const n = hi - lo
  const period = mirror ? 2 * n : n
  const q = (((t - lo) % period) + period) % period
  return q < n ? lo + q : lo + 2 * n - 1 - q
}
