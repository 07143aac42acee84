/*
 * Brings the computed effects of a picture into the renderer's form. Most missing effects become
 * null, while `grayscale` and `alphaModFix` pass as they are. The two colour effects also get
 * their colours clamped, and the ends of `clrChange` get new names.
 */
import { withoutUndefined } from "../../../../office-files/index.ts"
import type { ComputedBlipEffects } from "../../../reading/inherited/ComputedPaint.ts"
import type { RendererBlipEffects } from "../../model/RendererPaint.ts"
import { adaptColor } from "./adaptColor.ts"

export function adaptBlipEffects(effects: ComputedBlipEffects): RendererBlipEffects {
  const { grayscale, biLevel, blur, lum, duotone, clrChange, alphaModFix } = effects
  return withoutUndefined({
    grayscale,
    biLevel: biLevel ?? null,
    blur: blur ?? null,
    lum: lum ?? null,
    duotone: duotone
      ? { color1: adaptColor(duotone.color1), color2: adaptColor(duotone.color2) }
      : null,
    clrChange: clrChange
      ? { clrFrom: adaptColor(clrChange.from), clrTo: adaptColor(clrChange.to) }
      : null,
    alphaModFix
  })
}
