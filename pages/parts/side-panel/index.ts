export { ChatSidePanel } from "./ChatSidePanel.tsx"
export { PanelSizeButton } from "./PanelSizeButton.tsx"
export { SidePanelHeader } from "./SidePanelHeader.tsx"
export { useFocusOfOpener } from "./useFocusOfOpener.ts"
