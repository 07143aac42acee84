import { createRendererContext, type RendererContext } from "../../fonts/RendererContext.ts"
import { emuToPixels } from "../../markup/emuToPixels.ts"
import type { RendererGeometry, RendererTransform } from "../../model/RendererSlide.ts"
import type { RendererTextBody } from "../../model/RendererText.ts"
import { hasNoTextLineRoom } from "../../shapes/textRectInsets.ts"
import { DEFAULT_FONT_SIZE } from "../lines/wrapParagraph.ts"
import { shrinkToFit } from "./estimateTextHeight.ts"
import {
  type LaidOutLines,
  layOutLines,
  type LineSetting,
  type MeasuredParagraph,
  measureParagraphs
} from "./layOutLines.ts"
import { quarterTurn, resolveTextDimensions } from "./resolveTextDimensions.ts"
import { scaleFontSizes } from "./scaleFontSizes.ts"
import type { AnchoredTextLayout, LaidOutLine, PreparedTextLayout } from "./TextLayout.ts"

/** As many as a file may ask for. */
const MOST_COLUMNS = 16

export type TextFrame = Pick<RendererTransform, "extentWidth" | "extentHeight">

/** Places a text in its frame; null when there is nothing to place. */
export function layoutTextBody(
  textBody: RendererTextBody,
  transform: TextFrame,
  context: RendererContext = createRendererContext(),
  geometry?: RendererGeometry
): AnchoredTextLayout | null {
  const prepared = prepareTextLayout(textBody, transform, context, geometry)
  const originalHeight = emuToPixels(transform.extentHeight)
  return prepared && anchorTextLayout(prepared, originalHeight, prepared.height)
}

/** Without a place in its frame's height, on which it depends only when it shrinks to fit. */
export function prepareTextLayout(
  { bodyProperties: body, paragraphs }: RendererTextBody,
  { extentWidth, extentHeight }: TextFrame,
  context: RendererContext,
  geometry?: RendererGeometry
): PreparedTextLayout | null {
  if (paragraphs.length === 0) return null
  const originalWidth = emuToPixels(extentWidth)
  const originalHeight = emuToPixels(extentHeight)
  const isTurned = quarterTurn(body.vert) !== "none"
  const dimensions = resolveTextDimensions(body, originalWidth, originalHeight, geometry)
  const { width, height, marginLeftPx, marginRightPx, marginTopPx, marginBottomPx } = dimensions
  const count = Math.min(Math.max(1, Math.floor(body.numCol)), MOST_COLUMNS)
  const gap = emuToPixels(body.spcCol)
  const textWidth = (width - marginLeftPx - marginRightPx - (count - 1) * gap) / count
  const setting = {
    defaultFontSize: DEFAULT_FONT_SIZE,
    // The file's own scale is in the sizes already.
    fontScale: 1,
    lnSpcReduction: body.lnSpcReduction,
    shouldWrap:
      body.wrap !== "none" && !hasNoTextLineRoom(geometry, isTurned, originalWidth, originalHeight),
    textWidth,
    spaceFirstParagraph: body.spaceFirstLastParagraph,
    columns: { count, height: height - marginTopPx - marginBottomPx },
    context
  }
  const scaled = scaleFontSizes(paragraphs, body.fontScale)
  const measured = measureParagraphs(scaled, setting.defaultFontSize, context)
  const shrinks = body.autoFit === "normAutofit"
  const { lines, totalTextHeight, fontScale } = shrinks
    ? layOutToFit(measured, setting)
    : layOutLines(measured, setting)
  const start = marginLeftPx + (body.anchorCenter && count === 1 ? spareLeft(lines, textWidth) : 0)
  const columnX = (column: number) =>
    start + (body.rtlCol ? count - 1 - column : column) * (textWidth + gap)
  return {
    ...dimensions,
    anchor: body.anchor,
    originalWidth,
    defaultFontSize: setting.defaultFontSize,
    fontScale,
    totalTextHeight,
    lines: lines.map((line) => moveLine(line, columnX(line.column), 0))
  }
}

/** How far all lines together stand from the middle of their room. */
function spareLeft(lines: readonly LaidOutLine[], textWidth: number): number {
  let left = Infinity
  let right = -Infinity
  for (const { bounds, bullet, segments } of lines) {
    if (segments.length === 0) continue
    left = Math.min(left, bounds.x, bullet?.x ?? Infinity)
    right = Math.max(right, bounds.x + bounds.width, bullet ? bullet.x + bullet.width : -Infinity)
  }
  return left < right ? (textWidth - left - right) / 2 : 0
}

/** What a look-alike font may need more than the room there is, before its text is made smaller. */
const MOST_OVERFLOW = 1.1

/**
 * PowerPoint writes the scale of shrunken text into the file and draws what overflows at that scale. So text
 * shrinks further only where we lack its font, and its room with it.
 */
function layOutToFit(paragraphs: readonly MeasuredParagraph[], setting: LineSetting): LaidOutLines {
  const laidOut = layOutLines(paragraphs, setting)
  const isExact = paragraphs.every((paragraph) => paragraph.isExact)
  const fits = laidOut.totalTextHeight <= setting.columns.height * MOST_OVERFLOW
  if (isExact || fits) return laidOut
  const fontScale = shrinkToFit(paragraphs, setting)
  return layOutLines(paragraphs, { ...setting, fontScale })
}

/** Moves the lines of a text to the top, the middle or the bottom of its frame. */
export function anchorTextLayout(
  { anchor, ...prepared }: PreparedTextLayout,
  originalHeight: number,
  height: number
): AnchoredTextLayout {
  const { marginTopPx, marginBottomPx, totalTextHeight } = prepared
  const spare = height - marginBottomPx - totalTextHeight
  const offset = {
    t: marginTopPx,
    ctr: (spare + marginTopPx) / 2,
    b: Math.max(marginTopPx, spare)
  }[anchor]
  const lines = prepared.lines.map((line) => moveLine(line, 0, offset))
  return { ...prepared, originalHeight, height, lines }
}

function moveLine(line: LaidOutLine, dx: number, dy: number): LaidOutLine {
  const { bounds, bullet, ascent } = line
  const baseline = line.baseline + dy
  return {
    ...line,
    baseline,
    lineStartX: line.lineStartX + dx,
    bounds: { ...bounds, x: bounds.x + dx, y: baseline - ascent },
    ...(bullet && { bullet: { ...bullet, x: bullet.x + dx } })
  }
}
