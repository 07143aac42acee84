/*
 * Goes through the conditional formatting of all sheets to find what concerns one of them, since a
 * rule on one sheet may read cells of another.
 */
import { ConditionalFormattingRuleModel } from "@univerjs/sheets-conditional-formatting"
import type { FWorkbook } from "@univerjs/sheets/facade"
import { findFixedCells, type SpreadsheetRange } from "#engines/spreadsheet/index.ts"
import type { FixedRanges } from "../../capture/findTornRange.ts"
import { getGridService } from "../../univer/renderUnit.ts"

/** Where the rules of a sheet colour cells, and the cells on it that any rule compares with. */
export function getRuleRanges(
  workbook: FWorkbook,
  sheetName: string
): Pick<FixedRanges, "rules" | "readByRules"> {
  const model = getGridService(workbook, ConditionalFormattingRuleModel)
  const rules: (readonly SpreadsheetRange[])[] = []
  const readByRules: SpreadsheetRange[] = []
  for (const [sheetId, own] of model.getUnitRules(workbook.getId()) ?? []) {
    const ownName = workbook.getSheetBySheetId(sheetId)?.getSheetName() ?? ""
    for (const { ranges, rule } of own) {
      // One entry for each rule, while `readByRules` is a flat list.
      if (ownName === sheetName) rules.push(ranges)
      const read = listFormulas(rule).flatMap((formula) => findFixedCells(formula, ownName))
      readByRules.push(...read.filter((cells) => cells.sheetName === sheetName))
    }
  }
  return { rules, readByRules }
}

/**
 * Searches a rule of whatever shape, through nested objects and arrays, for strings that begin
 * with "=". From `{ a: ["=B1>2", "x"], b: 3 }` it returns `["=B1>2"]`.
 */
function listFormulas(part: unknown): readonly string[] {
  if (typeof part === "string") return part.startsWith("=") ? [part] : []
  return typeof part === "object" && part ? Object.values(part).flatMap(listFormulas) : []
}
