export { logRefreshFailure } from "./logRefreshFailure.ts"
export { QuerySync } from "./QuerySync.ts"
export { querySyncRpcs } from "./rpc.ts"
export { makeStoredQueries } from "./StoredQueries.ts"
