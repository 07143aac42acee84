/*
 * Turns the text styles of charts into SVG attributes, widths and text content. A style first
 * becomes a run of the kind that the text layout uses, so charts share its choice of fonts and its
 * measuring. Measuring and writing pass a text through the same cutting and capitals, so that a
 * measured width belongs to what is drawn, and shortening searches with that same measure. Sizes
 * go to the layout in points and into the SVG in pixels.
 */
import { escapeXml } from "../../../../metafile/index.ts"
import type { ChartTextStyle } from "../../../reading/charts/ChartModel.ts"
import { splitCharacters } from "../../fonts/emoji.ts"
import { PX_PER_PT } from "../../fonts/measuring/DefaultTextMeasurer.ts"
import type { RendererContext } from "../../fonts/RendererContext.ts"
import { writeFace } from "../../layout/drawing/runAttributes.ts"
import { buildFontFamilyValue } from "../../layout/faces/buildFontFamilyValue.ts"
import { facePartWidth, measureRunTextWidth } from "../../layout/faces/measureText.ts"
import { type FacePart, faceParts } from "../../layout/faces/runFaces.ts"
import { round } from "../../markup/round.ts"
import type { RendererRunProperties } from "../../model/RendererText.ts"
import { fillAttr } from "../frame/chartStrokes.ts"

type Style = ChartTextStyle | undefined

/** In points. */
const DEFAULT_SIZE = 10
/**
 * In points; a style that asks for more gets this.
 */
const LARGEST_SIZE = 4000
const LINE_HEIGHT = 1.2
/** No chart shows more of one text, but each of its labels may have the same long one. */
export const LONGEST_TEXT = 500
/**
 * In characters; a longer family name counts as none.
 */
const LONGEST_FAMILY = 100

/** In pixels. */
export function textSize(style: Style): number {
  return pointSize(style) * PX_PER_PT
}

const pointSize = (style: Style): number => Math.min(style?.size ?? DEFAULT_SIZE, LARGEST_SIZE)

export function textLineHeight(style: Style): number {
  return textSize(style) * LINE_HEIGHT
}

/** Colours and the like of one element's texts. */
export function textAttrs(
  style: Style,
  context: RendererContext,
  fallbackFill: string = "#595959"
): string {
  // Taken from the run, not the style, so that a family name that is too long is left out here as
  // well.
  const family = buildFontFamilyValue([runOf(style).fontFamily], context)
  return [
    `font-size="${round(textSize(style))}"`,
    style?.bold && 'font-weight="bold"',
    style?.italic && 'font-style="italic"',
    family && `font-family="${family}"`,
    style ? fillAttr(style.color) : `fill="${fallbackFill}"`
  ]
    .filter(Boolean)
    .join(" ")
}

export function measureChartText(style: Style, text: string, context: RendererContext): number {
  const run = runOf(style)
  const shown = shownText(text, style)
  return measureRunTextWidth(context.textMeasurer, shown, run, pointSize(style), context)
}

export interface TextPlace {
  readonly x: number
  readonly y: number
  /** What of the text stands at `x`: its "start", "middle" or "end". */
  readonly anchor: string
}

/** The content of a text element at that place. What another font has to draw names that. */
export function chartText(
  text: string,
  place: TextPlace,
  context: RendererContext,
  style: Style
): string {
  const run = runOf(style)
  const parts = faceParts(shownText(text, style), run, context)
  // One emoji is enough to have the parts placed one by one, those without emoji included.
  if (parts.some(({ isEmoji }) => isEmoji)) return placeParts(parts, place, context, style)
  return parts
    .map((part) => {
      const face = writeFace(part, run, pointSize(style), context)
      // A part in the run's own family and weight, at full scale, needs no tspan of its own. For a
      // run without a family that is never so.
      const isPlain =
        part.family !== undefined &&
        part.family === run.fontFamily &&
        part.scale === 1 &&
        part.isBold === run.bold
      return isPlain ? escapeXml(part.text) : `<tspan ${face}>${escapeXml(part.text)}</tspan>`
    })
    .join("")
}

