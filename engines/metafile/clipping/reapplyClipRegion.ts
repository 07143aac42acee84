import { replayGdiPathCmds } from "../geometry/pathCommands.ts"
import type { ReplayContext } from "../replay/ReplayContext.ts"
import type { ClipRegion } from "./ClipRegion.ts"
import { concatClip } from "./combineClipRegions.ts"

/** What a shape costs, in pixels that are painted one by one. */
const SHAPE_COST = 256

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
  holder.budget.takePixels(added.length * SHAPE_COST)
  for (const shape of added) {
    ctx.beginPath()
    replayGdiPathCmds(ctx, shape.cmds)
    ctx.clip(shape.fillRule)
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
