import { concatClip } from "../clipping/combineClipRegions.ts"
import type { ClipRegion } from "../geometry/ClipRegion.ts"
import { replayGdiPathCmds } from "../geometry/pathCommands.ts"
import type { ReplayContext } from "../replay/ReplayContext.ts"
import type { DrawingSurface } from "../surface/DrawingSurface.ts"
import type { WorkBudget } from "../surface/WorkBudget.ts"

/** What a shape of a clip and each of its corners cost, in pixels that are painted one by one. */
const SHAPE_COST = 256
const CORNER_COST = 1000

/** Puts a region on the surface in place of the one that it holds; null leaves it unclipped. */
export function reapplyClipRegion(
  holder: Pick<ReplayContext, "ctx" | "clipSaveDepth" | "clipHeld" | "budget">,
  region: ClipRegion | null,
  identityTransform = false
): void {
  const { ctx, clipHeld: held } = holder
  // Most clips only become narrower, shape by shape.
  const goesOn = region && held && held.every((shape, index) => shape === region[index])
  if (!goesOn) for (; holder.clipSaveDepth > 0; holder.clipSaveDepth--) ctx.restore()
  holder.clipHeld = region
  if (!region) return
  if (!goesOn) ctx.save()
  holder.clipSaveDepth = 1
  if (identityTransform) ctx.setTransform(1, 0, 0, 1, 0, 0)
  const added = goesOn ? region.slice(held.length) : region
  addClip(ctx, added, holder.budget)
}

/** Narrows the clip of the surface to a region, or to nothing when that would cost too much. */
export function addClip(ctx: DrawingSurface, region: ClipRegion, budget: WorkBudget): void {
  for (const shape of region) {
    if (ctx.clipShape) {
      ctx.clipShape(shape)
      continue
    }
    const { cmds, fillRule } = shape
    ctx.beginPath()
    if (budget.takePixels(SHAPE_COST + cmds.length * CORNER_COST)) replayGdiPathCmds(ctx, cmds)
    ctx.clip(fillRule)
  }
}

/** The clip of the records, cut by those that EMF+ containers and terminal servers set around them. */
export function effectivePlusClip({ clipRegion, ext }: ReplayContext): ClipRegion | null {
  const around = concatClip(ext?.containerClip ?? null, ext?.tsClip ?? null)
  return concatClip(around, clipRegion)
}

/** Puts the clip in force on the surface, after anything that changed it. */
export function reapplyPlusClip(rCtx: ReplayContext): void {
  reapplyClipRegion(rCtx, effectivePlusClip(rCtx), true)
}
