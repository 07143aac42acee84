import { usePanelActions } from "../../../panels/dock/index.ts"
import type { McpAppControllerPart } from "../../../talk/live-apps/index.ts"

export const MCP_APP_PANEL_KIND = "mcp-app"

/** What the tab keeps: the app is found again in the session's thread. */
export interface McpAppPanelInput {
  readonly toolCallId: string
}

/** The tab beside the session in which one of its apps stands. */
export function useMcpAppPanel() {
  const panels = usePanelActions()
  const findTab = () => panels.getTabs().find(({ kind }) => kind === MCP_APP_PANEL_KIND)
  return {
    open: (part: McpAppControllerPart, title: string): void => {
      const input: McpAppPanelInput = { toolCallId: part.toolCall.id }
      const tab = findTab()
      if (tab) {
        panels.updateTab(tab.id, { title, input })
        panels.focusTab(tab.id)
      } else panels.openTab({ kind: MCP_APP_PANEL_KIND, instanceId: "app", title, input })
    },
    close: (): void => {
      const tab = findTab()
      if (tab) panels.closeTab(tab.id)
    }
  }
}
