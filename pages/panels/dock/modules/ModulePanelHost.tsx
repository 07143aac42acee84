/*
 * Mounts one tab of a module's panel inside two contexts: one holds the module, its scope, RPC
 * runtime and translator, the other the tab's own id, visibility, input and actions. The panel's
 * render function takes no arguments, so these contexts are how the values reach it. An effect
 * also registers the module's close handler with the dock's store under the tab's id.
 */
import { useEffect, useMemo } from "react"
import type { OskaModuleScope } from "#shared/desktop/modules/index.ts"
import { usePanelDockConfig } from "../bar/PanelDockMenus.tsx"
import { usePanelContext } from "../dock/PanelContext.ts"
import type { RenderedPanelTab } from "../dock/PanelContribution.ts"
import { usePanelActions, usePanelInternalActions } from "../dock/panelHooks.ts"
import { createModulePanelActions } from "./createModulePanelActions.ts"
import { ModuleContext, ModulePanelContext, moduleRuntimes } from "./ModuleContext.ts"
import type { ModuleRenderer } from "./ModuleRenderer.ts"
import { useModuleTranslator } from "./useModuleTranslator.ts"

export interface ModulePanelHostProps {
  readonly renderer: ModuleRenderer
  readonly panelId: string
  readonly scope: OskaModuleScope
  readonly tab: RenderedPanelTab
}

/** Draws a module's panel with what its hooks need, and lets it finish before its tab goes. */
export function ModulePanelHost({ renderer, panelId, scope, tab }: ModulePanelHostProps) {
  const { module } = renderer
  const { tabId, instanceId, input, visible } = tab
  const translatorOf = useModuleTranslator()
  const { store } = usePanelContext()
  const { openAddress } = usePanelDockConfig()
  const actions = usePanelActions()
  const { closeTabFromUser } = usePanelInternalActions()
  const moduleContext = useMemo(
    () => ({
      module,
      scope,
      rpc: moduleRuntimes.get(module, scope),
      t: translatorOf(renderer)
    }),
    [module, scope, renderer, translatorOf]
  )
  // Kept apart from the module context, so a change of visibility or input makes a new value here
  // but leaves moduleContext as it was.
  const panel = useMemo(
    () => ({
      id: instanceId,
      visible,
      input,
      actions: {
        close: () => void closeTabFromUser(tabId),
        openUri: openAddress,
        panels: createModulePanelActions(module.id, actions)
      }
    }),
    [instanceId, visible, input, closeTabFromUser, tabId, openAddress, module, actions]
  )
  // Visibility and input are not dependencies, so showing or hiding the tab does not register the
  // handler again. React takes what beforeClose returns as the cleanup.
  useEffect(() => {
    const instance = { moduleId: module.id, panelId, instanceId, scope }
    return store.beforeClose(tabId, () => moduleRuntimes.closePanel(renderer, instance))
  }, [store, tabId, renderer, module, panelId, instanceId, scope])
  return (
    <ModuleContext value={moduleContext}>
      <ModulePanelContext value={panel}>{renderer.panels[panelId]?.render()}</ModulePanelContext>
    </ModuleContext>
  )
}
