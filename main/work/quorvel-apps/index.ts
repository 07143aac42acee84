export { quorvelAppRpcs } from "./rpc.ts"
