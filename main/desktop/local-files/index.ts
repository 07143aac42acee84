export { findRealPath } from "./followLinksToLocalPath.ts"
export { localFileUrl } from "./localFileUrl.ts"
export { localFileRpcs } from "./rpc.ts"
export { serveLocalFiles } from "./serveLocalFiles.ts"
