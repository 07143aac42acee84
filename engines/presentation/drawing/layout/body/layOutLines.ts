/*
 * Turns paragraphs into lines with their places. measureParagraphs does the work that doesn't
 * depend on the scale, so that its result can be laid out again at several scales. layOutLines
 * then has layOutParagraph wrap and align each paragraph, stacks the lines below each other in one
 * long column, and lets flowIntoColumns cut that into the real ones. Horizontal places come from
 * layOutParagraph, vertical ones from layOutLines.
 */
import type { TextSpacing } from "../../../reading/text/TextBody.ts"
import { PX_PER_PT } from "../../fonts/measuring/DefaultTextMeasurer.ts"
import type { RendererContext } from "../../fonts/RendererContext.ts"
import { emuToPixels } from "../../markup/emuToPixels.ts"
import type { RendererParagraph } from "../../model/RendererText.ts"
import { lineFontSize, measureBulletWidth } from "../bullets/measureBulletWidth.ts"
import { type AutoNumLists, resolveBulletText } from "../bullets/resolveBulletText.ts"
import { measureRunTextWidth } from "../faces/measureText.ts"
import { cutParagraph, type Piece } from "../lines/cutParagraph.ts"
import { getParagraphFontSize, raiseArabicLine, textLineMetrics } from "../lines/lineMetrics.ts"
import { measureLineWidth } from "../lines/measureLineWidth.ts"
import { paragraphGeometry } from "../lines/paragraphGeometry.ts"
import { type Measure, wrapPieces } from "../lines/wrapParagraph.ts"
import { alignLine } from "./alignLine.ts"
import { firstLineAscentFactor, flowIntoColumns, type TextColumns } from "./flowIntoColumns.ts"
import type { LaidOutBullet, LaidOutLine } from "./TextLayout.ts"

/** A paragraph cut and measured once, however often it is laid out. */
export interface MeasuredParagraph {
  readonly paragraph: RendererParagraph
  readonly pieces: readonly Piece[]
  /**
   * Null for a paragraph without a bullet, which then takes no width for one.
   */
  readonly bulletText: string | null
  readonly measure: Measure
  /** Whether the deck's own fonts have the same widths. */
  readonly isExact: boolean
}

export function measureParagraphs(
  paragraphs: readonly RendererParagraph[],
  defaultFontSize: number,
  context: RendererContext
): readonly MeasuredParagraph[] {
  // Shared by the paragraphs of one call in their order and new for the next call, so numbering
  // doesn't carry over from one measuring to another.
  const lists: AutoNumLists = new Map()
  const { textMeasurer } = context
  const measure: Measure = (text, properties) => {
    // The size is the unscaled one; wrapPieces gets the scale separately, which keeps this
    // function valid for each round of shrinking.
    const fontSize = properties.fontSize ?? defaultFontSize
    return measureRunTextWidth(textMeasurer, text, properties, fontSize, context)
  }
  return paragraphs.map((paragraph) => {
    const pieces = cutParagraph(paragraph, defaultFontSize, textMeasurer, context)
    return {
      paragraph,
      pieces,
      // An empty paragraph keeps its room, but its bullet shows only with text.
      bulletText: resolveBulletText(paragraph, lists, context),
      measure,
      isExact: pieces.every(({ isExact }) => isExact)
    }
  })
}

export interface LineSetting {
  readonly defaultFontSize: number
  /**
   * Multiplies font sizes, and through them spacing given as a share, but not spacing in points.
   */
  readonly fontScale: number
  readonly lnSpcReduction: number
  readonly shouldWrap: boolean
  /** Of one column, in pixels. */
  readonly textWidth: number
  readonly spaceFirstParagraph: boolean
  /**
   * The height counts here only with more than one column; a single column takes all lines,
   * however high.
   */
  readonly columns: TextColumns
  readonly context: RendererContext
}

export interface LaidOutLines {
  readonly lines: readonly LaidOutLine[]
  readonly totalTextHeight: number
  /** At which they were laid out. */
  readonly fontScale: number
}

