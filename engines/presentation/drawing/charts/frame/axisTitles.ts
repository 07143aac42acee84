/*
 * Measures axis titles and draws them around a given centre. The caller first gets a box from
 * axisTitleBox to reserve room, then passes the same box to renderAxisTitle. Both fall back to the
 * same default style, so that the drawn text matches its measured size.
 */
import type { ChartAxisTitle, ChartTextStyle } from "../../../reading/charts/ChartModel.ts"
import type { RendererContext } from "../../fonts/RendererContext.ts"
import { round } from "../../markup/round.ts"
import { renderTextLines } from "../texts/chartTextLines.ts"
import { measureChartText, textAttrs, textLineHeight, textSize } from "../texts/chartTexts.ts"
import { renderAreaStyleRect } from "./chartStrokes.ts"

/**
 * textW and textH are the size before turning and serve for drawing; w and h are the room it takes
 * in the chart.
 */
export interface TitleBox {
  readonly lines: readonly string[]
  readonly textW: number
  readonly textH: number
  /** As turned. */
  readonly w: number
  readonly h: number
}

const MOST_LINES = 20

export const DEFAULT_AXIS_TITLE_STYLE: ChartTextStyle = {
  color: { hex: "#595959", alpha: 1 },
  size: 10,
  bold: true
}

export function axisTitleBox(title: ChartAxisTitle, context: RendererContext): TitleBox {
  const style = title.style ?? DEFAULT_AXIS_TITLE_STYLE
  const lines = title.text.split("\n", MOST_LINES)
  const textW = widestLine(lines, style, context)
  const textH = lines.length * textLineHeight(style)
  // Only a quarter turn swaps the sides: 80 by 14 takes 14 by 80.
  const isTurned = Math.abs(title.rotation) === 90
  return { lines, textW, textH, w: isTurned ? textH : textW, h: isTurned ? textW : textH }
}

export function widestLine(
  lines: readonly string[],
  style: ChartTextStyle | undefined,
  context: RendererContext
): number {
  return lines.reduce((most, line) => Math.max(most, measureChartText(style, line, context)), 0)
}

export function renderAxisTitle(
  title: ChartAxisTitle,
  { lines, textW, textH }: TitleBox,
  cx: number,
  cy: number,
  context: RendererContext
): string {
  const style = title.style ?? DEFAULT_AXIS_TITLE_STYLE
  const area = title.area
    ? renderAreaStyleRect(title.area, cx - textW / 2 - 4, cy - textH / 2 - 2, textW + 8, textH + 4)
    : ""
  const baseline = cy - textH / 2 + (textLineHeight(style) + 0.7 * textSize(style)) / 2
  const attrs = `text-anchor="middle" ${textAttrs(style, context)}`
  const content = area + renderTextLines(lines, cx, baseline, style, attrs, context)
  // Background and text turn together around the centre, so the title stays in the middle of its
  // reserved box.
  if (title.rotation === 0) return content
  const turn = `rotate(${round(title.rotation)}, ${round(cx)}, ${round(cy)})`
  return `<g transform="${turn}">${content}</g>`
}
