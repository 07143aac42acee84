import { withoutUndefined } from "../../../office-files/index.ts"
import { MetafileConversionStore } from "../../base/MetafileConversionStore.ts"
import type { ComputedView } from "../../reading/computed/ComputedView.ts"
import { createComputedView } from "../../reading/computed/createComputedView.ts"
import type { PptxSourceModel, SlideSize } from "../../reading/deck/PptxSourceModel.ts"
import { adaptSlide } from "../adapter/adaptSlide.ts"
import type { ImageHref } from "../adapter/paint/adaptPicture.ts"
import type { RendererAdapterDiagnostic } from "../adapter/RendererAdapterDiagnostic.ts"
import { buildSupportCoverage, type SupportCoverage } from "../diagnostics/buildSupportCoverage.ts"
import type { NormalizedDiagnostic } from "../diagnostics/NormalizedDiagnostic.ts"
import {
  collectSmartArtComputedViewDiagnostics,
  normalizeDocumentDiagnostics,
  normalizeRendererAdapterDiagnostics,
  normalizeRendererWarningDiagnostics
} from "../diagnostics/normalizeDiagnostics.ts"
import type { FontOptions } from "../fonts/createPresentationRenderOptions.ts"
import { createWarningLogger } from "../fonts/WarningLogger.ts"
import { emuToPixels } from "../markup/emuToPixels.ts"
import type { Size } from "../markup/RenderResult.ts"
import { prepareMetafiles } from "../metafiles/prepareMetafiles.ts"
import type { RendererElement } from "../model/RendererSlide.ts"
import { renderSlide } from "../svg/renderSlide.ts"
import type { SlideMemory } from "../svg/SlideMemory.ts"
import { collectTextLines } from "../text-lines/collectTextLines.ts"
import type { TextLine } from "../text-lines/TextLine.ts"
import { createLayoutContext } from "./createLayoutContext.ts"
import { createOpentypeSetup } from "./createOpentypeSetup.ts"
import { leaveOutFar } from "./leaveOutFar.ts"

export interface SvgRenderOptions extends FontOptions {
  /** By their numbers, from 1 on; all slides without. */
  readonly slides?: readonly number[]
  /** The address to write for a picture. Without an answer the picture becomes a part of the slide. */
  readonly imageHref?: ImageHref
  /** Without what authors put aside far outside the slide: the PDF's rasteriser can give up on it. */
  readonly leavesOutFar?: boolean
  /** Of the one slide to draw, for whoever draws it again and again. */
  readonly memory?: SlideMemory
  /** For editors, which find by marks what a drawn text comes from. */
  readonly marksTexts?: boolean
  /** Also tells where which text stands. */
  readonly withTextLines?: boolean
}

export interface DrawnSlide {
  readonly slideNumber: number
  readonly svg: string
  readonly textLines?: readonly TextLine[]
}

export interface SvgRenderReport {
  readonly slides: readonly DrawnSlide[]
  /** What went wrong on the way, from reading the file to drawing its slides. */
  readonly diagnostics: readonly NormalizedDiagnostic[]
  readonly supportCoverage: SupportCoverage
}

/** Four to three, as slides were for many years. */
const USUAL_SIZE: SlideSize = { width: 9_144_000, height: 6_858_000 }

/** Draws slides of a deck, each as one SVG document. */
export async function renderPptxSourceModelToSvg(
  source: PptxSourceModel,
  options: SvgRenderOptions = {}
): Promise<SvgRenderReport> {
  const view = createComputedView(source, withoutUndefined({ slides: options.slides }))
  return await renderPptxComputedViewToSvg(view, { ...options, source })
}

/** The same for slides that have been computed already. */
export async function renderPptxComputedViewToSvg(
  view: ComputedView,
  { source, ...options }: SvgRenderOptions & { readonly source: PptxSourceModel }
): Promise<SvgRenderReport> {
  const setup = await createOpentypeSetup(options)
  const warningLogger = createWarningLogger("collect")
  const context = {
    ...createLayoutContext(source, view, options, setup),
    warningLogger,
    metafileConversions: conversionsOf(source)
  }
  const adapterDiagnostics: RendererAdapterDiagnostic[] = []
  const wanted = view.slides.filter(
    ({ slideNumber }) => options.slides?.includes(slideNumber) ?? true
  )
  const adapted = wanted.map((slide) => adaptSlide(slide, adapterDiagnostics, options.imageHref))
  await prepareMetafiles(adapted, context)
  const size = pixelSize(view.slideSize) ?? pixelSize(USUAL_SIZE)!
  const slides: DrawnSlide[] = []
  for (const slide of adapted) {
    const near = (element: RendererElement) => leaveOutFar(element, size) ?? []
    const drawn = options.leavesOutFar
      ? { ...slide, elements: slide.elements.flatMap(near) }
      : slide
    slides.push({
      slideNumber: slide.slideNumber,
      svg: await renderSlide(drawn, size, context, options.memory),
      ...(options.withTextLines && { textLines: collectTextLines(slide, context) })
    })
  }
  const diagnostics = [
    ...normalizeDocumentDiagnostics(source.diagnostics),
    ...collectSmartArtComputedViewDiagnostics(view),
    ...normalizeRendererAdapterDiagnostics(adapterDiagnostics),
    ...normalizeRendererWarningDiagnostics(warningLogger.warnings)
  ]
  return { slides, diagnostics, supportCoverage: buildSupportCoverage(view, adapted, diagnostics) }
}

/** Undefined for a slide without a size, or with one at which nothing could be seen. */
function pixelSize(slideSize: SlideSize | undefined): Size | undefined {
  if (!slideSize) return undefined
  const width = emuToPixels(slideSize.width)
  const height = emuToPixels(slideSize.height)
  return width >= 1 && height >= 1 ? { width, height } : undefined
}

const conversionStores = new WeakMap<object, MetafileConversionStore>()

/** Slides are often drawn one by one, and a logo stands on all of them. An edited deck keeps what it had. */
function conversionsOf(source: PptxSourceModel): MetafileConversionStore {
  const deck = source.packageGraph.packed ?? source
  const store = conversionStores.get(deck) ?? new MetafileConversionStore()
  conversionStores.set(deck, store)
  return store
}
