export { setupOpenAtLoginIPC } from "./setupOpenAtLoginIPC.ts"
