export { localFileRpcs } from "./rpc.ts"
export { serveLocalFiles } from "./serveLocalFiles.ts"
