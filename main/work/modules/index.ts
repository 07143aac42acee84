export { serveOskaModules, type OskaModuleHost } from "./serveOskaModules.ts"
export { DesktopTabUnavailable, requestTab } from "./requestTab.ts"
