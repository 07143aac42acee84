/*
 * Turns the computed effects of a shape into the renderer's, with colours clamped and alignments
 * checked.
 */
import { type PartPath, withoutUndefined } from "../../../../office-files/index.ts"
import type { ComputedSlide } from "../../../reading/computed/ComputedView.ts"
import type { ComputedEffects } from "../../../reading/inherited/ComputedPaint.ts"
import type { RendererEffects } from "../../model/RendererPaint.ts"
import type { RendererAdapterDiagnostic } from "../RendererAdapterDiagnostic.ts"
import { adaptColor } from "./adaptColor.ts"
import { adaptRectangleAlignment } from "./adaptRectangleAlignment.ts"

/** Null when there is nothing to draw. */
export function adaptEffects(
  effects: ComputedEffects | undefined,
  slide: ComputedSlide,
  diagnostics: RendererAdapterDiagnostic[],
  partPath: PartPath
): RendererEffects | null {
  // An object without keys counts as no effects, so callers need only test for null.
  if (!effects || Object.keys(effects).length === 0) return null
  const { outerShadow, innerShadow, glow, softEdge, reflection } = effects
  // Shadow and reflection share the fallback "b"; an unknown alignment adds a warning to
  // `diagnostics`.
  const alignmentOf = ({ alignment }: { readonly alignment: string }) =>
    adaptRectangleAlignment(alignment, "b", diagnostics, slide, partPath)
  // Scale and skew stand before the spread, so a shadow's own values replace them. Colour and
  // alignment stand after it, or the unchecked ones would win.
  return withoutUndefined({
    outerShadow: outerShadow && {
      scaleX: 1,
      scaleY: 1,
      skewX: 0,
      skewY: 0,
      ...outerShadow,
      color: adaptColor(outerShadow.color),
      alignment: alignmentOf(outerShadow)
    },
    innerShadow: innerShadow && { ...innerShadow, color: adaptColor(innerShadow.color) },
    glow: glow && { ...glow, color: adaptColor(glow.color) },
    softEdge,
    reflection: reflection && { ...reflection, alignment: alignmentOf(reflection) }
  })
}
