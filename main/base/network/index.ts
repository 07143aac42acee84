export { networkRpcs } from "./rpc.ts"
