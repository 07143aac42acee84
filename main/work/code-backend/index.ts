export { Coding } from "./host/Coding.ts"
export { answerCodeRequest, getCoding, guardQuitWhileCoding } from "./host/installedCoding.ts"
export { accountHome } from "./host/makeBackendStarter.ts"
export { codeLocalSettingsRpcs } from "./host/rpc.ts"
