import type { XmlScanHandler } from "../xml/XmlScan.ts"
import { XmlScanner } from "../xml/XmlScanner.ts"
import type { XlsxBudgetedPart, XlsxReadOptions } from "./XlsxBudgetedPart.ts"

/** Reads a part of any size while it is unpacked, in steps. Sheets and shared texts are read so. */
export async function scanXlsxPart(
  part: XlsxBudgetedPart,
  handler: XmlScanHandler,
  options?: XlsxReadOptions
): Promise<void> {
  const scanner = new XmlScanner(`XLSX XML part ${part.name}`, handler)
  for await (const chunk of part.openStream("binary", options)) scanner.write(chunk)
  scanner.end()
}
