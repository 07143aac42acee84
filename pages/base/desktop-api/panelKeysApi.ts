import type { ModulePanelRequests, ModulePanelSwitch } from "#shared/desktop/desktop-api/index.ts"
import type { ModuleCommandRpcs } from "#shared/desktop/modules/index.ts"
import type { RpcRuntime } from "#shared/desktop/rpc/index.ts"
import { onEvents } from "../rpc/index.ts"

const steps: Readonly<Record<string, 1 | -1>> = { nextTab: 1, previousTab: -1 }

/** Hears the keys for panels that were pressed in a native view inside one. */
export function panelKeysApi(ipc: RpcRuntime<typeof ModuleCommandRpcs>) {
  const hear = (listener: (commandId: string, instanceId: string) => void): (() => void) =>
    onEvents(ipc.subscription("oskaModules.panelKeys"), ({ commandId, instanceId }) =>
      listener(commandId, instanceId)
    )
  const requestsOf =
    (wanted: string): ModulePanelRequests<string> =>
    (listener) =>
      hear((commandId, instanceId) => commandId === wanted && listener(instanceId))
  return {
    onModulePanelNewTabRequest: requestsOf("newTab"),
    onModulePanelCloseRequest: requestsOf("closeTab"),
    onModulePanelReopenClosedTabRequest: requestsOf("reopenClosedTab"),
    onModulePanelSwitchTabRequest: (listener: (request: ModulePanelSwitch) => void) =>
      hear((commandId, instanceId) => {
        const step = steps[commandId]
        if (step) listener({ instanceId, step })
      })
  }
}
