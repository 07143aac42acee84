export { LocalBridges, type LocalBridgesOptions } from "./LocalBridges.ts"
