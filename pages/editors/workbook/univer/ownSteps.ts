import { CommandType, ICommandService, type IMutationInfo } from "@univerjs/core"
import type { FUniver } from "@univerjs/presets"
import { getGridService } from "./renderUnit.ts"

const RUN_OWN_STEPS = "workbook.operation.run-own-steps"

/** Lets the grid do with an edit, and take back with it, what follows from it. Nobody has changed that. */
export const allowOwnSteps = (api: FUniver): void =>
  void getGridService(api, ICommandService).registerCommand({
    id: RUN_OWN_STEPS,
    type: CommandType.OPERATION,
    handler(accessor, { steps }: { readonly steps: readonly IMutationInfo[] }) {
      const commands = accessor.get(ICommandService)
      return steps.every(({ id, params }) =>
        commands.syncExecuteCommand(id, params, { onlyLocal: true })
      )
    }
  })

export const toOwnSteps = (steps: readonly IMutationInfo[]): IMutationInfo[] =>
  steps.length === 0 ? [] : [{ id: RUN_OWN_STEPS, params: { steps } }]
