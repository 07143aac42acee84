/*
 * Renders nothing until the shared need flag turns true, then mounts the panel, whose module sits
 * behind a dynamic import.
 */
import { useSyncExternalStore } from "react"
import { createLateComponent } from "../../../base/design-system/index.ts"
import { followMcpAppPanelNeed, isMcpAppPanelNeeded } from "./mcpAppPanelNeed.ts"

const McpAppPanel = createLateComponent(async () => (await import("./McpAppPanel.tsx")).McpAppPanel)

/** Where an app of the chat opens. */
export function McpAppPanelPlace() {
  const isNeeded = useSyncExternalStore(followMcpAppPanelNeed, isMcpAppPanelNeeded)
  return isNeeded && <McpAppPanel />
}
