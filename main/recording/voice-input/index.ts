export { voiceInputRpcs } from "./rpc.ts"
export { takeMicrophone } from "./takeMicrophone.ts"
