import { faceFamily, isHeavyFace, isHeavyWeightName } from "../../fonts/names/fontFamilies.ts"
import { STAND_IN_SCALES } from "../../fonts/names/standIns.ts"
import type { ParsedFont } from "../../fonts/ParsedFont.ts"
import type { RendererContext } from "../../fonts/RendererContext.ts"
import type { FontFamily } from "../../fonts/TextMeasurer.ts"
import type { TextPathFontResolver } from "../../fonts/TextPathFontResolver.ts"
import type { RendererRunProperties } from "../../model/RendererText.ts"
import { capsParts } from "./capsParts.ts"
import { type FontSlot, splitByScript } from "./splitByScript.ts"

/** What one of a run's fonts is drawn with. */
export interface RunFace {
  /** As the deck names it. */
  readonly family: string | undefined
  /** Null when there are no font files. */
  readonly font: ParsedFont | null
  /** Of the font's letters where they stand in for narrower ones. */
  readonly standInScale?: number
  readonly isBold: boolean
  /** The system's own font draws it. */
  readonly isEmoji?: true
}

/** A piece of a run that one face draws in one size. */
export interface FacePart extends RunFace {
  readonly text: string
  /** Where it begins in the run's text. */
  readonly offset: number
  /** Of the run's font size. */
  readonly scale: number
}

type RunFonts = Pick<
  RendererRunProperties,
  "bold" | "italic" | "fontFamily" | "fontFamilyEa" | "fontFamilyCs"
>

/** Measuring and drawing both go by these parts, so what is measured is what is drawn. */
export function faceParts(
  text: string,
  properties: RendererRunProperties,
  context: RendererContext
): readonly FacePart[] {
  const parts: FacePart[] = []
  for (const caps of capsParts(text, properties)) {
    let offset = caps.offset
    for (const stretch of splitByScript(caps.text)) {
      const face = runFace(properties, stretch.slot, context)
      for (const piece of splitStretch(stretch.text, face, context.textPathFontResolver)) {
        parts.push({ ...piece, offset, scale: caps.scale * letterScale(piece, face) })
        offset += piece.text.length
      }
    }
  }
  return parts
}

/** A rasteriser draws no character that the named face lacks, so another one is named where it begins. */
function splitStretch(text: string, face: RunFace, resolver: TextPathFontResolver | null) {
  const pieces =
    face.font && resolver?.splitByFace?.(text, { latin: face.font, eastAsian: face.font })
  if (!pieces) return [{ ...face, text }]
  // Blanks stand in all fonts, but are as wide as the letters around them ask for.
  const isForeign = pieces.every(({ text, font }) => !font || text.trim() === "")
  if (isForeign && pieces.some(({ font }) => !font)) return [{ ...face, text, font: null }]
  return pieces.map(({ text, font }) => {
    const { isBold } = face
    const family = font && font !== face.font ? faceFamily(font) : face.family
    return { text, font, family, isBold }
  })
}

const WIDE_ARABIC_FAMILY = "DejaVu Sans"
const ARABIC = /[\u0600-\u07bf\u08a0-\u08ff\ufb50-\ufdff\ufe70-\ufeff]/

/**
 * Measured on what PowerPoint drew: the shipped Arabic letters are far larger than those of the Arabic fonts that
 * decks name, and a little larger than those that stand in for a font without any.
 */
const ARABIC_SCALES = {
  named: { regular: 0.73, bold: 0.7 },
  standIn: { regular: 0.89, bold: 0.85 }
}

function letterScale({ text, font }: Pick<FacePart, "text" | "font">, wanted: RunFace): number {
  if (wanted.standInScale !== undefined && font === wanted.font) return wanted.standInScale
  if (!font || !ARABIC.test(text) || faceFamily(font) !== WIDE_ARABIC_FAMILY) return 1
  if (wanted.family === WIDE_ARABIC_FAMILY) return 1
  const scales = font === wanted.font ? ARABIC_SCALES.named : ARABIC_SCALES.standIn
  return isHeavyFace(font) ? scales.bold : scales.regular
}

/** Whether a font made for Arabic draws the text: they reach further down than others. */
export function isInArabicFont(text: string, run: RunFonts, context: RendererContext): boolean {
  if (!ARABIC.test(text)) return false
  const { family, font } = runFace(run, "complex", context)
  return font !== null && faceFamily(font) === WIDE_ARABIC_FAMILY && family !== WIDE_ARABIC_FAMILY
}

type KnownFaces = { readonly context: RendererContext } & { [Slot in FontSlot]?: RunFace }

const faces = new WeakMap<RunFonts, KnownFaces>()

export function runFace(run: RunFonts, slot: FontSlot, context: RendererContext): RunFace {
  let known = faces.get(run)
  if (known?.context !== context) faces.set(run, (known = { context }))
  return (known[slot] ??= findFace(run, slot, context))
}

function slotFamily(
  { fontFamily, fontFamilyEa, fontFamilyCs }: RunFonts,
  slot: FontSlot,
  context: RendererContext
): string | undefined {
  if (slot === "latin" || slot === "emoji") return fontFamily ?? fontFamilyEa
  if (slot === "complex") return fontFamilyCs ?? fontFamily
  return fontFamilyEa ?? japaneseFallback(context) ?? fontFamily
}

/** The theme's Japanese font. */
function japaneseFallback({ scriptFonts }: RendererContext): string | undefined {
  return scriptFonts.minorJpan ?? scriptFonts.majorJpan ?? undefined
}

function findFace(run: RunFonts, slot: FontSlot, context: RendererContext): RunFace {
  const family = slotFamily(run, slot, context)
  if (slot === "emoji") return { family, font: null, isBold: false, isEmoji: true }
  const resolver = context.textPathFontResolver
  const regular = resolver && regularFont(resolver, family, context)
  const font = resolver && resolveRunPathFont(resolver, run, family, null, null, context)
  const standIn = STAND_IN_SCALES.get(family?.toLowerCase() ?? "")
  const isScaled = standIn && font && faceFamily(font) === standIn.family
  return {
    family,
    font,
    ...(isScaled && { standInScale: standIn.scale }),
    isBold: isDrawnBold(run, family, regular, context)
  }
}

/** The face that draws a run: in the run's weight and style if there is one, else the regular face. */
export function resolveRunPathFont(
  fontResolver: TextPathFontResolver,
  run: RunFonts,
  fontFamily: FontFamily,
  fontFamilyEa: FontFamily,
  jpanFallback: FontFamily,
  context: RendererContext
): ParsedFont | null {
  const families = [fontFamily, fontFamilyEa, jpanFallback]
  const family = families.find(
    (name) => name && fontResolver.resolveFont(name, null, null, context)
  )
  const regular = regularFont(fontResolver, family, context)
  const isBold = isDrawnBold(run, fontFamily || fontFamilyEa, regular, context)
  const name = family ?? (regular && faceFamily(regular))
  if (!name || !(isBold || run.italic)) return regular
  return fontResolver.resolveVariantFont?.(name, isBold, run.italic, context) ?? regular
}

/** Without one of that name the default font draws. */
function regularFont(
  resolver: TextPathFontResolver,
  family: FontFamily,
  context: RendererContext
): ParsedFont | null {
  const own = family ? resolver.resolveFont(family, null, null, context) : null
  return own ?? resolver.resolveFont(null, null)
}

function isDrawnBold(
  { bold }: RunFonts,
  family: FontFamily,
  regular: ParsedFont | null,
  context: RendererContext
): boolean {
  const wantsBold = bold || isHeavyWeightName(family, context.fontMapping)
  return wantsBold && !(regular && isHeavyFace(regular))
}
