import {
  oskaModuleScopeKey,
  type OskaModule,
  type OskaModuleConnection,
  type OskaModuleScope
} from "#shared/desktop/modules/index.ts"
import type { RpcPort, RpcRuntime } from "#shared/desktop/rpc/index.ts"
import { makeRpcRuntime, type RpcDiagnostic } from "../../../base/rpc/index.ts"
import type { ModulePanelInstance, ModuleRenderer } from "./ModuleRenderer.ts"

export type ModuleDiagnostic = RpcDiagnostic & {
  readonly moduleId: string
  /** The scope's key. */
  readonly scope: string
}

export type ModuleRuntimes = ReturnType<typeof makeRuntimes>

/** One client for each module and scope. Its port opens with the first use and closes while it rests. */
export function makeRuntimes(
  connect: (connection: Omit<OskaModuleConnection, "connectionId">) => Promise<RpcPort>,
  onDiagnostic: (diagnostic: ModuleDiagnostic) => void
) {
  const runtimes = new Map<string, unknown>()

  const get = <Module extends OskaModule>(
    module: Module,
    scope: OskaModuleScope
  ): RpcRuntime<Module["rpc"]> => {
    const { id: moduleId, rpc } = module
    const scopeKey = oskaModuleScopeKey(scope)
    const key = JSON.stringify([moduleId, scopeKey])
    const runtime =
      runtimes.get(key) ??
      makeRpcRuntime(rpc, {
        connect: () => connect({ moduleId, scope }),
        closeWhenIdle: true,
        onDiagnostic: (diagnostic) => onDiagnostic({ ...diagnostic, moduleId, scope: scopeKey })
      })
    runtimes.set(key, runtime)
    return runtime as RpcRuntime<Module["rpc"]>
  }
  /** Lets the module let go of what a tab of it holds. */
  const closePanel = async (
    { module, panels }: ModuleRenderer,
    instance: ModulePanelInstance
  ): Promise<void> => {
    await panels[instance.panelId]?.onClose?.(get(module, instance.scope), instance)
  }
  return { get, closePanel }
}
