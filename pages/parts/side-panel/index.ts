export { ChatSidePanel } from "./ChatSidePanel.tsx"
export { SidePanelHeader } from "./SidePanelHeader.tsx"
export { useFocusOfOpener } from "./useFocusOfOpener.ts"
