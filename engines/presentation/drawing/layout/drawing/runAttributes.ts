/*
 * Writes the SVG attributes of one piece of text in two halves: `writeFace` for what depends on
 * the face it is drawn with, `writeRun` for what comes from the run and its line. The caller joins
 * them into one string. Both also leave something behind: the first reports the font to the usage
 * collector, the second adds the definitions of a stroke to the caller's list.
 */
import { EMOJI_FAMILIES } from "../../fonts/emoji.ts"
import { PX_PER_PT } from "../../fonts/measuring/DefaultTextMeasurer.ts"
import { faceFamily } from "../../fonts/names/fontFamilies.ts"
import type { RendererContext } from "../../fonts/RendererContext.ts"
import { opacityAttribute } from "../../markup/opacityAttribute.ts"
import { round } from "../../markup/round.ts"
import type { RendererRunProperties } from "../../model/RendererText.ts"
import { renderOutlineAttrs } from "../../paint/outlines/renderOutlineAttrs.ts"
import type { AnchoredTextLayout, LaidOutLine } from "../body/TextLayout.ts"
import { buildFontFamilyValue } from "../faces/buildFontFamilyValue.ts"
import { canBeSpaced, letterSpacing } from "../faces/measureText.ts"
import type { FacePart } from "../faces/runFaces.ts"

/** By what the file calls them: "dotDashHeavy" is one of the dashed ones. */
const UNDERLINES = [
  [/^wavy/, "wavy"],
  [/^dbl/, "double"],
  [/dash/i, "dashed"],
  [/^dotted/, "dotted"]
] as const

/** What justified text adds. */
export type Spacing = Pick<LaidOutLine, "wordSpacing" | "letterSpacing">

export function writeFace(
  { text, family, font, isBold, isEmoji, scale }: FacePart,
  { italic }: RendererRunProperties,
  fontSize: number,
  context: RendererContext
): string {
  const drawnFamily = font ? faceFamily(font) : undefined
  // The family named for the part goes before that of the face found for it, both in the count and
  // in the list of fonts.
  const used = family ?? drawnFamily
  if (used !== undefined) context.fontUsageCollector?.add(used, text, isBold, italic)
  // Emoji fonts go first, as a text font may have a plain glyph for the same character.
  const fonts = isEmoji ? [...EMOJI_FAMILIES, family] : [family, drawnFamily]
  const families = buildFontFamilyValue(fonts, context)
  const attributes = [
    families && `font-family="${families}"`,
    `font-size="${round(fontSize * scale * PX_PER_PT)}"`,
    isBold && 'font-weight="bold"',
    italic && 'font-style="italic"'
  ]
  return attributes.filter(Boolean).join(" ")
}

/** What the pieces of a run have in common, but for their faces. */
export function writeRun(
  text: string,
  properties: RendererRunProperties,
  fontSize: number,
  line: Spacing,
  layout: AnchoredTextLayout,
  definitions: string[]
): string {
  const { color, charSpacing = 0, baseline, underline, strikethrough, outline } = properties
  const decorations = [underline && "underline", strikethrough && "line-through"].filter(Boolean)
  const ownSpacing = letterSpacing(charSpacing, properties.fontSize, fontSize)
  // Joined letters do not take the spacing of their run, and `squeezeTowards` in renderLine.ts
  // makes up for it. What justification adds is written all the same.
  const letters = line.letterSpacing + (canBeSpaced(text) ? ownSpacing : 0)
  const stroke = outline && renderOutlineAttrs(outline, layout)
  if (stroke) definitions.push(...stroke.definitions)
  // A colour of null means no fill, while a missing one means black. The shift of the baseline is
  // a percentage of the full font size, not of the reduced one: 30 at 20 px gives 6.
  const attributes = [
    color === null
      ? 'fill="none"'
      : `fill="${color?.hex ?? "#000000"}"${opacityAttribute("fill-opacity", color?.alpha ?? 1)}`,
    stroke?.attributes,
    decorations.length > 0 && `text-decoration="${decorations.join(" ")}"`,
    underline && writeUnderlineStyle(properties.underlineStyle),
    letters !== 0 && `letter-spacing="${round(letters)}"`,
    line.wordSpacing !== 0 && `word-spacing="${round(line.wordSpacing)}"`,
    baseline !== 0 && `baseline-shift="${round((fontSize * PX_PER_PT * baseline) / 100)}"`
  ]
  // Each attribute brings a leading space, so the result can follow that of `writeFace` directly,
  // even when that one ends without a space.
  return attributes
    .filter(Boolean)
    .map((attribute) => ` ${attribute}`)
    .join("")
}

/** Only browsers know other lines than a single one. */
function writeUnderlineStyle(name = ""): string {
  // The first pattern that fits wins, so "dotDash" is dashed and "wavyHeavy" is wavy with a
  // thicker line. A name that fits none gives an empty string, which the caller filters out.
  const line = UNDERLINES.find(([pattern]) => pattern.test(name))?.[1]
  const rules = [
    line && `text-decoration-style: ${line}`,
    /heavy/i.test(name) && "text-decoration-thickness: 0.1em"
  ].filter(Boolean)
  return rules.length > 0 ? `style="${rules.join("; ")}"` : ""
}
