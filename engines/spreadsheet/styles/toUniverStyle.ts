/*
 * Turns a style read from a spreadsheet file into the style object that the Univer grid draws.
 * Font, fill, border and alignment are each converted on their own, and the partial results are
 * spread into one flat object, in which a missing member means the default. Colours go through the
 * palette to hex on the way. Indents are the one thing also read back: the padding written for
 * them and the function that counts it share the same constants, so both must change together.
 */
import type { IBorderData, IBorderStyleData, IStyleData, ITextStyle } from "@univerjs/core"
import { hexToRgb, rgbToHex } from "../../office-files/index.ts"
import {
  BASELINES,
  HORIZONTAL_ALIGNMENTS,
  UNDERLINES,
  univerValue,
  VERTICAL_ALIGNMENTS,
  WRAP,
  YES
} from "../base/univerValues.ts"
import { SPREADSHEET_BORDER_STYLES } from "../changes/SpreadsheetWorkbookChange.ts"
import type { SpreadsheetColor, SpreadsheetThemePalette } from "../colours/SpreadsheetColor.ts"
import { spreadsheetColorToHex } from "../colours/spreadsheetColorToHex.ts"
import type {
  SourceAlignment,
  SourceBorder,
  SourceBorderSide,
  SourceDifferentialStyle,
  SourceFill
} from "./SourceStyles.ts"
import type { SpreadsheetFont } from "./SpreadsheetFont.ts"

/** How the grid draws it. What the format leaves as it is anyway has no member. */
export function toUniverStyle(
  { font, fill, border, alignment, numberFormat }: SourceDifferentialStyle,
  palette: SpreadsheetThemePalette
): IStyleData {
  // A fill may still come to nothing, as with the pattern "none", so the results are tested again
  // below and not just the inputs.
  const background = fill && fillToHex(fill, palette)
  const borders = border && toBorders(border, palette)
  // Spreading undefined or false adds no key, which is how absent parts stay out of the result.
  // "General" in any case counts as no format.
  return {
    ...(font && toUniverTextStyle(font, palette)),
    ...(background !== undefined && { bg: { rgb: background } }),
    ...(borders && { bd: borders }),
    ...(alignment && toAlignment(alignment)),
    ...(numberFormat &&
      !/^general$/i.test(numberFormat) && { n: { pattern: withoutForeignModifiers(numberFormat) } })
  }
}

/**
 * What may stand in brackets: conditions, currencies and locales by their first character, elapsed
 * time, digit shapes and colours. Anything else in brackets is dropped from the pattern. Quoted
 * and escaped text is matched before brackets and has no modifier, so it is kept whole.
 */
const KNOWN_MODIFIER =
  /^(?:[$<>=].*|h+|m+|s+|(?:DB|Nat)Num\d*|color\s*\d+|black|blue|cyan|green|magenta|red|white|yellow)$/i

/** For the language of a few regions there is one more, [ENG], with which the grid would show a date as its number. */
const withoutForeignModifiers = (pattern: string): string =>
  pattern.replaceAll(/"[^"]*"|\\.|\[([^\]]*)\]/g, (part, modifier: string | undefined) =>
    modifier === undefined || KNOWN_MODIFIER.test(modifier) ? part : ""
  )

export function toUniverTextStyle(
  { name, size, bold, italic, strike, underline, vertAlign, color }: SpreadsheetFont,
  palette: SpreadsheetThemePalette
): ITextStyle {
  // A colour that the palette can't resolve leaves the member out, and the text keeps its default
  // colour.
  const hex = color && spreadsheetColorToHex(color, palette)
  // Undefined for a kind that the table lacks. The text is then still underlined, only without a
  // line type.
  const line = UNDERLINES[underline as string]
  return {
    ...(name !== undefined && { ff: name }),
    ...(size !== undefined && { fs: size }),
    ...(bold && { bl: YES }),
    ...(italic && { it: YES }),
    ...(strike && { st: { s: YES } }),
    ...(underline && underline !== "none" && { ul: { s: YES, ...(line && { t: line }) } }),
    ...(vertAlign && { va: BASELINES[vertAlign] }),
    ...(hex !== undefined && { cl: { rgb: hex } })
  }
}

/** How much of its cell a pattern covers with the colour in front. The grid fills cells evenly. */
const COVERED: Readonly<Record<string, number>> = {
  solid: 1,
  darkGray: 0.75,
  mediumGray: 0.5,
  lightGray: 0.25,
  gray125: 0.125,
  gray0625: 0.0625,
  darkHorizontal: 0.5,
  darkVertical: 0.5,
  darkDown: 0.5,
  darkUp: 0.5,
  darkGrid: 0.5,
  darkTrellis: 0.75,
  lightHorizontal: 0.25,
  lightVertical: 0.25,
  lightDown: 0.25,
  lightUp: 0.25,
  lightGrid: 0.4375,
  lightTrellis: 0.375
}

/**
 * Undefined means that no background is drawn.
 */
