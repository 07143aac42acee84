/*
 * Turns one laid out line into SVG text. The line is split at its tabs, each stretch is grouped by
 * face and direction, and each piece is measured and given its attributes before a pen places the
 * groups from left to right. Strokes and effects push what they need into one list of definitions,
 * which is returned beside the content. Where texts are marked, blanks stand in for tabs, trailing
 * spaces and empty lines, and the text elements carry the number of their line.
 */
import { escapeXml } from "../../../../metafile/index.ts"
import { PX_PER_PT } from "../../fonts/measuring/DefaultTextMeasurer.ts"
import type { RendererContext } from "../../fonts/RendererContext.ts"
import {
  PRESENTATION_FILLER_ATTRIBUTE,
  PRESENTATION_LINE_ATTRIBUTE
} from "../../markup/editorAttributes.ts"
import { writeMatrix } from "../../markup/matrix.ts"
import type { RenderResult } from "../../markup/RenderResult.ts"
import { round } from "../../markup/round.ts"
import type { RendererBodyProperties, RendererRunProperties } from "../../model/RendererText.ts"
import { renderEffectGroup } from "../../paint/effects/renderEffectGroup.ts"
import { renderEffects } from "../../paint/effects/renderEffects.ts"
import { orderVisually } from "../bidi/orderVisually.ts"
import type { AnchoredTextLayout, LaidOutLine } from "../body/TextLayout.ts"
import {
  canBeSpaced,
  countCharacters,
  facePartWidth,
  letterSpacingWidth
} from "../faces/measureText.ts"
import { faceParts } from "../faces/runFaces.ts"
import { countSpaces } from "../lines/countSpaces.ts"
import type { Segment } from "../lines/segments.ts"
import { groupByFace, type RunPart } from "./groupByFace.ts"
import { renderTextDecorations } from "./renderTextDecorations.ts"
import { renderUprightText, UPRIGHT_DIRECTIONS } from "./renderUprightText.ts"
import { type Spacing, writeFace, writeRun } from "./runAttributes.ts"
import { splitAtTabs, type Stretch } from "./splitAtTabs.ts"
import { originOf, type TextOrigin, writeOrigin } from "./textOrigin.ts"

/** Sets the text behind it from right to left, up to its end. Both renderers know it, unlike `direction`. */
const RIGHT_TO_LEFT = "\u202b"
/** The mark before it keeps blanks at the end of the text from jumping to its other side. */
const END_OF_DIRECTION = "\u200f\u202c"

/** Each stretch has texts of its own, so that no piece of it moves where another font is a little wider. */
export function renderLine(
  line: LaidOutLine,
  /** In its paragraph. */
  number: number,
  body: RendererBodyProperties,
  layout: AnchoredTextLayout,
  context: RendererContext
): RenderResult {
  const definitions: string[] = []
  const hasUpright = UPRIGHT_DIRECTIONS.has(body.vert)
  const content = splitAtTabs(line.segments).map((stretch) => {
    const text = renderStretch(stretch, line, layout, context, definitions, hasUpright)
    return withEffects(text, stretch, layout, definitions)
  })
  const unseen = context.marksTexts ? renderUnseen(line, layout, context) : ""
  const drawn = content.join("") + unseen
  // The lines of tabs come first and so lie beneath the letters. They stay outside the marking,
  // which concerns text elements alone.
  return {
    content: renderTabs(line, layout) + (context.marksTexts ? markLine(drawn, number) : drawn),
    definitions
  }
}

