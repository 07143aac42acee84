import type { DrawingSurface } from "./DrawingSurface.ts"

/** Whether `getImageData` gives what was drawn. An SVG surface may have no pixels to show for it. */
export function canReadBack(surface: DrawingSurface): boolean {
  return surface.canReadBack?.() ?? true
}
