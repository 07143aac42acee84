import { useAuthenticatedSession } from "../../../service/account/index.ts"
import { useBotId } from "../following/SharedBotState.tsx"
import { forgetThreadHistory, threadHistoryPlace } from "./threadHistoryCache.ts"

/** Gives the function that forgets what this machine has kept of the current bot: its threads are gone. */
export function useForgetCachedHistory(): () => void {
  const botId = useBotId()
  const { session: account } = useAuthenticatedSession()
  return () => {
    // What is left goes with its age.
    forgetThreadHistory(threadHistoryPlace(account, botId, "")).catch(() => {})
  }
}
