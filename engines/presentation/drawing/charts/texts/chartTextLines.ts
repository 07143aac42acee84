/*
 * Breaks chart texts into lines, writes such lines as SVG, and shortens labels that stand at an
 * angle. Wrapping returns plain strings, which the writing takes as they are, with y for the first
 * of them. Wrapping and shortening both rest on the measuring in chartTexts.ts.
 */
import type { ChartTextStyle } from "../../../reading/charts/ChartModel.ts"
import type { RendererContext } from "../../fonts/RendererContext.ts"
import { round } from "../../markup/round.ts"
import type { FrameSize } from "../frame/PlotRect.ts"
import {
  chartText,
  ellipsize,
  LONGEST_TEXT,
  measureChartText,
  textLineHeight,
  textSize
} from "./chartTexts.ts"

type Style = ChartTextStyle | undefined

export function renderTextLines(
  lines: readonly string[],
  x: number,
  y: number,
  style: Style,
  attrs: string,
  context: RendererContext
): string {
  // chartText needs the anchor to place emoji parts, so it is read back from the attributes.
  const anchor = /text-anchor="(\w+)"/.exec(attrs)?.[1] ?? "start"
  // An empty list gives an empty text element.
  if (lines.length <= 1) {
    const text = chartText(lines[0] ?? "", { x, y, anchor }, context, style)
    return `<text x="${round(x)}" y="${round(y)}" ${attrs}>${text}</text>`
  }
  const spans = lines.map((line, index) => {
    const top = y + index * textLineHeight(style)
    const text = chartText(line, { x, y: top, anchor }, context, style)
    return `<tspan x="${round(x)}" y="${round(top)}">${text}</tspan>`
  })
  return `<text ${attrs}>${spans.join("")}</text>`
}

/** A word that is too wide stands alone, unbroken. */
export function wrapChartText(
  text: string,
  width: number,
  style: Style,
  context: RendererContext
): readonly string[] {
  // Cut first, so that the number of measurings below stays bounded.
  const paragraphs = text.slice(0, LONGEST_TEXT).split("\n")
  return paragraphs.flatMap((paragraph) => wrapParagraph(paragraph, width, style, context))
}

function wrapParagraph(
  paragraph: string,
  width: number,
  style: Style,
  context: RendererContext
): readonly string[] {
  const [first = "", ...words] = paragraph.split(" ")
  const lines: string[] = []
  let line = first
  for (const word of words) {
    const longer = `${line} ${word}`
    if (measureChartText(style, longer, context) <= width) line = longer
    else {
      lines.push(line)
      line = word
    }
  }
  return [...lines, line]
}

/** A label turned by `angle` degrees, shortened where it would leave the chart. */
export function fitTurnedLabel(
  label: string,
  angle: number,
  x: number,
  top: number,
  frame: FrameSize,
  style: Style,
  context: RendererContext
): string {
  const radians = (angle * Math.PI) / 180
  const sine = Math.abs(Math.sin(radians))
  const cosine = Math.abs(Math.cos(radians))
  const size = textSize(style)
  // A text of length w takes w * sine + size * cosine of height, solved here for w. At 45 degrees,
  // with 50 px below top and a size of 12, that leaves (50 - 8.5) / 0.707, about 58.7.
  const below = (frame.h - top - size * cosine) / sine
  // With a negative angle the room to the left of x counts, else that to its right.
  const side = angle < 0 ? x : frame.w - x
  // For a label that is nearly upright the sideways room sets no limit, which also avoids dividing
  // by almost 0.
  const beside = cosine < 0.01 ? Infinity : (side - size * sine) / cosine
  return ellipsize(style, label, Math.min(below, beside), context)
}
