import type { IWorkbookData } from "@univerjs/core"
import { tokenizeFormula } from "../formulas/tokenizeFormula.ts"
import { toUniverFormula } from "../formulas/toUniverFormula.ts"
import type { SourceDefinedName } from "./readWorkbookSettings.ts"

/** Where the grid keeps the defined names. */
export const DEFINED_NAMES_RESOURCE = "SHEET_DEFINED_NAME_PLUGIN"
/** For a name that all sheets know. */
const WHOLE_WORKBOOK = "AllDefaultWorkbook"

/** The sheets' ids by their places. */
export function createDefinedNamesResource(
  names: readonly SourceDefinedName[],
  sheetIds: ReadonlyMap<number, string>
): NonNullable<IWorkbookData["resources"]>[number] {
  const records = names.flatMap(({ name, formula, sheetPlace, comment, hidden }, index) => {
    const localSheetId = sheetPlace === undefined ? WHOLE_WORKBOOK : sheetIds.get(sheetPlace)
    // What is printed and filtered has names, too, which no formula uses.
    if (localSheetId === undefined || name === "" || name.startsWith("_xlnm.")) return []
    const id = `name-${index + 1}`
    const formulaOrRefString = isReference(formula) ? formula : toUniverFormula(formula)
    return [{ id, name, formulaOrRefString, localSheetId, hidden, ...(comment && { comment }) }]
  })
  return {
    name: DEFINED_NAMES_RESOURCE,
    data: JSON.stringify(Object.fromEntries(records.map((record) => [record.id, record])))
  }
}

/** Such as 'My sheet'!$A$1:$B$7. Everything else the grid knows by its equals sign. */
function isReference(formula: string): boolean {
  const tokens = tokenizeFormula(formula)
  const start = tokens[1]?.text === "!" ? 2 : 0
  const range = tokens.slice(start).map(({ text }) => text)
  return /^(?:\$?[A-Z]{1,3}\$?\d+(?::\$?[A-Z]{1,3}\$?\d+)?|\$?[A-Z]{1,3}:\$?[A-Z]{1,3}|\$?\d+:\$?\d+)$/i.test(
    range.join("")
  )
}
