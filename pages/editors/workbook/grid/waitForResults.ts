import { SetTriggerFormulaCalculationStartMutation } from "@univerjs/preset-sheets-core"
import type { FUniver } from "@univerjs/presets"
import { createUniverDisposables } from "./disposables.ts"

const LONGEST_WAIT_MS = 2000

/** Settles once formulas have come to something after the last edit, or take too long for it. */
export async function waitForResults(api: FUniver): Promise<void> {
  const { promise, resolve } = Promise.withResolvers<void>()
  const formulas = api.getFormula()
  const disposables = createUniverDisposables()
  const timer = setTimeout(resolve, LONGEST_WAIT_MS)
  // The next calculation takes in all edits that still wait. Without any it is empty, and ends at once.
  disposables.add(
    formulas.calculationStart(() => disposables.add(formulas.calculationEnd(() => resolve())))
  )
  api.syncExecuteCommand(SetTriggerFormulaCalculationStartMutation.id, {})
  await promise
  clearTimeout(timer)
  disposables.dispose()
}
