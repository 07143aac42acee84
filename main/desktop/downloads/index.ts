export { Downloads } from "./Downloads.ts"
export { downloadRpcs } from "./rpc.ts"
