export { terminalHost } from "./terminalHost.ts"
