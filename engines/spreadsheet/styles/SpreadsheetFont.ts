/*
 * Turns one child element of a font into a partial font, so that StylesReader can spread one
 * result after another into a whole font. An element with an unknown name or an unreadable value
 * gives an empty object, which leaves what was gathered before as it is.
 */
import { readSpreadsheetColor } from "../colours/readSpreadsheetColor.ts"
import type { SpreadsheetColor } from "../colours/SpreadsheetColor.ts"
import { parseXmlBoolean } from "../xml/parseXmlBoolean.ts"
import type { XmlScan } from "../xml/XmlScan.ts"

const UNDERLINES = ["none", "single", "double", "singleAccounting", "doubleAccounting"] as const
const SCRIPTS = ["subscript", "superscript"] as const

/** Of a cell, or of a run within its text. */
export interface SpreadsheetFont {
  readonly bold?: boolean
  readonly italic?: boolean
  readonly strike?: boolean
  readonly color?: SpreadsheetColor
  readonly name?: string
  /** In points. */
  readonly size?: number
  /** True is a single line. */
  readonly underline?: true | (typeof UNDERLINES)[number]
  readonly vertAlign?: (typeof SCRIPTS)[number]
}

/** What the element that opens says of a font; nothing of what we don't know. */
export function readFontProperty(scan: XmlScan): SpreadsheetFont {
  const value = scan.attribute("val")
  // An element without val switches the property on, so a bare b element gives bold true. A value
  // that can't be parsed is undefined here and leaves the property out.
  const flag = value === undefined ? true : parseXmlBoolean(value)
  switch (scan.localName) {
    case "b":
      return flag === undefined ? {} : { bold: flag }
    case "i":
      return flag === undefined ? {} : { italic: flag }
    case "strike":
      return flag === undefined ? {} : { strike: flag }
    case "color": {
      const color = readSpreadsheetColor(scan)
      return color ? { color } : {}
    }
    case "name":
    case "rFont":
      return value ? { name: value } : {}
    case "sz": {
      const size = Number(value)
      // The text is tested too, because Number("") is 0 and would pass as a finite size.
      return value && Number.isFinite(size) ? { size } : {}
    }
    case "u": {
      const underline = value === undefined ? true : UNDERLINES.find((name) => name === value)
      return underline ? { underline } : {}
    }
    case "vertAlign": {
      // A val that names neither script, or none at all, leaves the property out.
      const vertAlign = SCRIPTS.find((name) => name === value)
      return vertAlign ? { vertAlign } : {}
    }
    default:
      return {}
  }
}
