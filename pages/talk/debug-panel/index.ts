export { ChatDebugPanel, DebugPanelItem } from "./lateDebugPanel.ts"
