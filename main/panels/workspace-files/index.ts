export { filesHost } from "./filesHost.ts"
export { workspaceItemHandlers } from "./workspaceItemHandlers.ts"