function renderStretch(
  { start, segments, isLast }: Stretch,
  line: LaidOutLine,
  layout: AnchoredTextLayout,
  context: RendererContext,
  definitions: string[],
  hasUpright: boolean
): string {
  const { lineStartX, bounds, baseline, paragraph } = line
  const { rightToLeft } = paragraph.properties
  // The line itself serves as the spacing, as it has both fields. Stretches before a tab are not
  // justified, or they would run past the place where the tab begins.
  const spacing = isLast ? line : { wordSpacing: 0, letterSpacing: 0 }
  const groups = groupByFace(segments, rightToLeft, context).map(({ level, parts }) => {
    const pieces = parts.map((part) =>
      measurePiece(part, line, spacing, layout, context, definitions)
    )
    return { level, pieces, width: pieces.reduce((sum, { width }) => sum + width, 0) }
  })
  const width = groups.reduce((sum, group) => sum + group.width, 0)
  // The same start as in `placeStretch` of layoutRuns.ts, so that highlights lie behind their
  // letters.
  let pen = rightToLeft ? lineStartX + bounds.width - start - width : lineStartX + start
  const texts: string[] = []
  for (const group of orderVisually(groups)) {
    // In a paragraph that runs from right to left, the letters stay on their side even where the
    // body asks for upright ones.
    const isUpright = hasUpright && !rightToLeft
    texts.push(isUpright ? drawUpright(group, pen, baseline) : drawGroup(group, pen, baseline))
    // The first piece speaks for its whole group, so no group may be empty.
    const { emojiRun } = group.pieces[0]!
    if (emojiRun?.underline || emojiRun?.strikethrough) {
      // The blank covers the same span as the emoji, so it is drawn before the pen moves on.
      const blank = measureBlank(emojiRun, line, group.width, layout, context, definitions)
      texts.push(drawGroup({ level: 0, pieces: [blank], width: group.width }, pen, baseline))
    }
    pen += group.width
  }
  return texts.join("")
}

/** What one face draws in one go. */
interface DrawnGroup {
  /** Odd ones run from right to left. */
  readonly level: number
  readonly pieces: readonly DrawnPiece[]
  /** In pixels, like all that follow. */
  readonly width: number
}

interface DrawnPiece {
  readonly text: string
  readonly attributes: string
  /** Says where it comes from. */
  readonly origin: TextOrigin | null
  readonly width: number
  /** How much wider joined letters would be drawn. */
  readonly surplus: number
  /**
   * In pixels, with the scale of the part included, so small capitals or raised letters count at
   * the size they are drawn.
   */
  readonly size: number
  /** No one knows which font the viewer has in place of one that we lack, but where its text is to end. */
  readonly isLoose: boolean
  /** Set for an emoji: it is no letter that could carry the lines of its run. */
  readonly emojiRun: RendererRunProperties | undefined
}

const WITHOUT_LINES = { underline: false, strikethrough: false }
const NO_BREAK_SPACE = "\u00a0"

/** Has the lines under and through an emoji, so that they go on as in the letters beside it. */
function measureBlank(
  properties: RendererRunProperties,
  line: LaidOutLine,
  width: number,
  layout: AnchoredTextLayout,
  context: RendererContext,
  definitions: string[]
): DrawnPiece {
  const part = faceParts(NO_BREAK_SPACE, properties, context)[0]!
  const measure = (wordSpacing: number) =>
    measurePiece(
      { part, segment: { text: NO_BREAK_SPACE, properties, runIndex: -1, sourceStart: 0 } },
      line,
      { wordSpacing, letterSpacing: 0 },
      layout,
      context,
      definitions
    )
  // The first measuring finds the natural width of the blank, the second puts the rest into word
  // spacing: under a group of 30 px, a blank of 5 px gets 25 px more, and its underline spans the
  // emoji.
  return measure(width - measure(0).width)
}

function measurePiece(
  { part, segment }: RunPart,
  { paragraph }: LaidOutLine,
  spacing: Spacing,
  layout: AnchoredTextLayout,
  context: RendererContext,
  definitions: string[]
): DrawnPiece {
  const { text } = part
  const { properties } = segment
  // In points. The scale of the part is left out, because `writeFace` and `size` each apply it
  // themselves.
  const fontSize = (properties.fontSize ?? layout.defaultFontSize) * layout.fontScale
  const ownSpacing = letterSpacingWidth(text, properties, fontSize)
  const drawn = part.isEmoji ? { ...properties, ...WITHOUT_LINES } : properties
  // The width counts the run's own letter spacing even for joined letters, although `writeRun`
  // does not write it for them. What that leaves over is the surplus: letters 100 px wide with a
  // spacing of -10 px in all have a width of 90 and a surplus of 10.
  return {
    text,
    origin: context.marksTexts ? originOf(paragraph, segment, part.offset) : null,
    attributes:
      writeFace(part, properties, fontSize, context) +
      writeRun(text, drawn, fontSize, spacing, layout, definitions),
    width:
      facePartWidth(part, properties, fontSize, context.textMeasurer, context) +
      ownSpacing +
      spacing.wordSpacing * countSpaces(text) +
      spacing.letterSpacing * countCharacters(text),
    surplus: canBeSpaced(text) ? 0 : -ownSpacing,
    size: fontSize * part.scale * PX_PER_PT,
    isLoose: part.font === null,
    emojiRun: part.isEmoji && properties
  }
}

