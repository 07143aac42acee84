/*
 * Turns the line and fill settings of a chart into SVG attributes, and the style of an area into a
 * rectangle. renderChartArea picks the defaults for the whole chart and hands over to
 * renderAreaStyleRect, which joins a fill with the stroke from chartStrokeAttr. For strokes and
 * for the chart area, undefined gives way to a default, while null means that nothing is drawn.
 */
import type { ResolvedColor } from "../../../../office-files/index.ts"
import type { ChartAreaStyle, ChartLine } from "../../../reading/charts/ChartModel.ts"
import { emuToPixels } from "../../markup/emuToPixels.ts"
import { opacityAttribute } from "../../markup/opacityAttribute.ts"
import { round } from "../../markup/round.ts"
import { dashAttribute } from "../../paint/outlines/renderOutlineAttrs.ts"

/** Its width is in pixels. */
export interface DefaultLine {
  readonly color: ResolvedColor | null
  readonly width: number
}

const THINNEST = 0.5
const WHITE: ResolvedColor = { hex: "#FFFFFF", alpha: 1 }
const BORDER: DefaultLine = { color: { hex: "#D9D9D9", alpha: 1 }, width: THINNEST }

/** With a blank before it; empty for no stroke. */
export function chartStrokeAttr(line: ChartLine | undefined, defaultLine?: DefaultLine): string {
  // Not `??`: a colour of null asks for no stroke, and must not bring the default back.
  const color = line?.color === undefined ? defaultLine?.color : line.color
  if (!color) return ""
  // A width from the file is raised to at least 0.5 pixels, so that a line of width 0 still shows.
  // A default width is used as it is.
  const width =
    line?.width === undefined
      ? (defaultLine?.width ?? 1)
      : round(Math.max(THINNEST, emuToPixels(line.width)))
  const opacity = opacityAttribute("stroke-opacity", color.alpha)
  const dash = line?.dashStyle && dashAttribute({ dashStyle: line.dashStyle }, width, false)
  return ` stroke="${color.hex}"${opacity} stroke-width="${width}"${dash ? ` ${dash}` : ""}`
}

export function fillAttr(color: ResolvedColor | null | undefined): string {
  // SVG paints a shape black when it has no fill attribute, so "none" has to be written out.
  if (!color) return 'fill="none"'
  return `fill="${color.hex}"${opacityAttribute("fill-opacity", color.alpha)}`
}

export function renderAreaStyleRect(
  style: ChartAreaStyle,
  x: number,
  y: number,
  w: number,
  h: number,
  defaultLine?: DefaultLine
): string {
  const stroke = chartStrokeAttr(style.line, defaultLine)
  if (!style.fill && stroke === "") return ""
  const place = `x="${round(x)}" y="${round(y)}" width="${round(w)}" height="${round(h)}"`
  return `<rect ${place} ${fillAttr(style.fill)}${stroke}/>`
}

export function renderChartArea(style: ChartAreaStyle | undefined, w: number, h: number): string {
  if (!style) {
    return `<rect width="${round(w)}" height="${round(h)}" fill="#FFFFFF" stroke="#D9D9D9" stroke-width="0.5"/>`
  }
  // A fill of null passes through and leaves the area transparent.
  const fill = style.fill === undefined ? WHITE : style.fill
  return renderAreaStyleRect({ ...style, fill }, 0, 0, w, h, BORDER)
}
