export { CodeCloudReachability } from "./CodeCloudReachability.ts"
export { installCodeCloudCache } from "./CodeCloudCache.ts"
export { besideOthers, codeCloudCacheLink, freshOnly, nobodyElse } from "./codeCloudCacheLink.ts"
export { codeCloudRpcs } from "./rpc.ts"
