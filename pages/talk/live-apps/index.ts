export { chatAppController } from "./controller/chatAppController.ts"
export { LateMcpAppMessagePart } from "./lateMcpAppMessagePart.ts"
export { McpAppPanelPlace } from "./panel/McpAppPanelPlace.tsx"
