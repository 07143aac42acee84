export { startQuerySync } from "./startQuerySync.ts"
