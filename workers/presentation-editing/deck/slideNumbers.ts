/*
 * Builds the commands that show, hide and restyle slide numbers across masters, layouts and
 * slides. Everything is read from the document as passed in and nothing is changed here, so
 * numbers that showSlideNumbers adds can be restyled only once its commands have been applied.
 * Lookups go from a slide to its layout and on to its master, as inheritance does.
 */
import type { EditorCommand, PptxSourceModel } from "#engines/presentation/index.ts"
import type { SlideNumberPosition } from "#shared/records/presentations/intents/slideIntents.ts"
import { deleteShapes } from "../intents/deleteShapes.ts"
import { isChangeable } from "../targets.ts"
import { USUAL_SLIDE_SIZE } from "../units.ts"
import { restyleText, type TextPlaceholder, type TextRestyling } from "./restyleText.ts"
import { alignOf, placeSlideNumber, slideNumberFrame, USUAL_POSITION } from "./slideNumberPlaces.ts"
import { type Layer, placeholdersOf, usedLayers } from "./usedLayers.ts"

/**
 * A missing layout or master counts as one without numbers, so callers needn't check.
 */
export const numbersOf = (layer: Layer | undefined): readonly TextPlaceholder[] =>
  layer ? placeholdersOf(layer, ["sldNum"]) : []

/** Whether anything in the deck says how they stand. */
export function hasSlideNumbers(document: PptxSourceModel): boolean {
  const { masters, templateLayouts } = usedLayers(document)
  return [...masters, ...templateLayouts, ...document.slides].some(
    (layer) => numbersOf(layer).length > 0
  )
}

/** What PowerPoint gives them where a template has none. */
const SLIDE_NUMBER_INDEX = 12

/** On every slide that has none, where its template has it. */
export function showSlideNumbers(
  document: PptxSourceModel,
  position: SlideNumberPosition = USUAL_POSITION
): readonly EditorCommand[] {
  const { slideSize = USUAL_SLIDE_SIZE } = document.presentation
  return document.slides
    .filter((slide) => numbersOf(slide).length === 0)
    .map((slide) => {
      const { layout, master } = templateOf(document, slide)
      const [inLayout, inMaster] = [numbersOf(layout)[0], numbersOf(master)[0]]
      // The index ties the new placeholder to the one in the template, the layout's before the
      // master's.
      const index = (inLayout ?? inMaster)?.placeholder?.index ?? SLIDE_NUMBER_INDEX
      const frame = inMaster?.transform ?? slideNumberFrame(slideSize, position)
      // With a placeholder in the layout, the slide gets no frame and inherits its place.
      // Otherwise it gets the master's frame, or a computed one; only that last case uses the
      // position.
      const transform = inLayout ? undefined : frame
      return { kind: "addPlaceholder", handle: slide.handle, type: "sldNum", index, transform }
    })
}

export const hideSlideNumbers = (document: PptxSourceModel): readonly EditorCommand[] =>
  document.slides.flatMap((slide) => {
    // Numbers that can't be changed stay where they are, and slides left with nothing to delete
    // add no command.
    const numbers = numbersOf(slide).filter(isChangeable)
    const held = numbers.map((shape) => ({ shape, handle: shape.handle! }))
    return held.length > 0 ? deleteShapes(document, held) : []
  })

/** In the templates, and wherever somebody has said otherwise. */
export function restyleSlideNumbers(
  document: PptxSourceModel,
  position: SlideNumberPosition | undefined,
  run: NonNullable<TextRestyling["run"]>
): readonly EditorCommand[] {
  const { slideSize = USUAL_SLIDE_SIZE } = document.presentation
  // Without a position there is no align at all, so existing alignment is kept.
  const restyling = { run, ...(position && { align: alignOf(position) }) }
  const commands: EditorCommand[] = []
  const restyle = (layer: Layer, above: readonly (Layer | undefined)[]): void => {
    // With no number in any layer above, there is nothing to inherit the look from, so it has to
    // be written here. A master has nothing above it and is always topmost.
    const isTopmost = above.every((one) => numbersOf(one).length === 0)
    for (const number of numbersOf(layer).filter(isChangeable)) {
      const { handle, transform } = number
      // A number without a transform of its own isn't moved: it follows the layer from which it
      // inherits its place.
      const frame = position && transform && placeSlideNumber(transform, slideSize, position)
      if (handle && frame) commands.push({ kind: "setShapeTransform", handle, ...frame })
      commands.push(...restyleText(number, restyling, { isTopmost }))
    }
  }
  const { masters, templateLayouts } = usedLayers(document)
  for (const master of masters) restyle(master, [])
  for (const layout of templateLayouts) {
    restyle(layout, [masters.find(({ partPath }) => partPath === layout.masterPartPath)])
  }
  // Slides come last and are checked against both layers, since a number on a slide may have its
  // own place or look that would hide the template's.
  for (const slide of document.slides) {
    const { layout, master } = templateOf(document, slide)
    restyle(slide, [layout, master])
  }
  return commands
}

function templateOf(
  { slideLayouts, slideMasters }: PptxSourceModel,
  { layoutPartPath }: PptxSourceModel["slides"][number]
) {
  // A slide whose layout isn't found has no master either, as the master is reached through the
  // layout.
  const layout = slideLayouts.find(({ partPath }) => partPath === layoutPartPath)
  const master = slideMasters.find(({ partPath }) => partPath === layout?.masterPartPath)
  return { layout, master }
}
