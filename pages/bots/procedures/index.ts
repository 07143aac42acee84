export {
  createDadiVudTRPCClient,
  OSKA_BOT_TRPC_URL,
  type DadiVudClient
} from "./createDadiVudTRPCClient.ts"
export { DadiVudProvider } from "./DadiVudProvider.tsx"
export { useDadiVudClient, useDadiVudTRPC } from "./useDadiVudTRPC.ts"
export type { DadiVudProcedures } from "./createDadiVudProcedures.ts"
export {
  errorCodeOf,
  refusalOf,
  troubleReasonOf,
  type BotRefusal,
  type TroubleReason
} from "./following/botErrors.ts"
export { followAgainDelayMs } from "./following/streamStep.ts"
export { createThrottle } from "./history/createThrottle.ts"
export {
  readThreadHistory,
  saveThreadHistory,
  threadHistoryPlace,
  type ThreadHistoryPlace
} from "./history/threadHistoryCache.ts"
export { useForgetCachedHistory } from "./history/useForgetCachedHistory.ts"
export type { BotConnection, BotView } from "./following/BotView.ts"
export { peekedBot, usePeekedBot, usePeekedBots } from "./following/peekBot.ts"
export {
  BotIdContext,
  DadiVudStateBoundary,
  useBotId,
  useBotState,
  useBotStateReadOnly,
  useSharedBotState
} from "./following/SharedBotState.tsx"
export { noteOskaOpened, useHasOpenedOska } from "./following/useHasOpenedOska.ts"
export {
  isSidePanelBesideMainColumn,
  useOpenAgentPanelOnFirstVisit
} from "./following/useOpenAgentPanelOnFirstVisit.ts"
export { openBot } from "./openBot.ts"
export { readAgainMs, useListedKivets, withPatience } from "./useListedKivets.ts"
export { useListing } from "./useListing.ts"
export { useThisInstallation } from "./useThisInstallation.ts"
