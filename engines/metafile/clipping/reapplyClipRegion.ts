import { replayGdiPathCmds } from "../geometry/pathCommands.ts"
import type { ReplayContext } from "../replay/ReplayContext.ts"
import { concatClip } from "./combineClipRegions.ts"
import type { ClipRegion } from "./ClipRegion.ts"

/** Puts a region on the surface in place of the one that it holds; null leaves it unclipped. */
export function reapplyClipRegion(
  holder: Pick<ReplayContext, "ctx" | "clipSaveDepth">,
  region: ClipRegion | null,
  identityTransform = false
): void {
  const { ctx } = holder
  for (; holder.clipSaveDepth > 0; holder.clipSaveDepth--) ctx.restore()
  if (!region) return
  ctx.save()
  holder.clipSaveDepth = 1
  if (identityTransform) ctx.setTransform(1, 0, 0, 1, 0, 0)
  for (const shape of region) {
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
