/*
 * Works out where each piece of text stands in pixels, without drawing anything. A line is split
 * at its tabs, each stretch is cut where its direction changes, and the pieces are measured in
 * reading order. A pen then walks them in visual order to find their left edges, while the result
 * keeps the reading order. Widths and the start of the pen follow the same arithmetic as
 * `renderStretch` in renderLine.ts, and the two have to change together, or boxes drift away from
 * their letters.
 */
import { PX_PER_PT } from "../../fonts/measuring/DefaultTextMeasurer.ts"
import type { RendererContext } from "../../fonts/RendererContext.ts"
import { emuToPixels } from "../../markup/emuToPixels.ts"
import type { RendererRunProperties } from "../../model/RendererText.ts"
import { bidiLevels } from "../bidi/bidiLevels.ts"
import { cutAtLevels } from "../bidi/cutAtLevels.ts"
import { orderVisually } from "../bidi/orderVisually.ts"
import { runDirections } from "../bidi/runDirections.ts"
import type { AnchoredTextLayout, LaidOutLine } from "../body/TextLayout.ts"
import { SCRIPT_SCALE } from "../faces/capsParts.ts"
import { countCharacters } from "../faces/measureText.ts"
import { countSpaces } from "../lines/countSpaces.ts"
import { measureLineWidth } from "../lines/measureLineWidth.ts"
import type { Segment } from "../lines/segments.ts"
import { splitAtTabs, type Stretch } from "./splitAtTabs.ts"

/** What letters reach beyond their box, as a share of their size. */
const GLYPH_OVERHANG = 0.25

/** In pixels. */
export interface RunBox {
  readonly x: number
  /** Of its top. */
  readonly y: number
  readonly width: number
  readonly height: number
  /** Beyond the box, for what letters reach. */
  readonly padding: number
}

/**
 * `segment` is a copy cut down to the piece, with its `sourceStart` moved along, while `line` is
 * the very line that was passed in.
 */
export interface PlacedRun {
  readonly line: LaidOutLine
  readonly segment: Segment
  readonly box: RunBox
  readonly isRightToLeft: boolean
}

type RunLayout = Pick<AnchoredTextLayout, "defaultFontSize" | "fontScale">

/** Where each piece of the lines stands. A run of two directions has a piece for each stretch of one. */
export function layoutRuns(
  layout: RunLayout,
  context: RendererContext,
  lines: readonly LaidOutLine[]
): readonly PlacedRun[] {
  return lines.flatMap((line) =>
    splitAtTabs(line.segments).flatMap((stretch) => placeStretch(stretch, line, layout, context))
  )
}

function placeStretch(
  { start, segments, isLast }: Stretch,
  line: LaidOutLine,
  { defaultFontSize, fontScale }: RunLayout,
  context: RendererContext
): readonly PlacedRun[] {
  const { paragraph, bounds, lineStartX, baseline, wordSpacing, letterSpacing } = line
  const { rightToLeft } = paragraph.properties
  const pieces = cutByDirection(segments, rightToLeft).map(({ segment, level }) => {
    const { text } = segment
    const added = wordSpacing * countSpaces(text) + letterSpacing * countCharacters(text)
    const width = measureLineWidth([segment], defaultFontSize, fontScale, context)
    // Only the last stretch takes what justification adds, and pieces before a tab keep their
    // natural width.
    return { segment, level, width: isLast ? width + added : width }
  })
  const width = pieces.reduce((sum, piece) => sum + piece.width, 0)
  // `start` counts from the side where reading begins. From right to left it comes off the right
  // edge, and so does the width, since the pen itself moves rightwards: with a line at 10, 200
  // wide, a start of 50 and a width of 60, the pen begins at 100 and ends at 160.
  let pen = rightToLeft ? lineStartX + bounds.width - start - width : lineStartX + start
  // Keyed by the piece objects themselves, so `orderVisually` has to hand back the same objects
  // and not copies.
  const lefts = new Map<object, number>()
  for (const piece of orderVisually(pieces)) {
    lefts.set(piece, pen)
    pen += piece.width
  }
  return pieces.map((piece) => {
    const { segment, level } = piece
    const { properties } = segment
    const fontSizePx = (properties.fontSize ?? defaultFontSize) * fontScale * PX_PER_PT
    const box = runBox(lefts.get(piece)!, piece.width, baseline, fontSizePx, properties)
    return { line, segment, box, isRightToLeft: level % 2 === 1 }
  })
}

function cutByDirection(segments: readonly Segment[], isRightToLeft: boolean) {
  const text = segments.map((segment) => segment.text).join("")
  // Levels are found over the joined text, because blanks and signs take their direction from
  // neighbours that may sit in another segment. `at` is where the current segment begins in that
  // text.
  const levels = bidiLevels(text, isRightToLeft, runDirections(segments, isRightToLeft))
  let at = 0
  return segments.flatMap((segment) => {
    const { text, sourceStart } = segment
    const stretches = cutAtLevels(levels, at, text.length)
    at += text.length
    return stretches.map(({ level, start, end }) => ({
      level,
      segment: { ...segment, text: text.slice(start, end), sourceStart: sourceStart + start }
    }))
  })
}

export function runBox(
  x: number,
  width: number,
  lineBaseline: number,
  fontSizePx: number,
  { baseline, outline }: Pick<RendererRunProperties, "baseline" | "outline">
): RunBox {
  // `baseline` is a percentage of the full font size, and y grows downwards: 30 at 20 px lifts a
  // baseline of 100 to 94. The height of the box follows the drawn size instead, with 0.9 of it
  // above the baseline and 0.3 below.
  const ownBaseline = lineBaseline - (fontSizePx * baseline) / 100
  const drawnSize = baseline === 0 ? fontSizePx : fontSizePx * SCRIPT_SCALE
  // Half of a stroke lies outside the edge of a letter, and an outline without a fill adds
  // nothing.
  const stroke = outline?.fill ? emuToPixels(outline.width) / 2 : 0
  return {
    x,
    y: ownBaseline - 0.9 * drawnSize,
    width,
    height: 1.2 * drawnSize,
    padding: drawnSize * GLYPH_OVERHANG + stroke
  }
}
