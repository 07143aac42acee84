export { type CallAppTool, withAppTools } from "./app-tools/withAppTools.ts"
export { LocalBridges, type LocalBridgesOptions } from "./LocalBridges.ts"
