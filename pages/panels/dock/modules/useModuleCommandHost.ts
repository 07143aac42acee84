/*
 * Gives a function that builds the command host of a renderer: tab actions narrowed to its module,
 * the RPC runtime for the scope and its translator. The runtime comes from the same moduleRuntimes
 * that ModulePanelHost uses. The function changes whenever the scope object does, so callers
 * should keep that stable.
 */
import { useCallback } from "react"
import type { OskaModuleScope } from "#shared/desktop/modules/index.ts"
import { usePanelActions } from "../dock/panelHooks.ts"
import { createModulePanelActions } from "./createModulePanelActions.ts"
import { moduleRuntimes } from "./ModuleContext.ts"
import type { ModuleCommandHost, ModuleRenderer } from "./ModuleRenderer.ts"
import { useModuleTranslator } from "./useModuleTranslator.ts"

/** Gives what a module's commands have at hand in the dock around the component. */
export function useModuleCommandHost(
  scope: OskaModuleScope
): (renderer: ModuleRenderer) => ModuleCommandHost {
  const translatorOf = useModuleTranslator()
  const actions = usePanelActions()
  return useCallback(
    (renderer) => ({
      panels: createModulePanelActions(renderer.module.id, actions),
      rpc: moduleRuntimes.get(renderer.module, scope),
      t: translatorOf(renderer)
    }),
    [scope, translatorOf, actions]
  )
}
