import type { XmlScan } from "../xml/XmlScan.ts"
import type { SpreadsheetColor } from "./SpreadsheetColor.ts"

/** Of the element that opens. Nothing for one that names no colour, or the automatic one. */
export function readSpreadsheetColor(scan: XmlScan): SpreadsheetColor | undefined {
  const argb = scan.attribute("rgb")
  const theme = scan.wholeAttribute("theme")
  const indexed = scan.wholeAttribute("indexed")
  if (argb === undefined && theme === undefined && indexed === undefined) return undefined
  const tint = scan.attribute("tint")
  return {
    ...(argb !== undefined && { argb }),
    ...(theme !== undefined && { theme }),
    ...(indexed !== undefined && { indexed }),
    ...(tint !== undefined && { tint: Number(tint) })
  }
}
