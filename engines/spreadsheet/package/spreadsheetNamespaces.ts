import { XlsxRefusalError } from "../../office-files/index.ts"

/** Strict files have another name for the same vocabulary. */
export const SPREADSHEETML_NAMESPACES: ReadonlySet<string> = new Set([
  "http://schemas.openxmlformats.org/spreadsheetml/2006/main",
  "http://purl.oclc.org/ooxml/spreadsheetml/main"
])

/** Of attributes such as `r:id`, which lead to another part. */
export const RELATIONSHIP_NAMESPACES: ReadonlySet<string> = new Set([
  "http://schemas.openxmlformats.org/officeDocument/2006/relationships",
  "http://purl.oclc.org/ooxml/officeDocument/relationships"
])

export const isSpreadsheetMlNamespace = (value: unknown): value is string =>
  typeof value === "string" && SPREADSHEETML_NAMESPACES.has(value)

/** The context names the part in the refusal. */
export function assertSpreadsheetMlNamespace(
  value: unknown,
  context: string
): asserts value is string {
  if (isSpreadsheetMlNamespace(value)) return
  throw new XlsxRefusalError("malformed_source", `Invalid SpreadsheetML namespace in ${context}.`)
}
