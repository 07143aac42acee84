/*
 * Reads the XML of one chart part and hands its root to the reader for its namespace. Whatever
 * goes wrong on the way ends in a result without a model and with one warning, which tells a chart
 * that can't be shown from XML that failed to parse.
 */
import { getAttr, parseXml, type XmlNode } from "../../office-files/index.ts"
import { parseChartExForDisplay } from "./readChartEx.ts"
import { parseStandardChartDisplay } from "./readStandardChart.ts"
import type { ChartDisplayModel, ChartDisplayWarning } from "./SpreadsheetChart.ts"

const DRAWINGML_CHART_NAMESPACES: ReadonlySet<string> = new Set([
  "http://schemas.openxmlformats.org/drawingml/2006/chart",
  "http://purl.oclc.org/ooxml/drawingml/chart"
])
const CHART_EX_NAMESPACES: ReadonlySet<string> = new Set([
  "http://schemas.microsoft.com/office/drawing/2014/chartex"
])

export interface ParsedChart {
  readonly displayModel: ChartDisplayModel | undefined
  readonly warnings: readonly ChartDisplayWarning[]
}

/** Of one chart part. It never throws. */
export function parseChartXmlForDisplay(chartXml: string, partPath: string): ParsedChart {
  const refuse = (reason: ChartDisplayWarning["reason"], message: string): ParsedChart => ({
    displayModel: undefined,
    warnings: [{ message, partPath, reason }]
  })
  try {
    const displayModel = readDisplayModel(chartXml)
    return displayModel
      ? { displayModel, warnings: [] }
      : refuse("unsupported-chart", "Chart XML does not describe a supported display shape.")
  } catch (error) {
    return refuse("chart-parse-failed", error instanceof Error ? error.message : String(error))
  }
}

function readDisplayModel(chartXml: string): ChartDisplayModel | undefined {
  // The check runs on the raw text, so no document type reaches the parser. The error is caught by
  // the caller and becomes a warning.
  if (/<!DOCTYPE\b/i.test(chartXml)) {
    throw new Error("Invalid XLSX XML: DOCTYPE declarations are not supported.")
  }
  const [[name, root] = []] = Object.entries(parseXml(chartXml))
  // The root c:chartSpace gives the prefix c and the name chartSpace. Without a prefix the
  // namespace is read from plain xmlns.
  const [, prefix, localName] = /^(?:(.*):)?(.*)$/.exec(name ?? "") ?? []
  if (localName !== "chartSpace") return undefined
  const namespace = getAttr(root as XmlNode, prefix ? `xmlns:${prefix}` : "xmlns") ?? ""
  // The namespace decides, not the prefix, which a file may choose freely.
  if (DRAWINGML_CHART_NAMESPACES.has(namespace)) return parseStandardChartDisplay(root as XmlNode)
  return CHART_EX_NAMESPACES.has(namespace) ? parseChartExForDisplay(root as XmlNode) : undefined
}
