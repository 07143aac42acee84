import { createChainMemo, type PartPath, withoutUndefined } from "../../../office-files/index.ts"
import type { PptxSourceModel, Slide, SlideLayout, SlideMaster } from "../deck/PptxSourceModel.ts"
import type { ComputeContext, SourceLayer } from "../inherited/ComputeContext.ts"
import type { ComputedRun, ComputedTextBody } from "../inherited/ComputedText.ts"
import { findByPartPath } from "../inherited/findByPartPath.ts"
import { placeholderOf } from "../inherited/placeholders/placeholderFamily.ts"
import { resolveComputedRelationships } from "../inherited/relationships/resolveComputedRelationships.ts"
import type { ShapeNode } from "../shapes/ShapeNode.ts"
import { computeBackground } from "./computeBackground.ts"
import type { ComputedElement, ComputedSlide, ComputedView } from "./ComputedView.ts"
import { computeElement } from "./elements/computeElement.ts"
import { isUnseenPlaceholder } from "./elements/computeShapeElement.ts"
import { slideComputeContext } from "./slideComputeContext.ts"

export interface ComputedViewOptions {
  /** Slide numbers, from 1 on; absent for all. */
  readonly slides?: readonly number[]
  /** For an editor, which shows where a text can go. */
  readonly keepEmptyPlaceholders?: boolean
}

/** The slides of a deck with all that they inherit, in the order of the deck. */
export function createComputedView(
  source: PptxSourceModel,
  options: ComputedViewOptions = {}
): ComputedView {
  const { slidePartPaths, slideSize } = source.presentation
  const slideNumbers = options.slides
    ? [...new Set(options.slides)].toSorted((a, b) => a - b)
    : slidePartPaths.map((_, index) => index + 1)
  const slides: ComputedSlide[] = []
  // Thousands of slides may show the same diagram.
  const diagramRoom = { shapes: 100_000 }
  for (const slideNumber of slideNumbers) {
    const partPath = slidePartPaths[slideNumber - 1]
    const slide = partPath === undefined ? undefined : findByPartPath(source.slides, partPath)
    if (!slide) continue
    const context = { ...slideComputeContext(source, slide, slideNumber), diagramRoom }
    slides.push(computeSlide(context, slide, options))
  }
  return { ...(slideSize && { slideSize: { ...slideSize } }), slides }
}

function computeSlide(
  context: ComputeContext,
  slide: Slide,
  { keepEmptyPlaceholders = false }: ComputedViewOptions
): ComputedSlide {
  const { layout, master, theme, relationships, slideNumber } = context
  const { shapes, partPath, showMasterShapes } = slide
  return withoutUndefined({
    slideNumber,
    partPath,
    ...computeBackground(context, slide, layout, master),
    elements: [
      ...computeTemplateElements(context, slide),
      ...computeSlideElements(context, shapes, partPath, keepEmptyPlaceholders)
    ],
    showMasterShapes,
    themePartPath: theme?.partPath,
    relationships
  })
}

/** What master and layout draw themselves; their placeholders are only a pattern for the slide's. */
function computeTemplateElements(
  context: ComputeContext,
  { showMasterShapes = true }: Slide
): readonly ComputedElement[] {
  const { source, layout, master, theme, colorMap } = context
  if (!showMasterShapes || !layout) return []
  const { relationships, media } = source.packageGraph
  // An editor has a new source with each change, and most leave all of these as they are.
  const shared = rememberedDrawings([
    layout,
    master ?? layout,
    theme ?? layout,
    colorMap,
    relationships,
    media
  ])
  if (shared.elements) return shared.elements
  const showsMaster = master && (layout.showMasterShapes ?? true)
  const elements = [
    ...(showsMaster ? computeDrawings(context, master, "master") : []),
    ...computeDrawings(context, layout, "layout")
  ]
  if (!elements.some(hasSlideNumber)) shared.elements = elements
  return elements
}

/** All slides of a layout have the same ones, but for a slide number. */
const rememberedDrawings = createChainMemo((): { elements?: readonly ComputedElement[] } => ({}))

function hasSlideNumber(element: ComputedElement): boolean {
  switch (element.kind) {
    case "group":
      return element.children.some(hasSlideNumber)
    case "shape":
      return showsSlideNumber(element.textBody)
    case "table":
      return element.table.rows.some(({ cells }) =>
        cells.some(({ textBody }) => showsSlideNumber(textBody))
      )
    default:
      return false
  }
}

function showsSlideNumber(text: ComputedTextBody | undefined): boolean {
  return text?.paragraphs.some(({ runs }) => runs.some(isSlideNumber)) ?? false
}

const isSlideNumber = ({ fieldType }: ComputedRun): boolean => fieldType === "slidenum"

function computeDrawings(
  context: ComputeContext,
  { shapes, partPath }: SlideLayout | SlideMaster,
  layer: SourceLayer
): ComputedElement[] {
  const relationships = resolveComputedRelationships(context.source, partPath)
  return shapes
    .filter((node) => !placeholderOf(node))
    .map((node) => computeElement({ ...context, relationships }, node, layer, partPath))
}

/** An empty placeholder is left out, but for one that paints something. */
export function computeSlideElements(
  context: ComputeContext,
  nodes: readonly ShapeNode[],
  partPath: PartPath,
  keepEmptyPlaceholders: boolean
): ComputedElement[] {
  return nodes
    .map((node) => computeElement(context, node, "slide", partPath))
    .filter((element) => keepEmptyPlaceholders || !isUnseenPlaceholder(element))
}
