export { QuerySync } from "./QuerySync.ts"
export { querySyncRpcs } from "./rpc.ts"
