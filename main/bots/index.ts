export { botsOnThisMachine } from "./botsOnThisMachine.ts"
export { botRpcs } from "./rpc.ts"
