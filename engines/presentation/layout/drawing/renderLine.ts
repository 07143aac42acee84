/*
 * Draws one laid-out line as SVG. The line is cut at its tabs into stretches, each a `<text>` with
 * a fixed start; within it every run is cut into face parts, and each part becomes a piece with
 * its own attributes. A pen adds up the drawn widths to tell where the next piece stands. One
 * `definitions` array is handed down and filled on the way, so it is complete only after all
 * stretches are drawn. The fonts used are reported to the context's collector as a side effect.
 */
import { escapeXml } from "../../../metafile/index.ts"
import { PX_PER_PT } from "../../fonts/measuring/DefaultTextMeasurer.ts"
import { faceFamily } from "../../fonts/names/fontFamilies.ts"
import type { RendererContext } from "../../fonts/RendererContext.ts"
import type { RendererBodyProperties, RendererRunProperties } from "../../renderer/RendererText.ts"
import { renderEffectGroup } from "../../svg/effects/renderEffectGroup.ts"
import { renderEffects } from "../../svg/effects/renderEffects.ts"
import { opacityAttribute } from "../../svg/opacityAttribute.ts"
import { renderOutlineAttrs } from "../../svg/outlines/renderOutlineAttrs.ts"
import type { RenderResult } from "../../svg/RenderResult.ts"
import { round } from "../../svg/round.ts"
import type { AnchoredTextLayout, LaidOutLine } from "../body/TextLayout.ts"
import { buildFontFamilyValue } from "../faces/buildFontFamilyValue.ts"
import {
  countCharacters,
  facePartWidth,
  letterSpacing,
  letterSpacingWidth
} from "../faces/measureText.ts"
import { type FacePart, faceParts } from "../faces/runFaces.ts"
import { countSpaces } from "../lines/countSpaces.ts"
import type { Segment } from "../lines/segments.ts"
import { renderTextDecorations } from "./renderTextDecorations.ts"
import { renderUprightText, UPRIGHT_DIRECTIONS } from "./renderUprightText.ts"

/** Sets the text behind it from right to left, up to its end. Both renderers know it, unlike `direction`. */
const RIGHT_TO_LEFT = "\u202b"
const END_OF_DIRECTION = "\u202c"

/** Browsers leave a gap around each "g", and most of an Arabic word is without a line. */
const THROUGH_LETTERS = 'style="text-decoration-skip-ink: none"'

/** What stands between two tabs. */
interface Stretch {
  /** From where the line begins. */
  readonly start: number
  readonly segments: readonly Segment[]
  /** Only the last stretch is justified. */
  readonly isLast: boolean
}

/** What justified text adds. */
type Spacing = Pick<LaidOutLine, "wordSpacing" | "letterSpacing">

/** Each stretch is a text of its own, so that no piece of it moves where another font is a little wider. */
export function renderLine(
  line: LaidOutLine,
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
  // The lines of tabs come first, so the letters are painted over them.
  return { content: renderTabs(line, layout) + content.join(""), definitions }
}

/**
 * A text, a tab that ends at 96 and another text give stretches at 0 and 96. Tabs next to each
 * other leave no empty stretch between them. Where the line ends with a tab, no stretch is the
 * last, so nothing is justified, just as in `layoutRuns`.
 */
function splitAtTabs(segments: readonly Segment[]): readonly Stretch[] {
  const stretches: Stretch[] = []
  let start = 0
  let first = 0
  for (const [index, { tab }] of segments.entries()) {
    if (!tab) continue
    if (index > first) {
      stretches.push({ start, segments: segments.slice(first, index), isLast: false })
    }
    start = tab.end
    first = index + 1
  }
  if (first < segments.length) {
    stretches.push({ start, segments: segments.slice(first), isLast: true })
  }
  return stretches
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
  const isRightToLeft = paragraph.properties.rightToLeft
  // From right to left this is the stretch's right edge, which `text-anchor="end"` below relies
  // on.
  const x = isRightToLeft ? lineStartX + bounds.width - start : lineStartX + start
  const spacing = isLast ? line : { wordSpacing: 0, letterSpacing: 0 }
  const pieces: string[] = []
  let pen = x
  let isLoose = false
  for (const { text, properties } of segments) {
    const fontSize = (properties.fontSize ?? layout.defaultFontSize) * layout.fontScale
    const runAttributes = writeRun(properties, fontSize, spacing, layout, definitions)
    for (const part of faceParts(text, properties, context)) {
      const attributes = writeFace(part, properties, fontSize, context) + runAttributes
      const width = drawnWidth(part, properties, fontSize, spacing, context)
      // Upright drawing is for left-to-right paragraphs only; the others keep plain pieces even in
      // an upright body.
      if (hasUpright && !isRightToLeft) {
        const size = fontSize * part.scale * PX_PER_PT
        pieces.push(renderUprightText(part.text, attributes, { pen, width, baseline, size }))
      } else {
        // The pen only moves to the right, so it gives no usable place in text that runs to the
        // left.
        const place = isRightToLeft ? "" : writePlace(part, isLoose, pen, width)
        pieces.push(`<tspan ${attributes}${place}>${escapeXml(part.text)}</tspan>`)
      }
      // A part without a parsed font may end up wider or narrower than measured, so the part
      // behind it must name its own `x`.
      isLoose = part.font === null
      pen += width
    }
  }
  const anchor = isRightToLeft ? ' text-anchor="end"' : ""
  const place = `x="${round(x)}" y="${round(baseline)}"${anchor}`
  // The direction marks need `<tspan>`s of their own, outside the pieces, so that one embedding
  // spans all of them and their order is settled across the whole stretch.
  const content = isRightToLeft
    ? `<tspan>${RIGHT_TO_LEFT}</tspan>${pieces.join("")}<tspan>${END_OF_DIRECTION}</tspan>`
    : pieces.join("")
  return `<text xml:space="preserve" ${place}>${content}</text>`
}

