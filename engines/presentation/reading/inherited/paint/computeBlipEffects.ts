/*
 * Resolves the colours of a picture's duotone and colour change, and passes its other effects on
 * as they are.
 */
import { resolveColor, withoutUndefined } from "../../../../office-files/index.ts"
import type { BlipEffects } from "../../paint/BlipEffects.ts"
import type { ComputeContext } from "../ComputeContext.ts"
import type { ComputedBlipEffects } from "../ComputedPaint.ts"

/** An effect that lacks one of its colours is left out. */
export function computeBlipEffects(
  context: ComputeContext,
  { duotone, clrChange, ...effects }: BlipEffects
): ComputedBlipEffects {
  const color1 = duotone && resolveColor(context, duotone.color1)
  const color2 = duotone && resolveColor(context, duotone.color2)
  const from = clrChange && resolveColor(context, clrChange.from)
  const to = clrChange && resolveColor(context, clrChange.to)
  // Both colours must have resolved: a duotone with only `color1` becomes undefined as a whole,
  // not half an effect.
  return withoutUndefined({
    ...effects,
    duotone: color1 && color2 && { color1, color2 },
    clrChange: from && to && { from, to }
  })
}
