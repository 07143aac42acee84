/*
 * Builds a view of at most one slide from a master or layout. The target is looked up first, then
 * a compute context for its kind is made, and background and elements are computed from that.
 * Unlike in a slide's view, placeholders stay in, and a layout brings none of its master's
 * drawings.
 */
import { type PartPath, withoutUndefined } from "../../../office-files/index.ts"
import type { PptxSourceModel } from "../deck/PptxSourceModel.ts"
import { findByPartPath } from "../inherited/findByPartPath.ts"
import { computeTemplateBackground } from "./computeBackground.ts"
import type { ComputedSlide, ComputedView } from "./ComputedView.ts"
import { computeElement } from "./elements/computeElement.ts"
import { layoutComputeContext, masterComputeContext } from "./slideComputeContext.ts"

export interface TemplateTarget {
  readonly kind: "slideMaster" | "slideLayout"
  readonly partPath: PartPath
}

/** One master or layout alone, as if it were a slide, with its placeholders. */
export function createComputedTemplateView(
  source: PptxSourceModel,
  target: TemplateTarget
): ComputedView {
  const { slideSize } = source.presentation
  const template = computeTemplate(source, target)
  return {
    ...(slideSize && { slideSize: { ...slideSize } }),
    slides: template ? [template] : []
  }
}

function computeTemplate(
  source: PptxSourceModel,
  { kind, partPath }: TemplateTarget
): ComputedSlide | undefined {
  const isMaster = kind === "slideMaster"
  // Each kind is searched in its own list, so a path that belongs to the other kind finds nothing
  // and the view has no slides.
  const ownMaster = isMaster ? findByPartPath(source.slideMasters, partPath) : undefined
  const ownLayout = isMaster ? undefined : findByPartPath(source.slideLayouts, partPath)
  const template = ownMaster ?? ownLayout
  if (!template) return undefined
  // A template has no place in the deck, so 1 serves as its slide number, both here and in the
  // result.
  const context = ownMaster
    ? masterComputeContext(source, partPath, ownMaster, 1)
    : layoutComputeContext(source, partPath, ownLayout, 1)
  const { layout, master, theme, relationships } = context
  return withoutUndefined({
    slideNumber: 1,
    partPath,
    ...computeTemplateBackground(context, layout, master),
    elements: template.shapes.map((node) =>
      computeElement(context, node, isMaster ? "master" : "layout", partPath)
    ),
    themePartPath: theme?.partPath,
    relationships
  })
}