function drawGroup({ level, pieces, width }: DrawnGroup, pen: number, baseline: number): string {
  // A group led by an emoji is drawn from left to right at its pen, even at an odd level.
  const isRightToLeft = level % 2 === 1 && !pieces[0]?.emojiRun
  let x = pen
  const spans = pieces.map(({ text, attributes, origin, width, isLoose }) => {
    // A fixed start and length make a substitute font end where the next piece begins. From right
    // to left this is left out, since an x on a span starts a new anchored chunk and would break
    // the common anchor at the end.
    const place = isLoose && !isRightToLeft ? ` x="${round(x)}" textLength="${round(width)}"` : ""
    x += width
    return `<tspan ${attributes}${writeOrigin(origin)}${place}>${escapeXml(text)}</tspan>`
  })
  // From right to left the text hangs from its right edge: a pen at 100 and a width of 60 anchor
  // it at 160.
  const anchor = round(isRightToLeft ? pen + width : pen)
  const place = `x="${anchor}" y="${round(baseline)}"${squeezeTowards(anchor, pieces, width)}`
  if (!isRightToLeft) return wrapText(spans.join(""), place)
  // The direction marks have spans of their own, so that the spans with an origin hold nothing but
  // the text of their piece.
  return wrapText(
    `<tspan>${RIGHT_TO_LEFT}</tspan>${spans.join("")}<tspan>${END_OF_DIRECTION}</tspan>`,
    `${place} text-anchor="end"`
  )
}

const MOST_SQUEEZED = 0.5

/** No renderer moves joined letters closer, so they become narrower. */
function squeezeTowards(x: number, pieces: readonly DrawnPiece[], width: number): string {
  const surplus = pieces.reduce((sum, piece) => sum + piece.surplus, 0)
  if (surplus === 0) return ""
  // A width of 90 with a surplus of 10 gives 0.9. Below one half the letters would be unreadable,
  // so there they may overrun their width. A negative surplus gives a share above 1 and widens
  // them.
  const share = Math.max(MOST_SQUEEZED, width / (width + surplus))
  // The shift keeps the anchor where it is: with a share of 0.9 and x at 100 it is 10, and 90 + 10
  // is 100 again.
  return ` transform="${writeMatrix([share, 0, 0, 1, x * (1 - share), 0])}"`
}

function drawUpright({ pieces }: DrawnGroup, start: number, baseline: number): string {
  let pen = start
  const spans = pieces.map(({ text, attributes, origin, width, size }) => {
    // One piece may be cut into several spans, and each needs the origin of its own first
    // character.
    const attributesAt = (offset: number) => attributes + writeOrigin(origin, offset)
    const drawn = renderUprightText(text, attributesAt, { pen, width, baseline, size })
    pen += width
    return drawn
  })
  return wrapText(spans.join(""), `x="${round(start)}" y="${round(baseline)}"`)
}

function wrapText(spans: string, place: string): string {
  return `<text xml:space="preserve" ${place}>${spans}</text>`
}

