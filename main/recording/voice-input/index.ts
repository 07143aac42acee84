export { voiceInputRpcs } from "./rpc.ts"
