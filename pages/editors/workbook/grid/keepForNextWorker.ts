import { CommandType, type IMutationInfo, UniverInstanceType } from "@univerjs/core"
import {
  DataSyncPrimaryController,
  FormulaDataModel,
  FormulaExecutedStateType,
  type IRemoteInstanceService,
  IRPCChannelService,
  RemoteInstanceServiceName,
  RemoveOtherFormulaMutation,
  RemoveSuperTableMutation,
  SetArrayFormulaDataMutation,
  SetFormulaCalculationNotificationMutation,
  SetOtherFormulaMutation,
  SetSuperTableMutation,
  SetTriggerFormulaCalculationStartMutation,
  toModule
} from "@univerjs/preset-sheets-core"
import type { FUniver } from "@univerjs/presets"
import { logFailure } from "../../../base/telemetry/index.ts"
import { getGridService } from "../univer/renderUnit.ts"

/** Lists, and formulas of rules that colour cells: the workbook's own data has none of them. */
const keptMutations: ReadonlySet<string> = new Set([
  SetSuperTableMutation.id,
  RemoveSuperTableMutation.id,
  SetOtherFormulaMutation.id,
  RemoveOtherFormulaMutation.id
])

/**
 * Notes what a worker for formulas has to know beside the workbook. The answer gives all of it to a new one, which goes on
 * with what the one before has not computed.
 */
export function keepForNextWorker(api: FUniver): () => void {
  const kept: IMutationInfo[] = []
  api.addEvent(api.Event.CommandExecuted, ({ id, params = {} }) => {
    if (keptMutations.has(id)) kept.push({ id, params, type: CommandType.MUTATION })
  })
  return () => {
    const workbook = api.getActiveWorkbook()
    if (!workbook) return
    const channel = getGridService(api, IRPCChannelService).requestChannel(
      RemoteInstanceServiceName
    )
    const created = toModule<IRemoteInstanceService>(channel).createInstance({
      unitID: workbook.getId(),
      type: UniverInstanceType.UNIVER_SHEET,
      snapshot: workbook.save()
    })
    const formulas = getGridService(api, FormulaDataModel)
    const arrays: IMutationInfo = {
      id: SetArrayFormulaDataMutation.id,
      type: CommandType.MUTATION,
      params: {
        arrayFormulaRange: formulas.getArrayFormulaRange(),
        arrayFormulaCellData: formulas.getArrayFormulaCellData()
      }
    }
    const sync = getGridService(api, DataSyncPrimaryController)
    const told = [...kept, arrays].map((mutation) =>
      sync.syncMutation(mutation, { onlyLocal: true })
    )
    void Promise.all([created, ...told]).catch((error: unknown) =>
      logFailure("The next worker for formulas has not taken the workbook", error)
    )
    // The grid still waits for the end of the last calculation. After a stop it does all of it again.
    const stopped = { functionsExecutedState: FormulaExecutedStateType.STOP_EXECUTION }
    // Without the flag it would pass for an edit that no file can hold, and the person's last one would be undone.
    api.syncExecuteCommand(SetFormulaCalculationNotificationMutation.id, stopped, {
      onlyLocal: true
    })
    api.syncExecuteCommand(SetTriggerFormulaCalculationStartMutation.id, {})
  }
}
