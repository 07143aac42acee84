export { OskaModuleAgentToolError } from "./agent-tools/OskaModuleAgentToolError.ts"
export { defineOskaModuleCommandResolver } from "./commands/defineOskaModuleCommandResolver.ts"
export { makeAskForTabs, type AskForTabs } from "./desktop-panels/desktopTabs.ts"
export {
  defineOskaModuleHost,
  type ModuleAgentTool,
  type ModuleConnections,
  type ModuleScope,
  type TabMetadata
} from "./OskaModuleHost.ts"
export { OskaModuleHosts } from "./OskaModuleHosts.ts"
export { PanelKeys } from "./PanelKeys.ts"
export type { PanelOpenContext, PanelOpenOutcome } from "./panelOpening.ts"
export { moduleCommandRpcs } from "./rpc.ts"
export { resolveCodeSession } from "./scopes/resolveCodeSession.ts"
export { serveOskaModules } from "./serveOskaModules.ts"
export { makeViewStateStore } from "./workspaces/makeViewStateStore.ts"
export { makeWorkspaces, type Workspaces } from "./workspaces/makeWorkspaces.ts"
