/*
 * Turns a computed text body into the renderer's, from body to paragraphs to runs, and fills in
 * the defaults that the renderer counts on. Properties of bodies, paragraphs and runs go through
 * `rememberLatest`, so adapted objects may be shared and must not be changed afterwards. Runs with
 * effects go around it, because their result also depends on the adapter that the caller hands
 * down.
 */
import { type Mutable, withoutUndefined } from "../../../../office-files/index.ts"
import { rememberLatest } from "../../../base/rememberLatest.ts"
import type { ComputedEffects } from "../../../reading/inherited/ComputedPaint.ts"
import type {
  ComputedParagraph,
  ComputedParagraphProperties,
  ComputedRun,
  ComputedRunProperties,
  ComputedTextBody
} from "../../../reading/inherited/ComputedText.ts"
import type { TextBodyProperties } from "../../../reading/text/TextBody.ts"
import { drawableSymbols, withDrawableSigns } from "../../fonts/drawableSymbols.ts"
import type { RendererEffects } from "../../model/RendererPaint.ts"
import type {
  RendererBodyProperties,
  RendererParagraph,
  RendererParagraphProperties,
  RendererRun,
  RendererRunProperties,
  RendererTextBody
} from "../../model/RendererText.ts"
import { adaptColor } from "../paint/adaptColor.ts"
import { adaptTextOutline } from "../paint/adaptOutline.ts"

/** The effects of a run, which may warn. */
export type RunEffectsAdapter = (effects: ComputedEffects) => RendererEffects | null

export function adaptTextBody(
  { properties, paragraphs }: ComputedTextBody,
  adaptRunEffects?: RunEffectsAdapter
): RendererTextBody {
  return {
    bodyProperties: sharedBodyProperties(properties),
    paragraphs: paragraphs.map((paragraph) => adaptParagraph(paragraph, adaptRunEffects))
  }
}

/**
 * Missing values get their defaults here, so the renderer needn't know them. At 12700 to the
 * point, the side margins are 7.2 points and those above and below 3.6. A margin of 0 stays 0.
 */
export function adaptBodyProperties(properties: TextBodyProperties = {}): RendererBodyProperties {
  // `wrap` is kept apart because the result also tells whether the file gave it or "square" was
  // filled in.
  const { anchor, wrap } = properties
  return {
    anchor: adaptAnchor(anchor),
    ...(properties.anchorCenter && { anchorCenter: true }),
    marginLeft: properties.marginLeft ?? 91440,
    marginRight: properties.marginRight ?? 91440,
    marginTop: properties.marginTop ?? 45720,
    marginBottom: properties.marginBottom ?? 45720,
    wrap: wrap ?? "square",
    sourceWrapExplicit: wrap !== undefined,
    autoFit: properties.autoFit ?? "noAutofit",
    fontScale: properties.fontScale ?? 1,
    lnSpcReduction: properties.lnSpcReduction ?? 0,
    numCol: properties.numCol ?? 1,
    spcCol: properties.spcCol ?? 0,
    rtlCol: properties.rtlCol ?? false,
    rotation: properties.rotation ?? 0,
    vert: properties.vert ?? "horz",
    spaceFirstLastParagraph: properties.spaceFirstLastParagraph ?? false
  }
}

const sharedBodyProperties = rememberLatest(adaptBodyProperties)

/**
 * Whatever is neither middle nor bottom stands at the top, a missing anchor included.
 */
function adaptAnchor(anchor: TextBodyProperties["anchor"]): RendererBodyProperties["anchor"] {
  if (anchor === "middle") return "ctr"
  return anchor === "bottom" ? "b" : "t"
}

export function adaptParagraph(
  { properties, runs, endParagraphFontSize: fontSize, handle }: ComputedParagraph,
  adaptRunEffects?: RunEffectsAdapter
): RendererParagraph {
  const paragraph: Mutable<RendererParagraph> = {
    properties: sharedParagraphProperties(properties),
    runs: runs.map((run) => adaptRun(run, adaptRunEffects))
  }
  // The mark at the paragraph's end takes only its font size from the file; the rest are the
  // defaults of a run. Without a size the key is left out.
  if (fontSize !== undefined) paragraph.endParaRunProperties = markProperties(fontSize)
  if (handle) paragraph.handle = handle
  return paragraph
}

