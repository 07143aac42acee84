import { combineClipRegions } from "../clipping/combineClipRegions.ts"
import { scanlineCombine, type CombineOp } from "../clipping/scanlineRegions.ts"
import type { ClipDomain, ClipRegion } from "../geometry/ClipRegion.ts"
import type { ReplayContext } from "../replay/ReplayContext.ts"
import { reapplyPlusClip } from "./reapplyClipRegion.ts"

/** A clip of more shapes than this becomes one of whole pixels, since each change puts all of them anew. */
const MOST_SHAPES = 12

/** Combines the clip of the records with a region, and puts the result on the surface. */
export function combineClip(rCtx: ReplayContext, incoming: ClipRegion | null, op: CombineOp): void {
  const { clipRegion, budget } = rCtx
  const combined = combineClipRegions(clipRegion, incoming, op, surfaceDomain(rCtx), budget)
  rCtx.clipRegion = withFewShapes(rCtx, combined.region)
  reapplyPlusClip(rCtx)
}

/** The same area in shapes that are few enough to be put on the surface again and again. */
export function withFewShapes(rCtx: ReplayContext, region: ClipRegion | null): ClipRegion | null {
  if (!region || region.length <= MOST_SHAPES) return region
  return scanlineCombine(region, null, "intersect", surfaceDomain(rCtx), rCtx.budget).region
}

export function surfaceDomain({ canvasW, canvasH }: ReplayContext): ClipDomain {
  return { x: 0, y: 0, w: canvasW, h: canvasH }
}
