export { sporleRpcs } from "./rpc.ts"
