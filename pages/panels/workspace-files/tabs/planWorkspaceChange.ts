import type { ModulePanelTab } from "../../dock/index.ts"
import { decodeFilePanelInput, FILES_PANEL } from "./fileTabs.ts"

/**
 * What becomes of a tab whose file lies in a folder that the session has left. One tab stays, as an empty
 * one, unless another shows the new folder already.
 */
export function planWorkspaceChange(
  tabs: readonly ModulePanelTab[],
  focusedTabId: string | undefined,
  tabId: string,
  workspaceKey: string
): "close" | "empty" {
  const fileTabs = tabs.filter(({ panelId }) => panelId === FILES_PANEL)
  const isWorkspaceKept = fileTabs.some(({ input }) => {
    const file = decodeFilePanelInput(input)?.file
    return !file || file.workspaceKey === workspaceKey
  })
  const kept = fileTabs.find((tab) => tab.tabId === focusedTabId) ?? fileTabs[0]
  return isWorkspaceKept || kept?.tabId !== tabId ? "close" : "empty"
}
