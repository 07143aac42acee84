/*
 * Narrows the dock's actions to the tabs of one module. Panel ids become dock kinds on the way in
 * and are read back from kinds on the way out, where a tab whose kind gives no panel id for this
 * module is dropped. The tab list is read from the dock on each call, so nothing here can go
 * stale.
 */
import { modulePanelKind, panelIdOfKind } from "#shared/desktop/modules/index.ts"
import type { PanelActions } from "../dock/createPanelActions.ts"
import type { PanelTab } from "../layout/PanelState.ts"
import type { ModulePanelActions, ModulePanelTab } from "./ModuleContext.ts"

/** The dock's actions as one module sees them: only its own tabs, by the ids of its panels. */
export function createModulePanelActions(moduleId: string, dock: PanelActions): ModulePanelActions {
  const asModuleTab = ({ id, kind, instanceId, input, preview }: PanelTab): ModulePanelTab[] => {
    const panelId = panelIdOfKind(moduleId, kind)
    return panelId === null
      ? []
      : [{ panelId, instanceId, tabId: id, input, preview: preview ?? false }]
  }
  const getTabs = (): readonly ModulePanelTab[] => dock.getTabs().flatMap(asModuleTab)
  const isOwn = (tabId: string): boolean => getTabs().some((tab) => tab.tabId === tabId)
  return {
    open: ({ panelId, title = "", ...panel }) =>
      dock.openTab({ ...panel, kind: modulePanelKind(moduleId, panelId), title }),
    // Gives false without touching the dock when the tab is not the module's own.
    update: ({ tabId }, update) => isOwn(tabId) && dock.updateTab(tabId, update),
    focus: ({ tabId }) => isOwn(tabId) && dock.focusTab(tabId),
    getTabs,
    getFocusedTab() {
      // With no focused tab, or one of another module, no own tab matches and the result is null.
      const focused = dock.getSnapshots().tabs.find((tab) => tab.focused)
      return (
        getTabs().find(
          ({ panelId, instanceId }) =>
            modulePanelKind(moduleId, panelId) === focused?.kind &&
            instanceId === focused.instanceId
        ) ?? null
      )
    }
  }
}
