/*
 * Puts updated formulas into the conditional formats and validations of worksheet parts, matching
 * them to the places in the XML by order alone. Only parts whose text really changes are given
 * back.
 */
import {
  decodeReferences,
  escapeText,
  escapeXmlAttributeValue,
  XlsxRefusalError
} from "../../office-files/index.ts"
import type { PartFormulas } from "../formulas/partFormulas.ts"
import type { XlsxWorkbook } from "../package/XlsxWorkbook.ts"

/**
 * Where cells have been moved that dropdowns list or that rules compare with, those still read them. Gives the worksheets
 * that change, by the paths of their parts.
 */
export async function followAnnotationFormulas(
  { worksheets }: XlsxWorkbook,
  formulas: readonly PartFormulas[]
): Promise<ReadonlyMap<string, string>> {
  const changed = new Map<string, string>()
  for (const { part } of worksheets) {
    const own = formulas.find(({ partPath }) => partPath === part.name)
    if (!own) continue
    const xml = await part.text()
    const followed = writeFormulas(xml, own)
    if (followed !== xml) changed.set(part.name, followed)
  }
  return changed
}

const ANNOTATION =
  /<((?:[\w.-]+:)?(?:conditionalFormatting|dataValidation))(?:\s[^>]*)?(?<!\/)>.*?<\/\1>/gs
const FORMULA =
  /(?<=<((?:[\w.-]+:)?(?:formula\d?|f))(?:\s[^>]*)?>)[^<]+(?=<\/\1>)|(?<=<(?:[\w.-]+:)?cfvo\s[^>]*\bval=")[^"]*/g

/** They stand behind all cells. */
function writeFormulas(xml: string, { partPath, formulas }: PartFormulas): string {
  // Starts at the last mention of sheetData, so that cell formulas aren't counted; without one,
  // the whole part is searched.
  const start = Math.max(0, xml.lastIndexOf("sheetData"))
  let place = 0
  const written = xml.slice(start).replaceAll(ANNOTATION, (annotation) =>
    annotation.replaceAll(FORMULA, (text, element: string | undefined) => {
      // Blank elements take no formula from the list, whereas an empty val of a cfvo does.
      if (element && text.trim() === "") return text
      const formula = formulas[place++]
      // An unchanged formula keeps its original spelling, escapes included.
      if (formula === undefined || formula === decodeReferences(text)) return text
      return element ? escapeText(formula) : escapeXmlAttributeValue(formula)
    })
  )
  // A different count means that the order can't be relied on, and formulas may have landed in
  // wrong rules.
  if (place !== formulas.length) {
    const message = `The rules for cells in ${partPath} are written in a way that can't be changed.`
    throw new XlsxRefusalError("unsupported_source", message)
  }
  return xml.slice(0, start) + written
}
