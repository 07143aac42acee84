import {
  parseXmlTrees,
  XlsxRefusalError,
  XmlError,
  XmlSizeError,
  type XmlTrees
} from "../../office-files/index.ts"
import type { XlsxBudgetedPart } from "./XlsxBudgetedPart.ts"
import { partTooLarge } from "./XlsxReadBudget.ts"

/** A tree is built in one step, and takes ten times the memory of its text. */
const MAX_BYTES = 32_000_000
const MAX_ELEMENTS = 400_000

/** For drawings, charts and themes, which are read here and there. Sheets are scanned. */
export async function readXlsxPartTrees(part: XlsxBudgetedPart): Promise<XmlTrees> {
  if (part.size > MAX_BYTES) throw partTooLarge(part.name)
  const text = await part.text()
  try {
    return parseXmlTrees(text, { maxElements: MAX_ELEMENTS })
  } catch (cause) {
    if (cause instanceof XmlSizeError) throw partTooLarge(part.name)
    if (!(cause instanceof XmlError)) throw cause
    const message = `XLSX XML part ${part.name} can't be read. ${cause.message}`
    throw new XlsxRefusalError("malformed_source", message, { cause })
  }
}
