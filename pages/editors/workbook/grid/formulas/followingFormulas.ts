import { CommandType, ICommandService, type IMutationInfo } from "@univerjs/core"
import {
  IDefinedNamesService,
  type IDefinedNamesServiceParam,
  SetDefinedNameMutation
} from "@univerjs/preset-sheets-core"
import type { FUniver } from "@univerjs/presets"
import type { PartFormulas } from "#engines/spreadsheet/index.ts"
import { toOwnSteps } from "../../univer/ownSteps.ts"
import { getGridService } from "../../univer/renderUnit.ts"

/** No change of a cell: a save reads what they are then. */
const SET_FORMULAS = "workbook.operation.set-part-formulas"

/** By the formulas of the file, what they are now. */
type Meanings = readonly (readonly [formula: string, now: string])[]

export interface Steps {
  readonly redos: IMutationInfo[]
  readonly undos: IMutationInfo[]
}

export interface FollowingFormulas {
  /** A formula of the file as it would be written now. */
  readonly read: (formula: string) => string
  /** What has to be done, and undone, for all of them to follow an edit. */
  readonly change: (unitId: string, write: (formula: string) => string) => Steps
  readonly list: () => readonly PartFormulas[]
}

/** What stands beside the cells follows them: charts, names and what is printed. */
export function createFollowingFormulas(
  api: FUniver,
  parts: readonly PartFormulas[]
): FollowingFormulas {
  const changed = new Map<string, string>()
  const all = new Set(parts.flatMap(({ formulas }) => formulas))
  const read = (formula: string): string => changed.get(formula) ?? formula
  getGridService(api, ICommandService).registerCommand({
    id: SET_FORMULAS,
    type: CommandType.OPERATION,
    handler(_, { meanings }: { readonly meanings: Meanings }) {
      for (const [formula, now] of meanings) changed.set(formula, now)
      return true
    }
  })
  const toOperation = (meanings: Meanings): readonly IMutationInfo[] =>
    meanings.length === 0 ? [] : [{ id: SET_FORMULAS, params: { meanings } }]
  return {
    read,
    change(unitId, write) {
      const written = Array.from(all).flatMap((formula) => {
        const before = read(formula)
        const after = write(before)
        return before === after ? [] : [{ formula, before, after }]
      })
      const names = changeNames(api, unitId, write)
      return {
        redos: [
          ...names.redos,
          ...toOperation(written.map(({ formula, after }) => [formula, after]))
        ],
        undos: [
          ...names.undos,
          ...toOperation(written.map(({ formula, before }) => [formula, before]))
        ]
      }
    },
    list: () =>
      changed.size === 0
        ? []
        : parts.map(({ partPath, formulas }) => ({ partPath, formulas: formulas.map(read) }))
  }
}

/** The grid's formulas read them there. */
function changeNames(api: FUniver, unitId: string, write: (formula: string) => string): Steps {
  const names = getGridService(api, IDefinedNamesService).getDefinedNameMap(unitId) ?? {}
  const written = Object.values(names).flatMap((before) => {
    const formulaOrRefString = write(before.formulaOrRefString)
    const isSame = formulaOrRefString === before.formulaOrRefString
    return isSame ? [] : [{ before, after: { ...before, formulaOrRefString } }]
  })
  const toMutation = (name: IDefinedNamesServiceParam): IMutationInfo => ({
    id: SetDefinedNameMutation.id,
    params: { unitId, ...name }
  })
  return {
    redos: toOwnSteps(written.map(({ after }) => toMutation(after))),
    undos: toOwnSteps(written.map(({ before }) => toMutation(before)))
  }
}