/** Lines from the top left of the text on, each column over the first one. */
export function layOutLines(
  paragraphs: readonly MeasuredParagraph[],
  setting: LineSetting
): LaidOutLines {
  const { lnSpcReduction, spaceFirstParagraph } = setting
  const lines: LaidOutLine[] = []
  // y is where the next line's top will be, with the space between paragraphs; bottom stops at the
  // last line, so space after the last paragraph adds nothing to the height.
  let y = 0
  let bottom = 0
  let baselineBefore = 0
  for (const [paragraphIndex, measured] of paragraphs.entries()) {
    const { paragraph } = measured
    const { spaceBefore, spaceAfter } = paragraph.properties
    const fontSize = getParagraphFontSize(paragraph, setting.defaultFontSize) * setting.fontScale
    const space = (spacing: TextSpacing | undefined) => spacingPx(spacing, fontSize, setting)
    if (paragraphIndex > 0 || spaceFirstParagraph) y += space(spaceBefore)
    for (const line of layOutParagraph(measured, setting)) {
      // Line spacing stretches both parts of a line, the first line's too: at 200% an ascent of
      // 7.5 and a descent of 2.5 become 15 and 5, and the next line begins at 20.
      const factor = firstLineAscentFactor({ ...line, paragraph }, lnSpcReduction)
      const baseline = y + line.ascent * factor
      y = bottom = baseline + line.descent * factor
      lines.push({
        ...line,
        paragraph,
        paragraphIndex,
        baseline,
        dy: (baseline - baselineBefore).toFixed(2),
        column: 0
      })
      baselineBefore = baseline
    }
    y += space(spaceAfter)
  }
  // Has to see all lines stacked first, as it shifts each column up by where its first line stood.
  // Its own height counts the last descent without line spacing, so one column uses bottom
  // instead.
  const flown = flowIntoColumns(lines, setting.columns, lnSpcReduction)
  // Line spacing also changes what is below the last baseline.
  const totalTextHeight = setting.columns.count > 1 ? flown.totalTextHeight : bottom
  return { lines: flown.lines, totalTextHeight, fontScale: setting.fontScale }
}

/** A share is one of a line of the paragraph. What is given in points stays when text shrinks. */
function spacingPx(
  spacing: TextSpacing | undefined,
  fontSize: number,
  { context: { textMeasurer } }: LineSetting
): number {
  if (!spacing) return 0
  // Points come in hundredths: 300 is 3 points, or 4 pixels.
  if (spacing.type === "pts") return (spacing.value / 100) * PX_PER_PT
  // 100_000 is a whole line, so 50_000 gives half of one at the paragraph's scaled size.
  return (spacing.value / 100_000) * fontSize * textMeasurer.getLineHeightRatio() * PX_PER_PT
}

/**
 * What a paragraph knows of its lines without the text around it; layOutLines adds the rest.
 */
type ParagraphLine = Omit<
  LaidOutLine,
  "paragraph" | "paragraphIndex" | "baseline" | "dy" | "column"
>

/**
 * Wraps one paragraph and places its lines from side to side. bounds.y leaves here as 0 and
 * neither layOutLines nor flowIntoColumns moves it, so the baseline is what tells a line's height
 * in the text.
 */
function layOutParagraph(
  { paragraph, pieces, bulletText, measure }: MeasuredParagraph,
  setting: LineSetting
): readonly ParagraphLine[] {
  const { defaultFontSize, fontScale, textWidth, shouldWrap, context } = setting
  const { properties } = paragraph
  const bulletWidth =
    bulletText === null
      ? 0
      : measureBulletWidth(bulletText, paragraph, defaultFontSize, fontScale, context)
  // Needs the bullet's width first, since that can decide where the first line's text begins.
  const geometry = paragraphGeometry(properties, bulletWidth)
  const room = textWidth - emuToPixels(properties.marginRight ?? 0)
  // Without wrapping the room is endless here, but alignLine below still gets the real one.
  const wrapped = wrapPieces(pieces, shouldWrap ? room : Infinity, fontScale, geometry, measure)
  const emptySize = getParagraphFontSize(paragraph, defaultFontSize) * fontScale
  const lines = wrapped.map(
    ({ segments, trailing, isEnd, breakProperties }, index): ParagraphLine => {
      // An empty line that ends in a break has no text to take its height from, so the break's own
      // properties give the size.
      const isEmptyBreak = segments.length === 0 && breakProperties !== undefined
      const sized = isEmptyBreak ? [{ properties: breakProperties }] : segments
      const metrics = textLineMetrics(sized, emptySize, fontScale, context)
      const { ascent, descent } = raiseArabicLine(metrics, segments, context)
      const start = index === 0 ? geometry.firstLineStart : geometry.lineStart
      // Measures the line as a whole, not as the sum of its words, so it may come out slightly
      // wider than the room.
      const width = measureLineWidth(segments, defaultFontSize, fontScale, context)
      const placed = alignLine(segments, properties, { start, width, room, textWidth, isEnd })
      return {
        segments,
        trailing,
        ascent,
        descent,
        lineStartX: placed.x,
        wordSpacing: placed.wordSpacing,
        letterSpacing: placed.letterSpacing,
        bounds: { x: placed.x, y: 0, width: placed.width, height: ascent + descent }
      }
    }
  )
  const [first, ...others] = lines
  // No bullet for empty bullet text either, nor where the first line holds nothing, even if later
  // lines do.
  if (!bulletText || !first || first.segments.length === 0) return lines
  // It keeps its distance from text that is centred or stands at the far side.
  const distance = geometry.firstLineStart - geometry.bulletStart
  const { x, width } = first.bounds
  const bullet: LaidOutBullet = {
    text: bulletText,
    x: properties.rightToLeft ? x + width + distance - bulletWidth : x - distance,
    width: bulletWidth,
    textFontSize: lineFontSize(paragraph, defaultFontSize) * fontScale
  }
  return [{ ...first, bullet }, ...others]
}
