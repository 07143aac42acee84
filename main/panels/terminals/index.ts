export { takeOverLegacySettings } from "./takeOverLegacySettings.ts"
export { terminalHost } from "./terminalHost.ts"
