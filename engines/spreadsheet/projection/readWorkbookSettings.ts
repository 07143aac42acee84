/*
 * Gathers the date system, defined names, active sheet and calculation settings in one pass
 * through the workbook part. The three callbacks share local variables: `open` sets the settings
 * and begins a name, `text` adds to its formula, and `close` stores it. Settings that the part
 * leaves out keep their defaults.
 */
import type { IWorkbookData } from "@univerjs/core"
import { scanXlsxPart } from "../package/scanXlsxPart.ts"
import type { XlsxWorkbook } from "../package/XlsxWorkbook.ts"
import { parseXmlBoolean } from "../xml/parseXmlBoolean.ts"

/** A name for a range or formula, as the file has it. */
export interface SourceDefinedName {
  readonly name: string
  /** Without an equals sign. */
  readonly formula: string
  /** The place of the only sheet that knows it. */
  readonly sheetPlace?: number
  readonly comment?: string
  readonly hidden: boolean
}

/** What the workbook part says beside its sheets. */
export interface WorkbookSettings {
  readonly dateSystem: "1900" | "1904"
  readonly definedNames: readonly SourceDefinedName[]
  /** Of the sheet that its author left open. */
  readonly activePlace: number
  readonly calculationSettings: NonNullable<IWorkbookData["calculationSettings"]>
}

export async function readWorkbookSettings({
  part,
  namespaceUri
}: XlsxWorkbook): Promise<WorkbookSettings> {
  let dateSystem: WorkbookSettings["dateSystem"] = "1900"
  let activePlace: number | undefined
  let calculationSettings = { iterativeCalculation: false, maxIterations: 100, maxChange: 0.001 }
  const definedNames: SourceDefinedName[] = []
  let formula: string | undefined
  let openName: Omit<SourceDefinedName, "formula"> | undefined
  await scanXlsxPart(part, {
    open(scan) {
      // Elements of other namespaces, such as extensions, may have the same local names.
      if (scan.namespaceUri !== namespaceUri) return
      switch (scan.localName) {
        case "workbookPr":
          if (parseXmlBoolean(scan.attribute("date1904"))) dateSystem = "1904"
          return
        case "workbookView":
          // The first view wins, since a workbook can have several.
          activePlace ??= scan.wholeAttribute("activeTab") ?? 0
          return
        case "calcPr": {
          // A missing or unreadable value gives 0 or `NaN`, and both fail the test below, so 0.001
          // is used.
          const change = Number(scan.attribute("iterateDelta"))
          // A count of 0 becomes 100 just like a missing one, and 40,000 becomes 32,767.
          calculationSettings = {
            iterativeCalculation: parseXmlBoolean(scan.attribute("iterate")) ?? false,
            maxIterations: Math.min(scan.wholeAttribute("iterateCount") || 100, 32_767),
            maxChange: change > 0 && change < Infinity ? change : 0.001
          }
          return
        }
        case "definedName": {
          const sheetPlace = scan.wholeAttribute("localSheetId")
          const comment = scan.attribute("comment")
          openName = {
            name: scan.attribute("name") ?? "",
            hidden: parseXmlBoolean(scan.attribute("hidden")) ?? false,
            ...(sheetPlace !== undefined && { sheetPlace }),
            ...(comment !== undefined && { comment })
          }
          // An empty text, unlike `undefined`, tells `text` to collect from here on.
          formula = ""
        }
      }
    },
    text(scan) {
      // Added rather than set, as the text may come in several pieces.
      if (formula !== undefined) formula += scan.text()
    },
    close(scan) {
      if (openName && formula !== undefined && scan.localName === "definedName") {
        definedNames.push({ ...openName, formula })
      }
      // Ends the collecting, so that text between elements isn't taken for a formula.
      openName = undefined
      formula = undefined
    }
  })
  return { dateSystem, definedNames, activePlace: activePlace ?? 0, calculationSettings }
}
