/*
 * Loads the panel and its menu item on demand, each with an import of its own.
 */
import { createLateComponent } from "../../base/design-system/index.ts"

// Few look behind a chat.
export const ChatDebugPanel = createLateComponent(
  async () => (await import("./ChatDebugPanel.tsx")).ChatDebugPanel
)
export const DebugPanelItem = createLateComponent(
  async () => (await import("./DebugPanelItem.tsx")).DebugPanelItem
)
