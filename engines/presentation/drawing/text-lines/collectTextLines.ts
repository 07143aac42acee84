/*
 * Walks the elements of a slide and gathers their texts with the matrices that place them. Shapes
 * and table cells are laid out again, charts are drawn again for their labels, and groups pass
 * their matrix on to their children. All of them add to one list, in the order of the elements.
 * Along with the matrix goes whether the surroundings are mirrored, since the text of a shape
 * stays readable under a flip.
 */
import { drawChart } from "../charts/drawChart.ts"
import type { RendererContext } from "../fonts/RendererContext.ts"
import { layoutTextBody } from "../layout/body/layoutTextBody.ts"
import { frameMatrix } from "../markup/frameMatrix.ts"
import { frameSize } from "../markup/frameSize.ts"
import { type Matrix, multiplyMatrices, translation } from "../markup/matrix.ts"
import type { RendererElement, RendererSlide } from "../model/RendererSlide.ts"
import { placeGroupChild } from "../svg/elements/renderGroup.ts"
import { layoutTableCellText } from "../svg/tables/layoutTableCellText.ts"
import { collectChartLines } from "./collectChartLines.ts"
import { collectLayoutLines } from "./collectLayoutLines.ts"
import type { TextLine } from "./TextLine.ts"

/** The text of a slide where it is drawn, for whoever lays it over a picture of the slide. */
export function collectTextLines(
  { elements }: RendererSlide,
  context: RendererContext
): readonly TextLine[] {
  const lines: TextLine[] = []
  for (const element of elements) collect(element, translation(0, 0), false, lines, context)
  return lines
}

/** As `renderElement` draws it. One that can't be laid out isn't drawn either, and was warned about there. */
function collect(
  element: RendererElement,
  around: Matrix,
  isMirrored: boolean,
  lines: TextLine[],
  context: RendererContext
): void {
  // Children of a group come through here too, so one that fails loses its own text while its
  // siblings are still collected.
  try {
    collectFrom(element, around, isMirrored, lines, context)
  } catch {
    return
  }
}

function collectFrom(
  element: RendererElement,
  around: Matrix,
  isMirrored: boolean,
  lines: TextLine[],
  context: RendererContext
): void {
  const { transform } = element
  const { flipH, flipV } = transform
  const frame = multiplyMatrices(around, frameMatrix(transform))
  const { width, height } = frameSize(transform)
  if (element.type === "shape" && element.textBody) {
    const { textBody, geometry } = element
    // One flip mirrors, while two make a half turn. The text reads properly when the shape's own
    // mirroring and that of its groups cancel out, or when there is neither.
    const isUpright = (flipH !== flipV) === isMirrored
    // Sends x to width - x, which undoes the mirroring within the same frame.
    const upright = isUpright ? frame : multiplyMatrices(frame, [-1, 0, 0, 1, width, 0])
    const layout = layoutTextBody(textBody, transform, context, geometry)
    collectLayoutLines(textBody, layout, upright, lines, context)
  } else if (element.type === "group") {
    // A mirrored group inside a mirrored group shows its children the right way round again.
    const mirrorsChildren = isMirrored !== (flipH !== flipV)
    for (const child of element.children) {
      collect(placeGroupChild(child, element), frame, mirrorsChildren, lines, context)
    }
  } else if (element.type === "table") {
    for (const { x, y, textBody, layout } of layoutTableCellText(element, context)) {
      const cell = multiplyMatrices(frame, translation(x, y))
      collectLayoutLines(textBody, layout, cell, lines, context)
    }
  } else if (element.type === "chart" && width > 0 && height > 0) {
    // The chart's own flips are left out, so its labels are placed as in an unflipped frame. Its
    // rotation stays.
    const place = frameMatrix({ ...transform, flipH: false, flipV: false })
    const chart = drawChart(element.chart, { w: width, h: height }, context)
    collectChartLines(chart, multiplyMatrices(around, place), lines, context)
  }
}
