import {
  type ComputedView,
  createComputedView,
  type PptxSourceModel
} from "#engines/presentation/index.ts"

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
