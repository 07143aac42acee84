export { serveOskaModules, type OskaModuleHost } from "./serveOskaModules.ts"
