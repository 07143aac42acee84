import { getAttr, getChild, type XmlNode } from "../../office-files/index.ts"
import { type DrawingColors, drawingMlFillColor } from "../colours/drawingMlFillColor.ts"
import { parseXmlBoolean } from "../xml/parseXmlBoolean.ts"
import type { TextBoxRunStyle } from "./SpreadsheetTextBox.ts"

const MAX_FONT_SIZE = 100_000

/** Members that the properties don't name are left out, so that one style can be laid over another. */
export function readTextBoxRunStyle(
  properties: XmlNode | undefined,
  colors: DrawingColors
): TextBoxRunStyle {
  const bold = parseXmlBoolean(getAttr(properties, "b"))
  const italic = parseXmlBoolean(getAttr(properties, "i"))
  const underline = getAttr(properties, "u")
  const strike = getAttr(properties, "strike")
  const size = getAttr(properties, "sz") ?? ""
  const baseline = Number.parseFloat(getAttr(properties, "baseline") ?? "0")
  const fontFamily = getAttr(getChild(properties, "latin"), "typeface")
  const color = drawingMlFillColor(getChild(properties, "solidFill"), colors)
  return {
    ...(bold !== undefined && { bold }),
    ...(italic !== undefined && { italic }),
    ...(/^\d+$/.test(size) &&
      Number(size) <= MAX_FONT_SIZE && { fontSizePoints: Number(size) / 100 }),
    // A plus names a font of the theme, which is the one that the lines have anyway.
    ...(fontFamily && !fontFamily.startsWith("+") && { fontFamily }),
    ...(color !== undefined && { color }),
    ...(underline !== undefined && { underline: underline !== "none" }),
    ...(strike !== undefined && { strike: strike !== "noStrike" }),
    ...(baseline > 0 && { verticalAlign: "superscript" as const }),
    ...(baseline < 0 && { verticalAlign: "subscript" as const })
  }
}