function fillToHex(
  { pattern, foreground, background, stops }: SourceFill,
  palette: SpreadsheetThemePalette
): string | undefined {
  const hexOf = (color: SpreadsheetColor | undefined, automatic: string): string =>
    (color && spreadsheetColorToHex(color, palette)) ?? automatic
  // A gradient becomes the even mix of its first and last stop, and stops between them don't
  // count. Black to white gives #808080. An empty list gives white, since both ends fall back to
  // it.
  if (stops) return mix(hexOf(stops[0], "#FFFFFF"), hexOf(stops.at(-1), "#FFFFFF"), 0.5)
  // No pattern, "none" and names that the table lacks all end here without a colour, even where a
  // foreground is given.
  const covered = COVERED[pattern ?? "none"]
  if (covered === undefined) return undefined
  // A solid fill shows its foreground alone, so the background isn't looked up.
  if (covered === 1) return hexOf(foreground, "#000000")
  return mix(hexOf(foreground, "#000000"), hexOf(background, "#FFFFFF"), covered)
}

/**
 * Weighs each channel by the share that the front covers. Black over white at 0.125 gives 255 *
 * 0.875 = 223.125 per channel, so #DFDFDF.
 */
function mix(front: string, back: string, covered: number): string {
  const behind = hexToRgb(back)
  const [red, green, blue] = hexToRgb(front).map(
    (channel, index) => channel * covered + behind[index]! * (1 - covered)
  )
  return rgbToHex([red!, green!, blue!])
}

function toBorders(
  { top, right, bottom, left, diagonal, diagonalDown, diagonalUp }: SourceBorder,
  palette: SpreadsheetThemePalette
): IBorderData | undefined {
  const toSide = ({ style, color }: SourceBorderSide): IBorderStyleData => ({
    // The grid counts the same kinds of lines in the same order, from 1.
    s: univerValue(SPREADSHEET_BORDER_STYLES.indexOf(style) + 1),
    cl: { rgb: (color && spreadsheetColorToHex(color, palette)) ?? "#000000" }
  })
  // The file has one diagonal side and two flags for its direction. With both flags the same line
  // is drawn twice, crosswise; with neither it is left out.
  const borders: IBorderData = {
    ...(top && { t: toSide(top) }),
    ...(right && { r: toSide(right) }),
    ...(bottom && { b: toSide(bottom) }),
    ...(left && { l: toSide(left) }),
    ...(diagonal && diagonalDown && { tl_br: toSide(diagonal) }),
    ...(diagonal && diagonalUp && { bl_tr: toSide(diagonal) })
  }
  // An empty object would put a border member into the style of a cell that has no borders.
  return Object.keys(borders).length > 0 ? borders : undefined
}

/** Three spaces of the usual font, in pixels. */
const INDENT_WIDTH = 9
/** What the grid has around each text. */
export const CELL_PADDING = { t: 0, r: 2, b: 2, l: 2 } as const

/** Texts at the right have theirs there. */
const indentedSide = (horizontal: IStyleData["ht"]): "l" | "r" =>
  horizontal === HORIZONTAL_ALIGNMENTS["right"] ? "r" : "l"

/** As files count it. */
export function indentOf({ ht, pd }: IStyleData): number {
  // Undoes the padding of toAlignment: 20 pixels at the indented side are (20 - 2) / 9 = 2 steps.
  // Without padding the value falls below zero and is raised to 0.
  const side = indentedSide(ht)
  return Math.max(0, Math.round(((pd?.[side] ?? 0) - CELL_PADDING[side]) / INDENT_WIDTH))
}

function toAlignment({
  horizontal = "",
  vertical = "",
  textRotation = 0,
  wrapText,
  indent = 0,
  shrinkToFit
}: SourceAlignment): IStyleData {
  // Only right-aligned text is indented from the right; centred text and text without an alignment
  // take the left.
  const side = indentedSide(HORIZONTAL_ALIGNMENTS[horizontal])
  // Rotations up to 90 rise and only change sign, while 91 to 180 fall, so 135 becomes 45. 255
  // stands for stacked letters and gets its own flag; other values above 180 add nothing. An
  // indent of 2 makes the padding of its side 2 + 9 * 2 = 20 pixels, and steps beyond 250 are cut
  // off.
  return {
    ...(HORIZONTAL_ALIGNMENTS[horizontal] && { ht: HORIZONTAL_ALIGNMENTS[horizontal] }),
    ...(VERTICAL_ALIGNMENTS[vertical] && { vt: VERTICAL_ALIGNMENTS[vertical] }),
    ...(wrapText && { tb: WRAP }),
    ...(shrinkToFit && { stf: YES }),
    ...(textRotation === 255 && { tr: { a: 0, v: YES } }),
    // In the grid, a text that rises has an angle below 0.
    ...(textRotation > 0 &&
      textRotation <= 180 && { tr: { a: textRotation <= 90 ? -textRotation : textRotation - 90 } }),
    ...(indent > 0 && {
      pd: { ...CELL_PADDING, [side]: CELL_PADDING[side] + INDENT_WIDTH * Math.min(indent, 250) }
    })
  }
}
