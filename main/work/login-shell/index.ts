export { LoginShell } from "./LoginShell.ts"
export type { Environment } from "./mergeProcessEnv.ts"
export { resolveDefaultShell } from "./resolveDefaultShell.ts"
