export { installWebMCP } from "./installWebMCP.ts"
export type { ListedTool, ModelContext } from "./ModelContext.ts"
