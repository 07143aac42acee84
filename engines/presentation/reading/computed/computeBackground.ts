/*
 * Finds the background that a slide, layout or master shows and computes it into one of three
 * kinds. The search goes from the nearest part outwards, and the part that wins travels along with
 * its background, since links inside a fill belong to that part. A result without the key means
 * that no part has a background, so callers can spread it into a slide.
 */
import { type PartPath, resolveColor, withoutUndefined } from "../../../office-files/index.ts"
import type { Background } from "../deck/Background.ts"
import type { Slide, SlideLayout, SlideMaster } from "../deck/PptxSourceModel.ts"
import type { ComputeContext, SourceLayer } from "../inherited/ComputeContext.ts"
import { computeFill } from "../inherited/paint/computeFill.ts"
import { resolveFillReference } from "../inherited/paint/resolveFillReference.ts"
import type { ComputedSlide } from "./ComputedView.ts"

type WithBackground = Pick<ComputedSlide, "background">

export interface PickedBackground {
  readonly sourceLayer: SourceLayer
  /** Of the part that has the background. */
  readonly partPath: PartPath
  readonly background: Background
}

/** That of the slide, else of its layout, else of its master. */
export function computeBackground(
  context: ComputeContext,
  slide: Slide,
  layout: SlideLayout | undefined,
  master: SlideMaster | undefined
): WithBackground {
  return slide.background
    ? computePickedBackground(context, {
        sourceLayer: "slide",
        partPath: slide.partPath,
        background: slide.background
      })
    : computeTemplateBackground(context, layout, master)
}

export function computeTemplateBackground(
  context: ComputeContext,
  layout: SlideLayout | undefined,
  master: SlideMaster | undefined
): WithBackground {
  // Layer and part are chosen by the same test and so cannot disagree. With no background on
  // either, "master" is picked here but goes unused, as the result is then empty.
  const sourceLayer = layout?.background ? "layout" : "master"
  const { partPath, background } = (layout?.background ? layout : master) ?? {}
  return partPath !== undefined && background
    ? computePickedBackground(context, { sourceLayer, partPath, background })
    : {}
}

export function computePickedBackground(
  context: ComputeContext,
  { sourceLayer, partPath, background: source }: PickedBackground
): WithBackground {
  if (source.kind === "raw") return { background: { kind: "raw", sourceLayer, source } }
  if (source.kind === "fill") {
    // The path is that of the background's own part: a picture "rId9" of the master must not be
    // looked up among the slide's links.
    const fill = computeFill(context, source.fill, partPath)
    return { background: { kind: "fill", sourceLayer, source, fill } }
  }
  return {
    background: withoutUndefined({
      kind: "styleReference" as const,
      sourceLayer,
      source,
      index: source.index,
      color: resolveColor(context, source.color),
      fill: resolveFillReference(context, source)
    })
  }
}
