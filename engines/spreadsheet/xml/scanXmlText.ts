import type { XmlScanHandler } from "./XmlScan.ts"
import { XmlScanner } from "./XmlScanner.ts"

/** For a part that is there as text. The label names it in refusals. */
export function scanXmlText(text: string, label: string, handler: XmlScanHandler): void {
  const scanner = new XmlScanner(label, handler)
  scanner.write(new TextEncoder().encode(text))
  scanner.end()
}