/** Some renderers need a picture of an emoji, and that its place. */
function placeParts(
  parts: readonly FacePart[],
  { x, y, anchor }: TextPlace,
  context: RendererContext,
  style: Style
): string {
  const run = runOf(style)
  const size = pointSize(style)
  const measured = parts.map((part) => ({
    part,
    width: facePartWidth(part, run, size, context.textMeasurer, context)
  }))
  // The anchor applies to the parts together, so their whole width must be known before the first
  // can be placed.
  const width = measured.reduce((sum, { width }) => sum + width, 0)
  let pen = leftOf(x, width, anchor)
  return measured
    .map(({ part, width }) => {
      // The pen already accounts for the anchor, so the one of the element around must not shift
      // the part again.
      const place = `x="${round(pen)}" y="${round(y)}" text-anchor="start"`
      pen += width
      return `<tspan ${place} ${writeFace(part, run, size, context)}>${escapeXml(part.text)}</tspan>`
    })
    .join("")
}

/**
 * With x = 100 and a width of 40, the left edge is 60 for "end", 80 for "middle" and 100 for
 * anything else.
 */
export function leftOf(x: number, width: number, anchor: string): number {
  return x - width * (anchor === "end" ? 1 : anchor === "middle" ? 0.5 : 0)
}

/** Nothing when not even the dots fit. */
export function ellipsize(
  style: Style,
  text: string,
  maxWidth: number,
  context: RendererContext
): string {
  const fits = (text: string) => measureChartText(style, text, context) <= maxWidth
  // A text over the limit goes through the search even if its cut form fits, so that the result
  // carries its dots.
  if (text.length <= LONGEST_TEXT && fits(text)) return text
  const characters = splitCharacters(text.slice(0, LONGEST_TEXT))
  // Binary search: kept characters fit with the dots, or kept is 0, while tooMany do not fit or
  // exceed what there is. With 10 characters of which 6 fit, it tries 5, 8, 6 and 7, and ends with
  // 6 kept.
  let kept = 0
  let tooMany = characters.length + 1
  const shortened = (count: number) => `${characters.slice(0, count).join("").trimEnd()}…`
  while (tooMany - kept > 1) {
    const middle = (kept + tooMany) >> 1
    if (fits(shortened(middle))) kept = middle
    else tooMany = middle
  }
  // Where not even one character fits together with the dots, the result is empty.
  return kept > 0 ? shortened(kept) : ""
}

function shownText(text: string, style: Style): string {
  // A text shortened to 500 characters and its dots comes out the same: it is cut back to 500 and
  // gets the dots again.
  const shown = text.length > LONGEST_TEXT ? `${text.slice(0, LONGEST_TEXT)}…` : text
  // Capitals come after the cut because they can lengthen a text: "ß" becomes "SS".
  return style?.caps ? shown.toUpperCase() : shown
}

/**
 * One run for each style object, kept as long as the style lives. A style changed after its first
 * use would still get the old run.
 */
const runs = new WeakMap<ChartTextStyle, RendererRunProperties>()
const PLAIN_RUN: RendererRunProperties = {
  bold: false,
  italic: false,
  underline: false,
  strikethrough: false,
  baseline: 0
}

/** A chart's text as one of a shape, which the text layout knows. */
function runOf(style: Style): RendererRunProperties {
  if (!style) return PLAIN_RUN
  let run = runs.get(style)
  if (!run) {
    const { bold, italic = false, fontFamily = "" } = style
    const hasFamily = fontFamily !== "" && fontFamily.length <= LONGEST_FAMILY
    run = { ...PLAIN_RUN, bold, italic, ...(hasFamily && { fontFamily }) }
    runs.set(style, run)
  }
  return run
}
