export { localCodeStorageRpcs } from "./rpc.ts"
