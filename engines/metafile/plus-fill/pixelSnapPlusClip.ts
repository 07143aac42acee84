import { rectsClipShape, translateClipRegion } from "../clipping/clipShapes.ts"
import { polygonsOf, scanlineCombineRegions } from "../clipping/scanlineRegions.ts"
import type { ClipRegion } from "../geometry/ClipRegion.ts"
import type { Polyline } from "../geometry/flattenSegments.ts"
import type { PathCommand } from "../geometry/pathCommands.ts"
import { hasHalfPixelOffset } from "../plus-brushes/brushSamplers.ts"
import { surfaceDomain } from "../replay-clip/combineClip.ts"
import type { ReplayContext } from "../replay/ReplayContext.ts"
import { isSvg } from "../surface/isSvg.ts"

/** Whether clips have hard edges, as in Windows. Those of an SVG stay exact, since it may be enlarged. */
export function clipsWholePixels({ ctx, gdiAntialias }: ReplayContext): boolean {
  return gdiAntialias !== true && !isSvg(ctx)
}

/** The whole pixels that an EMF+ clip lets through: those that GDI+ would fill without smoothing. */
export function pixelSnapPlusClip(
  rCtx: ReplayContext,
  incoming: ClipRegion | null
): ClipRegion | null {
  if (!incoming || !clipsWholePixels(rCtx)) return incoming
  // Where a pixel has its middle on whole numbers, it has it here half a pixel further.
  const shift = hasHalfPixelOffset(rCtx) ? 0 : 0.5
  const onGrid = incoming.map((shape) => ({ ...shape, cmds: polygonsOf(shape).flatMap(figureOf) }))
  const rects = scanlineCombineRegions(
    translateClipRegion(onGrid, shift, shift),
    null,
    "intersect",
    surfaceDomain(rCtx),
    rCtx.budget
  )
  return [rectsClipShape(rects)]
}

/** GDI+ has its points on a grid of sixteenths. */
const GRID = 16

function figureOf({ pts }: Polyline): readonly PathCommand[] {
  const cmds: PathCommand[] = []
  for (let i = 0; i < pts.length; i += 2) {
    const [x, y] = [Math.round(pts[i]! * GRID) / GRID, Math.round(pts[i + 1]! * GRID) / GRID]
    cmds.push({ op: i === 0 ? "moveTo" : "lineTo", x, y })
  }
  return [...cmds, { op: "closePath" }]
}
