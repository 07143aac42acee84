import { hasHalfPixelOffset } from "../plus-brushes/brushSamplers.ts"
import type { ReplayContext } from "../replay/ReplayContext.ts"
import { isSvg } from "../surface/isSvg.ts"
import type { ClipRegion } from "./ClipRegion.ts"
import { rectsClipShape, translateClipRegion } from "./clipShapes.ts"
import { surfaceDomain } from "./combineClip.ts"
import { scanlineCombineRegions } from "./scanlineRegions.ts"

/** Half a step of the grid on which GDI+ has its points. */
const TIE = 1 / 32

/** Whether clips have hard edges, as in Windows. Those of an SVG stay exact, since it may be enlarged. */
export function clipsWholePixels({ ctx, gdiAntialias }: ReplayContext): boolean {
  return gdiAntialias !== true && !isSvg(ctx)
}

/** The whole pixels that an EMF+ clip lets through. */
export function pixelSnapPlusClip(
  rCtx: ReplayContext,
  incoming: ClipRegion | null
): ClipRegion | null {
  if (!incoming || !clipsWholePixels(rCtx)) return incoming
  // GDI+ asks for the corner of a pixel where the rows of a region ask for its middle.
  const shift = (hasHalfPixelOffset(rCtx) ? 0 : 0.5) - TIE
  const moved = translateClipRegion(incoming, shift, shift)
  const domain = surfaceDomain(rCtx)
  return [rectsClipShape(scanlineCombineRegions(moved, null, "intersect", domain, rCtx.budget))]
}