const markProperties = rememberLatest((fontSize: number) => adaptRunProperties({ fontSize }))

/**
 * A missing alignment follows the direction of the text: right for right-to-left, otherwise left.
 * `bullet` and `bulletSizePct` become null when missing, while margins, spacing and the other
 * optional values stay undefined.
 */
function adaptParagraphProperties(
  properties: ComputedParagraphProperties
): RendererParagraphProperties {
  const { rightToLeft = false, bulletColor } = properties
  return withoutUndefined({
    align: properties.align ?? (rightToLeft ? "right" : "left"),
    rightToLeft,
    level: properties.level ?? 0,
    marginLeft: properties.marginLeft,
    marginRight: properties.marginRight,
    indent: properties.indent,
    tabStops: properties.tabStops ?? [],
    defaultTabSize: properties.defaultTabSize,
    lineSpacing: properties.lineSpacing,
    spaceBefore: properties.spaceBefore,
    spaceAfter: properties.spaceAfter,
    bullet: properties.bullet ?? null,
    bulletFont: properties.bulletFont,
    bulletColor: bulletColor && adaptColor(bulletColor),
    bulletSizePts: properties.bulletSizePts,
    bulletSizePct: properties.bulletSizePct ?? null
  })
}

const sharedParagraphProperties = rememberLatest(adaptParagraphProperties)

function adaptRun(
  { text, properties, hyperlink, handle }: ComputedRun,
  adaptRunEffects: RunEffectsAdapter | undefined
): RendererRun {
  const { typefaceSym, typeface } = properties
  // The adapter of effects may warn, and its result belongs to this caller, so a remembered result
  // won't do for such a run.
  const adapted = properties.effects
    ? adaptRunProperties(properties, adaptRunEffects)
    : sharedRunProperties(properties)
  // The symbols of the run's own typeface are replaced first, then the signs of its symbol
  // typeface. The link goes into a copy, because `adapted` may belong to other runs too.
  const run: Mutable<RendererRun> = {
    text: withDrawableSigns(drawableSymbols(text, typeface), typefaceSym),
    properties:
      hyperlink?.address === undefined ? adapted : { ...adapted, hyperlink: hyperlink.address }
  }
  if (handle) run.handle = handle
  return run
}

/** In points. There is none beyond in PowerPoint. */
const LARGEST_FONT_SIZE = 4000

/**
 * Without `adaptRunEffects` the effects are dropped.
 */
export function adaptRunProperties(
  properties: ComputedRunProperties,
  adaptRunEffects?: RunEffectsAdapter
): RendererRunProperties {
  const { underlineStyle, underlineColor, color, noFill, highlight, charSpacing } = properties
  const { effects, fontSize } = properties
  // Font sizes are held between 0 and 4000, and a missing one stays missing. Spacing is divided by
  // 100, so 150 becomes 1.5. A colour wins over `noFill`; null says that the text has no fill,
  // undefined that nothing is said. Null outlines and effects become undefined as well.
  return withoutUndefined({
    fontFamily: properties.typeface,
    fontFamilyEa: properties.typefaceEa,
    fontFamilyCs: properties.typefaceCs,
    fontSize: fontSize && Math.min(LARGEST_FONT_SIZE, Math.max(0, fontSize)),
    bold: properties.bold ?? false,
    italic: properties.italic ?? false,
    underline: properties.underline ?? false,
    underlineStyle: underlineStyle === "sng" ? undefined : underlineStyle,
    underlineColor: underlineColor && adaptColor(underlineColor),
    strikethrough: properties.strikethrough ?? false,
    cap: properties.cap,
    baseline: properties.baseline ?? 0,
    charSpacing: charSpacing === undefined ? undefined : charSpacing / 100,
    color: color ? adaptColor(color) : noFill ? null : undefined,
    highlight: highlight && adaptColor(highlight),
    outline: adaptTextOutline(properties.outline) ?? undefined,
    effects: (effects && adaptRunEffects?.(effects)) ?? undefined,
    language: properties.language
  })
}

/**
 * Takes the properties alone, so that no adapter of effects can get into a remembered result.
 */
const sharedRunProperties = rememberLatest((properties: ComputedRunProperties) =>
  adaptRunProperties(properties)
)
