export { clipboardImageRpcs } from "./rpc.ts"
