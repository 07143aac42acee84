import {
  type ComputedElement,
  type ComputedView,
  createComputedView,
  type PptxSourceModel
} from "#engines/presentation/index.ts"
import { elementIdOf, type ElementRef } from "./targets.ts"

let latest: { document: PptxSourceModel; slideNumber: number; view: ComputedView } | undefined

/** One slide with all that it inherits, empty placeholders too. A changed one is described and then drawn. */
export function viewSlide(document: PptxSourceModel, slideNumber: number): ComputedView {
  if (latest?.document !== document || latest.slideNumber !== slideNumber) {
    const view = createComputedView(document, {
      slides: [slideNumber],
      keepEmptyPlaceholders: true
    })
    latest = { document, slideNumber, view }
  }
  return latest.view
}

export type ComputedShape = Extract<ComputedElement, { readonly kind: "shape" }>

/** A shape of a slide with all that it inherits, also one in a group. */
export function findComputedShape(
  document: PptxSourceModel,
  { slideId, elementId }: ElementRef
): ComputedShape | undefined {
  const slideNumber = document.presentation.slidePartPaths.indexOf(slideId) + 1
  const find = (elements: readonly ComputedElement[]): ComputedShape | undefined => {
    for (const element of elements) {
      if (element.sourceLayer !== "slide") continue
      const isIt =
        element.kind === "shape" && elementIdOf(slideId, element.sourceNode) === elementId
      const found = isIt ? element : element.kind === "group" ? find(element.children) : undefined
      if (found) return found
    }
    return undefined
  }
  return find(viewSlide(document, slideNumber).slides[0]?.elements ?? [])
}
