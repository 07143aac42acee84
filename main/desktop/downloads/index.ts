export { downloadRpcs } from "./rpc.ts"
