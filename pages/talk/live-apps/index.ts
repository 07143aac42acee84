export { chatAppController } from "./controller/chatAppController.ts"
export {
  getMcpAppControllerPartKey,
  type McpAppControllerPart
} from "./controller/McpAppControllerPart.ts"
export {
  useMcpAppController,
  useMcpAppControllerState
} from "./controller/McpAppControllerProvider.tsx"
export { chatAppInteractions } from "./interactions/chatAppInteractions.ts"
export { LateMcpAppMessagePart } from "./lateMcpAppMessagePart.ts"
export { McpAppPanelPlace } from "./panel/McpAppPanelPlace.tsx"
export { McpAppIcon } from "./services/McpAppIcon.tsx"
export { McpAppCard } from "./view/McpAppCard.tsx"
export { McpAppProviders } from "./view/McpAppProviders.tsx"
export { McpAppView, ServedMcpAppView, type McpAppViewProps } from "./view/McpAppView.tsx"
export type { McpAppPageRead } from "./view/useMcpAppPage.ts"
