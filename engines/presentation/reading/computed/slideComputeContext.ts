/*
 * Builds the context in which the shapes of a slide, layout or master are computed. The functions
 * nest: the slide's context extends the layout's, which extends the master's. Colour maps are
 * layered in the same direction, so a slide's override is laid over the layout's, and that over
 * the master's map.
 */
import {
  type ColorMap,
  createChainMemo,
  type PartPath,
  withoutUndefined
} from "../../../office-files/index.ts"
import type { PptxSourceModel, Slide, SlideLayout, SlideMaster } from "../deck/PptxSourceModel.ts"
import type { ComputeContext } from "../inherited/ComputeContext.ts"
import { findByPartPath } from "../inherited/findByPartPath.ts"
import { resolveComputedRelationships } from "../inherited/relationships/resolveComputedRelationships.ts"

export function slideComputeContext(
  source: PptxSourceModel,
  slide: Slide,
  slideNumber: number
): ComputeContext {
  const layout = findByPartPath(source.slideLayouts, slide.layoutPartPath)
  // The slide's own path is handed down, so the relationships are the slide's although layout and
  // master are added below.
  const context = layoutComputeContext(source, slide.partPath, layout, slideNumber)
  return {
    ...context,
    colorMap: withOverride(context.colorMap, slide.colorMapOverride),
    slideShapes: slide.shapes
  }
}

/** `partPath` is the part whose links the context has. */
export function layoutComputeContext(
  source: PptxSourceModel,
  partPath: PartPath,
  layout: SlideLayout | undefined,
  slideNumber: number
): ComputeContext {
  // Without a layout there is no way to a master, and so none to a theme either.
  const master = layout && findByPartPath(source.slideMasters, layout.masterPartPath)
  const context = masterComputeContext(source, partPath, master, slideNumber)
  return withoutUndefined({
    ...context,
    colorMap: withOverride(context.colorMap, layout?.colorMapOverride),
    layout
  })
}

export function masterComputeContext(
  source: PptxSourceModel,
  partPath: PartPath,
  master: SlideMaster | undefined,
  slideNumber: number
): ComputeContext {
  // The room for diagrams is a new object on each call. The outer contexts copy the reference, so
  // they count on the same one.
  return withoutUndefined({
    source,
    master,
    theme: findByPartPath(source.themes, master?.themePartPath ?? ""),
    colorMap: master?.colorMap ?? NO_MAP,
    relationships: resolveComputedRelationships(source, partPath),
    slideNumber,
    diagramRoom: { shapes: 20_000 }
  })
}

/**
 * One shared object, so that masters without a map also share what is remembered for it.
 */
const NO_MAP: ColorMap = {}

/** Slides with equal maps share one, and so all that is remembered for it. */
const rememberedMaps = createChainMemo(() => new Map<string, ColorMap>())

/**
 * Names missing from the override keep their slot: { bg1: "lt1", tx1: "dk1" } with { bg1: "dk1" }
 * gives { bg1: "dk1", tx1: "dk1" }. The key follows the order of the names, so the same override
 * in another order gets a map of its own.
 */
function withOverride(map: ColorMap, override: ColorMap | undefined): ColorMap {
  if (!override) return map
  const maps = rememberedMaps([map])
  const key = JSON.stringify(override)
  let merged = maps.get(key)
  if (!merged) maps.set(key, (merged = { ...map, ...override }))
  return merged
}
