export { addLocalMcpToolGroups, type MergedCatalog } from "./addLocalMcpToolGroups.ts"
export {
  createAppProvidedToolsRegistry,
  type AppProvidedToolsRegistry,
  type CallbackRequest,
  type RegisteredGroup
} from "./createAppProvidedToolsRegistry.ts"
export type { RegisteredTool } from "./executeTool.ts"
export { listToolsForWork, type ToolListing } from "./listToolsForWork.ts"
export {
  LocalMcpCallRefused,
  LocalMcpHost,
  LocalMcpUnavailable,
  type LocalMcpTool
} from "./LocalMcpHost.ts"
export { appProvidedToolsRpcs } from "./rpc.ts"
export { toAppProvidedToolsCatalogWire } from "./toAppProvidedToolsCatalogWire.ts"
