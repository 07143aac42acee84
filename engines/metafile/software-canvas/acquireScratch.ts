import type { DrawingSurface } from "../surface/DrawingSurface.ts"
import { createRasterSurface } from "./createRasterSurface.ts"

/** A larger one would be copied as a whole each time that it changes after it was drawn. */
const SCRATCH_CACHE_MAX_PIXELS = 1 << 16

let cached: DrawingSurface | null = null

/** A clear surface of pixels, at least of this size, until the next one is asked for. */
export function acquireScratch(w: number, h: number): DrawingSurface | null {
  const { width, height } = cached?.canvas ?? { width: 0, height: 0 }
  if (cached && width >= w && height >= h) {
    // As a whole: an enlarged picture may show what lies beside it.
    cached.clearRect(0, 0, width, height)
    return cached
  }
  const [wider, higher] = [Math.max(w, width), Math.max(h, height)]
  if (wider * higher > SCRATCH_CACHE_MAX_PIXELS) return createRasterSurface(w, h)
  cached = createRasterSurface(wider, higher)
  return cached
}
