import { isRecord } from "#shared/helpers/values/isRecord.ts"
import type { SpreadsheetUniverContract } from "../univer/univerContract.ts"

/** What the grid tells of a change once it has happened. */
export interface MutationEvent {
  readonly id: string
  readonly params?: unknown
}

export type MutationParams = Readonly<Record<string, unknown>>

export const paramsOf = (event: unknown): MutationParams =>
  isRecord(event) && isRecord(event["params"]) ? event["params"] : {}

/** Changes that the grid makes for its formulas alone. */
const LOCAL_FORMULA_ENGINE_MUTATION_IDS: ReadonlySet<string> = new Set([
  "formula.mutation.set-formula-calculation-start",
  "formula.mutation.set-formula-calculation-notification",
  "formula.mutation.set-formula-calculation-result",
  "formula.mutation.set-array-formula-data",
  "formula.mutation.set-formula-data",
  "formula.mutation.set-image-formula-data",
  "formula.mutation.set-other-formula",
  "formula.mutation.remove-other-formula",
  // Whatever its name says, formulas of conditional formats come with it.
  "sheet.mutation.data-validation-formula-mark-dirty",
  "formula.mutation.set-feature-calculation",
  "formula.mutation.remove-feature-calculation",
  // Names follow the cells that they stand for.
  "formula.mutation.set-defined-name",
  "formula.mutation.set-super-table",
  "formula.mutation.remove-super-table",
  "formula.mutation.set-super-table-option",
  "formula.mutation.register-function",
  "formula.mutation.unregister-function"
])
/** They change nothing, and come without the flag. */
const CALCULATION_MUTATION_IDS: ReadonlySet<string> = new Set([
  "formula.mutation.set-formula-calculation-stop",
  "formula.mutation.set-trigger-formula-calculation-start"
])

interface EditedWorkbook {
  readonly workbook: { readonly id: string }
  readonly contract: SpreadsheetUniverContract
  /** The grid's kind of commands that change a document. */
  readonly mutationType: number
}

/** Whether something has changed in this workbook that isn't the grid's own business. */
export function isWorkbookEditMutation(
  event: unknown,
  { contract: { sheets }, mutationType, workbook }: EditedWorkbook
): event is MutationEvent {
  if (!isRecord(event) || typeof event["id"] !== "string" || event["type"] !== mutationType) {
    return false
  }
  const { id } = event
  const { unitId } = paramsOf(event)
  if (unitId !== undefined && unitId !== workbook.id) return false
  if (id === sheets.setRangeValues && isCalculated(event)) return false
  if (id === sheets.setRowAutoHeight && hasFlag(event, "onlyLocal")) return false
  // It comes with each height, and says nothing more.
  if (id === sheets.setRowIsAutoHeight) return false
  return !isLocalFormulaEngineMutation(id, event)
}

interface WithOptions {
  readonly options?: unknown
}

const hasFlag = ({ options }: WithOptions, name: string): boolean =>
  isRecord(options) && options[name] === true

const isLocalFormulaEngineMutation = (id: string, event: WithOptions): boolean =>
  CALCULATION_MUTATION_IDS.has(id) ||
  (LOCAL_FORMULA_ENGINE_MUTATION_IDS.has(id) && hasFlag(event, "onlyLocal"))

/** The results of formulas come like edits. */
export const isCalculated = (event: WithOptions): boolean =>
  hasFlag(event, "applyFormulaCalculationResult")
