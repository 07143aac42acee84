import {
  applyXmlReplacements,
  scanElements,
  setXmlTagAttributes
} from "../../office-files/index.ts"

/** What comes before the settings for calculations. */
const BEFORE: ReadonlySet<string> = new Set([
  "fileVersion",
  "fileSharing",
  "workbookPr",
  "workbookProtection",
  "bookViews",
  "sheets",
  "functionGroups",
  "externalReferences",
  "definedNames"
])

/** The next program that opens the workbook computes all formulas: what depends on a change may have old results. */
export function requestRecalculation(workbookXml: string): string {
  const root = scanElements(workbookXml).find(({ local }) => local === "workbook")
  if (!root) return workbookXml
  const settings = root.children.find(({ local }) => local === "calcPr")
  if (settings) {
    const { start, startTagEnd } = settings
    const tag = workbookXml.slice(start, startTagEnd + 1)
    const xml = setXmlTagAttributes(tag, { fullCalcOnLoad: 1 })
    return applyXmlReplacements(workbookXml, [{ start, end: startTagEnd + 1, xml }])
  }
  const last = root.children.findLast(({ local }) => BEFORE.has(local))
  const at = last?.end ?? root.startTagEnd + 1
  const prefix = root.name.slice(0, root.name.length - root.local.length)
  const xml = `<${prefix}calcPr fullCalcOnLoad="1"/>`
  return applyXmlReplacements(workbookXml, [{ start: at, end: at, xml }])
}
