import type { ICellData, IWorkbookData } from "@univerjs/core"
import { combinesRanges } from "../formulas/combinesRanges.ts"
import { DEFINED_NAMES_RESOURCE } from "../projection/createDefinedNamesResource.ts"

/** The grid needs some seconds for as many, beside the window. */
const MAX_FORMULAS_RECALCULATED_ON_LOAD = 50_000

export interface RecalculationOptions {
  readonly requested: boolean
  /** Functions of this workbook that the grid can't compute. */
  readonly unimplementedFunctions: readonly string[]
  readonly workbookData: Pick<IWorkbookData, "sheets" | "resources">
}

/**
 * Whether the grid may compute a workbook's formulas anew when it opens it. What refers to tables or other files it
 * would turn into errors, where the file has the results.
 */
export function shouldRecalculateOnLoad({
  requested,
  unimplementedFunctions,
  workbookData
}: RecalculationOptions): boolean {
  if (!requested || unimplementedFunctions.length > 0) return false
  let formulaCount = 0
  for (const { f } of formulaCells(workbookData)) {
    if (++formulaCount > MAX_FORMULAS_RECALCULATED_ON_LOAD) return false
    if (f && (opensBracket(f) || combinesRanges(f))) return false
  }
  return !definedNameFormulas(workbookData).some(opensBracket)
}

/**
 * Whether no formula has a result that could be lost. Programs that write workbooks and compute nothing leave none, or
 * 0 in each.
 */
export function lacksResults(workbookData: Pick<IWorkbookData, "sheets">): boolean {
  let formulaCount = 0
  for (const { v } of formulaCells(workbookData)) {
    if ((v ?? 0) !== 0 || ++formulaCount > MAX_FORMULAS_RECALCULATED_ON_LOAD) return false
  }
  return formulaCount > 0
}

function* formulaCells({ sheets }: Pick<IWorkbookData, "sheets">): Generator<ICellData> {
  for (const { cellData } of Object.values(sheets)) {
    const rows = Object.values(cellData ?? {}) as readonly Readonly<Record<string, ICellData>>[]
    for (const cells of rows) {
      for (const cell of Object.values(cells)) if (cell.f || cell.si) yield cell
    }
  }
}

/** What the defined names stand for. */
export function definedNameFormulas({
  resources
}: Pick<IWorkbookData, "resources">): readonly string[] {
  const data = resources?.find(({ name }) => name === DEFINED_NAMES_RESOURCE)?.data
  const names: unknown = data ? JSON.parse(data) : undefined
  if (typeof names !== "object" || names === null) return []
  return Object.values(names).flatMap((name: { readonly formulaOrRefString?: unknown } | null) =>
    typeof name?.formulaOrRefString === "string" ? name.formulaOrRefString : []
  )
}

/** As "Sales[Total]" and "[1]Sheet1!A1" do. Within a text, such as the format "[h]:mm", a bracket means nothing. */
const opensBracket = (formula: string): boolean =>
  formula.includes("[") && formula.replaceAll(/('[^']*')|"[^"]*"/g, "$1").includes("[")
