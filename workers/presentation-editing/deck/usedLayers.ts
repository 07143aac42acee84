import type { PptxSourceModel } from "#engines/presentation/index.ts"
import type { TextPlaceholder } from "./restyleText.ts"

type Layout = PptxSourceModel["slideLayouts"][number]
type Master = PptxSourceModel["slideMasters"][number]

export type Layer = PptxSourceModel["slides"][number] | Layout | Master

/** What the slides of a deck take their look from. */
export interface UsedLayers {
  /** Of which there are slides. */
  readonly layouts: readonly Layout[]
  readonly masters: readonly Master[]
  /** All that belong to these masters, so that the next slide looks like the others. */
  readonly templateLayouts: readonly Layout[]
}

export function usedLayers({ slides, slideLayouts, slideMasters }: PptxSourceModel): UsedLayers {
  const layoutPaths = new Set(slides.map(({ layoutPartPath }) => layoutPartPath))
  const layouts = slideLayouts.filter(({ partPath }) => layoutPaths.has(partPath))
  const masterPaths = new Set(layouts.map(({ masterPartPath }) => masterPartPath))
  return {
    layouts,
    masters: slideMasters.filter(({ partPath }) => masterPaths.has(partPath)),
    templateLayouts: slideLayouts.filter(({ masterPartPath }) => masterPaths.has(masterPartPath))
  }
}

/** The texts of a slide, layout or master that are placeholders of one of these types. */
export const placeholdersOf = (
  { shapes }: Pick<Layer, "shapes">,
  types: readonly (string | undefined)[]
): readonly TextPlaceholder[] =>
  shapes.flatMap((shape) =>
    shape.kind === "shape" && shape.placeholder && types.includes(shape.placeholder.type)
      ? [shape]
      : []
  )
