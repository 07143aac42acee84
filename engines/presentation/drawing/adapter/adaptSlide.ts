import { withoutUndefined } from "../../../office-files/index.ts"
import type { ComputedBackground, ComputedSlide } from "../../reading/computed/ComputedView.ts"
import type { RendererBackground, RendererSlide } from "../model/RendererSlide.ts"
import { FALLBACK_WARNINGS, pushAdapterWarning } from "./adapterWarnings.ts"
import { adaptElement } from "./elements/adaptElement.ts"
import { adaptColor } from "./paint/adaptColor.ts"
import { adaptFill } from "./paint/adaptFill.ts"
import type { ImageHref } from "./paint/adaptPicture.ts"
import type { RendererAdapterDiagnostic } from "./RendererAdapterDiagnostic.ts"

/**
 * Puts a slide into the form in which it is drawn. It never fails: what can't be drawn as the file says is
 * replaced or left out, and `diagnostics` gets a warning.
 */
export function adaptSlide(
  slide: ComputedSlide,
  diagnostics: RendererAdapterDiagnostic[],
  imageHref?: ImageHref
): RendererSlide {
  return withoutUndefined({
    slideNumber: slide.slideNumber,
    background: adaptBackground(slide.background, slide, diagnostics, imageHref),
    elements: slide.elements.flatMap((element) =>
      adaptElement(element, slide, diagnostics, imageHref)
    ),
    showMasterSp: slide.showMasterShapes
  })
}

export function adaptBackground(
  background: ComputedBackground | undefined,
  slide: ComputedSlide,
  diagnostics: RendererAdapterDiagnostic[],
  imageHref?: ImageHref
): RendererBackground | null {
  if (background?.kind === "raw") {
    const message = "Raw PptxSourceModel background is not supported by the renderer adapter."
    pushAdapterWarning(diagnostics, FALLBACK_WARNINGS.rawBackground, message, slide)
    return null
  }
  if (!background) return null
  const { fill } = background
  if (fill) return { fill: adaptFill(fill, slide, diagnostics, undefined, imageHref) }
  // The theme lacks the fill that the reference names.
  const color = background.kind === "styleReference" ? background.color : undefined
  return { fill: color ? { type: "solid", color: adaptColor(color) } : null }
}
