import type { IStyleData } from "@univerjs/core"
import { NO } from "../base/univerValues.ts"
import type { SpreadsheetThemePalette } from "../colours/SpreadsheetColor.ts"
import { spreadsheetColorToHex } from "../colours/spreadsheetColorToHex.ts"
import type { SourceDifferentialStyle, SourceFill } from "../styles/SourceStyles.ts"
import { toUniverStyle } from "../styles/toUniverStyle.ts"
import type { XlsxConditionalFormattingReading } from "./XlsxConditionalFormattingReading.ts"

/** What a rule's style is resolved with. */
export interface DifferentialStyleContext {
  readonly styles: { getDxfStyle(index: number): SourceDifferentialStyle | undefined }
  readonly colors: SpreadsheetThemePalette
}

/** A rule may name a style that the workbook lacks; then it changes nothing. */
export function conditionalFormattingDxfStyle(
  { issues }: Pick<XlsxConditionalFormattingReading, "issues">,
  styleIndex: number | undefined,
  context: DifferentialStyleContext
): IStyleData {
  if (styleIndex === undefined) return {}
  const style = context.styles.getDxfStyle(styleIndex)
  if (style) return toConditionalStyle(style, context.colors)
  issues.push("conditional_formatting_missing_style")
  return {}
}

/** Other than a cell's, it also takes back what the cell has. */
export function toConditionalStyle(
  { fill, ...style }: SourceDifferentialStyle,
  colors: SpreadsheetThemePalette
): IStyleData {
  const hex = fill && fillToHex(fill, colors)
  const { bold, italic, strike, underline } = style.font ?? {}
  return {
    ...toUniverStyle(
      { ...style, ...(hex && { fill: { pattern: "solid", foreground: { argb: hex.slice(1) } } }) },
      colors
    ),
    ...(bold === false && { bl: NO }),
    ...(italic === false && { it: NO }),
    ...(strike === false && { st: { s: NO } }),
    ...(underline === "none" && { ul: { s: NO } }),
    ...(/^general$/i.test(style.numberFormat ?? "") && { n: { pattern: "General" } })
  }
}

/** Here it is the back of a fill that shows, unless the fill is called solid. */
function fillToHex(
  { pattern, foreground, background }: SourceFill,
  colors: SpreadsheetThemePalette
): string | undefined {
  if (pattern !== undefined && pattern !== "solid") return undefined
  const inOrder = pattern === "solid" ? [foreground, background] : [background, foreground]
  return inOrder
    .map((color) => color && spreadsheetColorToHex(color, colors))
    .find((hex) => hex !== undefined)
}
