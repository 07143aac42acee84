import type { ICellData, Nullable } from "@univerjs/core"
import {
  type ISetFormulaCalculationResultMutation,
  SetArrayFormulaDataMutation,
  SetFormulaCalculationResultMutation
} from "@univerjs/engine-formula"
import type { FUniver } from "@univerjs/presets"

type Results = ISetFormulaCalculationResultMutation["unitData"]

/**
 * The grid gives a result the number format of what it was made of: 1234.5 in the file would become money or a date on
 * the screen alone, as soon as something that it rests on has changed.
 */
export function dropResultFormats(api: FUniver): void {
  api.addEvent(api.Event.BeforeCommandExecute, ({ id, params }) => {
    if (!params) return
    if (id === SetFormulaCalculationResultMutation.id && "unitData" in params) {
      dropFormats(params.unitData as Results)
    }
    if (id === SetArrayFormulaDataMutation.id && "arrayFormulaCellData" in params) {
      dropFormats(params.arrayFormulaCellData as Results)
    }
  })
}

function dropFormats(workbooks: Results): void {
  for (const sheets of Object.values(workbooks ?? {})) {
    for (const rows of Object.values(sheets ?? {})) {
      for (const cells of Object.values(rows ?? {})) {
        for (const cell of Object.values<Nullable<ICellData>>(cells ?? {})) delete cell?.s
      }
    }
  }
}
