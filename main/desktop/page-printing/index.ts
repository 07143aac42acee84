export { pagePrintingRpcs } from "./rpc.ts"