/** No one knows which font the viewer has in place of one that we lack, but where its text is to end. */
function writePlace(
  { font }: FacePart,
  isBehindLooseText: boolean,
  pen: number,
  width: number
): string {
  // Behind a known font the renderer's own position is kept; `x` is set only to undo what a loose
  // part may have shifted.
  const x = isBehindLooseText ? ` x="${round(pen)}"` : ""
  return font ? x : `${x} textLength="${round(width)}"`
}

/**
 * This must add up the same spacing that `writeRun` puts into the attributes, or the pen and
 * `textLength` would not match what is drawn.
 */
function drawnWidth(
  part: FacePart,
  properties: RendererRunProperties,
  fontSize: number,
  spacing: Spacing,
  context: RendererContext
): number {
  const { text } = part
  return (
    facePartWidth(part, properties, fontSize, context.textMeasurer, context) +
    letterSpacingWidth(text, properties, fontSize) +
    spacing.wordSpacing * countSpaces(text) +
    spacing.letterSpacing * countCharacters(text)
  )
}

function writeFace(
  { text, family, font, isBold, scale }: FacePart,
  { italic }: RendererRunProperties,
  fontSize: number,
  context: RendererContext
): string {
  const drawnFamily = font ? faceFamily(font) : undefined
  const used = family ?? drawnFamily
  // The collector gets the run's family where there is one, and else that of the face that draws
  // it. With neither, nothing is recorded.
  if (used !== undefined) context.fontUsageCollector?.add(used, text, isBold, italic)
  // The run's own family goes first and the face we measured with behind it, so a viewer without
  // the first can still use the second.
  const families = buildFontFamilyValue([family, drawnFamily], context)
  const attributes = [
    families && `font-family="${families}"`,
    `font-size="${round(fontSize * scale * PX_PER_PT)}"`,
    isBold && 'font-weight="bold"',
    italic && 'font-style="italic"'
  ]
  return attributes.filter(Boolean).join(" ")
}

/** What all pieces of a run have. */
function writeRun(
  properties: RendererRunProperties,
  fontSize: number,
  line: Spacing,
  layout: AnchoredTextLayout,
  definitions: string[]
): string {
  const { color, charSpacing = 0, baseline, underline, strikethrough, outline } = properties
  const decorations = [underline && "underline", strikethrough && "line-through"].filter(Boolean)
  // One attribute has to carry both the run's own spacing and what justification adds, as a second
  // one would not be valid.
  const letters = letterSpacing(charSpacing, properties.fontSize, fontSize) + line.letterSpacing
  const stroke = outline && renderOutlineAttrs(outline, layout)
  if (stroke) definitions.push(...stroke.definitions)
  // A colour of null means no fill, while a missing one means opaque black. The baseline shift is
  // a percentage of the full font size, as in `runBox`, even where the face part is drawn smaller.
  const attributes = [
    color === null
      ? 'fill="none"'
      : `fill="${color?.hex ?? "#000000"}"${opacityAttribute("fill-opacity", color?.alpha ?? 1)}`,
    stroke?.attributes,
    decorations.length > 0 && `text-decoration="${decorations.join(" ")}" ${THROUGH_LETTERS}`,
    letters !== 0 && `letter-spacing="${round(letters)}"`,
    line.wordSpacing !== 0 && `word-spacing="${round(line.wordSpacing)}"`,
    baseline !== 0 && `baseline-shift="${round((fontSize * PX_PER_PT * baseline) / 100)}"`
  ]
  // Each attribute brings its own leading blank, so the result can be put right behind that of
  // `writeFace`, and an empty one adds nothing.
  return attributes
    .filter(Boolean)
    .map((attribute) => ` ${attribute}`)
    .join("")
}

/** Forms have underlined tabs for what is to be filled in. */
function renderTabs(line: LaidOutLine, layout: AnchoredTextLayout): string {
  const { segments, lineStartX, bounds, baseline, paragraph } = line
  return segments
    .flatMap(({ tab, properties }) => {
      if (!tab) return []
      // The left edge of the tab. With the line at 10, 200 wide, and a tab of 36 that ends at 96,
      // it is 70 from left to right and 114 from right to left, where the end is the left edge.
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
  // The first run with effects decides for the whole stretch, so runs without any get them too.
  const run = segments.find(({ properties }) => properties.effects)
  if (!run?.properties.effects) return text
  // The extents are in EMU, 9525 to a pixel.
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
