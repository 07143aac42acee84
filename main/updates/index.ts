export { MinimumVersion } from "./MinimumVersion.ts"
export { updateRpcs } from "./rpc.ts"
