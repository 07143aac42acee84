export { CodeCloudReachability } from "./CodeCloudReachability.ts"
export { getCodeCloudCache, installCodeCloudCache, type CodeCloudCache } from "./CodeCloudCache.ts"
export { codeCloudCacheLink, freshOnly } from "./codeCloudCacheLink.ts"
