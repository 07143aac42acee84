import type { DrawingSurface } from "./DrawingSurface.ts"

/** Whether a surface records an SVG, which has no pixels of its own. */
export function isSvg({ canvas }: DrawingSurface): boolean {
  return "svgContext" in canvas
}
