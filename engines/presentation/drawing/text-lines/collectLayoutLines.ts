/*
 * Turns a finished text layout into lines with a place on the slide. The runs of each laid-out
 * line become parts with position, size and offset from the baseline, led by the list number if
 * there is one. Blank parts are then dropped, and the rest get one common matrix and go into the
 * caller's `lines`.
 */
import { PX_PER_PT } from "../fonts/measuring/DefaultTextMeasurer.ts"
import type { RendererContext } from "../fonts/RendererContext.ts"
import type { AnchoredTextLayout } from "../layout/body/TextLayout.ts"
import { layoutRuns } from "../layout/drawing/layoutRuns.ts"
import { SCRIPT_SCALE } from "../layout/faces/capsParts.ts"
import { type Matrix, multiplyMatrices } from "../markup/matrix.ts"
import type { RendererTextBody } from "../model/RendererText.ts"
import { orientationMatrix } from "./orientationMatrix.ts"
import type { TextLine } from "./TextLine.ts"

/** Adds the lines of a text whose frame has its place by the matrix. What no one sees is passed over. */
export function collectLayoutLines(
  textBody: RendererTextBody,
  layout: AnchoredTextLayout | null,
  frame: Matrix,
  lines: TextLine[],
  context: RendererContext
): void {
  if (!layout) return
  // The text is first turned within its frame, and the frame is then placed, so the order of the
  // two factors matters.
  const matrix = multiplyMatrices(frame, orientationMatrix(textBody, layout))
  for (const { yOffset, baseline, ...part } of layoutDrawnTextParts(layout, context)) {
    // Written as a negation so that a width of NaN is passed over too.
    if (part.text.trim() === "" || !(part.width > 0)) continue
    lines.push({ ...part, baseline: baseline + yOffset, matrix })
  }
}

interface DrawnTextPart extends Omit<TextLine, "matrix"> {
  /** From the line's baseline down. */
  readonly yOffset: number
}

/** In reading order, numbers of lists included. Other bullets are no text that anyone looks for. */
function layoutDrawnTextParts(
  layout: AnchoredTextLayout,
  context: RendererContext
): readonly DrawnTextPart[] {
  return layout.lines.flatMap((line) => {
    const { bullet, baseline, paragraph } = line
    // Laid out one line at a time, so that a number can go before the runs of its own line.
    const runs = layoutRuns(layout, context, [line]).map(({ segment, box, isRightToLeft }) => {
      // A percentage of the font size, upwards. At 20 pixels a value of 30 gives an offset of -6,
      // reckoned from the full size although the letters themselves are drawn smaller.
      const { fontSize = layout.defaultFontSize, baseline: raised } = segment.properties
      const size = fontSize * layout.fontScale * PX_PER_PT
      return {
        text: segment.text,
        isRightToLeft,
        x: box.x,
        width: box.width,
        fontSize: raised === 0 ? size : size * SCRIPT_SCALE,
        baseline,
        yOffset: -(size * raised) / 100
      }
    })
    // "1." and "a)" pass, "•" does not.
    if (!bullet || !/[\p{L}\p{N}]/u.test(bullet.text)) return runs
    const number: DrawnTextPart = {
      text: bullet.text,
      isRightToLeft: paragraph.properties.rightToLeft && /^\P{N}*$/u.test(bullet.text),
      x: bullet.x,
      width: bullet.width,
      fontSize: bullet.textFontSize * PX_PER_PT,
      baseline,
      yOffset: 0
    }
    return [number, ...runs]
  })
}
