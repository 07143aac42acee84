export { startQuerySync } from "./startQuerySync.ts"
export type { QueryCacheSync, WindowRestore } from "./syncQueryCache.ts"