/** What nobody sees, but carets stand beside: tabs, blanks at the line's end, and an empty line itself. */
function renderUnseen(line: LaidOutLine, layout: AnchoredTextLayout, context: RendererContext) {
  const { segments, trailing, paragraph, lineStartX, bounds, baseline } = line
  const { rightToLeft } = paragraph.properties
  // `x` is the side where reading begins, so from right to left the blank extends leftwards from
  // it. Underlines are taken off because `renderTabs` draws those of tabs over their full width.
  const draw = (seen: Segment, x: number, text = NO_BREAK_SPACE) => {
    const segment = { ...seen, properties: { ...seen.properties, ...WITHOUT_LINES } }
    const part = faceParts(text, segment.properties, context)[0]!
    const piece = measurePiece({ part, segment }, line, NO_SPACING, layout, context, [])
    const start = rightToLeft ? x - piece.width : x
    const level = rightToLeft ? 1 : 0
    return {
      drawn: drawGroup({ level, pieces: [piece], width: piece.width }, start, baseline),
      piece
    }
  }
  const tabs = segments.flatMap((segment) => {
    if (!segment.tab) return []
    // `tab.end` counts from the side where reading begins: an end of 80 and a width of 30 put the
    // blank at 50.
    const start = segment.tab.end - segment.tab.width
    const x = rightToLeft ? lineStartX + bounds.width - start : lineStartX + start
    return draw(segment, x).drawn
  })
  // Trailing blanks are no part of the bounds, so they go on from the far edge, which is the left
  // one in a paragraph from right to left.
  let pen = rightToLeft ? bounds.x : bounds.x + bounds.width
  const blanks = trailing.map((segment) => {
    // One blank replaces one blank, so the length of the text and the offsets into it stay the
    // same.
    const { drawn, piece } = draw(segment, pen, segment.text.replaceAll(/\s/g, NO_BREAK_SPACE))
    pen += rightToLeft ? -piece.width : piece.width
    return drawn
  })
  if (segments.length > 0 || trailing.length > 0) return [...tabs, ...blanks].join("")
  // An empty line has no letters to take a size from, so the end of the paragraph decides, then
  // its last run, then plain text in the default size.
  const properties =
    paragraph.endParaRunProperties ?? paragraph.runs.at(-1)?.properties ?? PLAIN_PROPERTIES
  const filler = draw({ text: "", properties, runIndex: -1, sourceStart: 0 }, pen).drawn
  // Only the first match is replaced. The spans of the direction marks have no attributes and thus
  // no space after their name, so the match is the blank itself.
  return filler.replace("<tspan ", `<tspan ${PRESENTATION_FILLER_ATTRIBUTE}="" `)
}

const NO_SPACING: Spacing = { wordSpacing: 0, letterSpacing: 0 }
const PLAIN_PROPERTIES: RendererRunProperties = {
  bold: false,
  italic: false,
  underline: false,
  strikethrough: false,
  baseline: 0
}

/**
 * Works on finished markup. Text of the document cannot match, because its angle brackets were
 * escaped before.
 */
const markLine = (drawn: string, number: number): string =>
  drawn.replaceAll("<text ", `<text ${PRESENTATION_LINE_ATTRIBUTE}="${number}" `)

/** Forms have underlined tabs for what is to be filled in. */
function renderTabs(line: LaidOutLine, layout: AnchoredTextLayout): string {
  const { segments, lineStartX, bounds, baseline, paragraph } = line
  return segments
    .flatMap(({ tab, properties }) => {
      if (!tab) return []
      const x = paragraph.properties.rightToLeft
        ? lineStartX + bounds.width - tab.end
        : lineStartX + tab.end - tab.width
      const fontSize = (properties.fontSize ?? layout.defaultFontSize) * layout.fontScale
      return renderTextDecorations(x, baseline, tab.width, fontSize * PX_PER_PT, properties)
    })
    .join("")
}

/** Runs of one line nearly always share their effects. */
function withEffects(
  text: string,
  { segments }: Stretch,
  layout: AnchoredTextLayout,
  definitions: string[]
): string {
  // The first run with effects decides for the whole stretch, and runs without any get them too.
  const run = segments.find(({ properties }) => properties.effects)
  if (!run?.properties.effects) return text
  const effects = renderEffects(run.properties.effects, {
    offsetX: 0,
    offsetY: 0,
    extentWidth: layout.originalWidth * 9525,
    extentHeight: layout.originalHeight * 9525,
    rotation: 0,
    flipH: false,
    flipV: false
  })
  definitions.push(...effects.filterDefs)
  return renderEffectGroup("translate(0, 0)", effects, text)
}
