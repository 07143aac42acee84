/*
 * Measures how high a text becomes and finds the scale at which it fits. Both exported helpers for
 * plain paragraphs measure them first and then rely on layOutLines; shrinkToFit takes paragraphs
 * already measured and lays them out again each round, since a smaller scale also changes where
 * lines wrap.
 */
import { createRendererContext, type RendererContext } from "../../fonts/RendererContext.ts"
import type { RendererParagraph } from "../../model/RendererText.ts"
import { ONE_COLUMN, type TextColumns } from "./flowIntoColumns.ts"
import {
  layOutLines,
  type LineSetting,
  type MeasuredParagraph,
  measureParagraphs
} from "./layOutLines.ts"

/** In pixels. Sizes are in points. */
export function estimateTextHeight(
  paragraphs: readonly RendererParagraph[],
  defaultFontSize: number,
  shouldWrap: boolean,
  textWidth: number,
  lnSpcReduction = 0,
  fontScale = 1,
  context: RendererContext = createRendererContext(),
  spaceFirstParagraph = false,
  columns: TextColumns = ONE_COLUMN
): number {
  return layOutLines(measureParagraphs(paragraphs, defaultFontSize, context), {
    defaultFontSize,
    fontScale,
    lnSpcReduction,
    shouldWrap,
    textWidth,
    spaceFirstParagraph,
    columns,
    context
  }).totalTextHeight
}

const SMALLEST_SHARE = 0.1
const MOST_ROUNDS = 5

/** The scale at which a text fits its columns. It never grows. */
export function computeShrinkToFitScale(
  paragraphs: readonly RendererParagraph[],
  defaultFontSize: number,
  fontScale: number,
  lnSpcReduction: number,
  textWidth: number,
  columns: TextColumns,
  context: RendererContext,
  spaceFirstParagraph = false
): number {
  return shrinkToFit(measureParagraphs(paragraphs, defaultFontSize, context), {
    defaultFontSize,
    fontScale,
    lnSpcReduction,
    shouldWrap: true,
    textWidth,
    spaceFirstParagraph,
    columns,
    context
  })
}

export function shrinkToFit(
  paragraphs: readonly MeasuredParagraph[],
  setting: LineSetting
): number {
  const { count, height } = setting.columns
  let scale = setting.fontScale
  // ONE_COLUMN has the height 0, which means no limit here, so the scale stays as given.
  if (!(height > 0)) return scale
  const lowest = scale * SMALLEST_SHARE
  for (let round = 1; round <= MOST_ROUNDS; round++) {
    const needed = layOutLines(paragraphs, { ...setting, fontScale: scale }).totalTextHeight
    if (needed <= height) break
    // What overflows stands in the last column alone, so the others count as full.
    const fullColumns = round < MOST_ROUNDS ? count - 1 : 0
    // With two columns of 100 and 150 needed, the share is 200 / 250 = 0.8. The last round takes
    // 100 / 150 instead, a stronger cut, because its result isn't laid out again.
    const share = ((fullColumns + 1) * height) / (fullColumns * height + needed)
    // The share is below 1 whenever this is reached, so the scale only falls, down to a tenth of
    // where it began.
    scale = Math.max(lowest, scale * share)
    if (scale === lowest) break
  }
  return scale
}
