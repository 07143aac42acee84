export type { CodeHost } from "./host/CodeHost.ts"
export { Coding } from "./host/Coding.ts"
export {
  answerCodeRequest,
  getCoding,
  guardQuitWhileCoding,
  guardSessionEndWhileCoding,
  settleCodeTurn
} from "./host/installedCoding.ts"
export { accountHome } from "./host/makeBackendStarter.ts"
export { codeLocalSettingsRpcs } from "./host/rpc.ts"
export { ownWorkFolder } from "./host/ownWork.ts"
export { BotWorkDeclined, BotWorkWaits, type BotCards } from "./local/bots/BotCards.ts"
export type { BotSessionNews, DadiVudHost } from "./local/bots/DadiVudHost.ts"
export { archiveStoredSessions } from "./local/retirement/storedSessions.ts"
export type { StorageUsage } from "./local/storage/storageUsageFromAppServer.ts"
